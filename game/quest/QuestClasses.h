#pragma once

namespace game {

// Makes the components of this room known to the layout files: maps, preparation, dungeons and results of
// quests.
void AddQuestClasses();
// Answers what the rooms below ask of this one.
void InstallQuest();

}  // namespace game
