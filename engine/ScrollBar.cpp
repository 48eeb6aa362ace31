/*
 * Ties a draggable handle to a value from 0 to 1. A press notes in grip_ where the handle is held,
 * and drags subtract it. SetValue redraws and reports only real changes.
 */
#include "engine/ScrollBar.h"

#include "engine/Graphic.h"
#include "engine/Object.h"

namespace engine {

void ScrollBar::Awake() { Show(); }

void ScrollBar::SetValue(float value) {
    value = Clamp01(value);
    if (value == value_) return;
    value_ = value;
    Show();
    onChange(value);
}

void ScrollBar::SetSize(float size) {
    size = Clamp01(size);
    if (size == size_) return;
    size_ = size;
    Show();
}

void ScrollBar::SetDirection(Direction direction) {
    direction_ = direction;
    Show();
}

float ScrollBar::PartAt(Vec2 screenPosition) const {
    return PartAlong(handle_ ? *handle_->Parent() : GetObject(), direction_, screenPosition);
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    // With size 1 there is no way to go, and 1 - size_ would divide by 0.
    if (!Reacts() || size_ >= 1) return;
    // The handle covers size_ of the track, and value_ spreads over the rest: size 0.25 and value
    // 0.5 put it from 0.375 to 0.625.
    const float at = PartAt(event.position), start = value_ * (1 - size_);
    if (at >= start && at <= start + size_) {
        grip_ = at - start;
        return;
    }
    grip_ = size_ / 2;  // beside the handle: it comes to the finger
    SetValue((at - grip_) / (1 - size_));
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (Reacts() && size_ < 1) SetValue((PartAt(event.position) - grip_) / (1 - size_));
}

void ScrollBar::Show() {
    if (auto* track = Get<Graphic>()) track->SetEnabled(size_ < 1);
    if (!handle_) return;
    handle_->SetActive(size_ < 1);
    const float from = value_ * (1 - size_);
    HangAlong(*handle_, direction_, from, from + size_);
}

}  // namespace engine
