#pragma once

#include <string_view>

#include "engine/assets/Assets.h"
#include "engine/graphics/Graphic.h"

namespace engine {

// A sprite that fills its object's rectangle. One that never had a sprite is a plain rectangle in its colour;
// one whose sprite was taken away shows nothing.
//
//     <Image sprite="ui/button" size="240 80"/>
//     <Image sprite="AtlasUI/common/icon_gem" keepAspect="true" material="grey" fill="0.5"
//     fillFrom="clockwise"/>
class Image : public Graphic {
public:
    enum class Type {
        Auto,    // sliced when the sprite has borders, else stretched
        Simple,  // stretched
        Sliced,  // corners keep their size, edges and middle stretch
        Tiled,   // repeated
        Cover,   // keeps its proportions and leaves no gap; what is too much is cut off on both sides
    };
    // In which direction the fill grows.
    enum class FillFrom { Left, Right, Bottom, Top, Clockwise, CounterClockwise };

    const SpriteRef& GetSprite() const { return sprite_; }
    void SetSprite(SpriteRef sprite);
    // By path: a picture, or "Atlas/name". A missing one is reported once and shown as a default.
    void LoadSprite(std::string_view path);
    // Takes the sprite's own size.
    void SetNativeSize();

    void SetType(Type type);
    // Keeps the sprite's proportions inside the rectangle.
    void SetKeepAspect(bool keep);
    // How much of it is shown, from 0 to 1. Clockwise fills begin at the top.
    float Fill() const { return fill_; }
    void SetFill(float part);
    void SetFillFrom(FillFrom from);

    bool HasShape() const override { return sprite_ != nullptr; }
    float PreferredWidth() const override;
    float PreferredHeight() const override;

protected:
    void Build(Mesh& mesh) override;

private:
    SpriteRef sprite_;
    Type type_ = Type::Auto;
    FillFrom fillFrom_ = FillFrom::Left;
    float fill_ = 1;
    bool keepAspect_ = false, plain_ = true;
};

// The framed ground of a window, unless it is given another sprite.
class Panel : public Image {
public:
    void Awake() override;
};

// "auto", "simple", "sliced", "tiled" or "cover"; "left", "right", "bottom", "top", "clockwise" or
// "counterclockwise".
bool FromText(std::string_view text, Image::Type& type);
bool FromText(std::string_view text, Image::FillFrom& from);

}  // namespace engine
