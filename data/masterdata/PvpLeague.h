#pragma once

#include <cstdint>

namespace game {

// The arena's league of a player by his trophies, from 0 to 6. The highest one also requires a place among
// the best players of the world.
int32_t PvpLeagueOf(int32_t trophies, int32_t rank);

}  // namespace game
