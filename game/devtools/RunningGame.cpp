/*
 * Loads the global scene, waits until the application is initialized, then enters the boot scene
 * and waits for a finished change to the title with the tables loaded.
 */
#include "game/devtools/RunningGame.h"

#include "data/masterdata/MstDataManager.h"
#include "engine/assets/Scenes.h"
#include "framework/ApplicationManager.h"
#include "framework/scene/TransitionManager.h"

namespace game {

engine::Routine BeginTheGame() {
    engine::Scenes::Load(TransitionManager::GLOBAL_SCENE);
    co_await engine::Until([] {
        // The instance can still be null in the first frames, so the pointer is tested before it
        // is used.
        const auto* application = ApplicationManager::Instance();
        return application && application->IsInitialize();
    });
    TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE);
    co_await engine::Until([] {
        const auto* transition = TransitionManager::Instance();
        return transition && transition->CurrentSceneName() == TransitionManager::TITLE_SCENE &&
               !transition->IsBusy() && MstDataManager::IsLoaded();
    });
}

}  // namespace game
