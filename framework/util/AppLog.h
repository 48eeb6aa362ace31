#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Format.h"

namespace game {

enum class AppLogType : int32_t {
    Trace = 1,
    Trace2 = 2,
    Trace3 = 3,
    Debug = 10,
    DebugWarning = 11,
    Info = 20,
    InfoHighlight = 21,
    Warning = 30,
    Error = 40,
    Fatal = 50,
};

// For log lines about the session, which carry the id of its account. All other code uses engine::Log. Each
// type has a colour, and a level of that log.
class AppLog {
public:
    template <class... Args>
    static void AddLog(AppLogType type, std::string_view format, const Args&... args) {
        Write(0, type, engine::Format(format, args...));
    }
    template <class... Args>
    static void AddLog(int64_t vobId, AppLogType type, std::string_view format, const Args&... args) {
        Write(vobId, type, engine::Format(format, args...));
    }
    static void Assert(bool /*condition*/, std::string_view /*message*/) {}

private:
    static void Write(int64_t vobId, AppLogType type, std::string_view text);
};

}  // namespace game
