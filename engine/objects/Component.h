#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/objects/Routine.h"

namespace engine {

class Object;
class FieldBase;

// A timer that was set. Stopping one that has ended changes nothing.
class Timer {
public:
    Timer() = default;
    void Stop();
    bool IsRunning() const;

private:
    friend class Timers;
    explicit Timer(uint64_t id) : id_(id) {}
    uint64_t id_ = 0;
};

// What an object can do. Its lifecycle:
//
//     constructed   fields have their defaults, then the values of the layout file
//     Awake         once, when the object is first active in the tree
//     OnEnable      whenever it becomes active and enabled; OnDisable whenever that ends
//     Start         once, after the code that made it has set it up, before it is first drawn
//     Update        every frame while active and enabled; LateUpdate follows when all have updated
//     Animate       between the two, after tweens and routines: for what moves by itself
//     OnDestroy     at the end of the frame in which it was destroyed
class Component : public Entity {
public:
    ~Component() override;

    Object& GetObject() const { return *object_; }

    // Disabling stops Update, not the routines.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled_; }
    // Enabled, and its object active in the tree.
    bool IsRunning() const { return running_; }

    template <class T>
    T* Get() const;  // another component of the same object

    // --- Lifecycle ---
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void Update();
    virtual void Animate();
    virtual void LateUpdate();
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    // Called on every component that is awake, even if it is disabled or its object inactive.
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnLowMemory() {}
    virtual void OnApplicationQuit() {}

    // Components with a lower number update first; with equal numbers, those whose Awake came first.
    virtual int UpdateOrder() const { return 0; }

    // --- Work that ends with this component ---
    // The routine also ends when the object is deactivated. On an inactive object it doesn't start.
    template <class RoutineOrFunction>
    RoutineRef StartRoutine(RoutineOrFunction routine) {
        return Routines::Start(*this, std::move(routine));
    }
    void StopRoutines() { Routines::StopAllOf(*this); }

    // Timers go on while the object is inactive. `Every` makes its first call after one full period.
    Timer After(float seconds, std::function<void()> action);
    Timer Every(float seconds, std::function<void()> action);
    // Called with every Update of this component, and like it only while it is active.
    void OnEveryFrame(std::function<void()> action);

    // Wraps `function` so that it does nothing once this component is gone: for callbacks that outlive it.
    template <class Function>
    auto Guard(Function function) const {
        return [self = Ref<const Component>(this), function = std::move(function)](auto&&... args) mutable {
            if (self) function(std::forward<decltype(args)>(args)...);
        };
    }

    // Calls a method that the component's class registered by name. False when it has none of that name.
    bool Call(std::string_view method, std::string_view argument = {});

    // Calls Awake now if that hasn't happened yet, for code that needs this component early.
    void WakeNow();

protected:
    // What this component is when the tree is drawn. Most components are Nothing.
    enum class DrawRole : uint8_t { Nothing, Graphic, Canvas, Group, Mask };
    void SetDrawRole(DrawRole role) { drawRole_ = role; }

private:
    friend class DrawList;
    friend class Object;
    friend class FieldBase;
    friend class LayoutMaker;
    friend class Tree;
    friend class Routines;
    friend struct detail::Run;
    template <void (Component::*)()>
    friend class FrameCalls;

    Object* object_ = nullptr;
    FieldBase* fields_ = nullptr;
    std::unique_ptr<Event<>> everyFrame_;
    uint64_t wakeNumber_ = 0;
    int routines_ = 0;
    bool enabled_ = true, awake_ = false, started_ = false, running_ = false;
    DrawRole drawRole_ = DrawRole::Nothing;
    bool updates_ = true, animates_ = true, lateUpdates_ = true;  // false once found not to be overridden
};

}  // namespace engine
