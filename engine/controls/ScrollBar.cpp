/*
 * Turns a value and a size, both from 0 to 1, into the anchors of a handle on its track, and
 * pointer positions back into a value. Show places the handle in the room that HandlePart leaves.
 * OnPointerDown stores in grip_ where the handle is held, and OnDrag relies on that.
 */
#include "engine/controls/ScrollBar.h"

#include <algorithm>

#include "engine/graphics/Graphic.h"
#include "engine/objects/Object.h"

namespace engine {
namespace {

constexpr float SmallestHandle = 40;  // units, so that a finger can hold it

}  // namespace

void ScrollBar::Awake() { Show(); }

void ScrollBar::SetValue(float value) {
    value = Clamp01(value);
    // A listener that sets the same value again ends here, so the two don't call each other
    // without end.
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

const Object& ScrollBar::Track() const { return handle_ ? *handle_->Parent() : GetObject(); }

float ScrollBar::HandlePart() const {
    const float length = Along(Track().place.Size(), IsVertical(direction_) ? 1 : 0);
    // On a track of 200, a size of 0.1 is raised to 40 / 200 = 0.2. The limit of 0.5 keeps the
    // result below 1 while size_ is, so dividing by 1 - part works.
    return length > 0 ? std::max(size_, std::min(0.5f, SmallestHandle / length)) : size_;
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!AcceptsInput() || size_ >= 1) return;
    const float part = HandlePart(), start = value_ * (1 - part);
    const float at = FractionAlong(Track(), direction_, event.position);
    if (at >= start && at <= start + part) {
        grip_ = at - start;
        return;
    }
    grip_ = part / 2;  // pressed beside the handle: its middle comes to the finger
    SetValue((at - grip_) / (1 - part));
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (!AcceptsInput() || size_ >= 1) return;
    SetValue((FractionAlong(Track(), direction_, event.position) - grip_) / (1 - HandlePart()));
}

void ScrollBar::Show() {
    if (auto* track = Get<Graphic>()) track->SetEnabled(size_ < 1);
    for (int i = 0; i < GetObject().ChildCount(); ++i) GetObject().Child(i).SetActive(size_ < 1);
    if (!handle_) return;
    const float part = HandlePart(), from = value_ * (1 - part);
    SetAnchorsAlong(*handle_, direction_, from, from + part);
}

}  // namespace engine
