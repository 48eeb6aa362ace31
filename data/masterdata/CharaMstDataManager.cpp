/*
 * Reads the tables of characters and monsters and answers questions about characters' stats,
 * skills, levels and grades. Lookups start from a character's id, go through its row to that of
 * its rarity, and yield 0 or null where a row is missing. Level rows are found by a number put
 * together from rarity, grade-ups and level, which the sum of experience builds anew for each
 * level.
 */
#include "data/masterdata/CharaMstDataManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"

namespace game {

int32_t CharaMstData::GetActiveSkillId(int32_t level) const {
    // Levels below 1 count as level 1, and level 3 reads index 2.
    return level > MaxSkillLevel ? 0 : LevelActiveSkillId[static_cast<size_t>(std::max(level, 1) - 1)];
}

int32_t CharaMstData::GetActiveSkillLevelMax() const {
    return static_cast<int32_t>(std::ranges::count_if(LevelActiveSkillId, [](int32_t id) { return id > 0; }));
}

int32_t CharaMstData::At(const Values& values, const Rates& rates, int32_t level, int32_t gradeUpCount) {
    if (gradeUpCount < 0 || gradeUpCount > MaxGradeUpCount) return 0;
    const auto grade = static_cast<size_t>(gradeUpCount);
    // Level 1 adds nothing. The growth loses its fraction before it is added: with 100 at level 1
    // and a rate of 2.5, level 4 gives 100 + 7 = 107.
    const float grown = rates[grade] * static_cast<float>(level - 1);
    return std::max(values[grade] + static_cast<int32_t>(grown), 1);
}

CharaMstDataManager::CharaMstDataManager() = default;
CharaMstDataManager::~CharaMstDataManager() = default;

void CharaMstDataManager::Clear() {
    ClearMstTables(CharaMstList, RarityMstList, CharaLevelUpMstList, CharaGradeUpMstList, CharaExpMstList,
                   CharaSpVoiceList, MonsterCharaMstList);
}

bool CharaMstDataManager::SetupFromMstData() {
    return ReadMstTables(CharaMstList, RarityMstList, MonsterCharaMstList, CharaLevelUpMstList,
                         CharaGradeUpMstList, CharaExpMstList, CharaSpVoiceList);
}

int32_t CharaMstDataManager::GetCharaActiveSkillId(int32_t charaMstId, int32_t level) const {
    const CharaMstData* chara = GetMstById(charaMstId);
    return chara ? chara->GetActiveSkillId(level) : 0;
}

int32_t CharaMstDataManager::GetLevelUpMstId(int32_t rarity, int32_t gradeUpNum, int32_t level) {
    // Plain arithmetic gives the same number as the text below as long as grade-ups have one digit
    // and the level at most two: 3, 1 and 5 make 3105. Level 100 must go through the text, which
    // gives 31100, since the sum would be 3200, the number of grade-up 2 at level 0.
    if (rarity >= 0 && gradeUpNum >= 0 && gradeUpNum <= 9 && level >= 0 && level <= 99)
        return rarity * 1000 + gradeUpNum * 100 + level;
    return StringExtension::ToInt(engine::Format("{0}{1}{2:D2}", rarity, gradeUpNum, level), 0);
}

const RarityMstData* CharaMstDataManager::RarityOf(int32_t charaMstId) const {
    const CharaMstData* chara = GetMstById(charaMstId);
    return chara ? GetRarityMst(chara->Rarity) : nullptr;
}

int32_t CharaMstDataManager::GetGradeUpCountMax(int32_t charaMstId) const {
    const RarityMstData* rarity = RarityOf(charaMstId);
    return rarity ? rarity->GradeMax - rarity->GradeFirst : 0;
}

int32_t CharaMstDataManager::CalcLevelMax(int32_t charaMstId, int32_t gradeUpNum) const {
    const RarityMstData* rarity = RarityOf(charaMstId);
    if (!rarity) return 0;
    const int32_t gradeUps = rarity->GradeMax - rarity->GradeFirst;
    // Each grade-up raises the limit by the same whole number of levels. From 30 to 60 in 3
    // grade-ups the step is 10, so 2 grade-ups allow level 50. Rarities without grade-ups get a
    // step of 0, which avoids a division by zero.
    const int32_t step = gradeUps == 0 ? 0 : (rarity->LevelMax - rarity->LevelFirstMax) / gradeUps;
    return rarity->LevelFirstMax + gradeUpNum * step;
}

int32_t CharaMstDataManager::GetCharaLevelupSumExp(int32_t rarity, int32_t gradeUpNum, int32_t level) const {
    int32_t sum = 0;
    // A row holds the step to the next level, so the target level's own row is left out and level
    // 1 gives 0. At a missing row the sum so far is returned.
    for (int32_t from = 1; from < level; ++from) {
        const CharaLevelUpMstData* row = GetLevelUpMst(rarity, gradeUpNum, from);
        if (!row) break;
        sum += row->RequiredExp;
    }
    return sum;
}

}  // namespace game
