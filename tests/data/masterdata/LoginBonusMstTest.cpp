/*
 * Checks the login bonuses: which rewards belong to a bonus, when the bonuses run and how their
 * dates read on the player's device. The constructor writes the tables with a reset time and a
 * release period. The tests then move the clock and, through Zones, the offsets of server and
 * device, which are shared static values that the date functions read on each call. The last test
 * asks the asset manager for an event's dialog.
 */
#include "data/masterdata/LoginBonusMstDataManager.h"

#include "game/assets/AssetManager.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

class LoginBonusMstTest : public MstTest {
protected:
    LoginBonusMstTest() {
        Table("LoginBonus_setting", "n_id\n",
              "s_release_start_date,2020/01/01\ns_release_end_date,2020/01/31\n");
        // Bonuses 1 and 2 share group 4, and group 9 has no items. The reset time 530 acts as
        // 05:00 in the results below; its minutes play no part.
        Table("D_LoginBonus", "n_id,n_item_group_id\n1,4\n2,4\n3,9\n", "n_reset_time,530\n");
        Table("D_LoginBonus_item",
              "n_id,n_item_group_id,n_item1_type,n_item2_type,n_item3_type,n_item3_value\n1,4,8,0,9,5\n2,4,1,"
              "0,0,0\n",
              "n_item_kind_max,3\n");
        Table("E_LoginBonus", "n_id,s_start_date,n_running_days\n1,,7\n2,2020/12/28,7\n3,soon,7\n");
        Table("E_LoginBonus_item", "n_id\n");
        SetUp<LoginBonusMstDataManager>();
    }
    static void Zones(int32_t serverHours, double deviceHours) {
        DateTimeUtil::ServerTimezoneOffset = serverHours * 3600;
        DateTimeUtil::ClientTimezoneOffset = static_cast<int32_t>(deviceHours * 3600);
    }
    const LoginBonusMstDataManager& bonuses = *LoginBonusMstDataManager::Instance();
};

TEST_F(LoginBonusMstTest, ABonusHasTheDaysOfItsGroup) {
    const auto& days = bonuses.GetLoginBonusDailyMst(1)->RewardList;
    ASSERT_EQ(days.size(), 2u);
    // Type 0 marks an empty place and is skipped, so the third item of the row becomes the second
    // here.
    ASSERT_EQ(days[0]->ItemList.size(), 2u);
    EXPECT_EQ(days[0]->ItemList[1].ItemValue, 5);
    EXPECT_EQ(bonuses.GetLoginBonusDailyMst(2)->RewardList, days);
    EXPECT_TRUE(bonuses.GetLoginBonusDailyMst(3)->RewardList.empty());
}

TEST_F(LoginBonusMstTest, TheyRunFromResetToResetOfTheServersDays) {
    const auto isRelease = [&](DateTime server) {
        // The given time is the server's, at UTC+8, and is turned back into UTC for the clock.
        driver.SetUtc(server.MillisecondsSince1970() - 8 * Hour);
        return bonuses.IsRelease();
    };
    // The device's zone changes between the rounds while the results stay the same. The period
    // ends with the reset on its last date, not with that day.
    for (const double device : {8., 3.}) {
        Zones(8, device);
        EXPECT_FALSE(isRelease({2020, 1, 1, 4, 59}));
        EXPECT_TRUE(isRelease({2020, 1, 1, 5}));
        EXPECT_TRUE(isRelease({2020, 1, 31, 5}));
        EXPECT_FALSE(isRelease(DateTime(2020, 1, 31, 5) + TimeSpan{1}));
    }
    // The date needs slashes. One that can't be read keeps the bonuses closed and is logged.
    Table("LoginBonus_setting", "n_id\n", "s_release_start_date,2020-01-01\n");
    SetUp<LoginBonusMstDataManager>();
    EXPECT_FALSE(isRelease({2020, 1, 2}));
    EXPECT_TRUE(driver.HasLogged("2020-01-01"));
}

TEST_F(LoginBonusMstTest, DatesAreInTheDevicesTimeZone) {
    Zones(8, 9);
    EXPECT_EQ(bonuses.ResetClientTimeFormat(), "06:00");
    Zones(8, 5.5);
    EXPECT_EQ(bonuses.ResetClientTimeFormat(), "02:30");
    // 13 hours behind the server, 05:00 becomes 16:00 of the day before, and the start date moves
    // back with it.
    Zones(8, -5);
    EXPECT_EQ(bonuses.ResetClientTimeFormat(), "16:00") << "of the day before";
    EXPECT_EQ(bonuses.GetLoginBonusEventMst(2)->GetStartDateFormat(), "2020/12/27");
    Zones(8, 8);
    EXPECT_EQ(bonuses.GetLoginBonusEventMst(2)->GetStartDateFormat(), "2020/12/28");
    // Seven days counting the first: 28 December to 3 January.
    EXPECT_EQ(bonuses.GetLoginBonusEventMst(2)->GetEndDateFormat(), "2021/01/03");
    EXPECT_EQ(bonuses.GetLoginBonusEventMst(3)->GetEndDateFormat(), "");

    const LoginBonusEventMst& first = *bonuses.GetLoginBonusEventMst(1);
    EXPECT_EQ(first.GetStartDateFormat(), "") << "before a login";
    SignIn([](Msg::PlayerData& data) {
        // Event 1 has no start date and follows the player's creation time. 03:00 on the 10th lies
        // before the reset and so belongs to the 9th; the end expected here is seven days after
        // that.
        data.mutable_login_data()->set_create_time(DateTime(2020, 3, 10, 3).MillisecondsSince1970() -
                                                   8 * Hour);
    });
    EXPECT_EQ(first.GetStartDateFormat(), "2020/03/09");
    EXPECT_EQ(first.GetEndDateFormat(), "2020/03/16");
}

TEST_F(LoginBonusMstTest, AnUnknownEventsDialogIsNull) {
    auto& assets = engine::Object::Make("Assets").Add<AssetManager>();
    int calls = 0;
    // Counts only calls that bring no dialog. The unknown event must answer at once, the known one
    // may take some frames.
    const auto count = [&](const AssetManager::TemplateRef& dialog) { calls += !dialog; };
    assets.AsyncLoadEventLoginBonus(99, count);
    EXPECT_EQ(calls, 1);
    assets.AsyncLoadEventLoginBonus(1, count);
    EXPECT_TRUE(driver.RunUntil([&] { return calls == 2; })) << "one without a picture";
}

}  // namespace
