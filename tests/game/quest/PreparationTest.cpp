#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/Scenes.h"
#include "framework/DialogManager.h"
#include "framework/ParameterManager.h"
#include "framework/TransitionManager.h"
#include "game/quest/PageSelectGuest.h"
#include "game/quest/PageTop.h"
#include "tests/support/Playing.h"

using namespace game;

namespace {

// From the quest that was chosen into the battle.
class PreparationTest : public Playing {
protected:
    void SetUp() override {
        Playing::SetUp();
        Go("Quest");
    }
    static int32_t Stamina() { return PlayerManager::Player()->BaseAttr->GetStamina().CurrentStamina; }
};

TEST_F(PreparationTest, LeadsThroughPartyAndGuestsIntoTheBattle) {
    PageTop::Open(1, 101);
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_btnNext"); }));
    driver.Run(1);
    driver.KeepPicture("preparation");
    EXPECT_TRUE(driver.Shows("Party 1"));
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    ASSERT_TRUE(driver.Tap("_btnDeckRight"));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Party 2"));
    ASSERT_TRUE(driver.Tap("_btnNext"));
    ASSERT_TRUE(Sees("empty party")) << "nobody is in it";
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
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
    EXPECT_LT(Stamina(), before);
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    EXPECT_EQ(battle.QuestId, 101);
    EXPECT_EQ(battle.GuestVobId, GuestListView::SelectedVobId);
    EXPECT_GT(battle.DropResource, 0);
}

}  // namespace
