/*
 * Converts between a bar's direction and positions on its object, so that sliders and bars needn't
 * tell the four directions apart.
 */
#include "engine/controls/Direction.h"

#include <utility>

#include "engine/base/Names.h"
#include "engine/controls/EventSystem.h"
#include "engine/objects/Object.h"

namespace engine {

bool FromText(std::string_view text, Direction& value) {
    // The names stand in the order of the enum's values.
    return FromNames(text, {"right", "left", "up", "down"}, value);
}

float FractionAlong(const Object& object, Direction direction, Vec2 screenPosition) {
    const Rect rect = object.place.LocalRect();
    const int axis = IsVertical(direction) ? 1 : 0;
    const float length = Along(rect.Size(), axis);
    if (length <= 0) return 0;
    const Vec2 point = PointerEvent::On(object, screenPosition) - rect.Min();
    const float part = Along(point, axis) / length;
    // Not clamped: a point outside the object gives less than 0 or more than 1.
    return IsReversed(direction) ? 1 - part : part;
}

void SetAnchorsAlong(Object& object, Direction direction, float from, float to) {
    // Mirrors the stretch: 0 to 0.3 towards the left becomes 0.7 to 1.
    if (IsReversed(direction)) from = 1 - std::exchange(to, 1 - from);
    Vec2 min = object.place.AnchorMin(), max = object.place.AnchorMax();
    if (IsVertical(direction)) {
        min.y = from, max.y = to;
    } else {
        min.x = from, max.x = to;
    }
    object.place.SetAnchors(min, max);
}

}  // namespace engine
