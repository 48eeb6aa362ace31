#pragma once

#include "game/town/BuildingManager.h"

namespace game {

// The town that is shown now. Only for code that runs while there is one.
inline BuildingManager& Town() { return *BuildingManager::Instance(); }

}  // namespace game
