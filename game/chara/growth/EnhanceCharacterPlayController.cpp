/*
 * Chains the two parts of a presentation and the character's figure. Setup creates both parts from
 * the prefabs of the mode, hides them and waits for the figure; Play may follow only after that.
 * The stopped event of the first timeline leads to PlayResult, and that of the second to End,
 * which calls the caller back and cleans up. In the tutorial the last step is left out, and IsEnd
 * reports the state instead.
 */
#include "game/chara/growth/EnhanceCharacterPlayController.h"

#include "framework/util/GameObjectUtil.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

EnhanceCharacterPlayController* EnhanceCharacterPlayController::Create() {
    return GameObjectUtil::CreatePrefab<EnhanceCharacterPlayController>("Chara/EnhanceCharacterRoot");
}

engine::Routine EnhanceCharacterPlayController::Setup(EnhanceDirectorPlayParameter playParam) {
    _playParam = std::move(playParam);
    const bool isAscension = _playParam._mode == EnhanceMode::Ascension;
    _directionPlayer = GameObjectUtil::CreatePrefab<EnhanceCharacterDirection>(
        isAscension ? "Chara/PageAscension/CharaAssensionDirection"
                    : "Chara/PageLevelUp/CharaLevelupDirection",
        _parts.Get());
    _resultPlayer = GameObjectUtil::CreatePrefab<EnhanceCharacterResult>(
        isAscension ? "Chara/PageAscension/CharaAssensionResult" : "Chara/PageLevelUp/CharaLevelupResult",
        _parts.Get());
    // Both parts get their parameters now and are then hidden; Play and PlayResult show them one
    // after the other.
    _directionPlayer->Setup(_playParam);
    _resultPlayer->Setup(_playParam);
    _directionPlayer->GetObject().SetActive(false);
    _resultPlayer->GetObject().SetActive(false);
    _characterRoot->SetActive(false);
    // Setup finishes only when the figure is loaded or has failed, so the result part needn't wait
    // for it.
    co_await SetupChara();
}

// When the figure can't be loaded, the presentation goes on without it.
engine::Routine EnhanceCharacterPlayController::SetupChara() {
    const auto request = CharaView::Create(_playParam._charaMstId, GetObject().Layer(), true);
    co_await engine::Until([request] { return request->IsDone; });
    _charaView = request->Take();
    if (!_charaView) co_return;
    GameObjectUtil::SetParent(*_characterRoot, _charaView->GetObject(), true);
    CharaView::LocateAssension.ApplyTo(*_charaView);
}

void EnhanceCharacterPlayController::Play(std::function<void()> onPlayEnd, bool isTutorial) {
    _directionPlayer->GetObject().SetActive(true);
    // The listener is added before the timeline starts, so its stop can't be missed.
    _directionPlayer->Director().stopped.Add(
        *this, [this, onPlayEnd = std::move(onPlayEnd), isTutorial] { PlayResult(onPlayEnd, isTutorial); });
    _directionPlayer->Play();
}

void EnhanceCharacterPlayController::PlayResult(std::function<void()> onPlayEnd, bool isTutorial) {
    // With _isEndDestroy the first part destroys itself on the same event, so the reference is
    // checked before it is used.
    if (_directionPlayer) _directionPlayer->GetObject().SetActive(false);
    _characterRoot->SetActive(true);
    _resultPlayer->GetObject().SetActive(true);
    _resultPlayer->Play();
    After(0.3f, [this] {
        // The figure is checked when the delay is over, as it may be missing or gone by then.
        if (_charaView) _charaView->PlayMotion(CharaView::MotionType::Tap, false);
    });
    _resultPlayer->Director().stopped.Add(*this, [this, onPlayEnd = std::move(onPlayEnd), isTutorial] {
        if (!isTutorial) End(onPlayEnd);
    });
    // Runs while the tutorial is unfinished, whatever isTutorial says. IsEnd is written anew each
    // frame and follows the prompt's visibility.
    if (!TutorialManager::Instance()->IsFinished)
        OnEveryFrame([this] { IsEnd = _resultPlayer && _resultPlayer->TapScreen().IsActive(); });
}

void EnhanceCharacterPlayController::End(const std::function<void()>& onPlayEnd) {
    // The caller is told first, so its page can be back before the figure and the presentation go.
    if (onPlayEnd) onPlayEnd();
    if (_charaView) _charaView->GetObject().Destroy();
    if (_playParam._isEndDestroy) GetObject().Destroy();
}

void EnhanceCharacterPlayController::OnDestroy() {
    // Removes the figure also when the presentation goes without passing through End, as it can in
    // the tutorial.
    if (_charaView) _charaView->GetObject().Destroy();
}

}  // namespace game
