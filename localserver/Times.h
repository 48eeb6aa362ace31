#pragma once

#include <cstdint>

namespace Msg {
class PlayerData;
}

namespace game::localserver {

// Times are milliseconds since 1970-01-01 UTC.
constexpr int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;

// How long each of them lasts, until the next one begins.
constexpr int64_t FestivalLasts = 14 * Day, EventDungeonLasts = 14 * Day, AvatarOffersLast = 7 * Day;

// A clock that was ahead for a while leaves times behind that can't lie so far ahead. They count as now, or
// much would stand still until then.
void ForgetWrongClock(Msg::PlayerData& player, int64_t now);

}  // namespace game::localserver
