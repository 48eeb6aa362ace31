#pragma once

#include "data/protocol/PlayerManager.h"

namespace game {

// The present player, for code that runs only while there is one.
inline const Player& CurrentPlayer() { return *PlayerManager::Player(); }

}  // namespace game
