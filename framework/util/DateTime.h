#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/util/TimeSpan.h"

namespace game {

// A date and a time of day as a calendar and a clock on the wall show them, to the millisecond. The kind says
// whose clock that is; it matters only to ToUniversal. Differences and comparisons ignore it.
class DateTime {
public:
    enum class Kind { Unspecified, Universal, Local };

    DateTime() = default;  // the smallest date, which stands for "never"
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             Kind kind = Kind::Unspecified);
    // The date and time so many milliseconds after midnight of 1970-01-01.
    static DateTime Since1970(int64_t milliseconds, Kind kind = Kind::Unspecified);
    static DateTime Now();  // the device's local time, as it is set; the game's own time is in DateTimeUtil
    static DateTime UtcNow();

    int Year() const;
    int Month() const;      // 1 … 12
    int Day() const;        // 1 … 31
    int DayOfWeek() const;  // Sunday is 0
    int Hour() const;
    int Minute() const;
    int Second() const;
    int Millisecond() const;
    DateTime Date() const;  // midnight of the same day
    TimeSpan TimeOfDay() const { return *this - Date(); }
    int64_t MillisecondsSince1970() const { return milliseconds_; }

    // The same moment in UTC. Unspecified times count as the device's local ones.
    DateTime ToUniversal() const;
    DateTime ToLocal() const;  // unspecified times count as universal ones

    DateTime operator+(TimeSpan span) const { return Since1970(milliseconds_ + span.milliseconds, kind_); }
    DateTime operator-(TimeSpan span) const { return Since1970(milliseconds_ - span.milliseconds, kind_); }
    TimeSpan operator-(const DateTime& o) const { return {milliseconds_ - o.milliseconds_}; }
    bool operator==(const DateTime& o) const { return milliseconds_ == o.milliseconds_; }
    auto operator<=>(const DateTime& o) const { return milliseconds_ <=> o.milliseconds_; }

    // Patterns are made of yyyy MM dd HH hh mm ss fff tt; everything else stands for itself.
    std::string Format(std::string_view pattern) const;
    // None unless the whole text fits the pattern and names a real date.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);

private:
    int64_t milliseconds_ = -62'135'596'800'000;  // 0001-01-01
    Kind kind_ = Kind::Unspecified;
};

}  // namespace game
