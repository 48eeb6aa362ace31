#include "game/quest/QuestClasses.h"

namespace game {

void AddQuestClasses() {}

void InstallQuest() {}

}  // namespace game
