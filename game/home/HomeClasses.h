#pragma once

namespace game {

// Makes the components of this part known to the layout files: the home overlay.
void AddHomeClasses();
// Answers what the parts below ask of this one.
void InstallHome();

}  // namespace game
