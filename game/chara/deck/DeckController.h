#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/controls/Toggle.h"
#include "engine/graphics/Canvas.h"
#include "framework/widget/SnapScrollRect.h"
#include "game/chara/deck/CharaDeckLineView.h"
#include "game/chara/deck/ItemSetBtnView.h"

namespace game::chara {

// The decks on the editing page, side by side, with what belongs to the one in view: its name and power, its
// battle items, and what it is used for. Taps become events: PageEditDeck changes the decks (ParamDeck), and
// then refreshes this view. Only two changes are made here: taking equipment off, and choosing what a deck is
// used for.
class DeckController : public engine::Component {
public:
    using SpecialCharas = CharaDeckLineView::SpecialCharas;

    engine::Event<> OnDeckScrolled;  // scrolling has ended
    engine::Event<CharaDeckLineView&> OnCharaSelected, OnCharaRemoved;
    engine::Event<EquipIconView&> OnCharaEquipSelected, OnCharaEquipRemoved;    // removed: already taken off
    engine::Event<int32_t, int32_t> OnBattleItemSelected, OnBattleItemRemoved;  // deck and place

    int32_t DeckId = 1;  // in view
    const std::vector<engine::Ref<CharaDeckLineView>>& CharaDeckLineList() const { return lines_; }

    void Setup(int32_t deckId, SpecialCharas specialCharaList);
    void SetIsVisibleItemBtnSetNode(bool isVisible) { _itemSetBtnNode->SetActive(isVisible); }
    void SetIsVisibleRecommendDeckSelectNode(bool isVisible) {
        _recommendDeckSelectNode->SetActive(isVisible);
    }

    void UpdateDeckNo(int32_t deckId);
    void UpdateDeckPower();      // counts up or down to the new power
    void Refresh();              // also makes pages for new decks
    void Reset(int32_t deckId);  // nothing selected or edited; deck 0: in all of them
    // What to select: the character `slotNo` and its equipment `slotNo2`, or the battle item `slotNo`.
    void SetEditMode(EditMode mode, int32_t slotNo, int32_t slotNo2);
    void PlayAutoSetDeckAnim();
    void SetForDefenceDeck();

    void ChangeSelectedChara(int32_t deckId, int32_t deckSlotNo);
    void ChangeSelectedItem(int32_t slotNo);
    void ChangeSelectedEquip(int32_t deckId, int32_t deckSlotNo, int32_t equipSlotNo);
    // None when there is no such line or icon.
    CharaDeckLineView* GetDeckLine(int32_t deckId, int32_t slotNo) const;
    CharaDeckLineView* GetDeckLine(int32_t charaDataId) const;
    CharaDeckLineView* GetSelectedLine() const;
    ItemSetBtnView* GetSelectedItemView() const;
    EquipIconView* GetSelectedEquipView(int32_t deckId, int32_t slotNo) const;
    int32_t GetDeckCount() const { return static_cast<int32_t>(_deckNodeList.size()); }

    void Awake() override;

private:
    void CreateNecessaryDeckNode();
    bool CreateNecessaryDeck();  // for the deck in view and its neighbours; true when any was made
    bool CreateDeckIfEmpty(int32_t deckId);
    void BindLine(CharaDeckLineView& line);
    void SetIsPauseScroller(bool isPause);
    int32_t NextDeck(int32_t step) const;

    void OnButtonEvent(engine::Button& button);
    void OnDeckScrollEvent();
    void OnDeckCategorySelectEvent(engine::Toggle& toggle);
    void OnRemoveEquipEvent(EquipIconView& icon);

    engine::Field<engine::Text> _deckName{this, "_deckName"}, _deckPower{this, "_deckPower"};
    engine::Field<engine::Image> _iconPowerUp{this, "_iconPowerUp"};
    engine::Field<engine::Object> _deckNode{this, "_deckNode"};  // copied for each deck
    engine::Field<SnapScrollRect> _deckScroller{this, "_deckScroller"};
    engine::Field<engine::Button> _btnDeckScrollL{this, "_btnDeckScrollL"},
        _btnDeckScrollR{this, "_btnDeckScrollR"};
    // Two rows of dots, one over the other: one for each deck, and the one that is lit.
    engine::Field<engine::Object> _deckIndexNode1{this, "_deckIndexNode1"},
        _deckIndexNode2{this, "_deckIndexNode2"};
    engine::Field<engine::Object> _itemSetBtnNode{this, "_itemSetBtnNode"},
        _recommendDeckSelectNode{this, "_recommendDeckSelectNode"};
    engine::Fields<ItemSetBtnView> _itemSetBtnViewList{this, "_itemSetBtnViewList"};
    engine::Field<engine::Toggle> _btnSetQuestDeck{this, "_btnSetQuestDeck"},
        _btnSetGigantDeck{this, "_btnSetGigantDeck"}, _btnSetDuelDeck{this, "_btnSetDuelDeck"},
        _btnSetDuelDefDeck{this, "_btnSetDuelDefDeck"};
    engine::Field<engine::Canvas> _itemEditCanvas{this, "_itemEditCanvas"};

    std::vector<engine::Ref<CharaDeckLineView>> lines_;
    std::vector<engine::Ref<engine::Object>> _deckNodeList;
    std::vector<int32_t> _createdDeckIdList;
    int32_t _tempCurrentPower = 0;  // as it is shown
    engine::Vec2 _defUpIconPos;
    engine::Tween _tweenAnim;
    EditMode _editMode = EditMode::None;
    SpecialCharas _specialCharaList;
    bool _isInit = false;
};

}  // namespace game::chara
