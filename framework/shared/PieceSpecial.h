#pragma once

#include <cstdint>

namespace game {

// What a piece of the board does beyond being erased.
enum class PieceSpecial : int32_t {
    Single = 0,
    Bomb = 1,
    XBomb = 2,
    Blast = 3,
    HyperBomb = 4,
    HyperBlast = 5,
};

}  // namespace game
