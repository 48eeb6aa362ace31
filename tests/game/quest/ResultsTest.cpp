/*
 * Checks what the player sees after a battle is won, lost or skipped, and where the buttons lead
 * from there. The fixture puts area 1 and quest 101 into the shared battle parameters, and Gains
 * makes a result for the same quest. The tests pass it to BattleResults, or straight to the dialog
 * for a skipped quest, wait for the buttons and tap one. ParameterManager carries the choice on to
 * the next scene, so several tests read it afterwards.
 */
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Image.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"
#include "game/quest/DialogPuzzleClear.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// What follows when a battle's last animation is over.
class ResultsTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // The parameters belong to a singleton that outlives a test, so they are reset before the
        // area and quest are filled in.
        PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
        battle.Reset();
        battle.AreaId = 1;
        battle.QuestId = 101;
    }
    static Msg::IdNumData Some(int32_t id, int32_t num) {
        Msg::IdNumData some;
        some.set_id(id);
        some.set_num(num);
        return some;
    }
    static PuzzleClearData Gains() {
        PuzzleClearData data;
        data.AreaId = 1;
        data.QuestId = 101;
        // Equal levels before and after mean that this battle brought no new level.
        data.PrevLevel = data.CurrLevel = 1;
        data.DropRice = 120;
        data.DropGem = 5;
        data.DropChara = {1, 2};
        data.DropGeneralItem = {Some(1, 3)};
        data.DropAscention = {Some(1, 2)};
        data.AchievementId = {true, false, true};
        data.CharaId = 10001;
        return data;
    }
};

TEST_F(ResultsTest, AVictoryShowsItsGainsAndLeadsOn) {
    // Kept in a local variable until the test ends, since ShowClear is given its address.
    const PuzzleClearData data = Gains();
    BattleResults::Get().ShowClear(&data);
    driver.Run(1);
    EXPECT_FALSE(Shown("_buttonNext")) << "the gains come first";
    // Pressed while the gains are still on show. The dialog must stay and go on to its buttons,
    // for which the wait gets a longer limit than the default.
    driver.PressBack();
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_buttonNext") && Shown("_buttonReplay"); }, 15));
    EXPECT_TRUE(driver.Shows("120"));
    EXPECT_TRUE(driver.Shows("×5"));
    // The text comes from the quest table, so the check follows the language and the table instead
    // of a fixed string.
    EXPECT_TRUE(driver.Shows(
        QuestMstDataManager::Instance()->GetNormalQuestMst(1, 101)->StarList[0].GetDescription()));
    driver.Run(0.5);
    driver.KeepPicture("victory");
    ASSERT_TRUE(driver.Tap("_buttonNext"));
    driver.Run(0.1);
    // Read soon after the tap: the area of the finished quest has to be handed on to the quest
    // scene. The wait below then lets the transition end before the test does.
    EXPECT_EQ(ParameterManager::Instance()->EnterQuestSceneParameter.AreaId, 1);
    EXPECT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsBusy(); }));
}

TEST_F(ResultsTest, AReplayKeepsTheGuestButBringsNewTreasure) {
    // More than a quest's treasure can be. If the replay kept the old numbers they would still be
    // 10000, so anything lower shows that they were drawn anew.
    constexpr int32_t TooMuch = 10000;
    // A reference to the shared parameters, not a copy, so the checks at the end see what the
    // replay has written.
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    battle.DropBox = battle.DropResource = TooMuch;
    battle.GuestCharaMstId = 10004;
    PuzzleClearData data = Gains();
    // Has to reach the stored setting AutoPlayPve, where it is read as 1 at the end.
    data.IsAutoPlay = true;
    BattleResults::Get().ShowClear(&data);
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_buttonReplay"); }, 15));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_buttonReplay"));
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::ZIBU_SCENE); }));
    EXPECT_LT(battle.DropBox, TooMuch);
    EXPECT_LT(battle.DropResource, TooMuch);
    EXPECT_EQ(battle.QuestId, 101);
    EXPECT_EQ(battle.GuestCharaMstId, 10004);
    EXPECT_EQ(engine::Settings::GetInt("AutoPlayPve"), 1);
}

// The quest was skipped on the map, without a battle. The map's scene is loaded again.
TEST_F(ResultsTest, ASkippedQuestLeadsBackToTheMap) {
    // Starts on the map, so that going back means loading the scene that is already current.
    Go(TransitionManager::QUEST_SCENE);
    PuzzleClearData gains = Gains();
    gains.CharaId = 0;  // the party may have been empty
    DialogManager::Instance()->OpenDialog<DialogPuzzleClear>(
        DialogType::PuzzleClear, [&](auto& dialog) { dialog.Set(gains, /*isSkip=*/true); });
    ASSERT_TRUE(driver.RunUntil([&] { return Shown("_buttonNext"); }, 15));
    EXPECT_FALSE(Shown("_buttonReplay"));
    // Even with a hero id of 0 the picture must not stay blank.
    EXPECT_TRUE(engine::Scenes::Find("_characterSelf")->Get<engine::Image>()->GetSprite());
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_buttonNext"));
    // The dialog's end is awaited first, because the map was the current scene before the tap and
    // the next check alone could pass at once.
    EXPECT_TRUE(driver.RunUntil([] { return !DialogManager::Instance()->IsOpenDialog(); }));
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::QUEST_SCENE); }));
}

TEST_F(ResultsTest, ADefeatLeadsBack) {
    BattleResults::Get().ShowLose();
    driver.Run(1.5);
    // The defeat can't be left with the back key: the home button must still be there to be
    // tapped.
    driver.PressBack();
    driver.Run(0.5);
    driver.KeepPicture("defeat");
    ASSERT_TRUE(driver.Tap("_homeButton"));
    EXPECT_TRUE(driver.RunUntil([] { return !DialogManager::Instance()->IsOpenDialog(); }));
}

}  // namespace
