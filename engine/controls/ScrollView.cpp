/*
 * Scrolls content that is larger than its window. Offset and Room are measured afresh from the
 * places of content and viewport, and each move goes through SetOffset, which shifts the content
 * and then reports to bars and listeners. Follow notes where a drag starts, and OnDrag works out
 * the offset from there. LateUpdate gathers the speed while the finger is down and spends it
 * afterwards, in a glide or a spring. Offsets count right and down from the beginning, while
 * positions have 1 at the top.
 */
#include "engine/controls/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Names.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/motion/Tween.h"

namespace engine {
namespace {

constexpr float Resistance = 0.55f;  // how much of a finger's way the content follows, just past its end

constexpr float Unseen = 0.001f;  // units: differences that come from rounding alone

// Past the end, content follows the finger less and less, and never further than the view is long.
float Resist(float past, float view) {
    // With a view of 400 and a finger 100 past the end, the content is shown about 48 past it.
    return view <= 0 ? 0 : std::copysign((1 - 1 / (std::abs(past) * Resistance / view + 1)) * view, past);
}
// The inverse of Resist: 48 shown in a view of 400 gives about 100 again. From a whole view on
// there is no such distance, and the division would fail.
float Unresist(float shown, float view) {
    const float left = view - std::abs(shown);
    return left <= 0 ? shown : std::copysign(std::abs(shown) * view / (left * Resistance), shown);
}

// Negative before the beginning, positive past the end, 0 between. With a room of 300, -20 gives
// -20 and 350 gives 50.
float Overshoot(float offset, float room) { return offset < 0 ? offset : std::max(0.f, offset - room); }

// One axis of content that moves by itself.
struct Motion {
    float offset, velocity;

    void SpringBack(float room, float delta) {
        // A critically damped spring: no swinging, and the same way whatever the frames' length.
        const float target = std::clamp(offset, 0.f, room), away = offset - target;
        constexpr float Seconds = 0.1f, speed = 2 / Seconds;
        const float decay = std::exp(-speed * delta);
        const float push = (velocity + speed * away) * delta;
        velocity = (velocity - speed * push) * decay;
        offset = target + (away + push) * decay;
        // Content can pass its target at speed, so being near it isn't enough; the speed must be
        // small too.
        if (std::abs(offset - target) > 0.05f || std::abs(velocity) > 1) return;
        offset = target;
        velocity = 0;
    }
    void Glide(float delta) {
        constexpr float LeftAfterASecond = 0.135f;
        // The power makes the loss independent of the frame rate: 1000 becomes 135 after a second,
        // in however many frames.
        velocity *= std::pow(LeftAfterASecond, delta);
        if (std::abs(velocity) < 1) velocity = 0;
        offset += velocity * delta;
    }
};

}  // namespace

bool FromText(std::string_view text, Edges& value) {
    return FromNames(text, {"elastic", "clamped", "free"}, value);
}

Object& ScrollView::Viewport() const { return viewport_ ? *viewport_ : GetObject(); }

// Uses only places inside the view, so that it is right even while a dialog around the view grows from
// nothing.
Rect ScrollView::ContentRect() const {
    const Place& place = content_->place;
    const Rect rect = place.LocalRect();
    const Vec2 scale = place.Scale(), a = rect.Min() * scale, b = rect.Max() * scale;
    Vec2 at = place.LocalPosition();
    for (const Object* above = content_->Parent(); above && above != &Viewport(); above = above->Parent())
        at += above->place.LocalPosition();
    return {at.x + std::min(a.x, b.x), at.y + std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

Vec2 ScrollView::Offset() const {
    if (!content_) return {};
    const Rect view = Viewport().place.LocalRect(), content = ContentRect();
    // x grows as the content moves left, y as it moves up; both are 0 when the upper left corners
    // meet.
    return {view.x - content.x, content.Top() - view.Top()};
}

Vec2 ScrollView::Room() const {
    if (!content_) return {};
    const Vec2 more = ContentRect().Size() - ViewSize();
    return {more.x > Unseen ? more.x : 0, more.y > Unseen ? more.y : 0};
}

void ScrollView::SetOffset(Vec2 offset) {
    if (!content_) return;
    const Vec2 way = offset - Offset();
    // LateUpdate calls this even when nothing moves; then it ends here, and no listener is called.
    if (std::abs(way.x) < Unseen && std::abs(way.y) < Unseen) return;
    content_->place.SetPosition(content_->place.Position() + Vec2{-way.x, way.y});
    ReportScroll();
}

Vec2 ScrollView::Position() const {
    const Vec2 offset = Offset(), room = Room();
    // Not clamped: pulled 30 past the top with a room of 300, y is 1.1.
    return {room.x > 0 ? offset.x / room.x : 0, room.y > 0 ? 1 - offset.y / room.y : 1};
}

void ScrollView::SetPosition(Vec2 position) {
    if (content_ && IsLayoutStale()) RebuildNow(*content_);  // for content that was just added
    const Vec2 room = Room();
    Put({position.x * room.x, (1 - position.y) * room.y});
}

void ScrollView::Put(Vec2 offset) {
    Stop();
    dragging_ = dragging_ && keepsDrag_;
    SetOffset(offset);
    // Comes after the move, so that OnDrag counts from the new place. With the old start, the next
    // movement of the finger would take the content back.
    if (dragging_) Follow(dragNow_);
}

void ScrollView::ReportScroll() {
    OnMoved();
    const Vec2 position = Position(), room = Room(), view = ViewSize();
    const auto show = [](ScrollBar* bar, float place, float view, float room) {
        if (!bar) return;
        bar->SetSize(view + room <= 0 ? 1 : view / (view + room));
        if (room > 0) bar->SetValue(IsReversed(bar->GetDirection()) ? 1 - place : place);
    };
    showing_ = true;
    show(horizontalBar_.Get(), position.x, view.x, room.x);
    show(verticalBar_.Get(), position.y, view.y, room.y);
    showing_ = false;
    // Bars and OnMoved are served even if only the room changed; onScroll waits for a new
    // position.
    if (position == reportedPosition_) return;
    reportedPosition_ = position;
    onScroll(position);
}

void ScrollView::Awake() {
    const auto follow = [this](ScrollBar* bar, int axis) {
        if (!bar) return;
        bar->onChange.Add(*this, [this, bar, axis](float value) {
            if (showing_) return;
            if (IsReversed(bar->GetDirection())) value = 1 - value;
            const Vec2 position = Position();
            SetPosition(axis == 0 ? Vec2{value, position.y} : Vec2{position.x, value});
        });
    };
    follow(horizontalBar_.Get(), 0);
    follow(verticalBar_.Get(), 1);
}

void ScrollView::OnDisable() {
    dragging_ = false;
    Stop();
}

void ScrollView::LateUpdate() {
    if (!content_) return;
    const float delta = Clock::UnscaledDelta();
    const Vec2 offset = Offset(), room = Room();
    if (delta <= 0) return;
    if (dragging_) {
        // The speed with which the content goes on after the drag: that of the finger's last movements.
        const Vec2 now = (offset - lastOffset_) / delta;
        // At 60 frames a second a third of the new speed is mixed in, from 0.05 seconds a frame
        // all of it. A finger that rests before it lets go thus brings the speed down towards 0.
        velocity_ = Lerp(velocity_, now, std::min(1.f, delta * 20));
    } else {
        Motion x{offset.x, velocity_.x}, y{offset.y, velocity_.y};
        const auto move = [&](Motion& motion, float room, bool on) {
            if (!on) return;
            if (edges_ == Edges::Elastic && Overshoot(motion.offset, room) != 0) {
                motion.SpringBack(room, delta);
                return;
            }
            if (motion.velocity != 0) motion.Glide(delta);
            if (edges_ != Edges::Clamped || Overshoot(motion.offset, room) == 0) return;
            motion.offset = std::clamp(motion.offset, 0.f, room);
            motion.velocity = 0;
        };
        move(x, room.x, horizontal_);
        move(y, room.y, vertical_);
        // Set before SetOffset, so that a listener of onScroll that stops or pushes the view has
        // the last word.
        velocity_ = {x.velocity, y.velocity};
        SetOffset({x.offset, y.offset});
    }
    lastOffset_ = Offset();
    if (!(room == reportedRoom_)) {
        reportedRoom_ = room;
        ReportScroll();
    }
}

void ScrollView::OnDragPossible(const PointerEvent&) { Stop(); }

bool ScrollView::TakesDrag(const PointerEvent& event) {
    if (!content_) return false;
    const Vec2 way = event.position - event.pressPosition, room = Room();
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    const bool isFree = edges_ == Edges::Free;
    // The longer way decides, and equal ways count as vertical. Without room, only free edges take
    // the drag.
    return sideways ? horizontal_ && (isFree || room.x > 0) : vertical_ && (isFree || room.y > 0);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (dragging_) return;  // it follows the first finger alone
    dragging_ = true;
    finger_ = event.finger;
    Follow(event.On(Viewport()));
}

void ScrollView::Follow(Vec2 finger) {
    dragStart_ = dragNow_ = finger;
    const Vec2 offset = Offset(), room = Room(), view = ViewSize();
    lastOffset_ = offsetAtStart_ = offset;
    if (edges_ != Edges::Elastic) return;
    const Vec2 past{Overshoot(offset.x, room.x), Overshoot(offset.y, room.y)};
    // Content caught past an elastic end is already held back, so its start becomes the distance
    // without resistance: 48 shown in a view of 400 become about 100. Otherwise OnDrag would
    // resist it twice, and it would jump.
    offsetAtStart_ += Vec2{Unresist(past.x, view.x), Unresist(past.y, view.y)} - past;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragging_ || event.finger != finger_ || !content_) return;
    dragNow_ = event.On(Viewport());
    const Vec2 way = dragNow_ - dragStart_;
    const Vec2 room = Room(), view = ViewSize(), now = Offset();
    const auto follow = [&](float wanted, float room, float view) {
        const float past = Overshoot(wanted, room);
        if (edges_ == Edges::Free || past == 0) return wanted;
        // wanted - past is the nearer end. With a room of 300 and a view of 400, a wanted 350
        // gives 300 when clamped and about 326 when elastic.
        return wanted - past + (edges_ == Edges::Elastic ? Resist(past, view) : 0);
    };
    SetOffset({horizontal_ ? follow(offsetAtStart_.x - way.x, room.x, view.x) : now.x,
               vertical_ ? follow(offsetAtStart_.y + way.y, room.y, view.y) : now.y});
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    dragging_ = false;
}

bool ScrollView::OnWheel(float steps) {
    const Vec2 room = Room(), offset = Offset();
    if (!vertical_ || room.y <= 0) return false;
    Stop();
    constexpr float Step = 80;
    // One step from 200 leads to 120, towards the top. The wheel stops at the ends, whatever the
    // edges are.
    SetOffset({offset.x, std::clamp(offset.y - steps * Step, 0.f, room.y)});
    return true;
}

Tween Tweens::Scroll(ScrollView& view, Vec2 position, float seconds) {
    return To(
        view, [&view] { return view.Position(); }, [&view](Vec2 value) { view.SetPosition(value); }, position,
        seconds);
}

}  // namespace engine
