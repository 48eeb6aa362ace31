/*
 * Sends messages of several types through the log and catches them in a sink, to compare the
 * finished text and the channel. The type chooses markup and channel, and the arguments are put in
 * for the placeholders.
 */
#include "framework/util/AppLog.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Log;

TEST(AppLogTest, EveryLevelHasItsMarkupAndChannel) {
    Driver driver;
    Log::Level channel{};
    std::string line;
    const int sink =
        Log::AddSink([&](Log::Level level, std::string_view text) { channel = level, line = text; });
    // An id of 0 leaves the first line empty, while 123 and -1 are both written there.
    const struct {
        int64_t vobId;
        int type;
        Log::Level channel;
        const char* line;
    } cases[] = {
        {0, 1, Log::Level::Info, "\n<color=#007777ff>x=5</color>"},
        {0, 11, Log::Level::Info, "\n<color=#cc0000ff>x=5</color>"},
        {0, 20, Log::Level::Info, "\nx=5"},
        {0, 21, Log::Level::Info, "\n<b><color=blue>x=5</color></b>"},
        {123, 30, Log::Level::Warning, "[vobId=123]\n<b><color=#dddd00ff>x=5</color></b>"},
        {-1, 50, Log::Level::Error, "[vobId=-1]\n<b><color=red>x=5</color></b>"},
        {0, 77, Log::Level::Info, "\nx=5"},
    };
    for (const auto& test : cases) {
        AppLog::AddLog(test.vobId, static_cast<AppLogType>(test.type), "x={0}", 5);
        EXPECT_EQ(line, test.line);
        EXPECT_EQ(channel, test.channel) << test.line;
    }
    AppLog::AddLog(AppLogType::Info, "plain");
    EXPECT_EQ(line, "\nplain");
    // The sink refers to local variables, so it has to go before they do.
    Log::RemoveSink(sink);
}
