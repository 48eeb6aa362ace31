/*
 * Runs the page on which decks are edited. The deck controller shows the decks and reports taps,
 * the edit controller opens a list below them, and the list sends back commands that are applied
 * here. Edits go into the shared ParamDeck first, and the views are refreshed from it afterwards.
 * The decks are sent off in PreCloseProcess, if they have changed. Make resets ParamDeck before a
 * page is created, and SetData has to be called before OnStart, which reads what it stored.
 */
#include "game/chara/deck/PageEditDeck.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/ParameterManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/deck/AutoEditDialog.h"
#include "game/chara/deck/ParamDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"
#include "sdk/PlyxEventManager.h"

namespace game::chara {

using engine::Button;

namespace {

ParamDeck& Decks() { return ParamDeck::Instance(); }

// The next place that fits: from the one after `place` to `count`, then from 1 to `place` itself. `place`
// when none fits.
template <class Fits>
int32_t NextPlace(int32_t place, int32_t count, Fits fits) {
    // From place 2 of 3 the order is 3, 1, 2: (2 + 0) % 3 + 1 = 3, then (2 + 1) % 3 + 1 = 1, then
    // 2 itself.
    for (int32_t i = 0; i < count; ++i)
        if (const int32_t next = (place + i) % count + 1; fits(next)) return next;
    return place;
}

// Writes all the character's places, not just those with an id. The ids 7 and 9 go to places 1 and
// 2 and the rest get 0, which empties them. An empty list takes everything off, and ids beyond
// EquipNum are ignored.
void SetEquips(int32_t deckId, int32_t slotNo, const std::vector<int32_t>& equipIds) {
    for (int32_t equip = 1; equip <= ParamDeck::EquipNum; ++equip)
        Decks().SetEquipInDeck(deckId, slotNo, equip,
                               equip <= static_cast<int32_t>(equipIds.size()) ? equipIds[equip - 1] : 0);
}

// 0 for a character that isn't found, so that it can still be compared.
int32_t AttributeOf(int32_t charaDataId) {
    const OwnedChara chara(charaDataId);
    return chara ? chara.Mst().Attribute : 0;
}

}  // namespace

// --- Opening ---------------------------------------------------------------------------------------------

PageEditDeck* PageEditDeck::Make(int32_t deckId, engine::Object* parentNode, bool isUseTransition) {
    // Drops edits left from an earlier page. It has to come before the clamp below, which uses the
    // size of the deck list.
    Decks().Reset();
    auto* page = PageUIView::Create<PageEditDeck>("Chara/PageEdit/PageDeck", parentNode);
    if (!page) return nullptr;
    page->IsUseTransition = isUseTransition;
    // With 5 decks, 0 becomes 1 and 9 becomes 5. The list must hold at least one deck, since
    // std::clamp needs its lower bound not to exceed the upper one.
    page->_initDeckId = std::clamp(deckId, 1, static_cast<int32_t>(Decks().DeckList.size()));
    return page;
}

// Opens the page for choosing the deck to fight with: the fight button takes the place of the
// automatic edit.
PageEditDeck* PageEditDeck::Open(int32_t deckId, std::function<void(int32_t)> onFight) {
    PageEditDeck* page = Make(deckId, nullptr, false);
    if (!page) return nullptr;
    page->_deckController->SetIsVisibleRecommendDeckSelectNode(false);
    page->_btnAutoEdit->GetObject().SetActive(false);
    page->_btnFightTitan->GetObject().SetActive(true);
    // The deck is read at the tap, so onFight gets the one to which the player has scrolled, not
    // the one the page was opened with.
    BindTap(*page->_btnFightTitan, [page, onFight = std::move(onFight)] {
        if (onFight) onFight(page->_deckController->DeckId);
    });
    return page;
}

PageEditDeck* PageEditDeck::Open(int32_t deckId, engine::Object* parentNode, bool isUseTransition) {
    PageEditDeck* page = Make(deckId, parentNode, isUseTransition);
    if (!page) return nullptr;
    page->_btnAutoEdit->GetObject().SetActive(true);
    page->_btnFightTitan->GetObject().SetActive(false);
    return page;
}

// Only stores the values. OnStart opens the list for Item or Chara, and EndListOrPage uses the
// mode to decide whether the page closes with its list.
void PageEditDeck::SetData(EditMode mode, int32_t slotNo, MovePointParams params) {
    _initEditMode = mode;
    _initEditSlotNo = slotNo;
    _movePointParams = params;
}

// Empty unless the player came from a dungeon whose quest and area are both known. Any missing
// link on the way ends in an empty list, so callers can pass the result on unchecked.
PageEditDeck::SpecialCharas PageEditDeck::GetCurrentSpecialCharaDataList() const {
    if (!_movePointParams || _movePointParams->MovePointType != MovePoint::Dungion) return {};
    const DungeonQuestMst* quest = _movePointParams->Dungeon;
    const DungeonAreaMst* area = quest ? quest->AreaMst() : nullptr;
    return area ? area->specialCharacters : SpecialCharas();
}

void PageEditDeck::OnAwake() {
    _btnAutoEdit->SetBtnEvent([this](Button& button) { OnButtonEvent(button); }, UiSound::Play_ui_select_a);
    BindDelayedTap(*_btnAddDeck, [this](Button& button) { OnButtonEvent(button); });
}

void PageEditDeck::OnStart() {
    ShowFrame("DeckModificationScreen_text_01");
    DeckController& decks = *_deckController;
    decks.Setup(_initDeckId, GetCurrentSpecialCharaDataList());
    // The scroll handler is added further down, so the number has to be shown by hand once.
    ShowDeckNo();

    decks.OnCharaSelected.Add(*this, [this](auto& line) { OnSelectCharaEvent(line); });
    decks.OnCharaRemoved.Add(*this, [this](auto& line) { OnRemoveCharaEvent(line); });
    decks.OnCharaEquipSelected.Add(*this, [this](auto& icon) { OnSelectEquipEvent(icon); });
    decks.OnCharaEquipRemoved.Add(*this, [this](auto& icon) { OnRemoveEquipEvent(icon); });
    decks.OnBattleItemSelected.Add(*this,
                                   [this](int32_t deck, int32_t slot) { OnSelectItemEvent(deck, slot); });
    decks.OnBattleItemRemoved.Add(*this,
                                  [this](int32_t deck, int32_t slot) { OnRemoveItemEvent(deck, slot); });
    decks.OnDeckScrolled.Add(*this, [this] { ShowDeckNo(); });

    if (_movePointParams) {
        const MovePoint from = _movePointParams->MovePointType;
        decks.SetIsVisibleRecommendDeckSelectNode(_movePointParams->IsEnableUseRecommendDeckSetting);
        // Coming from either duel screen hides the places for battle items.
        if (from == MovePoint::Duel || from == MovePoint::DuelTop) decks.SetIsVisibleItemBtnSetNode(false);
    }
    // Last, because opening a list needs the decks set up and their handlers in place. There is no
    // animation, since the page appears with the list open.
    if (_initEditMode == EditMode::Item) OpenEditItem(_initDeckId, _initEditSlotNo, false);
    if (_initEditMode == EditMode::Chara) OpenEditChara(_initDeckId, _initEditSlotNo, false);
}

void PageEditDeck::ShowDeckNo() {
    _deckIndex->SetText(std::to_string(_deckController->DeckId));
    _deckNum->SetText(std::to_string(Decks().DeckList.size()));
}

// --- The lists -------------------------------------------------------------------------------------------

void PageEditDeck::ChangeEditMode(EditMode mode, int32_t slotNo1, int32_t slotNo2) {
    const bool isEditing = mode != EditMode::None;
    // While a list is open, no deck can be added and the back button is hidden, so the list has to
    // be ended first.
    _btnAddDeck->SetInteractable(!isEditing);
    if (PageBaseBg* frame = Frame()) frame->SetIsVisibleBackBtn(!isEditing);
    // The list is closed before the decks leave their edit mode. When editing starts, the caller
    // has opened the list already.
    if (!isEditing) _editController->EndEdit();
    _deckController->SetEditMode(mode, slotNo1, slotNo2);
}

bool PageEditDeck::OpenEditChara(int32_t deckId, int32_t slotNo, bool isUseAnim) {
    // The cast relies on StartEdit returning the list that belongs to the mode it is given. Null
    // means that no list was opened, and the decks then keep their present mode.
    auto* list = static_cast<EditChara*>(_editController->StartEdit(EditMode::Chara, isUseAnim));
    if (!list) return false;
    list->SetData(deckId, slotNo, GetCurrentSpecialCharaDataList());
    list->OnEventDelagate.Add(*this, [this](EditCharaCommand command, int32_t deck, int32_t slot,
                                            int32_t id) { OnEditCharaViewEvent(command, deck, slot, id); });
    ChangeEditMode(EditMode::Chara, slotNo);
    return true;
}

bool PageEditDeck::OpenEditItem(int32_t deckId, int32_t slotNo, bool isUseAnim) {
    auto* list = static_cast<EditItem*>(_editController->StartEdit(EditMode::Item, isUseAnim));
    if (!list) return false;
    list->SetData(deckId);
    list->OnEventDelagate.Add(*this, [this](EditItemCommand command, int32_t deck, int32_t id) {
        OnEditItemViewEvent(command, deck, id);
    });
    ChangeEditMode(EditMode::Item, slotNo);
    return true;
}

// A page that was opened for a single list closes with that list.
void PageEditDeck::EndListOrPage() {
    if (_initEditMode != EditMode::None) return PageBack();
    ChangeEditMode(EditMode::None);
}

// Does nothing while no list is open, so handlers can call it after any change.
void PageEditDeck::RefreshList() {
    if (EditView* list = _editController->CurrentEditView()) list->Refresh();
}

// --- Characters ------------------------------------------------------------------------------------------

void PageEditDeck::OnSelectCharaEvent(CharaDeckLineView& line) {
    if (!TakesTaps()) return;
    // The first tap opens the list. While the character list is open, a tap on another line only
    // moves its target there. While another kind of list is open, the cast below gives null and
    // the tap has no effect.
    if (!_editController->IsPlaying()) {
        OpenEditChara(line.DeckId, line.DeckSlotNo, true);
    } else if (auto* list = dynamic_cast<EditChara*>(_editController->CurrentEditView())) {
        list->SetData(line.DeckId, line.DeckSlotNo, GetCurrentSpecialCharaDataList());
        list->Refresh();
        ChangeEditMode(EditMode::Chara, line.DeckSlotNo);
    }
}

void PageEditDeck::OnRemoveCharaEvent(CharaDeckLineView& line) {
    if (!_editController->IsPlaying() || !TakesTaps()) return;
    const ParamDeck& decks = Decks();
    // A deck in use for duels, for the gigant or for the defence must keep a character: with two
    // in it one can go, and the last one is refused with a message.
    const bool isNeeded = line.DeckId == decks.DeckIdForDuel || line.DeckId == decks.DeckIdForGigant ||
                          line.DeckId == decks.DeckIdForDuelDefence;
    const auto& slots = Decks().GetDeck(line.DeckId).SlotList;
    if (isNeeded && std::ranges::count_if(slots, [](const auto& slot) { return slot.CharaId > 0; }) <= 1)
        return ShowMessage("DeckModificationScreen_text_33", "DeckModificationScreen_text_41");

    // Clears the whole place, the character's equipment included.
    Decks().GetDeck(line.DeckId).GetSlot(line.DeckSlotNo) = {};
    // The freed place becomes the target of the list and the selected line, so the next pick fills
    // it. The list is refreshed after both, when the deck no longer holds the character.
    if (auto* list = dynamic_cast<EditChara*>(_editController->CurrentEditView()))
        list->SetData(line.DeckId, line.DeckSlotNo, GetCurrentSpecialCharaDataList());
    _deckController->UpdateDeckPower();
    _deckController->ChangeSelectedChara(line.DeckId, line.DeckSlotNo);
    RefreshList();
    line.Refresh();
    line.PlayChangeAnimation();
}

void PageEditDeck::OnEditCharaViewEvent(EditCharaCommand command, int32_t deckId, int32_t deckSlotNo,
                                        int32_t charaDataId) {
    if (!TakesTaps()) return;
    switch (command) {
        case EditCharaCommand::End:
            return ChangeEditMode(EditMode::None);
        case EditCharaCommand::Set:
            return ChangeCharaInSlot(deckId, deckSlotNo, charaDataId);
        // The new deck is complete before the list closes.
        case EditCharaCommand::AutoSet:
            ChangeCharaAutomaticaly(deckId);
            return ChangeEditMode(EditMode::None);
    }
}

void PageEditDeck::ChangeCharaInSlot(int32_t deckId, int32_t deckSlotNo, int32_t charaDataId) {
    CharaDeckLineView* line = _deckController->GetSelectedLine();
    // Nothing happens without a selected line, for the character who stands there already, or
    // while the line still plays its animation.
    if (!line || line->GetCharaDataId() == charaDataId || line->IsPlaying()) return;
    const int32_t otherSlotNo = ParamDeckUtility::GetCharaSetSlot(deckId, charaDataId);
    // Places count from 1, so a smaller number means that the character isn't in this deck yet.
    if (otherSlotNo < 1) {
        SetNewChara(*line, charaDataId);
    } else {
        // The two characters change places, with their equipment.
        ParamDeck::Deck& deck = Decks().GetDeck(deckId);
        // Picking the character of place 4 for place 2 exchanges the two. If place 2 was empty,
        // place 4 is empty afterwards. No character can end up in the deck twice this way.
        std::swap(deck.GetSlot(deckSlotNo), deck.GetSlot(otherSlotNo));
        for (const int32_t slotNo : {deckSlotNo, otherSlotNo}) {
            CharaDeckLineView* changed = _deckController->GetDeckLine(deckId, slotNo);
            changed->Refresh();
            changed->PlayChangeAnimation();
        }
    }
    _deckController->UpdateDeckPower();
}

// Puts in a character that the deck doesn't hold yet and moves on to the next empty place. The
// caller updates the deck's power.
void PageEditDeck::SetNewChara(CharaDeckLineView& line, int32_t charaDataId) {
    const int32_t deckId = line.DeckId, slotNo = line.DeckSlotNo;
    // Read before the deck changes, because the check below compares the former character with the
    // new one. If both have the same attribute, no new equipment is chosen.
    const int32_t oldCharaId = line.GetCharaDataId();
    Decks().SetCharaInDeck(deckId, slotNo, charaDataId);
    // Another attribute needs other equipment.
    if (oldCharaId < 1 || AttributeOf(oldCharaId) != AttributeOf(charaDataId))
        SetEquips(deckId, slotNo, ParamDeckUtility::GetAutoEdittedEquipList(deckId, charaDataId));
    line.Refresh();
    line.PlayChangeAnimation();

    const ParamDeck::Deck& deck = Decks().GetDeck(deckId);
    // After filling place 2 with 3 taken and 4 empty, next is 4. In a full deck it is slotNo
    // again, and the selection stays.
    const int32_t next =
        NextPlace(slotNo, ParamDeck::SlotNum, [&](int32_t place) { return deck.GetSlot(place).CharaId < 1; });
    if (next != slotNo) _deckController->ChangeSelectedChara(deckId, next);
    // The list must aim at the line that is selected now: ChangeCharaInSlot puts a new character
    // into the selected line, but exchanges characters by the number that the list sends.
    if (auto* list = dynamic_cast<EditChara*>(_editController->CurrentEditView()))
        list->SetData(deckId, next, GetCurrentSpecialCharaDataList());
}

void PageEditDeck::ChangeCharaAutomaticaly(int32_t deckId) {
    // Needs an entry for each of the SlotNum places, since both loops below index it without a
    // check.
    const std::vector<int32_t> chosen =
        ParamDeckUtility::GetAutoEdittedCharaList(CharaUtility::GetOwnedCharaList());
    // All equipment is taken off before any is chosen, so that each character can get the best.
    for (int32_t slotNo = 1; slotNo <= ParamDeck::SlotNum; ++slotNo)
        Decks().GetDeck(deckId).GetSlot(slotNo) = {.CharaId = chosen[slotNo - 1]};
    // Place 1 is served first, and its equipment is written to the deck before the next place asks
    // for its own.
    for (int32_t slotNo = 1; slotNo <= ParamDeck::SlotNum; ++slotNo)
        SetEquips(deckId, slotNo, ParamDeckUtility::GetAutoEdittedEquipList(deckId, chosen[slotNo - 1]));
    // The views are reset once characters and equipment are both final, and the animation plays on
    // the new state.
    _deckController->Reset(deckId);
    _deckController->PlayAutoSetDeckAnim();
}

// --- Equipment -------------------------------------------------------------------------------------------

void PageEditDeck::OnSelectEquipEvent(EquipIconView& icon) {
    if (!TakesTaps()) return;
    auto* list = static_cast<EditEquip*>(_editController->StartEdit(EditMode::Equip, true));
    // With the equipment list open already, the tap just moves the selection to the tapped place.
    // With another list open it is ignored.
    if (!list) {
        if (_editController->Mode() == EditMode::Equip)
            _deckController->ChangeSelectedEquip(icon.DeckId, icon.DeckSlotNo, icon.EquipSlotNo);
        return;
    }
    list->SetData(icon.DeckId, icon.DeckSlotNo);
    list->OnEventDelagate.Add(*this, [this](EditEquipCommand command, int32_t deck, int32_t slot,
                                            int32_t id) { OnEditEquipViewEvent(command, deck, slot, id); });
    ChangeEditMode(EditMode::Equip, icon.DeckSlotNo, icon.EquipSlotNo);
}

// DeckController has taken the equipment off already.
void PageEditDeck::OnRemoveEquipEvent(EquipIconView& icon) {
    if (!_editController->IsPlaying() || !TakesTaps()) return;
    // The freed place is selected so that the next pick goes into it. The list is refreshed
    // because the piece can be picked again.
    _deckController->ChangeSelectedEquip(icon.DeckId, icon.DeckSlotNo, icon.EquipSlotNo);
    if (CharaDeckLineView* line = _deckController->GetDeckLine(icon.DeckId, icon.DeckSlotNo)) line->Refresh();
    RefreshList();
}

void PageEditDeck::OnEditEquipViewEvent(EditEquipCommand command, int32_t deckId, int32_t deckSlotNo,
                                        int32_t equipDataId) {
    if (!TakesTaps()) return;
    if (command == EditEquipCommand::End) return EndListOrPage();
    // Only End can close the page. After an automatic choice the list closes and the page stays.
    if (command == EditEquipCommand::AutoSet) {
        ChangeEquipAutomaticaly(deckId, deckSlotNo);
        return ChangeEditMode(EditMode::None);
    }
    // The command names the character's place but not which of its equipment places is meant; that
    // comes from the selected icon.
    const EquipIconView* icon = _deckController->GetSelectedEquipView(deckId, deckSlotNo);
    // The server refuses a deck that has the same piece twice.
    if (!icon || ParamDeckUtility::IsEquiped(deckId, equipDataId)) return;
    Decks().SetEquipInDeck(deckId, deckSlotNo, icon->EquipSlotNo, equipDataId);
    const ParamDeck::DeckSlot& slot = Decks().GetDeck(deckId).GetSlot(deckSlotNo);
    // A locked place is passed over. With place 1 just filled and 2 taken, the selection goes to 3
    // if that is open and empty, and otherwise stays at 1. slot is a reference, so it includes the
    // piece set above.
    const int32_t next = NextPlace(icon->EquipSlotNo, ParamDeck::EquipNum, [&](int32_t place) {
        return CharaUtility::IsOpenEquipSlot(place) && slot.GetEquipId(place) < 1;
    });
    _deckController->ChangeSelectedEquip(deckId, deckSlotNo, next);
    RefreshList();
    if (CharaDeckLineView* line = _deckController->GetDeckLine(deckId, deckSlotNo)) line->Refresh();
    _deckController->UpdateDeckPower();
}

void PageEditDeck::ChangeEquipAutomaticaly(int32_t deckId, int32_t deckSlotNo) {
    const int32_t charaDataId = Decks().GetDeck(deckId).GetSlot(deckSlotNo).CharaId;
    // The character's own pieces are taken off first, so that they count as free when the best
    // ones are chosen.
    SetEquips(deckId, deckSlotNo, {});
    SetEquips(deckId, deckSlotNo, ParamDeckUtility::GetAutoEdittedEquipList(deckId, charaDataId));
    _deckController->Reset(deckId);
}

// --- Battle items ----------------------------------------------------------------------------------------

void PageEditDeck::OnSelectItemEvent(int32_t deckId, int32_t slotNo) { OpenEditItem(deckId, slotNo, true); }

void PageEditDeck::OnRemoveItemEvent(int32_t deckId, int32_t slotNo) {
    if (!_editController->IsPlaying() || !TakesTaps()) return;
    // 0 empties the place. The deck is changed before the views and the list are refreshed, as
    // both read from it.
    Decks().SetItemInDeck(deckId, slotNo, 0);
    _deckController->ChangeSelectedItem(slotNo);
    _deckController->Refresh();
    RefreshList();
}

void PageEditDeck::OnEditItemViewEvent(EditItemCommand command, int32_t deckId, int32_t itemId) {
    if (!TakesTaps()) return;
    if (command == EditItemCommand::End) return EndListOrPage();
    // The item goes into the selected place, since the command carries just the deck and the item.
    const ItemSetBtnView* button = _deckController->GetSelectedItemView();
    if (!button || ParamDeckUtility::IsSetItemInDeck(deckId, itemId)) return;
    Decks().SetItemInDeck(deckId, button->SlotNo, itemId);
    const ParamDeck::Deck& deck = Decks().GetDeck(deckId);
    // From place 4 of 4, with 1 taken and 2 empty, the search wraps round and selects 2. If all
    // are taken, place 4 stays selected.
    _deckController->ChangeSelectedItem(NextPlace(button->SlotNo, ParamDeck::ItemNum,
                                                  [&](int32_t place) { return deck.GetItemId(place) < 1; }));
    RefreshList();
    _deckController->Refresh();
}

// --- Buttons and events ----------------------------------------------------------------------------------

void PageEditDeck::OnButtonEvent(Button& button) {
    if (&button == _btnAutoEdit.Get()) AskForAutoEditOfDeck();
    if (&button == _btnAddDeck.Get()) BuyDeck();
}

void PageEditDeck::AskForAutoEditOfDeck() {
    // The deck number is captured when the question is asked, so the answer applies to the deck
    // that was on show then.
    AskForAutoEdit("DeckModificationScreen_text_44",
                   Guard([this, deckId = _deckController->DeckId] { ChangeCharaAutomaticaly(deckId); }));
}

// Leads to the shop unless the limit of extra decks is reached. The new deck isn't added here but
// in OnGameEvent, when the player's data has changed.
void PageEditDeck::BuyDeck() {
    if (CurrentPlayer().BaseAttr->BaseData.ExtraDeckNum >= GameRules().MaxExtraDeckNum)
        return ShowMessage("DeckModificationScreen_text_15");
    OpenShop(ShopSceneParamer::Display::Resource);
}

void PageEditDeck::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    switch (type) {
        case GameEventType::PlayerParamsChanged:
            // This event also comes for other changes of the player. There is work to do only if
            // the player may have more decks than are shown, such as 6 against 5.
            if (_deckController->GetDeckCount() >= CurrentPlayer().BaseAttr->MaxDeckNum()) break;
            // A deck was bought. Edits of the others stay.
            for (int32_t id = 1; id <= CurrentPlayer().BaseAttr->MaxDeckNum(); ++id) Decks().AddDeck(id);
            ShowDeckNo();
            _deckController->Refresh();
            break;
        case GameEventType::BattleItemEdited:
            _deckController->Refresh();
            break;
        case GameEventType::EquipEditted:
            // param tells which line to redraw. If no such line is found, nothing needs
            // refreshing.
            if (CharaDeckLineView* line = _deckController->GetDeckLine(static_cast<int32_t>(param)))
                line->Refresh();
            break;
        default:
            break;
    }
}

// --- Closing ---------------------------------------------------------------------------------------------

engine::Routine PageEditDeck::PreCloseProcess() {
    // The update below may take a while, and the page shouldn't be closed a second time meanwhile.
    if (PageBaseBg* frame = Frame()) frame->SetIsVisibleBackBtn(false);
    const int32_t deckId = _deckController->DeckId;
    // Leaving with a different deck on show counts as a change even if no deck was edited, so that
    // listeners learn the new number.
    bool isChanged = deckId != _initDeckId;
    // The server refuses an empty deck for the defence, and everything else with it.
    if (isChanged && _movePointParams && _movePointParams->MovePointType == MovePoint::DuelTop &&
        ParamDeckUtility::IsSetCharaInDeck(deckId))
        _deckController->SetForDefenceDeck();
    // Checked after the defence deck is set, so that whatever this changes is still sent. The
    // coroutine waits for the deck update before it looks at the common data.
    if (Decks().IsChanged()) {
        isChanged = true;
        co_await ParamDeckUtility::UpdateDeckProcess();
    }
    if (Decks().IsChangedCommonData()) {
        isChanged = true;
        ParamDeckUtility::UpdateCommonData();
    }
    // Triggered after the updates, with the number of the deck on show, so listeners don't act
    // before the decks have been sent.
    if (isChanged) GameEvent::Trigger(GameEventType::DeckEditted, deckId);
}

// --- The tutorial ----------------------------------------------------------------------------------------

void PageEditDeck::TutorialAutoEdit() { AskForAutoEdit("DeckModificationScreen_text_44", {}); }

// Stands in for the player's yes: it closes the question if one is open and then edits the deck
// itself, because TutorialAutoEdit gives the question no action of its own.
void PageEditDeck::TutorialAutoEditOk() {
    DialogManager& dialogs = *DialogManager::Instance();
    if (const DialogBehaviour* question = dialogs.GetDialog(DialogType::OkYesNo))
        dialogs.CloseDialog(question->Id);
    ChangeCharaAutomaticaly(_deckController->DeckId);
    PlyxEventManager::Instance()->sendTutorialDeckOrLevelFin();
}

// Takes the same way as a tap on the first item place of the deck on show.
void PageEditDeck::TutorialEditItem() { OnSelectItemEvent(_deckController->DeckId, 1); }

}  // namespace game::chara
