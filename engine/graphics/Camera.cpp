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
    const auto lower = [](const Camera* a, const Camera* b) { return a->depth_ < b->depth_; };
    for (auto at = cameras.begin(); at != cameras.end(); ++at)
        std::rotate(std::upper_bound(cameras.begin(), at, *at, lower), at, at + 1);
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
    return GetObject().place.WorldPosition() + (screen - pixels / 2) * (2 * size_ / pixels.y);
}

Vec2 Camera::WorldToScreen(Vec2 world) const {
    const Vec2 pixels = PixelSize();
    return (world - GetObject().place.WorldPosition()) * (pixels.y / (2 * size_)) + pixels / 2;
}

}  // namespace engine
