#include "game/town/TownClasses.h"

namespace game {

void AddTownClasses() {}

void InstallTown() {}

}  // namespace game
