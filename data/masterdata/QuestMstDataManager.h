#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

// A quest's id is its area's times 100 plus its number there.

// The enemies that stand together.
struct NormalQuestWaveMst : MstRow {
    static constexpr size_t MaxMonsterPerWave = 5;

    int32_t Id = RecordId();
    int32_t QuestId = Int("n_quest_id");
    int32_t WaveType = Int("n_wave_type");
    int32_t FormationId = Int("n_formation");
    // Ids in the quests' (or the dungeons') table of monsters; 0 for an empty place.
    std::array<int32_t, MaxMonsterPerWave> MonsterId = Ints<MaxMonsterPerWave>("n_enemy_{0}");
};

// What earns one of a quest's three stars.
struct NormalQuestStarMst {
    int32_t StarID = 0;
    int32_t StarParameter = 0;
    std::string GetDescription() const;  // as the player reads it
};

struct QuestRewardMst {
    int32_t FirstStoneRewardNum = 0;
    int32_t Item1Id = 0, Item1Num = 0, Item2Id = 0, Item2Num = 0, Item3Id = 0, Item3Num = 0;
};

struct NormalQuestMst : MstRow {
    NormalQuestMst();

    int32_t Id = RecordId();
    int32_t AreaId = Int("n_area_id");
    std::string Name = Text("s_name_id");
    int32_t Attribute = 0;
    int32_t Stamina = Int("n_stamina");
    int32_t Wave = Int("n_wave");
    int32_t Power = Int("n_power");
    int32_t Exp = Int("n_stage_exp");
    int32_t TicketItemId = Int("n_quest_ticket_id");
    int32_t TicketItemNum = Int("n_quest_ticket_num");
    int32_t StoryId = Int("n_story_id");
    int32_t StoryBeforeId = Int("n_story_before_id");
    int32_t BossStoryIn = Int("n_boss_story_in");
    int32_t BossStoryOut = Int("n_boss_story_out");
    int32_t StageType = Int("n_stage_type");
    int32_t BgId = 0;     // the background
    std::string dayFlag;  // "a" by day, "b" by night, else by chance
    std::vector<NormalQuestWaveMst> WaveList;
    std::array<NormalQuestStarMst, 3> StarList{{
        {Int("n_star_condition1"), Int("n_star_condition_num1")},
        {Int("n_star_condition2"), Int("n_star_condition_num2")},
        {Int("n_star_condition3"), Int("n_star_condition_num3")},
    }};
    QuestRewardMst Reward;  // always empty: no table has it

    bool IsDay() const;  // random at every call if the quest doesn't say
};

struct NormalAreaMst : MstRow {
    static constexpr size_t DropItemTextNumMax = 8;

    NormalAreaMst();

    int32_t Id = RecordId();
    std::string Name = Text("s_name");
    int32_t PreviousAreaId = Int("n_previous_area_id");
    int32_t StoryId = Int("n_area_story");
    std::string InfoId = Text("s_area_info");
    std::vector<int32_t> DropMaterialMstIdList;
    std::vector<const NormalQuestMst*> QuestList;

    const NormalQuestMst* GetQuestMst(int32_t questId) const;
};

// A monster as it fights in quests.
struct NormalQuestMonsterMst : MstRow {
    int32_t Id = Int("n_id");
    int32_t MonsterId = Int("n_monster_id");
    int32_t Level = Int("n_level");
    int32_t Attribute = Int("n_attribute");
    bool IsBoss = Flag("n_boss");
    int32_t Hp = Int("n_hp");
    int32_t Power = Int("n_attack");
    int32_t Defense = Int("n_defense");
    int32_t Mana = Int("n_mana");
    float Critical = Float("f_critical");
    float Dodge = Float("f_dodge");
    float Hit = Float("f_hit");

    int32_t AppearAction = Int("n_appear_action");
    int32_t AppearSkill = Int("n_appear_skill");
    int32_t AttackCount = Int("n_attack_count");
    int32_t AttackId = Int("n_attack_id");
    int32_t AttackTarget = Int("n_attack_target");
    int32_t AttackTargetChance = Int("n_attack_target_chance");
    int32_t SkillId = Int("n_skill_id");
    int32_t SkillTarget = Int("n_skill_target");

    // When the monster changes its behaviour, and what it does from then on.
    int32_t ActionChange = Int("n_action_change");
    int32_t AiChangeType = Int("n_mode_change_type");
    int32_t AiChangeTypeNum = Int("n_mode_change_num");
    int32_t ModeChangeSkill = Int("n_mode_change_skill");
    int32_t newImage = Int("n_new_image");
    int32_t newAttack = Int("n_new_attack");
    int32_t newDef = Int("n_new_def");
    int32_t newAttackCount = Int("n_new_attack_count");
    int32_t newAttackId = Int("n_new_attack_id");
    int32_t newAttackTarget = Int("n_new_attack_target");
    int32_t newAttackTargetChance = Int("n_new_attack_target_chance");
    int32_t newSkillId = Int("n_new_skill_id");
    int32_t newSkillTarget = Int("n_new_skill_target");
};

struct EnemyAttackSettingMst : MstRow {
    int32_t AttackId = Int("n_id");
    int32_t Attribute = Int("n_attributes");
    int32_t AttackNum = Int("n_attack_num");
    int32_t MinAttackNum = Int("n_min_attack_num");
    int32_t MaxAttackNum = Int("n_max_attack_num");
    int32_t Effect = Int("n_effect");
    int32_t EffectId = Int("n_effect_id");

    int64_t Key() const { return AttackId; }
};

struct TitanQuestData : MstRow {
    int32_t Id = Int("n_id");
    std::string NameId = Text("s_name_id");
    int32_t Attribute = Int("n_attribute");
    int32_t Level = Int("n_level");
    int32_t DamageLevel = Int("n_damage_level");
    int32_t MaxHp = Int("n_hp");
    int32_t AttackSetting = Int("n_attack_id");
    int32_t AttackMode = Int("n_attack_target");
    int32_t AttackCount = Int("n_attack_count");
    int32_t Atk = Int("n_attack");
    int32_t Def = Int("n_defense");
    int32_t Mana = Int("n_mana");
    float Critical = Rate("n_critical");
    float Hit = Rate("n_hit");
    float Dodge = Rate("n_dodge");
    int32_t SkillId = Int("n_active_skill");
    int32_t BodySize = Int("n_body_size");
    int32_t BodyParts = Int("n_parts_count");

private:
    static float Rate(const char* column) { return static_cast<float>(Int(column)) / 10000.f; }
};

struct GigantConst {
    int32_t ActiveMinTime = 0;
    int32_t RespawnMinTime = 0;
};

// The quests of the story with their areas and enemies, and the guilds' titans.
class QuestMstDataManager : public ThreadSingleton<QuestMstDataManager> {
public:
    QuestMstDataManager();
    ~QuestMstDataManager();

    bool SetupFromMstData();
    void Clear();

    // The first season. Its hard mode follows with areas of its own.
    int32_t FirstAreaId = 1, LastAreaId = 30;
    int32_t FirstQuestId = 101, LastQuestId = 3015;
    int32_t NormalModeLastAreaId = 15, NormalModeLastQuestId = 1515;

    MstList<NormalAreaMst> NormalAreaMstList{"normal_area"};
    MstList<NormalQuestMonsterMst> NormalQuestMonsterList{"normal_area_monster_setting"};
    MstList<EnemyAttackSettingMst> EnemyAttackSettingList{"enemy_attack_setting"};
    MstList<TitanQuestData> TitanDataList{"titan_quest"};
    game::GigantConst GigantConst;

    const NormalAreaMst* GetNormalAreaMst(int32_t areaId) const { return NormalAreaMstList.Find(areaId); }
    const NormalQuestMst* GetNormalQuestMst(int32_t areaId, int32_t questId) const;
    const NormalQuestMonsterMst* GetNormalMonster(int32_t id) const {
        return NormalQuestMonsterList.Find(id);
    }
    const EnemyAttackSettingMst* GetEnemyAttackSettingMst(int32_t id) const {
        return EnemyAttackSettingList.Find(id);
    }
    const TitanQuestData* GetTitanData(int32_t titanId) const { return TitanDataList.Find(titanId); }

    // The monsters of all waves in order. One that comes several times is listed as often.
    std::vector<const NormalQuestMonsterMst*> GetAllMostersInQuest(int32_t areaId, int32_t questId) const;
    // The materials that the quest may drop, shuffled.
    std::vector<int32_t> GetQuestDropMaterialList(int32_t questId) const;

    // The same from another table, whose columns are named after the materials: "n_m_12" for 12.
    static std::vector<int32_t> GetDropMaterials(const char* table, int32_t questId);

private:
    MstList<NormalQuestMst> quests_{"normal_area_quest"};
};

}  // namespace game
