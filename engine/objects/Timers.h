#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace engine {

// All timers that components have set; Component::After and Every set them.
class Timers {
public:
    static Timer Add(Component& owner, float seconds, float period, std::function<void()> action);
    static void Stop(uint64_t id);
    static bool IsRunning(uint64_t id);
    static void Step();
    static void Clear();
};

}  // namespace engine
