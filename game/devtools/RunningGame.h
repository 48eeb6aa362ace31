#pragma once

#include "engine/objects/Routine.h"

namespace game {

// Begins the game below a developer's scene. Ends when it has come to its title, since by then all tables,
// texts and pictures are there.
engine::Routine BeginTheGame();

}  // namespace game
