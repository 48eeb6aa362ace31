#pragma once

#include "game/town/BuildingManager.h"

namespace game {

// The town on the screen, for what stands in it.
inline BuildingManager& Town() { return *BuildingManager::Instance(); }

}  // namespace game
