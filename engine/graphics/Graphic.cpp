/*
 * Builds a graphic's mesh when needed and finds the graphics under a point of the screen. Prepare
 * returns the kept mesh unless the graphic, its size or its settled scale has changed, or
 * changesOfAll_ has moved on since the last build. At fits the canvases first, collects a fresh
 * list and walks views and items backwards, so the frontmost hit comes first.
 */
#include "engine/graphics/Graphic.h"

#include <algorithm>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/MeshEffect.h"

namespace engine {

Graphic::Graphic() { SetDrawRole(DrawRole::Graphic); }

void Graphic::SetColor(Color color) {
    if (color == color_) return;
    color_ = color;
    Changed();
}

Material Graphic::ShownMaterial() const {
    Material shown = material_;
    if (tint_.grey && shown.look == Material::Look::Normal) shown.look = Material::Look::Grey;
    if (shown.look <= Material::Look::Additive) shown.color = shown.color * tint_.color;
    return shown;
}

bool Graphic::Covers(Vec2 world) const {
    const Place& place = GetObject().place;
    return place.LocalRect().Contains(place.WorldToLocal(world));
}

std::vector<Graphic*> Graphic::At(Vec2 screen) {
    static DrawList list;
    static std::vector<View> views;
    Canvas::FitAll();
    list.Collect();
    View::OfScreen(views);
    std::vector<Graphic*> hits;
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
        // Screen points count from below and views from above: at 1000 pixels of height, y 100
        // becomes 900.
        const Vec2 world = view->fromWorld.Inverse() * Vec2{screen.x, view->pixels.y - screen.y};
        for (auto item = list.Items().rbegin(); item != list.Items().rend(); ++item)
            if (item->touchable && view->Shows(*item) && !list.IsCutAway(item->mask, world) &&
                item->graphic->Covers(world))
                hits.push_back(item->graphic);
    }
    return hits;
}

bool Graphic::IsBuiltFor(float pixelsPerUnit) {
    if (!scaleDependent_) return true;
    const auto near = [](float a, float b) { return std::abs(a - b) <= 0.01f * b; };
    const bool fits = near(pixelsPerUnit, pixelsPerUnit_);
    // While something grows or shrinks its pixels are stretched; they are made anew when it has settled.
    const bool settled = near(pixelsPerUnit, lastPixelsPerUnit_);
    // Overwritten only after the comparison. When the scale jumps from 1 to 2, the first call
    // keeps the old mesh; the next, again at 2, finds it settled and asks for a new one.
    lastPixelsPerUnit_ = pixelsPerUnit;
    return fits || !settled;
}

const Mesh& Graphic::Prepare(Vec2 size, float pixelsPerUnit, float usual) {
    if (pixelsPerUnit_ == 0) pixelsPerUnit_ = usual;
    // Called on its own line because it also records the scale, which a short-circuited condition
    // could skip.
    const bool fits = IsBuiltFor(pixelsPerUnit);
    if (!changed_ && size == builtSize_ && fits && builtAfter_ == changesOfAll_) return mesh_;
    if (!fits) pixelsPerUnit_ = pixelsPerUnit;
    changed_ = false;
    builtAfter_ = changesOfAll_;
    builtSize_ = size;
    mesh_.Clear();
    Build(mesh_);
    if (!mesh_.vertices.empty())
        for (const auto& component : GetObject().Components())
            if (auto* effect = dynamic_cast<MeshEffect*>(component.get()); effect && effect->IsEnabled())
                effect->Modify(mesh_);
    // Taken after the effects, so that the bounds include what they have altered.
    bounds_ = mesh_.Bounds();
    return mesh_;
}

}  // namespace engine
