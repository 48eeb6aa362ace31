/*
 * Hands touches on to callbacks by their phase, and reports when touches are switched on or off.
 * InputManager pushes each touch through its TouchEvent to ProcessInput, while Update compares the
 * manager's switch with the state seen last. The static queries need no instance: they read the
 * first entry of the engine's touch list.
 */
#include "framework/shared/BuildingInput.h"

#include "engine/controls/EventSystem.h"
#include "engine/system/Input.h"

using engine::Input;
using engine::Vec2;

namespace game {

void BuildingInput::SetCallback(TouchAction onTouchDown, TouchAction onTouchUp, TouchAction onTouchMoved) {
    _onTouchDown = std::move(onTouchDown);
    _onTouchUp = std::move(onTouchUp);
    _onTouchMoved = std::move(onTouchMoved);
}

void BuildingInput::SetOnChangedEnable(std::function<void(bool)> onChanged) {
    _onChangedInputEnabled = std::move(onChanged);
}

void BuildingInput::Awake() {
    InputManager* input = InputManager::Instance();
    if (!input) return;
    InputManager::SetEnableMultiTouch(true);
    input->TouchEvent.Add(*this, [this](const InputManager::TouchInfo& touch) { ProcessInput(touch); });
    // Taken over here so that Update reports only later changes: a listener isn't told the state
    // at the start.
    isEnabled_ = input->Enabled();
}

void BuildingInput::OnDestroy() { InputManager::SetEnableMultiTouch(false); }

void BuildingInput::Update() {
    const InputManager* input = InputManager::Instance();
    if (!input || input->Enabled() == isEnabled_) return;
    isEnabled_ = input->Enabled();
    if (_onChangedInputEnabled) _onChangedInputEnabled(isEnabled_);
}

void BuildingInput::ProcessInput(const InputManager::TouchInfo& touch) {
    // Another phase, such as Canceled, picks no callback, so a touch that went down isn't surely
    // followed by a call for its end.
    const TouchAction* action = touch.State == TouchPhaseEx::Began   ? &_onTouchDown
                                : touch.State == TouchPhaseEx::Ended ? &_onTouchUp
                                : touch.State == TouchPhaseEx::Moved ? &_onTouchMoved
                                                                     : nullptr;
    if (action && *action) (*action)(touch.CurrPosition);
}

bool BuildingInput::IsPointerOverUI() {
    const auto& touches = Input::Touches();
    return !touches.empty() && engine::EventSystem::IsOverControl(touches[0].finger);
}

TouchPhaseEx BuildingInput::GetTouchPhase() {
    Vec2 position;
    return GetTouchPhase(position);
}

TouchPhaseEx BuildingInput::GetTouchPhase(Vec2& position) {
    const InputManager* input = InputManager::Instance();
    position = {};
    if (!input || !input->Enabled() || Input::Touches().empty()) return TouchPhaseEx::Canceled;
    position = Input::Touches()[0].position;
    // The cast needs TouchPhaseEx to number these phases as the engine does.
    return static_cast<TouchPhaseEx>(Input::Touches()[0].phase);
}

// Unlike GetTouchPhase, this doesn't ask whether touches are switched on.
Vec2 BuildingInput::GetTouchPos() { return Input::Touches().empty() ? Vec2() : Input::Touches()[0].position; }

}  // namespace game
