#pragma once

#include <functional>

#include "engine/objects/Routine.h"

namespace game {

// Runs what must not end with any object of a scene: a request that outlives its page, the loading of an
// icon.
class CoroutineBehaviour {
public:
    using Action = std::function<void()>;

    // Runs the routine, then calls `action`. Stopping it ends the routine where it is, without the action.
    static engine::RoutineRef StartProcess(engine::Routine func, Action action = {});
    static engine::RoutineRef StartProcess(std::function<engine::Routine()> func, Action action = {});
    static void StopProcess(engine::RoutineRef process);

    // With no frames to wait for, `action` is called at once.
    static void CallWaitForFrames(int frames, Action action);
    static void CallWaitForTime(float seconds, Action action);  // of game time
};

}  // namespace game
