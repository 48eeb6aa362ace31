/*
 * Opens the raid building's dialog as soon as the scene starts, and answers the Android back key
 * with a change to the building scene; other events are ignored.
 */
#include "game/arena/ArenaScene.h"

#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "game/town/dialogs/DialogBuildingRaid.h"

namespace game {

void ArenaScene::OnStart() {
    DialogManager::Instance()->OpenDialog<DialogBuildingRaid>(
        DialogType::BuildingRaid, [](DialogBuildingRaid& dialog) { dialog.Set(); });
}

void ArenaScene::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
}

}  // namespace game
