#pragma once

#include "engine/controls/EventSystem.h"

namespace engine {

// What all controls share: they can be switched off, and all that is drawn at and below them shows their
// state: darker while pressed, grey while switched off (offTint; white for no change). A control gets its
// touches through the graphics of its object and of those below, so it needs an Image or an invisible
// TouchArea there.
class Control : public Component, public PointerHandler {
public:
    // Whether the player can use it. Code always can.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether it is interactable, and so are all groups above it.
    bool AcceptsInput() const;
    void SetOffTint(Color tint);
    bool IsPressed() const { return pressed_; }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void ShowState();  // called after every change of the state

private:
    Color offTint_{0.72f, 0.74f, 0.8f, 1};
    Color shownTint_;
    bool interactable_ = true, pressed_ = false;
};

}  // namespace engine
