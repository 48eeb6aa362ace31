#pragma once

#include <cstdint>
#include <optional>

namespace game {

// The player's present value of the stamina that an item restores.
struct ItemStamina {
    int32_t PackType;  // the PackObjType that has the stamina's icon
    int32_t Current, Max;
    bool IsFull;

    // `effectType` is the item's EffectType. Empty for items that restore no stamina.
    static std::optional<ItemStamina> Of(int32_t effectType);
};

}  // namespace game
