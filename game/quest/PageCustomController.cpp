/*
 * Gives each of the scene's two page nodes its own background, after the base class has done its
 * own Awake.
 */
#include "game/quest/PageCustomController.h"

#include "engine/assets/Scenes.h"

namespace game {

PageCustomController* PageCustomController::Of() { return engine::Scenes::Find<PageCustomController>(); }

void PageCustomController::Awake() {
    PageController::Awake();
    SetBgData(*_nodeForQuest, "Quest/PageBg");
    SetBgData(*_nodeForChara, "Chara/PageBgWithGround");
}

}  // namespace game
