#pragma once

#include <cstdint>

namespace game::localserver {

// Times are milliseconds since 1970-01-01 UTC.
constexpr int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;

}  // namespace game::localserver
