/*
 * Carries a popup from creation to destruction. OpenStart launches one routine that registers the
 * popup and awaits the opening hooks in turn; Close replaces it with another that unregisters the
 * popup, awaits the closing hooks and destroys the object. Both record their progress in _state,
 * which also decides whether a game event reaches the subclass.
 */
#include "game/chara/Popup.h"

#include "framework/dialog/DialogManager.h"
#include "game/chara/PopupManager.h"

namespace game {

using engine::Routine;
using engine::Routines;

void Popup::Awake() {
    _animator = Get<engine::Animator>();
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        CommingGameEvent(type, param, object);
    });
}

void Popup::OnDestroy() { sequence_.Stop(); }

void Popup::Start() {
    OnInitEvent();
    isInitialized_ = true;
}

void Popup::OpenStart() { sequence_ = Routines::Start(OpenSequence()); }

Routine Popup::OpenSequence() {
    if (auto* popups = PopupManager::Instance()) popups->Regist(*this);
    if (auto* dialogs = DialogManager::Instance()) dialogs->PutBehind(*this);
    _state = PopupState::OpenReady;
    co_await OnOpenReadyProcess();
    // If another popup covers this one at once, it opens only after that one has closed.
    co_await engine::Until([this] { return isInitialized_; });
    if (_isUseAnimation) {
        _state = PopupState::OpenAnimation;
        co_await OnOpenAnimation();
    }
    _state = PopupState::Open;
    OnOpenEvent();
}

void Popup::Close(bool isImmediately) {
    // Relies on the order of the PopupState values: OpenAnimation (2) may still be closed,
    // CloseReady (4) may not.
    if (_state >= PopupState::CloseReady) return;
    if (isImmediately) _isUseAnimation = false;
    // Left running, the opening routine could later set the state back to Open.
    sequence_.Stop();
    sequence_ = Routines::Start(CloseSequence());
}

Routine Popup::CloseSequence() {
    if (auto* popups = PopupManager::Instance()) popups->Remove(*this);
    _state = PopupState::CloseReady;
    co_await OnCloseReadyProcess();
    if (_isUseAnimation) {
        _state = PopupState::CloseAnimation;
        co_await OnCloseAnimation();
    } else {
        co_await engine::Seconds(0.1f);
    }
    _state = PopupState::Close;
    // The object still exists here, so the hook can use its fields.
    OnCloseEvent();
    GetObject().Destroy();
}

// Ends as soon as the animation has started; a subclass that must wait for it has to do so in its
// own override.
Routine Popup::OnOpenAnimation() {
    if (_animator) _animator->Play(AnimOpenState);
    co_return;
}
Routine Popup::OnCloseAnimation() {
    if (_animator) _animator->Play(AnimCloseState);
    co_return;
}

void Popup::Sleep() {
    GetObject().SetActive(false);
    OnSleep(true);
}
void Popup::Resume() {
    GetObject().SetActive(true);
    OnSleep(false);
}

void Popup::CommingGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    if (_state == PopupState::Open) OnGameEvent(type, param, object);
}

}  // namespace game
