#include "boot/BootClasses.h"

#include "boot/Starter.h"
#include "engine/Classes.h"

using engine::Classes;

namespace game {

void AddBootClasses() { Classes::Add<Starter>("Starter"); }

}  // namespace game
