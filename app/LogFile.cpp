/*
 * Adds a sink to the engine's log that passes each line on to an spdlog logger with a file of its
 * own, emptied at the start.
 */
#include "app/LogFile.h"

#include <spdlog/sinks/basic_file_sink.h>
#include <spdlog/spdlog.h>

#include "engine/base/Log.h"

namespace game {

bool LogToFile(const std::string& file) {
    std::shared_ptr<spdlog::logger> logger;
    // The sink opens its file while it is constructed, and spdlog reports a failure by throwing.
    try {
        logger = std::make_shared<spdlog::logger>(
            "", std::make_shared<spdlog::sinks::basic_file_sink_mt>(file, /*truncate=*/true));
    } catch (const spdlog::spdlog_ex&) {
        return false;
    }
    logger->set_pattern("%H:%M:%S.%e %v");
    // Every line is written at this level, whatever its own was, so each is flushed at once and
    // survives a crash.
    logger->flush_on(spdlog::level::info);
    // The captured pointer keeps the logger, and with it the open file, alive as long as the sink.
    engine::Log::AddSink([logger](engine::Log::Level, std::string_view line) {
        logger->info(spdlog::string_view_t(line.data(), line.size()));
    });
    return true;
}

}  // namespace game
