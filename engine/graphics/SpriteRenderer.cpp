/*
 * Shows one sprite as a single quad around its pivot. Bounds gives the rectangle for both the hit
 * test and the drawing, so the two agree; flipping mirrors the pivot there and the texture
 * coordinates in Build.
 */
#include "engine/graphics/SpriteRenderer.h"

#include <utility>

#include "engine/objects/Object.h"
#include "engine/render/Sprite.h"

namespace engine {

void SpriteRenderer::SetSprite(SpriteRef sprite) {
    if (sprite == sprite_) return;
    sprite_ = std::move(sprite);
    Changed();
}

void SpriteRenderer::LoadSprite(std::string_view path) { SetSprite(engine::LoadSprite(path)); }

void SpriteRenderer::SetFlipX(bool flip) {
    if (flip == flipX_) return;
    flipX_ = flip;
    Changed();
}

Rect SpriteRenderer::Bounds() const {
    if (!sprite_) return {};
    const Vec2 size = sprite_->size / PixelsPerUnit;
    // Flipped, a pivot at 0.2 counts as 0.8, so the picture is mirrored around the pivot.
    const Vec2 pivot{flipX_ ? 1 - sprite_->pivot.x : sprite_->pivot.x, sprite_->pivot.y};
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

bool SpriteRenderer::Covers(Vec2 world) const {
    return Bounds().Contains(GetObject().place.WorldToLocal(world));
}

void SpriteRenderer::Build(Mesh& mesh) {
    if (!sprite_) return;
    const Vec2 pixels = sprite_->part.Size();
    mesh.Add(sprite_->texture, Bounds(), sprite_->PartOfTexture({0, 0, pixels.x, pixels.y}), GetColor());
    // Takes the sprite's quad to be the first in the mesh.
    Vertex* quad = mesh.vertices.data();
    if (flipX_) std::swap(quad[0].uv.x, quad[2].uv.x), std::swap(quad[1].uv.x, quad[3].uv.x);
}

}  // namespace engine
