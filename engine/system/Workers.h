#pragma once

#include <functional>

namespace engine {

// A few threads for work that would hold up the frame. Most callers want `co_await Worker(…)`.
class Workers {
public:
    static void Run(std::function<void()> job);
    // Waits for what is under way and ends the threads; the next job starts them again.
    static void Stop();
};

}  // namespace engine
