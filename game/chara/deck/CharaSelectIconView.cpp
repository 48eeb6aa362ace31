/*
 * Shows a candidate for a deck place and compares it with the character who holds the place now.
 * SetData stores the deck, the sort type and the present holder before it refreshes, because the
 * methods called by a refresh work from these fields. ValueOf gives the number for both sides of
 * the comparison, so that the arrows always follow the current sort type.
 */
#include "game/chara/deck/CharaSelectIconView.h"

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

void CharaSelectIconView::SetData(int32_t deckId, int32_t charaDataId, CharaSortType sortType,
                                  int32_t selectMainCharaId, const SpecialCharas& specialCharaList) {
    DeckId = deckId;
    CharaDataId = charaDataId;
    SortType = sortType;
    _selectMainCharaId = selectMainCharaId;
    _specialCharaIdList = specialCharaList;
    Refresh();
}

void CharaSelectIconView::SetIsVisible(bool isVisible) {
    CharaIconView::SetIsVisible(isVisible);
    // Hiding switches off the parts that this class adds. Showing doesn't switch them on again:
    // UpdateSelectableStatus and UpdateCharaParam decide that.
    if (isVisible) return;
    for (engine::Object* part : {_selectedFrame.Get(), &_btnChange->GetObject(), &_iconParamUp->GetObject(),
                                 &_iconParamDown->GetObject()})
        part->SetActive(false);
}

bool CharaSelectIconView::Refresh() {
    // When the base class reports false, the team plate is left untouched.
    if (!CharaIconView::Refresh()) return false;
    UpdateTeamPlate(ParamDeckUtility::GetListIsCharaInDeck(CharaDataId));
    return true;
}

bool CharaSelectIconView::UpdateSelectableStatus() {
    // These four states are masked out, so they neither show a message nor keep the character from
    // being picked. If no other state is left to give a text, the result is true.
    const int32_t status =
        ParamDeckUtility::GetCharaStatusFlag(CharaDataId, DeckId) &
        ~(CharaStatus::Lock | CharaStatus::Favor | CharaStatus::MaxLevel | CharaStatus::MaxAscension);
    const std::string textId = CharaUtility::GetCharaStatusTextId(status);
    const bool isCurrent = CharaDataId == _selectMainCharaId;
    ShowMessage(textId);
    _btnChange->GetObject().SetActive(!isCurrent);
    _selectedFrame->SetActive(isCurrent);
    return textId.empty();
}

int32_t CharaSelectIconView::ValueOf(const CharaDataShadow* chara) const {
    if (!chara) return 0;
    const int32_t buff = ParamDeckUtility::GetSpecialBuff(*chara, _specialCharaIdList);
    const auto raised = [buff](int32_t value) {
        // The buff counts in ten-thousandths: with a buff of 2500, a value of 1000 becomes 1.25 *
        // 1000 = 1250. The cast cuts off fractions.
        return static_cast<int32_t>((static_cast<float>(buff) / 10000 + 1) * static_cast<float>(value));
    };
    switch (SortType) {
        case CharaSortType::Atk:
            return raised(CharaDataExtensions::Atk(*chara));
        case CharaSortType::Def:
            return raised(CharaDataExtensions::Def(*chara));
        case CharaSortType::Hp:
            return raised(CharaDataExtensions::Hp(*chara));
        default:
            // Power gets the buff as an argument instead of being raised here, so it isn't applied
            // twice.
            return CharaUtility::CalcCharaPower(chara->Id, buff);
    }
}

void CharaSelectIconView::UpdateCharaParam() {
    CharaIconView::UpdateCharaParam();
    const auto& chara = CachedCharaData();
    const int32_t value = ValueOf(chara.get());
    // An empty place counts as 0, so a candidate with a positive value gets the up arrow. Equal
    // values show no arrow.
    const int32_t present =
        ValueOf(PlayerManager::Player()->CharaAttr->GetCharaDataById(_selectMainCharaId).get());
    _power->SetText(std::to_string(value));
    _iconParamUp->GetObject().SetActive(value > present);
    _iconParamDown->GetObject().SetActive(value < present);
    _iconEventBuff->GetObject().SetActive(SpecialCharacter::Find(_specialCharaIdList, chara->CharaMstId));
}

void CharaSelectIconView::OnLongPressEvent() {
    if (CharaDataId != 0)
        PopupCharaDetail::Open(CharaDataId, false, false, PopupCharaDetail::DisplayMode::Detail);
}

}  // namespace game::chara
