/*
 * Plays the social scene with random input and checks that the back key still finds the way home.
 * The test's parameter chooses both the language and the seed, so a failing run can be repeated
 * with the same choices. Four visits follow one another in the same game, and what one leaves
 * behind is carried into the next.
 */
#include <random>
#include <set>

#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// Random taps and texts in the scene with friends, guilds and chats, in each language.
class WildSocial : public GameFixture, public testing::WithParamInterface<int> {
protected:
    // Also runs when the ASSERT in the loop has ended the test early, so the language goes back to
    // 0 either way.
    void TearDown() override { ParameterManager::Instance()->GameOptions.LanguageIndex = 0; }
};

TEST_P(WildSocial, TheBackKeyAlwaysLeadsHome) {
    Change([](Msg::PlayerData& data) { data.mutable_base_data()->set_level(30); });
    // The parameters 1 to 4 give the languages 1, 2, 3 and 0.
    ParameterManager::Instance()->GameOptions.LanguageIndex = GetParam() % 4;
    std::mt19937 random(GetParam());
    // Gives 0 to count - 1. The count must not be 0, which is why an empty list of buttons is
    // dealt with before one is drawn.
    const auto any = [&](int count) { return static_cast<int>(random() % count); };
    // Remembers the texts already reported, so a text that is cut off on many steps fails once.
    std::set<std::string> cut;
    for (int visit = 0; visit < 4; ++visit) {
        ParameterManager::Instance()->EnterSocialSceneParameter.StartDisplay =
            static_cast<SocialSceneParameter::Display>(visit % 2);
        Go(TransitionManager::SOCIAL_SCENE);
        // Ends before 80 steps if a tap or the back key has led out of the scene.
        for (int i = 0; i < 80 && IsAt(TransitionManager::SOCIAL_SCENE); ++i) {
            const auto buttons = driver.Buttons();
            // Of twelve numbers, 0 presses back, 1 types and the other ten tap a button. Without
            // buttons it presses back, whatever was drawn.
            if (const int what = any(12); what == 0 || buttons.empty()) {
                driver.PressBack();
            } else if (what == 1) {
                driver.Type("9000000007 ÄあÖ");
                driver.Press(engine::Key::Enter);
            } else {
                driver.Tap(buttons[any(static_cast<int>(buttons.size()))]);
            }
            // Waits 0, 0.3, 0.6 or 0.9 seconds. With 0 the next input comes before time has gone
            // on.
            driver.Run(any(4) * 0.3);
            for (const std::string& text : driver.CutTexts())
                if (cut.insert(text).second) ADD_FAILURE() << "cut off: " << text;
        }
        int backs = 0;
        for (; backs < 30 && !IsAt(TransitionManager::BUILDING_SCENE); ++backs) {
            driver.PressBack();
            driver.Run(2);
        }
        driver.KeepPicture("WildSocial");
        ASSERT_TRUE(IsAt(TransitionManager::BUILDING_SCENE))
            << "stuck in visit " << visit << ", where one sees " << testing::PrintToString(driver.Texts());
    }
}
INSTANTIATE_TEST_SUITE_P(, WildSocial, testing::Range(1, 5));

}  // namespace
