#pragma once

#include <functional>

#include "framework/shared/ParameterManager.h"

namespace game {

// Before a quest: if the player has no room for another hero, asks whether to make room in the shop or to
// fight anyway. Calls back once: with true when the quest shall begin, with false when the player cancels, or
// goes to the shop, which opens on `shopPage`.
void CheckCharaStorage(ShopSceneParamer::Display shopPage, std::function<void(bool goesOn)> callback);

}  // namespace game
