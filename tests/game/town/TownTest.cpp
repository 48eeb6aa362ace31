#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/DialogManager.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingManager.h"
#include "tests/support/Playing.h"

using namespace game;

namespace {

// A player in his town, with the server that goes with it.
class Town : public Playing {
protected:
    static BuildingManager& town() { return *BuildingManager::Instance(); }
    static BuildingGrid& place(int32_t id) { return *town().GetBuildingGrid(id); }
    static const BaseAttrComponent& player() { return *PlayerManager::Player()->BaseAttr; }

    testing::AssertionResult Builds(int32_t id, Msg::BuildingType type) {
        town().ConstructGrid(id, type);
        const bool isBuilt = driver.RunUntil([&] { return place(id).Type() == type && place(id).Level() == 1; }, 60);
        return isBuilt ? testing::AssertionSuccess()
                       : testing::AssertionFailure() << "level " << place(id).Level() << ", " << id;
    }
};

TEST_F(Town, ATapOnABuildingOpensItsMenuAndOneOnTheGroundClosesIt) {
    ASSERT_TRUE(driver.Tap("StrongholdSprite_base"));
    ASSERT_TRUE(Sees("Sky Port"));
    EXPECT_TRUE(driver.Shows("Upgrade"));
    EXPECT_FALSE(driver.Shows("Collect"));
    driver.Run(0.3);
    driver.KeepPicture("TownMenuOfThePort");
    driver.Tap({20, 500});
    driver.Run(0.2);
    EXPECT_FALSE(driver.Shows("Upgrade"));
}

TEST_F(Town, ABuildingIsFinishedByItselfAndGivesWhatItMakes) {
    const int32_t iron = player().Resource.Iron;
    ASSERT_TRUE(Builds(2, Msg::RiceField));
    EXPECT_LT(player().Resource.Iron + player().Resource.Rice, iron + 500);
    EXPECT_FALSE(town().IsWorking());

    const int32_t rice = player().Resource.Rice;
    driver.Run(7200);  // an hour brings 100, and a balloon
    ASSERT_TRUE(driver.Tap("BuildingBalloon/_button"));
    driver.Run(0.4);
    driver.KeepPicture("TownCollecting");
    EXPECT_TRUE(driver.RunUntil([&] { return player().Resource.Rice > rice + 150; }, 10)) << player().Resource.Rice;
    driver.Run(130);
    EXPECT_FALSE(driver.Tap("BuildingBalloon/_button"));
}

}  // namespace
