/*
 * Lists the player's characters in the order chosen in the sort menu and turns taps into commands
 * on OnEventDelagate; the decks themselves are left to the listeners. SetData has to come before
 * Refresh, because the deck, the place and the special characters decide the sort keys, the order
 * and what the icons show.
 */
#include "game/chara/deck/EditChara.h"

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/deck/AutoEditDialog.h"
#include "game/chara/deck/ParamDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

using engine::Button;

void EditChara::Awake() {
    EditList::Awake();
    BindDelayedTap(*_btnBack, UiSound::Play_ui_cancel,
                   [this] { OnEventDelagate(EditCharaCommand::End, 0, 0, 0); });
    BindDelayedTap(*_btnAuto, [this] {
        AskForAutoEdit("DeckModificationScreen_text_33",
                       Guard([this] { OnEventDelagate(EditCharaCommand::AutoSet, _deckId, 0, 0); }));
    });
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { Refresh(); });
}

void EditChara::SetData(int32_t deckId, int32_t deckSlotNo, SpecialCharas specialCharaList) {
    _deckId = deckId;
    _deckSlotNo = deckSlotNo;
    _specialCharaList = std::move(specialCharaList);
    // Asks the member, since the parameter has just been moved from.
    _sortMenu->SetKeys(CharaUtility::GetSortMenuList(!_specialCharaList.empty()));
}

void EditChara::Refresh() {
    const CharaUtility::CharaList charas = CharaUtility::SortCharaList(
        CharaUtility::GetOwnedCharaList(), _sortMenu->Key<CharaSortType>(), _sortMenu->IsDescSort,
        _specialCharaList.empty() ? nullptr : &_specialCharaList);
    // The test picks out the characters that already have a place in this deck: places count from
    // 1, so above 0 means set.
    ShowList(IdsWithFirst(charas,
                          [this](int32_t id) { return ParamDeckUtility::GetCharaSetSlot(_deckId, id) > 0; }));
}

void EditChara::BindIcon(CharaSelectIconView& icon) {
    for (Button* button : {static_cast<Button*>(icon.BtnSelectIcon()), icon.BtnChange()})
        BindDelayedTap(*button, [this, &icon] {
            // The id is read from the icon at the tap, so an icon that has been given another
            // character sends the current one. Refresh follows the event to show what the
            // listeners have changed.
            OnEventDelagate(EditCharaCommand::Set, _deckId, _deckSlotNo, icon.CharaDataId);
            Refresh();
        });
}

void EditChara::ShowIcon(CharaSelectIconView& icon, int32_t id) {
    // Without a place (-1 at first) there is no present character, and 0 is passed on.
    const int32_t present =
        _deckSlotNo >= 1 ? ParamDeck::Instance().GetDeck(_deckId).GetSlot(_deckSlotNo).CharaId : 0;
    icon.SetData(_deckId, id, _sortMenu->Key<CharaSortType>(), present, _specialCharaList);
}

}  // namespace game::chara
