#pragma once

#include <cstdint>

namespace Msg {
class PlayerData;
}

// The three staminas, which grow by themselves. Each function takes the price, and is false when there isn't
// enough. A price below 0 gives as much, also beyond what fits.
namespace game::localserver {

bool SpendQuestStamina(Msg::PlayerData& player, int32_t price, int64_t now);
bool SpendTitanStamina(Msg::PlayerData& player, int32_t price, int64_t now);
bool SpendArenaStamina(Msg::PlayerData& player, int32_t price, int64_t now);

}  // namespace game::localserver
