#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"

namespace game {

// Shows how many erases have followed one another in this move, and how much harder they hit.
class ComboCounter : public engine::Component {
public:
    void ShowCombo(int32_t combo);  // from 2 on; below 0 it fades

private:
    static constexpr int32_t Most = 99;  // the highest number with two digits

    engine::Field<engine::Animator> _combo{this, "_combo"};
    engine::Field<engine::Object> _comboDigit{this, "_comboDigit"};
    engine::Field<engine::Image> _comboDigit0{this, "_comboDigit0"}, _comboDigit1{this, "_comboDigit1"};
    engine::Field<engine::Text> _comboValue{this, "_comboValue"};
};

}  // namespace game
