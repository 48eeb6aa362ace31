#pragma once

namespace game {

// Makes the components of this part known to the layout files: the arena and the titan.
void AddArenaClasses();
// Fills in the functions through which lower parts call this one.
void InstallArena();

}  // namespace game
