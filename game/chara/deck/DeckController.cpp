/*
 * Runs the deck editor's scrolling pages, one page for each deck, with the lines, items, toggles
 * and total power of the deck in view. DeckId names that deck, and scrolling changes it through
 * UpdateDeckNo. Pages are all made at once, but lines only for the deck in view and its two
 * neighbours. Changes are written to ParamDeck, and the views then read them from there. Setup has
 * to come first, and SetEditMode switches the lines, the items and the scroller together.
 */
#include "game/chara/deck/DeckController.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "framework/dialog/MessageBox.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/deck/ParamDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

using engine::Button;
using engine::Object;
using engine::Toggle;
using engine::Tweens;

namespace {

// The number of decks in the editor. A deck that was just bought is added by PageEditDeck::OnGameEvent.
int32_t MaxDeckNum() { return static_cast<int32_t>(ParamDeck::Instance().DeckList.size()); }

}  // namespace

void DeckController::Awake() {
    // Remembered before any animation has moved the marker; UpdateDeckPower puts it back here
    // before each new one.
    _defUpIconPos = _iconPowerUp->GetObject().place.Position();
    _iconPowerUp->GetObject().SetActive(false);
    _itemSetBtnNode->SetActive(true);
    _recommendDeckSelectNode->SetActive(true);
}

void DeckController::Setup(int32_t deckId, SpecialCharas specialCharaList) {
    // Both fields are needed by CreateNecessaryDeckNode, which makes lines around DeckId and hands
    // the list to them.
    DeckId = deckId;
    _specialCharaList = std::move(specialCharaList);
    _deckScroller->HPageNum = 0;  // CreateNecessaryDeckNode sets the real number
    CreateNecessaryDeckNode();
    _deckScroller->OnScrollEvent.Add(*this, [this] { OnDeckScrollEvent(); });
    // The scroller counts pages from 0, decks count from 1.
    _deckScroller->ScrollTo(DeckId - 1, 0, false);
    _deckScroller->ForceResetPosition = true;

    const auto bind = [this](Button& button) {
        BindDelayedTap(button, [this](Button& tapped) { OnButtonEvent(tapped); });
    };
    bind(*_btnDeckScrollL);
    bind(*_btnDeckScrollR);
    for (const auto& item : _itemSetBtnViewList) {
        bind(*item->BtnIcon());
        bind(*item->BtnRemove());
    }
    for (Toggle* toggle :
         {_btnSetQuestDeck.Get(), _btnSetGigantDeck.Get(), _btnSetDuelDeck.Get(), _btnSetDuelDefDeck.Get()})
        ButtonExtension::OnValueChangedExt(
            *toggle, [this](Toggle& changed) { OnDeckCategorySelectEvent(changed); },
            UiSound::Play_ui_select_a);
    UpdateDeckNo(deckId);
    // Set last: until then OnDeckCategorySelectEvent ignores the toggles, so building the page
    // can't change which deck is used for what.
    _isInit = true;
}

// --- The decks' pages ------------------------------------------------------------------------------------

// Makes a page for each deck. The pages near the one in view get their lines, the others are still empty.
void DeckController::CreateNecessaryDeckNode() {
    const int32_t count = MaxDeckNum();
    // The node is only the pattern for the copies. It stays hidden, and each copy has to be
    // switched on.
    _deckNode->SetActive(false);
    while (GetDeckCount() < count) {
        Object* page = engine::Layout::Clone(*_deckNode, _deckNode->Parent());
        page->SetActive(true);
        _deckNodeList.emplace_back(page);
    }
    // The scroller is rebuilt only when the number of decks has changed. Setup's 0 makes the first
    // call do it.
    if (_deckScroller->HPageNum != count) {
        _deckScroller->HPageNum = count;
        _deckScroller->VPageNum = 1;
        _deckScroller->Refresh();
        _deckScroller->ForceResetPosition = true;
    }
    for (Object* dots : {_deckIndexNode1.Get(), _deckIndexNode2.Get()}) {
        while (dots->ChildCount() < count) engine::Layout::Clone(dots->Child(0), dots);
        // Surplus dots are hidden, not destroyed. The first dot has to exist, as it is the pattern
        // for the others.
        for (int32_t i = 0; i < dots->ChildCount(); ++i) dots->Child(i).SetActive(i < count);
    }
    CreateNecessaryDeck();
}

int32_t DeckController::NextDeck(int32_t step) const {
    const int32_t count = MaxDeckNum();
    // Goes round in a circle. With 5 decks, deck 1 and step -1 give (5 + 0 - 1) % 5 + 1 = 5, and
    // deck 5 with step 1 gives 10 % 5 + 1 = 1. Adding the count keeps the left side from going
    // negative, where % would give a negative rest.
    return (count + DeckId - 1 + step) % count + 1;
}

bool DeckController::CreateNecessaryDeck() {
    bool isCreated = false;
    // With one or two decks the same number comes up more than once; CreateDeckIfEmpty skips the
    // repeats.
    for (const int32_t deckId : {DeckId, NextDeck(-1), NextDeck(1)})
        if (CreateDeckIfEmpty(deckId)) isCreated = true;
    if (isCreated) {
        _deckScroller->ForceResetPosition = true;
        engine::RebuildNow(*_deckNode->Parent());
    }
    return isCreated;
}

bool DeckController::CreateDeckIfEmpty(int32_t deckId) {
    // Keeps each deck from getting its lines twice. 0 stands for no deck.
    if (deckId == 0 || std::ranges::count(_createdDeckIdList, deckId) > 0) return false;
    // The page must have been made by CreateNecessaryDeckNode already; at() throws for a deck
    // without one.
    Object& page = *_deckNodeList.at(deckId - 1);
    for (int32_t slotNo = 1; slotNo <= ParamDeck::SlotNum; ++slotNo) {
        CharaDeckLineView* line = CharaDeckLineView::Create(deckId, slotNo, _specialCharaList, &page);
        // The taps are bound once, when the line is made. Later refreshes change only what it
        // shows.
        BindLine(*line);
        lines_.emplace_back(line);
        line->Reset();
    }
    // Lays the lines out once. Then the layout is switched off, since animations move the lines.
    engine::RebuildNow(page);
    page.Get<engine::HorizontalGroup>()->SetEnabled(false);
    _createdDeckIdList.push_back(deckId);
    return true;
}

void DeckController::BindLine(CharaDeckLineView& line) {
    // Taps don't count while the decks scroll.
    const auto bind = [this](Button& button, std::function<void()> action) {
        // The scroller is asked when the tap takes effect, not when it is bound.
        BindDelayedTap(button, [this, action = std::move(action)] {
            if (!_deckScroller->IsMoving()) action();
        });
    };
    bind(*line.BtnCharaIcon(), [this, &line] { OnCharaSelected(line); });
    bind(*line.BtnCharaRemove(), [this, &line] {
        if (!line.IsPlaying()) OnCharaRemoved(line);
    });
    for (const auto& icon : line.EquipIconList()) {
        bind(*icon->BtnIcon(), [this, icon] { OnCharaEquipSelected(*icon); });
        bind(*icon->BtnRemove(), [this, icon] { OnRemoveEquipEvent(*icon); });
    }
}

// --- What is shown ---------------------------------------------------------------------------------------

void DeckController::UpdateDeckNo(int32_t deckId) {
    // Shows another deck without animation: name, dots, items, toggles and power. Lines aren't
    // touched, since each deck has its own on its page.
    DeckId = deckId;
    const ParamDeck& decks = ParamDeck::Instance();
    const ParamDeck::Deck& deck = ParamDeck::Instance().GetDeck(deckId);
    _deckName->SetText(deck.GetName());
    for (int32_t i = 0; i < _deckIndexNode2->ChildCount(); ++i)
        _deckIndexNode2->Child(i).Get<engine::Image>()->SetEnabled(i + 1 == deckId);
    for (int32_t item = 1; item <= _itemSetBtnViewList.Count(); ++item)
        _itemSetBtnViewList[item - 1]->SetData(deck.GetItemId(item), item);

    const auto show = [deckId](Toggle& toggle, int32_t chosen) {
        // Set without the event, which would otherwise run OnDeckCategorySelectEvent and write the
        // choice back while it is only being shown.
        ButtonExtension::SetIsOnWidthoutEvent(toggle, deckId == chosen);
    };
    show(*_btnSetQuestDeck, decks.DeckIdForQuest);
    show(*_btnSetGigantDeck, decks.DeckIdForGigant);
    show(*_btnSetDuelDeck, decks.DeckIdForDuel);
    show(*_btnSetDuelDefDeck, decks.DeckIdForDuelDefence);

    // Sets the number at once. A running animation would count up to another deck's power.
    _tweenAnim.Kill();
    _iconPowerUp->GetObject().SetActive(false);
    _tempCurrentPower = ParamDeckUtility::CalcDeckSumPower(deckId, _specialCharaList);
    _deckPower->SetText(std::to_string(_tempCurrentPower));
}

// Compares the new total with the one shown last. From 1200 to 1500 the number counts up and the
// marker rises and fades; from 1200 to 900 it counts down without the marker.
void DeckController::UpdateDeckPower() {
    const int32_t old = _tempCurrentPower;
    _tempCurrentPower = ParamDeckUtility::CalcDeckSumPower(DeckId, _specialCharaList);
    Object& marker = _iconPowerUp->GetObject();
    marker.SetActive(false);
    // The old count has to stop before the text is set, or it would go on overwriting it.
    _tweenAnim.Kill();
    if (_tempCurrentPower == old) {
        _deckPower->SetText(std::to_string(old));
        return;
    }
    engine::Sequence steps(*this);
    steps.Append(Tweens::Number(*_deckPower, old, _tempCurrentPower, 1,
                                [this](int power) { _deckPower->SetText(std::to_string(power)); }));
    if (_tempCurrentPower > old) {
        constexpr float Time = 1.8f, Height = 10;
        marker.SetActive(true);
        // An earlier run may have been stopped halfway, so position and colour are set anew.
        marker.place.SetPosition(_defUpIconPos);
        _iconPowerUp->SetColor({});
        steps.Join(Tweens::Fade(*_iconPowerUp, 0, Time)).Join(Tweens::MoveY(marker, Height, Time));
    }
    _tweenAnim = steps;
}

void DeckController::Refresh() {
    CreateNecessaryDeckNode();
    UpdateDeckNo(DeckId);
    // UpdateDeckNo has just stored the present total, so this finds no difference and starts no
    // animation. To see the number count, call UpdateDeckPower alone after the change, as
    // OnRemoveEquipEvent does.
    UpdateDeckPower();
    _deckScroller->ForceResetPosition = true;
}

void DeckController::Reset(int32_t deckId) {
    // Deck 0 means the lines of all decks.
    for (const auto& line : lines_)
        if (deckId == 0 || line->DeckId == deckId) line->Reset();
    for (const auto& item : _itemSetBtnViewList) item->Reset();
    Refresh();
}

void DeckController::PlayAutoSetDeckAnim() {
    constexpr float Interval = 0.1f, Time = 0.36f;
    float delay = 0;
    // CreateDeckIfEmpty adds lines in the order of their places, so they rise one after another:
    // the third starts after 0.2.
    for (const auto& line : lines_) {
        if (line->DeckId != DeckId) continue;
        line->RiseIn(delay, Time);
        delay += Interval;
    }
}

// --- Editing ---------------------------------------------------------------------------------------------

void DeckController::SetEditMode(EditMode mode, int32_t slotNo, int32_t slotNo2) {
    // What slotNo means depends on the mode: the character's place for Chara and Equip, the item's
    // place for Item. slotNo2 is used only for Equip, as the place of the equipment on that
    // character.
    _editMode = mode;
    SetIsPauseScroller(mode != EditMode::None);
    if (mode == EditMode::None) {
        _itemEditCanvas->ClearSorting();
        // Leaving a mode resets the lines of every deck, while entering one changes only those of
        // the deck in view.
        return Reset(0);
    }
    if (mode == EditMode::Item) {
        _itemEditCanvas->SetSorting(EditedSorting);
        for (const auto& item : _itemSetBtnViewList) item->SetIsEditMode(true);
        ChangeSelectedItem(slotNo);
    }
    for (const auto& line : lines_) {
        if (line->DeckId != DeckId) continue;
        line->SetEditMode(mode, mode == EditMode::Equip && line->DeckSlotNo == slotNo ? slotNo2 : 0);
        if (mode == EditMode::Chara) line->SetIsSelectChara(line->DeckSlotNo == slotNo);
    }
}

void DeckController::SetIsPauseScroller(bool isPause) {
    // The change comes three frames late. On a pause the page is first put exactly in place,
    // because a scroller switched off in mid-movement would leave it between two decks.
    CoroutineBehaviour::CallWaitForFrames(3, Guard([this, isPause] {
                                              _btnDeckScrollL->GetObject().SetActive(!isPause);
                                              _btnDeckScrollR->GetObject().SetActive(!isPause);
                                              if (isPause) _deckScroller->ScrollTo(DeckId - 1, 0, false);
                                              _deckScroller->SetIsEnabled(!isPause);
                                          }));
}

void DeckController::SetForDefenceDeck() { ParamDeck::Instance().DeckIdForDuelDefence = DeckId; }

void DeckController::ChangeSelectedChara(int32_t deckId, int32_t deckSlotNo) {
    // Goes through the lines of all decks, so that a choice made earlier on another page is
    // cleared too.
    for (const auto& line : lines_)
        line->SetIsSelectChara(line->DeckId == deckId && line->DeckSlotNo == deckSlotNo);
}

void DeckController::ChangeSelectedItem(int32_t slotNo) {
    for (const auto& item : _itemSetBtnViewList) item->SetIsSelect(item->SlotNo == slotNo);
}

void DeckController::ChangeSelectedEquip(int32_t deckId, int32_t deckSlotNo, int32_t equipSlotNo) {
    if (CharaDeckLineView* line = GetDeckLine(deckId, deckSlotNo)) line->ChangeIsSelectedEquip(equipSlotNo);
}

// --- Finding lines and icons -----------------------------------------------------------------------------

namespace {

// Gives the first element that passes the test, or null. The test gets the object itself, so the
// list must not hold empty references.
template <class List, class Test>
auto FirstOf(const List& list, Test test) -> decltype(list.begin()->Get()) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& one) { return test(*one); });
    return found != list.end() ? found->Get() : nullptr;
}

}  // namespace

CharaDeckLineView* DeckController::GetDeckLine(int32_t deckId, int32_t slotNo) const {
    return FirstOf(lines_, [&](const auto& l) { return l.DeckId == deckId && l.DeckSlotNo == slotNo; });
}
CharaDeckLineView* DeckController::GetDeckLine(int32_t charaDataId) const {
    // An empty place has the id 0, so asking for 0 finds the first empty line among all the decks
    // made so far.
    return FirstOf(lines_, [&](const auto& line) { return line.GetCharaDataId() == charaDataId; });
}
CharaDeckLineView* DeckController::GetSelectedLine() const {
    return FirstOf(lines_, [](const auto& line) { return line.IsSelect(); });
}
ItemSetBtnView* DeckController::GetSelectedItemView() const {
    return FirstOf(_itemSetBtnViewList, [](const auto& item) { return item.IsSelect(); });
}
EquipIconView* DeckController::GetSelectedEquipView(int32_t deckId, int32_t slotNo) const {
    const CharaDeckLineView* line = GetDeckLine(deckId, slotNo);
    return line ? line->GetSelectedEquipIcon() : nullptr;
}

// --- Taps ------------------------------------------------------------------------------------------------

void DeckController::OnButtonEvent(Button& button) {
    const bool isLeft = &button == _btnDeckScrollL.Get();
    if (isLeft || &button == _btnDeckScrollR.Get()) {
        // NextDeck counts from 1, the scroller from 0. While it moves, the tap is dropped.
        if (!_deckScroller->IsMoving()) _deckScroller->ScrollTo(NextDeck(isLeft ? -1 : 1) - 1, 0);
        return;
    }
    for (const auto& item : _itemSetBtnViewList) {
        if (&button == item->BtnRemove()) return OnBattleItemRemoved(DeckId, item->SlotNo);
        // The icon carries a second button for its disabled state; a tap on either counts as a tap
        // on the item.
        if (&button != item->BtnIcon() && &button != item->BtnIcon()->BtnDisable()) continue;
        // While items are edited, a tap only moves the selection. Otherwise it is passed on with
        // the deck and the place.
        if (_editMode == EditMode::Item) return ChangeSelectedItem(item->SlotNo);
        return OnBattleItemSelected(DeckId, item->SlotNo);
    }
}

void DeckController::OnDeckScrollEvent() {
    // Comes before CreateNecessaryDeck, which looks for missing lines around the new DeckId. The
    // test avoids redrawing the same deck at each scroll event.
    if (_deckScroller->HIndex + 1 != DeckId) UpdateDeckNo(_deckScroller->HIndex + 1);
    CreateNecessaryDeck();
    OnDeckScrolled();
}

// There is always a deck for each use: switching its toggle off switches it on again.
void DeckController::OnDeckCategorySelectEvent(Toggle& toggle) {
    if (!_isInit) return;
    // A deck without characters can't be chosen for a use: the player gets a message, and the
    // toggle goes off again without raising another event.
    if (!ParamDeckUtility::IsSetCharaInDeck(DeckId)) {
        ShowMessage("DeckModificationScreen_text_42", "DeckModificationScreen_text_41");
        ButtonExtension::SetIsOnWidthoutEvent(toggle, false);
        return;
    }
    ParamDeck& decks = ParamDeck::Instance();
    if (&toggle == _btnSetQuestDeck.Get()) decks.DeckIdForQuest = DeckId;
    if (&toggle == _btnSetGigantDeck.Get()) decks.DeckIdForGigant = DeckId;
    if (&toggle == _btnSetDuelDeck.Get()) decks.DeckIdForDuel = DeckId;
    if (&toggle == _btnSetDuelDefDeck.Get()) decks.DeckIdForDuelDefence = DeckId;
    // Sets all four toggles from the stored numbers, which is what switches a toggle back on after
    // a tap has put it off.
    UpdateDeckNo(DeckId);
}

void DeckController::OnRemoveEquipEvent(EquipIconView& icon) {
    icon.SetEquipDataId(-1);
    // The deck has to be changed before the power is summed, or the total would still count the
    // removed piece. OnCharaEquipRemoved comes last and finds everything up to date.
    ParamDeck::Instance().SetEquipInDeck(icon.DeckId, icon.DeckSlotNo, icon.EquipSlotNo, 0);
    UpdateDeckPower();
    OnCharaEquipRemoved(icon);
}

}  // namespace game::chara
