#pragma once

#include <cstdint>

namespace game {

struct StaminaCheck {
    // Whether the player has enough for a quest. If not, he is asked whether he wants to do something about
    // it.
    static bool HasForQuest(int32_t price);
};

}  // namespace game
