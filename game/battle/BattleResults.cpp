/*
 * Each default handler ends in LeaveFor, which settles the target scene at once but changes to it
 * in a routine, after any running transition.
 */
#include "game/battle/BattleResults.h"

#include "engine/assets/Scenes.h"
#include "engine/objects/Routine.h"
#include "framework/scene/TransitionManager.h"
#include "game/board/ZibuCache.h"

namespace game {

BattleResults::BattleResults() {
    ShowClear = [](const PuzzleClearData*) { LeaveFor(TransitionManager::BUILDING_SCENE); };
    ShowLose = [] { LeaveFor(TransitionManager::BUILDING_SCENE); };
    ShowPvpResult = [](const PvpClearData&) { LeaveFor(TransitionManager::BUILDING_SCENE); };
}

BattleResults& BattleResults::Get() {
    static BattleResults results;
    return results;
}

void BattleResults::LeaveFor(std::string scene) {
    if (!engine::Scenes::Exists(scene)) scene = TransitionManager::BUILDING_SCENE;
    // LeaveFor may return before the wait is over, so the lambda takes the name by value.
    engine::Routines::Start([scene]() -> engine::Routine {
        // A missing manager also ends the wait. It is fetched again afterwards, and without one no
        // scene is changed.
        co_await engine::Until([] {
            const auto* transitions = TransitionManager::Instance();
            return !transitions || !transitions->IsBusy();
        });
        if (auto* transitions = TransitionManager::Instance())
            transitions->ChangeScene(scene, ZibuCache::Free, {}, 0.3f, /*isReload=*/true, 0);
    });
}

}  // namespace game
