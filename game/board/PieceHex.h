#pragma once

#include <array>
#include <cstdint>

#include "framework/shared/Hex.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// A piece of the board. The same 35 objects serve for a whole battle: a drop moves them inside their column
// and fills the erased ones anew. So a pointer to a piece stays valid, and follows it.
struct PieceHex {
    enum class PieceState : int32_t {
        None = 0,        // at rest
        EraseBegin = 1,  // taken by the erase that is under way
        EraseEnd = 2,    // erased, waiting to be filled
        Replaced = 3,    // erased, and a special piece comes in its place
        Drop = 4,        // moving, or new
        Fixed = 5,       // shown dark
    };

    ZibuAttribute Type = ZibuAttribute::None;  // None for a special piece; Empty for one merged on the path
    PieceState State = PieceState::None;
    Int2 Coordinate;
    PieceSpecial SpecialType = PieceSpecial::Single;
    bool SpecialActive = false;    // its area is being erased, or it goes off after the next drop
    bool ChangeToSpecial = false;  // the next drop shows it as a special piece that was created here
    bool IsNewDrop = false;        // the next drop shows it as new

    int32_t Index() const { return IsInside(Coordinate) ? CoordToIndex(Coordinate) : -1; }
    bool IsSpecial() const { return SpecialType != PieceSpecial::Single; }
    bool IsNormal() const { return Type != ZibuAttribute::None && Type != ZibuAttribute::Empty; }
};

// By column, from the lowest row up.
using PieceColumns = std::array<std::array<PieceHex*, Constants::PUZZLE_HEIGHT>, Constants::PUZZLE_WIDTH>;

using CellFlags = std::array<bool, BoardCells>;  // by cell index

}  // namespace game
