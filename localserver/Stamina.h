#pragma once

#include <cstdint>

namespace Msg {
class PlayerData;
}

// The three staminas, which fill up with time. Each function takes the price, and returns false when the
// player has less. A price below 0 adds stamina, even beyond the maximum.
namespace game::localserver {

bool SpendQuestStamina(Msg::PlayerData& player, int32_t price, int64_t now);
bool SpendTitanStamina(Msg::PlayerData& player, int32_t price, int64_t now);
bool SpendArenaStamina(Msg::PlayerData& player, int32_t price, int64_t now);

}  // namespace game::localserver
