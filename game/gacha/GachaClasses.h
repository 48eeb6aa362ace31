#pragma once

namespace game {

// Makes the components of this part known to the layout files: the draws.
void AddGachaClasses();
// Answers what the home screen asks of this one.
void InstallGacha();

}  // namespace game
