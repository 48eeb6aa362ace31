#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/render/Texture.h"

namespace engine {

// Looks straight at the world, from its object's position. Its picture covers the whole screen, or a texture.
//
//     <Camera name="Eye" view="5.68" depth="1" layers="3" background="black"/>
class Camera : public Component {
public:
    // The active camera with the lowest depth that draws on the screen.
    static Camera* Main();

    // Half the height of what it shows, in world units.
    float Size() const { return size_; }
    void SetSize(float halfHeight);
    float Aspect() const;  // width by height
    Event<float> sizeChanged;

    // Cameras draw one over another, the lowest first.
    void SetDepth(int depth) { depth_ = depth; }
    // It shows the objects whose layer has its bit here.
    uint32_t Layers() const { return layers_; }
    void SetLayers(uint32_t mask) { layers_ = mask; }
    // The colour that it paints first. With Clear (the default) it paints none, and what the cameras before
    // it have drawn stays visible.
    Color Background() const { return background_; }
    void SetBackground(Color color) { background_ = color; }

    // A camera that draws into a texture shows the canvases, too, so it mostly needs a layer of its own.
    const std::shared_ptr<Texture>& Target() const { return target_; }
    void SetTarget(std::shared_ptr<Texture> texture) { target_ = std::move(texture); }

    Vec2 PixelSize() const;  // of the picture that it makes

    // Between the screen's pixels, from the lower left (as touches come), and the world.
    Vec2 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec2 world) const;

    void OnEnable() override;
    void OnDisable() override;
    // The active cameras, in the order in which they draw.
    static const std::vector<Camera*>& All();

private:
    float size_ = 5;
    int depth_ = 0;
    uint32_t layers_ = ~0u;
    Color background_ = Color::Clear();
    std::shared_ptr<Texture> target_;
};

}  // namespace engine
