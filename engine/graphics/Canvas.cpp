/*
 * Fits outermost canvases to their view and converts points between screen and world. Enabled
 * canvases stand in one shared list, which FitAll walks to follow changes of window or camera.
 * Questions about the camera go up to the outermost canvas, so nested canvases give its answer.
 * The group functions climb the same chain of parents and combine what the enabled groups say.
 */
#include "engine/graphics/Canvas.h"

#include <algorithm>

#include "engine/system/System.h"

namespace engine {
namespace {

std::vector<Ref<Canvas>>& Shown() {
    static std::vector<Ref<Canvas>> canvases;
    return canvases;
}

}  // namespace

Canvas::Canvas() { SetDrawRole(DrawRole::Canvas); }

Canvas* Canvas::Of(const Object& object) { return object.GetAbove<Canvas>(); }

Canvas* Canvas::RootOf(const Object& object) {
    Canvas* root = nullptr;
    // The walk doesn't stop at the first canvas: each one found higher up replaces the last. Null
    // means that there is none.
    for (const Object* above = &object; above; above = above->Parent())
        if (auto* canvas = above->Get<Canvas>()) root = canvas;
    return root;
}

bool Canvas::IsRoot() const { return RootOf(GetObject()) == this; }

Camera* Canvas::GetCamera() const {
    const Canvas* root = RootOf(GetObject());
    return root->camera_ || !root->inWorld_ ? root->camera_.Get() : Camera::Main();
}

Vec2 Canvas::PixelSize() const {
    const Camera* camera = GetCamera();
    return camera ? camera->PixelSize() : System::ScreenSize();
}

float Canvas::PixelsPerUnit(Vec2 pixels) {
    // The smaller ratio wins, so the whole reference fits. On 1280 x 3408 pixels it is min(2, 3) =
    // 2, and Fit makes the canvas 640 x 1704 units.
    return std::min(pixels.x / ReferenceSize.x, pixels.y / ReferenceSize.y);
}

void Canvas::Fit() {
    if (inWorld_ || !IsRoot()) return;
    const Vec2 pixels = PixelSize();
    const Vec2 size = pixels / PixelsPerUnit();
    Place& place = GetObject().place;
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetPivot({0.5f, 0.5f});
    place.SetSizeDelta(size);
    if (const Camera* camera = camera_.Get()) {
        place.SetWorldPosition(camera->GetObject().place.WorldPosition());
        // The canvas height then spans the camera's full view: with a camera size of 5.68 and 1136
        // units, the scale is 11.36 / 1136 = 0.01.
        place.SetScale(2 * camera->Size() / size.y);
    } else {
        place.SetWorldPosition({});
        place.SetScale(1);
    }
}

Vec2 Canvas::ScreenToWorld(Vec2 screen) const {
    if (const Camera* camera = GetCamera()) return camera->ScreenToWorld(screen);
    return (screen - PixelSize() / 2) / PixelsPerUnit();
}

Vec2 Canvas::WorldToScreen(Vec2 world) const {
    if (const Camera* camera = GetCamera()) return camera->WorldToScreen(world);
    return world * PixelsPerUnit() + PixelSize() / 2;
}

void Canvas::OnEnable() {
    Fit();
    Shown().push_back(this);
}

void Canvas::OnDisable() {
    // References that have become empty go out on the same occasion; until then FitAll skips them.
    std::erase_if(Shown(), [&](const Ref<Canvas>& canvas) { return !canvas || canvas == this; });
}

void Canvas::FitAll() {
    for (const Ref<Canvas>& canvas : Shown())
        if (canvas) canvas->Fit();
}

CanvasGroup::CanvasGroup() { SetDrawRole(DrawRole::Group); }

bool CanvasGroup::IsInteractable(const Object& object) {
    for (const Object* above = &object; above; above = above->Parent())
        if (auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable_)
            return false;
    return true;
}

float CanvasGroup::AlphaOf(const Object& object) {
    float alpha = 1;
    // Alphas multiply, so a group at 0.5 inside another at 0.5 gives 0.25. Disabled groups count
    // as absent.
    for (const Object* above = &object; above; above = above->Parent())
        if (auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->alpha_;
    return alpha;
}

}  // namespace engine
