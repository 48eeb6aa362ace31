#pragma once

namespace game {

// Makes the components of this part known to the layout files: the draws.
void AddGachaClasses();
// Fills in the function through which the home screen announces an offer.
void InstallGacha();

}  // namespace game
