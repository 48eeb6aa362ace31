/*
 * Turns touches into camera movement and zoom, and keeps the position within bounds that depend on
 * the zoom. Update handles the pinch first, then the start and end of a drag, the bounce and the
 * braking. The drag's steps come through Scroll, which a BuildingInput callback runs; both paths
 * share the touch points and draggedBy_. Size changes made here are followed by SetScrollEnd, so
 * that the bounds match the new size.
 */
#include "game/quest/QuestCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/EventSystem.h"
#include "engine/objects/Object.h"
#include "engine/system/Input.h"
#include "framework/shared/InputManager.h"

namespace game {

using engine::Vec2;

void QuestCamera::Start() {
    _camera = GetObject().Get<engine::Camera>();
    _rigidBody = GetObject().Get<engine::Body>();
    // Needs _camera to be set already. The remembered size starts at 0, so any other size gets its
    // bounds here.
    SetScrollEnd();
    if (auto* fingers = GetObject().Get<BuildingInput>())
        fingers->SetCallback({}, {}, [this](engine::Vec3) {
            if (!_isZoom) Scroll();
        });
}

// --- Where it may look -----------------------------------------------------------------------------------

Vec2 QuestCamera::Position() const { return GetObject().place.WorldPosition(); }

void QuestCamera::SetPos(Vec2 position) { GetObject().place.SetWorldPosition(position); }

// std::clamp needs the lower limit first, and y grows upwards, so bottom comes before top.
Vec2 QuestCamera::CheckOutOfRange(Vec2 position) const {
    return {std::clamp(position.x, scrollEnd_.left, scrollEnd_.right),
            std::clamp(position.y, scrollEnd_.bottom, scrollEnd_.top)};
}

bool QuestCamera::SetScrollEnd() {
    if (!_camera || _camera->Size() == _oldOrthographicSize) return false;
    // 0 at _sizeMax and 1 at _sizeMin, which therefore must differ. With 30 and 60, size 45 gives
    // 0.5, so left is -55, right 140, top 120 and bottom -30.
    const float fromFar = (_sizeMax - _camera->Size()) / (_sizeMax - _sizeMin);
    const auto between = [fromFar](float far, float near) { return far - (far - near) * fromFar; };
    scrollEnd_ = {between(Far.left, Near.left), between(Far.right, Near.right), between(Far.top, Near.top),
                  between(Far.bottom, Near.bottom)};
    // Zooming out narrows the bounds, so a position that was allowed a moment ago may have to be
    // pulled in.
    SetPos(CheckOutOfRange(Position()));
    _oldOrthographicSize = _camera->Size();
    return true;
}

bool QuestCamera::IsStop() const {
    constexpr float Still = 0.01f;
    const Vec2 velocity = _rigidBody ? _rigidBody->Velocity() : Vec2();
    return std::abs(velocity.x) < Still && std::abs(velocity.y) < Still;
}

// --- Fingers ---------------------------------------------------------------------------------------------

TouchPhaseEx QuestCamera::GetTouchPhase(Vec2& position) const {
    position = {};
    // Canceled starts no drag, fling or scroll, yet Update still brakes and bounces a camera that
    // is already gliding.
    return Freez ? TouchPhaseEx::Canceled : BuildingInput::GetTouchPhase(position);
}

void QuestCamera::Update() {
    if (!_camera || !_rigidBody) return;
    _isZoom = Zoom();
    if (_isZoom) {
        _rigidBody->SetVelocity({});
        // Forgetting the finger keeps the end of a pinch from becoming a fling. A finger that
        // stays down starts a new drag in Scroll.
        draggedBy_.reset();
    }
    Vec2 wanted, screen;
    const TouchPhaseEx phase = GetTouchPhase(screen);
    if (phase == TouchPhaseEx::Ended && draggedBy_ == engine::Input::Touches()[0].finger) {
        constexpr float Fling = 20;
        // After a scroll the two points differ by the last step that the camera really made. If it
        // followed a finger 0.5 units to the right, the fling's velocity is -10 in x.
        wanted = (_touchEnd - _touchStart) * -Fling;
        _rigidBody->SetVelocity(wanted);
    } else if (phase == TouchPhaseEx::Began) {
        BeginDrag(screen);
    }
    // Has to follow the test for Ended, which still needs to know the dragging finger.
    if (phase >= TouchPhaseEx::Ended) draggedBy_.reset();
    Bound();
    // Without a fling, wanted is zero and the force is a brake that grows with speed: velocity 10
    // and multiplier 5 give -50.
    _rigidBody->AddForce((wanted - _rigidBody->Velocity()) * _moveForceMultiplier.Get());
}

// At the map's edges the camera bounces back, and loses most of its speed.
void QuestCamera::Bound() {
    const Vec2 position = Position();
    Vec2 velocity = _rigidBody->Velocity();
    if (position.x <= scrollEnd_.left || position.x >= scrollEnd_.right)
        velocity = {velocity.x * -0.25f, velocity.y * 0.5f};
    // In a corner both rules apply in turn: (8, 4) becomes (-2, 2) and then (-1, -0.5).
    if (position.y >= scrollEnd_.top || position.y <= scrollEnd_.bottom)
        velocity = {velocity.x * 0.5f, velocity.y * -0.25f};
    _rigidBody->SetVelocity(velocity);
}

void QuestCamera::BeginDrag(Vec2 screen) {
    draggedBy_ = engine::Input::Touches()[0].finger;
    // Equal points mean that a tap without movement ends in a fling of zero.
    _touchStart = _touchEnd = _camera->ScreenToWorld(screen);
    _rigidBody->SetVelocity({});
}

void QuestCamera::Scroll() {
    Vec2 screen;
    if (!_camera || !_rigidBody || GetTouchPhase(screen) != TouchPhaseEx::Moved) return;
    // Another finger, or none remembered, sets a new anchor and moves nothing yet; otherwise the
    // map would leap by the distance between the fingers.
    if (draggedBy_ != engine::Input::Touches()[0].finger) return BeginDrag(screen);
    _touchEnd = _camera->ScreenToWorld(screen);
    if (_touchEnd != _touchStart) {
        const Vec2 before = Position();
        SetPos(CheckOutOfRange(before - (_touchEnd - _touchStart)));
        // Measured after clamping, so pushing against an edge doesn't count as movement.
        const Vec2 way = Position() - before;
        // A drag clears the selection, so that the button below the finger isn't tapped.
        if (way.x * way.x + way.y * way.y >= 1) engine::EventSystem::Select(nullptr);
    }
    // The camera has moved, so the same screen point now lies elsewhere in the world. Keeping the
    // old value would count this step again.
    _touchStart = _camera->ScreenToWorld(screen);
}

bool QuestCamera::Zoom() {
    const InputManager* input = InputManager::Instance();
    const auto& touches = engine::Input::Touches();
    const bool isEnabled = PinchInOutEnable && input && input->Enabled();
    // The scene that has just closed may have switched multi-touch off late.
    if (isEnabled && !InputManager::EnableMultiTouch()) InputManager::SetEnableMultiTouch(true);
    if (!isEnabled || touches.size() != 2) {
        fingersApart_ = 0;
        return false;
    }
    constexpr float UnitsPerPixel = 0.1f;
    const Vec2 between = touches[0].position - touches[1].position;
    const float apart = std::hypot(between.x, between.y);
    // Zero means that no pinch was under way. The first frame with two fingers only stores their
    // distance, as there is nothing to compare it with.
    const float before = std::exchange(fingersApart_, apart);
    if (before <= 0) return false;
    // Spreading the fingers from 200 to 250 pixels lowers the size by 5, which zooms in.
    _camera->SetSize(
        std::clamp(_camera->Size() + (before - apart) * UnitsPerPixel, _sizeMin.Get(), _sizeMax.Get()));
    // False at a size limit, where clamping leaves the size as it was; Update then doesn't treat
    // the frame as a zoom.
    return SetScrollEnd();
}

bool QuestCamera::ZoomMouseScroll() {
    if (!_camera) return false;
    _camera->SetSize(std::clamp(_camera->Size() + engine::Input::Wheel(), _sizeMin.Get(), _sizeMax.Get()));
    return SetScrollEnd();
}

// --- Moves on request ------------------------------------------------------------------------------------

void QuestCamera::Focus(float duration, const std::vector<engine::Object*>& targets) {
    // An empty list has no middle, and the average below would divide by zero.
    if (targets.empty()) return;
    Vec2 sum;
    for (const engine::Object* target : targets) sum += target->place.WorldPosition();
    const Vec2 middle = CheckOutOfRange(sum * (1 / static_cast<float>(targets.size())));
    // Stopped before the direct jump too, or an earlier move would go on pulling the camera away.
    _tween.Kill();
    if (duration <= 0) return SetPos(middle);
    _tween = engine::Tweens::MoveWorld(GetObject(), middle, duration);
}

void QuestCamera::ZoomTo(float size, Action onComplete) {
    _tweenZoom.Kill();
    if (!_camera) return;
    _tweenZoom = engine::Tweens::Zoom(*_camera, size, 0.3f).BindTo(*this);
    // The bounds are renewed at each step of the animation, so the camera is held inside them
    // during the zoom and not just at its end.
    _tweenZoom.OnUpdate([this] { SetScrollEnd(); }).OnComplete([onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
    });
}

}  // namespace game
