/*
 * Changes finished meshes in place. Gradient multiplies the colours by height, while Outline and
 * Shadow only work out offsets and leave it to AddBehind to put coloured copies behind the mesh.
 */
#include "engine/MeshEffect.h"

#include <span>

#include "engine/Graphic.h"
#include "engine/Object.h"

namespace engine {
namespace {

// Copies in one colour, moved, and the mesh itself last, in front of them.
void AddBehind(Mesh& mesh, std::span<const Vec2> offsets, Color color) {
    const Mesh own = mesh;
    mesh.Clear();
    for (const Vec2 offset : offsets) {
        for (Vertex vertex : own.vertices) {
            vertex.position += offset;
            // The vertex has its alpha in bytes: 128 under a colour with alpha 0.5 gives about
            // 0.25, so faded parts cast faded copies.
            vertex.color = color.WithAlpha(color.a * vertex.color.a / 255.f);
            mesh.vertices.push_back(vertex);
        }
        // Parts repeat in step with the vertices, because each part takes the next quads in order.
        mesh.parts.insert(mesh.parts.end(), own.parts.begin(), own.parts.end());
    }
    mesh.vertices.insert(mesh.vertices.end(), own.vertices.begin(), own.vertices.end());
    mesh.parts.insert(mesh.parts.end(), own.parts.begin(), own.parts.end());
}

}  // namespace

void MeshEffect::Changed() {
    if (auto* graphic = Get<Graphic>()) graphic->Changed();
}

void Gradient::Modify(Mesh& mesh) {
    const Rect bounds = mesh.Bounds();
    // A mesh without height would divide by zero below.
    if (bounds.height <= 0) return;
    for (Vertex& vertex : mesh.vertices)
        vertex.color =
            Color(vertex.color) * Lerp(bottom_, top_, (vertex.position.y - bounds.y) / bounds.height);
}

void Outline::Modify(Mesh& mesh) {
    std::vector<Vec2> offsets;
    for (int i = 0; i < copies_; ++i) {
        // Even steps around a full circle: four copies lie at 0, 90, 180 and 270 degrees.
        const float angle = 6.2831855f * static_cast<float>(i) / static_cast<float>(copies_);
        offsets.push_back({distance_ * std::cos(angle), distance_ * std::sin(angle)});
    }
    AddBehind(mesh, offsets, color_);
}

void Shadow::Modify(Mesh& mesh) { AddBehind(mesh, {&offset_, 1}, color_); }

}  // namespace engine
