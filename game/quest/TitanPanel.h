#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

// The button on the world map that leads to the titan which the guild can fight now. It shows the titan's
// figure, its HP and the time left.
class TitanPanel : public engine::Component {
public:
    void Show(int32_t titanId);  // 0: there is none
    void Refresh(int32_t damage, int32_t secondsLeft);

    void Awake() override;

private:
    static constexpr float MAX_HP = 302;  // the width of the full bar

    engine::Field<engine::Button> _button{this, "_button"};
    engine::Field<engine::Image> _attribute{this, "Attribute"};
    engine::Field<engine::Object> _rarity{this, "Rarity"}, _hpBar{this, "HpBar"},
        _center{this, "TitanCenter"};
    engine::Field<engine::Text> _timeLeft{this, "TimeLeft"};
    int32_t shown_ = 0;
};

}  // namespace game
