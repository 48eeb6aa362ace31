/*
 * Draws the visible items of a list, in their order, as quads in pixels. Quads gather in one
 * buffer as long as texture and blend stay the same; Flush sends them off, and has to run before
 * the target changes. Rectangular masks clip the quads against half planes, while masks with a
 * shape draw their content into a picture of its own first, nested by depth. Regions and planes of
 * the masks are worked out on first use and hold for one Draw.
 */
#include "engine/Painter.h"

#include <algorithm>

#include "engine/Canvas.h"

namespace engine {
namespace {

void Bound(const Vec2* corners, Vec2& min, Vec2& max) {
    min = max = corners[0];
    for (int i = 1; i < 4; ++i) {
        min = {std::min(min.x, corners[i].x), std::min(min.y, corners[i].y)};
        max = {std::max(max.x, corners[i].x), std::max(max.y, corners[i].y)};
    }
}

// No turn, or a quarter turn, where a and d are 0: the rectangle then fills its bounding box
// exactly. The comparison is exact, so the slightest tilt takes the general way through the
// planes.
bool IsUpright(const Affine& m) { return (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0); }

}  // namespace

void Painter::Draw(const DrawList& list, const View& view, const Texture* target) {
    list_ = &list;
    view_ = view;
    target_ = target;
    // Regions hold indices into planes_, so both have to be emptied together.
    regions_.assign(list.Masks().size(), {});
    planes_.clear();
    shown_.clear();
    for (const DrawList::Item& item : list.Items())
        if (item.alpha > 0 && item.graphic->Alpha() > 0 && view.Shows(item)) shown_.push_back(&item);
    DrawItems(0, shown_.size(), -1, 0);
    Flush();
}

// Draws a run of shown items. The shape that is already being drawn into is `mask`, or -1 outside
// of all; neighbours under the same next shape share one picture.
void Painter::DrawItems(size_t begin, size_t end, int mask, int depth) {
    for (size_t i = begin; i < end;) {
        const int shape = NextShape(shown_[i]->mask, mask);
        if (shape < 0) {
            DrawItem(*shown_[i++]);
            continue;
        }
        size_t last = i + 1;
        while (last < end && NextShape(shown_[last]->mask, mask) == shape) ++last;
        DrawInShape(i, last, shape, depth);
        i = last;
    }
}

// Walks outwards and keeps the last shape it meets, the outermost one inside `outer`. With shapes
// on 5 and on its ancestor 1, an item in 5 gets 1 at first, and 5 once 1 is the outer one. The
// walk stops where hasShape is false, so a mask below a shape needs it set as well.
int Painter::NextShape(int mask, int outer) const {
    const auto& masks = list_->Masks();
    int found = -1;
    for (; mask >= 0 && mask != outer && masks[mask].hasShape; mask = masks[mask].parent)
        if (masks[mask].shape) found = mask;
    return found;
}

void Painter::DrawInShape(size_t begin, size_t end, int mask, int depth) {
    // Without all blends the rectangle has to do.
    if (!Renderer::HasAllBlends()) {
        for (size_t i = begin; i < end; ++i) DrawItem(*shown_[i]);
        return;
    }
    const Region region = RegionOf(mask);
    // Rounded outwards to whole pixels and kept within the view: 10.3 to 20.6 becomes 10 to 21.
    const Vec2 min{std::max(std::floor(region.min.x), 0.f), std::max(std::floor(region.min.y), 0.f)};
    const Vec2 max{std::min(std::ceil(region.max.x), view_.pixels.x),
                   std::min(std::ceil(region.max.y), view_.pixels.y)};
    if (min.x >= max.x || min.y >= max.y) return;
    // Quads that still wait belong to the target used so far.
    Flush();

    // What lies below the mask goes onto a clear picture; the shape is cut out of that.
    if (depth == static_cast<int>(scratch_.size())) scratch_.emplace_back();
    // One picture for each depth, kept for later draws. Depth grows by one at a time, so one new
    // entry is enough.
    auto& scratch = scratch_[depth];
    if (!scratch || scratch->Size().x < view_.pixels.x || scratch->Size().y < view_.pixels.y)
        scratch = Texture::MakeTarget(static_cast<int>(view_.pixels.x), static_cast<int>(view_.pixels.y));
    // Holds the picture during the nested drawing, in which scratch_ can grow.
    const std::shared_ptr<Texture> picture = scratch;
    const Rect area{min.x, min.y, max.x - min.x, max.y - min.y};
    Renderer::SetTarget(picture.get());
    // Clearing the area is enough, as nothing outside it is copied back.
    Renderer::Fill(Color32(0, 0, 0, 0), &area);
    DrawItems(begin, end, mask, depth + 1);
    Flush();

    Graphic& shape = *list_->Masks()[mask].shape;
    const Affine toPixels = view_.fromWorld * shape.GetObject().place.ToWorld();
    const Mesh& mesh = shape.Prepare(shape.GetObject().place.Size(), 1, 1);
    const Vertex* quads = mesh.vertices.data();
    for (const Mesh::Part& part : mesh.parts) {
        Use(part.texture.get(), Renderer::Blend::Cut);
        // White leaves just the shape's alpha to count, and -1 keeps the shape itself unclipped.
        PushPart(quads, part.quads, Recolor::White, Color::White(), toPixels, -1);
        quads += part.quads * 4;
    }
    // The shape has to reach the picture before the target changes back.
    Flush();

    Renderer::SetTarget(depth > 0 ? scratch_[depth - 1].get() : target_);
    // The picture can be larger than the view, so its own size counts: pixel 100 of 400 is at
    // 0.25.
    const Vec2 size = picture->Size();
    const Vec2 uv0 = {min.x / size.x, min.y / size.y}, uv1 = {max.x / size.x, max.y / size.y};
    const Vertex quad[4] = {{{min.x, max.y}, {}, {uv0.x, uv1.y}},
                            {min, {}, uv0},
                            {{max.x, min.y}, {}, {uv1.x, uv0.y}},
                            {max, {}, uv1}};
    // Drawing onto a clear picture has multiplied the colours by their alpha already; a normal
    // blend would darken soft edges by doing so again.
    Renderer::Draw(picture.get(), Renderer::Blend::Premultiplied, quad, 1);
}

void Painter::DrawItem(const DrawList::Item& item) {
    Graphic& graphic = *item.graphic;
    const Place& place = graphic.GetObject().place;  // refreshed with the list
    Affine toPixels = view_.fromWorld * place.toWorld_;
    // The root of the area's growth, whatever the turn: twice as wide and eight times as high
    // gives 4. At 0 the item is flat and can't be seen.
    const float scale = std::sqrt(std::abs(toPixels.a * toPixels.d - toPixels.b * toPixels.c));
    if (scale == 0) return;
    const float usual = item.root ? view_.fromWorld.a * item.root->GetObject().place.toWorld_.a : scale;
    const Mesh& mesh = graphic.Prepare(place.size_, scale, usual);
    if (mesh.vertices.empty()) return;

    const Rect& bounds = graphic.bounds_;
    const Vec2 corners[4] = {toPixels * bounds.Min(), toPixels * Vec2{bounds.x, bounds.Top()},
                             toPixels * bounds.Max(), toPixels * Vec2{bounds.Right(), bounds.y}};
    Vec2 min, max;
    Bound(corners, min, max);
    // The box around the turned corners is never smaller than the mesh's bounds, so what is
    // skipped here lies outside for certain.
    if (max.x <= 0 || max.y <= 0 || min.x >= view_.pixels.x || min.y >= view_.pixels.y) return;
    int mask = item.mask;
    if (mask >= 0) {
        const Region& region = RegionOf(mask);
        if (max.x <= region.min.x || max.y <= region.min.y || min.x >= region.max.x || min.y >= region.max.y)
            return;
        // What lies wholly inside needs no clipping. This holds for upright regions alone; a
        // turned one doesn't fill its box.
        if (region.upright && min.x >= region.min.x && min.y >= region.min.y && max.x <= region.max.x &&
            max.y <= region.max.y)
            mask = -1;
    }
    // Pixels that were made to measure go onto whole pixels of the screen.
    if (graphic.madeToMeasure_ && toPixels.b == 0 && toPixels.c == 0 &&
        std::abs(scale - graphic.pixelsPerUnit_) <= 0.01f * scale)
        toPixels.tx = std::round(toPixels.tx), toPixels.ty = std::round(toPixels.ty);
    Push(mesh, graphic.ShownMaterial(), item.alpha, toPixels, mask);
}

// Works out a mask's region once, its parents first. The reference stays good through the
// recursion because Draw gives regions_ its full size beforehand.
const Painter::Region& Painter::RegionOf(int mask) {
    Region& region = regions_[mask];
    if (region.ready) return region;
    const DrawList::Cut& cut = list_->Masks()[mask];
    const Affine toPixels = view_.fromWorld * cut.object->place.ToWorld();
    Vec2 corners[4];
    cut.object->place.WorldCorners(corners);
    for (Vec2& corner : corners) corner = view_.fromWorld * corner;
    Bound(corners, region.min, region.max);
    region.upright = IsUpright(toPixels);
    const Region* parent = cut.parent >= 0 ? &RegionOf(cut.parent) : nullptr;
    if (parent) {
        region.min = {std::max(region.min.x, parent->min.x), std::max(region.min.y, parent->min.y)};
        region.max = {std::min(region.max.x, parent->max.x), std::min(region.max.y, parent->max.y)};
    }
    const bool allUpright = region.upright && (!parent || parent->upright);
    // Taken after the parent's turn, which may have added planes of its own; from here on this
    // region's planes lie side by side.
    region.firstPlane = static_cast<int>(planes_.size());
    // Upright rectangles meet in another rectangle, so four planes stand for the whole chain.
    // Otherwise the parent's planes come along: a turned mask in an upright one has eight.
    if (allUpright) {
        corners[0] = region.min, corners[1] = {region.max.x, region.min.y};
        corners[2] = region.max, corners[3] = {region.min.x, region.max.y};
    } else if (parent) {
        for (int i = 0; i < parent->planes; ++i)
            planes_.push_back(HalfPlane(planes_[parent->firstPlane + i]));
    }
    const Vec2 center = (corners[0] + corners[2]) / 2;
    for (int i = 0; i < 4; ++i) {
        HalfPlane plane = HalfPlane::LeftOf(corners[i], corners[(i + 1) % 4]);
        // Mirrored objects have their corners the other way round, so the centre decides which
        // side is inside.
        if (!plane.Contains(center)) plane = HalfPlane::LeftOf(corners[(i + 1) % 4], corners[i]);
        planes_.push_back(plane);
    }
    region.planes = static_cast<int>(planes_.size()) - region.firstPlane;
    // From now on it speaks for the parents too, as DrawItem and the regions of inner masks
    // expect.
    region.upright = allUpright;
    region.ready = true;
    return region;
}

void Painter::Push(const Mesh& mesh, const Material& material, float alpha, const Affine& toPixels,
                   int mask) {
    using Look = Material::Look;
    const Vertex* quads = mesh.vertices.data();
    for (const Mesh::Part& part : mesh.parts) {
        const Texture* own = part.texture.get();
        // Queues the part once. Looks that lay one picture over another call it twice, the lower
        // one first.
        const auto pass = [&](std::optional<Texture::Look> look, Renderer::Blend blend, Recolor recolor,
                              Color color) {
            // Plain colours and writing have their colour in the vertices, pictures in the texture.
            const bool isPicture = own && !own->IsWhite() && !own->IsTarget();
            // The inverted texture has done the work already; inverting the vertices as well would
            // spoil the tint.
            if (isPicture && recolor == Recolor::Invert) recolor = Recolor::Keep;
            // What was drawn into a target comes out multiplied by its alpha.
            if (own && own->IsTarget() && blend == Renderer::Blend::Normal)
                blend = Renderer::Blend::Premultiplied;
            Use(isPicture && look ? own->In(*look).get() : own, blend);
            PushPart(quads, part.quads, recolor, {color.r, color.g, color.b, color.a * alpha}, toPixels,
                     mask);
        };
        const Color color = material.color;
        switch (material.look) {
            case Look::Normal:
                pass({}, Renderer::Blend::Normal, Recolor::Keep, color);
                break;
            case Look::Grey:
                pass(Texture::Look::Grey, Renderer::Blend::Normal, Recolor::Grey, color);
                break;
            case Look::Inverted:
                pass(Texture::Look::Inverted, Renderer::Blend::Normal, Recolor::Invert, color);
                break;
            case Look::Additive:
                pass({}, Renderer::Blend::Add, Recolor::Keep, color);
                break;
            case Look::Silhouette:
                // The silhouette fades in over the picture: at phase 0.25 it has a quarter of its
                // colour's alpha. From 1 on the picture below is left out.
                if (material.phase < 1) pass({}, Renderer::Blend::Normal, Recolor::Keep, Color::White());
                if (material.phase > 0)
                    pass(Texture::Look::White, Renderer::Blend::Normal, Recolor::White,
                         color.WithAlpha(color.a * Clamp01(material.phase)));
                break;
            case Look::Overlay:
                pass({}, Renderer::Blend::Normal, Recolor::Keep, Color::White());
                // A grey copy in the material's colour lies over the untouched picture, and the
                // colour's alpha tells how strongly.
                pass(Texture::Look::Grey, Renderer::Blend::Normal, Recolor::Grey, color);
                break;
        }
        quads += part.quads * 4;
    }
}

// Adds quads to the buffer, moved, recoloured and clipped. Use has to come first, because blend_
// decides about the colours here.
void Painter::PushPart(const Vertex* from, int quads, Recolor recolor, Color factor, const Affine& toPixels,
                       int mask) {
    const bool keeps = recolor == Recolor::Keep && factor == Color::White();
    const bool premultiplied = blend_ == Renderer::Blend::Premultiplied;
    const auto colored = [&](Color32 own) {
        Color color = own;
        if (recolor == Recolor::Grey)
            color.r = color.g = color.b = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
        if (recolor == Recolor::Invert) color = {1 - color.r, 1 - color.g, 1 - color.b, color.a};
        if (recolor == Recolor::White) color = {1, 1, 1, color.a};
        color = color * factor;
        // Last, so that the factor's alpha counts too: white at 0.5 becomes 0.5 in every channel.
        if (premultiplied) color = {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
        return Color32(color);
    };
    const size_t first = used_, count = static_cast<size_t>(quads) * 4;
    // Room for twice as much makes growing rare. It may move the buffer, so `to` is taken
    // afterwards.
    if (vertices_.size() < first + count) vertices_.resize((first + count) * 2);
    Vertex* to = vertices_.data() + first;
    used_ += count;
    for (int i = 0; i < quads * 4; ++i) to[i] = {toPixels * from[i].position, from[i].color, from[i].uv};
    if (!keeps || premultiplied)
        for (int i = 0; i < quads * 4; ++i) to[i].color = colored(to[i].color);
    if (mask < 0) return;

    // Quads that the mask's edges cross are cut; the rest stays or goes as it is.
    const Region& region = RegionOf(mask);
    // RegionOf can add to planes_, so it has to run before the span is taken.
    const std::span<const HalfPlane> planes(planes_.data() + region.firstPlane, region.planes);
    cut_.clear();
    // A quad may leave several pieces or none, so they are collected apart and then replace the
    // uncut quads from `first` on.
    for (int i = 0; i < quads; ++i) ClipQuad(to + i * 4, planes, cut_);
    if (vertices_.size() < first + cut_.size()) vertices_.resize((first + cut_.size()) * 2);
    std::copy(cut_.begin(), cut_.end(), vertices_.begin() + first);
    used_ = first + cut_.size();
}

void Painter::Use(const Texture* texture, Renderer::Blend blend) {
    if (texture == texture_ && blend == blend_) return;
    // Waiting quads need the old texture and blend, so they go out before the new ones are set.
    Flush();
    texture_ = texture;
    blend_ = blend;
}

void Painter::Flush() {
    Renderer::Draw(texture_, blend_, vertices_.data(), static_cast<int>(used_ / 4));
    // The buffer keeps its memory; just the count starts again.
    used_ = 0;
}

}  // namespace engine
