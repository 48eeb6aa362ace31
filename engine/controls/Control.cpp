/*
 * Keeps whether a control is pressed or switched off and turns that into a tint for its graphics.
 * Changes of either end in ShowState, which goes through the objects below only when the color
 * differs from the one last shown.
 */
#include "engine/controls/Control.h"

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Graphic.h"
#include "engine/objects/Object.h"

namespace engine {
namespace {

// Tints the graphics of the control and of all objects below it, except those of other controls.
void Tint(Object& object, const Graphic::Tint& tint) {
    for (const auto& component : object.Components())
        if (auto* graphic = dynamic_cast<Graphic*>(component.get())) graphic->SetTint(tint);
    for (int i = 0; i < object.ChildCount(); ++i)
        if (!object.Child(i).Get<Control>()) Tint(object.Child(i), tint);
}

}  // namespace

void Control::SetInteractable(bool interactable) {
    if (interactable == interactable_) return;
    interactable_ = interactable;
    ShowState();
}

void Control::SetOffTint(Color tint) {
    offTint_ = tint;
    ShowState();
}

bool Control::AcceptsInput() const { return interactable_ && CanvasGroup::IsInteractable(GetObject()); }

void Control::OnPointerDown(const PointerEvent&) {
    pressed_ = true;
    ShowState();
}

void Control::OnPointerUp(const PointerEvent&) {
    pressed_ = false;
    ShowState();
}

void Control::OnEnable() { ShowState(); }

// The event system calls OnPointerUp only on running components, so the press is let go here.
void Control::OnDisable() {
    pressed_ = false;
    ShowState();
}

// Switched off wins over pressed. Only the control's own switch counts: a group above that blocks
// the input doesn't change the tint.
void Control::ShowState() {
    constexpr Color Pressed{0.84f, 0.84f, 0.88f, 1};
    const Color color = !interactable_ ? offTint_ : pressed_ ? Pressed : Color::White();
    if (color == shownTint_) return;
    shownTint_ = color;
    Tint(GetObject(), {color, !interactable_ && color != Color::White()});
}

}  // namespace engine
