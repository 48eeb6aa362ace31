/*
 * Clears, totals and sorts the record of an erase.
 */
#include "game/board/ErasedPiece.h"

#include <algorithm>
#include <tuple>

namespace game {

void ErasedPieceInfo::Reset() {
    ErasedPieces.clear();
    ErasedAttributeCount.fill(0);
    HitBySpecial.Clear();
    TotalErasedPieces = SpecialErased = 0;
}

// Adds to the old total, so Reset must come first.
void ErasedPieceInfo::CalculateTotal() {
    for (const int32_t count : ErasedAttributeCount) TotalErasedPieces += count;
}

std::vector<ErasedPiece> ErasedPieceInfo::FromTheTop() const {
    std::vector<ErasedPiece> sorted = ErasedPieces;
    // Odd columns lie half a cell higher and so come first within a row: 1, 3, 5, then 0, 2, 4.
    std::ranges::sort(sorted, {}, [](const ErasedPiece& piece) {
        const bool isLowColumn = piece.Coordinate.X % 2 == 0;
        return std::tuple(-piece.Coordinate.Y, isLowColumn, piece.Coordinate.X);
    });
    return sorted;
}

}  // namespace game
