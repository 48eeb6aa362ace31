#pragma once

#include "engine/EventSystem.h"

namespace engine {

// What all controls share: they can be switched off, and all that is drawn at and below them shows how they
// stand: darker while pressed, grey while switched off (offTint; white for no change).
// Touches meet what is drawn there, too, so a control stands beside an Image, or beside a TouchArea that
// isn't seen.
class Control : public Component, public PointerHandler {
public:
    // Whether it answers to the player. Code can use it in any case.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // The same, and no group above it is switched off.
    bool Reacts() const;
    void SetOffTint(Color tint);
    bool IsPressed() const { return pressed_; }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void ShowState();  // after any change of the above

private:
    Color offTint_{0.72f, 0.74f, 0.8f, 1};
    Color shownTint_;
    bool interactable_ = true, pressed_ = false;
};

}  // namespace engine
