#pragma once

#include <cstdint>
#include <optional>

namespace game {

// The stamina that an item brings back, as it is now.
struct ItemStamina {
    int32_t PackType;  // whose icon it has
    int32_t Current, Max;
    bool IsFull;

    // By the item's EffectType. None for items that do something else.
    static std::optional<ItemStamina> Of(int32_t effectType);
};

}  // namespace game
