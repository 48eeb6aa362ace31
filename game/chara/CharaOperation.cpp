/*
 * Turns touches into scaling, dragging and taps on a character's figure. Update tries the
 * two-finger gesture first, then the drag, then the tap, and a gesture that takes the frame keeps
 * the later ones from running. They work from the scale and place that Awake stored, to which
 * Reset also returns, so Awake has to come first.
 */
#include "game/chara/CharaOperation.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/motion/Figure.h"
#include "engine/system/Input.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/InputManager.h"

namespace game {

using engine::Vec2;

namespace {

// While multi-touch is off, several fingers count as one, so Pinch can't start.
int TouchCount() {
    const int count = static_cast<int>(engine::Input::Touches().size());
    return InputManager::EnableMultiTouch() ? count : std::min(count, 1);
}

}  // namespace

void CharaOperation::Awake() {
    _isEnableMultiTouch = InputManager::EnableMultiTouch();
    InputManager::SetEnableMultiTouch(false);
    _defScale = _charaTr->place.Scale();
    _charaDefPos = _charaTr->place.LocalPosition();
}

void CharaOperation::OnDestroy() { InputManager::SetEnableMultiTouch(_isEnableMultiTouch); }

void CharaOperation::SetIsEnableOperation(int32_t type, bool isEnable) {
    _operationBitFlag = isEnable ? _operationBitFlag | type : _operationBitFlag & ~type;
    if (type & OperationType::Swipe) InputManager::SetEnableMultiTouch(isEnable);
}

void CharaOperation::Reset() {
    constexpr float Time = 0.2f;  // seconds
    // Reset at once, not when the glide ends, so that a pinch begun meanwhile starts from 1.
    _scale = 1;
    _resetTween1.Kill();
    _resetTween2.Kill();
    _resetTween1 = engine::Tweens::MoveLocal(*_charaTr, _charaDefPos, Time);
    _resetTween2 = engine::Tweens::Scale(*_charaTr, _defScale, Time);
}

void CharaOperation::Update() {
    if (const auto* dialogs = DialogManager::Instance(); dialogs && dialogs->IsDialogInFront()) return;
    const auto isOn = [this](int32_t type) { return (_operationBitFlag & type) != 0; };
    if (isOn(OperationType::Swipe) && Pinch()) return;
    if (isOn(OperationType::Drag) && Drag()) return;
    if (isOn(OperationType::Click) || !IsEnableOperation()) CheckTap();
}

bool CharaOperation::Pinch() {
    constexpr float PixelsPerScale = 1500;
    if (TouchCount() < 2) return false;
    const TouchPhaseEx first = InputManager::GetTouchPhase(0), second = InputManager::GetTouchPhase(1);
    const float distance = (Vec2(InputManager::GetTouchPos(0)) - Vec2(InputManager::GetTouchPos(1))).Length();
    // The second finger's touch sets the base for scaling. From a scale of 1, fingers that move
    // 300 pixels further apart give 1 + 300 / 1500 = 1.2.
    if (second == TouchPhaseEx::Began) {
        _scaleBegin = _scale;
        _backDist = distance;
    } else if (first == TouchPhaseEx::Moved && second == TouchPhaseEx::Moved) {
        _scale = std::clamp(_scaleBegin + (distance - _backDist) / PixelsPerScale, _scaleMin.Get(),
                            _scaleMax.Get());
        _charaTr->place.SetScale(_defScale * _scale);
    }
    // Resting fingers take the frame too: if CheckTap ran now, it would count the finger left
    // after the pinch as a new touch.
    return true;
}

bool CharaOperation::Drag() {
    if (TouchCount() != 1) return false;
    const Vec2 finger = InputManager::GetTouchPos(0);
    const TouchPhaseEx phase = InputManager::GetTouchPhase(0);
    if (phase == TouchPhaseEx::Began) _prevTouchPos = finger;
    if (phase != TouchPhaseEx::Moved) return false;
    const engine::Canvas* canvas = engine::Canvas::RootOf(GetObject());
    const float unitsPerPixel = canvas ? 1 / canvas->PixelsPerUnit() : 1;
    const Vec2 candidate = _charaTr->place.LocalPosition() + (finger - _prevTouchPos) * unitsPerPixel;
    // At 100 pixels per unit, a figure 2.5 units from its place is 250 pixels away. A step past
    // the limit is dropped whole, not shortened.
    if ((candidate - _charaDefPos).Length() / unitsPerPixel <= _charaMoveLen)
        _charaTr->place.SetLocalPosition(candidate);
    _prevTouchPos = finger;
    return true;
}

// Recognises a tap once for each touch, a moment after the touch began.
void CharaOperation::CheckTap() {
    constexpr float Delay = 0.06f;  // seconds
    // The flag starts false, so a finger that is already down at the start has to lift before it
    // can tap.
    if (TouchCount() != 1) {
        _isEnableTouchOk = true;
        _touchTimer = 0;
        return;
    }
    if (!_isEnableTouchOk) return;
    _touchTimer += engine::Clock::Delta();
    if (_touchTimer <= Delay) return;
    // Cleared before the hit test, so a touch that missed the figure can't become a tap by sliding
    // onto it.
    _isEnableTouchOk = false;
    if (IsOnChara(InputManager::GetTouchPos(0)) && _touchAction) _touchAction();
}

bool CharaOperation::IsOnChara(Vec2 screen) const {
    const engine::Canvas* canvas = engine::Canvas::RootOf(GetObject());
    const auto* figure = _charaTr->Get<engine::Figure>();
    return canvas && figure && figure->Covers(canvas->ScreenToWorld(screen));
}

}  // namespace game
