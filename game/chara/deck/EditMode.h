#pragma once

#include <cstdint>

#include "engine/graphics/Sorting.h"

namespace game::chara {

// Which part of a deck is being edited. The list for it is open below the deck.
enum class EditMode : int32_t { None = 0, Chara = 1, Item = 2, Equip = 3 };

// Where the edited row lies meanwhile: above the shade that covers the rest of the deck.
inline constexpr engine::Sorting EditedSorting{engine::SortingLayer::Default, 11};

}  // namespace game::chara
