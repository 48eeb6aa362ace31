#pragma once

#include "engine/controls/LayoutGroups.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// Lets two fingers zoom a grid of cells inside a scroll view. The fingers can zoom up to hard limits. When
// they have gone, the scale returns to the range of the soft limits.
class BuildingScalingController : public engine::Component {
public:
    float Scale() const { return scale_; }
    void StartTweenAutoFocus(float scale, float seconds);

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void Apply(float scale);

    engine::Field<engine::Object> _viewPortRect{this, "_viewPortRect"}, _wrapper{this, "_wrapper"};
    engine::Field<engine::GridGroup> _content{this, "_content"};
    engine::Setting<float> _scale{this, "_scale", 1};
    // The hard and the soft limits, each from the smallest to the largest scale.
    engine::Setting<engine::Vec2> _rangeScale{this, "_rangeScale", {0.4f, 2.5f}};
    engine::Setting<engine::Vec2> _rangeLimitedScale{this, "_rangeLimitedScale", {0.5f, 2}};
    engine::Setting<float> _tweenSecond{this, "_tweenSecond", 0.2f};

    engine::Vec2 cell_;  // at scale 1
    float scale_ = 1;
    float distanceAtScaleOne_ = 0;  // between the fingers; 0 while they aren't zooming
    engine::Tween settling_;
};

}  // namespace game
