#pragma once

#include "engine/system/System.h"

namespace engine {

// The running engine. Make one, load a scene, and step frames until WantsToQuit is true.
class Engine {
public:
    explicit Engine(EngineOptions options = {});
    // Calls every component's OnApplicationQuit, then destroys everything.
    ~Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    // One frame of this length, always in the same order: other threads' callbacks, input, the controls'
    // events, Start, Update, timers, tweens, routines, animators, Start of what was just made, LateUpdate,
    // OnDestroy of what was destroyed, layout. It doesn't draw.
    void Step(double seconds);
    void Draw();

    static void Quit();
    static bool WantsToQuit();
    static const EngineOptions& Options() { return System::Options(); }

    // Called for the platform's events; they call OnApplicationPause and the like on every component.
    static void NotifyPause(bool paused);
    static void NotifyFocus(bool focused);
    static void NotifyLowMemory();
};

}  // namespace engine
