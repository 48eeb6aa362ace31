#pragma once

namespace game {

// Makes the components of this part known to the layout files: the scenes and menus for developers. Players
// can't reach them.
void AddDevtoolsClasses();

}  // namespace game
