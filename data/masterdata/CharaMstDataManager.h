#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "data/masterdata/MstRows.h"
#include "framework/shared/Constants.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

// Rarities run from 1 to 5. A character can be graded up three times; each time its levels begin anew.

enum class CharaType : int32_t {
    None = 0,
    Attacker = 1,
    Tank = 2,
    Heal = 3,
    Support = 4,
    Interference = 5,
    XpTrainer = 6,  // only good for feeding to others
};

struct CharaMstData : MstRow {
    static constexpr int32_t MaxGradeUpCount = 3;
    static constexpr int32_t MaxSkillLevel = Constants::MAX_SKILL_LVL;

    int32_t Id = RecordId();
    int32_t CharaNo = Int("n_no");
    std::string NameId = Text("s_name_id");
    std::string NameReadingId = Text("s_name_reading_id", "ふりがな");
    std::string DescId = Text("s_desc_id");
    int32_t Attribute = Int("n_attribute");
    int32_t Rarity = Int("n_rarity");
    int32_t EquipNum = Int("n_equipment_num");
    std::string VoiceFile = Text("s_default_cv_name");

    // By the number of grade-ups: the values at level 1, and what each further level adds.
    using Values = std::array<int32_t, MaxGradeUpCount + 1>;
    using Rates = std::array<float, MaxGradeUpCount + 1>;
    Values Hp{Int("n_hp"), Int("n_hp_1_base"), Int("n_hp_2_base"), Int("n_hp_3_base")};
    Values Atk{Int("n_atk"), Int("n_atk_1_base"), Int("n_atk_2_base"), Int("n_atk_3_base")};
    Values Def{Int("n_def"), Int("n_def_1_base"), Int("n_def_2_base"), Int("n_def_3_base")};
    Rates HpRate{Float("f_grow_hp"), Float("f_grow_hp_1"), Float("f_grow_hp_2"), Float("f_grow_hp_3")};
    Rates AtkRate{Float("f_grow_atk"), Float("f_grow_atk_1"), Float("f_grow_atk_2"), Float("f_grow_atk_3")};
    Rates DefRate{Float("f_grow_def"), Float("f_grow_def_1"), Float("f_grow_def_2"), Float("f_grow_def_3")};

    int32_t Passive1SkillId = Int("n_passive_skill_1");
    int32_t Passive2SkillId = Int("n_passive_skill_2");
    // By skill level, from 1 on; 0 where the character has no such level.
    std::array<int32_t, MaxSkillLevel> LevelActiveSkillId = Ints<MaxSkillLevel>("n_lv{0}_active_skill_id");

    CharaType Type = static_cast<CharaType>(Int("n_type"));
    int32_t Mana = Int("n_mana");
    float Critical = Float("f_cri");
    float Dodge = Float("f_dgr");
    float Hit = Float("f_hit");

    bool IsTrainer() const { return Type == CharaType::XpTrainer; }
    int32_t GetActiveSkillId(int32_t level) const;
    int32_t GetActiveSkillLevelMax() const;
    // 1 at least, and 0 when there is no such grade.
    int32_t GetHp(int32_t level, int32_t gradeUpCount) const { return At(Hp, HpRate, level, gradeUpCount); }
    int32_t GetAtk(int32_t level, int32_t gradeUpCount) const {
        return At(Atk, AtkRate, level, gradeUpCount);
    }
    int32_t GetDef(int32_t level, int32_t gradeUpCount) const {
        return At(Def, DefRate, level, gradeUpCount);
    }

private:
    static int32_t At(const Values& values, const Rates& rates, int32_t level, int32_t gradeUpCount);
};

struct RarityMstData : MstRow {
    int32_t Id = RecordId();
    int32_t LevelFirstMax = Int("n_first_max_level");  // before any grade-up
    int32_t LevelMax = Int("n_max_level");             // after the last one
    // The grade that screens show: this, and one more for each grade-up.
    int32_t GradeFirst = Int("n_first_grade");
    int32_t GradeMax = Int("n_max_grade");
};

// A level of a character or of a piece of equipment.
struct LevelUpMstData : MstRow {
    int32_t Id = RecordId();
    int32_t RequiredExp = Int("n_required_exp");  // to the next level
    int32_t Cost = Int("n_cost");                 // in rice for each thing that is fed; 0 at the top
};
using CharaLevelUpMstData = LevelUpMstData;
using EquipLevelUpMstData = LevelUpMstData;

// What a grade-up takes.
struct CharaGradeUpMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Attribute = Int("n_attribute");
    int32_t LevelUpMstId = Int("n_level_id");  // the level at which it can be done
    int32_t Cost = Int("n_cost");              // in rice
    // Materials. One with an id below 1 isn't needed.
    std::array<int32_t, 5> ItemId = Ints<5>("n_item_id_{0:00}");
    std::array<int32_t, 5> ItemNum = Ints<5>("n_item_amount_{0:00}");

    int64_t Key() const { return MstKey(Attribute, LevelUpMstId); }
};

// What a character of a rarity gives when it is fed to another.
struct CharaExpMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Rarity = Int("n_rarity");
    bool IsTrainer = Flag("n_trainer");
    int32_t BaseExp = Int("n_e_exp");
    int32_t GradeUp1Exp = Int("n_d_exp");
    int32_t GradeUp2Exp = Int("n_c_exp");
    int32_t GradeUp3Exp = Int("n_b_exp");
};

// The sound events that a character speaks by, where they aren't the usual ones.
struct CharaSpVoiceMstData : MstRow {
    int32_t Id = RecordId();
    std::string App = Text("s_app");
    std::string Dam = Text("s_dam");
    std::string Dec = Text("s_dec");
    std::string Skl = Text("s_skl");
    std::string Vic = Text("s_vic");
    std::string Get = Text("s_get");
};

struct MonsterMstData : MstRow {
    int32_t Id = RecordId();
    int32_t MonsterNo = Int("n_no");
    std::string NameId = Text("s_name_id");
    int32_t Attribute = Int("n_attribute");
    int32_t Type = Int("n_type_attribute");
    int32_t Rarity = Int("n_rarity");
    int32_t ActiveSkillId = Int("n_active_skill");
    int32_t Passive1SkillId = Int("n_passive_skill_1");
    int32_t Passive2SkillId = Int("n_passive_skill_2");

    // How its attack looks.
    std::string BeginEffect = Text("s_VFX_start");
    int32_t BeginEffectStartPosition = Int("n_start_position");  // 1: from the monster, else from the middle
    bool BeginEffectIsFollow = Flag("n_follow");                 // it flies to its target
    std::string EndEffect = Text("s_VFX_end");
    bool IsOneEffect = Flag("n_VFX_full");
    int32_t BodySize = Int("n_body_size");
};

// Characters and monsters.
class CharaMstDataManager : public ThreadSingleton<CharaMstDataManager> {
public:
    CharaMstDataManager();
    ~CharaMstDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<CharaMstData> CharaMstList{"character_table"};
    MstList<RarityMstData> RarityMstList{"chara_rarity"};
    MstList<CharaLevelUpMstData> CharaLevelUpMstList{"level_up_setting"};
    MstList<CharaGradeUpMstData> CharaGradeUpMstList{"rank_up_setting"};
    MstList<CharaExpMstData> CharaExpMstList{"card_exp_setting"};
    MstList<CharaSpVoiceMstData> CharaSpVoiceList{"character_sp_vo"};
    MstList<MonsterMstData> MonsterCharaMstList{"monster_table"};

    const CharaMstData* GetMstById(int32_t charaMstId) const { return CharaMstList.Find(charaMstId); }
    const RarityMstData* GetRarityMst(int32_t rarity) const { return RarityMstList.Find(rarity); }
    const MonsterMstData* GetMonsterMstById(int32_t id) const { return MonsterCharaMstList.Find(id); }
    const CharaExpMstData* GetExpMst(int32_t id) const { return CharaExpMstList.Find(id); }
    const CharaSpVoiceMstData* GetCharaSpecialVoice(int32_t id) const { return CharaSpVoiceList.Find(id); }
    int32_t GetCharaActiveSkillId(int32_t charaMstId, int32_t level) const;  // 0 without any

    // --- Levels and grades ---
    // Rarity, grade-ups and a level of two digits, one behind the other: 3105.
    static int32_t GetLevelUpMstId(int32_t rarity, int32_t gradeUpNum, int32_t level);
    const CharaLevelUpMstData* GetLevelUpMst(int32_t rarity, int32_t gradeUpNum, int32_t level) const {
        return CharaLevelUpMstList.Find(GetLevelUpMstId(rarity, gradeUpNum, level));
    }
    const CharaGradeUpMstData* GetGradeUpMst(int32_t attribute, int32_t levelMstId) const {
        return CharaGradeUpMstList.Find(MstKey(attribute, levelMstId));
    }
    // The highest level that a character can reach after so many grade-ups, and how many it can take; 0 when
    // there is no such character.
    int32_t CalcLevelMax(int32_t charaMstId, int32_t gradeUpNum) const;
    int32_t GetGradeUpCountMax(int32_t charaMstId) const;
    // The experience from level 1 to this one.
    int32_t GetCharaLevelupSumExp(int32_t rarity, int32_t gradeUpNum, int32_t level) const;

private:
    const RarityMstData* RarityOf(int32_t charaMstId) const;
};

}  // namespace game
