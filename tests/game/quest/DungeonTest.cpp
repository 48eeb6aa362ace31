/*
 * Drives the dungeon map as a player would, from a tap on a dungeon through its choice of
 * difficulty, story, quest list and rewards into a battle. The set-up gives the player a fixed
 * list of events; a test then adjusts the player's data, enters the scene with Go and taps objects
 * by name or path. A scene is entered anew where it has to show changed data, while the last test
 * changes the data under an open scene to make it react. Pictures are kept at the main stops,
 * mostly with a check that no text is cut off.
 */
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "game/quest/DialogCirclingDungeon.h"
#include "game/quest/DungeonNode.h"
#include "game/sound/SonqSoundManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The map of the dungeons, and the way into them.
class DungeonTest : public GameFixture {
protected:
    // Other tests build on this list: its order, its three areas known to the tables and the
    // fourth that isn't.
    void SetUp() override {
        GameFixture::SetUp();
        // All events are open at once, so that no test depends on the day.
        Change([](Msg::PlayerData& player) {
            // Emptied first, or the events below would be added to those the player already has.
            player.clear_event_dungeon_list();
            for (const int32_t area : {11, 12, 13, 99}) {  // the tables lack the last one
                Msg::EventDungeon& event = *player.add_event_dungeon_list();
                event.set_area_id(area);
                // Times are in milliseconds. Ten days ahead is far enough that no event ends while
                // a test runs.
                event.set_end_time(DateTimeUtil::GetNowTimestamp() + 10 * DateTimeUtil::MilliSecondOneDay);
                event.set_enabled(true);
            }
        });
    }
    // Skips the story that a dungeon begins with.
    void SkipStory() {
        // A failed ASSERT leaves only this helper, not the test that called it, which goes on with
        // its next line.
        ASSERT_TRUE(driver.RunUntil([] { return IsAt("RendlStory"); }));
        Tap("_btnSkip");
        // The question whether to skip may not be there yet, so each round tries the tap again and
        // ignores whether it hit. The return to the map ends the loop.
        ASSERT_TRUE(driver.RunUntil([&] {
            driver.Tap("_yesButton");
            return IsAt("EventDungeon");
        }));
        driver.Run(1);
    }
    // Takes the first entry of the area's quest map and the first quest in it, with no check on
    // the way: the area must exist for this type and have a quest. It returns a reference into the
    // master data, so that a caller can compare addresses.
    static const DungeonQuestMst& FirstQuest(int32_t area, Msg::QuestType type) {
        return *DungeonMstDataManager::Instance()
                    ->GetDungeonAreaMst(area, type)
                    ->QuestsMap.begin()
                    ->second.front();
    }
};

TEST_F(DungeonTest, LeadsFromTheMapIntoABattleAndBackToTheList) {
    Go("EventDungeon");
    driver.Run(0.5);
    driver.KeepPicture("dungeons");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // Which daily dungeons the player has is up to the data, so the test asks for the first one
    // instead of naming an area.
    const int32_t daily = PlayerManager::Player()->QuestAttr->DailyDungeonList.begin()->first;
    Tap("Dungeon" + std::to_string(daily) + "/btn");
    ASSERT_TRUE(Shown("dungeonQuestNode"));
    // That panel belongs to the circling events, and a daily dungeon must not bring it up.
    EXPECT_FALSE(Shown("circling"));
    driver.KeepPicture("daily-quests");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Tap("btnBackToMap");
    EXPECT_FALSE(Shown("dungeonQuestNode"));
    // Opened a second time, since the way back to the map must leave the dungeon usable.
    Tap("Dungeon" + std::to_string(daily) + "/btn");

    Tap("Quest1/btn");
    Tap("_btnNext");
    Tap("_btnFight");
    // The battle scene gets a longer limit than the default wait.
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }, 60));
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Compares addresses: the battle has to point at the very entry of the master data, not at a
    // copy.
    EXPECT_EQ(battle.Dungeon, &FirstQuest(daily, Msg::QuestType_DailyDungeon));

    // This parameter tells the scene which dungeon the player comes from. With it set before Go,
    // the quest list is open at once, without a tap on the map.
    ParameterManager::Instance()->EnterQuestSceneParameter.Dungeon = battle.Dungeon;
    SonqSoundManager::Instance()->Stop(SoundType::BGM);  // as a victory does
    Go("EventDungeon");
    EXPECT_TRUE(Shown("dungeonQuestNode"));
    // The music was stopped above, so it can only play if the scene has started it again.
    EXPECT_TRUE(SonqSoundManager::Instance()->IsPlaying(SoundType::BGM));
}

TEST_F(DungeonTest, ASignThatIsStillBeingLoadedIsNoWhiteBox) {
    Go("EventDungeon");
    driver.Run(0.5);
    const auto nodes = engine::Scenes::FindAll<EventDungeon::DungeonNode>();
    // Nodes without info stand for no dungeon here. The copy below needs the info and the dungeon
    // of one that was set up.
    const auto shown = std::ranges::find_if(nodes, [](const auto* node) { return node->info != nullptr; });
    ASSERT_NE(shown, nodes.end());
    const EventDungeon::DungeonNode& node = **shown;
    // The copy gets a name of its own, so that the path at the end finds it and not the node it
    // was made from.
    engine::Object* made = engine::Layout::Clone(node.GetObject(), node.GetObject().Parent(), "Late");
    for (int32_t id = 90001; id < 90005; ++id)  // its picture has to wait for these
        AssetManager::Instance()->AsyncLoadMonsterIcon(id, {});
    made->Get<EventDungeon::DungeonNode>()->Setup(node.info, *node.dungeon);
    // Only two frames, so that the look is taken while the icon is still on its way. A longer run
    // could let it arrive and prove nothing.
    driver.Step(2);
    driver.KeepPicture("dungeon-loads");
    // Opaque white in the middle of the icon would be the box that the test's name speaks of.
    EXPECT_NE(driver.ColorAtMiddleOf("Late/btn/Picture/icon"), engine::Color32(255, 255, 255, 255));
}

// The camera looks at the middle of all open dungeons, which are others each day.
TEST_F(DungeonTest, DungeonNamesFitOnTallPhonesOnAnyDay) {
    constexpr int32_t Daily = 5;
    engine::System::SetResolution(640, 1422, false);
    // Ten rounds: days 0 to 4 have all three known events, days 5 to 9 go through the same daily
    // dungeons with one event closed.
    for (int32_t day = 0; day < 2 * Daily; ++day) {
        const bool isHarvestOver = day >= Daily;
        Change([&](Msg::PlayerData& player) {
            const int64_t now = DateTimeUtil::GetNowTimestamp(),
                          tomorrow = now + DateTimeUtil::MilliSecondOneDay;
            // Index 1 is area 12, the second one that SetUp adds.
            player.mutable_event_dungeon_list(1)->set_enabled(!isHarvestOver);
            player.clear_daily_dungeon_list();
            for (int32_t i = 0; i < Daily; ++i) {
                Msg::DailyDungeon& dungeon = *player.add_daily_dungeon_list();
                // The areas 1 to 5 are turned by the day. On day 3 the list is 4, 5, 1, 2, 3, and
                // as only the first two have begun, 4 and 5 are open.
                dungeon.set_area_id(1 + (day + i) % Daily);
                dungeon.set_start_time(i < 2 ? now : tomorrow);
                // This is now plus two days, so those that start tomorrow also end after their
                // start.
                dungeon.set_end_time(2 * tomorrow - now);
            }
        });
        Go("EventDungeon");
        driver.Run(0.5);
        driver.KeepPicture("dungeons-tall-" + std::to_string(day));
        std::vector<engine::Rect> names;
        for (const auto* node : engine::Scenes::FindAll<EventDungeon::DungeonNode>()) {
            engine::Vec2 corners[4];
            node->GetObject().Find("Ribbon")->place.WorldCorners(corners);
            // Corners 0 and 2 lie opposite each other, so they are enough for the rectangle on the
            // screen.
            const engine::Vec2 from = engine::Camera::Main()->WorldToScreen(corners[0]),
                               to = engine::Camera::Main()->WorldToScreen(corners[2]);
            names.push_back({from.x, from.y, to.x - from.x, to.y - from.y});
        }
        // Two daily dungeons and three events make five, or four with area 12 closed. Area 99 is
        // enabled too but gets no node, as the tables don't know it.
        EXPECT_EQ(names.size(), isHarvestOver ? 4u : 5u);
        for (const engine::Rect& name : names) {
            EXPECT_GE(name.x, 0) << "day " << day;
            EXPECT_LE(name.Right(), 640) << "day " << day;
            // The count includes the name itself, so 1 means that no other one touches it.
            EXPECT_EQ(std::ranges::count_if(names, [&](const auto& other) { return name.Overlaps(other); }),
                      1)
                << "day " << day << ": each lies over itself alone";
        }
        // Leaves the map, so that the next round enters it anew with that day's dungeons.
        Go("BuildingScene");
    }
}

TEST_F(DungeonTest, ADragThatBeginsOnADungeonOpensNothing) {
    Go("EventDungeon");
    driver.Run(0.5);
    const std::string daily =
        std::to_string(PlayerManager::Player()->QuestAttr->DailyDungeonList.begin()->first);
    // The finger goes down on the button and moves 60 to the side before it lifts. That must count
    // as moving the map, not as a tap.
    ASSERT_TRUE(driver.Drag("Dungeon" + daily + "/btn", {60, 0}, 0.5));
    driver.Run(1);
    EXPECT_FALSE(Shown("dungeonQuestNode"));
}

TEST_F(DungeonTest, EachDifficultyWaitsForTheOneBefore) {
    Go("EventDungeon");
    Tap("Dungeon13/btn");
    driver.KeepPicture("difficulties");
    // The tap goes to the lock, which answers with the condition instead of opening the quests.
    Tap("Dungeon13/Difficultys/Difficulty2/Lock");
    EXPECT_TRUE(driver.Shows("Clear “Easy” first."));
    Tap("_okButton");
    EXPECT_FALSE(Shown("dungeonQuestNode"));

    // With this record the easy quests of area 13 count as cleared, which is what the second
    // difficulty waits for.
    Change([](Msg::PlayerData& player) {
        Msg::EventDungeonRecord& record = *player.add_event_dungeon_record_list();
        record.set_area_difficulty_key(131);
        record.set_quest_id(13105);
        record.set_event_key(1);
    });
    // The map is left and entered again to show the new record.
    Go("BuildingScene");
    Go("EventDungeon");
    Tap("Dungeon13/btn");
    EXPECT_TRUE(driver.Shows("Cleared"));
    Tap("Dungeon13/Difficultys/Difficulty2");
    EXPECT_TRUE(driver.Shows("Frost Festival (Normal)"));
}

TEST_F(DungeonTest, ATouchElsewhereClosesTheChoiceOfADifficulty) {
    Go("EventDungeon");
    Tap("Dungeon13/btn");
    ASSERT_TRUE(driver.Shows("Challenging"));
    // A point close to the corner of the screen, away from the choice.
    driver.Tap(engine::Vec2{5, 5});
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("Challenging"));
}

TEST_F(DungeonTest, CirclingDungeonsExplainThemselvesOnceAndRewardPoints) {
    Change([](Msg::PlayerData& player) {
        Msg::EventDungeonAreaRecord& area = *player.add_event_dungeon_area_record_list();
        area.set_area_id(11);
        area.set_event_key(1);
        // Enough for exactly two rewards, as the badge and the loop below expect.
        area.set_point(500);
    });
    Go("EventDungeon");
    Tap("Dungeon11/btn");
    Tap("Dungeon11/Difficultys/Difficulty1");
    // The story comes on the first visit only. The second one below goes straight to the quests.
    SkipStory();
    EXPECT_TRUE(driver.Shows("These heroes earn more points here"));
    driver.KeepPicture("circling-info");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Tap("okButton");
    driver.KeepPicture("circling-quests");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_TRUE(Shown("circling/BtnReward/Badge")) << "two can be taken";

    Tap("BtnReward");
    driver.KeepPicture("circling-rewards");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    for (int i = 0; i < 2; ++i) {
        // Both rounds tap the same path: a reward that was taken moves behind the others, so the
        // next one is found first.
        Tap("rewardListitem(Clone)/button");
        EXPECT_TRUE(driver.Shows("Reward received"));
        Tap("_closeButton");
    }
    EXPECT_TRUE(PlayerManager::Player()->QuestAttr->IsEventDungeonRewardTaken(1102));
    EXPECT_FALSE(Shown("rewardListitem(Clone)/button")) << "what was taken lies behind the others";
    Tap("okButton");
    // The badge stands for rewards that can be taken, and both are gone by now.
    EXPECT_FALSE(Shown("circling/BtnReward/Badge"));

    Tap("btnBackToMap");
    Tap("Dungeon11/btn");
    Tap("Dungeon11/Difficultys/Difficulty1");
    EXPECT_FALSE(driver.Shows("These heroes earn more points here"));
}

// The server has given the untaken rewards by then.
TEST_F(DungeonTest, TheRewardListShowsTheNewPointsAfterTheEventHasBegunAnew) {
    // Being constexpr, it can be used in the lambdas below without a capture.
    constexpr int32_t Area = 11;
    Change([](Msg::PlayerData& player) {
        Msg::EventDungeonAreaRecord& record = *player.add_event_dungeon_area_record_list();
        record.set_area_id(Area);
        record.set_event_key(1);
        record.set_point(4321);
    });
    // Opened directly, without the map, as only the dialog matters here.
    DialogManager::Instance()->OpenDialog<DialogCirclingDungeonRewardList>(
        DialogType::CirclingDungeonRewardList, [](auto& dialog) {
            dialog.Setup(
                *DungeonMstDataManager::Instance()->GetDungeonAreaMst(Area, Msg::QuestType_EventDungeon));
        });
    driver.Run(1);
    // Ends the events on the server while the list is open. The dialog still shows the old points
    // and finds out only when the tap below asks for a reward.
    servers.Game()->Change(PlayerManager::Player()->VobId, [](Msg::PlayerData& player) {
        for (Msg::EventDungeon& event : *player.mutable_event_dungeon_list()) event.set_end_time(1);
    });
    Tap("rewardListitem(Clone)/button");
    EXPECT_TRUE(driver.Shows("This event is over."));
    // The list has to be filled anew after the message: the old points and the rewards they
    // allowed are both gone.
    EXPECT_FALSE(driver.Shows("4321"));
    EXPECT_FALSE(Shown("rewardListitem(Clone)/button"));
}

TEST_F(DungeonTest, TheSceneReloadsWhenADungeonEnds) {
    Go("EventDungeon");
    // Done while the map is open, so the scene itself has to notice that its events have closed.
    Change([](Msg::PlayerData& player) {
        for (Msg::EventDungeon& event : *player.mutable_event_dungeon_list()) event.set_enabled(false);
    });
    ASSERT_TRUE(Sees("has just closed"));
    driver.Run(0.5);
    Tap("_okButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("EventDungeon"); })) << "those of the day are still open";
    // The events are gone from the reloaded map, while the daily dungeons keep it open.
    EXPECT_FALSE(Shown("Dungeon11"));
}

}  // namespace
