#pragma once

namespace game {

// Makes the components of this part known to the layout files: maps, preparation, dungeons and results of
// quests.
void AddQuestClasses();
// Fills in the functions through which lower parts call this one.
void InstallQuest();

}  // namespace game
