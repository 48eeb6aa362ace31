#include "game/home/HomeClasses.h"

namespace game {

void AddHomeClasses() {}

void InstallHome() {}

}  // namespace game
