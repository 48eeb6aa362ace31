#include "game/arena/ArenaClasses.h"

namespace game {

void AddArenaClasses() {}

void InstallArena() {}

}  // namespace game
