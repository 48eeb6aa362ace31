#pragma once

#include <functional>

#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// Touch gestures on a character's large figure: one finger drags the figure a little way, two fingers scale
// it, and a tap calls the touch action. Each gesture can be enabled separately; taps also work while all are
// disabled.
class CharaOperation : public engine::Component {
public:
    struct OperationType {
        // Swipe: scaling with two fingers
        enum : int32_t { None = 0, Click = 1, Swipe = 2, Drag = 4, All = 7 };
    };

    bool IsEnableOperation() const { return _operationBitFlag != OperationType::None; }
    void SetIsEnableOperation(bool isEnable) { SetIsEnableOperation(OperationType::All, isEnable); }
    void SetIsEnableOperation(int32_t type, bool isEnable);
    void SetTouchAction(std::function<void()> action) { _touchAction = std::move(action); }
    void Reset();  // lets the figure glide back

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool Pinch();
    bool Drag();
    void CheckTap();
    bool IsOnChara(engine::Vec2 screen) const;

    engine::Field<engine::Object> _charaTr{this, "Chara"};
    engine::Setting<float> _charaMoveLen{this, "_charaMoveLen", 300};  // from its place, in pixels
    engine::Setting<float> _scaleMin{this, "_scaleMin", 0.5f}, _scaleMax{this, "_scaleMax", 1.5f};

    int32_t _operationBitFlag = OperationType::None;
    engine::Vec2 _defScale, _charaDefPos;
    float _scale = 1, _scaleBegin = 1, _backDist = 0;
    engine::Vec2 _prevTouchPos;
    float _touchTimer = 0;
    bool _isEnableTouchOk = false;
    engine::Tween _resetTween1, _resetTween2;
    std::function<void()> _touchAction;
    bool _isEnableMultiTouch = false;  // as it was before, to be restored in OnDestroy
};

}  // namespace game
