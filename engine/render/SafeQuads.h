#pragma once

#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// Prepares quads for SDL's drawing without a graphics card. For a triangle, SDL multiplies its area (in half
// pixels) by a texture coordinate in 32 bits; on an overflow it would read outside of the texture. So larger
// quads are cut into four. Upright rectangles don't have this problem, but SDL scales all of one even if most
// of it lies outside of the screen, so the largest are drawn as triangles, too.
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
