#pragma once

#include "engine/base/Math.h"
#include "framework/shared/Hex.h"

namespace engine {
class Camera;
}

namespace game {

// Where the cells lie in the world, and which one lies under a point.
class BoardGeometry {
public:
    BoardGeometry() = default;
    // `unit` is one unit of the reference layout in the world, `top` the height of the board's upper edge.
    BoardGeometry(float unit, float top);

    // The scale of the battle's sprites at which one of their pixels is as large as one of the reference
    // screen.
    static float SpriteScale(const engine::Camera& camera);

    engine::Vec2 CellSize() const { return size_; }
    float Top() const { return top_; }
    // The middle of a cell. Rows outside of the board give the places above and below it.
    engine::Vec2 PositionOf(Int2 cell) const;
    // The cell whose middle is nearest to the point; Int2::Empty outside of the board. The half cell below an
    // odd column, or above an even one, isn't part of the board.
    Int2 CellAt(engine::Vec2 point) const;

private:
    engine::Vec2 size_, origin_;  // origin_: the middle of cell (0, 0)
    float top_ = 0;
};

}  // namespace game
