/*
 * Empties both shared lists and reserves one slot per cell for a new battle.
 */
#include "game/board/ZibuCache.h"

namespace game {

void ZibuCache::Allocate() {
    Free();
    ActiveSpecialList.reserve(BoardCells);
    CreatingSpecialList.reserve(BoardCells);
}

void ZibuCache::Free() {
    ActiveSpecialList = {};
    CreatingSpecialList = {};
}

}  // namespace game
