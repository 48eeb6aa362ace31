#include <gmock/gmock.h>

#include "engine/Scenes.h"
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
    ASSERT_TRUE(IsBack());
    // 7 hits of 100 for two enemies, in seven numbers each.
    EXPECT_FLOAT_EQ(battle->enemies[0], 4650);
    EXPECT_FLOAT_EQ(battle->enemies[1], 4650);
    EXPECT_EQ(battle->Count("enemy 1 -50"), 7);
}

TEST_F(FeverTest, EndsWithThePathUnderTheFinger) {
    Enter({"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows("00:5"); }, 20));
    Trace({{0, 0}, {0, 1}, {0, 2}}, false);
    ASSERT_TRUE(IsBack());
    EXPECT_LT(battle->enemies[0], 5000);

    // The finger is still down when the next fever begins; it mustn't spoil that one's first tap.
    driver.Release();
    ASSERT_TRUE(driver.RunUntil([&] { return board->IsZibudashCanMove(); }));
    battle->isBack = false;
    Fill(*board, {"bgybgyb", "ybgybgy", "gybgybg", "bgybgyb", "Bbgybgy"});
    fever->EnterFever();
    ASSERT_TRUE(driver.RunUntil([&] { return fever->State() == State::FeverInPlay; }, 5));
    driver.Tap(ScreenOf({0, 0}));
    EXPECT_THAT(battle->erased, testing::SizeIs(3));
}

TEST_F(FeverTest, WithoutEnemiesItEndsAllTheSame) {
    Enter({"bgybgyb", "ybgybgy", "rybgybg", "rgybgyb", "rbgybgy"});
    battle->enemies.clear();
    fever->EnterFever();  // one is running
    Trace({{0, 0}, {0, 1}, {0, 2}});
    EXPECT_TRUE(IsBack());
}

}  // namespace
