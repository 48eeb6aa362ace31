/*
 * Turns the level-up tables into curves of summed experience and works out what feeding characters
 * or equipment to another one would bring. Set-up fills the maps by rarity or curve, and the
 * calculations look their rows up there. A calculation first checks the target, then checks each
 * fed piece and adds up its experience, and at last climbs the curve from the present level. It
 * returns the new level, experience and cost, or a refusal with its code, and leaves the player's
 * records as they are.
 */
#include "data/masterdata/CharaLevelUpMstDataManager.h"

#include <algorithm>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Log.h"

namespace game {
namespace {

using LevelUpData = CharaLevelUpMstDataManager::LevelUpData;
using LevelUpList = CharaLevelUpMstDataManager::LevelUpList;
using Result = LevelUpCaluclationResult;

// The other fields keep their defaults, so a caller should look at the code before the numbers.
Result Refuse(Msg::ResultCode code) { return {.Result = code}; }

// `level` must be from 1 to the length of the curve.
const LevelUpData& RowOf(const LevelUpList& curve, int32_t level) {
    // Level 1 is element 0.
    return curve[static_cast<size_t>(level - 1)];
}

// Climbs from a level as far as the experience reaches. What goes beyond the top is lost.
Result Grow(const LevelUpList& curve, int32_t level, int32_t exp, int64_t gain, size_t fedNum) {
    // Taken before the climb, because the cost is that of the starting level, however many levels
    // are gained.
    const LevelUpData& start = RowOf(curve, level);
    // The experience at which the last level begins is the most that can be held.
    const int32_t most = curve.back().TotalExpForCurrentLevel;
    // The sum is made and capped in 64 bits, so that a large gain can't overflow before it is
    // narrowed.
    const auto newExp = static_cast<int32_t>(std::min<int64_t>(exp + gain, most));
    const auto top = static_cast<int32_t>(curve.size());
    // Say level 2 begins at 100, and level 3, the top, at 300. From level 1 with 50, a gain of 80
    // makes 130 and stops at level 2; a gain of 1000 is capped to 300 and ends at level 3. The
    // check against the curve's length comes first, to keep the row lookup in range.
    while (level < top && !RowOf(curve, level).IsTop() &&
           newExp >= RowOf(curve, level).TotalExpForReachNextLevel)
        ++level;
    // The cost is per fed piece: 200 at the starting level and three pieces make 600.
    return {.NewLevel = level,
            .NewExp = newExp,
            .RequiredObj = start.RequiredObjPerUnitForLevelUp * static_cast<int32_t>(fedNum),
            .IsReachMaxLevel = RowOf(curve, level).IsTop(),
            .Result = Msg::Success};
}

const CharaMstDataManager& Charas() { return *CharaMstDataManager::Instance(); }

// Gives a pointer into the map, or null for an unknown key. It must not be kept across Clear or
// another set-up.
template <class Map>
auto Find(const Map& map, int32_t key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

// --- Set-up ----------------------------------------------------------------------------------------------

CharaLevelUpMstDataManager::CharaLevelUpMstDataManager() = default;
CharaLevelUpMstDataManager::~CharaLevelUpMstDataManager() = default;

void CharaLevelUpMstDataManager::Clear() {
    m_charaMaxGradeList.clear();
    m_trainerExpList.clear();
    m_charaLevelUpList.clear();
    m_equipmentLevelUpList.clear();
    m_skillLevelUpRateDataList.Clear();
}

bool CharaLevelUpMstDataManager::SetupFromMstData() {
    // The curves are built by appending, so old rows have to go before a second set-up.
    Clear();
    if (!HasMstTables({"system_const"})) return false;
    LvUpSameAttributeExpIncreaseRate =
        FindMstTable("system_const")
            ->GetFloatAttributeValue("f_lv_up_same_attribute_exp_increase_rate", 1.2f);
    // Stops at the first part that fails; the later ones are then left empty. The divisors cut the
    // level off a row's id: character row 3245 belongs to curve 32, which is rarity 3 after two
    // grade-ups, and equipment row 3045 to curve 3, the rarity alone.
    return ReadBaseExp() && ReadCurves("level_up_setting", 100, m_charaLevelUpList) &&
           ReadCurves("equipment_level_up_setting", 1000, m_equipmentLevelUpList) &&
           ReadMstTables(m_skillLevelUpRateDataList);
}

bool CharaLevelUpMstDataManager::ReadBaseExp() {
    // Must come before the experience rows, which are filed under the rarities entered here. The
    // last number is how many grade-ups are possible: grades 3 to 5 allow two. The character
    // tables have to be loaded by then.
    for (const RarityMstData& rarity : Charas().RarityMstList)
        m_charaMaxGradeList[rarity.Id] = {rarity.LevelFirstMax, rarity.GradeFirst,
                                          rarity.GradeMax - rarity.GradeFirst};
    for (const CharaExpMstData& exp : Charas().CharaExpMstList) {
        if (exp.IsTrainer) {
            // Trainers have one value for each rarity; if there are several rows, the first one
            // stays.
            m_trainerExpList.try_emplace(exp.Rarity, exp.BaseExp);
            continue;
        }
        const auto rarity = m_charaMaxGradeList.find(exp.Rarity);
        // A character's experience row for a rarity that doesn't exist makes the whole set-up
        // fail.
        if (rarity == m_charaMaxGradeList.end()) return false;
        // The index is the number of grade-ups; element 0 is the plain base value.
        rarity->second.BaseExp = {exp.BaseExp, exp.GradeUp1Exp, exp.GradeUp2Exp, exp.GradeUp3Exp};
    }
    return true;
}

// The ids of one curve's levels differ only in their last digits.
bool CharaLevelUpMstDataManager::ReadCurves(const char* table, int32_t idsPerCurve, Curves& curves) {
    if (!HasMstTables({table})) return false;
    // Rows are taken in the order of the table, and a level's place in its curve comes from that
    // order, not from the id. So the rows of a curve must stand together, from level 1 upwards.
    const auto rows = MstRow::ReadAll<LevelUpMstData>(*FindMstTable(table));
    int32_t total = 0;
    for (size_t i = 0; i < rows.size(); ++i) {
        const LevelUpMstData& row = rows[i];
        // A new curve starts again from no experience.
        if (i == 0 || row.Id / idsPerCurve != rows[i - 1].Id / idsPerCurve) total = 0;
        LevelUpList& curve = curves[row.Id / idsPerCurve];
        LevelUpData level{.TotalExpForCurrentLevel = total, .RequiredObjPerUnitForLevelUp = row.Cost};
        // A cost below 1 marks a top level. Rows that require 100 and 200, followed by one without
        // a cost, give level 1 from 0 to 100, level 2 from 100 to 300, and a top level that begins
        // at 300.
        if (row.Cost >= 1) {
            total += row.RequiredExp;
            level.TotalExpForReachNextLevel = total;
        } else if (curve.empty()) {
            engine::Log::Error("Master data set error for {0}, id={1}", table, row.Id);
            return false;
        } else {
            // Feeding at the top level costs the same as at the level below: it may still improve the skill.
            level.RequiredObjPerUnitForLevelUp = curve.back().RequiredObjPerUnitForLevelUp;
        }
        // Tells the top of the last grade from the top of an earlier one. Row 3140 followed by
        // 3201 is not the last of rarity 3, but 3260 followed by 4001 is. The end of the table is
        // tested first, as there is no next row to look at.
        const bool isLastOfRarity = i + 1 == rows.size() || rows[i + 1].Id / 1000 != row.Id / 1000;
        level.IsTopLv = level.IsTop() && isLastOfRarity;
        curve.push_back(level);
    }
    return true;
}

// --- Characters ------------------------------------------------------------------------------------------

int32_t CharaLevelUpMstDataManager::MakeLvKey(int32_t rarity, int32_t gradeUpCount, int32_t level) {
    // Rarity 3, two grade-ups and level 45 give 3245. Anything out of range gives 0 instead of the
    // key of some other level.
    const bool exists = level >= 1 && level <= 100 && gradeUpCount >= 0 && gradeUpCount <= MaxGradeUpCount &&
                        rarity >= 1 && rarity <= 5;
    return exists ? rarity * 1000 + gradeUpCount * 100 + level : 0;
}

const CharaMstData* CharaLevelUpMstDataManager::GetCharaAttr(int32_t charaMasterID) const {
    return Charas().GetMstById(charaMasterID);
}

int32_t CharaLevelUpMstDataManager::GetRarity(int32_t charaMasterID) const {
    const CharaMstData* chara = GetCharaAttr(charaMasterID);
    return chara ? chara->Rarity : 0;
}

const LevelUpList* CharaLevelUpMstDataManager::GetCharaLevelUpList(int32_t rarity,
                                                                   int32_t gradeUpCount) const {
    // The same number that set-up gets by dividing a row's id by 100.
    return Find(m_charaLevelUpList, rarity * 10 + gradeUpCount);
}

const CharaLevelUpMstDataManager::CharaMaxGradeData* CharaLevelUpMstDataManager::GetCharaMaxGradeData(
    int32_t rarity) const {
    return Find(m_charaMaxGradeList, rarity);
}

const CharaGradeUpMstData* CharaLevelUpMstDataManager::GetGradeUpData(int32_t charaMasterID,
                                                                      int32_t gradeUpCount,
                                                                      int32_t level) const {
    const CharaMstData* chara = GetCharaAttr(charaMasterID);
    // The key is 0 when the grade-ups or the level are out of range.
    return chara ? Charas().GetGradeUpMst(chara->Attribute, MakeLvKey(chara->Rarity, gradeUpCount, level))
                 : nullptr;
}

int32_t CharaLevelUpMstDataManager::GetTrainerExp(int32_t rarity) const {
    const int32_t* exp = Find(m_trainerExpList, rarity);
    return exp ? *exp : 0;
}

const CharaLevelUpMstDataManager::SkillLevelUpRateData* CharaLevelUpMstDataManager::GetSkillLevelUpRateData(
    int32_t rarity, bool isCharaLvMax) const {
    const SkillUp* row = m_skillLevelUpRateDataList.Find(rarity);
    // `Second` holds the rates for a character at its highest level, `First` those for all others.
    return !row ? nullptr : isCharaLvMax ? &row->Second : &row->First;
}

// Counts the levels of all grades up to this one; grade 1 is the one without grade-ups. If the
// first two curves have 30 and 40 levels, grade 2 gives 70. A grade without a curve gives 0.
int32_t CharaLevelUpMstDataManager::GetGradeLevel(int32_t rarity, int32_t grade) const {
    if (grade < 1 || !GetCharaLevelUpList(rarity, grade - 1)) return 0;
    size_t levels = 0;
    for (int32_t gradeUps = 0; gradeUps < grade; ++gradeUps)
        if (const LevelUpList* curve = GetCharaLevelUpList(rarity, gradeUps)) levels += curve->size();
    return static_cast<int32_t>(levels);
}

std::optional<float> CharaLevelUpMstDataManager::ExpOfFed(const CharaDataShadow& fed,
                                                          const CharaMstData& chara) const {
    // A trainer is worth a fixed amount, whatever its own level and experience.
    if (chara.IsTrainer()) return static_cast<float>(GetTrainerExp(chara.Rarity));
    const CharaMaxGradeData* rarity = GetCharaMaxGradeData(chara.Rarity);
    // No value means missing master data, which the caller refuses; 0 would pass as a real amount.
    if (!rarity) return {};
    // Without grade-ups this is 0, because element 0 is added in full below. The count must
    // already be checked, as it is the index.
    const int64_t graded = fed.GradeUpCount >= 1 ? rarity->BaseExp[static_cast<size_t>(fed.GradeUpCount)] : 0;
    // Only what was gained is scaled. With a ratio of 0.5, a base of 100, 400 for the grade-ups
    // and 600 of its own experience, it is worth 600.
    return static_cast<float>(graded + fed.Exp) * LevelUpExpRatio + static_cast<float>(rarity->BaseExp[0]);
}

Result CharaLevelUpMstDataManager::CalculateCharaExpAndLevelWhenLevelUp(
    const Player* player, int32_t charaId, std::span<const int32_t> usedCharaIdList) const {
    // A missing player is refused like a bad id; `luck` stays at its default on this way in.
    if (!player) return Refuse(Msg::InvalidRequest);
    return CalculateCharaExpAndLevelWhenLevelUp(
        player->CharaAttr->CharaDataList, player->BaseAttr->Battle.FavoriteCharaId, charaId, usedCharaIdList);
}

Result CharaLevelUpMstDataManager::CalculateCharaExpAndLevelWhenLevelUp(
    const CharaDataShadowList& owned, int32_t favoriteCharaId, int32_t charaId,
    std::span<const int32_t> usedCharaIdList, float luck) const {
    if (charaId < 1) return Refuse(Msg::InvalidRequest);
    const auto target = UnlessDeleted(owned.GetData(charaId));
    if (!target) return Refuse(Msg::InvalidRequest);

    const CharaMstData* chara = GetCharaAttr(target->CharaMstId);
    // From here on, InternalError stands for records and master data that don't fit together, and
    // InvalidRequest for a wrong choice of ids.
    if (!chara) return Refuse(Msg::InternalError);
    // Trainers can be fed to others but can't be raised themselves.
    if (chara->IsTrainer()) return Refuse(Msg::CharaCanNotLevelUp);
    const LevelUpList* curve = GetCharaLevelUpList(chara->Rarity, target->GradeUpCount);
    if (!curve || target->Level < 1) return Refuse(Msg::InternalError);
    const auto top = static_cast<int32_t>(curve->size());
    const bool isSkillFull = target->SkillLevel >= CharaMstData::MaxSkillLevel;
    // At the top level feeding still makes sense while the skill can improve, so both must be full
    // for a refusal.
    if (target->Level >= top && isSkillFull) return Refuse(Msg::CharaCanNotLevelUp);
    // Has to come before the row lookup, which would otherwise read past the end of the curve.
    if (target->Level > top) return Refuse(Msg::InternalError);
    const LevelUpData& current = RowOf(*curve, target->Level);
    if (current.IsTop() && isSkillFull) return Refuse(Msg::CharaCanNotLevelUp);

    int64_t gain = 0;
    int32_t skillRate = 0;
    for (const int32_t fedId : usedCharaIdList) {
        if (fedId == charaId) return Refuse(Msg::InvalidRequest);
        if (fedId == favoriteCharaId) return Refuse(Msg::SelectedCharasContainFavoriteChara);
        const auto fed = UnlessDeleted(owned.GetData(fedId));
        if (!fed) return Refuse(Msg::InvalidRequest);
        // A locked character is refused with the same code as the favourite.
        if (fed->Flags & Msg::CharaFlags_IsLock) return Refuse(Msg::SelectedCharasContainFavoriteChara);
        const CharaMstData* fedChara = GetCharaAttr(fed->CharaMstId);
        // ExpOfFed uses the grade-up count as an index, so its range is checked here.
        if (!fedChara || fed->GradeUpCount < 0 || fed->GradeUpCount > MaxGradeUpCount)
            return Refuse(Msg::InternalError);

        const bool isSameAttribute = fedChara->Attribute == chara->Attribute;
        // At the top no experience is added, and only the skill can gain.
        if (!current.IsTop()) {
            const auto exp = ExpOfFed(*fed, *fedChara);
            if (!exp) return Refuse(Msg::InternalError);
            // Each piece is cut to a whole number before it is added. With a rate of 1.2 and luck
            // 1, 100 becomes 120 for the same attribute.
            gain +=
                static_cast<int64_t>(*exp * (isSameAttribute ? LvUpSameAttributeExpIncreaseRate : 1) * luck);
        }
        if (!isSkillFull) {
            // The higher set of rates is chosen by the top of the last grade, not by the top of an
            // earlier one.
            const SkillLevelUpRateData* rates = GetSkillLevelUpRateData(fedChara->Rarity, current.IsTopLv);
            if (!rates) return Refuse(Msg::InternalError);
            // The same character is recognised by its master row and goes before the same
            // attribute, which it shares as well.
            skillRate += fedChara == chara ? rates->TheSameIDCharaRate
                         : isSameAttribute ? rates->TheSameAttributeCharaRate
                                           : rates->DifferentAttributeCharaRate;
        }
    }
    Result result = Grow(*curve, target->Level, target->Exp, gain, usedCharaIdList.size());
    // The rates of all fed characters add up, but not beyond 100: three of 40 give 100. With a
    // full skill it stays 0.
    result.SkillLevelUpRate = std::min(skillRate, 100);
    return result;
}

// --- Equipment -------------------------------------------------------------------------------------------

const EquipMstData* CharaLevelUpMstDataManager::GetEquipInfo(int32_t masterID) const {
    return EquipMstDataManager::Instance()->GetEquipMst(masterID);
}

const LevelUpList* CharaLevelUpMstDataManager::GetEquipLevelUpList(int32_t rarity) const {
    return Find(m_equipmentLevelUpList, rarity);
}

// 0 also means that the rarity has no row; the calculation below refuses it.
int32_t CharaLevelUpMstDataManager::GetEquipBaseExp(int32_t rarity) const {
    const EquipExpMstData* row = EquipMstDataManager::Instance()->EquipExpMstList.Find(rarity);
    return row ? row->Exp : 0;
}

Result CharaLevelUpMstDataManager::CalculateEquipmentExpAndLevelWhenLevelUp(
    const Player* player, int32_t equipId, std::span<const int32_t> usedEquipIdList) const {
    if (!player) return Refuse(Msg::InvalidRequest);
    return CalculateEquipmentExpAndLevelWhenLevelUp(player->CharaAttr->EquipDataList, equipId,
                                                    usedEquipIdList);
}

Result CharaLevelUpMstDataManager::CalculateEquipmentExpAndLevelWhenLevelUp(
    const EquipDataShadowList& owned, int32_t equipId, std::span<const int32_t> usedEquipIdList) const {
    if (equipId < 1 || usedEquipIdList.empty()) return Refuse(Msg::InvalidRequest);
    const auto target = UnlessDeleted(owned.GetData(equipId));
    if (!target) return Refuse(Msg::InvalidRequest);

    const EquipMstData* equip = GetEquipInfo(target->EquipMstId);
    const LevelUpList* curve = equip ? GetEquipLevelUpList(equip->Rarity) : nullptr;
    if (!curve || target->Level < 1) return Refuse(Msg::InternalError);
    // Equipment has no skill to improve, so the top level is refused at once. The length is
    // compared first, which keeps the row lookup in range.
    if (target->Level >= static_cast<int32_t>(curve->size()) || RowOf(*curve, target->Level).IsTop())
        return Refuse(Msg::EquipmentCanNotLevelUp);

    int64_t gain = 0;
    for (const int32_t fedId : usedEquipIdList) {
        const auto fed = UnlessDeleted(owned.GetData(fedId));
        if (!fed) return Refuse(Msg::InvalidRequest);
        const EquipMstData* fedEquip = GetEquipInfo(fed->EquipMstId);
        if (!fedEquip) return Refuse(Msg::InternalError);
        // Only equipment of the target's attribute may be fed, so there is no bonus for it as
        // there is with characters.
        if (fedEquip->Attribute != equip->Attribute) return Refuse(Msg::InvalidRequest);
        const int32_t base = GetEquipBaseExp(fedEquip->Rarity);
        if (base == 0) return Refuse(Msg::InternalError);
        // Worked out like a fed character without grade-ups: with a ratio of 0.5, 300 experience
        // and a base of 50 give 200.
        gain +=
            static_cast<int64_t>(static_cast<float>(fed->Exp) * LevelUpExpRatio + static_cast<float>(base));
    }
    return Grow(*curve, target->Level, target->Exp, gain, usedEquipIdList.size());
}

}  // namespace game
