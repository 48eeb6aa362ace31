#pragma once

#include <span>

#include "engine/render/Mesh.h"

namespace engine {

// One side of a line: the points with x·normal ≥ offset.
struct HalfPlane {
    Vec2 normal;
    float offset = 0;

    // To the left of the way from `a` to `b`.
    static HalfPlane LeftOf(Vec2 a, Vec2 b) {
        const Vec2 normal{a.y - b.y, b.x - a.x};
        return {normal, normal.x * a.x + normal.y * a.y};
    }
    float Above(Vec2 p) const { return normal.x * p.x + normal.y * p.y - offset; }
    bool Contains(Vec2 p) const { return Above(p) >= 0; }
};

// Appends the part of the quad that lies inside all planes, as quads, with the colours and texture
// coordinates that belong to it.
void ClipQuad(const Vertex* quad, std::span<const HalfPlane> planes, std::vector<Vertex>& out);

// Keeps what lies inside all planes.
void ClipMesh(Mesh& mesh, std::span<const HalfPlane> planes);

}  // namespace engine
