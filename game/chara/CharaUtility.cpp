/*
 * Works out the values and powers of characters and decks from the player's stored records and the
 * master data, and answers what he may do with them. Nothing is kept between calls: the records
 * are read afresh through Charas(), so a player must be loaded first. Powers are built in layers:
 * CalcDeckSumPower adds up CalcDeckSlotPower, which lets CalcEquippedParam apply the equipment and
 * then hands the raised values to CalcPower for the grade and the special buff. An id without a
 * record yields zeros or false, so callers can pass on empty slots without testing them.
 */
#include "game/chara/CharaUtility.h"

#include <algorithm>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/chara/OwnedChara.h"

namespace game {
namespace {

// The player and his component are dereferenced without a test, so whatever uses this needs a
// loaded player.
CharaComponent& Charas() { return *PlayerManager::Player()->CharaAttr; }

const CharaMstData* MstOf(const CharaDataShadow& chara) {
    return CharaMstDataManager::Instance()->GetMstById(chara.CharaMstId);
}

// A deck that doesn't exist contains nobody: the loop condition tests it before the first slot is
// read.
bool IsInDeck(int32_t charaDataId, int32_t deckId) {
    const auto deck = Charas().GetDeckById(deckId);
    for (int32_t slotNo = 1; deck && slotNo <= CharaDefine::MAX_CHARA_IN_DECK; ++slotNo)
        if (deck->CharaId(slotNo) == charaDataId) return true;
    return false;
}

// Without a list, or for a character that isn't on it, the buff is 0, which CalcPower turns into a
// factor of 1.
int32_t BuffOf(const CharaUtility::SpecialCharaList* specialCharaList, int32_t charaMstId) {
    const auto* special = specialCharaList ? SpecialCharacter::Find(*specialCharaList, charaMstId) : nullptr;
    return special ? special->Buff : 0;
}

}  // namespace

CharaUtility::CharaList CharaUtility::GetOwnedCharaList() {
    // Works on a list of its own, so that erasing the deleted characters here doesn't remove them
    // from the player's data.
    CharaList charas = Charas().CharaDataList.AllData();
    std::erase_if(charas, [](const auto& chara) { return chara->GetDeleted(); });
    return charas;
}

// --- Parameters ------------------------------------------------------------------------------------------

BaseParam<float> CharaUtility::CalcCharaParam(int32_t charaMstId, int32_t gradeUpNum, int32_t level) {
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(charaMstId);
    if (!mst) return {};
    // Keeps the index within 0 to MaxGradeUpCount: a count of -1 reads the first entry, one that
    // is too high the last.
    const int32_t stage = gradeUpNum < 1 ? 0 : std::min(gradeUpNum, CharaMstData::MaxGradeUpCount);
    // The base value is that of level 1, hence level - 1: a base of 100 with a growth of 2.5 gives
    // 100 + 2.5 * 10 = 125 at level 11.
    const auto at = [&](const CharaMstData::Values& base, const CharaMstData::Rates& growth) {
        return static_cast<float>(base[stage]) + growth[stage] * static_cast<float>(level - 1);
    };
    // Only these three values are computed; the others keep their defaults.
    BaseParam<float> param;
    param.Atk = at(mst->Atk, mst->AtkRate);
    param.Def = at(mst->Def, mst->DefRate);
    param.Hp = at(mst->Hp, mst->HpRate);
    return param;
}

BaseParam<int32_t> CharaUtility::ConvertToIntParam(const BaseParam<float>& param) {
    // The cast drops the fraction, so 12.9 becomes 12 and -12.9 becomes -12. The values must fit
    // into an int32_t.
    const auto whole = [](float value) { return static_cast<int32_t>(value); };
    return {.Atk = whole(param.Atk),
            .Def = whole(param.Def),
            .Hp = whole(param.Hp),
            .Critical = whole(param.Critical),
            .Power = whole(param.Power)};
}

BaseParam<float> CharaUtility::GetEquipParam(int32_t equipDataId) {
    const auto equip = Charas().GetEquipById(equipDataId);
    if (!equip) return {};
    return {.Atk = CharaDataExtensions::AtkRate(*equip),
            .Def = CharaDataExtensions::DefRate(*equip),
            .Hp = CharaDataExtensions::HpRate(*equip),
            .Critical = CharaDataExtensions::CriticalRate(*equip),
            .Avoidance = CharaDataExtensions::AvoidanceRate(*equip)};
}

template <class Number>
BaseParam<Number> CharaUtility::CalcEquippedParam(const CharaDataShadow& chara,
                                                  std::span<const int32_t> equipDataIds) {
    // The percentages are added up first and applied once, so pieces of equipment don't multiply
    // each other: 10 and 20 per cent raise 200 to 260, not to 264. Critical hits and avoidance
    // play no part here.
    BaseParam<Number> rates;
    for (const int32_t equipId : equipDataIds) {
        const BaseParam<float> equip = GetEquipParam(equipId);
        rates.Atk += equip.Atk;
        rates.Def += equip.Def;
        rates.Hp += equip.Hp;
    }
    const auto raised = [](int32_t value, Number rate) {
        // Number has to be a floating-point type, as an integer division would turn each rate
        // below 100 into 0.
        return (rate / 100 + 1) * static_cast<Number>(value);
    };
    BaseParam<Number> param;
    param.Atk = raised(CharaDataExtensions::Atk(chara), rates.Atk);
    param.Def = raised(CharaDataExtensions::Def(chara), rates.Def);
    param.Hp = raised(CharaDataExtensions::Hp(chara), rates.Hp);
    return param;
}
// The template's body is in this source file, so other files can link only against the types
// instantiated here. A further Number needs a line of its own.
template BaseParam<float> CharaUtility::CalcEquippedParam(const CharaDataShadow&, std::span<const int32_t>);
template BaseParam<double> CharaUtility::CalcEquippedParam(const CharaDataShadow&, std::span<const int32_t>);

// --- Power -----------------------------------------------------------------------------------------------

int32_t CharaUtility::CalcPower(int32_t level, float atk, float def, float hp) {
    // The qualification matters: without it the name would find this very function, which would
    // call itself without end.
    return game::CalcPower(level, atk, def, hp);
}

int32_t CharaUtility::CalcPower(const CharaDataShadow& charaData, float atk, float def, float hp,
                                int32_t specialBuff) {
    // The grade counts as additional levels, looked up by rarity and number of ascensions. If the
    // master data lack the character, its bare level is used.
    int32_t level = charaData.Level;
    if (const CharaMstData* mst = MstOf(charaData))
        level += CharaLevelUpMstDataManager::Instance()->GetGradeLevel(mst->Rarity, charaData.GradeUpCount);
    // Converted before the division, because 2500 / 10000 in integers would be 0. A buff of 2500
    // gives a factor of 1.25, one of 0 leaves the values alone. It raises the values, not the
    // level.
    const float k = static_cast<float>(specialBuff) / 10000 + 1;
    return CalcPower(level, k * atk, k * def, k * hp);
}

int32_t CharaUtility::CalcCharaPower(int32_t charaDataId, int32_t specialBuff) {
    const auto chara = Charas().GetCharaDataById(charaDataId);
    if (!chara) return 0;
    // With no equipment the rates stay 0, and the values are merely converted to float.
    const BaseParam<float> param = CalcEquippedParam(*chara, {});
    return CalcPower(*chara, param.Atk, param.Def, param.Hp, specialBuff);
}

int32_t CharaUtility::CalcDeckSlotPower(int32_t deckId, int32_t deckSlotNo,
                                        const SpecialCharaList* specialCharaList) {
    const DeckShadowEx::Slot slot = Charas().GetDeckSlotBySlotNo(deckId, deckSlotNo);
    const auto chara = Charas().GetCharaDataById(slot.CharaId);
    // A slot without a character counts as 0, so CalcDeckSumPower can go through all slots of a
    // deck that is only partly filled.
    if (!chara) return 0;
    // The span points into a temporary array, which lives until the call returns;
    // CalcEquippedParam doesn't keep it.
    const auto param = CalcEquippedParam(*chara, std::array{slot.Equip1Id, slot.Equip2Id, slot.Equip3Id});
    return CalcPower(*chara, param.Atk, param.Def, param.Hp, BuffOf(specialCharaList, chara->CharaMstId));
}

int32_t CharaUtility::CalcDeckSumPower(int32_t deckId, const SpecialCharaList* specialCharaList) {
    float sum = 0;
    for (int32_t slotNo = 1; slotNo <= CharaDefine::MAX_CHARA_IN_DECK; ++slotNo)
        sum += static_cast<float>(CalcDeckSlotPower(deckId, slotNo, specialCharaList));
    return static_cast<int32_t>(sum);
}

// --- What is possible ------------------------------------------------------------------------------------

bool CharaUtility::IsOpenEquipSlot(int32_t slotNo) {
    // The levels stand in the order of the slots, as slot 1 reads entry 0. The range is tested
    // before the array is read, and MAX_EQUIP_SLOT must not exceed its three entries.
    const PlayerSystemConst& rules = GameRules();
    const int32_t openLevels[] = {rules.EquipSlot1OpenLevel, rules.EquipSlot2OpenLevel,
                                  rules.EquipSlot3OpenLevel};
    return slotNo >= 1 && slotNo <= CharaDefine::MAX_EQUIP_SLOT &&
           PlayerManager::Player()->BaseAttr->BaseData.Level >= openLevels[slotNo - 1];
}

// Below the level cap this is true. At the cap of an earlier grade it is false until the character
// ascends, even if its skill could rise.
bool CharaUtility::IsEnableExecLevelup(int32_t charaDataId) {
    const OwnedChara chara(charaDataId);
    if (!chara) return false;
    // At the highest level of the last grade, the skill can still rise.
    return !chara.IsAtLevelCap() || (!chara.IsSkillFull() && chara.IsFullyAscended());
}

bool CharaUtility::IsEnableUseDeckForBattle(int32_t deckId) {
    const auto deck = Charas().GetDeckById(deckId);
    return deck && !deck->IsEmpty();
}

std::vector<bool> CharaUtility::GetListIsCharaInDeck(int32_t charaDataId) {
    std::vector<bool> isInDeck;
    // Decks count from 1 but the result from 0, so entry 0 stands for deck 1.
    for (int32_t deckId = 1; deckId <= PlayerManager::Player()->BaseAttr->MaxDeckNum(); ++deckId)
        isInDeck.push_back(IsInDeck(charaDataId, deckId));
    return isInDeck;
}

int32_t CharaUtility::GetCharaStatus(int32_t charaDataId, int32_t deckId) {
    const OwnedChara chara(charaDataId);
    if (!chara) return CharaStatus::None;
    const bool isInDeck = deckId != 0 ? IsInDeck(charaDataId, deckId)
                                      : std::ranges::count(GetListIsCharaInDeck(charaDataId), true) > 0;
    int32_t status = CharaStatus::None;
    if (CharaDataExtensions::GetIsLock(*chara)) status |= CharaStatus::Lock;
    if (PlayerManager::Player()->BaseAttr->Battle.FavoriteCharaId == charaDataId)
        status |= CharaStatus::Favor;
    if (isInDeck) status |= CharaStatus::SetInDeck;
    // Follows IsEnableExecLevelup, not the level alone: the bit is also set at the cap of a grade
    // that isn't the last, and stays unset at the highest level while the skill can rise.
    if (!IsEnableExecLevelup(charaDataId)) status |= CharaStatus::MaxLevel;
    if (chara.IsFullyAscended()) status |= CharaStatus::MaxAscension;
    return status;
}

const char* CharaUtility::GetCharaStatusTextId(int32_t status) {
    // The order is the priority, as the first bit that is set decides: a locked character in a
    // deck gets the text for Lock.
    constexpr std::pair<int32_t, const char*> Texts[] = {
        {CharaStatus::Favor, "CharacterScreen_text_33"},
        {CharaStatus::Lock, "CharacterScreen_text_56"},
        {CharaStatus::SetInDeck, "CharacterScreen_text_32"},
        {CharaStatus::MaxLevel, "CharacterScreen_text_57"},
        {CharaStatus::MaxAscension, "CharacterScreen_text_58"},
    };
    for (const auto& [flag, textId] : Texts)
        if (status & flag) return textId;
    return "";
}

int32_t CharaUtility::GetDiffCountBadge() {
    // The ids that the player has already seen. An owned character counts as new as long as its id
    // isn't among them.
    const auto& seen = Charas().PrevCharaDataIdList;
    return static_cast<int32_t>(
        std::ranges::count_if(Charas().CharaDataList.AllData(), [&](const auto& chara) {
            return !chara->GetDeleted() && std::ranges::find(seen, chara->Id) == seen.end();
        }));
}

}  // namespace game
