#pragma once

#include <cstdint>

#include "engine/base/Clock.h"

namespace game {

// Shows 0 until it is started, and after it was stopped.
class Stopwatch {
public:
    void Restart() {
        start_ = engine::Clock::RealSeconds();
        isRunning_ = true;
    }
    void Stop() { isRunning_ = false; }
    int64_t ElapsedMilliseconds() const {
        return isRunning_ ? static_cast<int64_t>((engine::Clock::RealSeconds() - start_) * 1000 + 0.5) : 0;
    }

private:
    double start_ = 0;
    bool isRunning_ = false;
};

}  // namespace game
