#pragma once

namespace game {

// Makes the components of this part known to the layout files: a battle's rules.
void AddBattleClasses();
// Connects BossStories with StoryManager.
void InstallBattle();

}  // namespace game
