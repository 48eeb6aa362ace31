#pragma once

#include <cstdint>
#include <string>

#include "framework/util/DateTime.h"

namespace game {

// The clock of the game. Timestamps are milliseconds since 1970-01-01 00:00 UTC. "Now" is the device's clock,
// corrected to the server's as soon as that has sent its time.
class DateTimeUtil {
public:
    static constexpr int64_t MilliSecondOneDay = 86'400'000;

    static inline int32_t ClientTimezoneOffset = 0;  // seconds east of UTC, as they were at the start
    static inline int32_t ServerTimezoneOffset = 0;  // seconds east of UTC

    static void Init();  // once, before anybody asks for the time
    static void SetServerTimestamp(int64_t timestamp);
    static void SetServerUtcOffset(int32_t seconds);

    static int64_t GetNowTimestamp();
    static int64_t GetClientTimestamp();
    static int64_t GetServerTimestamp();  // only once a server time is known
    // When the present day of the server began.
    static int64_t GetServerLastChangeDayTime();

    // The time until a moment, and since one; never below zero.
    static TimeSpan GetLeftTimeSpan(int64_t timestamp);
    static TimeSpan GetElapsedTimeSpan(int64_t timestamp);

    // Local times: the device's, or those of a place whose clocks are so many seconds ahead of UTC. The
    // results are marked universal although they are local, so ConvertDateTimeToUnixTime doesn't convert them
    // back: it takes universal times as UTC, and all others as the device's local time.
    static DateTime GetNowDateTime();
    static DateTime ConvertUnixTimeToDateTime(int64_t timestamp);
    static DateTime ConvertUnixTimeToDateTime(int64_t timestamp, int32_t offsetSeconds);
    static int64_t ConvertDateTimeToUnixTime(const DateTime& time);
    static DateTime ConvertToESTDateTime(const DateTime& time);  // five hours less, summer or winter

    // "1 day 3 hours 0 minutes" in the player's language, and "1d3h".
    static std::string SecondToLocalizeTime(int64_t seconds);
    static std::string TimeToLocalizeTime(TimeSpan time);
    static std::string TimeToText(TimeSpan time);
};

}  // namespace game
