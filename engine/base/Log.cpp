/*
 * Sends each log line to standard error and to the registered sinks. The sinks, their ids and the
 * lines already reported once share one recursive mutex, while the switch for printing is an
 * atomic read without it. LogOnce filters by that record and then goes through Write like all
 * other lines.
 */
#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <atomic>
#include <memory>
#include <mutex>
#include <set>
#include <vector>

namespace engine {
namespace {

struct Sinks {
    std::recursive_mutex mutex;  // a sink may write a line itself
    // Shared pointers let Write copy the list without copying the functions.
    std::vector<std::pair<int, std::shared_ptr<Log::Sink>>> list;
    int lastId = 0;
    std::set<std::string, std::less<>> writtenOnce;
};

Sinks& GetSinks() {
    static auto* sinks = new Sinks;  // threads may write until the very end
    return *sinks;
}

std::atomic<bool> enabled = true;

spdlog::logger& Printer() {
    // Built on the first use, and only once even if several threads arrive together.
    static const auto printer = [] {
        auto logger =
            std::make_shared<spdlog::logger>("", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());
        logger->set_pattern("%H:%M:%S.%e %^%L%$ %v");
        return logger;
    }();
    return *printer;
}

}  // namespace

void Log::Write(Level level, std::string_view line) {
    if (enabled) {
        Printer().log(level == Level::Info      ? spdlog::level::info
                      : level == Level::Warning ? spdlog::level::warn
                                                : spdlog::level::err,
                      spdlog::string_view_t(line.data(), line.size()));
    }
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    // A sink may add or remove sinks while it runs, which would upset a loop over the list itself.
    // The copy also keeps a sink alive that removes itself. The lock stays held, so sinks get one
    // line at a time.
    const auto list = sinks.list;
    for (const auto& [id, sink] : list) (*sink)(level, line);
}

void Log::SetEnabled(bool on) { enabled = on; }
bool Log::IsEnabled() { return enabled; }

bool Log::HasOutput() {
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    return enabled || !sinks.list.empty();
}

int Log::AddSink(Sink sink) {
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    // Ids start at 1 and aren't used again after a removal.
    sinks.list.emplace_back(++sinks.lastId, std::make_shared<Sink>(std::move(sink)));
    return sinks.lastId;
}

void Log::RemoveSink(int id) {
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    std::erase_if(sinks.list, [&](const auto& entry) { return entry.first == id; });
}

void LogOnce(Log::Level level, std::string_view line) {
    {
        Sinks& sinks = GetSinks();
        const std::lock_guard lock(sinks.mutex);
        // Only the text counts: the same line at another level is dropped too.
        if (!sinks.writtenOnce.emplace(line).second) return;
    }
    // The lock is released by now, so printing doesn't hold up other threads that need it.
    Log::Write(level, line);
}

void Log::Restart() {
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    sinks.writtenOnce.clear();
}

}  // namespace engine
