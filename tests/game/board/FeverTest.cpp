/*
 * Plays whole fevers on the stage, from EnterFever to the call that brings the battle back, and
 * tries the optional scene effects on their own. Enter shows a board, adds two enemies and waits
 * until fever is in play; the test then traces or taps, and IsBack waits for the end.
 * FeverEffectsTest needs no board: Make builds a component from a piece of layout, and the driver
 * lets its time pass.
 */
#include <gmock/gmock.h>

#include "app/GameClasses.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "game/board/ZibuFeverEffects.h"
#include "tests/game/board/BoardStage.h"

using namespace game;
using State = ZibuFeverController::FeverState;

namespace {

class FeverTest : public BoardStage {
protected:
    void Enter(const Rows& rows) {
        Show(rows);
        battle->enemies = {5000, 5000};
        fever->EnterFever();
        // A failed ASSERT leaves Enter but not the test that called it, so later checks may fail
        // as well.
        ASSERT_TRUE(driver.RunUntil([&] { return fever->State() == State::FeverInPlay; }, 5));
    }
    bool IsBack() {
        return driver.RunUntil([&] { return battle->isBack; }, 20);
    }
};

TEST_F(FeverTest, TheTeamStrikesWithAllThatWasErased) {
    Enter({"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    driver.KeepPicture("fever-hint");
    Trace({{0, 0}, {0, 1}, {0, 2}});
    EXPECT_EQ(battle->erased.size(), 7u);  // the path and what lies around it
    driver.Run(1);
    driver.KeepPicture("fever");
    ASSERT_TRUE(driver.RunUntil([&] { return fever->State() == State::FeverNone; }, 20));
    driver.Run(0.7);
    driver.KeepPicture("fever-banners");
    // The state is back at FeverNone before this wait, but the health is read only once the battle
    // has been told.
    ASSERT_TRUE(IsBack());
    // 7 hits of 100 for two enemies, in seven numbers each.
    EXPECT_FLOAT_EQ(battle->enemies[0], 4650);
    EXPECT_FLOAT_EQ(battle->enemies[1], 4650);
    // 7 pieces at 100 make 700, so 350 for each enemy: 5000 - 350 = 4650, shown as seven times 50.
    EXPECT_EQ(battle->Count("enemy 1 -50"), 7);
}

TEST_F(FeverTest, EndsWithThePathUnderTheFinger) {
    Enter({"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows("00:5"); }, 20));
    Trace({{0, 0}, {0, 1}, {0, 2}}, false);
    ASSERT_TRUE(IsBack());
    // The path was never released, yet the end of fever closes it and the team strikes for it.
    EXPECT_LT(battle->enemies[0], 5000);

    // The finger is still down when the next fever begins; it mustn't spoil that one's first tap.
    driver.Release();
    ASSERT_TRUE(driver.RunUntil([&] { return board->IsZibudashCanMove(); }));
    // Still true from the first fever.
    battle->isBack = false;
    Fill(*board, {"bgybgyb", "ybgybgy", "gybgybg", "bgybgyb", "Bbgybgy"});
    fever->EnterFever();
    ASSERT_TRUE(driver.RunUntil([&] { return fever->State() == State::FeverInPlay; }, 5));
    driver.Tap(ScreenOf({0, 0}));
    // The Bomb in the corner takes (0, 0), (0, 1) and (1, 0). A tap in fever takes no further
    // neighbours along, and the pieces of the first fever are no longer counted.
    EXPECT_THAT(battle->erased, testing::SizeIs(3));
}

TEST_F(FeverTest, WithoutEnemiesItEndsAllTheSame) {
    Enter({"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    // From here on FindFeverTarget returns -1, and fever has to come to its end without a target.
    battle->enemies.clear();
    fever->EnterFever();  // one is running
    Trace({{0, 0}, {0, 1}, {0, 2}});
    EXPECT_TRUE(IsBack());
}

// --- Optional effects of a scene -------------------------------------------------------------------------

class FeverEffectsTest : public testing::Test {
protected:
    // The layouts name their components by class, so the classes must be known before Make parses
    // one.
    FeverEffectsTest() { AddGameClasses(); }
    template <class T>
    T& Make(std::string_view xml) {
        engine::Object* made = engine::Layout::Parse(xml, "test")->Instantiate();
        // One step passes before the test gets the component, which must sit on the outermost
        // object.
        driver.Step();
        return *made->Get<T>();
    }

    Driver driver;
};

TEST_F(FeverEffectsTest, CountsThePiecesUpAndDownAgain) {
    auto& counter = Make<ZibuFeverPieceCollect>(R"(
        <Object component="ZibuFeverPieceCollect">
          <Text name="_collectedText"/>
          <Object name="_attackObject"><Object name="_attackGroup" component="CanvasGroup">
            <Text name="_attackText"/></Object></Object>
        </Object>)");
    // Looks the object up anew on each call, as the tests below also check that it can't be found
    // any more.
    const auto text = [&](const char* name) { return engine::Scenes::Find(name); };
    counter.BeginCollect();
    counter.CollectPiece(5);
    counter.CollectPiece(7);
    EXPECT_EQ(text("_collectedText")->Get<engine::Text>()->GetText(), "12");
    // The sum of 12 moves to the attack text and runs down: after 0.5 it is between 0 and 12, and
    // after 2.1 the attack object is gone.
    counter.BeginAttack(1);
    driver.Run(0.5);
    EXPECT_FALSE(text("_collectedText"));
    EXPECT_THAT(std::stoi(text("_attackText")->Get<engine::Text>()->GetText()),
                testing::AllOf(testing::Gt(0), testing::Lt(12)));
    driver.Run(1.6);
    EXPECT_FALSE(text("_attackObject"));
}

TEST_F(FeverEffectsTest, TheCutInTellsItsEndOnce) {
    // The motion lasts 0.8, so the end mustn't be told at 0.7. Running on to 2.7 shows that it
    // isn't told twice.
    driver.AddResource("motion/Cutin.motion", "state FeverCutinAnimation length 0.8\n  . scale 0:1 0.8:1\n");
    auto& cutin = Make<ZibuFeverCutinEffect>(R"(
        <Object component="ZibuFeverCutinEffect Animator" motion="Cutin">
          <Object name="_skillCutinRect"/><Sprite name="_topBanner"/><Sprite name="_bottomBanner"/>
          <Object name="_letter0"/><Object name="_letter1"/>
        </Object>)");
    int ends = 0;
    cutin.Set({}, {8.8f, 8.8f}, [&] { ++ends; });
    driver.Run(0.7);
    EXPECT_EQ(ends, 0);
    driver.Run(2);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(cutin.GetObject().IsActiveSelf());
}

TEST_F(FeverEffectsTest, TheFilmPlaysOnceAtATime) {
    driver.AddResource("Fever.film", "2 ui/white 0.5,0.5,1 0.5,0.5,1\n");
    auto& video = Make<ZibuFeverVideo>(R"(<FilmPlayer component="ZibuFeverVideo" film="Fever"/>)");
    int first = 0, second = 0;
    video.Play([&] { ++first; });
    // Comes while the first film is running, so it is ignored and its callback is never called.
    video.Play([&] { ++second; });
    driver.Run(2.2);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 0);
}

}  // namespace
