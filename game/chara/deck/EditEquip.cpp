/*
 * Fills the list of equipment for one character of a deck and turns taps into commands for whoever
 * listens to OnEventDelagate. Refresh filters the player's equipment, sorts it and hands the ids
 * to the list. SetData only stores the place, so a Refresh must follow before the list shows it.
 */
#include "game/chara/deck/EditEquip.h"

#include <algorithm>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/deck/AutoEditDialog.h"
#include "game/chara/deck/ParamDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

using engine::Button;

void EditEquip::Awake() {
    EditList::Awake();
    BindDelayedTap(*_btnBack, UiSound::Play_ui_cancel,
                   [this] { OnEventDelagate(EditEquipCommand::End, 0, 0, 0); });
    _btnAutoEdit->SetBtnEvent(
        [this](Button& button) {
            if (&button == _btnAutoEdit->BtnDisable()) return;
            AskForAutoEdit("DeckModificationScreen_text_33", Guard([this] {
                               OnEventDelagate(EditEquipCommand::AutoSet, DeckId, DeckSlotNo, 0);
                           }));
        },
        UiSound::Play_ui_select_a);
    _sortMenu->SetKeys(CharaDefine::EquipSortTypeList);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { Refresh(); });
}

void EditEquip::SetData(int32_t deckId, int32_t deckSlotNo) {
    DeckId = deckId;
    DeckSlotNo = deckSlotNo;
}

void EditEquip::Refresh() {
    // An empty place gives a false chara. Nothing passes the filter then, and the message is shown
    // instead of a list.
    const OwnedChara chara(ParamDeck::Instance().GetDeck(DeckId).GetSlot(DeckSlotNo).CharaId);
    CharaUtility::EquipList equips;
    for (const auto& equip : PlayerManager::Player()->CharaAttr->EquipDataList.AllData()) {
        if (equip->GetDeleted()) continue;
        const EquipMstData* equipMst = EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId);
        if (chara && equipMst && equipMst->Attribute == chara.Mst().Attribute) equips.push_back(equip);
    }
    equips = CharaUtility::SortEquipList(std::move(equips), _sortMenu->Key<EquipSortType>(),
                                         _sortMenu->IsDescSort);
    const auto isInDeck = [this](int32_t id) { return ParamDeckUtility::IsEquiped(DeckId, id); };
    _message->SetActive(equips.empty());
    // all_of is true for an empty list too, so the button is off both when nothing can be worn and
    // when the deck holds it all.
    _btnAutoEdit->SetIsInteractable(
        !std::ranges::all_of(equips, [&](const auto& equip) { return isInDeck(equip->Id); }));
    // Sorted ids 7, 3, 9 with 9 in the deck are shown as 9, 7, 3.
    ShowList(IdsWithFirst(equips, isInDeck));
}

void EditEquip::BindIcon(EquipElementIconView& icon) {
    BindDelayedTap(*icon.BtnIcon(), [this, &icon] {
        // The id is read at the tap, because a recycled icon shows different equipment over time.
        if (!ParamDeckUtility::IsEquiped(DeckId, icon.EquipDataId))
            OnEventDelagate(EditEquipCommand::Set, DeckId, DeckSlotNo, icon.EquipDataId);
    });
}

}  // namespace game::chara
