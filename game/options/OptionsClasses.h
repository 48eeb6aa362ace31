#pragma once

namespace game {

// Makes the components of this part known to the layout files: options, accounts, names and help.
void AddOptionsClasses();

}  // namespace game
