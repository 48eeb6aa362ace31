#pragma once

#include <cstdint>

namespace game {

// Leads a player who is short of stamina to what brings it back: the item that he has for it, or the shop.
// Items: 1 for quests, 2 for the titan, which the shop doesn't sell, 3 for the arena.
void RecoverStaminaDialog(int32_t itemId);

}  // namespace game
