/*
 * Draws the items of a draw list with few calls to the renderer. Draw picks out the visible items,
 * and DrawItems goes through them in order, sending those under a shaped mask through a sheet
 * first. DrawItem places and culls a graphic, Push makes the passes that its material needs, and
 * PushPart transforms, colours and clips the quads. AddToCall gathers them in waiting calls until
 * Flush hands these over, which has to happen before the target changes. Regions of masks are
 * worked out once for each Draw and kept in pixels of the view.
 */
#include "engine/graphics/Painter.h"

#include <algorithm>

#include "engine/graphics/Canvas.h"
#include "engine/render/TextureDecoding.h"

namespace engine {
namespace {

void Bound(const Vec2* corners, Vec2& min, Vec2& max) {
    min = max = corners[0];
    for (int i = 1; i < 4; ++i) {
        min = {std::min(min.x, corners[i].x), std::min(min.y, corners[i].y)};
        max = {std::max(max.x, corners[i].x), std::max(max.y, corners[i].y)};
    }
}

// True for turns by quarters, also when scaled or mirrored. The comparison is exact: the slightest
// tilt has a mask cut by its planes instead of by its box.
bool IsUpright(const Affine& m) { return (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0); }

}  // namespace

// The target isn't set here, only set again after sheets were drawn, so it has to be the current
// one already. The list must stay unchanged until the end, as shown_ points into it.
void Painter::Draw(const DrawList& list, const View& view, const Texture* target) {
    list_ = &list;
    view_ = view;
    // Regions depend on the view and on where the masks are now, so none is kept from the last
    // Draw.
    regions_.assign(list.Masks().size(), {});
    planes_.clear();
    shown_.clear();
    for (const DrawList::Item& item : list.Items())
        if (item.alpha > 0 && item.graphic->Alpha() > 0 && view.Shows(item)) shown_.push_back(&item);
    DrawItems(0, shown_.size(), -1, target, 0);
    Flush();
}

// Draws the shown items from `begin` up to `end`. `mask` is the shaped mask whose sheet is being
// filled, or -1, and `depth` counts how many such sheets lie around this one. It calls itself
// through DrawSheets for shapes within shapes.
void Painter::DrawItems(size_t begin, size_t end, int mask, const Texture* target, size_t depth) {
    // Items that a mask's shape cuts are first drawn together into a texture of their own (a sheet), and cut
    // there. Then this group is drawn in its place as one quad.
    const size_t firstGroup = groups_.size();
    // Without the blends that sheets need no groups are made. Shaped masks then cut only at their
    // rectangles, in DrawItem.
    for (size_t i = begin; i < end && Renderer::HasAllBlends();) {
        const int shape = NextShape(shown_[i]->mask, mask);
        size_t last = i + 1;
        if (shape >= 0) {
            while (last < end && NextShape(shown_[last]->mask, mask) == shape) ++last;
            AddGroup(i, last, shape, firstGroup);
        }
        i = last;
    }
    if (groups_.size() > firstGroup) {
        DrawSheets(firstGroup, depth);
        Renderer::SetTarget(target);
    }
    size_t group = firstGroup;
    for (size_t i = begin; i < end;) {
        if (group < groups_.size() && groups_[group].begin == i) {
            PutGroup(groups_[group], depth);
            i = groups_[group++].end;
        } else {
            DrawItem(*shown_[i++]);
        }
    }
    // groups_ is a stack that the nested calls share: what lies above firstGroup belongs to this
    // call and goes with it.
    groups_.resize(firstGroup);
}

// The outermost mask with a shape between the item and `outer`, or -1. With a shaped mask 1 inside
// a shaped mask 0, an item in 1 gives 0 at first; while the sheet of 0 is drawn, `outer` is 0 and
// the answer is 1.
int Painter::NextShape(int mask, int outer) const {
    const auto& masks = list_->Masks();
    int found = -1;
    for (; mask >= 0 && mask != outer && masks[mask].hasShape; mask = masks[mask].parent)
        if (masks[mask].shape) found = mask;
    return found;
}

void Painter::AddGroup(size_t begin, size_t end, int mask, size_t firstGroup) {
    const Region& region = RegionOf(mask);
    // Rounded outwards to whole pixels and kept inside the view: from 10.3 to 20.2 becomes 10 to
    // 21. A region beyond the edge of the view would get a negative size, which becomes 0 below.
    const Vec2 min{std::max(std::floor(region.min.x), 0.f), std::max(std::floor(region.min.y), 0.f)};
    const Vec2 max{std::min(std::ceil(region.max.x), view_.pixels.x),
                   std::min(std::ceil(region.max.y), view_.pixels.y)};
    Group group{
        begin, end, mask, {min.x, min.y, std::max(max.x - min.x, 0.f), std::max(max.y - min.y, 0.f)}, 0};
    // Groups that overlap need different sheets, or the shape of one would also cut the other.
    const auto overlaps = [&](const Group& other) {
        return other.sheet == group.sheet && other.area.Overlaps(group.area);
    };
    while (std::any_of(groups_.begin() + firstGroup, groups_.end(), overlaps)) ++group.sheet;
    groups_.push_back(group);
}

void Painter::DrawSheets(size_t firstGroup, size_t depth) {
    const size_t end = groups_.size();
    // What is waiting belongs to the former target and has to reach it before the first sheet
    // takes its place.
    Flush();
    // Sheet numbers have no gaps, because AddGroup only goes on to the next when the one before is
    // taken there. So counting up meets each group once, and `left` reaches 0.
    for (size_t sheet = 0, left = end - firstGroup; left > 0; ++sheet) {
        const std::shared_ptr<Texture> picture = SheetFor(depth, sheet);
        Renderer::SetTarget(picture.get());
        Renderer::Fill(Color32(0, 0, 0, 0));
        for (size_t i = firstGroup; i < end; ++i) {
            // A copy, because DrawItems below may add groups of its own, and groups_ may then move
            // in memory.
            const Group group = groups_[i];
            if (group.sheet != sheet) continue;
            --left;
            if (group.area.width > 0 && group.area.height > 0)
                DrawItems(group.begin, group.end, group.mask, picture.get(), depth + 1);
        }
        // Cuts only once the sheet has all its contents. The calls are then flushed before the
        // next sheet becomes the target.
        for (size_t i = firstGroup; i < end; ++i)
            if (groups_[i].sheet == sheet) CutShape(*list_->Masks()[groups_[i].mask].shape);
        Flush();
    }
}

std::shared_ptr<Texture> Painter::SheetFor(size_t depth, size_t sheet) {
    if (sheets_.size() <= depth) sheets_.resize(depth + 1);
    if (sheets_[depth].size() <= sheet) sheets_[depth].resize(sheet + 1);
    auto& texture = sheets_[depth][sheet];
    const Vec2 had = texture ? texture->Size() : Vec2{};
    // Sheets are kept for later draws and only grow, each side by itself: one of 800 x 600 becomes
    // 800 x 900 for a view of 600 x 900. So a sheet can be larger than the view.
    const Vec2 size{std::max(had.x, view_.pixels.x), std::max(had.y, view_.pixels.y)};
    if (size != had) texture = Texture::MakeTarget(static_cast<int>(size.x), static_cast<int>(size.y));
    return texture;
}

void Painter::CutShape(Graphic& shape) {
    const Place& place = shape.GetObject().place;
    const Mesh& mesh = shape.Prepare(place.size_, 1, 1);
    const Vertex* quads = mesh.vertices.data();
    for (const Mesh::Part& part : mesh.parts) {
        // Only the alpha of the shape counts for the cut, so its colours are made white.
        Use(part.texture.get(), Renderer::Blend::Cut);
        PushPart(quads, part.quads, Recolor::White, Color::White(), view_.fromWorld * place.toWorld_, -1);
        quads += part.quads * 4;
    }
}

void Painter::PutGroup(const Group& group, size_t depth) {
    const Texture* sheet = sheets_[depth][group.sheet].get();
    const Rect& area = group.area;
    // Divided by the size of the sheet, not of the view, as the sheet may be larger: 256 on a
    // sheet of 1024 is 0.25. The group goes to the same pixels that it has on the sheet.
    const Vec2 unit{1 / sheet->Size().x, 1 / sheet->Size().y}, from = area.Min() * unit,
                                                               to = area.Max() * unit;
    const Vertex quad[4] = {{{area.x, area.Top()}, {}, {from.x, to.y}},
                            {area.Min(), {}, from},
                            {{area.Right(), area.y}, {}, {to.x, from.y}},
                            {area.Max(), {}, to}};
    Use(sheet, Renderer::Blend::Premultiplied);
    PushPart(quad, 1, Recolor::Keep, Color::White(), {}, -1);
}

void Painter::DrawItem(const DrawList::Item& item) {
    Graphic& graphic = *item.graphic;
    const Place& place = graphic.GetObject().place;  // DrawList has refreshed it
    Affine toPixels = view_.fromWorld * place.toWorld_;
    // How many pixels a square of one unit covers. With 0 the graphic is squeezed flat and can't
    // be seen.
    const float area = std::abs(toPixels.a * toPixels.d - toPixels.b * toPixels.c);
    if (area == 0) return;
    float scale = 1, usual = 1;
    if (graphic.scaleDependent_) {
        // One scale for both directions: 2 across and 8 up give 4.
        scale = std::sqrt(area);
        usual = item.root ? view_.fromWorld.a * item.root->GetObject().place.toWorld_.a : scale;
    }
    const Mesh& mesh = graphic.Prepare(place.size_, scale, usual);
    if (mesh.vertices.empty()) return;

    // The box around the graphic on the screen.
    const Rect& bounds = graphic.bounds_;
    const Vec2 middle = toPixels * bounds.Center(), half = bounds.Size() / 2;
    // Half the size of the upright box around a graphic that may be turned. A square with half
    // sides of 10, turned by 45 degrees, reaches about 14.1 each way.
    const Vec2 reach{std::abs(toPixels.a) * half.x + std::abs(toPixels.c) * half.y,
                     std::abs(toPixels.b) * half.x + std::abs(toPixels.d) * half.y};
    const Vec2 min = middle - reach, max = middle + reach;
    if (max.x <= 0 || max.y <= 0 || min.x >= view_.pixels.x || min.y >= view_.pixels.y) return;
    int mask = item.mask;
    if (mask >= 0) {
        const Region& region = RegionOf(mask);
        if (max.x <= region.min.x || max.y <= region.min.y || min.x >= region.max.x || min.y >= region.max.y)
            return;
        // What lies wholly inside needs no cutting. This holds only for upright regions, whose box
        // is the region itself; otherwise the box is larger than what is left.
        if (region.upright && min.x >= region.min.x && min.y >= region.min.y && max.x <= region.max.x &&
            max.y <= region.max.y)
            mask = -1;
    }
    // Graphics that were made for exactly this size stay sharp only on whole pixels of the screen.
    if (graphic.scaleDependent_ && toPixels.b == 0 && toPixels.c == 0 &&
        std::abs(scale - graphic.pixelsPerUnit_) <= 0.01f * scale)
        toPixels.tx = std::round(toPixels.tx), toPixels.ty = std::round(toPixels.ty);
    Push(mesh, graphic.ShownMaterial(), item.alpha, toPixels, mask);
}

// Makes the region of a mask, cut by those around it, when it is first asked for. References to
// regions stay valid because regions_ gets its full size in Draw, but planes_ grows here, so
// regions refer to it by index.
const Painter::Region& Painter::RegionOf(int mask) {
    Region& region = regions_[mask];
    if (region.ready) return region;
    const DrawList::MaskEntry& cut = list_->Masks()[mask];
    const Affine toPixels = view_.fromWorld * cut.object->place.ToWorld();
    Vec2 corners[4];
    cut.object->place.WorldCorners(corners);
    for (Vec2& corner : corners) corner = view_.fromWorld * corner;
    Bound(corners, region.min, region.max);
    region.upright = IsUpright(toPixels);
    // Has to come before firstPlane is taken: the parent may add planes of its own, and those of
    // one region must stand together.
    const Region* parent = cut.parent >= 0 ? &RegionOf(cut.parent) : nullptr;
    if (parent) {
        region.min = {std::max(region.min.x, parent->min.x), std::max(region.min.y, parent->min.y)};
        region.max = {std::min(region.max.x, parent->max.x), std::min(region.max.y, parent->max.y)};
    }
    const bool allUpright = region.upright && (!parent || parent->upright);
    region.firstPlane = static_cast<int>(planes_.size());
    // Upright regions inside one another are again a box, so four planes do for the whole chain. A
    // turned mask inside an upright one, or the other way round, takes the parent's four and adds
    // its own, which makes eight.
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
        // The corners of a mirrored object run the other way round. The centre lies inside, so it
        // tells which side of the edge to keep.
        if (!plane.Contains(center)) plane = HalfPlane::LeftOf(corners[(i + 1) % 4], corners[i]);
        planes_.push_back(plane);
    }
    region.planes = static_cast<int>(planes_.size()) - region.firstPlane;
    // From here on it speaks for the whole chain of masks, which is what DrawItem and the masks
    // inside this one rely on.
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
        const auto pass = [&](std::optional<Texture::Look> look, Renderer::Blend blend, Recolor recolor,
                              Color color) {
            // Plain colours and writing have their colour in the vertices, pictures in the texture.
            const bool isPicture = own && !own->IsWhite() && !own->IsTarget();
            // The vertex colour of a picture is multiplied into it, so inverting white there would
            // turn the picture black.
            if (isPicture && recolor == Recolor::Invert) recolor = Recolor::Keep;
            if (own && own->IsTarget() && blend == Renderer::Blend::Normal && Renderer::HasAllBlends())
                blend = Renderer::Blend::Premultiplied;
            Use(isPicture && look && TextureDecoding::CanDraw(*own) ? own->In(*look).get() : own, blend);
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
                // At a phase of 0.25 the picture is drawn as it is, and over it its white shape in
                // the material's colour with a quarter of that colour's alpha. At 1 the shape
                // alone is left, so the picture is skipped.
                if (material.phase < 1) pass({}, Renderer::Blend::Normal, Recolor::Keep, Color::White());
                if (material.phase > 0)
                    pass(Texture::Look::White, Renderer::Blend::Normal, Recolor::White,
                         color.WithAlpha(color.a * Clamp01(material.phase)));
                break;
            case Look::Overlay:
                pass({}, Renderer::Blend::Normal, Recolor::Keep, Color::White());
                // Lies over the first pass, so the alpha of the material's colour decides how much
                // of the picture still shows.
                pass(Texture::Look::Grey, Renderer::Blend::Normal, Recolor::Grey, color);
                break;
        }
        // Moves on only now, because both passes of a look read the same quads.
        quads += part.quads * 4;
    }
}

// Needs Use to be called first: the blend decides whether colours are premultiplied, and AddToCall
// takes texture and blend from there.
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
        // Comes last, so that the alpha of the factor is included: full red at alpha 0.5 becomes
        // 0.5, 0, 0, 0.5.
        if (premultiplied) color = {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
        return Color32(color);
    };
    pushed_.resize(static_cast<size_t>(quads) * 4);
    for (size_t i = 0; i < pushed_.size(); ++i)
        pushed_[i] = {toPixels * from[i].position, from[i].color, from[i].uv};
    if (!keeps || premultiplied)
        for (Vertex& vertex : pushed_) vertex.color = colored(vertex.color);
    if (mask >= 0) {
        // Quads that the mask's edges cross are cut; the rest stays or goes as it is.
        const Region& region = RegionOf(mask);
        // Taken after RegionOf, which may add planes and so move them in memory.
        const std::span<const HalfPlane> planes(planes_.data() + region.firstPlane, region.planes);
        cut_.clear();
        for (int i = 0; i < quads; ++i) ClipQuad(pushed_.data() + i * 4, planes, cut_);
        pushed_.swap(cut_);
    }
    // Clipping can leave nothing, and AddToCall reads the first vertex.
    if (!pushed_.empty()) AddToCall();
}

void Painter::Use(const Texture* texture, Renderer::Blend blend) {
    texture_ = texture;
    blend_ = blend;
}

// Adds the quads to the latest call with the same texture, or to a new one if a call that came after that
// overlaps them.
void Painter::AddToCall() {
    constexpr size_t LookBack = 32;
    Box box{pushed_[0].position, pushed_[0].position};
    for (const Vertex& vertex : pushed_) box.Include({vertex.position, vertex.position});
    Call* call = nullptr;
    // Goes back over at most 32 calls. With a picture, a text and a second picture from the same
    // texture, the second joins the first if it doesn't touch the text, which makes two calls
    // instead of three. If it does touch it, it gets a new call, or it would slip behind the text.
    for (size_t i = waiting_; i > 0 && waiting_ - i < LookBack; --i) {
        Call& earlier = calls_[i - 1];
        if (earlier.texture == texture_ && earlier.blend == blend_) {
            call = &earlier;
            break;
        }
        if (earlier.Meets(box)) break;
    }
    if (call) {
        call->all.Include(box);
    } else {
        // Calls from waiting_ on are used up and empty. They are taken again with the memory of
        // their vertices, and a new one is made only when none is left.
        if (calls_.size() == waiting_) calls_.emplace_back();
        call = &calls_[waiting_++];
        // Only a pointer, so the texture has to live until Flush.
        call->texture = texture_;
        call->blend = blend_;
        call->all = box;
    }
    call->vertices.insert(call->vertices.end(), pushed_.begin(), pushed_.end());
    call->boxes.push_back(box);
}

// Sends the calls in the order in which they were opened, as later ones may lie over earlier ones.
void Painter::Flush() {
    for (size_t i = 0; i < waiting_; ++i) {
        Call& call = calls_[i];
        Renderer::Draw(call.texture, call.blend, call.vertices.data(),
                       static_cast<int>(call.vertices.size() / 4));
        call.vertices.clear();
        call.boxes.clear();
    }
    waiting_ = 0;
}

}  // namespace engine
