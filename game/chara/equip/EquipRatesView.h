#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/chara/equip/EquipData.h"

namespace game::building {

// By how much a piece of equipment raises its owner's values: a row for each that it raises, without gaps.
class EquipRatesView : public engine::Component {
public:
    static constexpr engine::Color PresentColor = engine::Color::Bytes(0x33, 0xf5, 0xc1);

    void Show(const EquipData& equip, engine::Color color = PresentColor);

private:
    // _paramImages are the icons of the five values; the other fields have an entry for each row.
    engine::Fields<engine::Object> _paramObjects{this, "_paramObject"};
    engine::Fields<engine::Image> _viewImages{this, "_viewImage"}, _paramImages{this, "_paramImage"};
    engine::Fields<engine::Text> _paramTexts{this, "_paramText"};
};

}  // namespace game::building
