#pragma once

namespace game {

// Makes the components of this part known to the layout files: the home overlay.
void AddHomeClasses();
// Fills in the functions through which lower parts call this one.
void InstallHome();

}  // namespace game
