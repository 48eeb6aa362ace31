/*
 * Researches in the academy through its dialogs and checks what the player is told when that isn't
 * possible. The fixture gives the player an academy of level 3, Owns sets the resources, and
 * OpenResearch shows the tree, where Rank names the button of a node. Tests choose a rank, press
 * _executeButton and compare the dialogs with the building's task in the player's data.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/dialog/DialogManager.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

class Academy : public InTown {
protected:
    static constexpr int32_t Place = 35;

    void SetUp() override {
        InTown::SetUp();
        // Level 3 matters to the tests: rank 4 is refused because of it.
        OwnsBuilding(Place, Msg::Academy, [](Msg::BuildingData& academy) { academy.set_level(3); });
    }
    // Sets these three and leaves the player's other resources as they are. The order counts, as
    // the parameters have the same type.
    void Owns(int32_t rice, int32_t iron, int32_t elixir) {
        Has([&](Msg::PlayerData& record) {
            record.mutable_resource()->set_rice(rice);
            record.mutable_resource()->set_iron(iron);
            record.mutable_resource()->set_elixir(elixir);
        });
    }
    // A failing ASSERT in here ends this helper and not the test that called it, so more failures
    // may follow the first.
    void OpenResearch() {
        town().ShowResearch(Place, place(Place).Level(), {});
        ASSERT_TRUE(driver.RunUntil([] { return IsOpen(DialogType::BuildingResearch); }));
        driver.Run(1);
    }
    static bool IsOpen(DialogType type) { return DialogManager::Instance()->GetDialog(type) != nullptr; }
    static std::string Rank(int32_t rank) {
        return "ResearchTree/nodes/" + std::to_string(rank) + "/ResearchNode/_button";
    }
};

TEST_F(Academy, AFinishedResearchLeadsToTheBuildingThatUsesIt) {
    OwnsBuilding(2, Msg::Camp);
    Owns(1000, 1000, 100);
    OpenResearch();
    driver.KeepPicture("AcademyCamp");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());

    // Only the next rank can be begun.
    Tap(Rank(2));
    EXPECT_TRUE(driver.Shows("The research before this one isn't finished."));
    driver.KeepPicture("AcademyNotYet");
    // The button does nothing for a rank that can't be begun yet, and the dialog stays open.
    Tap("_executeButton");
    EXPECT_TRUE(IsOpen(DialogType::BuildingExecute));
    driver.PressBack();
    driver.Run(1);
    Tap(Rank(1));
    driver.KeepPicture("AcademyPrice");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    Tap("_executeButton");
    // An end time above 0 shows that the academy is at work.
    ASSERT_TRUE(driver.RunUntil([] { return place(Place).TaskEndTime() > 0; }));
    // The first rank costs 5 elixir, which leaves 95 of 100.
    EXPECT_EQ(player().BaseAttr->Resource.Elixir, 95);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    driver.Run(1);
    driver.KeepPicture("AcademyAtWork");

    ASSERT_TRUE(driver.RunUntil([] { return place(Place).HasResults(); }, 700));
    driver.Run(2);
    // The time alone doesn't finish the research: the player collects the result with the balloon,
    // and the new level is checked after that.
    Tap("BuildingBalloon/_button");
    ASSERT_TRUE(Sees("A discovery!"));
    EXPECT_EQ(player().BaseAttr->Academy.CampResearchLevel, 1);
    driver.PressBack();
    driver.Run(1);

    OpenResearch();
    driver.KeepPicture("AcademyFirstRank");
    Tap(Rank(1));
    EXPECT_TRUE(driver.Shows("The academy knows all about this."));
    driver.KeepPicture("AcademyKnown");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    // For a finished rank the same button goes to the camp that makes use of it, so the tree has
    // to close.
    Tap("_executeButton");
    EXPECT_TRUE(driver.RunUntil([] { return IsOpen(DialogType::BuildingOption); }));
    EXPECT_FALSE(IsOpen(DialogType::BuildingResearch));
}

TEST_F(Academy, SaysWhyARankCantBeResearched) {
    // One elixir less than the first rank costs; there is enough of the rest.
    Owns(1000, 1000, 4);
    OpenResearch();
    Tap("_tab4");
    driver.KeepPicture("AcademyBuildings");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    Tap(Rank(4));  // of an academy of level 3
    EXPECT_TRUE(driver.Shows("The academy must grow first."));
    driver.PressBack();
    driver.Run(1);
    Tap(Rank(1));
    Tap("_executeButton");
    EXPECT_TRUE(driver.Shows("You don't have enough resources."));
    driver.PressBack();
    driver.Run(1);
    // The refusal was a dialog on top. The one below it is still open and no task has begun.
    EXPECT_TRUE(IsOpen(DialogType::BuildingExecute));
    EXPECT_EQ(place(Place).TaskId(), 0);
}

TEST_F(Academy, ARefusedResearchLeavesTheAcademyWithoutATask) {
    Owns(1000, 1000, 100);
    OpenResearch();
    Tap(Rank(1));
    // Set after the dialogs are open, so the refusal meets the request that the next tap sends.
    servers.Game()->InjectFault(Msg::SetBuildingTaskReqType,
                                localserver::Fault::Answer(Msg::AnotherTaskIsRunning));
    Tap("_executeButton");
    EXPECT_TRUE(DialogManager::Instance()->IsOpenDialog()) << "the player is told";
    // The answer was a refusal, so nothing of the task may remain in the player's data, or the
    // academy would look busy.
    EXPECT_EQ(place(Place).TaskId(), 0);
    EXPECT_EQ(place(Place).TaskValue(), 0);
}

TEST_F(Academy, ATaskThatNeedsResearchLeadsToItsBranchOnce) {
    OwnsBuilding(2, Msg::Forge);
    // The forge lacks a rank of research, and its button opens the tree at the branch of
    // equipment.
    town().GoPlaceOpen(2);
    ASSERT_TRUE(Sees("Simple Equipment"));
    driver.Run(1);
    Tap("_researchButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsOpen(DialogType::BuildingResearch); }));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Fine Equipment"));
    EXPECT_FALSE(driver.Shows("Advanced Training"));
    driver.PressBack();
    driver.Run(1);
    // Opened without a task this time. The tree must start with its usual branch and not with the
    // one the forge asked for.
    OpenResearch();
    EXPECT_TRUE(driver.Shows("Advanced Training"));
}

TEST_F(Academy, AFinishedRankTellsWhyThereIsNoBuildingToGoTo) {
    struct Case {
        std::function<void(Msg::BuildingData&)> change;
        const char* obstacle;
    };
    // The changes build on one another, as they meet the same camp. Each therefore takes back what
    // the one before has set, and the last leaves a camp that is idle but too small. An end time
    // of 1 << 45, about 35 trillion, isn't reached during the test.
    const Case cases[] = {
        {[](Msg::BuildingData& camp) { camp.set_upgrade_end_time(int64_t{1} << 45); },
         "These buildings are being upgraded."},
        {[](Msg::BuildingData& camp) {
             camp.set_upgrade_end_time(0);
             camp.set_task_id(1);
             camp.set_task_value(1);
             camp.set_task_end_time(int64_t{1} << 45);
         },
         "These buildings are busy."},
        {[](Msg::BuildingData& camp) {
             camp.set_task_id(0);
             camp.set_task_value(0);
             camp.set_task_end_time(0);
         },
         "Your building must grow first."},
    };
    // Rank 2 is finished from the start, so its button looks for a building instead of beginning
    // research.
    Has([](Msg::PlayerData& record) { record.mutable_academy()->set_camp_research_level(2); });
    OpenResearch();
    // Closes just the message again. The tree stays open for the next call, which the last line of
    // the test confirms.
    const auto go = [&](const char* obstacle) {
        Tap(Rank(2));
        Tap("_executeButton");
        EXPECT_TRUE(driver.Shows(obstacle));
        driver.PressBack();
        driver.Run(1);
    };
    go("You don't have such a building yet.");
    OwnsBuilding(2, Msg::Camp);
    for (const auto& [change, obstacle] : cases) {
        Has([&](Msg::PlayerData& record) {
            // The list holds the academy as well, so the camp is found by its place.
            for (Msg::BuildingData& building : *record.mutable_building_list())
                if (building.place_id() == 2) change(building);
        });
        go(obstacle);
    }
    EXPECT_TRUE(IsOpen(DialogType::BuildingResearch));
}

}  // namespace
