#pragma once

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/LayoutSize.h"

// Small components that keep layouts right on screens of other shapes and with changing content.
namespace game {

// Keeps a panel as narrow as the reference layout on wider screens.
class PanelStretchAdjust : public engine::Component {
public:
    void Awake() override;

private:
    engine::Setting<bool> _isEnabled{this, "_isEnabled", true};
};

// Keeps its object out of notches and rounded corners. The object's parent has to fill the whole screen.
class SafeArea : public engine::Component {
public:
    void Awake() override;
};

// Covers the whole screen from within something smaller, which may move: for backgrounds, and for areas that
// take the taps beside a page.
class WholeScreen : public engine::Component {
public:
    void OnEnable() override { Cover(); }
    void LateUpdate() override { Cover(); }

private:
    void Cover();
};

// Lets a text grow with what it says, up to a width.
class LayoutMaxWidth_TextOnly : public engine::Component, public engine::LayoutSize {
public:
    float GetPreferredWidth(std::string_view text) const;
    float PreferredSize(int axis) const override;
    int LayoutPriority() const override { return 1; }  // overrides the text's own size

private:
    engine::Setting<int> maxWidth{this, "maxWidth"};
};

// Lets a scroll view be as high as what it shows, up to a height.
class LayoutMaxHeight : public engine::Component, public engine::LayoutSize {
public:
    float PreferredSize(int axis) const override;

private:
    engine::Setting<float> maxHeight{this, "maxHeight"};
};

// A gauge that shows the same value as another one, its `target`.
class ImageAmountFollow : public engine::Component {
public:
    void LateUpdate() override;

private:
    engine::Field<engine::Image> target{this, "target", engine::Optional};
};

// Shows each new sprite at its own size, but never larger than the image was at first.
class ImageScaleDowner : public engine::Component {
public:
    void Awake() override { cacheSize_ = GetObject().place.Size(); }
    void Update() override;

private:
    engine::Vec2 cacheSize_;
    engine::SpriteRef cacheSprite_;
};

}  // namespace game
