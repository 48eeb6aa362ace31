/*
 * Opens the character list when the scene starts; when it ends, updates the player's list of
 * previous character ids and empties the sprite cache. Game events go to OpenGrowthPage first, and
 * the Android back key then leads to the building scene.
 */
#include "game/chara/SceneChara.h"

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "game/chara/PageTopCharaList.h"
#include "game/chara/SpriteCache.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"
#include "game/chara/growth/OpenGrowthPage.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

void SceneChara::OnStart() {
    if (_pageController) _pageController->SetBgData(_pageController->GetObject(), "Chara/PageBg");
    PageTopCharaList::Open();
}

void SceneChara::OnEnd() {
    if (const Player* player = PlayerManager::Player()) player->CharaAttr->UpdatePrevCharaIdList();
    SpriteCache::Instance()->Clear();
}

void SceneChara::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    OpenGrowthPage(type, param);
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
}

void SceneChara::OnLevelUpFinished() {
    // Leaves a function with the tutorial instead of waiting here. When it is called, a routine
    // waits until AnimaController is empty or has ended, then one second more, and then calls
    // onComplete. Without a controller only that second passes.
    TutorialManager::Instance()->OnDialogWaiting = Guard([this](const std::function<void()>& onComplete) {
        StartRoutine([this, onComplete]() -> engine::Routine {
            co_await engine::Until([this] { return !AnimaController || AnimaController->IsEnd; });
            co_await engine::Seconds(1);
            if (onComplete) onComplete();
        });
    });
}

}  // namespace game
