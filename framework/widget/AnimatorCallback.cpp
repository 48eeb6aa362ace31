/*
 * Turns the end of animator states into callbacks, in two ways. One component runs a timer for the
 * length of the current state. The other listens to the animator's finished event and passes the
 * state's name on, unless the motion has an event for that.
 */
#include "framework/widget/AnimatorCallback.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"

namespace game {

using engine::Animator;

void AnimatorCallback::Set(std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    const Animator* animator = Get<Animator>();
    const float speed = animator ? animator->Speed() : 0;
    timer_.Stop();
    // A length of 2 at speed 0.5 waits 4 seconds. Without an animator, or at a speed of zero or
    // below, the delay is 0, which also avoids a division by zero.
    timer_ = After(speed > 0 ? animator->Length() / speed : 0, [this] {
        // The member is emptied before the call, so a callback that calls Set again doesn't lose
        // its new one.
        if (const auto callback = std::exchange(_onComplete, nullptr)) callback();
    });
}

void AnimatorCallback2::Awake() {
    auto* animator = Get<Animator>();
    if (!animator) return;
    animator->finished.Add(Guard([this, animator](const std::string& name) {
        const engine::MotionState* state =
            animator->GetMotion() ? animator->GetMotion()->Find(name) : nullptr;
        const auto tellsItself = [](const engine::MotionEvent& event) {
            return event.method == "OnFinishEvent";
        };
        // A state that isn't found has no events to look through, so its end is passed on here
        // too.
        if (!state || std::none_of(state->events.begin(), state->events.end(), tellsItself))
            OnFinishEvent(name);
    }));
}

}  // namespace game
