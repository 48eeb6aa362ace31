#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/ResultCode.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

class Player;
struct EquipMstData;

// What a character or a piece of equipment becomes when others are fed to it. If that isn't possible, all
// values but the result are 0.
struct LevelUpCaluclationResult {
    int32_t NewLevel = 0;
    int32_t NewExp = 0;
    int32_t RequiredObj = 0;  // the price in rice
    bool IsReachMaxLevel = false;
    int32_t SkillLevelUpRate = 0;  // the chance in per cent that its skill grows, too
    Msg::ResultCode Result{};
};

// How characters and equipment grow: the curves of their levels, and what feeding gives. The server does the
// growing; screens show it here before the player agrees.
class CharaLevelUpMstDataManager : public ThreadSingleton<CharaLevelUpMstDataManager> {
public:
    CharaLevelUpMstDataManager();
    ~CharaLevelUpMstDataManager();

    static constexpr int32_t MaxGradeUpCount = CharaMstData::MaxGradeUpCount;
    static constexpr int32_t MaxRequiredMaterialCountForGradeUp = 5;
    static constexpr int32_t MaxUseCharaNumForLevelUp = 10;
    // The part of its own experience that a fed character or piece of equipment passes on.
    static constexpr float LevelUpExpRatio = 0.2f;

    // One level of a curve.
    struct LevelUpData {
        int32_t TotalExpForCurrentLevel = 0;  // since the curve's begin
        int32_t TotalExpForReachNextLevel = 0;
        int32_t RequiredObjPerUnitForLevelUp = 0;  // rice for each that is fed
        bool IsTopLv = false;                      // the highest of its rarity, whatever the grade

        bool IsTop() const { return TotalExpForReachNextLevel == 0; }
    };
    using LevelUpList = std::vector<LevelUpData>;  // from level 1 on

    struct CharaMaxGradeData {
        int32_t InitMaxLevel = 0, InitGrade = 0, GradeUpCount = 0;
        std::array<int32_t, MaxGradeUpCount + 1> BaseExp{};  // what a fed character gives, by its grade-ups
    };

    // By how many per cent each fed character raises the chance of the skill.
    struct SkillLevelUpRateData {
        int32_t DifferentAttributeCharaRate = 0, TheSameAttributeCharaRate = 0, TheSameIDCharaRate = 0;
    };

    bool SetupFromMstData();
    void Clear();

    float LvUpSameAttributeExpIncreaseRate = 1;  // for fed characters of the same attribute

    // --- Characters ---
    static int32_t MakeLvKey(int32_t rarity, int32_t gradeUpCount, int32_t level);  // 0 when there is none
    const CharaMstData* GetCharaAttr(int32_t charaMasterID) const;
    int32_t GetRarity(int32_t charaMasterID) const;
    const LevelUpList* GetCharaLevelUpList(int32_t rarity, int32_t gradeUpCount) const;
    const CharaMaxGradeData* GetCharaMaxGradeData(int32_t rarity) const;
    const CharaGradeUpMstData* GetGradeUpData(int32_t charaMasterID, int32_t gradeUpCount,
                                              int32_t level) const;
    int32_t GetTrainerExp(int32_t rarity) const;
    const SkillLevelUpRateData* GetSkillLevelUpRateData(int32_t rarity, bool isCharaLvMax) const;
    // How many levels a character has had in all when it is graded up for the `grade`-th time.
    int32_t GetGradeLevel(int32_t rarity, int32_t grade) const;
    // By the ids of the player's own characters.
    LevelUpCaluclationResult CalculateCharaExpAndLevelWhenLevelUp(
        const Player* player, int32_t charaId, std::span<const int32_t> usedCharaIdList) const;
    // The same for any player's characters. With a `luck` above 1 the level-up gives more experience than
    // screens foretell.
    LevelUpCaluclationResult CalculateCharaExpAndLevelWhenLevelUp(const CharaDataShadowList& owned,
                                                                  int32_t favoriteCharaId, int32_t charaId,
                                                                  std::span<const int32_t> usedCharaIdList,
                                                                  float luck = 1) const;

    // --- Equipment ---
    const EquipMstData* GetEquipInfo(int32_t masterID) const;
    const LevelUpList* GetEquipLevelUpList(int32_t rarity) const;
    int32_t GetEquipBaseExp(int32_t rarity) const;
    LevelUpCaluclationResult CalculateEquipmentExpAndLevelWhenLevelUp(
        const Player* player, int32_t equipId, std::span<const int32_t> usedEquipIdList) const;
    LevelUpCaluclationResult CalculateEquipmentExpAndLevelWhenLevelUp(
        const EquipDataShadowList& owned, int32_t equipId, std::span<const int32_t> usedEquipIdList) const;

private:
    struct SkillUp : MstRow {
        int32_t Id = RecordId();
        SkillLevelUpRateData First{Int("n_different_attributes"), Int("n_same_attributes"),
                                   Int("n_same_card")};
        // For a character at its highest level.
        SkillLevelUpRateData Second{Int("n_lv_max_different_attributes"), Int("n_lv_max_same_attributes"),
                                    Int("n_lv_max_same_card")};
    };
    using Curves = std::unordered_map<int32_t, LevelUpList>;

    // The experience that a fed character gives. None when the tables don't know its rarity.
    std::optional<float> ExpOfFed(const CharaDataShadow& fed, const CharaMstData& chara) const;

    bool ReadBaseExp();
    static bool ReadCurves(const char* table, int32_t idsPerCurve, Curves& curves);

    std::unordered_map<int32_t, CharaMaxGradeData> m_charaMaxGradeList;  // by rarity
    std::unordered_map<int32_t, int32_t> m_trainerExpList;               // by rarity
    Curves m_charaLevelUpList;                                           // by rarity × 10 + grade-ups
    Curves m_equipmentLevelUpList;                                       // by rarity
    MstList<SkillUp> m_skillLevelUpRateDataList{"skill_up_setting"};     // by the fed character's rarity
};

}  // namespace game
