#pragma once

#include <exception>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"

namespace game {

// Runs a function that other code has passed in. If it throws, the caller still goes on, and the log tells
// when it happened: CatchAndLog("when a dialog closed", action)
template <class Function>
void CatchAndLog(std::string_view when, Function&& function) {
    try {
        std::forward<Function>(function)();
    } catch (const std::exception& error) {
        engine::Log::Error("An error {0}: {1}", when, error.what());
    }
}

}  // namespace game
