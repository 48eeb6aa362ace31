#include "app/GameClasses.h"

#include "framework/FrameworkClasses.h"

namespace game {

void AddGameClasses() { AddFrameworkClasses(); }

}  // namespace game
