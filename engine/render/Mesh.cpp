/*
 * Collects the quads of a drawn thing and groups them by texture. Both ways of adding end in the
 * same Add, which keeps the counts in parts in step with the vertices, four to a quad.
 */
#include "engine/render/Mesh.h"

#include <algorithm>

namespace engine {

void Mesh::Clear() {
    vertices.clear();
    parts.clear();
}

void Mesh::Add(const std::shared_ptr<const Texture>& texture, const Vertex (&quad)[4]) {
    // Only the last part is compared, so quads with textures A, B, A make three parts and keep
    // their drawing order.
    if (parts.empty() || parts.back().texture != texture) parts.push_back({texture, 0});
    ++parts.back().quads;
    // SDL refuses all quads of a call if one of them has a texture coordinate outside of 0 to 1, even by a
    // rounding error.
    for (const Vertex& vertex : quad)
        vertices.push_back({vertex.position, vertex.color, {Clamp01(vertex.uv.x), Clamp01(vertex.uv.y)}});
}

void Mesh::Add(const std::shared_ptr<const Texture>& texture, const Rect& place, const Rect& part,
               Color32 color) {
    // Texture coordinates run downwards but places upwards, so the greater y of `part` belongs to
    // the lower edge.
    const float left = part.x, top = part.y, right = part.Right(), bottom = part.Top();
    Add(texture, {{place.Min(), color, {left, bottom}},
                  {{place.x, place.Top()}, color, {left, top}},
                  {place.Max(), color, {right, top}},
                  {{place.Right(), place.y}, color, {right, bottom}}});
}

Rect Mesh::Bounds() const {
    if (vertices.empty()) return {};
    // Starts from a real vertex, since starting from zero would pull the origin into the bounds.
    Vec2 min = vertices[0].position, max = min;
    for (const Vertex& vertex : vertices) {
        min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
        max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace engine
