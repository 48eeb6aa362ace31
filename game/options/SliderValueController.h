#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

// A slider with its percentage beside it, and a button at either end for a single step. Values are parts of
// the slider's range, from 0 to 1.
class SliderValueController : public engine::Component {
public:
    void Setup(std::function<void(float part)> onChange);

    float Part() const { return _controlSlider->Value() / _controlSlider->Max(); }
    void SetPart(float part) { _controlSlider->SetValue(part * _controlSlider->Max()); }

private:
    void ShowPercentage();

    engine::Field<engine::Slider> _controlSlider{this, "_controlSlider"};
    engine::Field<engine::Text> _displayValue{this, "DisplayValue"};
    engine::Field<engine::Button> _subButton{this, "SubButton"}, _addButton{this, "AddButton"};
};

}  // namespace game
