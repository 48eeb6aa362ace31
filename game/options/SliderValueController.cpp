/*
 * Keeps the percentage beside a slider up to date and passes each change on as a part of the
 * range.
 */
#include "game/options/SliderValueController.h"

#include <cmath>

namespace game {

// Call this once, as each call adds handlers and a second set would make a tap move two steps.
void SliderValueController::Setup(std::function<void(float)> onChange) {
    ShowPercentage();
    _controlSlider->onChange.Add(*this, [this, onChange = std::move(onChange)](float) {
        ShowPercentage();
        if (onChange) onChange(Part());
    });
    const auto bind = [this](engine::Button& button, float step) {
        // A step is one unit of the slider, not one percent: with a Max of 10, a tap moves the
        // percentage by 10.
        button.onClick.Add(*this, [this, step] { _controlSlider->SetValue(_controlSlider->Value() + step); });
    };
    bind(*_subButton, -1);
    bind(*_addButton, 1);
}

void SliderValueController::ShowPercentage() {
    // A float such as 0.6999999 has to show 70, not 69.
    constexpr float Rounding = 0.001f;
    _displayValue->SetText(std::to_string(static_cast<int>(std::floor(Part() * 100 + Rounding))));
}

}  // namespace game
