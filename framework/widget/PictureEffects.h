#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/graphics/MeshEffect.h"
#include "engine/objects/Fields.h"
#include "engine/render/Texture.h"

// Effects on single pictures and texts.
//
//     <Text text="1250" component="GradientColor" Dir="vertical" BeginColor="#ff8a00" EndColor="white"/>
namespace game {

enum class GradientDirection : int32_t { Horizontal = 0, Vertical = 1 };
bool FromText(std::string_view text, GradientDirection& value);  // "horizontal", "vertical"

// From one colour at the left or lower edge to another at the opposite one, each multiplied into the
// element's own. How translucent that is stays as it was.
class GradientColor : public engine::MeshEffect {
public:
    using Direction = GradientDirection;

    GradientColor() : GradientColor({1, 0, 0, 1}, {0, 1, 0, 1}) {}
    void SetColors(engine::Color begin, engine::Color end);
    void Modify(engine::Mesh& mesh) override;

protected:
    GradientColor(engine::Color begin, engine::Color end)
        : BeginColor(this, "BeginColor", begin), EndColor(this, "EndColor", end) {}
    virtual float Alpha(float own, float /*gradient*/) const { return own; }

private:
    engine::Setting<engine::Color> BeginColor, EndColor;
    engine::Setting<Direction> Dir{this, "Dir", Direction::Horizontal};
};

// The same, and as translucent as the two colours say.
class GradientAlpha : public GradientColor {
public:
    GradientAlpha() : GradientColor(engine::Color::White(), engine::Color::White()) {}

protected:
    float Alpha(float, float gradient) const override { return gradient; }
};

// An outline of copies in one colour, which may be wider than high, and moved like a shadow.
class OutlineEx : public engine::MeshEffect {
public:
    void Modify(engine::Mesh& mesh) override;

private:
    engine::Setting<engine::Color> EffectColor{this, "EffectColor"};
    engine::Setting<engine::Vec2> EffectDistance{this, "EffectDistance", {1, 1}};
    engine::Setting<engine::Vec2> EffectOffset{this, "EffectOffset"};
    engine::Setting<int> EffectNumber{this, "EffectNumber", 4};
    engine::Setting<bool> UseGraphicAlpha{this, "UseGraphicAlpha", true};
};

// A quick blur for backdrops: each pixel becomes the mean of those around it. The result is opaque.
struct Blurr {
    // Across and then down, as many times as `iterations` says.
    static std::shared_ptr<const engine::Texture> FastBlur(std::shared_ptr<const engine::Texture> image,
                                                           int radius = 2, int iterations = 2);
    static std::shared_ptr<engine::Texture> BlurImage(const engine::Texture& image, int blurSize,
                                                      bool horizontal);
};

}  // namespace game
