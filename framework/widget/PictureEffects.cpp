/*
 * Recolours the vertices of a mesh, puts copies of it behind it as an outline, and blurs textures
 * on the CPU. Both gradients share one Modify and differ only in the virtual Alpha, which picks
 * the opacity of the result. The blur makes new textures and leaves its input unchanged.
 */
#include "framework/widget/PictureEffects.h"

#include <algorithm>

#include "engine/base/Names.h"

namespace game {

using engine::Color;
using engine::Color32;
using engine::Texture;

bool FromText(std::string_view text, GradientDirection& value) {
    return engine::FromNames(text, {"horizontal", "vertical"}, value);
}

void GradientColor::SetColors(Color begin, Color end) {
    BeginColor = begin;
    EndColor = end;
    Changed();
}

void GradientColor::Modify(engine::Mesh& mesh) {
    const engine::Rect bounds = mesh.Bounds();
    const bool isVertical = Dir == Direction::Vertical;
    const float length = isVertical ? bounds.height : bounds.width;
    // A mesh without extent in this direction has no gradient, and the division below would be by
    // zero.
    if (length <= 0) return;
    for (engine::Vertex& vertex : mesh.vertices) {
        const engine::Vec2 way = vertex.position - bounds.Min();
        const Color own = vertex.color;
        // In a mesh 200 wide, a vertex 50 from the left edge gets a colour a quarter of the way
        // from BeginColor to EndColor.
        const Color gradient =
            engine::Lerp(BeginColor.Get(), EndColor.Get(), (isVertical ? way.y : way.x) / length);
        vertex.color = (own * gradient).WithAlpha(Alpha(own.a, gradient.a));
    }
}

void OutlineEx::Modify(engine::Mesh& mesh) {
    auto places = Ring(EffectNumber, EffectDistance);
    // The offset is added to every copy, so the ring keeps its shape and moves as a whole.
    for (engine::Vec2& place : places) place += EffectOffset;
    AddBehind(mesh, places, EffectColor.Get(), UseGraphicAlpha);
}

std::shared_ptr<const Texture> Blurr::FastBlur(std::shared_ptr<const Texture> image, int radius,
                                               int iterations) {
    // One pass along the rows and one along the columns together spread over an area, at a cost
    // per pixel that grows with the radius and not with its square. With no iterations the caller
    // gets the very image it passed in.
    for (int i = 0; i < iterations; ++i) image = BlurImage(*BlurImage(*image, radius, true), radius, false);
    return image;
}

std::shared_ptr<Texture> Blurr::BlurImage(const Texture& image, int blurSize, bool horizontal) {
    const int width = image.Width(), height = image.Height();
    const std::vector<Color32>& from = image.Pixels();
    // Sums are read from the source and written to this copy, so pixels already blurred don't flow
    // into their neighbours. With a blurSize of 0 nothing is summed and the copy stays as it is.
    std::vector<Color32> to(from);
    const int lines = horizontal ? height : width, length = horizontal ? width : height;
    for (int line = 0; line < lines; ++line) {
        // From the left, or from below.
        const auto at = [&](int i) {
            return horizontal ? line * width + i : (height - 1 - i) * width + line;
        };
        for (int pixel = 0; pixel < length; ++pixel) {
            int r = 0, g = 0, b = 0, count = 0;
            const auto add = [&](Color32 c) { r += c.r, g += c.g, b += c.b, ++count; };
            // With a blurSize of 2, pixel 5 adds 5 and 6 here and 5 and 4 in the next loop, so the
            // centre counts twice among four samples.
            for (int i = pixel; i < std::min(pixel + blurSize, length); ++i) add(from[at(i)]);
            for (int i = pixel; i > std::max(pixel - blurSize, 0); --i) add(from[at(i)]);
            if (count > 0) to[at(pixel)] = Color32(r / count, g / count, b / count);
        }
    }
    return Texture::Make(width, height, std::move(to));
}

}  // namespace game
