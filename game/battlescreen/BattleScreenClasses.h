#pragma once

namespace game {

// Makes the components of this room known to the layout files: what a battle shows.
void AddBattleScreenClasses();
// Answers what the rooms below ask of this one.
void InstallBattleScreen();

}  // namespace game
