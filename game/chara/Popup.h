#pragma once

#include <cstdint>

#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "framework/util/GameEvent.h"

namespace game {

enum class PopupState : int32_t {
    Initialize = 0,
    OpenReady = 1,      // OnOpenReadyProcess runs
    OpenAnimation = 2,  // OnOpenAnimation runs
    Open = 3,
    CloseReady = 4,
    CloseAnimation = 5,
    Close = 6,
};

// A view over the whole screen, above any scene, its pages and the dialogs that are open when it comes.
// PopupManager keeps the stack of open popups. This class runs the steps of opening and closing, for which
// subclasses override the hooks. Call OpenStart after creating a popup.
class Popup : public engine::Component {
public:
    static constexpr const char* AnimOpenState = "Open";
    static constexpr const char* AnimCloseState = "Close";

    PopupState State() const { return _state; }
    void OpenStart();
    // Removes the popup from the stack at once, runs the closing steps, and then destroys it. Can be called
    // while the popup is still opening; a second call does nothing.
    virtual void Close(bool isImmediately);
    void Sleep();   // hidden, but open
    void Resume();  // shows it again
    void CommingGameEvent(GameEventType type, int64_t param, const GameEventObject& object);

    // --- Hooks. Those that are routines hold up the next step until they end. ---
    virtual engine::Routine OnOpenAnimation();
    virtual engine::Routine OnCloseAnimation();
    virtual void OnInitEvent() {}  // once, before it is first drawn
    virtual engine::Routine OnOpenReadyProcess() { co_return; }
    virtual void OnOpenEvent() {}
    virtual engine::Routine OnCloseReadyProcess() { co_return; }
    virtual void OnCloseEvent() {}
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}  // while it is open
    virtual void OnSleep(bool /*isAsleep*/) {}  // hides what the popup has outside its object, or restores it

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

protected:
    engine::Setting<bool> _isUseAnimation{this, "_isUseAnimation", true};
    engine::Ref<engine::Animator> _animator;

private:
    engine::Routine OpenSequence();
    engine::Routine CloseSequence();

    PopupState _state = PopupState::Initialize;
    bool isInitialized_ = false;
    engine::RoutineRef sequence_;  // goes on while the popup sleeps
};

}  // namespace game
