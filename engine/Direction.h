#pragma once

#include <string_view>

namespace engine {

// Where the value of a bar grows: "right", "left", "up" or "down".
enum class Direction { Right, Left, Up, Down };
bool FromText(std::string_view text, Direction& value);

constexpr bool IsVertical(Direction direction) { return direction >= Direction::Up; }
// Whether the value grows against the axis.
constexpr bool IsReversed(Direction direction) {
    return direction == Direction::Left || direction == Direction::Down;
}

}  // namespace engine
