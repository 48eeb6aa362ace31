#pragma once

namespace game {

// Makes the components of this part known to the layout files: the town and its buildings.
void AddTownClasses();
// Fills in the function through which the tutorial opens the academy's research.
void InstallTown();

}  // namespace game
