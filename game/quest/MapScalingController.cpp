/*
 * Scales a grid map by two fingers and, once fewer than two remain, tweens it into the range where
 * it may rest. Update begins, feeds and ends the pinch. Pinch and tween both copy _scale to
 * _scaleOld, change _scale and call UpdateScaling, which compares the two and resizes the cells,
 * the position and the wrapper. _center is the map's position divided by its scale, and is taken
 * anew before a pinch or an automatic focus.
 */
#include "game/quest/MapScalingController.h"

#include <algorithm>

#include "engine/system/Input.h"

namespace game {

void MapScalingController::Awake() { engine::Input::SetMultiTouch(true); }

void MapScalingController::Start() {
    _scaleOld = _scale;
    _defauldCellSize = _content->Cell();
    engine::Place& place = _content->GetObject().place;
    _center = place.LocalPosition() / _scale;
    UpdateScaling();
    place.SetPosition(place.Position() * _scale);
}

void MapScalingController::Update() {
    const auto& touches = engine::Input::Touches();
    const bool isTwo = touches.size() >= 2;
    const float apart = isTwo ? (touches[0].position - touches[1].position).Length() : 0;
    if (_isPinch && !isTwo) {
        _isPinch = false;
        StartTween(std::clamp(_scale.Get(), _rangeLimitedScale->x, _rangeLimitedScale->y), _tweenSecond);
    } else if (_isPinch) {
        // A third finger doesn't end a running pinch, though a new one starts with exactly two.
        SetNewScale(apart / _max_distance);
    } else if (touches.size() == 2 && apart > 0) {
        // A tween still running would write _scale against the fingers.
        tween_.Kill();
        _isPinch = true;
        _center = _content->GetObject().place.LocalPosition() / _scale;
        // The finger distance that stands for scale 1: fingers 300 apart at scale 1.5 give 200, so
        // moving them to 400 asks for scale 2. The test for a distance above zero keeps this from
        // becoming a zero divisor.
        _max_distance = apart / _scale;
    }
}

// The map follows the fingers by a part of each step only, which softens their trembling.
void MapScalingController::SetNewScale(float wanted) {
    _scaleOld = _scale;
    // At a rate of 0.2, a step from 1 towards 2 gives 1.2, and the next one 1.36.
    _scale = std::clamp(_scaleOld + (wanted - _scaleOld) * _scalingRate, _rangeScale->x, _rangeScale->y);
    UpdateScaling();
}

void MapScalingController::UpdateScaling() {
    constexpr engine::Vec2 Lift{0, 50};  // while the map grows
    _content->SetCell(_defauldCellSize * _scale);
    _content->GetObject().place.SetLocalPosition((_scale > _scaleOld ? _center + Lift : _center) * _scale);
    _wrapper->place.SetScale(_scale);
}

void MapScalingController::StartTweenAutoFocus(float scale, float seconds) {
    _center = _content->GetObject().place.LocalPosition() / _scale;
    StartTween(scale, seconds);
}

void MapScalingController::StartTween(float scale, float seconds) {
    tween_.Kill();
    if (scale == _scale) return;
    tween_ = engine::Tweens::Run(*this, _scale, scale, seconds, [this](float value) {
                 _scaleOld = _scale;
                 _scale = value;
                 UpdateScaling();
             }).SetEase(engine::Ease::Linear);
}

}  // namespace game
