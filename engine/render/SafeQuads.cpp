/*
 * Turns quads into ones that SDL's software renderer can draw without an overflow. Begin sets the
 * sizes and empties the result, Add takes one quad after another, and Vertices then holds four
 * corners for each quad that was kept. Add calls itself for a turned quad and for the quarters of
 * a large one.
 */
#include "engine/render/SafeQuads.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

float AreaAt(const Vertex& corner, const Vertex& a, const Vertex& b) {
    const Vec2 one = a.position - corner.position, other = b.position - corner.position;
    return std::abs(one.x * other.y - one.y * other.x);
}

// What SDL takes for an upright rectangle: in one colour, with triangles that share the diagonal from the
// upper left to the lower right corner.
bool IsUpright(const Vertex* quad) {
    const Vec2 min = quad[1].position, max = quad[3].position;
    return (min.x < max.x) == (min.y < max.y) && quad[0].position == Vec2{min.x, max.y} &&
           quad[2].position == Vec2{max.x, min.y} && quad[0].color == quad[1].color &&
           quad[0].color == quad[2].color && quad[0].color == quad[3].color;
}

Vertex Between(const Vertex& a, const Vertex& b) {
    return {Lerp(a.position, b.position, 0.5f), Lerp(Color(a.color), Color(b.color), 0.5f),
            Lerp(a.uv, b.uv, 0.5f)};
}

}  // namespace

void SafeQuads::Begin(Vec2 screen, Vec2 texture) {
    screen_ = screen;
    texels_ = std::max(texture.x, texture.y);
    vertices_.clear();
}

void SafeQuads::Add(const Vertex* quad) {
    constexpr float MostUpright = 6e6f, Most = 2e9f;
    const float area = std::max(AreaAt(quad[1], quad[0], quad[3]), AreaAt(quad[2], quad[1], quad[3]));
    const bool isUpright = IsUpright(quad);
    if (isUpright && area > MostUpright) {
        // Starting one corner later makes the triangles share the other diagonal, so IsUpright no
        // longer holds and the second call goes on to the test below.
        const Vertex turned[4] = {quad[1], quad[2], quad[3], quad[0]};
        return Add(turned);
    }
    // The factor 4 turns square pixels into square half pixels. 1000 × 1000 pixels with 1024
    // texels give 4.1e9 and are cut; their quarters give 1.02e9 and are kept. A NaN is kept as
    // well, not cut for ever.
    if (isUpright || !(4 * area * texels_ > Most)) {
        vertices_.insert(vertices_.end(), quad, quad + 4);
        return;
    }
    // The middle lies on the diagonal that both triangles share, so the parts cover the same
    // surface.
    const Vertex left = Between(quad[0], quad[1]), top = Between(quad[1], quad[2]),
                 right = Between(quad[2], quad[3]), bottom = Between(quad[3], quad[0]),
                 middle = Between(quad[1], quad[3]);
    const Vertex parts[4][4] = {{quad[0], left, middle, bottom},
                                {left, quad[1], top, middle},
                                {middle, top, quad[2], right},
                                {bottom, middle, right, quad[3]}};
    for (const auto& part : parts)
        if (IsSeen(part)) Add(part);
}

bool SafeQuads::IsSeen(const Vertex* quad) const {
    const auto all = [&](auto test) { return std::all_of(quad, quad + 4, test); };
    return !all([](const Vertex& v) { return v.position.x < 0; }) &&
           !all([](const Vertex& v) { return v.position.y < 0; }) &&
           !all([&](const Vertex& v) { return v.position.x > screen_.x; }) &&
           !all([&](const Vertex& v) { return v.position.y > screen_.y; });
}

}  // namespace engine
