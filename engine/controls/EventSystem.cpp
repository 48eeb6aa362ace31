/*
 * Turns touches and the wheel into calls of the pointer and drag handlers on the objects under
 * them. A finger's press stays in state.presses from Begin to End; Move follows it and, once it
 * has gone far enough, offers it to the drag handlers. Handlers are looked for from the topmost
 * graphic upwards through its parents. A pressed object gets OnPointerDown, then OnPointerUp and,
 * if the finger neither dragged nor left it, OnPointerClick.
 */
#include "engine/controls/EventSystem.h"

#include <algorithm>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Graphic.h"
#include "engine/objects/Object.h"
#include "engine/objects/Tree.h"
#include "engine/system/Input.h"
#include "engine/system/System.h"

namespace engine {
namespace {

struct Press {
    PointerEvent event;
    Ref<Object> start;    // the topmost thing where the finger came down
    Ref<Object> dragged;  // the object that gets the drag's events
    bool isHeld = false;  // the pressed control has had no OnPointerUp yet
};

struct State {
    std::vector<Press> presses;
    Ref<Object> selected;
    bool enabled = true;
};
State state;

// A handler may disable the event system, which ends all presses. So a press is looked up again after each
// call.
Press* Find(int finger) {
    const auto found = std::find_if(state.presses.begin(), state.presses.end(),
                                    [&](const Press& press) { return press.event.finger == finger; });
    // The pointer holds only until presses are added or removed.
    return found == state.presses.end() ? nullptr : &*found;
}

// Calls `function` for all running components of an object that are a Handler. They may change anything, and
// even destroy that object.
template <class Handler, class Function>
void CallHandlers(Object* object, const char* what, Function function) {
    if (!object) return;
    // Collected before the first call, because a handler may add or remove components while the
    // loop runs. Those destroyed meanwhile read as none and are skipped.
    std::vector<Ref<Component>> components;
    for (const auto& component : object->Components())
        if (component->IsRunning() && dynamic_cast<Handler*>(component.get()))
            components.push_back(component.get());
    for (const auto& component : components)
        if (component)
            Tree::CallSafely(*component, what, [&](Component& c) { function(dynamic_cast<Handler&>(c)); });
}

// The first object from `from` upwards with a running component of the class Handler for which `takes` is
// true.
template <class Handler, class Test>
Object* FindAbove(Object* from, Test takes) {
    for (Object* object = from; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (auto* handler = dynamic_cast<Handler*>(component.get()))
                if (component->IsRunning() && takes(*handler)) return object;
    return nullptr;
}

Object* PressableAbove(Object* from) {
    return FindAbove<PointerHandler>(from, [](PointerHandler&) { return true; });
}

Object* TopmostAt(Vec2 position) {
    const auto hits = Graphic::At(position);
    return hits.empty() ? nullptr : &hits.front()->GetObject();
}

// The drag ends before the press does. A press whose control was let go when the drag began gets
// no second OnPointerUp.
void Release(const Press& press) {
    if (press.event.isDragging)
        CallHandlers<DragHandler>(press.dragged.Get(), "OnEndDrag",
                                  [&](DragHandler& h) { h.OnEndDrag(press.event); });
    if (press.isHeld)
        CallHandlers<PointerHandler>(press.event.pressed.Get(), "OnPointerUp",
                                     [&](PointerHandler& h) { h.OnPointerUp(press.event); });
}

void ReleaseAll() {
    // The list is emptied first, so handlers that run now find no press left. No clicks come from
    // this.
    for (const Press& press : std::exchange(state.presses, {})) Release(press);
}

void Begin(const Touch& touch) {
    // Without multi-touch a second finger is ignored until the first press has ended.
    if (!Input::IsMultiTouch() && !state.presses.empty()) return;
    Object* under = TopmostAt(touch.position);
    Object* pressed = PressableAbove(under);
    const PointerEvent event{touch.finger, touch.position, touch.position, {}, under, pressed, false};
    state.presses.push_back({event, under, {}, pressed != nullptr});
    // A touch on nothing pressable clears the selection.
    state.selected = pressed;
    // The test is false for each handler, so the search reaches all running drag handlers up to
    // the root instead of stopping at the first.
    FindAbove<DragHandler>(under, [&](DragHandler& handler) {
        handler.OnDragPossible(event);
        return false;
    });
    CallHandlers<PointerHandler>(pressed, "OnPointerDown",
                                 [&](PointerHandler& h) { h.OnPointerDown(event); });
}

void BeginDrag(int finger) {
    Press* press = Find(finger);
    const PointerEvent& now = press->event;
    // Measured from where the finger came down, while delta is only the last step. With a slip
    // distance of 10, moves from 0 to 6 and then to 14 begin the drag at 14 with a delta of 8.
    if ((now.position - now.pressPosition).Length() < EventSystem::SlipDistance()) return;
    Object* taker =
        FindAbove<DragHandler>(press->start.Get(), [&](DragHandler& h) { return h.TakesDrag(now); });
    if (!taker) return;
    press->dragged = taker;
    press->event.isDragging = true;
    const PointerEvent event = press->event;
    // When another object takes the drag, such as a scroll view around a button, the pressed one
    // is let go now. If it takes the drag itself, it stays held until the finger is lifted.
    if (press->isHeld && event.pressed.Get() != taker) {
        press->isHeld = false;
        CallHandlers<PointerHandler>(event.pressed.Get(), "OnPointerUp",
                                     [&](PointerHandler& h) { h.OnPointerUp(event); });
    }
    // OnPointerUp may have ended the press, and then no drag begins.
    if (Find(finger))
        CallHandlers<DragHandler>(taker, "OnBeginDrag", [&](DragHandler& h) { h.OnBeginDrag(event); });
}

void Move(const Touch& touch) {
    Press* press = Find(touch.finger);
    if (!press) return;
    press->event.delta = touch.position - press->event.position;
    press->event.position = touch.position;
    Object* under = TopmostAt(touch.position);
    press->event.under = under;
    if (!press->event.isDragging) BeginDrag(touch.finger);
    press = Find(touch.finger);
    // The move that begins a drag goes on from here and also sends the first OnDrag.
    if (!press || !press->event.isDragging) return;
    const PointerEvent event = press->event;
    CallHandlers<DragHandler>(press->dragged.Get(), "OnDrag", [&](DragHandler& h) { h.OnDrag(event); });
}

void End(const Touch& touch) {
    Press* found = Find(touch.finger);
    // A finger can be lifted at a new position without a move before it. Handling that as a move
    // first lets a drag reach its last point, and a long last step still counts as a drag rather
    // than a click.
    if (found && !(touch.position == found->event.position)) {
        Move(touch);
        found = Find(touch.finger);
    }
    if (!found) return;
    // Copied and taken out before any handler runs, so one that disables the event system doesn't
    // release this press a second time.
    const Press press = *found;
    state.presses.erase(state.presses.begin() + (found - state.presses.data()));
    Object* pressed = press.event.pressed.Get();
    // Decided before Release, whose handlers may move or hide what lies under the finger. A
    // canceled touch never clicks.
    const bool isClick = touch.phase == TouchPhase::Ended && press.isHeld && !press.event.isDragging &&
                         pressed && PressableAbove(TopmostAt(touch.position)) == pressed;
    Release(press);
    // OnPointerUp may have destroyed the object.
    if (isClick && press.event.pressed)
        CallHandlers<PointerHandler>(press.event.pressed.Get(), "OnPointerClick",
                                     [&](PointerHandler& h) { h.OnPointerClick(press.event); });
}

// The first handler upwards whose OnWheel returns true takes the steps. If there is none, the
// wheel acts as a pinch, provided multi-touch is on.
void Wheel(float steps, Vec2 position) {
    const Object* taker =
        FindAbove<DragHandler>(TopmostAt(position), [&](DragHandler& h) { return h.OnWheel(steps); });
    if (!taker && Input::IsMultiTouch()) Input::Pinch(position, steps);
}

}  // namespace

Vec2 PointerEvent::On(const Object& object, Vec2 screenPosition) {
    const Canvas* canvas = Canvas::Of(object);
    const Camera* camera = canvas ? nullptr : Camera::Main();
    // Objects in a canvas use its conversion and others the main camera's; with neither, the
    // screen position is taken as the world position.
    const Vec2 world = canvas   ? canvas->ScreenToWorld(screenPosition)
                       : camera ? camera->ScreenToWorld(screenPosition)
                                : screenPosition;
    return object.place.WorldToLocal(world);
}

bool EventSystem::IsEnabled() { return state.enabled; }
void EventSystem::SetEnabled(bool enabled) {
    state.enabled = enabled;
    if (!enabled) ReleaseAll();
}

float EventSystem::SlipDistance() {
    constexpr float LayoutUnits = 10;
    // At 2 pixels per unit a finger has to move 20 pixels before a drag begins.
    return LayoutUnits * Canvas::PixelsPerUnit(System::ScreenSize());
}

std::vector<Object*> EventSystem::Under(Vec2 screenPosition) {
    std::vector<Object*> objects;
    for (const Graphic* graphic : Graphic::At(screenPosition)) objects.push_back(&graphic->GetObject());
    return objects;
}

bool EventSystem::IsOverControl(int finger) {
    for (const Touch& touch : Input::Touches()) {
        if (touch.finger != finger) continue;
        const Object* under = TopmostAt(touch.position);
        // Only graphics inside a canvas count, not those that stand in the world.
        return under && Canvas::Of(*under);
    }
    return false;
}

Object* EventSystem::Selected() { return state.selected.Get(); }
void EventSystem::Select(Object* object) { state.selected = object; }

void EventSystem::Update() {
    if (!state.enabled) return;
    const auto touches = Input::Touches();
    for (const Touch& touch : touches) {
        if (Input::IsPinchFinger(touch.finger)) continue;
        // A handler of an earlier touch may have disabled the event system.
        if (!state.enabled) return;
        if (touch.phase == TouchPhase::Began) {
            End({touch.finger, TouchPhase::Canceled, touch.position});  // in case the last touch never ended
            Begin(touch);
        } else if (touch.phase == TouchPhase::Moved) {
            Move(touch);
        } else if (touch.phase != TouchPhase::Stationary) {
            End(touch);
        }
    }
    if (Input::Wheel() != 0) Wheel(Input::Wheel(), Input::WheelPosition());
}

// Drops the presses without telling their handlers, unlike SetEnabled(false), and leaves the event
// system enabled.
void EventSystem::Clear() { state = {}; }

}  // namespace engine
