#include "game/options/OptionsClasses.h"

namespace game {

void AddOptionsClasses() {}

void InstallOptions() {}

}  // namespace game
