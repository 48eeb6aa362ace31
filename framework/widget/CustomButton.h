#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

// The framework's button. While pressed it grows, and can be drawn above what lies around it. It recognises a
// long press. While it is disabled, it can show a second button that looks disabled but still reacts to taps.
class CustomButton : public engine::Button {
public:
    static constexpr float ActionTime = 0.07f;  // seconds, of the swelling and of the release

    engine::Event<CustomButton&> OnPointerUpEvent, OnPointerDownEvent;
    engine::Event<> _onLongPress;

    // The callback gets the second button when that was tapped.
    void SetBtnEvent(std::function<void(engine::Button&)> onButtonCallback, engine::SoundId soundEventType);
    void SetIsInteractable(bool isOn);
    engine::Button* BtnDisable() const { return _btnDisable.Get(); }

    void Awake() override;
    void Update() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnDisable() override;

private:
    void Swell();
    void Release();

    engine::Field<engine::Button> _btnDisable{this, "_btnDisable", engine::Optional};
    engine::Field<engine::Object> _actionRootTr{this, "_actionRootTr", engine::Optional};  // what swells
    engine::Setting<float> _durationThreshold{this, "_durationThreshold", 1.f};            // of a long press
    engine::Setting<float> _actionScale{this, "_actionScale", 1.1f};
    engine::Setting<bool> _isUseAction{this, "_isUseAction"};
    engine::Setting<bool> _isTouchFront{this, "_isTouchFront"};  // rises above what lies around it

    bool _isPointerDown = false, _longPressTriggered = false, isSwollen_ = false;
    int finger_ = 0;
    double _timePressStarted = 0;
    engine::Vec2 _startPoint;
    engine::Tween _touchAction;
    engine::Ref<engine::Canvas> _touchCanvas;
};

// Tells a short click, a long press and the release after a long press apart.
class ButtonLongPress : public engine::Button {
public:
    static constexpr float CLICK_TIME = 0.3f;  // seconds; a press up to this long is a click
    static constexpr float PRESS_TIME = 0.8f;

    std::function<void()> OnClickAction, OnPressAction, OnReleaseAction;

    void Update() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnDisable() override;

private:
    bool _enableLongPress = true, _isPressing = false;
    double _downTime = 0, _lastClick = -1e9;
    float _currTime = 0;
};

}  // namespace game
