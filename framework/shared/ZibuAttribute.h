#pragma once

#include <cstdint>

namespace game {

// The element of pieces, characters and monsters.
enum class ZibuAttribute : int32_t {
    None = 0,
    Fire = 1,
    Water = 2,
    Wood = 3,
    Light = 4,
    Dark = 5,
    NoAttribute = 6,
    Empty = 7,
};

inline const char* StoredName(const ZibuAttribute*) { return "ZibuAttribute"; }

}  // namespace game
