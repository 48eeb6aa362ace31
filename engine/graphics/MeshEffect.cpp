/*
 * Changes a finished mesh by recolouring its vertices or by putting coloured copies behind it.
 * Outline and Shadow both rest on AddBehind, which relies on quads being drawn in the order in
 * which they stand in the mesh. Changing a setting doesn't touch the mesh, but has the graphic
 * beside the effect build its own anew.
 */
#include "engine/graphics/MeshEffect.h"

#include <cmath>

#include "engine/graphics/Graphic.h"
#include "engine/objects/Object.h"

namespace engine {

std::vector<Vec2> MeshEffect::Ring(int count, Vec2 radius) {
    std::vector<Vec2> places;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(count);
        places.push_back(radius * Vec2{std::cos(angle), std::sin(angle)});
    }
    return places;
}

void MeshEffect::AddBehind(Mesh& mesh, std::span<const Vec2> places, Color32 color, bool fades) {
    // Copied first, because the mesh is emptied and filled again with its own quads last, so that
    // they lie in front.
    const Mesh own = mesh;
    mesh.Clear();
    for (const Vec2 place : places) {
        for (Vertex vertex : own.vertices) {
            // Two alphas of 128 give 128 * 128 / 255 = 64.
            const int alpha = fades ? color.a * vertex.color.a / 255 : color.a;
            vertex.position += place;
            vertex.color = Color32(color.r, color.g, color.b, alpha);
            mesh.vertices.push_back(vertex);
        }
        mesh.parts.insert(mesh.parts.end(), own.parts.begin(), own.parts.end());
    }
    mesh.vertices.insert(mesh.vertices.end(), own.vertices.begin(), own.vertices.end());
    mesh.parts.insert(mesh.parts.end(), own.parts.begin(), own.parts.end());
}

void MeshEffect::Changed() {
    if (auto* graphic = Get<Graphic>()) graphic->Changed();
}

void Gradient::Modify(Mesh& mesh) {
    const Rect bounds = mesh.Bounds();
    // A flat mesh would divide by zero below. The height is that of the whole mesh, so several
    // lines of text share one gradient.
    if (bounds.height <= 0) return;
    for (Vertex& vertex : mesh.vertices)
        vertex.color =
            Color(vertex.color) * Lerp(bottom_, top_, (vertex.position.y - bounds.y) / bounds.height);
}

void Outline::Modify(Mesh& mesh) {
    constexpr int Copies = 8, Overlap = Copies / 2;
    const size_t own = mesh.vertices.size();
    AddBehind(mesh, Ring(Copies, {distance_, distance_}), color_, false);
    // Beside the letters about half of the copies lie over one another. Together they cover as much there as
    // the letters themselves do, so that a text that fades keeps its outline.
    const size_t behind = mesh.vertices.size() - own;
    for (size_t i = 0; i < behind; ++i) {
        const float visible = mesh.vertices[behind + i % own].color.a / 255.f;
        if (visible == 1) continue;
        uint8_t& alpha = mesh.vertices[i].color.a;
        // The share that gives the letters' alpha once four copies lie over one another. For 0.5
        // it is 1 - 0.5^(1/4), about 0.16, and four layers of that cover 1 - 0.84^4, about 0.5.
        alpha = static_cast<uint8_t>(alpha * (1 - std::pow(1 - visible, 1.f / Overlap)));
    }
}

void Shadow::Modify(Mesh& mesh) { AddBehind(mesh, {&offset_, 1}, color_); }

}  // namespace engine
