/*
 * Registers the tutorial's two dialogs and the guide's figure under the names that layouts use for
 * them.
 */
#include "game/tutorial/TutorialClasses.h"

#include "engine/objects/Classes.h"
#include "game/tutorial/DialogTutorial.h"

using engine::Classes;

namespace game {

void AddTutorialClasses() {
    Classes::Add<DialogTutorial>("DialogTutorial");
    Classes::Add<DialogTutorialCircle>("DialogTutorialCircle");
    Classes::Add<TutorialGuide>("TutorialGuide");
}

}  // namespace game
