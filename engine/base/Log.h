#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

namespace engine {

// The engine's log. It prints to standard error until the game switches it off. Sinks get every line even
// then, for tests and for developers. Any thread may write.
class Log {
public:
    enum class Level { Info, Warning, Error };
    using Sink = std::function<void(Level, std::string_view)>;

    static void Write(Level level, std::string_view line);

    template <class... Args>
    static void Info(std::string_view format, const Args&... args) {
        Write(Level::Info, Format(format, args...));
    }
    template <class... Args>
    static void Warning(std::string_view format, const Args&... args) {
        Write(Level::Warning, Format(format, args...));
    }
    template <class... Args>
    static void Error(std::string_view format, const Args&... args) {
        Write(Level::Error, Format(format, args...));
    }

    // Whether lines are printed.
    static void SetEnabled(bool enabled);
    static bool IsEnabled();
    // Whether lines are printed, or a sink gets them. Check this before composing a long one.
    static bool HasOutput();

    static int AddSink(Sink sink);
    static void RemoveSink(int id);

private:
    friend class Engine;
    static void Restart();
};

// Reports a thing that would be reported again and again (a missing picture, an unknown sound) only once
// in each run.
void LogOnce(Log::Level level, std::string_view line);

}  // namespace engine
