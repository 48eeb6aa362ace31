/*
 * Checks what character and equipment rows yield: stats by level, skills, highest levels, grade-up
 * costs and the outcome of feeding one unit to another. The fixture's constructor writes small
 * tables and lets three singleton managers read them before each test. The feeding tests store a
 * player's units with Own, run a calculation and compare its result as one line made by Text.
 * Expected numbers are worked out from the constructor's tables, so changing a row there can break
 * several tests. A test that needs other rows writes the table again and reruns the setup.
 */
#include "data/masterdata/CharaMstDataManager.h"

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

// Rarity 3 has two grades, of three levels and of two.
class CharaMstTest : public MstTest {
protected:
    CharaMstTest() {
        Table("system_const", "n_id\n", "n_other,1\n");
        Table("character_table",
              "n_id,n_rarity,n_attribute,n_type,n_hp,f_grow_hp,n_hp_1_base,f_grow_hp_1,n_lv1_active_skill_id,"
              "n_lv2_active_skill_id,n_lv9_active_skill_id\n"
              "1,3,1,1,100,2.5,300,-200,11,12,0\n"
              "2,3,1,2,1,0,1,0,0,0,9\n"
              "3,3,2,3,1,0,1,0,0,0,0\n"
              "6,4,1,6,1,0,1,0,0,0,0\n");
        Table("chara_rarity",
              "n_id,n_first_max_level,n_max_level,n_first_grade,n_max_grade\n3,40,70,1,4\n4,40,71,1,4\n");
        // An id joins rarity, grade-up count and a two-digit level: 3002 is rarity 3, no
        // grade-ups, level 2. The experience is what the step to the next level takes, and 0 ends
        // the curve, so 3003 is the first grade's top at 100 + 300 = 400.
        Table("level_up_setting",
              "n_id,n_required_exp,n_cost\n"
              "3001,100,10\n3002,300,50\n3003,0,0\n3101,1000,60\n3102,0,0\n4001,100,70\n4002,0,0\n");
        // Rows 2 and 3 share attribute and level id, which shows the row GetGradeUpData picks.
        Table("rank_up_setting",
              "n_id,n_attribute,n_level_id,n_cost,n_item_id_01,n_item_amount_01,n_item_id_05\n"
              "1,1,3003,500,7,3,9\n2,2,3003,600,8,4,0\n3,2,3003,1,1,1,1\n");
        // Ids 3 and 6 share rarity and trainer flag, as do 4 and 5, but with different amounts.
        // The feeding results fit id 6 (333 and 50) for an ordinary rarity 3 and id 4 (400) for
        // the trainer.
        Table("card_exp_setting",
              "n_id,n_rarity,n_trainer,n_e_exp,n_d_exp\n3,3,0,1,2\n4,4,1,400,0\n5,4,1,1,0\n6,3,0,333,50\n");
        Table("character_sp_vo", "n_id,s_app\n1,Play_hello\n");
        Table("monster_table", "n_id,n_follow\n1,2\n");
        Table("equipment_table",
              "n_id,n_rarity,n_attribute,f_atk,f_grow_atk\n1,4,1,0.5,0.25\n2,4,2,0.5,-0.25\n3,3,1,0,0\n");
        // Rarity 3 stands here twice, the higher id first, so a search by rarity finds id 4 and
        // one by id finds 3.
        Table("equipment_exp_setting", "n_id,n_rarity,n_e_exp\n4,3,100\n3,3,0\n");
        Table("equipment_level_up_setting", "n_id,n_required_exp,n_cost\n4001,100,5\n4002,100,6\n4003,0,0\n");
        // The fed character's rarity picks the row. The last three chances replace the first three
        // at the top of the last grade.
        Table("skill_up_setting",
              "n_id,n_different_attributes,n_same_attributes,n_same_card,n_lv_max_different_attributes,"
              "n_lv_max_same_attributes,n_lv_max_same_card\n3,1,2,45,3,4,90\n4,5,6,7,8,9,10\n");
        SetUp<CharaMstDataManager>();
        SetUp<CharaLevelUpMstDataManager>();
        SetUp<EquipMstDataManager>();
    }

    // The cases fill this by position, so a new field belongs at the end. A flag of 1 locks the
    // character.
    struct Owned {
        int32_t id, master, level = 1, exp = 0, gradeUps = 0, skill = 1, flags = 0;
    };
    // Stores each entry as a character and as equipment under the same id, so that both feeding
    // tests can use it.
    void Own(const std::vector<Owned>& charas, int32_t favourite = 0) {
        FullSync([&](Msg::PlayerData& data) {
            data.mutable_battle()->set_favorite_chara_id(favourite);
            for (const Owned& owned : charas) {
                auto* chara = data.add_chara_data_list();
                chara->set_id(owned.id);
                chara->set_chara_mst_id(owned.master);
                chara->set_level(owned.level);
                chara->set_exp(owned.exp);
                chara->set_grade_up_count(owned.gradeUps);
                chara->set_skill_level(owned.skill);
                chara->set_flags(owned.flags);
                auto* equip = data.add_equip_data_list();
                equip->set_id(owned.id);
                equip->set_equip_mst_id(owned.master);
                equip->set_level(owned.level);
                equip->set_exp(owned.exp);
            }
        });
    }
    // "level exp, rice, skill %", "top" behind it at the top; or the refusal's name.
    static std::string Text(const LevelUpCaluclationResult& result) {
        if (result.Result != Msg::Success) {
            // The text of a refusal is just its name, so numbers left in such a result have to be
            // caught here.
            EXPECT_EQ(result.NewLevel + result.NewExp + result.RequiredObj + result.SkillLevelUpRate, 0);
            return ResultCodeName(result.Result);
        }
        return engine::Format("{0} {1}, {2}, {3}%{4}", result.NewLevel, result.NewExp, result.RequiredObj,
                              result.SkillLevelUpRate, result.IsReachMaxLevel ? " top" : "");
    }

    // Bound before the constructor's body runs, so Instance has to work before the tables are set
    // up.
    CharaMstDataManager& charas = *CharaMstDataManager::Instance();
    CharaLevelUpMstDataManager& levels = *CharaLevelUpMstDataManager::Instance();
};

TEST_F(CharaMstTest, ValuesGrowInWholeNumbers) {
    const CharaMstData& chara = *charas.GetMstById(1);
    EXPECT_EQ(chara.GetHp(1, 0), 100);
    // 100 + 3 × 2.5 = 107.5 is cut to 107.
    EXPECT_EQ(chara.GetHp(4, 0), 107);
    // 300 − 2 × 200 = −100 is raised to 1. A result of 0 is left for grade-up counts out of range,
    // as in the next two lines.
    EXPECT_EQ(chara.GetHp(3, 1), 1);
    EXPECT_EQ(chara.GetHp(1, 4), 0);
    EXPECT_EQ(chara.GetHp(1, -1), 0);
    // The table has no attack columns, and the lower limit of 1 holds for attack too.
    EXPECT_EQ(chara.GetAtk(1, 0), 1);
    EXPECT_EQ(chara.NameReadingId, "ふりがな");

    const EquipMstDataManager& equips = *EquipMstDataManager::Instance();
    // 0.5 + 2 × 0.25 = 1. The next one would be 0.5 − 8 × 0.25 = −1.5 and stops at 0.
    EXPECT_EQ(equips.GetEquipMst(1)->AtkRate(3), 1.f);
    EXPECT_EQ(equips.GetEquipMst(2)->AtkRate(9), 0.f);
    EXPECT_EQ(equips.GetEquipExpMst(3)->Id, 4) << "the first of its rarity";
    EXPECT_EQ(equips.GetEquipLevelUpMst(4, 2)->Cost, 6);
    EXPECT_EQ(equips.GetEquipLevelUpMst(4, 100), nullptr);
}

TEST_F(CharaMstTest, SkillsFollowTheSkillLevel) {
    for (const auto& [level, skill] :
         std::map<int32_t, int32_t>{{-5, 11}, {0, 11}, {1, 11}, {2, 12}, {10, 0}})
        EXPECT_EQ(charas.GetCharaActiveSkillId(1, level), skill) << level;
    EXPECT_EQ(charas.GetMstById(1)->GetActiveSkillLevelMax(), 2);
    EXPECT_EQ(charas.GetCharaActiveSkillId(99, 1), 0);
    // n_follow is 2 for this monster, so a number other than zero isn't enough to make it follow.
    EXPECT_FALSE(charas.GetMonsterMstById(1)->BeginEffectIsFollow);
}

TEST_F(CharaMstTest, EveryGradeUpRaisesTheHighestLevelBySameStep) {
    // The step is a whole number: (70 − 40) / (4 − 1) = 10, and (71 − 40) / 3 is cut to 10 as
    // well, so rarity 4 ends at 70.
    for (const int32_t master : {1, 6})  // the latter's rarity would end with 71
        for (int32_t gradeUps = 0; gradeUps <= 3; ++gradeUps)
            EXPECT_EQ(charas.CalcLevelMax(master, gradeUps), 40 + 10 * gradeUps);
    EXPECT_EQ(charas.GetGradeUpCountMax(1), 3);
    // With the first and last grade equal there is no step to divide by, and the first highest
    // level holds even for two grade-ups.
    Table("chara_rarity", "n_id,n_first_max_level,n_max_level,n_first_grade,n_max_grade\n3,40,70,2,2\n");
    SetUp<CharaMstDataManager>();
    EXPECT_EQ(charas.CalcLevelMax(1, 2), 40);

    // The parts are joined as digits, with the level padded to two: 3, 1, 05. A level of 100 makes
    // the id longer instead of running into the grade.
    EXPECT_EQ(CharaMstDataManager::GetLevelUpMstId(3, 1, 5), 3105);
    EXPECT_EQ(CharaMstDataManager::GetLevelUpMstId(3, 1, 100), 31100);
    EXPECT_EQ(charas.GetCharaLevelupSumExp(3, 0, 1), 0);
    EXPECT_EQ(charas.GetCharaLevelupSumExp(3, 0, 3), 400);
    EXPECT_EQ(charas.GetCharaLevelupSumExp(3, 1, 99), 1000) << "up to the first missing level";
}

TEST_F(CharaMstTest, WithoutOneTableAllKeepWhatTheyHave) {
    // Dropping all tables leaves monster_table missing. The new character row 77 is there to be
    // read, yet must not replace the old ones when the setup fails.
    MstDataManager::Data().Reset();
    Table("character_table", "n_id\n77\n");
    Table("chara_rarity", "n_id\n");
    EXPECT_FALSE(charas.SetupFromMstData());
    EXPECT_TRUE(charas.GetMstById(1));
    EXPECT_FALSE(charas.GetMstById(77));
    EXPECT_TRUE(driver.HasLogged("Fail to load mst table:monster_table"));
}

TEST_F(CharaMstTest, GradeUpsCostWhatTheFirstRowSays) {
    // Items keep their places: columns the table lacks give 0, and the fifth item stays fifth.
    EXPECT_EQ(levels.GetGradeUpData(1, 0, 3)->ItemId, (std::array<int32_t, 5>{7, 0, 0, 0, 9}));
    EXPECT_EQ(levels.GetGradeUpData(3, 0, 3)->Cost, 600);
    EXPECT_EQ(levels.GetGradeUpData(1, 1, 2), nullptr);
    EXPECT_EQ(levels.GetGradeUpData(99, 0, 3), nullptr);
    // Adds up the levels of the grades before: 0, then 3, then 3 + 2 = 5. The next sum would need
    // a curve for two grade-ups, and without one the answer is 0.
    EXPECT_EQ(levels.GetGradeLevel(3, 0), 0);
    EXPECT_EQ(levels.GetGradeLevel(3, 1), 3);
    EXPECT_EQ(levels.GetGradeLevel(3, 2), 5);
    EXPECT_EQ(levels.GetGradeLevel(3, 3), 0);
}

TEST_F(CharaMstTest, FeedingCharacters) {
    // Skill level 5 still has a chance and 9 has none, although GetActiveSkillLevelMax gives 2 for
    // this character, so feeding has a limit of its own. atVeryTop has one grade-up, after which
    // there is neither a curve nor a grade-up row.
    const Owned target{1, 1, 1, 0, 0, 5}, atTop{1, 1, 3, 400, 0, 5}, atVeryTop{1, 1, 2, 1000, 1, 5};
    const Owned fullSkill{1, 1, 1, 0, 0, 9}, fullSkillAtTop{1, 1, 3, 400, 0, 9};
    // Experience is the total within the grade: 333 passes the 100 for level 2 but not the 400 for
    // level 3. Rice is the cost at the target's level; a top costs 0 itself, so the level before
    // it counts, hence 50 and 60. The two level-4 cases show that a full skill is refused before a
    // missing curve is noticed.
    const struct {
        const char* what;
        Owned target, fed;
        const char* result;
    } cases[] = {
        {"same attribute: 1.2 × 333", target, {2, 2}, "2 399, 10, 2%"},
        {"another attribute", target, {2, 3}, "2 333, 10, 1%"},
        {"the same character, with a chance of 45", target, {2, 1}, "2 399, 10, 45%"},
        {"with a grade-up and experience: (50 + 21) × 0.2 + 333", target, {2, 3, 1, 21, 1}, "2 347, 10, 1%"},
        {"a trainer", {1, 1, 1, 0, 0, 5}, {2, 6}, "3 400, 10, 6% top"},
        {"no more experience at a grade's top", atTop, {2, 3}, "3 400, 50, 1% top"},
        {"other chances at the last grade's", atVeryTop, {2, 1}, "2 1000, 60, 90% top"},
        {"a full skill", fullSkill, {2, 3}, "2 333, 10, 0%"},
        {"a full skill at the top", fullSkillAtTop, {2, 3}, "CharaCanNotLevelUp"},
        {"a level beyond the curve", {1, 1, 4, 0, 0, 5}, {2, 3}, "InternalError"},
        {"and a full skill", {1, 1, 4, 0, 0, 9}, {2, 3}, "CharaCanNotLevelUp"},
        {"a grade without a curve", {1, 1, 1, 0, 2, 5}, {2, 3}, "InternalError"},
        {"to a trainer", {1, 6}, {2, 3}, "CharaCanNotLevelUp"},
        {"a locked one", target, {2, 3, 1, 0, 0, 1, 1}, "SelectedCharasContainFavoriteChara"},
        {"the favourite one", target, {7, 3}, "SelectedCharasContainFavoriteChara"},
        {"itself", target, {1, 1, 1, 0, 0, 5}, "InvalidRequest"},
        {"one without a row", target, {2, 99}, "InternalError"},
        {"one that is gone", target, {2, 0}, "InvalidRequest"},
    };
    for (const auto& test : cases) {
        // Id 7 is the favourite throughout, but a single case feeds it. A stored master id of 0
        // counts as not owned, while 99 is owned without a row, hence their different refusals.
        Own({test.target, test.fed}, 7);
        const int32_t fed[] = {test.fed.id};
        EXPECT_EQ(Text(levels.CalculateCharaExpAndLevelWhenLevelUp(&player, 1, fed)), test.result)
            << test.what;
    }

    Own({target, {2, 1}, {3, 1}, {4, 1}});
    // Three times 399 stops at the grade's 400, three times 45% stops at 100%, and rice is 10 for
    // each one fed.
    EXPECT_EQ(Text(levels.CalculateCharaExpAndLevelWhenLevelUp(&player, 1, std::vector{2, 3, 4})),
              "3 400, 30, 100% top");
    EXPECT_EQ(Text(levels.CalculateCharaExpAndLevelWhenLevelUp(&player, 1, {})), "1 0, 0, 0%");
    EXPECT_EQ(Text(levels.CalculateCharaExpAndLevelWhenLevelUp(&player, 9, {})), "InvalidRequest");
    EXPECT_EQ(Text(levels.CalculateCharaExpAndLevelWhenLevelUp(nullptr, 1, {})), "InvalidRequest");
}

TEST_F(CharaMstTest, FeedingEquipment) {
    // The experience given fits the row whose id is the fed piece's rarity: 100 for 4, nothing for
    // 3. So the first case is 100 + 9 / 5 = 101, and the second, 150 + 100 + 199, stops at the
    // curve's 200.
    const struct {
        const char* what;
        Owned target, fed;
        const char* result;
    } cases[] = {
        {"experience and a fifth of its own", {1, 1}, {2, 1, 1, 9}, "2 101, 5, 0%"},
        {"up to the top", {1, 1, 2, 150}, {2, 1, 1, 999}, "3 200, 6, 0% top"},
        {"another attribute", {1, 1}, {2, 2}, "InvalidRequest"},
        {"one that gives nothing", {1, 1}, {2, 3}, "InternalError"},
        {"at the top", {1, 1, 3}, {2, 1}, "EquipmentCanNotLevelUp"},
        {"beyond the top", {1, 1, 9}, {2, 1}, "EquipmentCanNotLevelUp"},
    };
    for (const auto& test : cases) {
        Own({test.target, test.fed});
        const int32_t fed[] = {test.fed.id};
        EXPECT_EQ(Text(levels.CalculateEquipmentExpAndLevelWhenLevelUp(&player, 1, fed)), test.result)
            << test.what;
    }
    // Unlike for characters, feeding nothing is refused.
    EXPECT_EQ(Text(levels.CalculateEquipmentExpAndLevelWhenLevelUp(&player, 1, {})), "InvalidRequest");
}

TEST_F(CharaMstTest, ACurveCannotBeginAtItsTop) {
    // An experience of 0 may end a curve, as 3002 does, but 3101 is the first level of its grade
    // and would leave no step at all.
    Table("level_up_setting", "n_id,n_required_exp,n_cost\n3001,100,10\n3002,0,0\n3101,0,0\n");
    EXPECT_FALSE(levels.SetupFromMstData());
    EXPECT_TRUE(driver.HasLogged("Master data set error for level_up_setting, id=3101"));
}

}  // namespace
