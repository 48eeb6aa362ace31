/*
 * Cuts quads along half-planes and stores the rest as quads again. ClipQuad trims a convex polygon
 * by one plane after another, with Between making the new corners, and ClipMesh does this for a
 * whole mesh while keeping its parts.
 */
#include "engine/render/Clip.h"

#include <algorithm>

namespace engine {
namespace {

Vertex Between(const Vertex& a, const Vertex& b, float part) {
    const Vec2 uv = Lerp(a.uv, b.uv, part);
    return {Lerp(a.position, b.position, part),
            Lerp(Color(a.color), Color(b.color), part),
            {Clamp01(uv.x), Clamp01(uv.y)}};
}

}  // namespace

void ClipQuad(const Vertex* quad, std::span<const HalfPlane> planes, std::vector<Vertex>& out) {
    // Each plane adds one corner at most: two new ones take the place of at least one.
    constexpr int Most = 24;
    Vertex polygon[Most], kept[Most];
    int count = 4;
    std::copy_n(quad, 4, polygon);
    // Four corners and one more per plane fill the 24 places after 20 planes; further planes are
    // not applied.
    for (const HalfPlane& plane : planes.first(std::min<size_t>(planes.size(), Most - 4))) {
        int next = 0;
        for (int i = 0; i < count; ++i) {
            const Vertex &from = polygon[i], &to = polygon[i + 1 == count ? 0 : i + 1];
            const float a = plane.Above(from.position), b = plane.Above(to.position);
            if (a >= 0) kept[next++] = from;
            // The sides differ, so a - b is never 0. With a = 3 and b = -1 the cut lies at 0.75 of
            // the way.
            if ((a >= 0) != (b >= 0) && next < Most) kept[next++] = Between(from, to, a / (a - b));
        }
        count = next;
        if (count < 3) return;
        std::copy_n(kept, count, polygon);
    }
    // A fan around corner 0, two triangles per quad. Five corners give 0 1 2 3 and 0 3 4 4, the
    // repeated corner making a single triangle.
    for (int i = 1; i + 1 < count; i += 2)
        for (const int corner : {0, i, i + 1, std::min(i + 2, count - 1)}) out.push_back(polygon[corner]);
}

void ClipMesh(Mesh& mesh, std::span<const HalfPlane> planes) {
    std::vector<Vertex> vertices;
    const Vertex* quad = mesh.vertices.data();
    for (Mesh::Part& part : mesh.parts) {
        const size_t before = vertices.size();
        // The pointer runs on from part to part, so the parts must follow the order of the
        // vertices and their counts must add up to them.
        for (; part.quads > 0; --part.quads, quad += 4) ClipQuad(quad, planes, vertices);
        part.quads = static_cast<int>((vertices.size() - before) / 4);
    }
    mesh.vertices = std::move(vertices);
}

}  // namespace engine
