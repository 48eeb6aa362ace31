#pragma once

namespace game {

// Makes the components of this part known to the layout files: maps, preparation, dungeons and results of
// quests.
void AddQuestClasses();
// Answers what the parts below ask of this one.
void InstallQuest();

}  // namespace game
