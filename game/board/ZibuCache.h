#pragma once

#include <vector>

#include "game/board/ErasedPiece.h"

namespace game {
namespace detail {

template <class Make>
constexpr auto ForEachCell(Make make) {
    std::array<decltype(make(Int2())), BoardCells> table{};
    for (int32_t i = 0; i < BoardCells; ++i) table[i] = make(Int2{i % BoardSize.X, i / BoardSize.X});
    return table;
}
inline constexpr auto NeighbourIndices = ForEachCell([](Int2 cell) { return GetHexNeighbourIndex(cell); });
inline constexpr auto NeighbourCoordinates =
    ForEachCell([](Int2 cell) { return GetHexNeighbourCoordinate(cell); });

}  // namespace detail

// The lists that all parts of a battle share about its board, and the neighbours of its cells. EnterBattle
// calls Allocate before the scene is loaded, and Free has to be called when the battle is left.
class ZibuCache {
public:
    static void Allocate();
    static void Free();

    // Special pieces that an erase has hit. They go off one after another, wherever a drop has carried them.
    static inline std::vector<PieceHex*> ActiveSpecialList;
    // Special pieces that the next drop creates.
    static inline std::vector<SpecialPieceInfo> CreatingSpecialList;

    // --- Cells ---
    static constexpr bool HasCoord(Int2 cell) { return IsInside(cell); }
    static constexpr bool HasIndex(int32_t index) { return index >= 0 && index < BoardCells; }
    static constexpr int32_t GetIndexByCoord(Int2 cell) { return IsInside(cell) ? CoordToIndex(cell) : -1; }
    static constexpr Int2 GetCoordByIndex(int32_t index) {
        return HasIndex(index) ? Int2{index % BoardSize.X, index / BoardSize.X} : Int2::Empty;
    }

    // The neighbours of a cell, by direction; -1 and Int2::Empty where the board ends.
    static constexpr const std::array<int32_t, Constants::HEX>& NeighbourIndex(Int2 cell) {
        return detail::NeighbourIndices[CoordToIndex(cell)];
    }
    static constexpr const std::array<Int2, Constants::HEX>& NeighbourCoordinate(Int2 cell) {
        return detail::NeighbourCoordinates[CoordToIndex(cell)];
    }
    // The direction from a cell to its neighbour; -1 when the cells aren't neighbours.
    static constexpr int32_t DirectionTo(int32_t from, int32_t to) {
        for (int32_t direction = 0; direction < Constants::HEX; ++direction)
            if (to >= 0 && detail::NeighbourIndices[from][direction] == to) return direction;
        return -1;
    }
};

}  // namespace game
