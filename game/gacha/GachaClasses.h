#pragma once

namespace game {

// Makes the components of this room known to the layout files: the draws.
void AddGachaClasses();
// Answers what the home screen asks of this one.
void InstallGacha();

}  // namespace game
