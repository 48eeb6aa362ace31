/*
 * Drives the town's building dialogs against the local server: choosing and upgrading a building,
 * busy builders, training and crafting, shortages and translations. A test usually asks the town
 * to open a dialog or start work, waits with RunUntil or Sees until the answer has arrived, and
 * then compares the place and the player's resources. Builds goes through real construction, while
 * OwnsBuilding writes a finished building into the record when construction is not the point.
 * Times run on the driver's clock, so waits must be long enough for work to end, or short enough
 * for it still to be under way.
 */
#include <gmock/gmock.h>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/controls/RecyclingList.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

class BuildingDialogs : public InTown {
protected:
    // Both conditions are needed. A building under construction has its type but is still at level
    // 0, and one that is being upgraded has a level but also an end time.
    bool Ends(int32_t id) {
        return driver.RunUntil([&] { return place(id).Level() > 0 && place(id).UpgradeEndTime() == 0; }, 60);
    }
    // Waits for the type first, because the place changes once the request is answered. The result
    // carries the level reached, so a failed ASSERT_TRUE tells how far the building got.
    testing::AssertionResult Builds(int32_t id, Msg::BuildingType type) {
        town().ConstructGrid(id, type);
        driver.RunUntil([&] { return place(id).Type() == type; });
        return Ends(id) ? testing::AssertionSuccess()
                        : testing::AssertionFailure() << "level " << place(id).Level();
    }
    // Keeps a picture of the dialog that has just opened, and checks that no text is cut off.
    void Look(const std::string& name) {
        // Gives the dialog half a second to settle, so that the picture and the text check do not
        // catch it while it opens.
        driver.Run(0.5);
        driver.KeepPicture(name);
        EXPECT_THAT(driver.CutTexts(), testing::IsEmpty()) << name;
    }
};

TEST_F(BuildingDialogs, ATapOnAnEmptyPlaceLeadsToANewBuilding) {
    // This tap goes to a position in the town and not to a named button. Its result is not checked
    // here, as the question on the next line appears only if the tap has hit the place.
    driver.Tap(driver.MiddleOf("BuildingGrid02/BuildingContent/WastelandSprite"));
    ASSERT_TRUE(Sees("What shall we build here?"));
    Look("BuildSelect");
    // The kind with the smallest priority is recommended; all others are in the list.
    EXPECT_TRUE(driver.Shows("Rice Field"));
    ASSERT_TRUE(driver.Tap("_recommendObject/ConstructOption(Clone)/_buildButton"));
    EXPECT_TRUE(driver.RunUntil([] { return place(2).Type() == Msg::RiceField; }));
    // What is left after paying for the rice field. The number depends on the test player's
    // starting stock and on the price, so a change to either one shows up here.
    EXPECT_EQ(player().BaseAttr->Resource.Rice, 400);
    driver.Run(1);
    driver.KeepPicture("BuildUnderWay");
    EXPECT_TRUE(Ends(2));
    EXPECT_EQ(place(2).Level(), 1);
}

TEST_F(BuildingDialogs, ARowOfNewBuildingsLightsUpWhileItIsPressed) {
    town().ShowSelectConstruct(2);
    ASSERT_TRUE(Sees("What shall we build here?"));
    driver.Run(0.5);
    const auto& list = *engine::Scenes::Find<engine::RecyclingList>();
    // Looks the row up afresh at each call, so the same check serves before and after the finger
    // moves.
    const auto isLit = [&] { return list.CellAt(0)->GetObject().Find("_imagePanel")->IsActiveSelf(); };
    const engine::Vec2 name = driver.MiddleOf("_scroller/Viewport/Content/ConstructOption(Clone)/_title");
    driver.Press(name);
    driver.KeepPicture("BuildSelectPressed");
    EXPECT_TRUE(isLit());
    driver.Release();
    EXPECT_FALSE(isLit());

    driver.Press(name);
    // Ten steps of 10 with the finger still down, 100 in all. The press must turn into a drag and
    // the highlight must go out before the release. Expecting more than 50 leaves room for a part
    // of the way that does not scroll.
    for (float way = 10; way <= 100; way += 10) driver.Move(name + engine::Vec2{0, way});
    EXPECT_FALSE(isLit());
    EXPECT_GT(list.ScrollPosition(), 50) << "the finger scrolls the list";
    driver.Release();
}

TEST_F(BuildingDialogs, GemsFreeABusyBuilderForTheNextBuilding) {
    town().ConstructGrid(2, Msg::RiceField);
    // The rice field has to be under way before the mine is asked for, or the builder would still
    // be free.
    ASSERT_TRUE(driver.RunUntil([] { return place(2).Type() == Msg::RiceField; }));
    driver.Run(1);
    town().ConstructGrid(3, Msg::Mine);
    ASSERT_TRUE(Sees("No builder is free"));
    Look("BuildBusy");
    ASSERT_TRUE(driver.Tap("_skipButton0"));
    ASSERT_TRUE(Sees("Finish it now for gems?"));
    Look("BuildSkip");
    const int32_t gems = player().BaseAttr->Gem();
    ASSERT_TRUE(driver.Tap("_yesButton"));
    // One confirmation does two things: it completes the rice field at place 2, and it then starts
    // the mine that was refused before, with no further tap.
    EXPECT_TRUE(driver.RunUntil([] { return place(3).Type() == Msg::Mine; }));
    EXPECT_EQ(place(2).Level(), 1);
    EXPECT_LT(player().BaseAttr->Gem(), gems);
}

// The work ends while the player reads that nobody is free, or while he is asked whether he wants to pay.
TEST_F(BuildingDialogs, NoGemsAreSpentOnceTheBuilderIsFree) {
    const int32_t gems = player().BaseAttr->Gem();
    // The first round lets the work end while the notice is open and then taps skip; the second
    // lets it end while the question about gems is open and then taps yes. In both, the late tap
    // must start the wanted building without payment.
    for (const bool isAsked : {false, true}) {
        // Buildings stay after a round, so the second one needs empty places: 2 and 3 are used
        // first, then 4 and 5. The kinds differ as well.
        const int32_t busy = isAsked ? 4 : 2, wanted = busy + 1;
        town().ConstructGrid(busy, isAsked ? Msg::Silo : Msg::RiceField);
        ASSERT_TRUE(driver.RunUntil([&] { return place(busy).UpgradeEndTime() > 0; }));
        driver.Run(1);
        town().ConstructGrid(wanted, isAsked ? Msg::IronStorage : Msg::Mine);
        ASSERT_TRUE(Sees("No builder is free"));
        driver.Run(0.5);
        if (isAsked) ASSERT_TRUE(driver.Tap("_skipButton0"));
        // Lets the builder finish by himself while the dialog stays open, which is the situation
        // under test.
        ASSERT_TRUE(Ends(busy));
        driver.Run(1);
        ASSERT_TRUE(driver.Tap(isAsked ? "_yesButton" : "_skipButton0"));
        EXPECT_TRUE(driver.RunUntil([&] { return place(wanted).Type() != Msg::UnknownBuildingType; }));
        // Also frees the builder for the next round, which has to begin with nobody at work.
        EXPECT_TRUE(Ends(wanted));
    }
    // Compared after both rounds, so gems spent in either of them would show.
    EXPECT_EQ(player().BaseAttr->Gem(), gems);
}

TEST_F(BuildingDialogs, NoBuildingGrowsBeyondTheSkyPort) {
    ASSERT_TRUE(Builds(2, Msg::Mine));
    town().ShowUpgradeConfirm(2, Msg::Mine);
    ASSERT_TRUE(Sees("Iron it holds"));
    Look("BuildUpgradeMine");
    ASSERT_TRUE(driver.Tap("_upgradeButton"));
    // The mine and the port are both at level 1, so raising the mine to 2 would put it above the
    // port. The request is turned down with a notice that names the level needed.
    ASSERT_TRUE(Sees("The sky port must reach level 2 first."));
    Look("BuildNeedsPort");
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(1);

    town().ShowUpgradeConfirm(1, Msg::SkyPort);
    Look("BuildUpgradePort");
    ASSERT_TRUE(driver.Tap("_upgradeButton"));
    // The port may rise although it is at level 1 itself. The limit is 600 because this upgrade
    // may take longer than the 60 that Ends allows.
    EXPECT_TRUE(driver.RunUntil([] { return place(1).Level() == 2; }, 600));
}

TEST_F(BuildingDialogs, TheInfoDialogCanMoveTheBuilding) {
    ASSERT_TRUE(Builds(2, Msg::Mine));
    town().ShowMore(2, Msg::Mine, 1);
    ASSERT_TRUE(Sees("Mine Lv1"));
    Look("BuildMoreMine");
    ASSERT_TRUE(driver.Tap("_relocateButton"));
    // The tap closes the matter for the dialog: it puts the town into its moving mode, and no new
    // position is chosen here.
    EXPECT_TRUE(town().IsRelocate);
}

TEST_F(BuildingDialogs, TheCampTrainsHeroes) {
    ASSERT_TRUE(Builds(2, Msg::Camp));
    town().ShowSelectTrain(2, 1, {});
    ASSERT_TRUE(Sees("Basic Training"));
    Look("TaskCamp");
    ASSERT_TRUE(driver.Tap("_craftButton"));
    ASSERT_TRUE(Sees("Each hero: 15s"));
    driver.Run(0.5);
    // Taken before the order is placed, as the refund below is worked out from it.
    const int32_t riceBefore = player().BaseAttr->Resource.Rice;
    ASSERT_TRUE(driver.Tap("_maxButton"));  // rice for five
    Look("TaskAmount");
    // Asks for a sixth hero when the rice is enough for five, which must bring up the shortage
    // notice.
    ASSERT_TRUE(driver.Tap("_plusButton"));
    ASSERT_TRUE(Sees("You don't have enough resources."));
    Look("TaskShort");
    ASSERT_TRUE(driver.Tap("_button1/_okButton"));
    driver.Run(0.5);
    // The refused tap has left the amount at five, so three taps, for i = 5, 4 and 3, bring it
    // down to two.
    for (int i = 5; i > 2; --i) {
        ASSERT_TRUE(driver.Tap("_minusButton"));
        driver.Run(0.5);
    }
    ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(driver.RunUntil([] { return place(2).TaskValue() == 2; }));
    driver.Run(1);
    driver.KeepPicture("TaskRunning");
    EXPECT_THAT(driver.CutTexts(), testing::IsEmpty());
    // One less: what it cost comes back.
    const int32_t rice = player().BaseAttr->Resource.Rice;
    ASSERT_TRUE(driver.Tap("Minus"));
    EXPECT_TRUE(driver.RunUntil([] { return place(2).TaskValue() == 1; }));
    // Two heroes cost the difference between the two amounts, so giving one back lands halfway.
    // With 500 before the order and 400 after it, a hero costs 50 and the rice must return to 450.
    EXPECT_EQ(player().BaseAttr->Resource.Rice, (rice + riceBefore) / 2);
    driver.Run(0.5);
    EXPECT_TRUE(driver.Shows("Train:1"));

    // The building goes on working after the back key has closed the dialog.
    driver.PressBack();
    driver.Run(1);
    driver.KeepPicture("TaskPanel");
    ASSERT_TRUE(driver.RunUntil([] { return place(2).HasResults(); }, 60));
    driver.Run(2);
    driver.KeepPicture("TaskBalloon");
    // Counted before the balloon is tapped, since that tap fetches the results. One of the two
    // heroes was cancelled, so one is to join.
    const int32_t heroes = player().CharaAttr->CharaDataList.Count();
    ASSERT_TRUE(driver.Tap("BuildingBalloon/_button"));
    ASSERT_TRUE(Sees("New heroes have joined you."));
    Look("TaskHeroes");
    EXPECT_EQ(player().CharaAttr->CharaDataList.Count(), heroes + 1);
    EXPECT_EQ(place(2).TaskId(), 0);
    ASSERT_TRUE(driver.Tap("_helpButton"));
    driver.Run(2);
    driver.KeepPicture("TaskHeroDetail");
    // The back key closes one dialog at a time: first the hero's details, which uncovers the list
    // of new heroes, and then that list.
    driver.PressBack();
    driver.Run(2);
    EXPECT_TRUE(driver.Shows("New heroes have joined you."));
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

TEST_F(BuildingDialogs, ItemsAndEquipmentAreMadeAtOnceForGems) {
    struct Case {
        int32_t place;
        Msg::BuildingType type;
        const char *title, *price, *result;
    };
    // Written into the record as finished buildings at level 1, so the test need not wait for
    // construction or for a free builder.
    OwnsBuilding(3, Msg::Factory);
    OwnsBuilding(4, Msg::Forge);
    for (const auto& [id, type, title, price, result] :
         {Case{3, Msg::Factory, "Workshop", "Each item: 10s", "These are yours now:"},
          {4, Msg::Forge, "Forge", "Each piece: 20s", "Fresh from the anvil:"}}) {
        town().GoPlaceOpen(id);
        ASSERT_TRUE(driver.RunUntil([] { return DialogManager::Instance()->IsOpenDialog(); }));
        ASSERT_TRUE(Sees(title));
        Look("Task" + std::string(title));
        ASSERT_TRUE(driver.Tap("_craftButton"));
        ASSERT_TRUE(Sees(price));
        Look("TaskAmount" + std::string(title));
        // What a material is good for, and a tap anywhere leads back.
        ASSERT_TRUE(driver.Tap("_helpButton"));
        ASSERT_TRUE(driver.RunUntil(
            [] { return DialogManager::Instance()->GetDialog(DialogType::BuildingItemInfo); }));
        Look("TaskMaterial" + std::string(title));
        driver.Tap({320, 560});
        driver.Run(1);
        EXPECT_FALSE(DialogManager::Instance()->GetDialog(DialogType::BuildingItemInfo));
        ASSERT_TRUE(driver.Tap("_okButton"));
        ASSERT_TRUE(driver.RunUntil([&] { return place(id).TaskValue() == 1; }));
        driver.Run(1);

        ASSERT_TRUE(driver.Tap("_skipButton"));
        ASSERT_TRUE(Sees("Finish it now for gems?"));
        driver.Run(0.5);
        ASSERT_TRUE(driver.Tap("_yesButton"));
        // The button that started the task now hands out its results. Waiting for the new label
        // makes sure that the next tap collects and does not open another order.
        ASSERT_TRUE(Sees("Take"));
        driver.Run(1);
        ASSERT_TRUE(driver.Tap("_craftButton"));
        ASSERT_TRUE(Sees(result));
        Look("TaskResult" + std::string(title));
        EXPECT_EQ(place(id).TaskId(), 0);
        // Two dialogs are open here, the results above the task dialog, so the key is pressed
        // twice.
        driver.PressBack();
        driver.Run(1);
        driver.PressBack();
        driver.Run(1);
        EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
        // The results were taken inside the dialog, so no balloon may be left over the building to
        // offer them again.
        EXPECT_FALSE(driver.Tap("BuildingBalloon/_button"));
    }
}

TEST_F(BuildingDialogs, ResultsStayInTheBuildingAfterARefusedRequest) {
    // A training of two heroes with an end time of 1, which is long past, so the results are
    // waiting from the start and the balloon can be tapped at once.
    OwnsBuilding(2, Msg::Camp, [](Msg::BuildingData& camp) {
        camp.set_task_id(1);
        camp.set_task_value(2);
        camp.set_task_end_time(1);
    });
    // Makes the server refuse the request to take the results. The second tap on the balloon below
    // is expected to succeed, so the refusal applies to the first request alone.
    servers.Game()->InjectFault(Msg::TakeBuildingTaskResultReqType,
                                localserver::Fault::Answer(Msg::TaskIsNotFinishYet));
    ASSERT_TRUE(driver.Tap("BuildingBalloon/_button"));
    ASSERT_TRUE(
        driver.RunUntil([] { return DialogManager::Instance()->GetDialog(DialogType::BuildingResult); }));
    driver.Run(1);
    driver.KeepPicture("TaskRefused");
    // Closes whatever the refusal has left open, without relying on the number of dialogs. The
    // balloon can be reached again once none is in the way.
    while (DialogManager::Instance()->IsOpenDialog()) {
        driver.PressBack();
        driver.Run(1);
    }
    ASSERT_TRUE(driver.Tap("BuildingBalloon/_button"));
    // Both heroes must still come with the second attempt: the client may not drop the results
    // because the first answer was an error.
    EXPECT_TRUE(driver.RunUntil([] { return place(2).TaskId() == 0; }));
    EXPECT_TRUE(Sees("New heroes have joined you."));
    driver.Run(1);
    driver.KeepPicture("TaskTwoHeroes");
}

TEST_F(BuildingDialogs, ACancelledTaskIsRefundedAndHasNoResults) {
    OwnsBuilding(2, Msg::Camp);
    // Noted before the order, because cancelling the whole task must give back all the rice it
    // cost.
    const int32_t rice = player().BaseAttr->Resource.Rice;
    town().GoPlaceOpen(2);
    ASSERT_TRUE(Sees("Basic Training"));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_craftButton"));
    driver.Run(1);
    ASSERT_TRUE(driver.Tap("_okButton"));
    ASSERT_TRUE(driver.RunUntil([] { return place(2).TaskValue() == 1; }));
    driver.Run(1);

    // The task holds a single hero, so taking one away ends it and the dialog asks first. Going
    // from two to one, as in the training test, needs no confirmation.
    ASSERT_TRUE(driver.Tap("Minus"));
    ASSERT_TRUE(Sees("Stop the training?"));
    Look("TaskStop");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    ASSERT_TRUE(driver.RunUntil([] { return place(2).TaskId() == 0; }));
    EXPECT_EQ(player().BaseAttr->Resource.Rice, rice);
    driver.Run(1);
    EXPECT_TRUE(driver.Tap("_craftButton"));  // and can be begun again
    driver.Run(1);
    driver.PressBack();
    driver.Run(1);
    driver.PressBack();
    // A hero takes 15 seconds to train, so after 60 the cancelled one would have finished had the
    // task gone on. Neither a balloon nor a progress panel may be found.
    driver.Run(60);
    EXPECT_FALSE(driver.Tap("BuildingBalloon/_button"));
    EXPECT_FALSE(driver.Tap("ProgressPanel/_skipButton"));
}

TEST_F(BuildingDialogs, WithTheVipPassThereAreTwoBuilders) {
    servers.Game()->Change(player().VobId, [&](Msg::PlayerData& record) {
        record.mutable_vip_data()->set_vip_type(1);
        // One day ahead of the driver's wall clock, in milliseconds: 24 * 3600 * 1000.
        record.mutable_vip_data()->set_vip_end_time(driver.WallClock()() + 86'400'000);
    });
    town().ConstructGrid(2, Msg::RiceField);
    ASSERT_TRUE(driver.RunUntil([] { return place(2).Type() == Msg::RiceField; }));
    town().ConstructGrid(3, Msg::Mine);
    ASSERT_TRUE(driver.RunUntil([] { return place(3).Type() == Msg::Mine; }));
    driver.Run(0.5);
    // The third building is asked for while the first two are still going up, which is why the
    // waits in between are short.
    town().ConstructGrid(4, Msg::Silo);
    ASSERT_TRUE(Sees("Both builders are busy."));
    Look("BuildBothBusy");
    // The buttons are numbered from 0, so this one belongs to the second builder. The mine at
    // place 3 is completed, and the rice field at place 2 must stay at level 0.
    ASSERT_TRUE(driver.Tap("_skipButton1"));
    driver.Run(1);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    ASSERT_TRUE(driver.RunUntil([] { return place(4).Type() == Msg::Silo; }));
    EXPECT_EQ(place(3).Level(), 1);
    EXPECT_EQ(place(2).Level(), 0);
}

TEST_F(BuildingDialogs, ShortagesAreExplainedAndMayOfferTheShop) {
    struct Case {
        BuildingShortage mode;
        const char *text, *picture;
    };
    for (const auto& [mode, text, picture] :
         {Case{BuildingShortage::Gem, "Do you want to get more gems in the shop?", "ShortGems"},
          {BuildingShortage::CharaMax, "Your hero list is full.", "ShortRoom"},
          {BuildingShortage::ElixirFull, "Your elixir stores are full.", "ShortElixir"},
          {BuildingShortage::Resourse, "You don't have enough resources.", "ShortResources"}}) {
        town().ShowNecessaryResource(mode);
        ASSERT_TRUE(Sees(text));
        Look(picture);
        // Two of the four notices offer a choice and so have a button to decline. In the other two
        // the tap must find nothing, and the comparison covers both outcomes.
        EXPECT_EQ(bool(driver.Tap("_noButton")),
                  mode == BuildingShortage::Gem || mode == BuildingShortage::CharaMax);
        driver.PressBack();
        driver.Run(1);
    }
}

TEST_F(BuildingDialogs, AllTextsFitInEveryLanguage) {
    OwnsBuilding(2, Msg::Camp);
    OwnsBuilding(3, Msg::Factory);
    OwnsBuilding(4, Msg::ElixirStorage);
    OwnsBuilding(35, Msg::Academy);
    // Pairs a name for the picture with the call that opens the dialog, so the loop below can open
    // the whole set again for each language.
    const std::pair<const char*, std::function<void()>> dialogs[] = {
        {"Select", [] { town().ShowSelectConstruct(5); }},
        {"UpgradePort", [] { town().ShowUpgradeConfirm(1, Msg::SkyPort); }},
        {"UpgradeStore", [] { town().ShowUpgradeConfirm(4, Msg::ElixirStorage); }},
        {"MoreAcademy", [] { town().ShowMore(35, Msg::Academy, 1); }},
        {"MoreStore", [] { town().ShowMore(4, Msg::ElixirStorage, 1); }},
        {"Camp", [] { town().GoPlaceOpen(2); }},
        {"Workshop", [] { town().GoPlaceOpen(3); }},
        {"Academy", [] { town().ShowResearch(35, 1, {}); }},
        {"Busy", [] { town().ShowAlreadyProgress(5, Msg::Mine); }},
        {"Gems", [] { town().ShowNecessaryResource(BuildingShortage::Gem); }},
        {"Port", [] { town().ShowNecessaryCondition(2); }},
    };
    for (const int32_t language : {0, 1, 2, 3}) {
        // Set while no dialog is open, so the next one is built with its texts in the new
        // language.
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        for (const auto& [name, open] : dialogs) {
            open();
            ASSERT_TRUE(driver.RunUntil([] { return DialogManager::Instance()->IsOpenDialog(); })) << name;
            Look("Language" + std::to_string(language) + name);
            driver.PressBack();
            driver.Run(1);
        }
    }
}

}  // namespace
