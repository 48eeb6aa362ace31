#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

// What goes on in the town's places by itself, also when something else happened than they foresaw.
class Places : public InTown {
protected:
    static constexpr int64_t Hour = 3'600'000;

    int64_t Now() { return driver.WallClock()(); }
    bool TapsBalloon() {
        return driver.RunUntil([&] { return static_cast<bool>(driver.Tap("BuildingBalloon/_button")); }, 5);
    }
    // One that has been full for hours, while the stores have room for all of it.
    void OwnsFullField() {
        Has([](Msg::PlayerData& record) { record.mutable_resource()->set_rice(0); });
        OwnsBuilding(2, Msg::RiceField,
                     [&](Msg::BuildingData& field) { field.set_last_collection_time(Now() - 10 * Hour); });
    }
    int Collections() {
        const auto requests = servers.Game()->Requests();
        return static_cast<int>(std::ranges::count(requests, Msg::CollectResourceReqType));
    }
};

TEST_F(Places, WhatTheServerRefusedToCollectIsOfferedAgain) {
    OwnsFullField();
    servers.Game()->TroubleNext(Msg::CollectResourceReqType,
                                localserver::Trouble::Answer(Msg::InvalidRequest));
    ASSERT_TRUE(TapsBalloon());
    driver.Run(4);
    EXPECT_EQ(Collections(), 1);
    EXPECT_EQ(player().BaseAttr->Resource.Rice, 0);
    ASSERT_TRUE(TapsBalloon());
    driver.Run(4);
    EXPECT_GT(player().BaseAttr->Resource.Rice, 0);
}

TEST_F(Places, WithoutAnyRoomNothingIsCollected) {
    OwnsFullField();
    Has([](Msg::PlayerData& record) { record.mutable_resource()->set_rice(record.resource().rice_max()); });
    ASSERT_TRUE(TapsBalloon());
    EXPECT_TRUE(Sees("Your rice stores are full."));
    driver.Run(3);
    EXPECT_EQ(Collections(), 0);
    EXPECT_TRUE(TapsBalloon()) << "it stays";
}

// The panel over the building sleeps for an hour at a time while there are days to go.
TEST_F(Places, AShortenedTaskIsReadyInTime) {
    OwnsBuilding(2, Msg::Camp, [&](Msg::BuildingData& camp) {
        camp.set_task_id(1);
        camp.set_task_value(1);
        camp.set_task_end_time(Now() + 72 * Hour);
    });
    driver.Run(3);
    Has([&](Msg::PlayerData& record) {
        for (Msg::BuildingData& building : *record.mutable_building_list())
            if (building.place_id() == 2) building.set_task_end_time(Now() + 10'000);
    });
    driver.Run(12);
    EXPECT_TRUE(TapsBalloon());
    EXPECT_TRUE(Sees("New heroes have joined you."));
}

TEST_F(Places, AFirstBuildingOccupiesTheBuilderAndIsThereAfterAPause) {
    town().ConstructGrid(2, Msg::RiceField);
    ASSERT_TRUE(driver.RunUntil([] { return place(2).Type() == Msg::RiceField; }));
    EXPECT_TRUE(town().IsWorking());
    driver.SetUtc(Now() + Hour);
    town().OnApplicationPause(false);
    EXPECT_EQ(place(2).Level(), 1);
    EXPECT_FALSE(town().IsWorking());
}

TEST_F(Places, AfterANewLoginTheyGoByTheNewRecords) {
    OwnsBuilding(2, Msg::Mine);
    auto& records = player().BuildingAttr->BuildingDataList;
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
    Has([&](Msg::PlayerData& record) {
        for (Msg::BuildingData& building : *record.mutable_building_list())
            if (building.place_id() == Port) {
                building.set_level(2);
                building.set_upgrade_end_time(Now() + 5'000);
            }
    });
    place(Port).Reset();
    ASSERT_TRUE(driver.RunUntil([] { return place(Port).Level() == 3; }));
    EXPECT_TRUE(place(NewPlot).IsLock());
    EXPECT_TRUE(town().IsOperationLock) << "nobody taps on what still moves";
    driver.KeepPicture("TownIslandArrives");
    ASSERT_TRUE(driver.RunUntil([] { return !town().IsOperationLock; }, 10));
    EXPECT_FALSE(place(NewPlot).IsLock());
}

// One of three pieces is finished, and stays so.
TEST_F(Places, ARowShowsAtOnceWhatIsStillToBeMade) {
    constexpr int64_t Piece = 10'000;
    OwnsBuilding(3, Msg::Factory, [&](Msg::BuildingData& factory) {
        factory.set_task_id(1);
        factory.set_task_value(3);
        factory.set_task_end_time(Now() + 2 * Piece - 3'000);
    });
    town().GoPlaceOpen(3);
    EXPECT_TRUE(Sees("Items: 2"));
    driver.Run(0.5);
    // It ends while its row is out of view.
    driver.Drag({320, 300}, {320, 900});
    driver.Run(1);
    driver.KeepPicture("TaskScrolledAway");
    EXPECT_FALSE(driver.Shows("Items: "));
    driver.Run(20);
    driver.Drag({320, 900}, {320, 200});
    driver.Run(1);
    driver.KeepPicture("TaskBackInView");
    EXPECT_TRUE(driver.Shows("Take"));
}

}  // namespace
