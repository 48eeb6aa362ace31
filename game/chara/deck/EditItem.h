#pragma once

#include "game/chara/deck/DeckElementIcon.h"
#include "game/chara/deck/EditView.h"

namespace game::chara {

enum class EditItemCommand : int32_t { End = 0, SetItem = 1 };

// The battle items that a deck can take along.
class EditItem : public EditList<ItemIconView> {
public:
    EditItem() : EditList(EditMode::Item) {}

    engine::Event<EditItemCommand, int32_t, int32_t> OnEventDelagate;  // command, deck, item

    void SetData(int32_t deckId) { _deckId = deckId; }
    void Refresh() override;
    // For the tutorial: picks the first item, and ends.
    void TutorialUseHealPotion();

    void Awake() override;

private:
    void BindIcon(ItemIconView& icon) override;
    void ShowIcon(ItemIconView& icon, int32_t id) override { icon.SetData(_deckId, id); }
    void Pick(int32_t itemDataId);

    engine::Field<engine::Button> _btnBack{this, "_btnBack"};
    engine::Field<engine::Object> _message{this, "_message"};  // shown when there is no item to choose
    int32_t _deckId = 1;
};

}  // namespace game::chara
