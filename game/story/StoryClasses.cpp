#include "game/story/StoryClasses.h"

#include "engine/Classes.h"
#include "game/story/StoryManager.h"

using engine::Classes;

namespace game {

void AddStoryClasses() { Classes::Add<StoryManager>("StoryManager"); }

void InstallStory() {}

}  // namespace game
