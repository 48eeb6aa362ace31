#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/Records.h"
#include "engine/Camera.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuPuzzleController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/tutorial/TutorialSettings.h"
#include "tests/game/battlescreen/ScriptedBattle.h"

using namespace game;

namespace {

// The battle's own scene, with all its rules.
class RealBattleTest : public RewardTest {
protected:
    void SetUp() override {
        RewardTest::SetUp();
        Neighbours::Get().UpdateMasterData = []() -> engine::Routine { co_return; };
        Battle().Reset();
    }
    static PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }
    void Open() {
        ZibuCache::Allocate();
        transition()->ChangeScene(TransitionManager::ZIBU_SCENE);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(TransitionManager::ZIBU_SCENE); }));
        controls = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(controls);
    }
    engine::Vec2 ScreenOf(int32_t index) const {
        return engine::Camera::Main()->WorldToScreen(
            controls->Get<ZibuPuzzleController>()->GetPiecePosition(ZibuCache::GetCoordByIndex(index)));
    }
    ZibuPanelController* controls = nullptr;
};

// From the cover to the first blows, as a player sees it.
TEST_F(RealBattleTest, AQuestOpensAndPlaysByItself) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    driver.KeepPicture("real-battle-1-open");
    EXPECT_TRUE(driver.Tap("_autoButton"));
    const auto isHurt = [](const ZibuCombatUnit& unit) { return unit.IsValid && unit.CurrHp < unit.MaxHp(); };
    const auto& enemies = controls->Get<ZibuCombatManager>()->Enemies;
    EXPECT_TRUE(driver.RunUntil([&] { return std::ranges::any_of(enemies, isHurt); }, 10));
    driver.Run(0.3);
    driver.KeepPicture("real-battle-2-blows");
}

TEST_F(RealBattleTest, FeverGivesTheBattleBack) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    controls->ForceTutorialFeverMax();
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("_feverButton"));
    driver.Run(1);
    EXPECT_FALSE(controls->IsAcceptInput());
    EXPECT_FALSE(controls->IsFeverReady());
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    EXPECT_EQ(controls->Turn(), 1) << "no enemy acts meanwhile";
    // The player links again.
    EXPECT_TRUE(driver.Tap("_autoButton"));
    EXPECT_TRUE(driver.RunUntil([&] { return controls->Turn() == 2; }, 30));
}

TEST_F(RealBattleTest, TheTitansTimeEndsThoughThePlayerHasAnItemInHand) {
    Battle().StageType = PuzzleStageType::Titan;
    Battle().TitanId = 20001;
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    BattleItem& item = controls->Get<ZibuItemController>()->CurrentItems[0];
    item.Item = std::make_shared<ItemDataShadow>();
    item.Master = ItemMstDataManager::Instance()->GetBattleItemMstById(1);
    item.UsableCount = 1;
    ASSERT_TRUE(driver.Tap("_itemButtons0"));
    EXPECT_FALSE(controls->IsAcceptInput());
    EXPECT_TRUE(driver.RunUntil([&] { return controls->IsQuestOver(); }, GameRules().TitanTimer + 5));
    EXPECT_FALSE(driver.Tap("UseButton")) << "it is back in its place";
}

// Whatever the last finger did, and whoever got to know of it.
TEST_F(RealBattleTest, EveryTapOnASpecialPieceCounts) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    auto& combat = *controls->Get<ZibuCombatManager>();
    for (auto* side : {&combat.Players, &combat.Enemies})
        for (ZibuCombatUnit& unit : *side)
            if (unit.IsValid) unit.BaseHp = unit.CurrHp = 1e9f;  // nobody ends it
    const auto isIdle = [&] { return controls->IsAcceptInput() && !controls->IsAutoPlay(); };
    constexpr int32_t Middle = 17;
    const auto putBomb = [&] {
        PieceHex& piece = *controls->Get<ZibuManager>()->GetPieceAt(Middle);
        piece.Type = ZibuAttribute::None;
        piece.SpecialType = PieceSpecial::Bomb;
        controls->ApplyDebugChange();
    };
    const struct {
        const char* what;
        std::function<void()> happens;
    } cases[] = {
        {"a skill",
         [&] {
             combat.Players[0].SkillGauge = 100;
             EXPECT_TRUE(driver.Tap("_playerButtons0"));
         }},
        {"AUTO",
         [&] {
             EXPECT_TRUE(driver.Tap("_autoButton"));
             driver.Run(2);
             EXPECT_TRUE(driver.Tap("_stopAutoButton"));
         }},
        {"fever",
         [&] {
             controls->ForceTutorialFeverMax();
             driver.Run(0.3);
             EXPECT_TRUE(driver.Tap("_feverButton"));
         }},
        {"a question",
         [&] {
             EXPECT_TRUE(driver.Tap("_fleeButton"));
             driver.Run(0.5);
             EXPECT_TRUE(driver.Tap("_noButton"));
         }},
    };
    for (const auto& [what, happens] : cases) {
        SCOPED_TRACE(what);
        happens();
        driver.Run(0.5);
        ASSERT_TRUE(driver.RunUntil(isIdle, 40));
        driver.Run(0.5);
        putBomb();
        const int32_t turn = controls->Turn();
        driver.Tap(ScreenOf(Middle));
        ASSERT_TRUE(driver.RunUntil([&] { return controls->Turn() > turn; }, 10));
        ASSERT_TRUE(driver.RunUntil(isIdle, 20));
    }

    // A finger that has rested there since the enemies' turn doesn't tap.
    putBomb();
    const int32_t turn = controls->Turn();
    controls->SetAcceptInput(false);
    driver.Press(ScreenOf(Middle));
    driver.Run(0.5);
    controls->SetAcceptInput(true);
    driver.Run(0.1);
    driver.Release();
    driver.Run(2);
    EXPECT_EQ(controls->Turn(), turn);
    EXPECT_TRUE(controls->IsAcceptInput());
}

// The tutorial's last word waits for the path that it shows, and the touch that ends the wait begins it.
TEST_F(RealBattleTest, ThePathOfATutorialCountsFromItsFirstTouch) {
    std::string board;
    for (int row = 0; row < 4; ++row) board += row % 2 ? "1,2,3,4,5,1,2," : "3,4,5,1,2,3,4,";
    auto& tutorial = *TutorialManager::Instance();
    tutorial.IsFinished = false;
    tutorial.SetSetting(TutorialPuzzleSetting::Parse(R"({"QuestId": 9801, "Layout": [)" + board +
                                                     R"(1,1,1,2,3,4,5], "Turns": [{"LinkTarget": [0, 1, 2],
        "CommandSet": [{"Timing": "OnMove", "IsClose": true, "Message": [{"Content": "Trace it"}]}]}]})"));
    Battle().StageType = PuzzleStageType::Tutorial;
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows("Trace it"); }));
    driver.Run(0.4);
    ASSERT_TRUE(driver.Tap("_tutorialButton"));
    driver.Run(0.4);
    driver.Press(ScreenOf(0));
    for (const int32_t index : {0, 1, 2}) {
        driver.Move(ScreenOf(index));
        driver.Step(3);
    }
    driver.Release();
    EXPECT_TRUE(driver.RunUntil([&] { return controls->Turn() == 2; }, 10));
    tutorial.IsFinished = true;
    tutorial.ClearSetting();
}

// After the long line the player goes on as he likes, and knows of nothing but lines: he finds two of them.
TEST_F(RealBattleTest, TheTutorialLeavesLinesWhateverFalls) {
    auto& tutorial = *TutorialManager::Instance();
    tutorial.IsFinished = false;
    tutorial.SetSetting(*TutorialSettings::LoadPuzzle("LongLink"));
    Battle().StageType = PuzzleStageType::Tutorial;
    Open();
    auto& board = *controls->Get<ZibuManager>();
    const auto take = [&](const std::vector<Int2>& line) {
        for (const Int2 cell : line) board.RecordThePath(cell);
        board.MatchZibudashPath(false);
        EXPECT_TRUE(board.MatchPieceToErase(true));
        board.PieceEraseEnd();
        board.DropPieces();
        board.PieceDropEnd();
        for (PieceHex* piece : board.PieceArray())
            if (piece->IsSpecial()) *piece = {.Type = ZibuAttribute::Empty, .Coordinate = piece->Coordinate};
    };
    std::vector<Int2> shown;
    for (const int32_t cell : *tutorial.GetTurnLinkTarget(0))
        shown.push_back(ZibuCache::GetCoordByIndex(cell));
    for (int game = 0; game < 1000; ++game) {
        board.InitPieceInfos();
        take(shown);
        const std::vector<Int2> first = board.FindAutoResult().MovablePiece;
        ASSERT_GE(first.size(), 3u);
        take(first);
        ASSERT_TRUE(board.IsZibudashCanMove());
    }
    tutorial.IsFinished = true;
    tutorial.ClearSetting();
}

}  // namespace
