#pragma once

#include "engine/assets/Assets.h"
#include "engine/graphics/Graphic.h"

namespace engine {

// A sprite in the world, at its own size around its own pivot: 100 pixels make a unit.
class SpriteRenderer : public Graphic {
public:
    SpriteRenderer() { SetRaycastTarget(false); }

    static constexpr float PixelsPerUnit = 100;

    const SpriteRef& GetSprite() const { return sprite_; }
    void SetSprite(SpriteRef sprite);
    void LoadSprite(std::string_view path);
    void SetFlipX(bool flip);

    // The picture's place in the object's own units.
    Rect Bounds() const;
    bool Covers(Vec2 world) const override;

protected:
    void Build(Mesh& mesh) override;

private:
    SpriteRef sprite_;
    bool flipX_ = false;
};

}  // namespace engine
