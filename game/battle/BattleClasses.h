#pragma once

namespace game {

// Makes the components of this room known to the layout files: a battle's rules.
void AddBattleClasses();
// Answers what the rooms below ask of this one.
void InstallBattle();

}  // namespace game
