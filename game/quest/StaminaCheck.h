#pragma once

#include <cstdint>

namespace game {

struct StaminaData;

// Whether the player has enough stamina for a battle. If not, a dialog offers to use an item or to open the
// shop.
struct StaminaCheck {
    static bool HasForQuest(int32_t price);
    static bool HasForDuel();

private:
    static bool Has(const StaminaData& stamina, int32_t price, int32_t itemId);
};

}  // namespace game
