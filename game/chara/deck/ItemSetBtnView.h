#pragma once

#include <cstdint>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "game/reward/Rarity.h"

namespace game::chara {

// One of a deck's four places for battle items. The view that shows it sets what a tap on BtnIcon and
// BtnRemove does.
class ItemSetBtnView : public engine::Component {
public:
    int32_t ItemDataId = -1;  // the player's record; nothing is shown for an item that he doesn't have
    int32_t SlotNo = -1;

    void SetData(int32_t itemDataId, int32_t slotNo);
    void SetIsSelect(bool isSelect);
    bool IsSelect() const { return isSelect_; }
    void SetIsEditMode(bool isEditMode);  // true: with a button to remove it; false: with one for help
    bool IsEditMode() const { return isEditMode_; }
    void Reset();
    void Refresh();

    CustomButton* BtnIcon() const { return _btnIcon.Get(); }
    engine::Button* BtnRemove() const { return _btnRemove.Get(); }

    void OnButtonEvent(engine::Button& button);
    void OnIconLongPressEvent() { OpenInfo(); }

    void Awake() override;

private:
    void OpenInfo();

    engine::Field<CustomButton> _btnIcon{this, "_btnIcon"};
    engine::Field<engine::Button> _btnRemove{this, "_btnRemove"}, _btnHelp{this, "_btnHelp"};
    engine::Field<engine::Object> _rootNode{this, "_rootNode"}, _blankNode{this, "_blankNode"},
        _selectFrame{this, "_selectFrame"};
    engine::Field<engine::Image> _itemIcon{this, "_itemIcon"};
    engine::Field<engine::Text> _itemNum{this, "_itemNum"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Setting<bool> _isBattleItemEdit{this, "_isBattleItemEdit"};  // also shows how many can be taken
    bool isSelect_ = false, isEditMode_ = false;
};

}  // namespace game::chara
