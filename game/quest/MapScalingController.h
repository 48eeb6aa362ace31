#pragma once

#include "engine/controls/LayoutGroups.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// Two fingers scale a map that lies in a grid. Once they let go, it returns to a scale at which it may stay.
class MapScalingController : public engine::Component {
public:
    void StartTweenAutoFocus(float scale, float seconds);

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void SetNewScale(float wanted);
    void UpdateScaling();
    void StartTween(float scale, float seconds);

    engine::Field<engine::GridGroup> _content{this, "_content"};
    engine::Field<engine::Object> _wrapper{this, "_wrapper"};
    engine::Setting<float> _scale{this, "_scale", 1}, _scalingRate{this, "_scalingRate", 0.2f};
    engine::Setting<float> _tweenSecond{this, "_tweenSecond", 0.3f};
    // The least and the greatest scale: while the fingers are down, and afterwards.
    engine::Setting<engine::Vec2> _rangeScale{this, "_rangeScale", engine::Vec2{0.5f, 2}};
    engine::Setting<engine::Vec2> _rangeLimitedScale{this, "_rangeLimitedScale", engine::Vec2{0.8f, 1.5f}};

    float _scaleOld = 1, _max_distance = 0;
    bool _isPinch = false;
    engine::Vec2 _center, _defauldCellSize;
    engine::Tween tween_;
};

}  // namespace game
