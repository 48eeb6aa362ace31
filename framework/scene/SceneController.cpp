/*
 * Sets up the scene's root in Awake, subscribes to game events and decides for each event whether
 * the scene's own hook gets it. Awake finds the page controller and keeps the root's anchors;
 * HandleEvent uses them again when the resolution changes. The back key goes through HandleBackKey
 * first, where the first case that applies ends the search: blocked moments, then an open popup,
 * then an open page. OnDestroy closes the popups, unless the game is quitting.
 */
#include "framework/scene/SceneController.h"

#include "engine/assets/Scenes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/InputManager.h"

namespace game {

SceneController* SceneController::GetCurrentController() { return engine::Scenes::Find<SceneController>(); }

bool SceneController::IsExistProcessingPageUI() const {
    return _pageController && _pageController->IsExistProcessingPageUI();
}

void SceneController::Awake() {
    // The first match is kept. In a scene without pages the pointer stays null, hence the checks
    // before its use.
    for (const engine::Object* root : engine::Scenes::Roots())  // only of this scene, not of one below it
        if (!_pageController && root->SceneName() == GetObject().SceneName())
            _pageController = root->GetBelow<PageController>(false);
    if (_rootTr) {
        engine::Place& place = _rootTr->place;
        if (Constants::IsUseStretchSceneRootScreen) {
            _rootAnchorMin = place.AnchorMin();
            _rootAnchorMax = place.AnchorMax();
        } else {
            place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            place.SetSize(Constants::REF_SIZE);
        }
    }
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        HandleEvent(type, param, object);
    });
    OnAwake();
}

void SceneController::OnDestroy() {
    if (!_isApplicationRunning) return;
    GameHooks::Get().CloseAllPopups();
    OnEnd();
}

void SceneController::HandleEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    if (type == GameEventType::ScreenResolutionChanged && _rootTr && Constants::IsUseStretchSceneRootScreen) {
        // Starting from the layout's anchors keeps the insets from adding up over several
        // resolution changes.
        _rootTr->place.SetAnchors(_rootAnchorMin, _rootAnchorMax);
        CommonFunc::ApplySafeArea(_rootTr->place);
    }
    if (type == GameEventType::AndroidBackKey && HandleBackKey()) return;
    OnGameEvent(type, param, object);
}

bool SceneController::HandleBackKey() {
    const auto* transition = TransitionManager::Instance();
    const auto* input = InputManager::Instance();
    const auto* dialogs = DialogManager::Instance();
    if (transition) {
        if (transition->IsInBootOrTitle() || transition->IsChangeScene()) return true;
        // While the shop or a story lies on top, that scene handles the back key.
        const std::string& own = GetObject().SceneName();
        if (transition->IsShopOrStoryLoaded() && own != TransitionManager::SHOP_SCENE &&
            own != TransitionManager::STORY_SCENE)
            return true;
    }
    // During the tutorial, the back key does nothing, so that the player can't leave between two steps.
    if (!GameHooks::Get().IsTutorialFinished()) return true;
    // The key is swallowed, not kept for later: a press during a page's slide has no effect.
    if ((input && !input->Enabled()) || IsExistProcessingPageUI() || (dialogs && dialogs->IsDialogInFront()))
        return true;
    if (GameHooks::Get().IsPopupOpen()) {
        GameHooks::Get().PopupBack();
        return true;
    }
    // With no open page, or with IsCheckAsPageSystem off, false lets the scene's OnGameEvent have
    // the key.
    if (_pageController && _pageController->IsCheckAsPageSystem && _pageController->IsOpenPage()) {
        _pageController->PageBack();
        return true;
    }
    return false;
}

}  // namespace game
