/*
 * Zooms a grid by resizing its cells and scaling a wrapper object. Update turns the distance
 * between two fingers into a scale, and a tween takes over when the pinch ends. Both go through
 * Apply, which keeps scale_ current and works from the cell size that Start has recorded.
 */
#include "framework/widget/BuildingScalingController.h"

#include <algorithm>

#include "engine/system/Input.h"
#include "framework/shared/InputManager.h"

using engine::Input;

namespace game {

void BuildingScalingController::Awake() { InputManager::SetEnableMultiTouch(true); }

void BuildingScalingController::Start() {
    cell_ = _content->Cell();
    scale_ = _scale;
    // The scale is unchanged here, so the growth is 0 and only the cells and the wrapper are set;
    // the position is scaled separately below.
    Apply(scale_);
    engine::Place& place = _content->GetObject().place;
    place.SetPosition(place.Position() * scale_);
}

// The middle of the view stays where it is.
void BuildingScalingController::Apply(float scale) {
    // From scale 1 to 1.5 the growth is 0.5, so in a view 400 wide the content's x moves by 100.
    const float growth = scale - std::exchange(scale_, scale);
    _content->SetCell(cell_ * scale);
    engine::Place& place = _content->GetObject().place;
    place.SetPosition(place.Position() - _viewPortRect->place.Size() * (growth * 0.5f));
    _wrapper->place.SetScale(scale);
}

void BuildingScalingController::Update() {
    const auto& fingers = Input::Touches();
    const bool arePinching = fingers.size() == 2;
    if (arePinching) {
        const float distance = (fingers[0].position - fingers[1].position).Length();
        if (distanceAtScaleOne_ == 0) {
            settling_.Kill();
            // Dividing by the current scale lets a pinch start without a jump: fingers 300 apart
            // at scale 1.5 give 200, and spreading them to 400 gives scale 2. The minimum of 1
            // keeps the result from being 0, which means that no pinch is going on.
            distanceAtScaleOne_ = std::max(distance, 1.f) / scale_;
        }
        Apply(std::clamp(distance / distanceAtScaleOne_, _rangeScale->x, _rangeScale->y));
    } else if (distanceAtScaleOne_ != 0 && fingers.size() < 2) {
        distanceAtScaleOne_ = 0;
        // With the default limits, fingers lifted at 2.3 let the scale run back to 2.
        StartTweenAutoFocus(std::clamp(scale_, _rangeLimitedScale->x, _rangeLimitedScale->y), _tweenSecond);
    }
}

void BuildingScalingController::StartTweenAutoFocus(float scale, float seconds) {
    settling_.Kill();
    if (scale == scale_) return;
    settling_ = engine::Tweens::Run(*this, scale_, scale, seconds, [this](float value) {
                    Apply(value);
                }).SetEase(engine::Ease::Linear);
}

}  // namespace game
