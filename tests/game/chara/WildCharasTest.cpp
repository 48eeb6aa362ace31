/*
 * Taps random buttons from the characters' scene on and then demands that the back key leads to
 * the building scene within 30 presses. Four visits share one random sequence and one running
 * game, so what a visit leaves behind affects the next.
 */
#include <random>

#include "framework/scene/TransitionManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// Random taps and back keys on the pages about characters and parties.
class WildCharas : public GameFixture, public testing::WithParamInterface<int> {};

TEST_P(WildCharas, TheBackKeyAlwaysLeadsHome) {
    std::mt19937 random(GetParam());
    const auto any = [&](int count) { return static_cast<int>(random() % count); };
    for (int visit = 0; visit < 4; ++visit) {
        Go(TransitionManager::CHARA_SCENE);
        for (int i = 0; i < 60 && !IsAt(TransitionManager::BUILDING_SCENE); ++i) {
            const auto buttons = driver.Buttons();
            if (buttons.empty() || any(9) == 0) {
                driver.PressBack();
            } else {
                driver.Tap(buttons[any(static_cast<int>(buttons.size()))]);
            }
            // Waits 0, 0.3, 0.6 or 0.9 seconds, so that some taps come before an animation has
            // ended.
            driver.Run(any(4) * 0.3);
        }
        int backs = 0;
        for (; backs < 30 && !IsAt(TransitionManager::BUILDING_SCENE); ++backs) {
            driver.PressBack();
            driver.Run(2);
        }
        driver.KeepPicture("WildCharas");
        ASSERT_TRUE(IsAt(TransitionManager::BUILDING_SCENE))
            << "stuck in visit " << visit << ", where one sees " << testing::PrintToString(driver.Texts());
    }
}
// Runs with the seeds 1, 2 and 3, as the end of Range is excluded.
INSTANTIATE_TEST_SUITE_P(, WildCharas, testing::Range(1, 4));

}  // namespace
