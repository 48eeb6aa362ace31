#pragma once

#include "engine/objects/Routine.h"

namespace game {

// Starts the game below a developer's scene. The routine ends when the game shows its title: then all tables,
// texts and pictures are loaded.
engine::Routine BeginTheGame();

}  // namespace game
