/*
 * Checks the daily missions and those of a player's first days: badges, rewards, opening days,
 * texts and whether a mission can be done at all. The constructor sets the server's time and
 * writes the tables for the mission and building managers. Play signs a player in with a state for
 * each mission, and the tests read the results from the mission manager. Building names and levels
 * come from the building manager at the time of the call, so it can be set up again alone.
 */
#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/DailyMissionDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

class MissionMstTest : public MstTest {
protected:
    MissionMstTest() {
        DateTimeUtil::SetServerTimestamp(Now);
        Table("daily_mission", "n_id,n_type\n1,7\n2,1\n");
        Table("daily_mission_bouns",
              "n_id,n_point,n_item_type_1,n_item_type_2,n_item_num_2\n1,20,0,8,3\n2,50,1,0,0\n");
        // The missions belong to days 1, 2 and 9, which tells an open day's badge from that of a
        // later one.
        Table("7_days_mission",
              "n_id,n_Days,n_type,n_value,n_value_2\n1,1,18,1203,0\n2,2,28,1,1\n3,9,20,5,2\n",
              "n_last_reward_num,7\n");
        Table("building_academy_setting", "n_id,n_category,n_rank,s_name\n1,1,1,Drill\n");
        Table("building_type", "n_id,s_name\n2,Field\n");
        Table("building_grid", "n_id\n1\n2\n");
        Table("building_upgrade", "n_id,n_type,n_level,n_time\n1,2,2,1\n");
        SetUp<BuildingMstDataManager>();
        SetUp<DailyMissionDataManager>();
    }
    // Missions of both kinds by their ids, each with its state.
    static void Play(const std::map<int32_t, int32_t>& daily,
                     const std::map<int32_t, int32_t>& firstDays = {}, int32_t day = 1, int32_t points = 0,
                     int32_t lastTaken = 0) {
        SignIn([&](Msg::PlayerData& data) {
            auto* missions = data.mutable_daily_mission_data();
            missions->set_daily_mission_point(points);
            // Everything is relative to Now. Day 1 starts at this moment, so day 10 started nine
            // days ago.
            missions->set_daily_mission_next_reset_time(Now + 20 * Hour);
            missions->set_seven_days_mission_start_time(Now - (day - 1) * Day);
            missions->set_seven_days_mission_last_reward_taken(lastTaken);
            // The two kinds of records are different types with the same setters, so a generic
            // lambda fills both.
            const auto add = [](auto* record, const auto& mission) {
                record->set_mission_id(mission.first);
                record->set_state(static_cast<Msg::DailyMissionState>(mission.second));
            };
            for (const auto& mission : daily) add(data.add_daily_mission_record_list(), mission);
            for (const auto& mission : firstDays) add(data.add_seven_days_mission_record_list(), mission);
        });
    }
    const DailyMissionDataManager& missions = *DailyMissionDataManager::Instance();
};

TEST_F(MissionMstTest, BadgesCountWhatCanBeTaken) {
    EXPECT_EQ(missions.GetBadgeNum(), 0) << "before a login";
    // One badge is for mission 1, finished but not taken, the other for the 20 points that reach
    // the first bonus. State 2 is already taken and doesn't count.
    Play({{1, 1}, {2, 2}}, {}, 1, 20);
    EXPECT_EQ(missions.GetBadgeNum(), 2);
    Play({{1, 0}}, {}, 1, 19);
    EXPECT_EQ(missions.GetBadgeNum(), 0);
    EXPECT_EQ(missions.FindDailyMissionMst(2)->Record()->State, 0) << "made when it is asked for";
    const auto& rewards = missions.FindDailyMissionBounsMst(1)->rewards;
    // The first item has type 0 and is left out, so the second becomes the only reward.
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0], (PackObj{8, 0, 3}));
    EXPECT_EQ(missions.FindDailyMissionMst(99), nullptr);
}

TEST_F(MissionMstTest, ADayOfTheFirstOpensEachDay) {
    // The days open one by one up to the seventh and stay open through day 10; from day 11 on
    // nothing is open.
    for (const auto& [day, opened] : std::map<int32_t, int32_t>{{1, 1}, {6, 6}, {9, 7}, {10, 7}, {11, 0}}) {
        Play({}, {}, day);
        EXPECT_EQ(missions.SevenDaysMissionOpened(), opened) << day;
        EXPECT_EQ(missions.SevenDaysMissionEnable(), opened > 0) << day;
        EXPECT_EQ(missions.SevenDaysMissionShowNew(), opened > 0) << day;
    }
    // The loop ends on day 11, when the missions are over. Day 10 is the last on which there is
    // something new to show.
    Play({}, {}, 10);
    EXPECT_EQ(missions.NextRefreshTime(), Now + 20 * Hour);
    // The refresh is a fixed point in time, so it doesn't move with the clock.
    driver.SetUtc(Now + 5 * Hour);
    EXPECT_EQ(missions.NextRefreshTime(), Now + 20 * Hour);
    missions.SetSevenDaysMissionShowed();
    EXPECT_FALSE(missions.SevenDaysMissionShowNew());
}

TEST_F(MissionMstTest, TheLastRewardNeedsAllOfThem) {
    // Mission 3 has no record and counts as unfinished, which holds back the last reward. A
    // mission already taken does count as finished.
    Play({}, {{1, 1}, {2, 2}}, 1);
    EXPECT_EQ(missions.SevenDayLastRewardState(), Msg::DailyMissionState_NotFinished);
    EXPECT_EQ(missions.GetSevenDaysBadgeNum(), 1);
    // Mission 2 is finished too, but day 2 isn't open yet, so the total leaves it out. Asking for
    // day 2 itself, as below, does count it.
    Play({}, {{1, 1}, {2, 1}, {3, 2}}, 1);
    EXPECT_EQ(missions.SevenDayLastRewardState(), Msg::DailyMissionState_Finished);
    EXPECT_EQ(missions.GetSevenDaysBadgeNum(), 2) << "the first day's, and the reward for all";
    EXPECT_EQ(missions.GetSevenDaysBadgeNum(2), 1);
    // Once taken, the last reward stays taken, though missions 2 and 3 have no record here.
    Play({}, {{1, 1}}, 1, 0, 1);
    EXPECT_EQ(missions.SevenDayLastRewardState(), Msg::DailyMissionState_PointTaken);
}

TEST_F(MissionMstTest, AMissionNamesItsAim) {
    const auto text = [&](int32_t id) {
        const SevenDaysMissionMst& mission = *missions.FindSevenDaysMissionMst(id);
        return std::to_string(mission.Count()) + ": " + mission.ValueText_1().value_or("none") + "; " +
               mission.ValueText_2();
    };
    // The value 1203 holds two numbers, 12 and 03. For mission 3 the count is the value itself, 5,
    // and the second value names building type 2. The placeholders stay as they are in these
    // texts.
    EXPECT_EQ(text(1), "1: 12; 3");
    EXPECT_EQ(text(2), "1: Drill {0} {1}; Academy_text_14 {0} {1}");
    EXPECT_EQ(text(3), "5: 5; Field {0} {1}");
    // Only the building manager is set up again. The mission finds no name for its first text any
    // more, while the second doesn't depend on that row.
    Table("building_academy_setting", "n_id\n");
    SetUp<BuildingMstDataManager>();
    EXPECT_EQ(text(2), "1: none; Academy_text_14 {0} {1}");
}

TEST_F(MissionMstTest, TheBuildingMissionNeedsSomethingToBuild) {
    const DailyMissionMst& build = *missions.FindDailyMissionMst(1);
    const auto isEnabled = [&](std::vector<int32_t> levels) {
        SignIn([&](Msg::PlayerData& data) {
            for (const int32_t level : levels) {
                auto* building = data.add_building_list();
                // The entry is already in the list when its size is read, so places run from 1 and
                // match the ids in building_grid.
                building->set_place_id(data.building_list_size());
                building->set_type(Msg::RiceField);
                building->set_level(level);
            }
        });
        return build.IsEnable();
    };
    // One building leaves the second place free. With both places taken, a level 1 can still rise
    // to 2, but two buildings of level 2 leave nothing to do.
    EXPECT_TRUE(isEnabled({2}));
    EXPECT_TRUE(isEnabled({1, 2}));
    EXPECT_FALSE(isEnabled({2, 2}));
    // The player still has nothing to build, which matters to mission 1 but not to this type.
    EXPECT_TRUE(missions.FindDailyMissionMst(2)->IsEnable());
}

}  // namespace
