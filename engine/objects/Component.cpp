/*
 * Carries out what a component asks for by handing it on: changes of its running state and calls
 * in every frame go to Tree, timers to Timers, and calls by name to the entries that its class
 * registered.
 */
#include "engine/objects/Component.h"

#include "engine/objects/Classes.h"
#include "engine/objects/Timers.h"
#include "engine/objects/Tree.h"

namespace engine {

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    enabled_ = enabled;
    Tree::RefreshRunning(*this);
}

// These bodies run when a class has no override, and the first call clears the flag to record
// that. An override that calls its base version clears the flag, too.
void Component::Update() { updates_ = false; }
void Component::Animate() { animates_ = false; }
void Component::LateUpdate() { lateUpdates_ = false; }

void Component::WakeNow() {
    if (awake_ || IsForgotten()) return;
    // Set before Awake runs, so that a WakeNow from within Awake returns at once.
    awake_ = true;
    static uint64_t count = 0;
    wakeNumber_ = ++count;
    Tree::CallSafely(*this, "Awake", [](Component& c) { c.Awake(); });
}

Timer Component::After(float seconds, std::function<void()> action) {
    return Timers::Add(*this, seconds, 0, std::move(action));
}

Timer Component::Every(float seconds, std::function<void()> action) {
    return Timers::Add(*this, seconds, seconds, std::move(action));
}

void Component::OnEveryFrame(std::function<void()> action) {
    if (!everyFrame_) everyFrame_ = std::make_unique<Event<>>();
    everyFrame_->Add(std::move(action));
    Tree::ListenEveryFrame(*this);
}

bool Component::Call(std::string_view method, std::string_view argument) {
    const ClassInfo* info = Classes::Of(*this);
    const auto* entry = info ? info->FindMethod(method) : nullptr;
    if (!entry) return false;
    entry->call(*this, argument);
    return true;
}

}  // namespace engine
