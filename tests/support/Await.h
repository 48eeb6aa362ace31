#pragma once

#include <chrono>
#include <functional>
#include <thread>

// How long a test waits in real time for another thread or program. A busy machine may take its time, and
// only a failure takes all of it.
inline constexpr std::chrono::seconds Timeout{100};

// Waits in real time, without the game.
inline bool Await(const std::function<bool()>& holds) {
    const auto end = std::chrono::steady_clock::now() + Timeout;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}
