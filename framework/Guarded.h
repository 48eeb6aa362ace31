#pragma once

#include <exception>
#include <string_view>
#include <utility>

#include "engine/Log.h"

namespace game {

// Runs what somebody else has handed over. Whoever calls it goes on when that fails, and the log tells when:
// Guarded("when a dialog closed", action)
template <class Function>
void Guarded(std::string_view when, Function&& function) {
    try {
        std::forward<Function>(function)();
    } catch (const std::exception& error) {
        engine::Log::Error("An error {0}: {1}", when, error.what());
    }
}

}  // namespace game
