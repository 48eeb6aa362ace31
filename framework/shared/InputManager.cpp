/*
 * Keeps one record for each finger and reports its changes through TouchEvent, and turns the back
 * key into a game event. Update feeds the frame's touches to UpdateTouch, drops finished fingers
 * and then looks at the back key, which counts only while no finger is down. One counter governs
 * touches and the back key, another the blocker over the controls. The static reset counter lets
 * an InputLock notice that its release no longer applies.
 */
#include "framework/shared/InputManager.h"

#include <algorithm>

#include "engine/system/Input.h"
#include "framework/util/GameEvent.h"

using engine::Input;
using engine::Vec2;
using engine::Vec3;

namespace game {

void InputManager::Init() {
    Input::SetMultiTouch(false);
    // Locks taken from an earlier instance must not change this one's fresh counters, so they
    // become void here.
    ++resetCount_;
}

void InputManager::EnableNativeInput(bool enabled) {
    _inputRefCount += enabled ? 1 : -1;
    // From 1, two calls with false give -1; one with true gives 0, which is still off, and the
    // second brings back 1.
    const bool wanted = _inputRefCount >= 1;
    if (wanted == _isEnableInput) return;
    _isEnableInput = wanted;
    // No Ended is told for the fingers dropped here; one that is still down gets a new record once
    // input is on again.
    if (!wanted) _touchInfoList.clear();
}

void InputManager::EnableUiInput(bool enabled) {
    _uiRefCount += enabled ? 1 : -1;
    const bool blocked = _uiRefCount < 1;
    if (_uiTouchBlocker && _uiTouchBlocker->IsActiveSelf() != blocked) _uiTouchBlocker->SetActive(!enabled);
}

void InputManager::EnableInput(bool enabled) {
    EnableNativeInput(enabled);
    EnableUiInput(enabled);
}

void InputManager::ForceEnableUiInput(bool enabled) {
    if (_uiTouchBlocker) _uiTouchBlocker->SetActive(!enabled);
}

void InputManager::ResetInput() {
    _inputRefCount = _uiRefCount = 1;
    ++resetCount_;
    _isEnableInput = true;
    _touchInfoList.clear();
    ForceEnableUiInput(true);
}

bool InputManager::EnableMultiTouch() { return Input::IsMultiTouch(); }
void InputManager::SetEnableMultiTouch(bool enabled) { Input::SetMultiTouch(enabled); }

TouchPhaseEx InputManager::GetTouchPhase(int32_t index) {
    const auto& touches = Input::Touches();
    if (index < 0 || index >= static_cast<int32_t>(touches.size())) return TouchPhaseEx::None;
    return static_cast<TouchPhaseEx>(touches[index].phase);
}

Vec3 InputManager::GetTouchPos(int32_t index) {
    return GetTouchPhase(index) == TouchPhaseEx::None ? Vec3() : Vec3(Input::Touches()[index].position);
}

void InputManager::Update() {
    if (!_isEnableInput) return;
    const auto touches = Input::Touches();
    const size_t count = EnableMultiTouch() ? touches.size() : std::min<size_t>(touches.size(), 1);
    // A listener of TouchEvent may switch the input off midway, so the flag is checked before each
    // finger.
    for (size_t i = 0; i < count && _isEnableInput; ++i)
        UpdateTouch(touches[i].finger, touches[i].position, static_cast<TouchPhaseEx>(touches[i].phase));
    isBackKey_ = false;
    if (!_isEnableInput) return;
    // Also drops fingers that were lifted while only the first finger was followed.
    std::erase_if(_touchInfoList, [&](const TouchInfo& info) {
        return info.State == TouchPhaseEx::Ended ||
               std::none_of(touches.begin(), touches.end(),
                            [&](const engine::Touch& touch) { return touch.finger == info.FingerId; });
    });

    isBackKey_ = _touchInfoList.empty() && Input::IsBackHeld();
    if (_touchInfoList.empty() && Input::BackWentDown()) GameEvent::Trigger(GameEventType::AndroidBackKey);
}

void InputManager::UpdateTouch(int32_t fingerId, Vec2 position, TouchPhaseEx phase) {
    auto info = std::find_if(_touchInfoList.begin(), _touchInfoList.end(),
                             [&](const TouchInfo& known) { return known.FingerId == fingerId; });
    if (info == _touchInfoList.end()) {
        TouchInfo fresh;
        fresh.FingerId = fingerId;
        fresh.BeginPosition = position;
        info = _touchInfoList.insert(info, fresh);
    }
    info->LastPosition = info->CurrPosition;
    info->CurrPosition = position;
    const bool begins = phase == TouchPhaseEx::Began;
    const bool ends = phase == TouchPhaseEx::Ended || phase == TouchPhaseEx::Canceled;
    // Canceled is told as Ended and Stable as Moved, so listeners meet just three states.
    info->State = begins ? TouchPhaseEx::Began : ends ? TouchPhaseEx::Ended : TouchPhaseEx::Moved;
    // A finger that begins at (0, 0), goes to (3, 4) and returns reports MoveDist 5, then 0, but
    // MoveDelta 5 both times.
    info->MoveDist = begins ? 0 : (position - Vec2(info->BeginPosition)).Length();
    info->MoveDelta = begins ? 0 : (position - Vec2(info->LastPosition)).Length();

    const TouchInfo reported = *info;  // a listener may switch the input off, which drops the record
    TouchEvent(reported);
}

InputLock::InputLock(What what) : what_(what) {
    InputManager* input = InputManager::Instance();
    if (!input) return;
    holds_ = true;
    resetCount_ = input->ResetCount();
    if (what != What::Ui) input->EnableNativeInput(false);
    if (what != What::Native) input->EnableUiInput(false);
}

void InputLock::Release() {
    if (!std::exchange(holds_, false)) return;
    InputManager* input = InputManager::Instance();
    // A reset has already put the counters back to 1; adding here would make 2, and the next
    // single switch-off would leave the input on.
    if (!input || input->ResetCount() != resetCount_) return;
    if (what_ != What::Ui) input->EnableNativeInput(true);
    if (what_ != What::Native) input->EnableUiInput(true);
}

}  // namespace game
