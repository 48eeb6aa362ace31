#pragma once

#include <vector>

#include "engine/Mesh.h"

namespace engine {

// Quads as SDL can draw them without a graphics card. It counts the area of a triangle, in half pixels, times
// a place in its texture with 32 bits, and beyond them it would read any memory: larger quads are cut into
// four. Upright rectangles are no triangles to it; but it scales all of one even if most lies outside of the
// screen, so the largest are better drawn as such.
class SafeQuads {
public:
    void Begin(Vec2 screen, Vec2 texture);
    void Add(const Vertex* quad);
    const std::vector<Vertex>& Vertices() const { return vertices_; }

private:
    bool IsSeen(const Vertex* quad) const;

    Vec2 screen_;
    float texels_ = 0;  // along the texture's longer side
    std::vector<Vertex> vertices_;
};

}  // namespace engine
