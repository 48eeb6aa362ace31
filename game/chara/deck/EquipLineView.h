/*
 * Declares the equipment line, whose owner decides when the base for comparison is renewed and
 * what a tap on BtnRemove does.
 */
#pragma once

#include <cstdint>

#include "data/masterdata/CharaDataExtensions.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

namespace game::chara {

// A line with a piece of equipment: its rates, and how they have changed since SetEquipDataId.
class EquipLineView : public engine::Component {
public:
    // -1 stands for no equipment. Refresh puts it back to -1 when the record or its master data
    // isn't found.
    int32_t EquipDataId = -1;

    void SetEquipDataId(int32_t equipDataId);
    // Keeps the base values, so call this after the piece has changed; SetEquipDataId would make
    // the new values the base and lose the difference.
    void Refresh();
    engine::Button* BtnRemove() const { return _btnRemove.Get(); }

    void OnLongPressEvent();

private:
    engine::Field<engine::Button> _btnRemove{this, "_btnRemove"};
    engine::Field<engine::Object> _paramRoot{this, "_paramRoot"}, _emptyRoot{this, "_emptyRoot"},
        _rarityNode{this, "_rarityNode"};
    engine::Field<engine::Image> _iconWeapon{this, "_iconWeapon"};
    engine::Field<engine::Text> _level{this, "_level"}, _atk{this, "_atk"}, _atkChange{this, "_atkChange"},
        _def{this, "_def"}, _defChange{this, "_defChange"}, _hp{this, "_hp"}, _hpChange{this, "_hpChange"},
        _param4{this, "_param4"}, _param4Change{this, "_param4Change"};
    engine::Field<LocalizeText> _name{this, "_name"}, _skillName{this, "_skillName"};
    // The values at the last SetEquipDataId.
    BaseParam<float> _baseParam;
};

}  // namespace game::chara
