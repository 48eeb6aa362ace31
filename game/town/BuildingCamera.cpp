/*
 * Each frame, Update derives a status from the touches, carries out its action and then brakes the
 * body. Dragging sets the position directly, gliding is left to the body's velocity, and tweens do
 * the springing back and the moves on request. _operationStatus selects the action, while
 * _oldStatus tells how the current status was reached, and so whether a release glides or springs
 * back. Zooming goes through SetSize, which keeps the listeners and the bars in step with the
 * camera.
 */
#include "game/town/BuildingCamera.h"

#include <algorithm>

#include "engine/controls/EventSystem.h"
#include "engine/system/Input.h"
#include "game/town/BuildingManager.h"

using engine::Input;
using engine::Tweens;
using engine::Vec2;

namespace game {
namespace {

constexpr float ShortPressDistance = 0.2f;  // world units
constexpr float ShortPressTime = 0.5f;      // seconds

// Without a town nothing is locked.
bool IsLocked() {
    const BuildingManager* town = BuildingManager::Instance();
    return town && town->IsOperationLock;
}

}  // namespace

// --- Life ------------------------------------------------------------------------------------------------

void BuildingCamera::Start() {
    camera_ = Get<engine::Camera>();
    body_ = Get<engine::Body>();
    body_->SetSolid(false);  // until the first touch
    _oldOrthographicSize = OrthographicSize();
    if (auto* input = Get<BuildingInput>()) {
        input->SetCallback([this](auto) { OnTouchDown(); }, [this](auto) { OnTouchUp(); }, {});
        input->SetOnChangedEnable([this](bool enabled) { OnChangedInputEnabled(enabled); });
    }
    // Reaches listeners that were added before Start. Those that ScaleWithView adds later get the
    // size there.
    OnChangeSize(OrthographicSize());
    ChangeRange(OrthographicSize());
}

void BuildingCamera::OnDestroy() {
    // The tweens' callbacks use this object, so they have to stop before it goes.
    _tween.Kill();
    sizeTween_.Kill();
    SingletonBehaviour::OnDestroy();
}

float BuildingCamera::OrthographicSize() const {
    // Looks the component up instead of using camera_, which is not set before Start.
    const auto* camera = Get<engine::Camera>();
    return camera ? camera->Size() : 6;
}

void BuildingCamera::Update() {
    if (IsLocked()) return;
    _moveVector = {};
    UpdateOperationStatus();
    ExecuteOperation();
    // Stored after the zoom has compared the touches with those of the frame before. Any earlier,
    // both would be equal and the size would never change.
    fingers_ = Input::Touches();
    // _moveVector is the wanted velocity and stays zero except in the frame of Accelerate, so the
    // force works as a brake: a velocity of 4 and a multiplier of 5 give a force of -20.
    body_->AddForce((_moveVector - body_->Velocity()) * _moveForceMultiplier);
}

// --- Edges -----------------------------------------------------------------------------------------------

float BuildingCamera::Top() const {
    // The limit for the view's centre is the bar's inner edge, less the body's radius: a bar at 5
    // with a height of 2 and a radius of 0.5 give 3.5. The other three sides work alike.
    return _top->place.WorldPosition().y - _top->place.Size().y / 2 - body_->Radius();
}
float BuildingCamera::Bottom() const {
    return _bottom->place.WorldPosition().y + _bottom->place.Size().y / 2 + body_->Radius();
}
float BuildingCamera::Left() const {
    return _left->place.WorldPosition().x + _left->place.Size().x / 2 + body_->Radius();
}
float BuildingCamera::Right() const {
    return _right->place.WorldPosition().x - _right->place.Size().x / 2 - body_->Radius();
}

bool BuildingCamera::IsOutOfRange() const {
    const Vec2 p = Position();
    // Lying exactly on an edge counts as outside. This lets a scroll that was clamped to the edge
    // turn into a pull when the finger moves on.
    return p.y >= Top() || p.x <= Left() || p.x >= Right() || p.y <= Bottom();
}

Vec2 BuildingCamera::InRange(Vec2 p) const {
    // std::clamp needs ordered limits, so the bars must leave room between them for the body.
    return {std::clamp(p.x, Left(), Right()), std::clamp(p.y, Bottom(), Top())};
}

void BuildingCamera::SetBars(bool active) {
    for (const auto* bar : {&_top, &_left, &_right, &_bottom}) (*bar)->SetActive(active);
}

void BuildingCamera::ChangeRange(float size) {
    if (size == _oldOrthographicSize) return;
    // With sizes from 2.5 to 6, a size of 6 puts the bars at 2.7 and 5.7. At 2.5, `nearer` is 3.5
    // and they lie at about 5.8 and 8.
    const double nearer = static_cast<double>(_sizeMax) - size;
    const auto up = static_cast<float>(nearer * 0.89 + 2.7);
    const auto aside = static_cast<float>(2.3 / (static_cast<double>(_sizeMax) - _sizeMin) * nearer + 5.7);
    _top->place.SetY(up);
    _bottom->place.SetY(-up);
    _right->place.SetX(aside);
    _left->place.SetPosition({-aside, _right->place.Position().y});
}

// --- What the fingers do ---------------------------------------------------------------------------------

void BuildingCamera::UpdateOperationStatus() {
    // Touches cannot interrupt the springing back. It ends with its tween, or when Focus or Fixed
    // sets another status.
    if (_operationStatus == OperationStatus::PullBack) return;
    const OperationStatus next = NextStatus();
    // After Focus, only a new touch takes over; the rest of an old one is ignored.
    if (_operationStatus == OperationStatus::SelectOrder && next != OperationStatus::Init) return;
    if (next == _operationStatus) return;
    _oldStatus = _operationStatus;
    _operationStatus = next;
    using enum OperationStatus;
    // The bars are off during a pull, which has to get past them.
    if (next == Scroll || next == Pull) SetBars(next == Scroll);
    if (next != Init && (_oldStatus == Zoom || _oldStatus == Inertia)) {  // the touch point may have jumped
        // Dragging goes on from where the finger is now, without a new threshold, for example when
        // one of two zooming fingers is lifted.
        touchStart_ = TouchPoint();
        behindFinger_ = {};
        followsFinger_ = true;
    }
}

BuildingCamera::OperationStatus BuildingCamera::NextStatus() {
    using enum OperationStatus;
    const bool isPulled = _operationStatus == Pull;
    OperationStatus next = None;
    switch (BuildingInput::GetTouchPhase()) {
        case TouchPhaseEx::Began:
            next = Init;
            break;
        case TouchPhaseEx::Moved:
            // A movement out of None has no valid starting point yet, so it passes through Init
            // first.
            next = _operationStatus == None ? Init : IsOutOfRange() ? Pull : Scroll;
            break;
        case TouchPhaseEx::Ended:
            next = Inertia;
            break;
        case TouchPhaseEx::Stable:
            // A finger that rests holds the view where it is, and may go on dragging it.
            next = isPulled ? Pull : _operationStatus == Init || _operationStatus == Scroll ? Scroll : None;
            break;
        default:
            // If the finger is lost during a pull, Inertia still has to follow, or the view would
            // stay beyond the edges.
            next = isPulled ? Inertia : None;
    }
    if (InputManager::Instance() && !InputManager::EnableMultiTouch())
        InputManager::SetEnableMultiTouch(true);
    // Overrules whatever the first finger does. With three or more fingers the status is Zoom too,
    // but Zoom then changes nothing.
    if (Input::Touches().size() >= 2) next = Zoom;
    // A lock lets a scroll glide out and turns everything else, zooming included, into None. A
    // pull is exempt, so that it can still spring back.
    if (IsMoveLock() && next != Pull && !isPulled) return next == Scroll ? Inertia : None;
    return next;
}

bool BuildingCamera::IsMoveLock() const {
    const InputManager* input = InputManager::Instance();
    const BuildingManager* town = BuildingManager::Instance();
    return (input && !input->Enabled()) || (town && (town->IsDialog() || town->IsOperationLock)) ||
           (BuildingInput::IsPointerOverUI() && !IsBuildingOver);
}

void BuildingCamera::ExecuteOperation() {
    switch (_operationStatus) {
        case OperationStatus::Init:
            SetTouchStart();
            break;
        case OperationStatus::Scroll:
            Scroll();
            break;
        case OperationStatus::Inertia:
            // Both actions happen once per release: PullBack changes the status, and Accelerate
            // overwrites _oldStatus. After a mere tap, which comes from Init, neither runs.
            if (_oldStatus == OperationStatus::Pull) PullBack();
            if (_oldStatus == OperationStatus::Scroll) Accelerate();
            break;
        case OperationStatus::Zoom:
            Zoom();
            break;
        case OperationStatus::Pull:
            Pull();
            break;
        default:
            break;
    }
}

Vec2 BuildingCamera::TouchPoint() const { return camera_->ScreenToWorld(BuildingInput::GetTouchPos()); }

void BuildingCamera::SetTouchStart() {
    touchStart_ = TouchPoint();
    behindFinger_ = {};
    // A touch stops both a glide and a tween that is still moving the view.
    body_->SetVelocity({});
    _tween.Kill();
    if (_oldStatus == OperationStatus::SelectOrder || _isFixedFocus)
        if (BuildingManager* town = BuildingManager::Instance()) town->CloseSelectOrderPanel();
    _isFixedFocus = false;
}

// A press may slip a little without moving the view. Beyond that, the view follows the finger.
bool BuildingCamera::FollowsFinger() {
    if (followsFinger_) return true;
    const float way = (BuildingInput::GetTouchPos() - camera_->WorldToScreen(touchStart_)).Length();
    const float slip = engine::EventSystem::SlipDistance();
    if (way < slip) return false;
    // With a threshold of 10 and a way of 12, ten twelfths go into behindFinger_ and touchStart_
    // moves on by as much. Only the rest moves the view at once, so it does not jump.
    behindFinger_ = (TouchPoint() - touchStart_) * (slip / way);
    touchStart_ += behindFinger_;
    return followsFinger_ = true;
}

// How far the view has to move with the finger, at most _diffMax. Steps too small to be seen add up until
// they can be. The slip at the beginning is made up for little by little.
Vec2 BuildingCamera::NextStep() {
    if (!FollowsFinger()) return {};
    Vec2 way = TouchPoint() - touchStart_;
    if (std::abs(way.x) <= 0.01f && std::abs(way.y) <= 0.01f) return {};
    const float behind = behindFinger_.Length();
    // Catches up by at most half of the finger's own way: if that is 0.4, a lag of 1 shrinks by
    // 0.2, and one of 0.1 disappears. The check for zero avoids a division by zero.
    const Vec2 more = behindFinger_ * (behind > 0 ? std::min(way.Length() / 2 / behind, 1.f) : 0.f);
    behindFinger_ -= more;
    way += more;
    return {std::clamp<float>(way.x, -_diffMax, _diffMax), std::clamp<float>(way.y, -_diffMax, _diffMax)};
}

void BuildingCamera::DragTo(Vec2 position) {
    GetObject().place.SetWorldPosition(position);
    // Taken anew after the move, so that the next step starts from here. What _diffMax, an edge or
    // the resistance of a pull held back is dropped, not made up for in the next frame.
    touchStart_ = TouchPoint();
}

void BuildingCamera::Scroll() {
    const Vec2 before = Position(), step = NextStep();
    // The view moves against the finger, so that the ground seems to stick to it.
    if (step != Vec2()) DragTo(InRange(before - step));
    // The distance really moved, after clamping. It is zero while the finger rests, so a release
    // after a pause does not glide.
    diff_ = before - Position();
}

void BuildingCamera::Pull() {
    // Only a quarter of the way counts, which feels like resistance, and there is no clamping: 0.4
    // moves the view by 0.1.
    if (const Vec2 step = NextStep(); step != Vec2()) DragTo(Position() - step * 0.25f);
}

// Called once when the dragging ends. From then on, Update slows the view down.
void BuildingCamera::Accelerate() {
    // diff_ points along the finger, hence the minus: a last step of 0.1 gives the view a velocity
    // of -2.
    _moveVector = diff_ * -20;
    body_->SetVelocity(_moveVector);
    _oldStatus = OperationStatus::Inertia;
}

void BuildingCamera::PullBack() {
    _operationStatus = OperationStatus::PullBack;
    _tween.Kill();
    _tween = Tweens::MoveWorld(GetObject(), InRange(Position()), 0.3f).OnComplete([this] {
        SetBars(true);
        _operationStatus = OperationStatus::None;
    });
}

void BuildingCamera::Zoom() {
    const auto& fingers = Input::Touches();
    if (fingers.size() != 2) return;
    const auto before = [this](const engine::Touch& finger) {
        // Fingers are matched by id, as their order may differ between frames. One that has just
        // come down uses its current position, so it adds no sudden change.
        const auto found = std::ranges::find(fingers_, finger.finger, &engine::Touch::finger);
        return found == fingers_.end() ? finger.position : found->position;
    };
    const float previous = (before(fingers[0]) - before(fingers[1])).Length();
    const float current = (fingers[0].position - fingers[1].position).Length();
    // Fingers that move apart by 50 make the size 0.5 smaller, which zooms in.
    SetSize(std::clamp<float>(camera_->Size() + (previous - current) * 0.01f, _sizeMin, _sizeMax));
    // Zooming out draws the bars inwards, so the position has to be checked against the new
    // limits.
    GetObject().place.SetWorldPosition(InRange(Position()));
}

void BuildingCamera::SetSize(float size) {
    camera_->SetSize(size);
    OnChangeSize(size);
    ChangeRange(size);
}

// --- A tap on the ground ends the moving of a building ---------------------------------------------------

void BuildingCamera::OnTouchDown() {
    followsFinger_ = false;
    _downPosition = Position();
    _isPressDown = true;
    // The timer of an earlier press would otherwise end this one too soon.
    pressTimer_.Stop();
    pressTimer_ = After(ShortPressTime, [this] { _isPressDown = false; });
    if (!std::exchange(_initCollider, true)) body_->SetSolid(true);
}

void BuildingCamera::OnTouchUp() {
    BuildingManager* town = BuildingManager::Instance();
    // Measures the view's way, not the finger's: a slip below the drag threshold still counts as a
    // tap.
    const bool hasMoved = (Position() - _downPosition).Length() > ShortPressDistance;
    if (town && _isPressDown && !hasMoved && !IsBuildingOver) town->CancelRelocateMode();
    _isPressDown = false;
    IsBuildingOver = false;
}

void BuildingCamera::OnChangedInputEnabled(bool enabled) {
    // Before the first touch the body has to stay as Start left it, even if input is switched on.
    if (_initCollider) body_->SetSolid(enabled);
    if (!enabled) IsBuildingOver = false;  // OnTouchUp won't be called
}

// --- Moves on request ------------------------------------------------------------------------------------

void BuildingCamera::Focus(int32_t placeId, float x, float y, float time, OnFocus onFocus,
                           Msg::BuildingType type) {
    _operationStatus = OperationStatus::SelectOrder;
    // A remaining glide would work against the tween.
    body_->SetVelocity({});
    _tween.Kill();
    _tween =
        Tweens::MoveWorld(GetObject(), InRange({x, y}), time).SetEase(engine::Ease::OutCubic).OnComplete([=] {
            if (onFocus) onFocus(placeId, type);
        });
}

void BuildingCamera::Fixed(float x, float y, float orthographicSize, float time, std::function<void()> action,
                           OnFocus showSelectOrder, int32_t placeId, Msg::BuildingType type) {
    // The view may just be moving back from beyond the edges.
    _operationStatus = OperationStatus::None;
    // A pull, or a springing back whose tween is stopped below, may have left the bars off.
    SetBars(true);
    _tween.Kill();
    _tween = Tweens::MoveWorld(GetObject(), {x, y}, time).SetEase(engine::Ease::Linear).OnComplete([=, this] {
        // Set on arrival, so that the next touch closes the order panel.
        _isFixedFocus = true;
        if (showSelectOrder) showSelectOrder(placeId, type);
        if (action) action();
    });
    sizeTween_.Kill();
    // Has the same time and easing as the move, so both arrive together. The size is not clamped
    // to _sizeMin and _sizeMax.
    sizeTween_ = Tweens::Run(*this, OrthographicSize(), orthographicSize, time, [this](float size) {
                     SetSize(size);
                 }).SetEase(engine::Ease::Linear);
}

void BuildingCamera::ScaleWithView(engine::Component& owner,
                                   std::initializer_list<engine::Ref<engine::Object>> parts) {
    BuildingCamera* camera = Instance();
    if (!camera) return;
    // Copies the list, because an initializer_list does not outlive the call. A size of 2.5 gives
    // a scale of 0.625; from 4 upwards it is 1, without a jump at 4. Each part is checked, since
    // it may be gone before the owner.
    const auto scale = [parts = std::vector(parts)](float size) {
        for (const auto& part : parts)
            if (part) part->place.SetScale(size > 4 ? 1 : size * 0.25f);
    };
    camera->OnChangeSize.Add(owner, scale);
    // The event fires only at the next change, so the current size is applied here.
    scale(camera->OrthographicSize());
}

void BuildingUICamera::LateUpdate() {
    // The search starts at the parent, so that this object's own camera is not found.
    const auto* parent = GetObject().Parent() ? GetObject().Parent()->GetAbove<engine::Camera>() : nullptr;
    if (auto* own = Get<engine::Camera>(); own && parent) own->SetSize(parent->Size());
}

}  // namespace game
