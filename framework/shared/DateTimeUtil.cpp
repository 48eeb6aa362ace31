/*
 * Derives the game's time from the device's UTC clock plus one correction. SetServerTimestamp
 * works out that difference when a server time arrives, and the device's clock carries it on from
 * there, so later changes to that clock shift the game's time as well. Local times come from
 * adding an offset to UTC before it is split into days and hours. Init has to run before the
 * server's values are set, because it resets them.
 */
#include "framework/shared/DateTimeUtil.h"

#include <algorithm>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

// How far the server's clock is ahead of the device's; none until the server has sent its time.
std::optional<int64_t> diffMiliTimeForAdjustment;

}  // namespace

void DateTimeUtil::Init() {
    ClientTimezoneOffset = engine::Clock::UtcOffsetSeconds();
    ServerTimezoneOffset = 0;
    diffMiliTimeForAdjustment.reset();
}

void DateTimeUtil::SetServerTimestamp(int64_t timestamp) {
    // A timestamp below 1 is taken as no time at all and leaves the device's clock uncorrected.
    // Otherwise a server at 1,000,500 and a device at 1,000,000 give +500.
    diffMiliTimeForAdjustment = timestamp < 1 ? 0 : timestamp - GetClientTimestamp();
}

void DateTimeUtil::SetServerUtcOffset(int32_t seconds) { ServerTimezoneOffset = seconds; }

int64_t DateTimeUtil::GetClientTimestamp() { return engine::Clock::UtcMilliseconds(); }
int64_t DateTimeUtil::GetServerTimestamp() {
    return GetClientTimestamp() + diffMiliTimeForAdjustment.value_or(0);
}
int64_t DateTimeUtil::GetNowTimestamp() { return GetServerTimestamp(); }

int64_t DateTimeUtil::GetServerLastChangeDayTime() {
    const int64_t now = GetNowTimestamp();
    // Takes off the time since midnight at the server. With an offset of 9 hours, 20:00 UTC is
    // 05:00 there; 5 hours less gives 15:00 UTC, the server's midnight.
    return now - ConvertUnixTimeToDateTime(now, ServerTimezoneOffset).TimeOfDay().milliseconds;
}

TimeSpan DateTimeUtil::GetLeftTimeSpan(int64_t timestamp) {
    return {std::max<int64_t>(0, timestamp - GetNowTimestamp())};
}
TimeSpan DateTimeUtil::GetElapsedTimeSpan(int64_t timestamp) {
    return {std::max<int64_t>(0, GetNowTimestamp() - timestamp)};
}

DateTime DateTimeUtil::GetNowDateTime() { return ConvertUnixTimeToDateTime(GetNowTimestamp()); }
DateTime DateTimeUtil::ConvertUnixTimeToDateTime(int64_t timestamp) {
    return ConvertUnixTimeToDateTime(timestamp, ClientTimezoneOffset);
}
DateTime DateTimeUtil::ConvertUnixTimeToDateTime(int64_t timestamp, int32_t offsetSeconds) {
    return DateTime::Since1970(timestamp + offsetSeconds * int64_t{1000}, DateTime::Kind::Universal);
}
int64_t DateTimeUtil::ConvertDateTimeToUnixTime(const DateTime& time) {
    return time.ToUniversal().MillisecondsSince1970();
}
DateTime DateTimeUtil::ConvertToESTDateTime(const DateTime& time) { return time - TimeSpan::FromHours(5); }

std::string DateTimeUtil::SecondToLocalizeTime(int64_t seconds) {
    return TimeToLocalizeTime(TimeSpan::FromSeconds(seconds));
}

std::string DateTimeUtil::TimeToLocalizeTime(TimeSpan time) {
    const auto part = [](int number, std::string_view unit) {
        return std::to_string(number) + Localize(unit);
    };
    const std::string minutes = part(time.Minutes(), "Time_minute");
    const std::string seconds = part(time.Seconds(), "Time_second");
    // Seconds of zero are dropped, but minutes of zero stay: 3600 seconds give 1 hour 0 minutes,
    // 3605 give 1 hour 0 minutes 5 seconds. From one day on, seconds are left out altogether.
    const std::string rest = time.Seconds() != 0 ? minutes + seconds : minutes;
    if (time >= TimeSpan::FromDays(1))
        return part(time.Days(), "Time_day") + part(time.Hours(), "Time_hour") + minutes;
    if (time >= TimeSpan::FromHours(1)) return part(time.Hours(), "Time_hour") + rest;
    return time >= TimeSpan::FromSeconds(60) ? rest : seconds;
}

// Shows the two largest units and cuts off the rest: 93,784 seconds are 1d2h, 3,661 are 1h1m. No
// time at all gives 0s.
std::string DateTimeUtil::TimeToText(TimeSpan time) {
    if (time >= TimeSpan::FromDays(1)) return engine::Format("{0}d{1}h", time.Days(), time.Hours());
    if (time >= TimeSpan::FromHours(1)) return engine::Format("{0}h{1}m", time.Hours(), time.Minutes());
    if (time >= TimeSpan::FromSeconds(60)) return engine::Format("{0}m{1}s", time.Minutes(), time.Seconds());
    return engine::Format("{0}s", time.Seconds());
}

}  // namespace game
