/*
 * Keeps one shared list of the enabled cameras and converts points between screen pixels and the
 * world. Enabling appends a camera and disabling removes it; All sorts the list by depth on
 * request, so a depth may change at any time without notice. Main takes the first in that order
 * without a texture.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "engine/system/System.h"

namespace engine {
namespace {

std::vector<Camera*>& Active() {
    static std::vector<Camera*> cameras;
    return cameras;
}

}  // namespace

Camera* Camera::Main() {
    for (Camera* camera : All())
        if (!camera->target_) return camera;
    return nullptr;
}

const std::vector<Camera*>& Camera::All() {
    std::vector<Camera*>& cameras = Active();
    // Checked first, since stable_sort allocates memory.
    if (!std::ranges::is_sorted(cameras, {}, &Camera::depth_))
        std::ranges::stable_sort(cameras, {}, &Camera::depth_);
    return cameras;
}

void Camera::OnEnable() { Active().push_back(this); }
void Camera::OnDisable() { std::erase(Active(), this); }

void Camera::SetSize(float halfHeight) {
    if (halfHeight == size_) return;
    size_ = halfHeight;
    sizeChanged(size_);
}

Vec2 Camera::PixelSize() const { return target_ ? target_->Size() : System::ScreenSize(); }

float Camera::Aspect() const {
    const Vec2 pixels = PixelSize();
    return pixels.x / pixels.y;
}

Vec2 Camera::ScreenToWorld(Vec2 screen) const {
    const Vec2 pixels = PixelSize();
    // The middle pixel falls on the object's position. With size_ 5 and 1000 pixels of height, one
    // pixel is 2 * 5 / 1000 = 0.01 units, in both directions.
    return GetObject().place.WorldPosition() + (screen - pixels / 2) * (2 * size_ / pixels.y);
}

Vec2 Camera::WorldToScreen(Vec2 world) const {
    const Vec2 pixels = PixelSize();
    return (world - GetObject().place.WorldPosition()) * (pixels.y / (2 * size_)) + pixels / 2;
}

}  // namespace engine
