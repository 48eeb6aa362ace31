/*
 * Shows one place of a deck: the character, its level and power, and its equipment icons. The line
 * stores only the deck and place numbers and reads the character from ParamDeck at each Refresh,
 * so it shows a change only after being refreshed. Refresh branches into a filled and an empty
 * look. The edit mode decides which buttons and icons react, and Reset brings the line back to the
 * plain state.
 */
#include "game/chara/deck/CharaDeckLineView.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/deck/ParamDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

using engine::Tweens;

// Stores the numbers and the list of special characters but draws nothing yet; DeckController
// calls Reset on the new line for that. The parent must exist, since its layer is passed on to the
// whole line.
CharaDeckLineView* CharaDeckLineView::Create(int32_t deckId, int32_t deckSlotNo,
                                             const SpecialCharas& specialCharaList, engine::Object* parent) {
    // Created with its parent: without one, the line's canvas would take the size of the screen, and keep it.
    engine::Object* object = engine::Instantiate("Chara/PageEdit/CharaDeckLine", parent);
    auto* line = object ? object->Get<CharaDeckLineView>() : nullptr;
    if (!line) return nullptr;
    object->SetLayer(parent->Layer(), true);
    line->DeckId = deckId;
    line->DeckSlotNo = deckSlotNo;
    line->_specialCharaList = specialCharaList;
    object->SetName(engine::Format("CharaDeckLine{0}", deckSlotNo));
    return line;
}

void CharaDeckLineView::Awake() {
    CharaUtility::SetUpSpecialMark(*_iconEventBuff, 1);
    SetEditMode(EditMode::None, 0);
}

int32_t CharaDeckLineView::GetCharaDataId() const {
    // Decks and places count from 1. A line whose numbers are still 0 counts as empty and never
    // reaches ParamDeck.
    return DeckId < 1 || DeckSlotNo < 1 ? 0
                                        : ParamDeck::Instance().GetDeck(DeckId).GetSlot(DeckSlotNo).CharaId;
}

// --- What it shows ---------------------------------------------------------------------------------------

void CharaDeckLineView::Refresh() {
    const OwnedChara chara(GetCharaDataId());
    // An empty place has to leave here, because everything below, RefreshParams included, reads
    // the character without a test.
    if (!chara) return RefreshToEmpTyHud();
    const CharaMstData& mst = chara.Mst();

    _charaEmpty->SetActive(false);
    _charaRoot->SetActive(true);
    _attributeBg->SetSprite(CharaUtility::GetAttributeDeckBg(mst.Attribute));
    // Taken from the edit mode, so that a refresh in the middle of editing keeps the button as it
    // should be.
    _btnCharaRemove->GetObject().SetActive(_editMode == EditMode::Chara);
    _equipNode->SetActive(true);
    const ParamDeck::DeckSlot& slot = ParamDeck::Instance().GetDeck(DeckId).GetSlot(DeckSlotNo);
    // Equipment places count from 1, the icons in the list from 0.
    for (int32_t equip = 1; equip <= _equipIconList.Count(); ++equip)
        _equipIconList[equip - 1]->SetData(DeckId, DeckSlotNo, slot.GetEquipId(equip), equip);

    _iconRarity->SetRarity(mst.Rarity);
    _iconAscension->Setup(chara);
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst.Attribute, true));
    _iconChara.Load(&AssetManager::AsyncLoadCharacterIcon, mst.Id);
    RefreshParams();
}

void CharaDeckLineView::RefreshToEmpTyHud() {
    _attributeBg->SetSprite(engine::LoadSprite("AtlasUI/chara/img_card_bgEdit"));
    _charaEmpty->SetActive(true);
    _charaRoot->SetActive(false);
    _equipNode->SetActive(false);
    _btnCharaRemove->GetObject().SetActive(false);
}

void CharaDeckLineView::RefreshParams() {
    const OwnedChara chara(GetCharaDataId());
    // Both numbers include the bonus list; they differ only in whether the equipment counts.
    const auto power = [this](bool withEquipment) {
        return std::to_string(
            ParamDeckUtility::CalcCharaParamByDeckSlotId(DeckId, DeckSlotNo, withEquipment, _specialCharaList)
                .Power);
    };
    _name->SetTextId(chara.Mst().NameId);
    _power->SetText(power(false));
    _powerAll->SetText(power(true));
    _textLevel->SetText(engine::Format("{0}/{1}", chara->Level, chara.LevelCap()));
    _iconEventBuff->GetObject().SetActive(SpecialCharacter::Find(_specialCharaList, chara->CharaMstId));
}

// --- How it can be edited --------------------------------------------------------------------------------

void CharaDeckLineView::Reset() {
    // The mode has to be reset before Refresh, which reads it to show or hide the remove button.
    SetIsSelectChara(false);
    SetEditMode(EditMode::None, 0);
    Refresh();
}

// Only None takes back what the other modes switched on, so leaving a mode has to go through it.
void CharaDeckLineView::SetEditMode(EditMode mode, int32_t param) {
    _editMode = mode;
    switch (mode) {
        case EditMode::None:
            _equipOverrideCanvas->ClearSorting();
            _charaSelectFrame->SetActive(false);
            _btnCharaRemove->GetObject().SetActive(false);
            for (const auto& icon : _equipIconList) icon->Reset();
            break;
        case EditMode::Chara:
            _btnCharaRemove->GetObject().SetActive(GetCharaDataId() > 0);
            break;
        case EditMode::Equip:
            // If place 2 of one line's equipment is edited, that line gets 2 and the deck's other
            // lines get 0. Those fall through to the Item case, where their icons stop taking
            // touches.
            if (param != 0) {
                _equipOverrideCanvas->SetSorting(EditedSorting);
                for (const auto& icon : _equipIconList) icon->SetIsEditMode(true);
                ChangeIsSelectedEquip(param);
                break;
            }
            [[fallthrough]];
        case EditMode::Item:
            for (const auto& icon : _equipIconList) icon->SetIsTouchEnable(false);
            break;
    }
}

void CharaDeckLineView::SetIsSelectChara(bool isSelect) {
    isSelect_ = isSelect;
    _charaSelectFrame->SetActive(isSelect);
}

void CharaDeckLineView::ChangeIsSelectedEquip(int32_t slotNo) {
    // This also deselects the icon chosen before. A number that no icon has leaves none selected.
    for (const auto& icon : _equipIconList) icon->SetIsSelect(icon->EquipSlotNo == slotNo);
}

EquipIconView* CharaDeckLineView::GetSelectedEquipIcon() const {
    const auto found =
        std::ranges::find_if(_equipIconList, [](const auto& icon) { return icon->IsSelect(); });
    return found != _equipIconList.end() ? found->Get() : nullptr;
}

// The flag is set before the animation starts and cleared by its end; DeckController ignores the
// remove button while it is set.
void CharaDeckLineView::PlayChangeAnimation() {
    isPlaying_ = true;
    RiseIn(0, 0.4f).OnComplete([this] { isPlaying_ = false; });
}

engine::Tween CharaDeckLineView::RiseIn(float delay, float seconds) {
    constexpr float Below = 200;
    riseIn_.Complete();  // so that the line starts from its resting place
    engine::Object& line = GetObject();
    const float rest = line.place.Position().y;
    auto& group = line.GetOrAdd<engine::CanvasGroup>();
    // The line is moved down and made transparent at once, not after the delay, so it stays
    // invisible while it waits its turn.
    line.place.SetY(rest - Below);
    group.SetAlpha(0);
    engine::Sequence steps(*this);
    // Append puts the move after the pause, and Join lets the fade run together with the move.
    steps.AppendInterval(delay)
        .Append(Tweens::MoveY(line, rest, seconds).SetEase(engine::Ease::OutCubic))
        .Join(Tweens::Fade(group, 1, seconds).SetEase(engine::Ease::InOutCirc));
    return riseIn_ = steps;
}

void CharaDeckLineView::OnCharaIconLongPressEvent() {
    if (GetCharaDataId() > 0)
        PopupCharaDetail::Open(GetCharaDataId(), false, false, PopupCharaDetail::DisplayMode::Detail);
}

}  // namespace game::chara
