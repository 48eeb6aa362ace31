#pragma once

#include <array>
#include <cstdint>

#include "framework/shared/Constants.h"
#include "framework/util/Int2.h"

// Hexagons in columns. Row 0 is the lowest, and odd columns stand half a cell higher. The six neighbours of a
// cell are counted clockwise from the one above it; that number is the direction.
namespace game {

inline constexpr Int2 BoardSize{Constants::PUZZLE_WIDTH, Constants::PUZZLE_HEIGHT};
inline constexpr int32_t BoardCells = BoardSize.X * BoardSize.Y;

constexpr bool IsInside(Int2 cell, Int2 size = BoardSize) {
    return cell.X >= 0 && cell.X < size.X && cell.Y >= 0 && cell.Y < size.Y;
}

constexpr int32_t CoordToIndex(Int2 cell, int32_t width = BoardSize.X) { return cell.X + cell.Y * width; }

// By direction; Int2::Empty where the board ends.
constexpr std::array<Int2, Constants::HEX> GetHexNeighbourCoordinate(Int2 cell, Int2 size = BoardSize) {
    const int32_t x = cell.X, y = cell.Y, higher = x % 2 ? y + 1 : y, lower = higher - 1;
    std::array<Int2, Constants::HEX> neighbours{Int2{x, y + 1}, {x + 1, higher}, {x + 1, lower},
                                                {x, y - 1},     {x - 1, lower},  {x - 1, higher}};
    for (Int2& neighbour : neighbours)
        if (!IsInside(neighbour, size)) neighbour = Int2::Empty;
    return neighbours;
}

// By direction; -1 where the board ends.
constexpr std::array<int32_t, Constants::HEX> GetHexNeighbourIndex(Int2 cell, Int2 size = BoardSize) {
    std::array<int32_t, Constants::HEX> indices{};
    const auto neighbours = GetHexNeighbourCoordinate(cell, size);
    for (int32_t i = 0; i < Constants::HEX; ++i)
        indices[i] = IsInside(neighbours[i], size) ? CoordToIndex(neighbours[i], size.X) : -1;
    return indices;
}

}  // namespace game
