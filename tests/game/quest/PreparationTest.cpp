/*
 * Walks through the pages before a battle: the party, the guests and the details of a quest with
 * its stars. PageTop::Open stands in for the tap on a quest and needs the quest scene, which the
 * set-up enters. From there "next" leads to the guests and "fight" to the battle, which takes its
 * quest and guest from the parameters for entering the puzzle. The selected guest is a static
 * value of GuestListView, so the tests can read it without finding the list.
 */
#include <array>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Image.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/SortMenu.h"
#include "game/quest/DialogQuestDetail.h"
#include "game/quest/PageSelectGuest.h"
#include "game/quest/PageTop.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The pages between the choice of a quest and the battle.
class PreparationTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Go("Quest");
    }
    // Reads the player's data at each call, so a value to compare with must be kept before the
    // fight is tapped.
    static int32_t Stamina() { return PlayerManager::Player()->BaseAttr->GetStamina().CurrentStamina; }
};

TEST_F(PreparationTest, LeadsThroughPartyAndGuestsIntoTheBattle) {
    PageTop::Open(1, 101);
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_btnNext"); }));
    driver.Run(1);
    driver.KeepPicture("preparation");
    EXPECT_TRUE(driver.Shows("Party 1"));
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // The second party has nobody in it, so going on from there must bring a warning instead of
    // the guests.
    ASSERT_TRUE(driver.Tap("_btnDeckRight"));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Party 2"));
    ASSERT_TRUE(driver.Tap("_btnNext"));
    ASSERT_TRUE(Sees("empty party")) << "nobody is in it";
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    // Back to the first party, which has heroes and may go on.
    ASSERT_TRUE(driver.Tap("_btnDeckLeft"));
    driver.Run(1);

    ASSERT_TRUE(driver.Tap("_btnNext"));
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("ListGuest0"); }));
    driver.Run(1);
    driver.KeepPicture("guests");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_GT(GuestListView::SelectedVobId, 0) << "the one at the top is chosen";
    const int32_t before = Stamina();
    ASSERT_TRUE(driver.Tap("_btnFight"));
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }, 60));
    // The stamina is paid on the way into the battle, not after it.
    EXPECT_LT(Stamina(), before);
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    EXPECT_EQ(battle.QuestId, 101);
    EXPECT_EQ(battle.GuestVobId, GuestListView::SelectedVobId);
    EXPECT_GT(battle.DropResource, 0);
}

TEST_F(PreparationTest, TellsHowManyStarsThereAreAndWhich) {
    Change([](Msg::PlayerData& player) {
        player.mutable_quest()->set_quest_id_ex(101);
        auto& stars = *player.add_quest_achieved_list();
        stars.set_area_id(1);
        stars.set_value(0b101);  // of the first quest: the first and the third
    });
    PageTop::Open(1, 101);
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_btnNext"); }));
    // Tells for three images whether each shows the lit star, by comparing its sprite with the one
    // loaded under that name.
    const auto areLit = [](const std::string& below, const std::array<const char*, 3>& names) {
        std::array<bool, 3> lit;
        for (size_t i = 0; i < 3; ++i)
            lit[i] = engine::Scenes::Find(below + "/" + names[i])->Get<engine::Image>()->GetSprite() ==
                     engine::LoadSprite("ui/star-on");
        return lit;
    };
    // The page shows only how many there are, so two stars light the first two. The details below
    // show which ones: the first and the third.
    EXPECT_EQ(areLit("_questEval", {"Star0", "Star1", "Star2"}), (std::array{true, true, false}));
    Tap("_btnDetail");
    EXPECT_EQ(areLit("Panel", {"_stars0/Star", "_stars1/Star", "_stars2/Star"}),
              (std::array{true, false, true}));
    driver.KeepPicture("quest-detail");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    // The cast is right only while the dialog for the details is open, as it is after the tap
    // above.
    auto& detail =
        static_cast<DialogQuestDetail&>(*DialogManager::Instance()->GetDialog(DialogType::QuestDetail));
    const auto materials = [&] {
        return detail.GetObject().Find("_scroller/Viewport/Content")->ChildCount();
    };
    const int before = materials();
    // Sets the same quest a second time. The list of materials has to be replaced, not added to.
    detail.SetQuestId(1, 101);
    driver.Step();
    EXPECT_EQ(materials(), before) << "listed once";
    Tap("_btnClose");
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
}

// "Back" acts a moment after its tap. By then the battle is paid for.
TEST_F(PreparationTest, ATapOnBackRightAfterFightDoesntStopTheBattle) {
    // Back is tapped in the same frame as the fight, or one or two frames later, so that it falls
    // into different moments of the start.
    for (const int framesBetween : {0, 1, 2}) {
        SCOPED_TRACE(framesBetween);
        Go("Quest");
        PageTop::Open(1, 101);
        Tap("_btnNext");
        ASSERT_TRUE(driver.RunUntil([&] { return Shown("ListGuest0"); }));
        driver.Run(1);
        const int32_t before = Stamina();
        ASSERT_TRUE(driver.Tap("_btnFight"));
        driver.Step(framesBetween);
        ASSERT_TRUE(driver.Tap("_btnBack"));
        ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }));
        // The stamina is gone, so the player must get the battle for it.
        EXPECT_LT(Stamina(), before);
    }
}

TEST_F(PreparationTest, TheChosenGuestComesAlongAcrossALostConnection) {
    PageTop::Open(1, 101);
    Tap("_btnNext");
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("ListGuest0"); }));
    driver.Run(1);
    // Kept here, since the list may be filled again once the connection is back.
    const int64_t guest = GuestListView::SelectedVobId;
    servers.Game()->CloseConnections();
    // Waits until the client has noticed the loss. Otherwise the fight could be tapped while it
    // still believes to be connected.
    ASSERT_TRUE(driver.Await([] { return !PlayerManager::Player()->IsConnected(); }));
    Tap("_btnFight");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }, 60));
    EXPECT_EQ(ParameterManager::Instance()->EnterPuzzleParameter.GuestVobId, guest);
}

// A friend's hero may be newer than this version of the game.
TEST_F(PreparationTest, GuestsWithUnknownHeroesAreLeftOut) {
    PageTop::Open(1, 101);
    Tap("_btnNext");
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("ListGuest0"); }));
    const int64_t first = GuestListView::SelectedVobId;
    const auto guest = PlayerManager::Player()->SocialAttr->SocialPlayerList.GetData(first);
    // Gives the friend a hero with an id that the game's tables don't have, and leaves the rest of
    // the entry to Set.
    guest->Set(guest->FavorCharaId, 99999);
    // Sorting makes the list go through the friends again, so it meets the changed one.
    engine::Scenes::Find<SortMenu>()->ToggleSort();
    driver.Run(1);
    // The choice must pass to another guest, and no cell may still hold the one left out.
    EXPECT_NE(GuestListView::SelectedVobId, first);
    for (const auto* cell : engine::Scenes::FindAll<GuestListView>()) EXPECT_NE(cell->VobId, first);
}

}  // namespace
