/*
 * Shows a part of a texture in the object's rectangle. Build cuts that part at whole repetitions
 * of the texture and adds a quad for each cell it touches; the setters call Changed.
 */
#include "engine/graphics/RawImage.h"

#include <algorithm>

#include "engine/objects/Object.h"

namespace engine {

void RawImage::SetTexture(std::shared_ptr<const Texture> texture) {
    texture_ = std::move(texture);
    Changed();
}

void RawImage::SetPart(Rect part) {
    if (part == part_) return;
    part_ = part;
    Changed();
}

float RawImage::PreferredWidth() const { return texture_ ? texture_->Size().x * part_.width : 0; }
float RawImage::PreferredHeight() const { return texture_ ? texture_->Size().y * part_.height : 0; }

void RawImage::Build(Mesh& mesh) {
    const Rect rect = GetObject().place.LocalRect();
    if (!texture_ || rect.width <= 0 || rect.height <= 0 || part_.width <= 0 || part_.height <= 0) return;
    // SDL takes no texture coordinates outside of 0 to 1, so each repetition is a quad of its own.
    constexpr float Most = 64;
    // More than 64 repetitions in a direction are cut to 64, which then stretch over the whole
    // rectangle.
    const float width = std::min(part_.width, Most), height = std::min(part_.height, Most);
    const Vec2 scale{rect.width / width, rect.height / height};
    const float firstX = std::floor(part_.x), firstY = std::floor(part_.y);
    for (float y = firstY; y < part_.y + height; ++y) {
        for (float x = firstX; x < part_.x + width; ++x) {
            // A part that begins at 0.25 and is 1.5 wide, on a rectangle 300 wide, gives two quads
            // of 150: 0.25 … 1 and 1 … 1.75.
            const float left = std::max(x, part_.x), right = std::min(x + 1, part_.x + width);
            const float bottom = std::max(y, part_.y), top = std::min(y + 1, part_.y + height);
            if (left >= right || bottom >= top) continue;
            // Texture coordinates count down from the top while `part_` counts up, hence 1 - (top
            // - y).
            mesh.Add(
                texture_,
                {rect.x + (left - part_.x) * scale.x, rect.y + (bottom - part_.y) * scale.y,
                 (right - left) * scale.x, (top - bottom) * scale.y},
                {Clamp01(left - x), Clamp01(1 - (top - y)), Clamp01(right - left), Clamp01(top - bottom)},
                GetColor());
        }
    }
}

}  // namespace engine
