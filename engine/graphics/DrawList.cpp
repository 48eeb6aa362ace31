/*
 * Flattens the object trees into a sorted list of graphics and a table of masks, and decides which
 * view shows which item. Collect walks each tree from its root, handing down a context with
 * canvas, sorting, alpha, mask and touchability, and then sorts the items. Masks refer to their
 * parents by index, so their table keeps the order of the walk. The list holds plain pointers into
 * the tree, so it must be collected again once objects have gone.
 */
#include "engine/graphics/DrawList.h"

#include <algorithm>
#include <tuple>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Mask.h"
#include "engine/objects/Tree.h"
#include "engine/system/System.h"

namespace engine {

void DrawList::Collect() {
    items_.clear();
    masks_.clear();
    for (const auto& scene : Tree::AllScenes()) Visit(*scene->root, {});
    Visit(*Tree::Survivors().root, {});
    const auto behind = [](const Item& a, const Item& b) {
        // Within one sorting the larger z comes first: 3 is drawn before 1. The number, different
        // for each item, settles ties in tree order, which std::sort alone wouldn't keep.
        return std::tie(a.sorting, b.z, a.number) < std::tie(b.sorting, a.z, b.number);
    };
    if (!std::is_sorted(items_.begin(), items_.end(), behind))
        std::sort(items_.begin(), items_.end(), behind);
}

void DrawList::Context::Enter(const CanvasGroup& group) {
    alpha *= group.Alpha();
    touchable = touchable && group.BlocksTouches();
}

void DrawList::Context::Enter(const Canvas& canvas) {
    touchable = touchable && canvas.IsTouchable();
    if (!root || canvas.GetSorting()) {
        sorting = canvas.GetSorting().value_or(Sorting());
        z = canvas.GetObject().place.WorldZ();
    }
    if (!canvas.IsMasked()) mask = -1;
    // Set last, since a null root tells the test above that this canvas is the outermost. Set
    // earlier, a canvas without a sorting would miss its own z.
    if (!root) root = &canvas;
}

// The context is passed by value, so what an object changes reaches its children but not its
// siblings.
void DrawList::Visit(const Object& object, Context context) {
    object.place.RefreshBelowParent();
    const Mask* mask = nullptr;
    bool isDrawn = false;
    for (const auto& component : object.Components()) {
        switch (component->drawRole_) {
            case Component::DrawRole::Nothing:
                break;
            case Component::DrawRole::Graphic:
                isDrawn = true;
                break;
            case Component::DrawRole::Group:
                if (component->IsEnabled()) context.Enter(static_cast<const CanvasGroup&>(*component));
                break;
            case Component::DrawRole::Canvas:
                // A disabled canvas hides its object's graphics and everything below it.
                if (!component->IsEnabled()) return;
                context.Enter(static_cast<const Canvas&>(*component));
                break;
            case Component::DrawRole::Mask:
                if (component->IsEnabled()) mask = static_cast<const Mask*>(component.get());
                break;
        }
    }
    // Comes after the loop, so that the order of components doesn't matter, and before the mask is
    // added, so that a mask never cuts its own object's graphics.
    Graphic* const shape = isDrawn ? AddGraphics(object, context, mask) : nullptr;
    if (mask) {
        const bool hasShape = shape || (context.mask >= 0 && masks_[context.mask].hasShape);
        masks_.push_back({&object, shape, context.mask, hasShape});
        context.mask = static_cast<int>(masks_.size()) - 1;
    }
    for (int i = 0; i < object.ChildCount(); ++i)
        if (object.Child(i).IsActiveSelf()) Visit(object.Child(i), context);
}

Graphic* DrawList::AddGraphics(const Object& object, const Context& context, const Mask* mask) {
    Graphic* shape = nullptr;
    for (const auto& component : object.Components()) {
        if (component->drawRole_ != Component::DrawRole::Graphic || !component->IsEnabled()) continue;
        auto& graphic = static_cast<Graphic&>(*component);
        // The shape is noted before hidden graphics are skipped, so a mask that doesn't show
        // itself still has one. Of several shapes the last counts.
        if (mask && !mask->IsRectangle() && graphic.HasShape()) shape = &graphic;
        if (mask && !mask->ShowsItself()) continue;
        Sorting sorting = context.sorting;
        float z = context.z;
        if (!context.root || graphic.GetSorting()) {
            sorting = graphic.GetSorting().value_or(Sorting());
            z = object.place.WorldZ();
        }
        items_.push_back({&graphic, context.root, sorting, z, static_cast<int>(items_.size()), context.alpha,
                          context.mask, context.touchable && graphic.IsRaycastTarget()});
    }
    return shape;
}

bool DrawList::IsCutAway(int mask, Vec2 world) const {
    // A point must lie inside the rectangles of all masks around it; -1 ends the chain, and
    // without a mask nothing is cut.
    for (; mask >= 0; mask = masks_[mask].parent) {
        const Place& place = masks_[mask].object->place;
        if (!place.LocalRect().Contains(place.WorldToLocal(world))) return true;
    }
    return false;
}

View View::Of(const Camera* camera) {
    View view{camera, camera ? camera->PixelSize() : System::ScreenSize(), {}};
    const float scale = camera ? view.pixels.y / (2 * camera->Size()) : Canvas::PixelsPerUnit(view.pixels);
    const Vec2 center = camera ? camera->GetObject().place.WorldPosition() : Vec2();
    // The y axis turns over. With a camera at the origin, size 5 and 1000 pixels of height, the
    // scale is 100, and world y 5 lands on row 500 - 500 = 0.
    view.fromWorld = {
        scale, 0, 0, -scale, view.pixels.x / 2 - center.x * scale, view.pixels.y / 2 + center.y * scale};
    return view;
}

bool View::Shows(const DrawList::Item& item) const {
    const bool inWorld = !item.root || item.root->IsInWorld();
    // Testing inWorld first keeps a null root from being followed, here and in the last line.
    if (!camera) return !inWorld && !item.root->OwnCamera();
    if (!(camera->Layers() >> (item.graphic->GetObject().Layer() & 31) & 1)) return false;
    return inWorld || camera->Target() || item.root->OwnCamera() == camera;
}

void View::OfScreen(std::vector<View>& views) {
    views.clear();
    for (const Camera* camera : Camera::All())
        if (!camera->Target()) views.push_back(Of(camera));
    views.push_back(Of(nullptr));
}

}  // namespace engine
