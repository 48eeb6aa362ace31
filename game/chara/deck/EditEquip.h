#pragma once

#include "framework/widget/SortMenu.h"
#include "game/chara/deck/DeckElementIcon.h"
#include "game/chara/deck/EditView.h"

namespace game::chara {

enum class EditEquipCommand : int32_t { End = 0, Set = 1, AutoSet = 2 };

// The equipment that a character of a deck can wear: that of the character's attribute.
class EditEquip : public EditList<EquipElementIconView> {
public:
    EditEquip() : EditList(EditMode::Equip) {}

    // Arguments: command, deck, the character's place, equipment.
    engine::Event<EditEquipCommand, int32_t, int32_t, int32_t> OnEventDelagate;

    void SetData(int32_t deckId, int32_t deckSlotNo);
    void Refresh() override;

    void Awake() override;

private:
    void BindIcon(EquipElementIconView& icon) override;
    void ShowIcon(EquipElementIconView& icon, int32_t id) override { icon.SetData(DeckId, id); }

    engine::Field<engine::Button> _btnBack{this, "_btnBack"};
    engine::Field<CustomButton> _btnAutoEdit{this, "_btnAutoEdit"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::Object> _message{this, "_message"};  // shown when there is no equipment to choose
    int32_t DeckId = 1, DeckSlotNo = 1;
};

}  // namespace game::chara
