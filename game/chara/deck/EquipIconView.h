#pragma once

#include <cstdint>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/reward/Rarity.h"

namespace game::chara {

// One of the three places for equipment below a character in a deck. It may be empty, or still locked at the
// player's level. DeckController sets what a tap on BtnIcon and BtnRemove does.
class EquipIconView : public engine::Component {
public:
    static EquipIconView* Create(engine::Object* parent);

    int32_t DeckId = -1, DeckSlotNo = -1, EquipSlotNo = -1;
    int32_t EquipDataId = -1;  // the icon is empty when the player doesn't have it

    void SetData(int32_t deckId, int32_t deckSlotNo, int32_t equipId, int32_t equipSlotNo);
    void SetEquipDataId(int32_t equipId);
    void SetIsEditMode(bool isEditMode);  // true: with a button to remove it; false: with one for help
    void SetIsSelect(bool isSelect);
    bool IsSelect() const { return isSelect_; }
    void SetIsTouchEnable(bool isEnable);
    void Reset();
    void Refresh();

    engine::Button* BtnIcon() const { return _btnIcon.Get(); }
    engine::Button* BtnRemove() const { return _btnRemove.Get(); }

    void OpenHelpDialog();  // does nothing for an empty place
    void OnLongPressEvent() { OpenHelpDialog(); }
    void OnButtonEvent(engine::Button& button);

    void Awake() override;

private:
    void ShowRequiredLevel();

    engine::Field<engine::Button> _btnIcon{this, "_btnIcon"}, _btnRemove{this, "_btnRemove"},
        _btnLock{this, "_btnLock"}, _btnHelp{this, "_btnHelp"};
    engine::Field<engine::Object> _root{this, "_root"}, _empty{this, "_empty"}, _iconLock{this, "_iconLock"},
        _selectFrame{this, "_selectFrame"};
    engine::Field<engine::Text> _level{this, "_level"};
    engine::Field<engine::Image> _iconWeapon{this, "_iconWeapon"}, _iconAttribute{this, "_iconAttribute"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    bool isSelect_ = false, _isEditMode = false, _isTouchEnable = true;
};

}  // namespace game::chara
