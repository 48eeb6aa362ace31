#pragma once

#include <cstdint>

#include "engine/base/Clock.h"

namespace game {

// Shows 0 until it is started, and after it was stopped. Runs with the frames, each of which counts at most
// 1/3 s: when the game itself has stood still, the server's answer isn't late.
class Stopwatch {
public:
    void Restart() {
        start_ = engine::Clock::UnscaledTime();
        isRunning_ = true;
    }
    void Stop() { isRunning_ = false; }
    int64_t ElapsedMilliseconds() const {
        return isRunning_ ? static_cast<int64_t>((engine::Clock::UnscaledTime() - start_) * 1000 + 0.5) : 0;
    }

private:
    double start_ = 0;
    bool isRunning_ = false;
};

}  // namespace game
