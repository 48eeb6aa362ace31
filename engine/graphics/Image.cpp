/*
 * Turns a sprite, or a plain rectangle, into the quads that show it. The setters for sprite, type,
 * proportions and fill store their value and mark the graphic as changed. The quads come later
 * from Build, which fits the rectangle, lets one of the Add functions lay out the sprite, colours
 * the vertices and last cuts away what the fill hides. The Add functions place quads in the
 * object's units with y upwards, but choose parts of the sprite in pixels from its upper left
 * corner.
 */
#include "engine/graphics/Image.h"

#include <algorithm>

#include "engine/base/Names.h"
#include "engine/objects/LayoutSize.h"
#include "engine/objects/Object.h"
#include "engine/render/Clip.h"
#include "engine/render/Sprite.h"

namespace engine {
namespace {

void AddPiece(Mesh& mesh, const Sprite& sprite, const Rect& place, const Rect& piece) {
    mesh.Add(sprite.texture, place, sprite.PartOfTexture(piece), {});
}

void AddSliced(Mesh& mesh, const Sprite& sprite, const Rect& rect) {
    const Vec2 pixels = sprite.part.Size();
    const Vec2 units{sprite.size.x / pixels.x, sprite.size.y / pixels.y};
    // Borders that don't fit beside one another shrink together.
    const float across = std::min(1.f, rect.width / std::max((sprite.left + sprite.right) * units.x, 0.001f));
    // The lower limit keeps a sprite without borders from dividing by zero. With borders of 10 and
    // 10 units in a height of 10 the factor is 0.5, so each gets 5 and the middle row vanishes.
    const float up = std::min(1.f, rect.height / std::max((sprite.bottom + sprite.top) * units.y, 0.001f));
    const float x[4] = {rect.x, rect.x + sprite.left * units.x * across,
                        rect.Right() - sprite.right * units.x * across, rect.Right()};
    const float y[4] = {rect.Top(), rect.Top() - sprite.top * units.y * up,
                        rect.y + sprite.bottom * units.y * up, rect.y};
    const float u[4] = {0, sprite.left, pixels.x - sprite.right, pixels.x};
    const float v[4] = {0, sprite.top, pixels.y - sprite.bottom, pixels.y};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect place{x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]};
            const Rect piece{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
            if (place.width > 0 && place.height > 0) AddPiece(mesh, sprite, place, piece);
        }
    }
}

void AddTiled(Mesh& mesh, const Sprite& sprite, const Rect& rect) {
    const Vec2 tile{std::max(sprite.size.x, 1.f), std::max(sprite.size.y, 1.f)};
    for (float top = rect.Top(); top > rect.y; top -= tile.y) {
        for (float left = rect.x; left < rect.Right(); left += tile.x) {
            // The last column and row are cut, not squeezed: tiles of 40 in a width of 100 end
            // with one of 20, which shows the left half of the sprite.
            const Vec2 size{std::min(tile.x, rect.Right() - left), std::min(tile.y, top - rect.y)};
            AddPiece(mesh, sprite, {left, top - size.y, size.x, size.y},
                     {0, 0, sprite.part.width * size.x / tile.x, sprite.part.height * size.y / tile.y});
        }
    }
}

void AddCover(Mesh& mesh, const Sprite& sprite, const Rect& rect) {
    // The larger scale wins, so that no gap is left. A part of 100 x 50 pixels in a square of 100
    // units gets scale 2: 50 x 50 pixels are seen, and 25 are cut off on the left and on the
    // right.
    const float scale = std::max(rect.width / sprite.part.width, rect.height / sprite.part.height);
    const Vec2 seen{rect.width / scale, rect.height / scale};
    const Vec2 cut = (sprite.part.Size() - seen) / 2;
    AddPiece(mesh, sprite, rect, {cut.x, cut.y, seen.x, seen.y});
}

// The half of the plane that a clock's hand covers first when it starts at `hand` and turns around `center`.
HalfPlane HalfTurnFrom(Vec2 center, Vec2 hand, bool clockwise) {
    // Left is meant looking from the first point to the second. With the hand up and going
    // clockwise one looks from the top down to the centre, and what is left of that is the right
    // half.
    return clockwise ? HalfPlane::LeftOf(center + hand, center) : HalfPlane::LeftOf(center, center + hand);
}

void CutFill(Mesh& mesh, const Rect& rect, Image::FillFrom from, float fill) {
    using From = Image::FillFrom;
    const Vec2 end{rect.x + rect.width * fill, rect.y + rect.height * fill};
    switch (from) {
        case From::Left:
            return ClipMesh(mesh, {{HalfPlane{{-1, 0}, -end.x}}});
        case From::Right:
            return ClipMesh(mesh, {{HalfPlane{{1, 0}, rect.Right() - rect.width * fill}}});
        case From::Bottom:
            return ClipMesh(mesh, {{HalfPlane{{0, -1}, -end.y}}});
        case From::Top:
            return ClipMesh(mesh, {{HalfPlane{{0, 1}, rect.Top() - rect.height * fill}}});
        case From::Clockwise:
        case From::CounterClockwise:
            break;
    }
    const bool clockwise = from == From::Clockwise;
    const float angle = fill * 2 * Pi;
    const Vec2 center = rect.Center(), up{0, 1},
               hand{clockwise ? std::sin(angle) : -std::sin(angle), std::cos(angle)};
    const HalfPlane first = HalfTurnFrom(center, up, clockwise);
    const HalfPlane second = HalfTurnFrom(center, -up, clockwise);
    // The half turn that ends at the hand. At 0.25 clockwise the hand points right and this is the
    // upper half; together with the right half it leaves the upper right quarter.
    const HalfPlane before = HalfTurnFrom(center, -hand, clockwise);
    if (fill <= 0.5f) return ClipMesh(mesh, {{first, before}});
    // More than half a turn isn't convex, so half-planes can't give it in one cut. The first half
    // is taken whole, the rest from a copy made before the mesh is cut.
    Mesh rest = mesh;
    ClipMesh(mesh, {{first}});
    ClipMesh(rest, {{second, before}});
    mesh.vertices.insert(mesh.vertices.end(), rest.vertices.begin(), rest.vertices.end());
    mesh.parts.insert(mesh.parts.end(), rest.parts.begin(), rest.parts.end());
}

}  // namespace

void Image::SetSprite(SpriteRef sprite) {
    plain_ = false;
    if (sprite == sprite_) return;
    sprite_ = std::move(sprite);
    Changed();
    // The preferred size is that of the sprite, so the layout depends on it.
    LayoutChanged();
}

void Image::LoadSprite(std::string_view path) { SetSprite(engine::LoadSprite(path)); }

void Image::SetNativeSize() {
    if (sprite_) GetObject().place.SetSize(sprite_->size);
}

void Image::SetType(Type type) {
    type_ = type;
    Changed();
}

void Image::SetKeepAspect(bool keep) {
    keepAspect_ = keep;
    Changed();
}

void Image::SetFill(float part) {
    // Clamped before it is compared, so that 1.2 on a full image changes nothing.
    part = Clamp01(part);
    if (part == fill_) return;
    fill_ = part;
    Changed();
}

void Image::SetFillFrom(FillFrom from) {
    fillFrom_ = from;
    Changed();
}

float Image::PreferredWidth() const { return sprite_ ? sprite_->size.x : 0; }
float Image::PreferredHeight() const { return sprite_ ? sprite_->size.y : 0; }

void Image::Build(Mesh& mesh) {
    Rect rect = GetObject().place.LocalRect();
    if (fill_ <= 0 || rect.width <= 0 || rect.height <= 0 || (!sprite_ && !plain_)) return;
    if (!sprite_) {
        mesh.Add(nullptr, rect, {}, {});
    } else {
        const Sprite& sprite = *sprite_;
        if (keepAspect_ && sprite.size.x > 0 && sprite.size.y > 0) {
            // The smaller scale fits both ways: a sprite of 50 x 50 in 200 x 100 becomes 100 x
            // 100, centred. The fill is then measured on this smaller rectangle.
            const float scale = std::min(rect.width / sprite.size.x, rect.height / sprite.size.y);
            const Vec2 size = sprite.size * scale, min = rect.Center() - size / 2;
            rect = {min.x, min.y, size.x, size.y};
        }
        const bool hasBorders = sprite.left > 0 || sprite.right > 0 || sprite.bottom > 0 || sprite.top > 0;
        if (type_ == Type::Tiled) {
            AddTiled(mesh, sprite, rect);
        } else if (type_ == Type::Cover) {
            AddCover(mesh, sprite, rect);
        } else if (hasBorders && type_ != Type::Simple) {
            AddSliced(mesh, sprite, rect);
        } else {
            AddPiece(mesh, sprite, rect, {0, 0, sprite.part.width, sprite.part.height});
        }
    }
    for (Vertex& vertex : mesh.vertices) vertex.color = GetColor();
    if (fill_ < 1) CutFill(mesh, rect, fillFrom_, fill_);
}

void Panel::Awake() {
    if (!GetSprite()) LoadSprite("ui/panel");
}

bool FromText(std::string_view text, Image::Type& type) {
    // The names stand in the order of the enum, for nothing else here ties a name to its value.
    return FromNames(text, {"auto", "simple", "sliced", "tiled", "cover"}, type);
}

bool FromText(std::string_view text, Image::FillFrom& from) {
    return FromNames(text, {"left", "right", "bottom", "top", "clockwise", "counterclockwise"}, from);
}

}  // namespace engine
