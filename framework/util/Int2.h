/*
 * A pair of 32-bit integers with wrapping arithmetic, which the hash at the end lets serve as a
 * key in unordered containers.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <string>

#include "engine/base/Format.h"

namespace game {

// A cell of the board or of the town's grid.
struct Int2 {
    int32_t X = 0, Y = 0;

    static const Int2 Empty;  // no cell

    constexpr bool operator==(const Int2&) const = default;
    // An overflow wraps around.
    constexpr Int2 operator+(Int2 o) const {
        // Signed overflow would be undefined, so the sum is taken unsigned: 2147483647 + 1 gives
        // -2147483648.
        return {Wrap(uint32_t(X) + uint32_t(o.X)), Wrap(uint32_t(Y) + uint32_t(o.Y))};
    }
    constexpr Int2 operator-(Int2 o) const {
        return {Wrap(uint32_t(X) - uint32_t(o.X)), Wrap(uint32_t(Y) - uint32_t(o.Y))};
    }

    // Different pairs may share a hash: (0, 31) and (1, 0) both give 31.
    constexpr int32_t GetHashCode() const { return Wrap(uint32_t(X) * 31u + uint32_t(Y)); }
    std::string ToString() const { return engine::Format("({0}, {1})", X, Y); }

private:
    static constexpr int32_t Wrap(uint32_t value) { return static_cast<int32_t>(value); }
};

// Defined out here because Int2 is still incomplete inside its own body.
inline constexpr Int2 Int2::Empty{std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::min()};

}  // namespace game

template <>
struct std::hash<game::Int2> {
    size_t operator()(const game::Int2& pair) const { return static_cast<size_t>(pair.GetHashCode()); }
};
