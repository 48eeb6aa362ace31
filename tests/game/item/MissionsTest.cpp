/*
 * Checks the daily missions, the missions of the first week and the achievements, from a finished
 * record to the reward that the player receives. Each test first writes progress into the player's
 * data or moves the clock, then opens the screen and works its buttons. Rewards are compared with
 * amounts read just before the tap, and a reward dialog has to be closed before the next button is
 * tapped. Two tests cover the change of day, with and without a connection.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The screens for missions and achievements.
class MissionsTest : public GameFixture {
protected:
    static auto& Own() { return *PlayerManager::Player()->BaseAttr; }
    // Keeps a picture and expects that no text is cut off. A failure is recorded but doesn't end
    // the test, so the later pictures are still made.
    void LooksWell(const std::string& picture) {
        driver.KeepPicture(picture);
        EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    }
};

TEST_F(MissionsTest, DailyMissionsBringPointsAndPointsBringRewards) {
    // The mission is finished but its reward isn't taken yet, which is the state in which its
    // button gives points.
    Change([](Msg::PlayerData& player) {
        auto& quests = *player.add_daily_mission_record_list();
        quests.set_mission_id(1);
        quests.set_value(5);
        quests.set_state(Msg::DailyMissionState_Finished);
    });
    Go("DailyMission");
    driver.Run(1);
    LooksWell("missions-week");
    Tap("dailyBtn");
    LooksWell("missions-day");
    Tap("Mission0/button");  // what can be taken comes first
    EXPECT_EQ(PlayerManager::Player()->ProfileComp->DailyMissionData.DailyMissionPoint, 20);
    const int32_t rice = Own().Resource.Rice;
    // The 20 points are enough for a first reward. The text checks its amount, the stores only
    // that something arrived.
    Tap("btnAllReward");
    EXPECT_TRUE(driver.Shows("500"));
    EXPECT_GT(Own().Resource.Rice, rice);
    Tap("_closeButton");
    Tap("Reward2");
    EXPECT_TRUE(driver.Shows("Points:50")) << "not yet, but one can see what it is";
    LooksWell("missions-reward");
}

TEST_F(MissionsTest, TheMissionsOfTheFirstWeekOpenDayByDay) {
    Change([](Msg::PlayerData& player) {
        auto& start = *player.mutable_daily_mission_data();
        // The time is in milliseconds, and 86'400'000 of them make a day. Starting two days
        // earlier opens Tab1, while Tab4 stays locked.
        start.set_seven_days_mission_start_time(start.seven_days_mission_start_time() - 2 * 86'400'000);
        auto& quest = *player.add_seven_days_mission_record_list();
        quest.set_mission_id(2);
        quest.set_value(1);
        quest.set_state(Msg::DailyMissionState_Finished);
    });
    Go("DailyMission");
    driver.Run(1);
    Tap("Tab1");
    EXPECT_TRUE(driver.Shows("Clear quest 1-5"));
    const int32_t gems = Own().Gem();
    Tap("Mission0/button");
    Tap("_closeButton");
    EXPECT_EQ(Own().Gem(), gems + 30);
    LooksWell("missions-taken");
    Tap("Tab4/Lock");
    EXPECT_TRUE(driver.Shows("This day hasn't come yet."));
}

TEST_F(MissionsTest, ANewDayIsAnnouncedWhenItsMissionsHaveArrived) {
    Go("DailyMission");
    const auto nextDay = [] {
        return PlayerManager::Player()->ProfileComp->DailyMissionData.DailyMissionNextResetTime;
    };
    // Read before the clock moves, because the reset replaces this value with the following one.
    const int64_t nextMorning = nextDay();
    // Another request is under way at that moment.
    const auto other = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
    driver.SetUtc(nextMorning);
    EXPECT_TRUE(Sees("A new day has begun"));
    // The notice may only appear once the new data are here, so the next reset must already lie
    // later when it is seen.
    EXPECT_GT(nextDay(), nextMorning);
    Tap("_okButton");
    // Gives a second notice or a return to the town the time to show up, as neither may follow.
    driver.Run(3);
    EXPECT_TRUE(IsAt("DailyMission"));
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(MissionsTest, ANewDayWithoutAConnectionLeadsHome) {
    Go("DailyMission");
    servers.Game()->CloseConnections();
    // The client has to notice the loss before the clock moves, otherwise the day would change
    // while it still counts as connected.
    ASSERT_TRUE(driver.Await([] { return !PlayerManager::Player()->IsConnected(); }));
    driver.SetUtc(PlayerManager::Player()->ProfileComp->DailyMissionData.DailyMissionNextResetTime);
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); }));
    Go("DailyMission");
    EXPECT_TRUE(Sees("A new day has begun")) << "and isn't sent home again";
}

TEST_F(MissionsTest, AchievementsClimbFromTierToTier) {
    Change([](Msg::PlayerData& player) {
        // Leaves room for 500 rice: the first reward is taken without a question, and the second
        // one meets full stores.
        player.mutable_resource()->set_rice(player.resource().rice_max() - 500);
        for (auto& building : *player.mutable_building_list())
            if (building.type() == Msg::SkyPort) building.set_level(3);
        auto& skyPort = *player.add_achievement_list();
        skyPort.set_type(Msg::AchievementType_SkyPortLevelUpTo);
        // Two tiers are reached and none is taken. ReachedStep follows the rewards taken, so it
        // goes to 1 and then to 2 although this value is 2 from the start.
        skyPort.set_current_step(2);
    });
    Go("Achivement");
    driver.Run(1);
    LooksWell("achievements");
    const auto reached = [] {
        return PlayerManager::Player()
            ->ProfileComp->AchievementList.GetData(Msg::AchievementType_SkyPortLevelUpTo)
            ->ReachedStep;
    };
    Tap("Achievement0/_achivement/_recieveButton");
    Tap("_closeButton");
    EXPECT_EQ(reached(), 1);
    Tap("Achievement1/_achivement/_recieveButton");  // another one comes first now
    EXPECT_TRUE(driver.Shows("Your stores are too small")) << "by now they are full of rice";
    LooksWell("achievement-overflow");
    // The overflow dialog only asks. The second tier counts as taken after this button.
    Tap("_receiveButton");
    Tap("_closeButton");
    EXPECT_EQ(reached(), 2);
    Tap("Category3");
    LooksWell("achievements-quests");
}

TEST_F(MissionsTest, AllTextsFitInEveryLanguage) {
    for (const int32_t language : {1, 2, 3}) {
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        // The index is written straight into the options, so the event that tells the texts about
        // it must be triggered by hand.
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        Go("DailyMission");
        driver.Run(1);
        LooksWell("missions-week-" + std::to_string(language));
        Tap("dailyBtn");
        LooksWell("missions-day-" + std::to_string(language));
        Go("Achivement");
        driver.Run(1);
        for (const char* category : {"Category1", "Category2", "Category3", "Category4"}) {
            Tap(category);
            LooksWell("achievements-" + std::to_string(language) + category);
        }
    }
}

}  // namespace
