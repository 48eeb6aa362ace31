#pragma once

namespace game {

// Makes the components of this part known to the layout files: the arena and the titan.
void AddArenaClasses();
// Answers what the parts below ask of this one.
void InstallArena();

}  // namespace game
