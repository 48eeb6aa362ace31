/*
 * Plays the real battle scene through simulated touches and passing time, and checks what a player
 * would see. A test writes the battle's parameters first, then calls Open, which changes the scene
 * and finds the controller that the other helpers read. After that, tests wait for a state with
 * RunUntil, touch the board or tap buttons by name, and edit units or pieces directly where play
 * would take too long. Parameters and tutorial are singletons: SetUp resets the former, and tests
 * that install a tutorial remove it at their end.
 */
#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/Records.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/system/System.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuFeverController.h"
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
        // The replacement is a coroutine that ends at once, so whoever awaits the update goes
        // straight on and no data is changed.
        GameHooks::Get().UpdateMasterData = []() -> engine::Routine { co_return; };
        // The parameters outlive a test. Without this reset a stage type or titan set by one test
        // would shape the battle of the next.
        Battle().Reset();
    }
    // Returns the shared object itself, so tests change it in place. They do so before Open,
    // because the battle starts from these values.
    static PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }
    // The cache is allocated before the scene starts, and the controller is looked up only once
    // the scene has been reached. The battle need not accept input yet when this returns, so tests
    // wait for that themselves.
    void Open() {
        ZibuCache::Allocate();
        transition()->ChangeScene(TransitionManager::ZIBU_SCENE);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(TransitionManager::ZIBU_SCENE); }));
        controls = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(controls);
    }
    // Goes from the cell's index to its coordinate, to the piece's place in the world, to a point
    // on the screen. The result holds only for the present window and camera, so callers ask again
    // after a resize instead of keeping it. Needs Open first.
    engine::Vec2 ScreenOf(int32_t index) const {
        return engine::Camera::Main()->WorldToScreen(
            controls->Get<ZibuPuzzleController>()->GetPiecePosition(ZibuCache::GetCoordByIndex(index)));
    }
    // Links pieces as a finger does: down on the first cell, through each cell in order, then up.
    // The two steps after each move let the board notice every cell before the finger is at the
    // next one. The path must not be empty.
    void Trace(const std::vector<Int2>& path) {
        driver.Press(ScreenOf(CoordToIndex(path[0])));
        for (const Int2 cell : path) {
            driver.Move(ScreenOf(CoordToIndex(cell)));
            driver.Step(2);
        }
        driver.Release();
    }
    // Null until Open has found it. It belongs to the scene, so the fixture doesn't delete it.
    ZibuPanelController* controls = nullptr;
};

// From the cover to the first blows, as a player sees it.
TEST_F(RealBattleTest, AQuestOpensAndPlaysByItself) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    driver.KeepPicture("real-battle-1-open");
    EXPECT_TRUE(driver.Tap("_autoButton"));
    // Places without a fighter are skipped, as their health says nothing.
    const auto isHurt = [](const ZibuCombatUnit& unit) { return unit.IsValid && unit.CurrHp < unit.MaxHp(); };
    const auto& enemies = controls->Get<ZibuCombatManager>()->Enemies;
    EXPECT_TRUE(driver.RunUntil([&] { return std::ranges::any_of(enemies, isHurt); }, 10));
    driver.Run(0.3);
    driver.KeepPicture("real-battle-2-blows");
}

// Fever belongs to the player's turn: it takes input away and gives it back with the turn counter
// still at 1. AUTO must then bring turn 2, which shows that the battle isn't stuck after fever.
TEST_F(RealBattleTest, TheBattleGoesOnAfterFever) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    // Fills the gauge without any links. The short run lets the screen follow before the button is
    // tapped.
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

// No enemy acts at the end of fever, which would also redraw the icons of buffs.
TEST_F(RealBattleTest, AnEnemyThatFeverHasWokenDoesntLookAsleep) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    auto& combat = *controls->Get<ZibuCombatManager>();
    auto& screen = *controls->Get<ZibuUiController>();
    const auto enemy = std::ranges::find_if(combat.Enemies, &ZibuCombatUnit::IsOk);
    ASSERT_NE(enemy, combat.Enemies.end());
    // Enough health to outlive fever, since a fallen enemy couldn't show whether it looks awake.
    // Both values are raised, so the current health doesn't exceed its base.
    enemy->BaseHp = enemy->CurrHp = 1e6f;
    ZibuBuff sleep;
    sleep.Type = ZibuBuff::BuffType::Sleep;
    // Add returns the stored buff, whose turns are set here. With three turns left the sleep
    // doesn't just run out during fever, so its end must come from the blows.
    enemy->BuffAttached.Add(sleep).CurrTurn = 3;
    // The buff was added behind the screen's back, so the icons have to be redrawn by hand.
    screen.UpdateEnemiesBuffIcon();
    const engine::Object& icon = screen.Enemy(enemy->Index)._enemyBuffIcons[0]->GetObject();
    EXPECT_TRUE(icon.IsActiveSelf());

    controls->ForceTutorialFeverMax();
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("_feverButton"));
    const auto* fever = controls->Get<ZibuFeverController>();
    // IsAcceptInput is no help here, because it is false during fever. The controller's own state
    // tells when pieces can be linked.
    ASSERT_TRUE(
        driver.RunUntil([&] { return fever->State() == ZibuFeverController::FeverState::FeverInPlay; }, 10));
    driver.Run(0.3);
    const auto path = controls->Get<ZibuManager>()->FindAutoResult().MovablePiece;
    ASSERT_FALSE(path.empty());
    Trace(path);
    // The link alone wakes nobody. That the icon is still there now proves that it goes later,
    // with the blows.
    EXPECT_TRUE(icon.IsActiveSelf());
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    driver.KeepPicture("real-battle-woken");
    // Less health than at the start shows that this enemy was really hit; otherwise the missing
    // icon would prove little.
    EXPECT_LT(enemy->CurrHp, 1e6f);
    EXPECT_FALSE(icon.IsActiveSelf());
}

// An item in hand takes input away while it waits for a target. The titan's clock must run on
// regardless, end the quest and put the item back.
TEST_F(RealBattleTest, TheTitansTimeEndsThoughThePlayerHasAnItemInHand) {
    Battle().StageType = PuzzleStageType::Titan;
    Battle().TitanId = 20001;
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    // The first place is filled by hand, so the test doesn't depend on what the player owns.
    BattleItem& item = controls->Get<ZibuItemController>()->CurrentItems[0];
    item.Item = std::make_shared<ItemDataShadow>();
    item.Master = ItemMstDataManager::Instance()->GetBattleItemMstById(1);
    item.UsableCount = 1;
    ASSERT_TRUE(driver.Tap("_itemButtons0"));
    EXPECT_FALSE(controls->IsAcceptInput());
    // The limit follows the rule's own timer, with 5 more for the end of the quest to be noticed.
    EXPECT_TRUE(driver.RunUntil([&] { return controls->IsQuestOver(); }, GameRules().TitanTimer + 5));
    EXPECT_FALSE(driver.Tap("UseButton")) << "it is back in its place";
}

// A tap counts whatever the last finger did, and whichever component got its touches.
TEST_F(RealBattleTest, EveryTapOnASpecialPieceCounts) {
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    auto& combat = *controls->Get<ZibuCombatManager>();
    // Bombs, skills and fever strike many times in this test, and a victory or defeat would end it
    // before the last case.
    for (auto* side : {&combat.Players, &combat.Enemies})
        for (ZibuCombatUnit& unit : *side)
            if (unit.IsValid) unit.BaseHp = unit.CurrHp = 1e9f;  // nobody ends it
    // Input alone isn't enough: under AUTO the turn could advance by itself, and the tap would
    // seem to have counted.
    const auto isIdle = [&] { return controls->IsAcceptInput() && !controls->IsAutoPlay(); };
    // The cells run from 0 to 34, so 17 is the middle one.
    constexpr int32_t Middle = 17;
    // Overwrites the piece in the board's data, then has the controller apply the change. A tap on
    // this piece alone takes a turn, which is how the test sees that the tap has counted.
    const auto putBomb = [&] {
        PieceHex& piece = *controls->Get<ZibuManager>()->GetPieceAt(Middle);
        piece.Type = ZibuAttribute::None;
        piece.SpecialType = PieceSpecial::Bomb;
        controls->ApplyDebugChange();
    };
    // Each case leaves the touches in another state: taken by a button or a dialog, or ended by
    // another finger. The same tap on the bomb must work after all of them.
    const struct {
        const char* what;
        std::function<void()> happens;
    } cases[] = {
        {"a skill",
         [&] {
             // A full gauge, so that the tap really starts the skill.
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
        {"a second finger that stays longer",
         [&] {
             // Finger 0 goes up first and finger 1 rests half a second longer, so the last touch
             // to end isn't that of the first finger.
             driver.Press(ScreenOf(0), 0);
             driver.Press(ScreenOf(6), 1);
             driver.Release(0);
             driver.Run(0.5);
             driver.Release(1);
         }},
    };
    for (const auto& [what, happens] : cases) {
        SCOPED_TRACE(what);
        happens();
        // Gives the event time to begin. Asked at once, isIdle could still be true from before it.
        driver.Run(0.5);
        ASSERT_TRUE(driver.RunUntil(isIdle, 40));
        driver.Run(0.5);
        // The bomb comes only after the event is over, since links and falling pieces could remove
        // it. The turn is read after that, so only the tap can raise it.
        putBomb();
        const int32_t turn = controls->Turn();
        driver.Tap(ScreenOf(Middle));
        ASSERT_TRUE(driver.RunUntil([&] { return controls->Turn() > turn; }, 10));
        // The enemies' turn has to pass as well, or the next case would begin without input.
        ASSERT_TRUE(driver.RunUntil(isIdle, 20));
    }

    // A finger that has rested there since the enemies' turn doesn't tap.
    putBomb();
    const int32_t turn = controls->Turn();
    // Stands for the enemies' turn: the finger goes down while input is off and is lifted after it
    // has come back. The turn must stay the same, and input must still be accepted.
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

// After its last page the tutorial waits for the path that it shows. The touch that ends this wait already
// counts for the path.
TEST_F(RealBattleTest, ThePathOfATutorialCountsFromItsFirstTouch) {
    std::string board;
    // Four rows of seven without equal neighbours side by side. The last row, added below, starts
    // with three equal pieces, which are the cells 0, 1 and 2 of the link target.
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
    // Closes the only page. From here on the tutorial waits for the path.
    ASSERT_TRUE(driver.Tap("_tutorialButton"));
    driver.Run(0.4);
    // No other touch comes between the page and this one, so the same press has to end the wait
    // and start the link.
    driver.Press(ScreenOf(0));
    for (const int32_t index : {0, 1, 2}) {
        driver.Move(ScreenOf(index));
        driver.Step(3);
    }
    driver.Release();
    EXPECT_TRUE(driver.RunUntil([&] { return controls->Turn() == 2; }, 10));
    // The manager is shared, and a tutorial left in it would reach into the tests that follow.
    tutorial.IsFinished = true;
    tutorial.ClearSetting();
}

// The player changes the window's size during the battle.
TEST_F(RealBattleTest, TheBattleFitsAWindowThatChanges) {
    // The two steps let camera and layout follow the new size before anything is measured.
    const auto resize = [&](int width, int height) {
        engine::System::SetResolution(width, height, false);
        driver.Step(2);
    };
    // Measures pieces, frames, enemies and buttons in the present window. The outer pieces must
    // keep half a column from the edges: with columns 50 apart in a window of 400, their centres
    // lie between 25 and 375.
    const auto expectAllInPlace = [&](float width) {
        const float half = ScreenOf(1).x - ScreenOf(0).x;
        EXPECT_GE(ScreenOf(0).x, half / 2);
        EXPECT_LE(ScreenOf(6).x, width - half / 2);
        for (const int32_t cell : {0, 6, 17, 34}) {
            const auto& frame = *engine::Scenes::Find(engine::Format("PieceFrame{0:00}", cell));
            const engine::Vec2 place = engine::Camera::Main()->WorldToScreen(frame.place.WorldPosition());
            EXPECT_LT((place - ScreenOf(cell)).Length(), 1);
        }
        const auto& screen = *controls->Get<ZibuUiController>();
        for (int slot = 0; slot < ZibuUiController::Slots; ++slot)
            if (const auto* figure = screen.Skeleton(slot)) {
                const auto& feet = *screen.Enemy(slot)._enemyCardEmpty;
                EXPECT_LT((figure->GetObject().place.WorldPosition() - feet.place.WorldPosition()).Length(),
                          0.1f);
            }
        const std::pair<const char*, const char*> buttons[] = {{"_fleeButton", "_fleeBtnImage"},
                                                               {"_ruleButton", "_ruleBtnImage"},
                                                               {"_feverButton", "_feverButtonSymbol"},
                                                               {"_itemButtons3", "_itemFrame3"},
                                                               {"_playerButtons0", "PlayerCard0"}};
        // The place that takes taps must lie on the picture that the player sees. A button that
        // isn't found in the scene is passed over.
        for (const auto& [button, picture] : buttons)
            if (engine::Scenes::Find(button))
                EXPECT_LT((driver.MiddleOf(button) - driver.MiddleOf(picture)).Length(), 2) << button;
    };
    // The quest needs a second wave, because the last case waits for Wave to become 1, counted
    // from 0.
    constexpr int32_t ThreeWaves = 103;
    Battle().AreaId = 1;
    Battle().QuestId = ThreeWaves;
    Open();
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    auto& combat = *controls->Get<ZibuCombatManager>();
    for (auto* side : {&combat.Players, &combat.Enemies})
        for (ZibuCombatUnit& unit : *side)
            if (unit.IsValid) unit.BaseHp = unit.CurrHp = 1e9f;
    // The search result starts empty, so the board is dealt anew at least once, and again until a
    // path exists. The path returned fits the board that is then applied.
    const auto line = [&] {  // on a board without special pieces
        auto& board = *controls->Get<ZibuManager>();
        std::vector<Int2> found;
        for (; found.empty(); found = board.FindAutoResult().MovablePiece) board.InitPieceInfos();
        controls->ApplyDebugChange();
        return found;
    };
    const struct {
        const char* when;
        std::function<void()> happens;
    } cases[] = {
        {"nothing happens", [] {}},
        {"pieces fall",
         [&] {
             // The window changes 0.4 after the link, while its pieces are still on the move.
             Trace(line());
             driver.Run(0.4);
         }},
        {"a hero shows his skill",
         [&] {
             combat.Players[0].SkillGauge = 100;
             EXPECT_TRUE(driver.Tap("_playerButtons0"));
             driver.Run(0.3);
         }},
        {"there is fever",
         [&] {
             controls->ForceTutorialFeverMax();
             driver.Run(0.3);
             EXPECT_TRUE(driver.Tap("_feverButton"));
             driver.Run(5);
         }},
        {"the next wave comes",
         [&] {
             // The minimum leaves the fallen at 0 and brings the others down to 1, so the next
             // blow ends the wave.
             for (ZibuCombatUnit& enemy : combat.Enemies) enemy.CurrHp = std::min(enemy.CurrHp, 1.f);
             EXPECT_TRUE(driver.Tap("_autoButton"));
             EXPECT_TRUE(driver.RunUntil([&] { return controls->Wave() == 1; }, 30));
             // AUTO would play on, and the wait for an idle battle below would fail.
             controls->SetAutoplay(false);
         }},
    };
    for (const auto& [when, happens] : cases) {
        SCOPED_TRACE(when);
        happens();
        for (const auto& [width, height] : {std::pair{400, 1136}, {1280, 720}, {640, 1136}}) {
            SCOPED_TRACE(width);
            resize(width, height);
            expectAllInPlace(static_cast<float>(width));
        }
        // A fourth size arrives while the event may still be running. The second look, after its
        // end, finds whatever an animation has put back to a place meant for the old window.
        resize(480, 1136);
        ASSERT_TRUE(
            driver.RunUntil([&] { return controls->IsAcceptInput() && !controls->IsAutoPlay(); }, 40));
        driver.Run(0.5);
        expectAllInPlace(480);
    }

    // The line under the finger goes on, too.
    const auto path = line();
    const int32_t turn = controls->Turn();
    // The finger goes down in the old window and moves on in the new one, where ScreenOf gives the
    // cells' new places.
    driver.Press(ScreenOf(CoordToIndex(path[0])));
    resize(640, 1136);
    for (const Int2 cell : path) {
        driver.Move(ScreenOf(CoordToIndex(cell)));
        driver.Step(2);
    }
    driver.Release();
    EXPECT_TRUE(driver.RunUntil([&] { return controls->Turn() > turn; }, 20));
}

// After the tutorial's long path the player may link any pieces, but has only learned to link. The board must
// offer enough paths: up to four more if they are short.
TEST_F(RealBattleTest, TheBoardOffersFourPathsAfterThatOfTheTutorial) {
    auto& tutorial = *TutorialManager::Instance();
    tutorial.IsFinished = false;
    tutorial.SetSetting(*TutorialSettings::LoadPuzzle("LongLink"));
    Battle().StageType = PuzzleStageType::Tutorial;
    Open();
    auto& board = *controls->Get<ZibuManager>();
    // Plays one link on the board's data alone, in the order of a real turn: record, match, erase,
    // drop. No time passes, so thousands of links are quick. Special pieces then become empty ones
    // in the same cell, so later paths can't rely on pieces that the player doesn't know yet.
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
    // The tutorial names its cells by index, while the board records coordinates.
    std::vector<Int2> shown;
    for (const int32_t cell : *tutorial.GetTurnLinkTarget(0))
        shown.push_back(ZibuCache::GetCoordByIndex(cell));
    // Boards are dealt anew for each game, so one lucky deal proves nothing. A thousand games with
    // four further links each make a rare dead end likely to appear.
    for (int game = 0; game < 1000; ++game) {
        board.InitPieceInfos();
        take(shown);
        for (int line = 0; line < 4; ++line) {
            const std::vector<Int2> next = board.FindAutoResult().MovablePiece;
            // A link needs three pieces. The test stops at the first shorter one, as it couldn't
            // be taken.
            ASSERT_GE(next.size(), 3u) << "line " << line << " of game " << game;
            take(next);
        }
    }
    tutorial.IsFinished = true;
    tutorial.ClearSetting();
}

}  // namespace
