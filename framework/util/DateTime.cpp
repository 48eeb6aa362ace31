/*
 * Converts between a count of milliseconds since 1970 and the fields of calendar and clock, shifts
 * times between UTC and the device's zone, and writes and reads them as text. Besides the kind,
 * that count is the only state: the fields are computed from it on demand, the date through
 * std::chrono and the time of day as the rest since midnight. Format and Parse share the Units
 * table for the numeric patterns, while tt is known to Format alone.
 */
#include "framework/util/DateTime.h"

#include <array>
#include <chrono>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"

namespace game {
namespace {

using namespace std::chrono;

constexpr int64_t DayLength = 86'400'000;

// Midnight counts to the day that begins, also before 1970.
int64_t DaysOf(int64_t ms) { return ms >= 0 ? ms / DayLength : -((DayLength - 1 - ms) / DayLength); }

// A count of -1 lies in day -1 and gives 1969-12-31; a plain division would give day 0.
year_month_day Calendar(int64_t ms) { return sys_days(days(DaysOf(ms))); }

struct Unit {
    std::string_view pattern;
    int (*read)(const DateTime&);
};
// Parse stores each value at its unit's index here and unpacks them by position, so a change of
// order must be made there too. For hh, hour 0 gives (0 + 11) % 12 + 1 = 12, and hour 13 gives 1.
constexpr std::array<Unit, 8> Units{{
    {"yyyy", [](const DateTime& t) { return t.Year(); }},
    {"MM", [](const DateTime& t) { return t.Month(); }},
    {"dd", [](const DateTime& t) { return t.Day(); }},
    {"HH", [](const DateTime& t) { return t.Hour(); }},
    {"hh", [](const DateTime& t) { return (t.Hour() + 11) % 12 + 1; }},
    {"mm", [](const DateTime& t) { return t.Minute(); }},
    {"ss", [](const DateTime& t) { return t.Second(); }},
    {"fff", [](const DateTime& t) { return t.Millisecond(); }},
}};

const Unit* FindUnit(std::string_view pattern) {
    for (const Unit& unit : Units)
        if (pattern.starts_with(unit.pattern)) return &unit;
    return nullptr;
}

}  // namespace

// The fields are not checked: hour 24 simply becomes midnight of the next day. Parse does its
// checks before it comes here.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind)
    : milliseconds_(sys_days(std::chrono::year(year) / month / day).time_since_epoch().count() * DayLength +
                    ((hour * 60 + minute) * 60 + second) * int64_t{1000}),
      kind_(kind) {}

DateTime DateTime::Since1970(int64_t milliseconds, Kind kind) {
    DateTime time;
    time.milliseconds_ = milliseconds;
    time.kind_ = kind;
    return time;
}

DateTime DateTime::Now() { return UtcNow().ToLocal(); }
DateTime DateTime::UtcNow() { return Since1970(engine::Clock::UtcMilliseconds(), Kind::Universal); }

int DateTime::Year() const { return static_cast<int>(Calendar(milliseconds_).year()); }
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(milliseconds_).month()));
}
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(milliseconds_).day())); }
int DateTime::DayOfWeek() const {
    return static_cast<int>(weekday(sys_days(days(DaysOf(milliseconds_)))).c_encoding());
}
int DateTime::Hour() const { return TimeOfDay().Hours(); }
int DateTime::Minute() const { return TimeOfDay().Minutes(); }
int DateTime::Second() const { return TimeOfDay().Seconds(); }
// TimeOfDay counts from the midnight before, so the remainder is 0 … 999 also for times before
// 1970.
int DateTime::Millisecond() const { return static_cast<int>(TimeOfDay().milliseconds % 1000); }

DateTime DateTime::Date() const { return Since1970(DaysOf(milliseconds_) * DayLength, kind_); }

DateTime DateTime::ToUniversal() const {
    // The result carries its new kind, so a second conversion does not shift the time again.
    if (kind_ == Kind::Universal) return *this;
    // The time zone's offset is known only for universal times. So this takes two steps: a first guess lies
    // on the right side of a change of the clocks, and gives the right offset.
    const int64_t guess = milliseconds_ - engine::Clock::UtcOffsetSeconds(milliseconds_) * int64_t{1000};
    return Since1970(milliseconds_ - engine::Clock::UtcOffsetSeconds(guess) * int64_t{1000}, Kind::Universal);
}

DateTime DateTime::ToLocal() const {
    if (kind_ == Kind::Local) return *this;
    return Since1970(milliseconds_ + engine::Clock::UtcOffsetSeconds(milliseconds_) * int64_t{1000},
                     Kind::Local);
}

std::string DateTime::Format(std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        if (const Unit* unit = FindUnit(pattern)) {
            const std::string digits = std::to_string(unit->read(*this));
            // Fills up with zeros but never cuts: millisecond 7 as fff gives 007.
            if (digits.size() < unit->pattern.size()) text.append(unit->pattern.size() - digits.size(), '0');
            text += digits;
            pattern.remove_prefix(unit->pattern.size());
        } else if (pattern.starts_with("tt")) {
            text += Hour() < 12 ? "AM" : "PM";
            pattern.remove_prefix(2);
        } else {
            text += pattern.front();
            pattern.remove_prefix(1);
        }
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    // Year, month and day start at 1, all others at 0. So a text read with HH:mm alone gives a
    // time on 0001-01-01.
    std::array<int, Units.size()> values{1, 1, 1};
    while (!pattern.empty()) {
        const Unit* unit = FindUnit(pattern);
        // A unit takes exactly as many characters as its pattern has: for dd, "07" fits and "7" at
        // the end of the text fails. Any other character must match itself.
        const size_t length = unit ? unit->pattern.size() : 1;
        if (text.size() < length) return {};
        if (!unit && text.front() != pattern.front()) return {};
        if (unit) {
            // Starts again from 0, which drops the default and, if a unit is repeated, its earlier
            // value.
            int& value = values[unit - Units.data()] = 0;
            for (const char digit : text.substr(0, length)) {
                if (digit < '0' || digit > '9') return {};
                value = value * 10 + digit - '0';
            }
        }
        text.remove_prefix(length);
        pattern.remove_prefix(length);
    }
    const auto& [year, month, day, hour, hourOfTwelve, minute, second, millisecond] = values;
    const year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    // Text left over fails here, as does a date like February 30. The year 0 needs its own test,
    // since std::chrono accepts it.
    if (!text.empty() || year == 0 || !date.ok() || hour > 23 || minute > 59 || second > 59) return {};
    // The constructor goes down to seconds only, so the milliseconds are added afterwards; three
    // digits keep them below 1000.
    return DateTime(year, month, day, hour, minute, second) + TimeSpan{millisecond};
}

}  // namespace game
