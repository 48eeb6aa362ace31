/*
 * Converts between cells and world positions for hexagons in columns, where odd columns lie half a
 * cell higher. CellAt makes a first guess with rectangles, then corrects it by the distances to
 * the middles that PositionOf gives.
 */
#include "game/board/BoardGeometry.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Camera.h"
#include "game/board/ZibuCache.h"

using engine::Vec2;

namespace game {
namespace {

constexpr Vec2 Cell{82, 94.2f};  // in units of the reference layout

}  // namespace

// origin_ is computed from size_, so size_ must stay declared before it. Column 3 ends up at x =
// 0.
BoardGeometry::BoardGeometry(float unit, float top)
    : size_(Cell * unit), origin_{-3 * size_.x, top - BoardSize.Y * size_.y}, top_(top) {}

float BoardGeometry::SpriteScale(const engine::Camera& camera) {
    constexpr Vec2 Screen = Constants::REF_SIZE;
    // On screens wider than the reference the aspect is capped, so the height alone sets the
    // scale.
    const float aspect = std::min(camera.Aspect(), Screen.x / Screen.y);
    return aspect * 2 * camera.Size() * Constants::PIXEL_PER_UNIT / Screen.x;
}

Vec2 BoardGeometry::PositionOf(Int2 cell) const {
    const float raised = cell.X % 2 ? size_.y / 2 : 0;
    return origin_ + Vec2{cell.X * size_.x, cell.Y * size_.y + raised};
}

Int2 BoardGeometry::CellAt(Vec2 point) const {
    const auto column = static_cast<int32_t>(std::floor((point.x - origin_.x) / size_.x + 0.5f));
    const float bottom = PositionOf({column, 0}).y - size_.y / 2;
    Int2 nearest{column, static_cast<int32_t>(std::floor((point.y - bottom) / size_.y))};
    if (!IsInside(nearest)) return Int2::Empty;

    const auto distance = [&](Int2 cell) { return (PositionOf(cell) - point).Length(); };
    // Near a slanted edge the rectangle can name the wrong cell. The loop keeps to the neighbours
    // of the first guess, even once `nearest` has changed.
    for (const Int2 neighbour : ZibuCache::NeighbourCoordinate(nearest))
        if (neighbour != Int2::Empty && distance(neighbour) < distance(nearest)) nearest = neighbour;
    return nearest;
}

}  // namespace game
