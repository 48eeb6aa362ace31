/*
 * Fills three kinds of character card. CharaIconView shows one of the player's own characters,
 * with the value it is sorted by, its teams and the reason why it can't be chosen. CharaIconView2
 * shows a plain card for a table entry or an owned character, and CharaIconView3 one built from an
 * id and level alone, since another player's records aren't at hand. In the first, SetData stores
 * what to show and Refresh rebuilds the card from the player's records and the tables; the smaller
 * update methods rely on the same cached records.
 */
#include "game/chara/CharaIconView.h"

#include <algorithm>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/CharaData.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupCharaDetail.h"

namespace game {

// --- The card in lists -----------------------------------------------------------------------------------

void CharaIconView::Awake() {
    CharaUtility::SetUpSpecialMark(*_iconEventBuff);
    _iconNew->SetActive(false);
    _iconChara->GetObject().SetActive(false);
    _messageNode->SetActive(false);
}

// All three fields have to be set before Refresh, which reads them through the methods it calls.
void CharaIconView::SetData(CharaIconMode mode, CharaSortType sortType, int32_t charaDataId) {
    Mode = mode;
    SortType = sortType;
    CharaDataId = charaDataId;
    Refresh();
}

float CharaIconView::Height() {
    // Measured at first use and then kept, so a later change of size goes unnoticed. A result of 0
    // isn't kept: the next call measures again.
    if (_height <= 0) _height = GetObject().place.Size().y;
    return _height;
}

// Looks the record up again only when the card has moved on to another character, or when nothing
// was found last time. The reference is to the member itself, which a later lookup can replace;
// Refresh therefore takes a copy.
const std::shared_ptr<CharaDataShadow>& CharaIconView::CachedCharaData() {
    if (!_cachedCharaData || _cachedCharaData->Id != CharaDataId)
        _cachedCharaData = PlayerManager::Player()->CharaAttr->GetCharaDataById(CharaDataId);
    return _cachedCharaData;
}

const CharaMstData* CharaIconView::CachedCharaMst() {
    const auto& chara = CachedCharaData();
    if (!chara) return nullptr;
    // Compares kinds rather than characters, so two characters of the same kind share one lookup.
    if (!_cachedCharaMst || _cachedCharaMst->Id != chara->CharaMstId)
        _cachedCharaMst = CharaMstDataManager::Instance()->GetMstById(chara->CharaMstId);
    return _cachedCharaMst;
}

bool CharaIconView::Refresh() {
    // Forgets what was cached: a new login brings new records, and perhaps new tables.
    _cachedCharaData = nullptr;
    // The ids alone wouldn't reveal the change, since a new record can have the same id as the old
    // one.
    _cachedCharaMst = nullptr;
    const auto chara = CachedCharaData();
    if (!chara) {
        SetIsVisible(false);
        return false;
    }
    const CharaMstData* mst = CachedCharaMst();
    if (!mst) {
        engine::Log::Warning("The character {0} is of a kind that the tables lack: {1}", CharaDataId,
                             chara->CharaMstId);
        return false;
    }
    _name->SetTextId(mst->NameId);
    // Shows the level and its limit, such as "30/40". The limit depends on the grade-ups as well
    // as on the kind of character.
    _level->SetText(
        engine::Format("{0}/{1}", chara->Level,
                       CharaMstDataManager::Instance()->CalcLevelMax(mst->Id, chara->GradeUpCount)));
    const auto [back, front] = CharaUtility::GetCharaIconSprites(mst->Attribute);
    _panelBg->SetSprite(back);
    _panelFront->SetSprite(front);
    _ascensionUi->Setup(OwnedChara(chara));
    _iconElement->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    _iconRarity->SetRarity(mst->Rarity);
    _iconChara.Load(&AssetManager::AsyncLoadCharacterIcon, mst->Id);
    // Has to come before UpdateTeamPlate: this call decides on the new mark, and the team plate
    // then takes it away from a character that is in a deck. In the other order the mark would
    // come back.
    _btnIconSelect->SetIsInteractable(UpdateSelectableStatus());
    UpdateTeamPlate(CharaUtility::GetListIsCharaInDeck(CharaDataId));
    UpdateCharaParam();
    return true;
}

// Lists the decks by number, counted from 1, and at most three of them: a character in decks 1, 2,
// 4 and 5 gets "1,2,4...".
void CharaIconView::UpdateTeamPlate(const std::vector<bool>& isInDeckList) {
    constexpr int MostNumbers = 3;
    std::string numbers;
    int count = 0;
    // Goes on after the third number to find out whether there is a fourth, which adds the dots
    // and ends the loop.
    for (size_t i = 0; i < isInDeckList.size() && count <= MostNumbers; ++i) {
        if (!isInDeckList[i]) continue;
        if (++count > MostNumbers) {
            numbers += "...";
        } else {
            numbers += (count > 1 ? "," : "") + std::to_string(i + 1);
        }
    }
    _teamNode->SetActive(count > 0);
    if (count == 0) return;
    _teamText->SetText(Localize("CharacterScreen_text_02", " " + numbers));
    _iconNew->SetActive(false);
}

void CharaIconView::UpdateCharaParam() {
    const auto chara = CachedCharaData();
    if (!chara) return;
    const CharaMstData* mst = CachedCharaMst();
    // Sorting by type shows a word in place of icon and number. Without a table entry there is no
    // type to name, so the number is shown instead.
    const bool isType = SortType == CharaSortType::Type && mst;
    _paramIcon->GetObject().SetActive(!isType);
    _power->GetObject().SetActive(!isType);
    _paramText->GetObject().SetActive(isType);
    if (isType) return _paramText->SetTextId(CharaUtility::GetCharaTypeName(mst->Type));

    CharaParamType param = CharaParamType::Power;
    int32_t value = 0;
    switch (SortType) {
        case CharaSortType::Atk:
            param = CharaParamType::Atk;
            value = CharaDataExtensions::Atk(*chara);
            break;
        case CharaSortType::Def:
            param = CharaParamType::Def;
            value = CharaDataExtensions::Def(*chara);
            break;
        case CharaSortType::Hp:
            param = CharaParamType::Hp;
            value = CharaDataExtensions::Hp(*chara);
            break;
        // Orders without a number of their own here, such as Id, Level or Rarity, show the power;
        // param already stands at Power.
        default:
            value = CharaUtility::CalcCharaPower(CharaDataId);
    }
    _paramIcon->SetSprite(CharaUtility::GetParamIcon(param));
    _power->SetText(std::to_string(value));
}

// Returns whether the card may be tapped, and on the way sets the new mark and the message. A
// character is new as long as its id is missing from PrevCharaDataIdList.
bool CharaIconView::UpdateSelectableStatus() {
    const auto& seen = PlayerManager::Player()->CharaAttr->PrevCharaDataIdList;
    _iconNew->SetActive(std::ranges::find(seen, CharaDataId) == seen.end());

    // Only the reasons that count in the current mode are kept. In LevelUp a status of 1 | 8 = 9
    // is reduced to 8, so a lock doesn't matter; Base ignores them all, and the modes not named
    // here heed both maxima, 8 | 16 = 24.
    const int32_t matters = Mode == CharaIconMode::Base      ? CharaStatus::None
                            : Mode == CharaIconMode::LevelUp ? CharaStatus::MaxLevel
                            : Mode == CharaIconMode::AscensionUp
                                ? CharaStatus::MaxAscension
                                : CharaStatus::MaxLevel | CharaStatus::MaxAscension;
    const int32_t status = CharaUtility::GetCharaStatus(CharaDataId) & matters;
    std::string textId = CharaUtility::GetCharaStatusTextId(status);
    // True only if MaxLevel is the one bit left. With both maxima the status is 24, and the text
    // chosen above stays.
    if (status == CharaStatus::MaxLevel) {
        // The character can still ascend, or at least improve its skill.
        const OwnedChara chara(CachedCharaData());
        if (chara && !(chara.IsFullyAscended() && chara.IsSkillFull())) textId = "CharacterScreen_text_82";
    }
    ShowMessage(textId);
    // The message doubles as the verdict: a card with a reason to show can't be selected.
    return textId.empty();
}

void CharaIconView::ShowMessage(const std::string& textId) {
    _message->SetTextId(textId);
    _messageNode->SetActive(!textId.empty());
}

void CharaIconView::SetIsVisible(bool isVisible) {
    _root->SetActive(isVisible);
    _btnIconSelect->SetIsInteractable(isVisible);
    // Showing the card doesn't bring back the plate, message and new mark, because whether they
    // belong there depends on the character. Refresh decides that, and also sets the button again
    // by status.
    if (isVisible) return;
    _teamNode->SetActive(false);
    _messageNode->SetActive(false);
    _iconNew->SetActive(false);
}

void CharaIconView::OnLongPressEvent() {
    // An id of 0 means that the card has no character, so there is nothing to open.
    if (CharaDataId != 0) PopupCharaDetail::Open(CharaDataId, false, true, CharaDisplayMode::Detail);
}

// --- The plain card --------------------------------------------------------------------------------------

void CharaIconView2::ShowMst(const CharaMstData& mst) {
    _bgAttribute->SetColor(CharaDefine::CharaBgAttributeColorList[mst.Attribute]);
    _iconRarity->SetRarity(mst.Rarity);
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst.Attribute, true));
    _iconChara.Load(&AssetManager::AsyncLoadCharacterIcon, mst.Id);
}

// A table entry has no grade-ups, so the ascension is hidden. If the id is unknown, the rest of
// the card stays as it was.
void CharaIconView2::SetCharaMstId(int32_t charaMstId) {
    SetIsVisibleAscension(false);
    if (const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(charaMstId)) ShowMst(*mst);
}

void CharaIconView2::SetCharaDataId(int32_t charaDataId) {
    const OwnedChara chara(charaDataId);
    if (!chara) return;
    // The same card may have shown a table entry before, which hid the ascension. ShowMst only
    // sets the sprite of the attribute, so that icon has to be activated here too.
    SetIsVisibleAscension(true);
    _iconAttribute->GetObject().SetActive(true);
    ShowMst(chara.Mst());
    _iconAscension->Setup(chara);
}

void CharaIconView2::SetIsVisibleAscension(bool isVisible) {
    _iconAscension->GetObject().SetActive(isVisible);
}

// Previews the card with another number of grade-ups, without changing the record.
void CharaIconView2::UpdateAssesionUpCount(int32_t charaDataId, int32_t upCount) {
    const OwnedChara chara(charaDataId);
    if (!chara) return;
    // Each grade-up counts as one grade, so the current ones are taken off and the previewed ones
    // added: grade 3 with one grade-up, previewed with two, gives 3 + 2 - 1 = 4, which is B.
    const int32_t gradeNo = CharaDataExtensions::GetGradeNo(*chara) + upCount - chara->GradeUpCount;
    _iconAscension->Setup(gradeNo, upCount, chara.GradeUpCountMax(), chara.Mst().Rarity);
}

// --- Another player's character --------------------------------------------------------------------------

void CharaIconView3::SetData(const Msg::PvpCharaData* data) {
    // An id of 0 leads to the empty slot in the other SetData.
    if (!data) return SetData(0, 0, 0);
    SetData(data->master_id(), data->level(), data->grade_up_count());
}

// The number of grade-ups is accepted but not shown. Ids below 1 stand for an empty slot and
// aren't looked up.
void CharaIconView3::SetData(int32_t charaMstId, int32_t level, int32_t) {
    const CharaMstData* mst =
        charaMstId < 1 ? nullptr : CharaMstDataManager::Instance()->GetMstById(charaMstId);
    _emptyNode->SetActive(!mst);
    _charaNode->SetActive(mst != nullptr);
    // The old contents can stay, since the node that holds the character has just been hidden.
    if (!mst) return;
    _level->SetText(engine::Format("Lv.{0}", level));
    _iconElement->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    _iconCharaBg->SetColor(CharaDefine::CharaBgAttributeColorList[mst->Attribute]);
    _iconRarity->SetRarity(mst->Rarity);
    _iconChara.Load(&AssetManager::AsyncLoadCharacterIcon, charaMstId);
}

}  // namespace game
