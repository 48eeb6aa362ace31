/*
 * Moves an object by a velocity that forces build up and drag wears down, and keeps it out of
 * bars. Animate applies force, then drag, then covers the frame's way in steps, and after each
 * step StopAt corrects position and velocity for the bars in turn.
 */
#include "engine/motion/Body.h"

#include <algorithm>

#include "engine/base/Clock.h"

namespace engine {

constexpr int MostSteps = 200;

void Body::SetMass(float mass) {
    if (mass > 0) mass_ = mass;
}

void Body::Animate() {
    const float time = Clock::Delta();
    velocity_ += std::exchange(force_, {}) / mass_ * time;
    // The limit keeps strong drag from reversing the motion: drag 30 over 0.05 seconds would give
    // a factor of -0.5.
    velocity_ = velocity_ * std::max(1 - drag_ * time, 0.f);
    if (velocity_ == Vec2()) return;
    const bool meetsBars = solid_ && radius_ > 0;
    // In steps too short to jump over a bar.
    const float way = velocity_.Length() * time;
    // A way of 1.2 with radius 0.5 gives 2 + 1 = 3 steps of 0.4, shorter than the radius.
    const int steps = meetsBars ? std::clamp(static_cast<int>(way / radius_) + 1, 1, MostSteps) : 1;
    Vec2 position = GetObject().place.WorldPosition();
    for (int i = 0; i < steps; ++i) {
        position += velocity_ * (time / steps);
        if (!meetsBars) break;
        for (const Ref<Object>& bar : bars_)
            if (bar && bar->IsActive()) StopAt(*bar, position);
    }
    GetObject().place.SetWorldPosition(position);
}

// Moves the body out of the bar by the shortest way. It loses the part of its speed that led into the bar.
void Body::StopAt(const Object& bar, Vec2& position) {
    Vec2 corners[4];
    bar.place.WorldCorners(corners);
    const Vec2 min{std::min(corners[0].x, corners[2].x), std::min(corners[0].y, corners[2].y)};
    const Vec2 max{std::max(corners[0].x, corners[2].x), std::max(corners[0].y, corners[2].y)};
    const Vec2 nearest{std::clamp(position.x, min.x, max.x), std::clamp(position.y, min.y, max.y)};
    Vec2 out = position - nearest;
    const float distance = out.Length();
    if (distance >= radius_) return;
    if (distance > 0) {
        out = out / distance;
        position = nearest + out * radius_;
    } else {
        // The centre is inside the bar, so there is no direction from the nearest point. The order
        // of the distances must match Directions.
        const float ways[4] = {position.x - min.x, max.x - position.x, position.y - min.y,
                               max.y - position.y};
        const int shortest = static_cast<int>(std::min_element(ways, ways + 4) - ways);
        constexpr Vec2 Directions[4] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
        out = Directions[shortest];
        position += out * (ways[shortest] + radius_);
    }
    // Sliding along the bar is kept: velocity (3, -4) with out (0, 1) becomes (3, 0).
    const float inward = velocity_.x * out.x + velocity_.y * out.y;
    if (inward < 0) velocity_ -= out * inward;
}

}  // namespace engine
