/*
 * Two buttons that time presses on top of the engine's Button. CustomButton swells on pointer
 * down, shrinks on pointer up or when disabled, looks for a long press in Update and delivers
 * clicks after a short delay. ButtonLongPress adds up the held time in Update and decides at
 * pointer up what the press was. The overrides for down, up and disable also call Button's own;
 * OnPointerClick replaces it.
 */
#include "framework/widget/CustomButton.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Canvas.h"
#include "engine/system/Input.h"
#include "framework/util/CoroutineBehaviour.h"

namespace game {

namespace {

constexpr float ClickDelay = 0.08f;  // seconds from the tap to the click
constexpr float LongPressSlip = 15;  // pixels that a finger may move meanwhile
constexpr int RaisedOrder = 12;
constexpr int UiLayer = 1;  // of the ordinary screens, below the dialogs

}  // namespace

// The bindings are not kept, so a second call adds its callback to the earlier one.
void CustomButton::SetBtnEvent(std::function<void(engine::Button&)> onButtonCallback,
                               engine::SoundId soundEventType) {
    // Copied here and moved only below, because both buttons need the callback.
    if (_btnDisable) ButtonExtension::OnClickExt(*_btnDisable, onButtonCallback, UiSound::Play_ui_select_c);
    ButtonExtension::OnClickExt(*this, std::move(onButtonCallback), soundEventType);
}

void CustomButton::SetIsInteractable(bool isOn) {
    SetInteractable(isOn);
    if (_btnDisable) _btnDisable->GetObject().SetActive(!isOn);
}

void CustomButton::Awake() {
    // Without an assigned root the button's own object swells.
    if (!_actionRootTr) _actionRootTr = &GetObject();
}

void CustomButton::OnPointerDown(const engine::PointerEvent& event) {
    Button::OnPointerDown(event);
    OnPointerDownEvent(*this);
    finger_ = event.finger;
    _startPoint = event.position;
    _timePressStarted = engine::Clock::Time();
    _isPointerDown = true;
    _longPressTriggered = false;
    if (IsInteractable() && _isUseAction) Swell();
}

void CustomButton::OnPointerUp(const engine::PointerEvent& event) {
    Button::OnPointerUp(event);
    OnPointerUpEvent(*this);
    _isPointerDown = false;
    Release();
}

void CustomButton::OnDisable() {
    _isPointerDown = false;
    Release();
    Button::OnDisable();
}

void CustomButton::Swell() {
    isSwollen_ = true;
    // A canvas still there from an earlier press is used again.
    if (_isTouchFront && !_touchCanvas) {
        const bool onUi = GetObject().Layer() == UiLayer;
        engine::Canvas& canvas = _actionRootTr->Add<engine::Canvas>();
        canvas.SetSorting(engine::Sorting{
            onUi ? engine::SortingLayer::Default : engine::SortingLayer::PopupDialog, RaisedOrder});
        _touchCanvas = canvas;
    }
    _touchAction.Kill();
    _touchAction = engine::Tweens::Scale(*_actionRootTr, {_actionScale, _actionScale}, ActionTime);
}

// Also when the button is hidden while held, or it would stay large.
void CustomButton::Release() {
    // The flag lets each swelling be undone once: when the button is disabled after pointer up, no
    // second tween starts.
    if (!std::exchange(isSwollen_, false)) return;
    _touchAction.Kill();
    // The canvas goes only after the shrinking, so the button stays raised until it has its normal
    // size.
    _touchAction = engine::Tweens::Scale(*_actionRootTr, {1, 1}, ActionTime).OnComplete([this] {
        if (_touchCanvas) _touchCanvas->GetObject().Remove(*_touchCanvas);
    });
}

void CustomButton::OnPointerClick(const engine::PointerEvent&) {
    if (AcceptsInput()) {
        // The throttle of ButtonExtension sees the click when this delay is over, not at the tap.
        CoroutineBehaviour::CallWaitForTime(ClickDelay, Guard([this] { onClick(); }));
    } else if (!IsInteractable() && _btnDisable) {
        // Reaches the callback that SetBtnEvent has bound to the second button, with that button's
        // sound.
        _btnDisable->onClick();
    }
}

void CustomButton::Update() {
    if (!_isPointerDown || _longPressTriggered) return;
    if (engine::Clock::Time() - _timePressStarted <= _durationThreshold) return;
    for (const engine::Touch& touch : engine::Input::Touches()) {
        if (touch.finger != finger_) continue;
        const engine::Vec2 way = touch.position - _startPoint;
        // Compares squares, which saves a root: a slip of 12 by 8 gives 208 and is below 225,
        // while 12 by 9 gives exactly 225 and is too far.
        if (way.x * way.x + way.y * way.y < LongPressSlip * LongPressSlip) _onLongPress();
    }
    // The press is judged once, in the first frame after the threshold. If the finger has slipped
    // too far by then, or isn't found, this press can't become a long one later.
    _isPointerDown = false;
    _longPressTriggered = true;
}

void ButtonLongPress::Update() {
    if (!_isPressing || !_enableLongPress) return;
    _currTime += engine::Clock::Delta();
    if (_currTime <= PRESS_TIME) return;
    // Keeps the action to one call per press, until pointer up or OnDisable allows it again.
    _enableLongPress = false;
    if (OnPressAction) OnPressAction();
}

void ButtonLongPress::OnPointerDown(const engine::PointerEvent& event) {
    Button::OnPointerDown(event);
    _isPressing = true;
    _currTime = 0;
    // Clicks are measured in real seconds, apart from _currTime, which grows by the frames'
    // deltas.
    _downTime = engine::Clock::RealSeconds();
}

void ButtonLongPress::OnPointerUp(const engine::PointerEvent& event) {
    Button::OnPointerUp(event);
    _enableLongPress = true;
    _isPressing = false;
    // A press of 1 second calls the press action and then this one, a press of 0.2 seconds is a
    // click, and one of 0.5 seconds calls nothing.
    if (_currTime > PRESS_TIME && OnReleaseAction) OnReleaseAction();
    const double now = engine::Clock::RealSeconds();
    if (now - _downTime > CLICK_TIME) return;
    const bool passes = now - _lastClick > CLICK_TIME;
    // Also set when the click is dropped, so quick taps keep extending the wait: in a run with 0.2
    // seconds between the taps only the first counts.
    _lastClick = now;
    if (passes && OnClickAction) OnClickAction();
}

// A hidden button gets no OnPointerUp.
void ButtonLongPress::OnDisable() {
    _enableLongPress = true;
    _isPressing = false;
    Button::OnDisable();
}

}  // namespace game
