/*
 * Passes the touches from InputManager on to two callbacks, and keeps multi-touch off from Awake
 * until OnDestroy.
 */
#include "game/board/ZibuInput.h"

#include "framework/shared/InputManager.h"

namespace game {

void ZibuInput::SetCallback(Action down, Action up) {
    _onTouchDown = std::move(down);
    _onTouchUp = std::move(up);
}

void ZibuInput::Awake() {
    _isMultiTouch = InputManager::EnableMultiTouch();
    InputManager::SetEnableMultiTouch(false);
    InputManager* input = InputManager::Instance();
    if (!input) return;
    input->TouchEvent.Add(*this, [this](const InputManager::TouchInfo& touch) {
        // Every phase but Ended counts as down. The callbacks are looked up at each touch, so
        // SetCallback may follow Awake.
        const Action& action = touch.State == TouchPhaseEx::Ended ? _onTouchUp : _onTouchDown;
        if (action) action(touch.CurrPosition);
    });
}

void ZibuInput::OnDestroy() { InputManager::SetEnableMultiTouch(_isMultiTouch); }

}  // namespace game
