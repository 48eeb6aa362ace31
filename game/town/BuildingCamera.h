#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>

#include "engine/graphics/Camera.h"
#include "engine/motion/Body.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/system/Input.h"
#include "framework/shared/BuildingInput.h"
#include "framework/util/Singleton.h"

namespace Msg {
enum BuildingType : int;
}

namespace game {

// The camera over the town. One finger drags it, after a small threshold, and it glides on after a quick
// release; beyond the edges it gives way a little and springs back. Two fingers zoom. Four bars around the
// town limit it; the further it zooms in, the further out they lie.
class BuildingCamera : public SingletonBehaviour<BuildingCamera> {
public:
    enum class OperationStatus {
        None = 0,
        Init = 1,  // a finger came down
        Scroll = 2,
        Inertia = 3,  // the finger has gone
        Zoom = 4,
        Pull = 5,  // beyond the edges
        PullBack = 6,
        SelectOrder = 7,  // looks at a building until the next touch
    };
    using OnFocus = std::function<void(int32_t placeId, Msg::BuildingType type)>;

    bool IsBuildingOver = false;  // the touch began on a building; it can drag the view, too
    engine::Event<float> OnChangeSize;

    float OrthographicSize() const;  // half the height of what it shows
    OperationStatus Status() const { return _operationStatus; }
    engine::Vec2 Position() const { return GetObject().place.WorldPosition(); }

    // Moves to a building, at most as far as the edges.
    void Focus(int32_t placeId, float x, float y, float time, OnFocus onFocus, Msg::BuildingType type);
    // Moves to any position and zoom, also beyond the edges; for the tutorial.
    void Fixed(float x, float y, float orthographicSize, float time, std::function<void()> action,
               OnFocus showSelectOrder, int32_t placeId, Msg::BuildingType type);

    // Lets objects that float over the town keep their size on the screen while the view is near: scales
    // `parts` whenever the zoom changes, until `owner` is destroyed.
    static void ScaleWithView(engine::Component& owner,
                              std::initializer_list<engine::Ref<engine::Object>> parts);

    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    // --- Edges ---
    float Top() const;
    float Bottom() const;
    float Left() const;
    float Right() const;
    bool IsOutOfRange() const;
    engine::Vec2 InRange(engine::Vec2 position) const;
    void SetBars(bool active);
    void ChangeRange(float size);

    // --- Each frame ---
    void UpdateOperationStatus();
    OperationStatus NextStatus();
    bool IsMoveLock() const;
    void ExecuteOperation();
    void SetTouchStart();
    void Scroll();
    void Pull();
    bool FollowsFinger();
    engine::Vec2 NextStep();
    void DragTo(engine::Vec2 position);
    void Accelerate();
    void PullBack();
    void Zoom();
    void SetSize(float size);
    engine::Vec2 TouchPoint() const;

    void OnTouchDown();
    void OnTouchUp();
    void OnChangedInputEnabled(bool enabled);

    engine::Setting<float> _moveForceMultiplier{this, "_moveForceMultiplier", 5};
    engine::Setting<float> _sizeMin{this, "_sizeMin", 2.5f}, _sizeMax{this, "_sizeMax", 6};
    engine::Setting<float> _diffMax{this, "_diffMax", 1};  // the most that a frame's drag moves
    engine::Field<engine::Object> _top{this, "_top"}, _left{this, "_left"}, _right{this, "_right"},
        _bottom{this, "_bottom"};

    engine::Ref<engine::Camera> camera_;
    engine::Ref<engine::Body> body_;
    OperationStatus _operationStatus = OperationStatus::None, _oldStatus = OperationStatus::None;
    bool _isFixedFocus = false, _initCollider = false, _isPressDown = false;
    float _oldOrthographicSize = 0;
    engine::Tween _tween, sizeTween_;
    engine::Vec2 touchStart_, diff_, _moveVector, _downPosition;
    bool followsFinger_ = false;
    engine::Vec2 behindFinger_;           // how far the view is still behind the finger
    std::vector<engine::Touch> fingers_;  // of the frame before, for the zoom
    engine::Timer pressTimer_;
};

// The camera for balloons and badges over the town. It takes its size from its parent's camera.
class BuildingUICamera : public engine::Component {
public:
    void LateUpdate() override;
};

}  // namespace game
