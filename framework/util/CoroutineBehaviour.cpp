/*
 * Chains an action behind a routine or a wait by putting both into one coroutine, which
 * engine::Routines then runs. The action is called only after the awaited part is done, and an
 * empty one is skipped.
 */
#include "framework/util/CoroutineBehaviour.h"

namespace game {
namespace {

using engine::Routine;

// Both parameters are taken by value, so they live in the coroutine's frame after StartProcess has
// returned.
Routine RunThenCall(Routine func, CoroutineBehaviour::Action action) {
    co_await std::move(func);
    if (action) action();
}

Routine CallAfterFrames(int frames, CoroutineBehaviour::Action action) {
    co_await engine::Frames(frames);
    if (action) action();
}

Routine CallAfterTime(float seconds, CoroutineBehaviour::Action action) {
    co_await engine::Seconds(seconds);
    if (action) action();
}

}  // namespace

engine::RoutineRef CoroutineBehaviour::StartProcess(Routine func, Action action) {
    return engine::Routines::Start(RunThenCall(std::move(func), std::move(action)));
}

engine::RoutineRef CoroutineBehaviour::StartProcess(std::function<Routine()> func, Action action) {
    // A lambda's captures belong to the closure and not to the coroutine's frame, so the closure
    // has to outlive the routine.
    return engine::Routines::Start([func = std::move(func), action = std::move(action)]() -> Routine {
        co_await func();
        if (action) action();
    });
}

void CoroutineBehaviour::StopProcess(engine::RoutineRef process) { process.Stop(); }

void CoroutineBehaviour::CallWaitForFrames(int frames, Action action) {
    engine::Routines::Start(CallAfterFrames(frames, std::move(action)));
}

void CoroutineBehaviour::CallWaitForTime(float seconds, Action action) {
    engine::Routines::Start(CallAfterTime(seconds, std::move(action)));
}

}  // namespace game
