#include "game/story/StoryClasses.h"

namespace game {

void AddStoryClasses() {}

void InstallStory() {}

}  // namespace game
