/*
 * Plays the town against a local server and checks what its places do when a request is refused,
 * time passes or their records change. Most tests first write the player's record through Has and
 * OwnsBuilding, then let the driver run its clock or move it with SetUtc, and at last look at the
 * screen, the place or the server's list of requests. The record has to be complete before a place
 * is reset or a menu is opened. End times are counted from Now() at the moment of writing, because
 * the clock goes on with each run.
 */
#include <gmock/gmock.h>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/controls/EventSystem.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "game/town/BuildingCamera.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

// What the town's places do by themselves, also when a request is refused or the server changes their data.
class Places : public InTown {
protected:
    // In milliseconds, like Now() and the times in the records, while the driver's runs are given
    // in seconds.
    static constexpr int64_t Hour = 3'600'000;

    // Read anew at each call, since the driver moves this clock during a test.
    int64_t Now() { return driver.WallClock()(); }
    bool TapsBalloon() {
        // The tap itself is the condition: it is tried again until it hits a balloon, for at most
        // 5 seconds, and the first hit ends the wait. So a true result means that exactly one tap
        // has landed.
        return driver.RunUntil([&] { return static_cast<bool>(driver.Tap("BuildingBalloon/_button")); }, 5);
    }
    // Adds a rice field that has been full for hours, and empties the player's rice store.
    void OwnsFullField() {
        // With an empty store, rice that arrives later can come from the collection alone, and
        // there is room for it.
        Has([](Msg::PlayerData& record) { record.mutable_resource()->set_rice(0); });
        OwnsBuilding(2, Msg::RiceField,
                     [&](Msg::BuildingData& field) { field.set_last_collection_time(Now() - 10 * Hour); });
    }
    // Counts over the whole list of requests since the start of the test, those that were refused
    // included.
    int Collections() {
        const auto requests = servers.Game()->Requests();
        return static_cast<int>(std::ranges::count(requests, Msg::CollectResourceReqType));
    }
};

TEST_F(Places, ARefusedCollectionCanBeRepeated) {
    OwnsFullField();
    // The fault must hit one request alone, as the second tap below has to succeed without
    // anything being taken back here.
    servers.Game()->InjectFault(Msg::CollectResourceReqType, localserver::Fault::Answer(Msg::InvalidRequest));
    ASSERT_TRUE(TapsBalloon());
    driver.Run(4);
    // The refused request counts as sent, but no rice may be left from it on the client's side.
    EXPECT_EQ(Collections(), 1);
    EXPECT_EQ(player().BaseAttr->Resource.Rice, 0);
    // Succeeds only if the balloon has come back after the refusal.
    ASSERT_TRUE(TapsBalloon());
    driver.Run(4);
    EXPECT_GT(player().BaseAttr->Resource.Rice, 0);
}

TEST_F(Places, WithoutAnyRoomNothingIsCollected) {
    OwnsFullField();
    // Must follow OwnsFullField, which sets the rice to 0.
    Has([](Msg::PlayerData& record) { record.mutable_resource()->set_rice(record.resource().rice_max()); });
    ASSERT_TRUE(TapsBalloon());
    EXPECT_TRUE(Sees("Your rice stores are full."));
    // Gives a request that was sent by mistake the time to reach the server before they are
    // counted.
    driver.Run(3);
    EXPECT_EQ(Collections(), 0);
    EXPECT_TRUE(TapsBalloon()) << "it stays";
}

// The panel over the building updates only once an hour while the task still takes days.
TEST_F(Places, AShortenedTaskIsReadyInTime) {
    OwnsBuilding(2, Msg::Camp, [&](Msg::BuildingData& camp) {
        camp.set_task_id(1);
        camp.set_task_value(1);
        camp.set_task_end_time(Now() + 72 * Hour);
    });
    // The place has to start with the long task, so that its panel has already settled on the slow
    // rhythm when the end moves closer.
    driver.Run(3);
    Has([&](Msg::PlayerData& record) {
        for (Msg::BuildingData& building : *record.mutable_building_list())
            if (building.place_id() == 2) building.set_task_end_time(Now() + 10'000);
    });
    // Two seconds more than the 10 that are left, and far less than the hour after which the panel
    // would update.
    driver.Run(12);
    EXPECT_TRUE(TapsBalloon());
    EXPECT_TRUE(Sees("New heroes have joined you."));
}

TEST_F(Places, AFirstBuildingOccupiesTheBuilderAndIsThereAfterAPause) {
    town().ConstructGrid(2, Msg::RiceField);
    // The type appears as soon as the work begins, so the builder is still busy at this moment.
    // Level 1 comes with the end of the work.
    ASSERT_TRUE(driver.RunUntil([] { return place(2).Type() == Msg::RiceField; }));
    EXPECT_TRUE(town().IsWorking());
    // The clock jumps over the end of the work, and no frame runs before the checks. So the return
    // from the pause must finish the building within the call.
    driver.SetUtc(Now() + Hour);
    town().OnApplicationPause(false);
    EXPECT_EQ(place(2).Level(), 1);
    EXPECT_FALSE(town().IsWorking());
}

TEST_F(Places, PlacesReadTheNewRecordsAfterALogin) {
    OwnsBuilding(2, Msg::Mine);
    auto& records = player().BuildingAttr->BuildingDataList;
    // The list is emptied and gets a new object for the same place. A place that held on to its
    // old record would miss level 7. As no frame runs in between, the level has to be read from
    // the list when it is asked for.
    records.Reset();
    auto mine = BuildingDataShadow::Create();
    mine->Set(mine->PlaceId, 2);
    mine->Set(mine->Type, Msg::Mine);
    mine->Set(mine->Level, 7);
    records.AddData(mine);
    EXPECT_EQ(place(2).Level(), 7);
}

TEST_F(Places, NewPlotsOpenWhenTheirIslandHasArrived) {
    constexpr int32_t Port = 1, NewPlot = 14;
    // The silo has the same level as the port gets below, 2, and so has to wait for the port to
    // reach 3.
    OwnsBuilding(2, Msg::Silo, [](Msg::BuildingData& silo) { silo.set_level(2); });
    Has([&](Msg::PlayerData& record) {
        // Full stores rule out that the badge is missing because the upgrade can't be paid.
        record.mutable_resource()->set_rice(record.resource().rice_max());
        record.mutable_resource()->set_iron(record.resource().iron_max());
        for (Msg::BuildingData& building : *record.mutable_building_list())
            if (building.place_id() == Port) {
                building.set_level(2);
                // Long enough for a look at the town before the upgrade ends, as one second runs
                // before the first check.
                building.set_upgrade_end_time(Now() + 5'000);
            }
    });
    // Comes after the change of the record, so that the port begins with level 2 and a running
    // upgrade.
    place(Port).Reset();
    driver.Run(1);
    EXPECT_FALSE(Shown("_levelUpImage")) << "the silo has grown as high as it may";
    ASSERT_TRUE(driver.RunUntil([] { return place(Port).Level() == 3; }));
    EXPECT_TRUE(Shown("_levelUpImage"));
    // The port has its new level before the plot opens: between the two the island moves, and the
    // plot stays locked until the town's operation lock is gone.
    EXPECT_TRUE(place(NewPlot).IsLock());
    EXPECT_TRUE(town().IsOperationLock) << "nobody taps on what still moves";
    driver.KeepPicture("TownIslandArrives");
    ASSERT_TRUE(driver.RunUntil([] { return !town().IsOperationLock; }, 10));
    EXPECT_FALSE(place(NewPlot).IsLock());
}

// One of three pieces is finished already.
TEST_F(Places, ATasksRowShowsHowManyPiecesAreLeft) {
    constexpr int64_t Piece = 10'000;
    OwnsBuilding(3, Msg::Factory, [&](Msg::BuildingData& factory) {
        factory.set_task_id(1);
        factory.set_task_value(3);
        // Three pieces take 30 seconds. With 17 left, 13 have passed: the first piece took 10, the
        // second has 7 to go, and the row counts two.
        factory.set_task_end_time(Now() + 2 * Piece - 3'000);
    });
    town().GoPlaceOpen(3);
    EXPECT_TRUE(Sees("Items: 2"));
    driver.Run(0.5);
    // The task ends while its row is scrolled out of view.
    driver.Drag({320, 300}, {320, 900});
    driver.Run(1);
    driver.KeepPicture("TaskScrolledAway");
    EXPECT_FALSE(driver.Shows("Items: "));
    // More than the 17 seconds that were left at the start, so the task is over before the row is
    // seen again.
    driver.Run(20);
    // Drags the other way and further than before, to bring the row back for certain.
    driver.Drag({320, 900}, {320, 200});
    driver.Run(1);
    driver.KeepPicture("TaskBackInView");
    EXPECT_TRUE(driver.Shows("Take"));
}

// At the town's edges the camera can't move far enough, and the footer covers the lowest part of the screen.
TEST_F(Places, EveryButtonOfAMenuCanBeTapped) {
    const std::vector<int32_t> edges{30, 31, 32, 33, 34};
    Has([&](Msg::PlayerData& record) {
        record.mutable_building_list(0)->set_level(20);
        for (const int32_t id : edges) {
            Msg::BuildingData& building = *record.add_building_list();
            building.set_place_id(id);
            building.set_type(Msg::Forge);  // with the widest menu
            building.set_level(1);
        }
    });
    town().SetCityArea(0);
    // The records were added after the town had been loaded, so the places are reset before their
    // types and positions are used.
    for (const int32_t id : edges) place(id).Reset();
    // It isn't enough that the button exists. What lies in front at its middle must be the button
    // itself, which fails when the footer covers it or when nothing is hit there.
    const auto isInReach = [this](const char* button) {
        const auto under = engine::EventSystem::Under(driver.MiddleOf(button));
        return !under.empty() && under.front() == engine::Scenes::Find(button);
    };
    // A usual upright window, a taller one and a wide one. With three camera sizes and five places
    // this makes 45 menus, and 180 buttons to check.
    for (const auto& [width, height] : {std::pair{640, 1136}, {640, 1386}, {1280, 720}}) {
        engine::System::SetResolution(width, height, false);
        if (width > height) Tap("_btnChat");  // whose lines lie above the footer
        for (const float size : {2.5f, 4.f, 6.f}) {
            // Takes the camera back to the middle with the size to be tested, so that the first
            // menu doesn't start from where the last one left the view.
            BuildingCamera::Instance()->Fixed(0, 0, size, 0.1f, {}, {}, 0, Msg::UnknownBuildingType);
            driver.Run(0.3);
            for (const int32_t id : edges) {
                const std::string where = engine::Format("{0} at {1}, {2}x{3}", id, size, width, height);
                town().ReadySelectOrder(id, place(id).PosX, place(id).PosY, place(id).Type());
                // The camera and the menu need this time to come to rest, and the middle of a
                // button is valid only then.
                driver.Run(0.6);
                driver.KeepPicture("TownMenu " + where);
                for (const char* button : {"collectButton", "equipButton", "updateButton", "moreButton"})
                    EXPECT_TRUE(isInReach(button)) << button << " of " << where;
            }
        }
    }
}

TEST_F(Places, AMenuClosesOnlyForItsOwnPlaceAndForTheSkyPort) {
    OwnsFullField();
    OwnsBuilding(3, Msg::Silo);
    OwnsBuilding(4, Msg::Silo);
    // Each change happens while the menu of place 4 is open. The cases share one town, so the
    // later ones find what the earlier ones have changed.
    const struct {
        const char* what;
        std::function<void()> change;
        bool closes;
    } cases[] = {
        {"another one is collected", [] { place(2).MoveItemToStorage(true); }, false},
        {"another one is upgraded", [] { place(3).ForcedUpgradeContent(); }, false},
        {"it is upgraded itself", [] { place(4).ForcedUpgradeContent(); }, true},
        {"the sky port rises", [] { place(1).ForcedUpgradeContent(); }, true},
    };
    for (const auto& [what, change, closes] : cases) {
        town().ReadySelectOrder(4, place(4).PosX, place(4).PosY, Msg::Silo);
        driver.Run(1);
        // A menu that never opened would let the closing cases pass, so it must be there before
        // the change.
        ASSERT_TRUE(Shown("updateButton")) << what;
        change();
        driver.Run(4);
        // The menu must be gone exactly where the case says that it closes.
        EXPECT_NE(Shown("updateButton"), closes) << what;
    }
    // The one request belongs to the first case. No upgrade may collect anything.
    EXPECT_EQ(Collections(), 1);
}

TEST_F(Places, ABoostEndsInItsTimeAndAnotherOneIsOffered) {
    OwnsBuilding(2, Msg::RiceField);
    // Asks the rules again at each call, because the same field brings more while a boost runs.
    const auto perHour = [] { return BuildingRules().GetProductionPerHour(Msg::RiceField, 1); };
    const int32_t plain = perHour();
    Has([this](Msg::PlayerData& record) {
        Msg::PlayerBuff& boost = *record.add_buff_list();
        boost.set_type(Msg::BoostItemType_RiceProduction);
        boost.set_value(50);
        boost.set_end_time(Now() + 24 * Hour);
    });
    EXPECT_GT(perHour(), plain);
    // The clock is at or past the end time now, as Now() can't have gone back since that was
    // written.
    driver.SetUtc(Now() + 24 * Hour);
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows("Rice boost has run out"); }, 40));
    EXPECT_EQ(perHour(), plain);
    Tap("_noButton");
    // As long as the first offer was given to appear, so a second one would have shown up by now.
    driver.Run(40);
    EXPECT_FALSE(driver.Shows("Rice boost has run out")) << "once is enough";
}

TEST_F(Places, ABoostThatEndedWhileTheGameWasClosedIsReported) {
    Has([this](Msg::PlayerData& record) {
        Msg::PlayerBuff& boost = *record.add_buff_list();
        boost.set_type(Msg::BoostItemType_RiceProduction);
        // No value is set: the report must follow from the type and the end time.
        boost.set_end_time(Now() + Hour);
    });
    // An hour past the end. The game restarts before another frame runs, so the running game has
    // no chance to report it first.
    driver.SetUtc(Now() + 2 * Hour);
    Restart();
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Shows("Rice boost has run out"); }, 40));
}

TEST_F(Places, ATouchCancelsTheMoveToABuilding) {
    OwnsBuilding(2, Msg::Camp);
    // While a building is lit, badges of others are hidden. Their number tells whether the light
    // is on without a look at the picture.
    const auto badges = [this] {
        return std::ranges::count_if(driver.ActiveObjects(), [](const std::string& path) {
            return path.ends_with("_levelBackImage");
        });
    };
    const auto all = badges();
    town().GoPlaceOpen(2);
    // Short enough to be still under way to the building, before its dialog opens.
    driver.Run(0.2);
    EXPECT_LT(badges(), all) << "the building is lit";
    driver.Tap({20, 500});
    driver.Run(1);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    EXPECT_EQ(badges(), all);
}

// The dialog opens with the running task in view, wherever that is in the list.
TEST_F(Places, ARunningTaskIsInView) {
    OwnsBuilding(3, Msg::Factory);
    for (const TaskSettingMst& task : BuildingRules().FactorySettingList) {
        Has([&](Msg::PlayerData& record) {
            // The last entry is the factory that was added above. It is used again for each task.
            Msg::BuildingData& factory = *record.mutable_building_list()->rbegin();
            factory.set_level(5);
            factory.set_task_id(task.Id);
            factory.set_task_value(1);
            factory.set_task_end_time(Now() + Hour);
        });
        town().ShowSelectFactory(3, 1, {});
        driver.Run(1);
        driver.KeepPicture("TaskInView" + std::to_string(task.Id));
        // The tap stands for being in view, as a row that is scrolled away can't be hit.
        EXPECT_TRUE(driver.Tap("OptionView(Clone)/_skipButton")) << task.Id;
        driver.Run(1);
        // The tap may have put another dialog on top. They are closed one by one, so that the next
        // task begins in the bare town.
        while (DialogManager::Instance()->IsOpenDialog()) {
            driver.PressBack();
            driver.Run(1);
        }
    }
}

}  // namespace
