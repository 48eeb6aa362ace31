#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/controls/EventSystem.h"
#include "engine/graphics/Camera.h"
#include "engine/motion/Body.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/shared/BuildingInput.h"
#include "framework/util/Singleton.h"

namespace game {

// The camera over a large map: one finger drags the map, which then glides on; two fingers zoom.
class QuestCamera : public SingletonBehaviour<QuestCamera> {
public:
    using Action = std::function<void()>;

    bool Freez = false;  // no finger moves it
    bool PinchInOutEnable = true;

    void SetPos(engine::Vec2 position);  // exactly there, also beyond the bounds
    void Focus(float duration, const std::vector<engine::Object*>& targets);  // to the middle between them
    void ZoomIn(Action onComplete = {}) { ZoomTo(_sizeMin, std::move(onComplete)); }
    void ZoomOut(Action onComplete = {}) { ZoomTo(_sizeMax, std::move(onComplete)); }
    bool IsStop() const;
    bool ZoomMouseScroll();  // by the wheel's turns in this frame; false when the size is the same

    void Start() override;
    void Update() override;

private:
    struct Bounds {
        float left, right, top, bottom;
    };
    // How far the camera may move: when it is zoomed in, and when it is zoomed out.
    static constexpr Bounds Near{-70, 155, 140, -50}, Far{-40, 125, 100, -10};

    engine::Vec2 Position() const;
    engine::Vec2 CheckOutOfRange(engine::Vec2 position) const;
    bool SetScrollEnd();  // false when the size is the same
    void ZoomTo(float size, Action onComplete);
    bool Zoom();
    void Bound();
    void BeginDrag(engine::Vec2 screen);
    void Scroll();
    TouchPhaseEx GetTouchPhase(engine::Vec2& position) const;

    engine::Setting<float> _sizeMin{this, "_sizeMin", 30}, _sizeMax{this, "_sizeMax", 60};
    engine::Setting<float> _moveForceMultiplier{this, "_moveForceMultiplier", 5};
    Bounds scrollEnd_ = Far;
    engine::Vec2 _touchStart, _touchEnd;
    std::optional<int> draggedBy_;  // the finger whose drag goes on
    float _oldOrthographicSize = 0, fingersApart_ = 0;
    bool _isZoom = false;
    engine::Tween _tween, _tweenZoom;
    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Body> _rigidBody;
};

// Takes the drags that begin on a map's buttons. Without it the button, which moves along with the finger,
// would be clicked at the end. For the object above the buttons.
class MapButtons : public engine::Component, public engine::DragHandler {};

}  // namespace game
