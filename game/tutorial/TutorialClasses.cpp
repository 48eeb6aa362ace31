#include "game/tutorial/TutorialClasses.h"

namespace game {

void AddTutorialClasses() {}

void InstallTutorial() {}

}  // namespace game
