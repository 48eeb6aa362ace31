/*
 * Keeps a value between two limits and sets the anchors of a fill and a handle to match. Taps and
 * drags become a fraction of Area and go through SetPart to Set, which rounds, limits, redraws and
 * notifies. Limits that come before Awake are only stored.
 */
#include "engine/controls/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Object.h"

namespace engine {

void Slider::Awake() {
    awake_ = true;
    // Set draws nothing when the value stays the same, so Show has to follow.
    Set(value_, false);
    Show();
}

void Slider::SetMin(float min) {
    min_ = min;
    if (!awake_) return;
    Set(value_, true);
    Show();
}

void Slider::SetMax(float max) {
    max_ = max;
    if (!awake_) return;
    Set(value_, true);
    Show();
}

void Slider::SetWhole(bool whole) {
    whole_ = whole;
    if (awake_) Set(value_, true);
}

void Slider::SetDirection(Direction direction) {
    direction_ = direction;
    if (awake_) Show();
}

float Slider::Part() const { return max_ == min_ ? 0 : Clamp01((value_ - min_) / (max_ - min_)); }
void Slider::SetPart(float part) { SetValue(Lerp(min_, max_, part)); }

void Slider::Set(float value, bool notify) {
    if (whole_) value = std::round(value);
    // Sorted, because clamp needs the lower limit first and min_ may be above max_.
    value = std::clamp(value, std::min(min_, max_), std::max(min_, max_));
    if (value == value_) return;
    value_ = value;
    Show();
    if (notify) onChange(value);
}

Object& Slider::Area() const {
    Object* part = handle_ ? handle_.Get() : fill_.Get();
    return part ? *part->Parent() : GetObject();
}

float Slider::PartAt(Vec2 screenPosition) const { return FractionAlong(Area(), direction_, screenPosition); }

void Slider::OnPointerClick(const PointerEvent& event) {
    if (AcceptsInput()) SetPart(PartAt(event.position));
}

bool Slider::TakesDrag(const PointerEvent& event) {
    if (!AcceptsInput()) return false;
    const Vec2 way = event.position - event.pressPosition;
    return (std::abs(way.y) > std::abs(way.x)) == IsVertical(direction_);
}

void Slider::OnBeginDrag(const PointerEvent& event) {
    grip_ = 0;
    if (!handle_) return;
    const Vec2 on = PointerEvent::On(*handle_, event.pressPosition);
    // Pressed on the handle at 0.53 while the value is at 0.5, the grip is 0.03, and a finger at
    // 0.63 then gives 0.6. Pressed elsewhere, the value jumps to the finger.
    if (handle_->place.LocalRect().Contains(on)) grip_ = PartAt(event.pressPosition) - Part();
}

void Slider::OnDrag(const PointerEvent& event) { SetPart(PartAt(event.position) - grip_); }

void Slider::Show() {
    if (fill_) SetAnchorsAlong(*fill_, direction_, 0, Part());
    if (handle_) SetAnchorsAlong(*handle_, direction_, Part(), Part());
}

}  // namespace engine
