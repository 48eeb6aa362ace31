#pragma once

namespace game {

// Makes the components of this part known to the layout files: a battle's rules.
void AddBattleClasses();
// Answers what the parts below ask of this one.
void InstallBattle();

}  // namespace game
