#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "game/board/PieceHex.h"

namespace game {

// The cells that special pieces have erased with their areas, and the kind of piece that did it. When several
// areas reach a cell, the first one counts.
class SpecialHits {
public:
    SpecialHits() { hits_.reserve(BoardCells); }

    void Add(int32_t cell, PieceSpecial special) {
        if (Has(cell)) return;
        byCell_[cell] = special;
        hits_.emplace_back(cell, special);
    }
    bool Has(int32_t cell) const { return byCell_[cell] != PieceSpecial::Single; }
    PieceSpecial At(int32_t cell) const { return byCell_[cell]; }  // Single: none
    void Clear() {
        byCell_.fill(PieceSpecial::Single);
        hits_.clear();
    }

    // Pairs of a cell and the special piece, in the order in which the cells were added.
    bool empty() const { return hits_.empty(); }
    auto begin() const { return hits_.begin(); }
    auto end() const { return hits_.end(); }

private:
    std::array<PieceSpecial, BoardCells> byCell_{};
    std::vector<std::pair<int32_t, PieceSpecial>> hits_;
};

// A cell that was erased, as it was before.
struct ErasedPiece {
    Int2 Coordinate;
    ZibuAttribute ErasedType = ZibuAttribute::None;
    PieceSpecial SpecialType = PieceSpecial::Single;
    int32_t Distance = 0;  // in cells, from where the erase began
    // By direction: the neighbours that the path has erased with it; Int2::Empty elsewhere.
    std::array<Int2, Constants::HEX> ErasedNeighbour = NoNeighbours;
    PieceSpecial ErasedBySpecial = PieceSpecial::Single;  // whose area erased it; Single: the path
    bool IsFeverClear = false;                            // erased in fever, but not on the path

    bool IsSpecial() const { return SpecialType != PieceSpecial::Single; }

    static constexpr std::array<Int2, Constants::HEX> NoNeighbours{Int2::Empty, Int2::Empty, Int2::Empty,
                                                                   Int2::Empty, Int2::Empty, Int2::Empty};
};

// What one erase has removed. The board overwrites it at the next erase.
struct ErasedPieceInfo {
    std::vector<ErasedPiece> ErasedPieces;  // the nearest to the beginning first
    // Plain pieces, by ZibuAttribute.
    std::array<int32_t, Constants::ATTRIBUTE_MAX + 1> ErasedAttributeCount{};
    SpecialHits HitBySpecial;
    int32_t TotalErasedPieces = 0;         // plain ones
    int32_t SpecialErased = 0;             // plain pieces of the traced path; 0 after a tap or in a chain
    Int2 SpecialCoordinate = Int2::Empty;  // the last cell of the path that was traced last

    ErasedPieceInfo() { ErasedPieces.reserve(BoardCells); }
    void Reset();
    void CalculateTotal();
    // The pieces from the top of the board down. In this order they are shown, and attack.
    std::vector<ErasedPiece> FromTheTop() const;
};

// A special piece that the next drop creates.
struct SpecialPieceInfo {
    Int2 Coordinate;
    PieceSpecial SpecialType = PieceSpecial::Single;
    ZibuAttribute CurrentAttr = ZibuAttribute::None;
};

// A piece that moves in a drop, is new, or has become a special piece.
struct DropPieceInfo {
    Int2 CurrentCoordinate;  // where it starts; for a new piece a row outside of the board
    Int2 TargetCoordinate;
    int32_t OldIndex = -1;  // the cell that it comes from; for a new piece the one that was erased
    ZibuAttribute Type = ZibuAttribute::None;
    PieceSpecial SpecialType = PieceSpecial::Single;
    bool ChangeToSpecial = false;  // created here by the erase
    bool IsNewDrop = false;

    int32_t Index() const { return CoordToIndex(TargetCoordinate); }
};

}  // namespace game
