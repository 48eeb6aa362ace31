#pragma once

#include <compare>
#include <cstdint>

namespace game {

// A length of time in milliseconds. Days, Hours, Minutes and Seconds are the parts that a clock would show;
// the Total… functions give the whole length in one unit.
struct TimeSpan {
    int64_t milliseconds = 0;

    static constexpr TimeSpan FromSeconds(int64_t seconds) { return {seconds * 1000}; }
    static constexpr TimeSpan FromHours(int64_t hours) { return {hours * 3'600'000}; }
    static constexpr TimeSpan FromDays(int64_t days) { return {days * 86'400'000}; }

    constexpr int Days() const { return static_cast<int>(milliseconds / 86'400'000); }
    constexpr int Hours() const { return static_cast<int>(milliseconds / 3'600'000 % 24); }
    constexpr int Minutes() const { return static_cast<int>(milliseconds / 60'000 % 60); }
    constexpr int Seconds() const { return static_cast<int>(milliseconds / 1000 % 60); }

    constexpr double TotalDays() const { return milliseconds / 86'400'000.0; }
    constexpr double TotalSeconds() const { return milliseconds / 1000.0; }

    constexpr TimeSpan operator+(TimeSpan o) const { return {milliseconds + o.milliseconds}; }
    constexpr TimeSpan operator-(TimeSpan o) const { return {milliseconds - o.milliseconds}; }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

}  // namespace game
