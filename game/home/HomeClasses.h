#pragma once

namespace game {

// Makes the components of this room known to the layout files: the home overlay.
void AddHomeClasses();
// Answers what the rooms below ask of this one.
void InstallHome();

}  // namespace game
