#pragma once

#include "framework/widget/SortMenu.h"
#include "game/chara/deck/CharaSelectIconView.h"
#include "game/chara/deck/EditView.h"

namespace game::chara {

enum class EditCharaCommand : int32_t { End = 0, Set = 1, AutoSet = 2 };

// The list from which the player picks a character for a place of the deck.
class EditChara : public EditList<CharaSelectIconView> {
public:
    using SpecialCharas = CharaSelectIconView::SpecialCharas;

    EditChara() : EditList(EditMode::Chara) {}

    // Arguments: command, deck, place, character.
    engine::Event<EditCharaCommand, int32_t, int32_t, int32_t> OnEventDelagate;

    void SetData(int32_t deckId, int32_t deckSlotNo, SpecialCharas specialCharaList);
    void Refresh() override;

    void Awake() override;

private:
    void BindIcon(CharaSelectIconView& icon) override;
    void ShowIcon(CharaSelectIconView& icon, int32_t id) override;

    engine::Field<engine::Button> _btnAuto{this, "_btnAuto"}, _btnBack{this, "_btnBack"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    int32_t _deckId = 1, _deckSlotNo = -1;
    SpecialCharas _specialCharaList;
};

}  // namespace game::chara
