#pragma once

namespace game {

// Makes the components of this part known to the layout files: the town and its buildings.
void AddTownClasses();
// Answers what the parts below ask of this one.
void InstallTown();

}  // namespace game
