#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {

// What the handlers get to know of a finger, from its coming down to its going up.
struct PointerEvent {
    int finger = 0;
    Vec2 position;        // on the screen, in pixels from the lower left
    Vec2 pressPosition;   // where it came down
    Vec2 delta;           // since the frame before
    Ref<Object> under;    // the topmost thing below it now
    Ref<Object> pressed;  // the control that got OnPointerDown
    bool isDragging = false;

    // Where the finger is, and where it came down, in the units of an object on any canvas.
    Vec2 On(const Object& object) const { return On(object, position); }
    static Vec2 On(const Object& object, Vec2 screenPosition);
};

// For components that are pressed. The calls go to all of these components on the topmost object below the
// finger or, if it has none, on the nearest object above it in the tree that has some.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    // Called on the control that got OnPointerDown, wherever the finger is by then: when it goes up, or
    // already when it begins to drag another object.
    virtual void OnPointerUp(const PointerEvent&) {}
    // Down and up on the same control, without a drag in between.
    virtual void OnPointerClick(const PointerEvent&) {}
};

// For components that are dragged, found in the same way but apart: a button inside a scroll view is pressed,
// and the scroll view is dragged.
class DragHandler {
public:
    virtual ~DragHandler() = default;
    // A finger came down, and OnBeginDrag may follow. When the finger lifts without a drag, only
    // PointerHandlers are called.
    virtual void OnDragPossible(const PointerEvent&) {}
    // False leaves the drag to the next DragHandler above.
    virtual bool TakesDrag(const PointerEvent&) { return true; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    // The mouse wheel was turned over this object. False leaves it to the next DragHandler above.
    virtual bool OnWheel(float /*steps*/) { return false; }
};

// Calls the handlers for what the fingers do.
class EventSystem {
public:
    // One switch for all controls. Disabling ends all presses and drags, without clicks.
    static bool IsEnabled();
    static void SetEnabled(bool enabled);

    // How far a finger that presses may slip, in pixels, before that is a drag.
    static float SlipDistance();
    // All that can be touched at a point of the screen, topmost first.
    static std::vector<Object*> Under(Vec2 screenPosition);
    // Whether a finger that is down lies on a control of a canvas.
    static bool IsOverControl(int finger);

    // The control that was touched last, such as the input field that is being written in.
    static Object* Selected();
    static void Select(Object* object);

private:
    friend class Engine;
    static void Update();
    static void Clear();
};

}  // namespace engine
