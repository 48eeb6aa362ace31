#pragma once

#include <cstdint>

namespace Msg {
class PlayerData;
}

namespace game::localserver {

// Times are milliseconds since 1970-01-01 UTC.
constexpr int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;

// A day is a date in the time zone of the server's machine, as the number of days since 1970-01-01. It begins
// at DailyLoginBonusResetTime (05:00), not at midnight. All daily rewards but the free draws follow these
// days.
int64_t DayOf(int64_t time);
int64_t BeginOf(int64_t day);

// After these times the next festival, event and offers begin.
constexpr int64_t FestivalLasts = 14 * Day, EventDungeonLasts = 14 * Day, AvatarOffersLast = 7 * Day;

// Replaces times that lie too far in the future by `now`. They were written while the device's clock was
// ahead; without this, buildings, offers and stamina would stand still until those times.
void ForgetWrongClock(Msg::PlayerData& player, int64_t now);

}  // namespace game::localserver
