#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/Math.h"
#include "framework/InputManager.h"

namespace game {

// How the cameras of the town and of the maps hear of the fingers: the first finger's coming down, moving and
// going up, and whether the game listens at all. While there is one, the game wants more than one finger.
class BuildingInput : public engine::Component {
public:
    using TouchAction = std::function<void(engine::Vec3 position)>;  // in pixels, from the lower left

    void SetCallback(TouchAction onTouchDown, TouchAction onTouchUp, TouchAction onTouchMoved);
    void SetOnChangedEnable(std::function<void(bool enabled)> onChanged);

    // Whether the first finger lies on a control.
    static bool IsPointerOverUI();
    // Of the first finger; Canceled when there is none, or while the game is deaf.
    static TouchPhaseEx GetTouchPhase();
    static TouchPhaseEx GetTouchPhase(engine::Vec2& position);  // 0, 0 while the game is deaf
    static engine::Vec2 GetTouchPos();

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void ProcessInput(const InputManager::TouchInfo& touch);

    TouchAction _onTouchDown, _onTouchUp, _onTouchMoved;
    std::function<void(bool)> _onChangedInputEnabled;
    bool isEnabled_ = true;
};

}  // namespace game
