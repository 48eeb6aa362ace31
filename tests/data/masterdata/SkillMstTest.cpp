/*
 * Checks how skills are put together from the skill tables and how buffs are found and timed. A
 * main skill names up to five parts by type and id; the manager looks each part up in the table
 * for its type and keeps it in the slot of the same number. Enemy and character skills are asked
 * for through the same GetSkill, so their ids must not collide. A part that can't be found leaves
 * its slot empty without losing the skill.
 */
#include "data/masterdata/ZibuSkillManager.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

using SkillType = ZibuMainSkill::SkillType;

class SkillMstTest : public MstTest {
protected:
    SkillMstTest() {
        const std::string columns =
            "n_ID,n_skill_type1,n_skill_id1,n_skill_condition1,n_skill_type2,n_skill_id2,n_skill_type3,n_"
            "skill_id3,"
            "n_skill_type5,n_skill_id5\n";
        Table("enemy_skill_main", columns + "1,1,7,1,4,2,5,200,2,0\n2,1,99,0,0,5,3,4,0,0\n");
        Table("character_skill_main", columns + "3,2,30012,0,1,8,0,0,0,0\n");
        Table("skill_damage_heal",
              "n_id,n_target_type,n_skill_attribute,n_damage_percentage,n_absorb_value\n"
              "7,6,6,2500,-3\n8,3,5,-5,3\n");
        Table("skill_board", "n_id,n_change_value,n_into_value\n30012,-1,4\n");
        // The ids 2 and 70 are crossed between the two rows, so a lookup by the wrong column finds
        // the other row and the wrong buff.
        Table("skill_buff", "n_id,n_skill_id,n_buff_id,n_target_type\n2,70,14,0\n70,2,15,3\n");
        Table("buff_library", "n_id,n_skill_id,n_buff_type,n_turn\n1,14,14,2\n2,15,0,2\n3,16,14,-1\n");
        SetUp<ZibuSkillManager>();
    }
    const ZibuSkillManager& skills = *ZibuSkillManager::Instance();
};

TEST_F(SkillMstTest, ASkillIsMadeOfItsParts) {
    const ZibuMainSkill& skill = *skills.GetSkill(1);
    // Parts 3 and 5, with the ids 200 and 0, come to nothing, and part 4 has no columns at all.
    EXPECT_EQ(skill.SkillTypes, (std::array{SkillType::ChangeHealth, SkillType::AddBuff, SkillType::None,
                                            SkillType::None, SkillType::None}));
    EXPECT_EQ(skill.Skills[0]->Condition, 1);
    EXPECT_EQ(static_cast<const ZibuSkillAddBuff&>(*skill.Skills[1]).BuffId, 14) << "by the record's id";
    EXPECT_EQ(skill.Skills[2], nullptr);
    // Comes from part 1, whose record 7 has target type 6.
    EXPECT_TRUE(skill.IsOpposeTargetAll);
    EXPECT_FALSE(skill.IsSelfTargetAll);

    EXPECT_EQ(skills.GetSkill(2)->SkillTypes[0], SkillType::None) << "there is no such part";
    // The fixture has no table of summons, yet this part is kept.
    EXPECT_EQ(skills.GetSkill(2)->SkillTypes[2], SkillType::Summon);
    const auto& board = static_cast<const ZibuSkillBoard&>(*skills.GetSkill(3)->Skills[0]);
    EXPECT_EQ(board.ChangeType, ZibuSkillBoard::EraseToDamage);
    // The table's -1 is turned into 35, and its n_into_value of 4 serves as the drop count.
    EXPECT_EQ(board.ChangeNum, 35);
    EXPECT_EQ(board.DropCount, 4);
    // Comes from part 2, whose record 8 has target type 3.
    EXPECT_TRUE(skills.GetSkill(3)->IsSelfTargetAll);
    EXPECT_EQ(skills.GetSkill(4), nullptr);
}

TEST_F(SkillMstTest, ChangesOfHealthNeedSoundNumbers) {
    const ZibuSkillHealth &first = *skills.LoadItemSkill(7), &second = *skills.LoadItemSkill(8);
    // 2500 / 10000 = 0.25. A negative percentage or absorb value becomes 0, and attribute 6 means
    // that the skill's attribute isn't used.
    EXPECT_EQ(first.ChangeInPercent, 0.25f);
    EXPECT_FALSE(first.UseSkillAttr);
    EXPECT_EQ(first.AbsorbInValue, 0);
    EXPECT_EQ(second.ChangeInPercent, 0);
    EXPECT_EQ(second.SkillAttr, ZibuAttribute::Dark);
    EXPECT_EQ(second.AbsorbInValue, 3);
}

TEST_F(SkillMstTest, BuffsThatStopAFighterLastATurnLonger) {
    // Type 14 adds a turn, 2 + 1 = 3, and type 0 leaves the 2. The -1 of buff 16 must not gain a
    // turn as well, or an endless buff would have 0 turns.
    for (const auto& [buff, turns] : std::map<int32_t, int32_t>{{14, 3}, {15, 2}, {16, ZibuBuff::ForEver}}) {
        EXPECT_EQ(skills.GetBuff(buff)->TotalTurn, turns) << buff;
        EXPECT_EQ(skills.GetBuff(buff)->CurrTurn, turns) << buff;
    }
    EXPECT_EQ(skills.GetSkillBuff(70)->BuffId, 14) << "by the skill's id";
    EXPECT_EQ(skills.GetSkillBuff(2)->BuffId, 15);
}

TEST_F(SkillMstTest, AMissingTableLeavesTheOthers) {
    MstDataManager::Data().Reset();
    Table("character_skill_main", "n_ID,n_skill_type1,n_skill_id1\n9,1,7\n");
    SetUp<ZibuSkillManager>();
    ASSERT_TRUE(skills.GetSkill(9));
    // The skill itself is kept, with an empty slot where its part's table is missing.
    EXPECT_EQ(skills.GetSkill(9)->Skills[0], nullptr);
    EXPECT_EQ(skills.GetSkill(1), nullptr);
    EXPECT_EQ(skills.GetBuff(14), nullptr);
}

}  // namespace
