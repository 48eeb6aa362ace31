#include "app/GameClasses.h"

#include "boot/BootClasses.h"
#include "framework/FrameworkClasses.h"

namespace game {

void AddGameClasses() {
    AddFrameworkClasses();
    AddBootClasses();
}

}  // namespace game
