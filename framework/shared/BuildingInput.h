#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "framework/shared/InputManager.h"

namespace game {

// Tells the cameras of the town and of the maps when a finger comes down, moves or goes up, and when touches
// are switched on or off. As long as one exists, the game reads several fingers.
class BuildingInput : public engine::Component {
public:
    using TouchAction = std::function<void(engine::Vec3 position)>;  // in pixels, from the lower left

    void SetCallback(TouchAction onTouchDown, TouchAction onTouchUp, TouchAction onTouchMoved);
    void SetOnChangedEnable(std::function<void(bool enabled)> onChanged);

    // Whether the first finger lies on a control.
    static bool IsPointerOverUI();
    // Of the first finger; Canceled when there is none, or while touches are switched off.
    static TouchPhaseEx GetTouchPhase();
    static TouchPhaseEx GetTouchPhase(engine::Vec2& position);  // 0, 0 while touches are off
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
