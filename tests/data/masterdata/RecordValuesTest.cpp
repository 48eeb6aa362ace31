/*
 * Checks what is worked out from master records and player records: a character's and a weapon's
 * figures at their level, the flag bits, and what a puzzle is told about its drops and its guest.
 * The fixture writes small tables as text and then lets the managers read them, so a table has to
 * be in place before its SetUp call. The tests fill shadow records or protocol messages by hand
 * and compare the results with figures that follow from those few rows.
 */
#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/PuzzleParameterEx.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/shared/PuzzleParameter.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

// A character of rarity 3, whose first grade is shown as 2, and an axe.
class RecordValuesTest : public MstTest {
protected:
    RecordValuesTest() {
        // The plain hit points and growth (100 and 2) differ from those of the _1 columns (300 and
        // 10), so a result shows which pair was used.
        Table("character_table",
              "n_id,n_rarity,n_hp,f_grow_hp,n_hp_1_base,f_grow_hp_1,n_atk_1_base,n_def_1_base,"
              "n_lv1_active_skill_id,n_lv2_active_skill_id\n"
              "1,3,100,2,300,10,40,50,11,12\n");
        Table("chara_rarity", "n_id,n_first_max_level,n_max_level,n_first_grade,n_max_grade\n3,40,70,2,5\n");
        // These tables have a heading but no rows, since no figure tested here depends on their
        // contents.
        for (const char* other :
             {"level_up_setting", "rank_up_setting", "card_exp_setting", "character_sp_vo", "monster_table",
              "equipment_exp_setting", "equipment_level_up_setting"})
            Table(other, "n_id\n");
        Table("equipment_table",
              "n_id,f_atk,f_grow_atk,f_def,f_hp,f_cri,f_dgr\n7,0.5,0.25,0.125,0.0625,2,4\n");
        SetUp<CharaMstDataManager>();
        SetUp<EquipMstDataManager>();
    }
};

TEST_F(RecordValuesTest, CharactersAndEquipmentAtTheirLevel) {
    CharaDataShadow chara;
    chara.Set(chara.CharaMstId, 1);
    chara.Set(chara.Level, 4);
    chara.Set(chara.GradeUpCount, 1);
    // Growth counts from level 1, and one grade-up selects the _1 columns: 300 + 10 * (4 - 1) =
    // 330. The plain columns would give 106.
    EXPECT_EQ(CharaDataExtensions::Hp(chara), 330);
    EXPECT_EQ(CharaDataExtensions::Atk(chara), 40);
    EXPECT_EQ(CharaDataExtensions::Def(chara), 50);
    // The first grade, 2, plus one grade-up.
    EXPECT_EQ(CharaDataExtensions::GetGradeNo(chara), 3);
    chara.Set(chara.CharaMstId, 99);  // unknown
    EXPECT_EQ(CharaDataExtensions::Hp(chara) + CharaDataExtensions::GetGradeNo(chara), 0);

    EquipDataShadow axe;
    axe.Set(axe.EquipMstId, 7);
    axe.Set(axe.Level, 3);
    // 0.5 + 0.25 * (3 - 1) = 1. The other rates have no growth column here and stay as the table
    // has them at level 3 too.
    EXPECT_EQ(CharaDataExtensions::AtkRate(axe), 1);
    EXPECT_EQ(CharaDataExtensions::DefRate(axe), 0.125f);
    EXPECT_EQ(CharaDataExtensions::HpRate(axe), 0.0625f);
    EXPECT_EQ(CharaDataExtensions::CriticalRate(axe), 2);
    EXPECT_EQ(CharaDataExtensions::AvoidanceRate(axe), 4);
}

// Asks for the column that its own first one names.
struct Pointing : MstRow {
    Pointing() {
        // Static, so that both rows ask with the same address but a different text. A lookup that
        // remembered the address alone would read n_a again for the second row and give 10 instead
        // of 20.
        static char column[] = "n_?";
        column[2] = Text("s_column")[0];
        value = Int(column);
    }
    // These initializers run before the constructor's body, so the 0 doesn't overwrite what the
    // body reads.
    int32_t Id = RecordId(), value = 0;
};

TEST_F(RecordValuesTest, AColumnsNameMayLieInABufferThatIsReused) {
    Table("pointing", "n_id,s_column,n_a,n_b\n1,a,10,20\n2,b,10,20\n");
    MstList<Pointing> rows("pointing");
    rows.Read();
    EXPECT_EQ(rows[0].value, 10);
    EXPECT_EQ(rows[1].value, 20);
}

TEST_F(RecordValuesTest, AFlagChangesAlone) {
    CharaDataShadow chara;
    CharaDataExtensions::SetIsGuest(chara, true);
    CharaDataExtensions::SetIsLock(chara, true);
    // The lock is bit 0 and the guest bit 1: 1 + 2 = 3.
    EXPECT_EQ(chara.Flags, 3);
    CharaDataExtensions::SetIsLock(chara, false);
    EXPECT_EQ(chara.Flags, 2);
    EXPECT_TRUE(CharaDataExtensions::GetIsGuest(chara));
    EXPECT_FALSE(CharaDataExtensions::GetIsLock(chara));

    EquipDataShadow equip;
    // A bit that has nothing to do with the lock and must survive its change: 4 | 1 = 5.
    equip.Set(equip.Flags, 4);
    CharaDataExtensions::SetIsLock(equip, true);
    EXPECT_EQ(equip.Flags, 5);
    EXPECT_TRUE(CharaDataExtensions::GetIsLock(equip));
}

TEST_F(RecordValuesTest, DropsAreCountedInBoxes) {
    Msg::QuestDrop drop;
    drop.set_gem(5);  // one box, however many
    const auto add = [](Msg::IdNumData* thing, int32_t id, int32_t num) {
        thing->set_id(id);
        thing->set_num(num);
    };
    add(drop.add_equipment_list(), 7, 2);
    add(drop.add_battle_item_list(), 0, 9);  // nothing
    PuzzleParameter parameter;
    PuzzleParameterEx::SetDrop(parameter, drop);
    EXPECT_EQ(parameter.DropResource, 0);
    // One box for the gems and two for the equipment. The entry with id 0 adds none, in spite of
    // its 9.
    EXPECT_EQ(parameter.DropBox, 3);
    drop.set_rice(300);
    drop.set_iron(20);
    PuzzleParameterEx::SetDrop(parameter, drop);
    // Rice and iron go by their amounts, 300 + 20, and not by boxes.
    EXPECT_EQ(parameter.DropResource, 320);
}

TEST_F(RecordValuesTest, TheChosenGuestFightsAlong) {
    SignIn([](Msg::PlayerData&) {});
    Msg::SocialPlayerData friendly;
    friendly.set_vobid(55);
    friendly.set_name("Ada");
    friendly.set_level(30);
    friendly.set_favor_chara_id(1);
    friendly.set_favor_chara_attr(2);  // the skill's level
    PlayerManager::Player()->SocialAttr->SocialPlayerList.UpdateDirtyData(friendly);

    PuzzleParameter parameter;
    // Neither id is the friend's, 55, so no guest may be filled in.
    for (int64_t nobody : {-1, 56}) {
        GameHooks::Get().SelectedGuest = [nobody] { return nobody; };
        PuzzleParameterEx::SetGuest(parameter);
        EXPECT_EQ(parameter.GuestVobId, 0);
    }
    GameHooks::Get().SelectedGuest = [] { return 55; };
    PuzzleParameterEx::SetGuest(parameter);
    EXPECT_EQ(parameter.GuestVobId, 55);
    EXPECT_EQ(parameter.GuestName, "Ada");
    EXPECT_EQ(parameter.GuestLevel, 30);
    EXPECT_EQ(parameter.GuestCharaMstId, 1);
    // Level 2 picks n_lv2_active_skill_id, which is 12 for character 1; level 1 would pick 11.
    EXPECT_EQ(parameter.GuestActiveSkillMstId, 12);
}

}  // namespace
