#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace engine {

class Object;

// In which direction the value of a bar grows: "right", "left", "up" or "down".
enum class Direction { Right, Left, Up, Down };
bool FromText(std::string_view text, Direction& value);

constexpr bool IsVertical(Direction direction) { return direction >= Direction::Up; }
// Whether the value grows against the axis.
constexpr bool IsReversed(Direction direction) {
    return direction == Direction::Left || direction == Direction::Down;
}

// Where a point of the screen lies along an object: 0 at the beginning of the direction, 1 at the end.
float FractionAlong(const Object& object, Direction direction, Vec2 screenPosition);
// Anchors an object between two points of its parent along the direction, each from 0 to 1.
void SetAnchorsAlong(Object& object, Direction direction, float from, float to);

}  // namespace engine
