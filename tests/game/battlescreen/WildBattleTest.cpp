#include <random>

#include "tests/game/battlescreen/WholeQuest.h"

using namespace game;

namespace {

// Somebody taps, holds and traces all over a battle, and presses the back key in the middle of it.
class WildBattle : public WholeQuest, public testing::WithParamInterface<int> {
protected:
    int Any(int count) { return static_cast<int>(random() % count); }
    engine::Vec2 AnywhereOnTheBoard() { return {static_cast<float>(Any(640)), static_cast<float>(Any(500))}; }
    void DoSomething() {
        const auto buttons = driver.Buttons();
        const int what = Any(8);
        if (what == 0) {
            driver.PressBack();
        } else if (what < 4) {
            driver.Press(AnywhereOnTheBoard());
            for (int way = Any(9); way > 0; --way) {
                driver.Move(AnywhereOnTheBoard());
                driver.Step(Any(3));
            }
            driver.Run(Any(4) * 0.3);
            driver.Release();
        } else if (!buttons.empty()) {
            driver.Tap(buttons[Any(static_cast<int>(buttons.size()))]);
        }
        driver.Run(Any(4) * 0.2);
    }

    std::mt19937 random{static_cast<unsigned>(GetParam())};
};

TEST_P(WildBattle, ItCanAlwaysBeEnded) {
    ASSERT_NO_FATAL_FAILURE(Begin(101));
    for (int i = 0; i < 150 && battle; ++i) {
        if (Any(6) == 0) battle->Get<ZibuCombatManager>()->Players[Any(5)].SkillGauge = 100;
        if (Any(30) == 0 && battle->IsAcceptInput()) battle->ForceTutorialFeverMax();
        if (Any(5) == 0) battle->SetAutoplay(Any(3) > 0);
        DoSomething();
    }
    for (int i = 0; i < 200 && battle; ++i) {
        for (const char* way :
             {"_buttonNext", "_noButton", "_homeButton", "_okButton", "BlankButton", "_autoButton"})
            if (driver.Tap(way)) break;
        driver.Run(1.5);
    }
    EXPECT_FALSE(battle) << "where one sees " << testing::PrintToString(driver.Texts());
}
INSTANTIATE_TEST_SUITE_P(, WildBattle, testing::Range(1, 4));

}  // namespace
