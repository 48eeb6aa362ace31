/*
 * Registers the story components, and the two button handlers, under the names by which layouts
 * refer to them. A name changed here has to change in the layouts as well.
 */
#include "game/story/StoryClasses.h"

#include "engine/objects/Classes.h"
#include "game/story/RendlManager.h"
#include "game/story/RendlWindowController.h"
#include "game/story/StoryManager.h"

using engine::Classes;

namespace game {

void AddStoryClasses() {
    Classes::Add<StoryManager>("StoryManager");
    Classes::Add<RendlEngine>("RendlEngine");
    Classes::Add<RendlEngineStarter>("RendlEngineStarter");
    Classes::Add<RendlManager>("RendlManager");
    Classes::Add<RendlWindowController>("RendlWindowController")
        .Method("OnTapSkipButton", &RendlWindowController::OnTapSkipButton)
        .Method("OnTapAutoButton", &RendlWindowController::OnTapAutoButton);
}

}  // namespace game
