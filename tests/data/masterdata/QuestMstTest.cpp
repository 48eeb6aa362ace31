/*
 * Checks how quest and dungeon tables are joined into areas, quests, enemies, drops and rewards.
 * The fixtures write small tables with gaps left on purpose, such as a quest without an area or a
 * wave with an unknown monster, and then set up the manager under test. A test that changes a
 * table has to set the manager up again to see it. Dungeon states and rewards also depend on the
 * player's records, so the same row answers differently after another SignIn.
 */
#include "data/masterdata/QuestMstDataManager.h"

#include <set>

#include "data/masterdata/DungeonMstDataManager.h"
#include "framework/shared/PuzzleParameter.h"
#include "game/assets/AssetManager.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

class QuestMstTest : public MstTest {
protected:
    QuestMstTest() {
        // The drops lie in numbered columns. Missing columns and zeros are skipped, so area 1 gets
        // {5, 7} out of columns 1 and 8.
        Table("normal_area",
              "n_id,s_name,n_drop_item_id1,n_drop_item_id2,n_drop_item_id8\n1,a,5,0,7\n2,b,0,0,0\n");
        // Quest 301 names area 3, which the table above doesn't have.
        Quests("101,1,3,12_a,1,2\n102,1,x,,99,0\n201,2,,b,0,0\n301,3,,5_b,0,0\n");
        // Quest 101 has rows 1 and 3 as its waves. Monster 99 of row 3 has no setting.
        Table(
            "normal_area_wave_setting",
            "n_id,n_quest_id,n_wave_type,n_enemy_1,n_enemy_3\n1,101,0,11,12\n2,102,0,11,0\n3,101,1,99,11\n");
        Table("normal_area_monster_setting", "n_id,n_monster_id,n_boss\n11,10001,0\n12,10002,1\n");
        // A material's id is part of the column's name, and the cell says whether it drops. The x
        // in n_m_x is no id.
        Table("reward_drop_material", "n_id,n_m_1234,n_m_5,n_m_x\n101,1,0,1\n102,1,1,0\n5,0,0,0\n");
        Table("enemy_attack_setting", "n_id,n_effect\n4,9\n");
        Table("titan_quest", "n_id,n_critical\n20003,1500\n", "n_titan_active_time,30\n");
        SetUp<QuestMstDataManager>();
    }
    // Replaces the whole quest table; the manager shows the new rows only after another SetUp.
    static void Quests(const std::string& rows, const std::string& values = "") {
        Table("normal_area_quest",
              "n_id,n_area_id,s_attribute,s_stage_bk,n_star_condition1,n_star_condition_num1\n" + rows,
              values);
    }
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
};

TEST_F(QuestMstTest, AreasHoldTheirQuests) {
    EXPECT_EQ(quests.GetNormalAreaMst(1)->DropMaterialMstIdList, (std::vector<int32_t>{5, 7}));
    EXPECT_EQ(quests.GetNormalAreaMst(1)->QuestList.size(), 2u);
    EXPECT_EQ(quests.GetNormalAreaMst(1)->GetQuestMst(201), nullptr);
    EXPECT_EQ(quests.GetNormalQuestMst(1, 101)->Attribute, 3);
    // The attribute is the text "x", and what isn't a number reads as 0.
    EXPECT_EQ(quests.GetNormalQuestMst(1, 102)->Attribute, 0);
    EXPECT_EQ(quests.GetNormalQuestMst(2, 101), nullptr);
    EXPECT_EQ(quests.GetNormalQuestMst(3, 301), nullptr) << "there is no such area";
    // The table counts in ten-thousandths: 1500 / 10000 = 0.15.
    EXPECT_EQ(quests.GetTitanData(20003)->Critical, 0.15f);
    EXPECT_EQ(quests.GigantConst.ActiveMinTime, 30);

    EXPECT_EQ(quests.FirstAreaId, 1);
    // The quest table came without single values, so these are defaults and have nothing to do
    // with the rows above.
    EXPECT_EQ(quests.LastQuestId, 1515);
    EXPECT_EQ(quests.NormalModeLastAreaId, 15);
    Quests("201,2,,,0,0\n", "n_season1_first_quest_id,201\n");
    SetUp<QuestMstDataManager>();
    // The first quest is now 201, which lies in area 2, and the first area follows from it.
    EXPECT_EQ(quests.FirstAreaId, 2);
}

TEST_F(QuestMstTest, BackgroundsTellDayFromNight) {
    // A number, then an optional mark after the underscore. Without a leading number the
    // background is 1, so "x4" gives 1 and no mark, while a lone "b" still counts as a mark.
    const struct {
        const char* text;
        int32_t background;
        const char* mark;
    } cases[] = {{"12_a", 12, "a"}, {"7", 7, ""}, {"b", 1, "b"}, {"", 1, ""}, {"5_b", 5, "b"}, {"x4", 1, ""}};
    for (const auto& test : cases) {
        Quests("101,1,," + std::string(test.text) + ",0,0\n");
        const NormalQuestMst& quest = *SetUp<QuestMstDataManager>().GetNormalQuestMst(1, 101);
        EXPECT_EQ(quest.BgId, test.background) << test.text;
        EXPECT_EQ(quest.dayFlag, test.mark) << test.text;
        std::set<bool> seen;
        // Without a mark IsDay picks by chance at each call; fifty calls are there to make both
        // answers turn up.
        for (int i = 0; i < 50; ++i) seen.insert(quest.IsDay());
        EXPECT_EQ(seen, quest.dayFlag == "a"   ? std::set{true}
                        : quest.dayFlag == "b" ? std::set{false}
                                               : (std::set{false, true}));
    }
}

TEST_F(QuestMstTest, AQuestKnowsItsEnemies) {
    std::vector<int32_t> ids;
    for (const auto* monster : quests.GetAllMostersInQuest(1, 101)) ids.push_back(monster->MonsterId);
    // Wave 0 gives monsters 11 and 12, wave 1 gives 11 once more. The unknown 99 is left out, and
    // repeats are kept, one entry for each place in a wave.
    EXPECT_EQ(ids, (std::vector<int32_t>{10001, 10002, 10001}));
    EXPECT_TRUE(quests.GetAllMostersInQuest(9, 901).empty());

    PuzzleParameter battle;
    battle.Reset();
    // No quest was chosen, so Reset falls back to this one.
    EXPECT_EQ(battle.QuestId, 101);
    EXPECT_EQ(battle.MaxWave(), 2);
    EXPECT_EQ(battle.WaveType(1), 1);
    // Here the places are kept, unlike in the list above: five slots, with 0 where the table has
    // no enemy or no column.
    EXPECT_EQ(battle.MonsterIds(0), (std::vector<int32_t>{11, 0, 12, 0, 0}));
}

TEST_F(QuestMstTest, DropsAreNamedByTheColumns) {
    // The row also has a 1 under n_m_x, which is dropped because no id can be read from the name.
    EXPECT_EQ(quests.GetQuestDropMaterialList(101), (std::vector<int32_t>{1234}));
    // The columns come as 1234, 5, but a list of two is turned round.
    EXPECT_EQ(quests.GetQuestDropMaterialList(102), (std::vector<int32_t>{5, 1234})) << "two change places";
    EXPECT_TRUE(quests.GetQuestDropMaterialList(5).empty());
    EXPECT_TRUE(quests.GetQuestDropMaterialList(999).empty());
}

TEST_F(QuestMstTest, EveryStarSaysWhatEarnsIt) {
    // Every id is found and its text is the id itself with a placeholder, so a result shows both
    // which text was chosen and which number was put in.
    GameHooks::Get().GetLocalizeText = [](int32_t, std::string_view id, bool& isExist) {
        isExist = true;
        return std::string(id) + "({0})";
    };
    // Several conditions choose their text by the parameter too: condition 12 has one text for 0,
    // another for 1 and -1, and a third for 3. Conditions outside the known range, here 0 and 20,
    // give an empty text.
    const struct {
        int32_t condition, parameter;
        const char* text;
    } cases[] = {{1, 0, "Star_info_2(0)"},
                 {1, 4, "Star_info_1(4)"},
                 {9, -1, "Star_info_13(-1)"},
                 {11, 2, "Star_info_16(2)"},
                 {12, -1, "Star_info_24(-1)"},
                 {12, 0, "Star_info_23(0)"},
                 {12, 1, "Star_info_24(1)"},
                 {12, 3, "Star_info_22(3)"},
                 {13, 1, "Star_info_25(1)"},
                 {14, 1, "Star_info?17(1)"},
                 {18, 1, "Star_info?21(1)"},
                 {19, 0, "Star_info_27(0)"},
                 {19, 2, "Star_info_26(2)"},
                 {0, 1, ""},
                 {20, 1, ""}};
    for (const auto& test : cases)
        EXPECT_EQ((NormalQuestStarMst{test.condition, test.parameter}.GetDescription()), test.text);
}

class DungeonMstTest : public MstTest {
protected:
    DungeonMstTest() {
        const std::string areas =
            "n_id,n_event_type,s_version,n_sp_char_id_1,n_sp_char_rate_1,n_sp_char_id_2,n_sp_char_rate_2,"
            "n_sp_char_id_3,n_sp_char_rate_3,n_sp_char_id_4,n_sp_char_rate_4,n_sp_char_id_8,n_sp_char_rate_8,"
            "n_sp_char_rate_5\n";
        Table("daily_dungeon_area", areas + "12,0,,0,0,0,0,0,0,0,0,0,0,0\n");
        // Area 30 has a rate in column 5 but no character for it, and characters 1 and 3 share the
        // rate 150.
        Table("event_dungeon_area", areas +
                                        "30,0,1.5,1,150,2,200,3,150,4,120,8,10,999\n"
                                        "31,1,,0,0,0,0,0,0,0,0,0,0,0\n");
        // Stage 9901 belongs to an area 99 that isn't in the tables; it is logged and left out.
        Table("daily_dungeon_stage",
              "n_id,s_stage_bk,n_item_type_1,n_item_num_5,n_story_opening,n_story_ending\n"
              "1201,bg_12_b,7,3,0,5\n1202,none,0,0,4,5\n1203,3_c,0,0,0,0\n9901,,0,0,0,0\n");
        Table("event_dungeon_quest", "n_id,n_story_id\n30101,0\n30102,0\n30205,7\n31101,0\n31102,0\n");
        Table("special_area_wave_setting", "n_id,n_dungeon_id,n_enemy_2\n1,1201,5\n2,1201,6\n");
        Table("event_dungeon_setting", "n_id\n");
        Table("daily_dungeon_monster_setting", "n_id,n_hp\n5,70\n");
        // Has the same id as the daily monster but other hit points, to show which of the two
        // tables a quest looks in.
        Table("event_dungeon_monster_setting", "n_id,n_hp\n5,90\n");
        Table("event_dungeon_reward", "n_id,n_score\n3001,100\n3002,0\n");
        SetUp<DungeonMstDataManager>();
    }
    // Find's result isn't checked, here or in Event, so the id must be one that the constructor
    // has written.
    const DungeonAreaMst& Daily(int32_t id) { return *dungeons.DailyDungeonAreaMstList.Find(id); }
    const DungeonAreaMst& Event(int32_t id) { return *dungeons.EventDungeonAreaMstList.Find(id); }
    // The states of an area's quests of one difficulty, a letter each.
    static std::string States(const DungeonAreaMst& area, DungeonDifficulty difficulty) {
        std::string states;
        for (const DungeonQuestMst* quest : area.QuestsMap.at(difficulty))
            states += "LOCR"[static_cast<int>(quest->GetState())];
        return states;
    }
    const DungeonMstDataManager& dungeons = *DungeonMstDataManager::Instance();
};

TEST_F(DungeonMstTest, AQuestsIdTellsItsPlace) {
    // An event quest's id is the area, one digit of difficulty and two of stage: 30205 is area 30,
    // difficulty 2, stage 5. A daily id has no difficulty, so 1203 is area 12, stage 3.
    const DungeonQuestMst& event = *Event(30).QuestsMap.at(DungeonDifficulty::Normal)[0];
    EXPECT_EQ(event.AreaId, 30);
    EXPECT_EQ(event.StageId, 5);
    // The table does give this quest the story 7, but it isn't taken over.
    EXPECT_EQ(event.StoryId, 0) << "only quests of the story have one";
    EXPECT_TRUE(Event(30).HasDifficulty());
    // Its quests are still filed under Easy, by the digit 1 in 31101.
    EXPECT_FALSE(Event(31).HasDifficulty());

    const auto& stages = Daily(12).QuestsMap.at(DungeonDifficulty::None);
    ASSERT_EQ(stages.size(), 3u);
    EXPECT_EQ(stages[2]->StageId, 3);
    EXPECT_EQ(stages[0]->BgId, 12);
    EXPECT_EQ(stages[0]->dayFlag, "b");
    // Without a number the background is 0 here, not 1 as for a normal quest. Text before the
    // number, as in "bg_12_b", does no harm.
    EXPECT_EQ(stages[1]->BgId, 0);
    EXPECT_EQ(stages[2]->BgId, 3);
    // The mark c is dropped; the stage counts as unmarked.
    EXPECT_EQ(stages[2]->dayFlag, "");
    EXPECT_EQ(stages[0]->items[4].Num, 3);
    // Two waves name the enemies 5 and 6, but only 5 has a setting.
    ASSERT_EQ(stages[0]->GetAllMosters().size(), 1u);
    EXPECT_EQ(stages[0]->GetAllMosters()[0]->Hp, 70);
    EXPECT_TRUE(driver.HasLogged("the dungeon quest 9901 has no area"));
}

TEST_F(DungeonMstTest, SpecialCharactersAreRankedByTheirRate) {
    const DungeonAreaMst& area = Event(30);
    // The different rates from high to low; the 150 that two characters share takes one rank.
    EXPECT_EQ(area.rateRank, (std::vector<int32_t>{200, 150, 120, 10}));
    EXPECT_EQ(area.specialCharacters.size(), 5u);
    const engine::Color second = area.specialCharacters[0].rateColor;
    // The colour goes with the rank, so the two characters at 150 look alike and the one at 200
    // differs. The rate 10 is fourth and gets no colour of its own.
    EXPECT_EQ(second, area.specialCharacters[2].rateColor);
    EXPECT_NE(second, area.specialCharacters[1].rateColor);
    EXPECT_EQ(area.specialCharacters[4].rateColor, engine::Color());
    EXPECT_TRUE(area.IsSpecialCharacter(8));
    // The 999 in column 5 has no character beside it, so it neither adds one nor enters the
    // ranking.
    EXPECT_FALSE(area.IsSpecialCharacter(5));
}

TEST_F(DungeonMstTest, AQuestOpensBehindTheLastClearedOne) {
    EXPECT_EQ(States(Daily(12), DungeonDifficulty::None), "LLL") << "before a login";
    SignIn([](Msg::PlayerData&) {});
    EXPECT_EQ(States(Daily(12), DungeonDifficulty::None), "OLL");
    // The first quest of a difficulty is open from the start, even though this one is stage 5.
    EXPECT_EQ(States(Event(30), DungeonDifficulty::Normal), "O");
    SignIn([](Msg::PlayerData& data) {
        auto* daily = data.add_daily_dungeon_record_list();
        daily->set_area_id(12);
        daily->set_quest_id(1202);
        for (const int32_t area : {30, 31}) {
            auto* event = data.add_event_dungeon_record_list();
            // The key is the area times 10 plus the difficulty, so 301 is area 30 on Easy, and the
            // quest id below comes to 30101.
            event->set_area_difficulty_key(area * 10 + 1);
            event->set_event_key(1);
            event->set_quest_id(area * 1000 + 101);
        }
    });
    // The record holds the last cleared quest, 1202. That one and those before it are cleared, the
    // next is open, and further ones would be locked.
    EXPECT_EQ(States(Daily(12), DungeonDifficulty::None), "CCO");
    EXPECT_EQ(States(Event(30), DungeonDifficulty::Easy), "CO");
    // Area 31 has event type 1, where a cleared quest gets another state than in area 30.
    EXPECT_EQ(States(Event(31), DungeonDifficulty::Easy), "RO");
    // The daily record has no quest and the event record no event key. With either left at 0 the
    // record doesn't count, and the first quest is merely open again.
    SignIn([](Msg::PlayerData& data) {
        data.add_daily_dungeon_record_list()->set_area_id(12);
        auto* event = data.add_event_dungeon_record_list();
        event->set_area_difficulty_key(301);
        event->set_quest_id(30101);
    });
    EXPECT_EQ(States(Daily(12), DungeonDifficulty::None), "OLL") << "a deleted record is none";
    EXPECT_EQ(States(Event(30), DungeonDifficulty::Easy), "OL");
}

TEST_F(DungeonMstTest, PointsAreWorthARewardOnce) {
    // The reward table has no area column, so a reward finds its area, here 30, by its id.
    const EventDungeonReward &hundred = *dungeons.EventDungeonRewardList.Find(3001),
                             &nothing = *dungeons.EventDungeonRewardList.Find(3002);
    // Signs in a player with one record for area 30. The key is 1 unless a test passes another.
    const auto points = [](int32_t points, int64_t taken, int32_t key = 1) {
        SignIn([&](Msg::PlayerData& data) {
            auto* area = data.add_event_dungeon_area_record_list();
            area->set_area_id(30);
            area->set_event_key(key);
            area->set_point(points);
            area->set_reward_taken_flag(taken);
        });
    };
    EXPECT_FALSE(nothing.Takable()) << "before a login";
    // One point short of the hundred, while a reward that needs 0 points can be taken as soon as
    // there is a record.
    points(99, 0);
    EXPECT_FALSE(hundred.Takable());
    EXPECT_TRUE(nothing.Takable());
    points(100, 0);
    EXPECT_TRUE(hundred.Takable());
    // The same points, but the flag marks reward 3001 as taken, so it can't be taken again.
    points(100, 1);
    EXPECT_TRUE(hundred.Taken());
    EXPECT_FALSE(hundred.Takable());
    points(100, 0, 0);
    EXPECT_FALSE(hundred.Takable()) << "of an event that is over";
}

TEST_F(DungeonMstTest, ADeviceRemembersWhatItHasShown) {
    const DungeonQuestMst& quest = *Daily(12).QuestsMap.at(DungeonDifficulty::None)[1];
    EXPECT_EQ(quest.GetStoryID(DungeonQuestMst::Opening), 4);
    quest.PlayedStory(DungeonQuestMst::Opening);
    // A story that has been played is given as 0 from then on. This is remembered for each part of
    // the quest, so the ending still has its story.
    EXPECT_EQ(quest.GetStoryID(DungeonQuestMst::Opening), 0);
    EXPECT_EQ(quest.GetStoryID(DungeonQuestMst::Ending), 5);
    // The table has no story for this part, which also gives 0.
    EXPECT_EQ(quest.GetStoryID(DungeonQuestMst::BattleStart), 0);

    EXPECT_FALSE(Event(30).AutoOpenInfo());
    EXPECT_TRUE(Event(31).AutoOpenInfo());
    Event(31).SetInfoOpened();
    EXPECT_FALSE(Event(31).AutoOpenInfo());
}

TEST_F(DungeonMstTest, AMissingPictureIsNull) {
    DungeonAreaMst area;
    int calls = 0;
    // Counts only calls with a null picture, so a real one would leave the number unchanged and
    // fail the test.
    const auto count = [&](const engine::SpriteRef& picture) { calls += !picture; };
    // Without a name the answer comes within the call, before there is an AssetManager.
    area.Banner(count);
    EXPECT_EQ(calls, 1) << "no name at all";
    engine::Object::Make("Assets").Add<AssetManager>();
    area.BannerIconId = "nothing";
    area.Banner(count);
    // An empty callback must be accepted, and it adds nothing to the count.
    area.Banner({});
    // With a name the answer may come later, so the game has to run until the second null arrives.
    EXPECT_TRUE(driver.RunUntil([&] { return calls == 2; }));
}

}  // namespace
