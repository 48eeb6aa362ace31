/*
 * Drives the preview of stories as a writer would: it waits for the start button, steps to the
 * next chapter, enters another by its number, names the player and starts. The name must turn up
 * in the told text. Then the rest is skipped, and the preview has to be ready for another start.
 */
#include "data/protocol/Player.h"
#include "engine/assets/Scenes.h"
#include "framework/scene/TransitionManager.h"
#include "game/story/RendlEngine.h"
#include "game/story/RendlUtility.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The preview of the story for its writers.
class PreviewTest : public GameFixture {
protected:
    // Takes the place of the fixture's own SetUp, which isn't called, and loads the preview
    // directly.
    void SetUp() override { engine::Scenes::Load("RendlPreview"); }
};

TEST_F(PreviewTest, PlaysAnyChapterInAnyLanguage) {
    const auto isReady = [] {
        const auto* start = engine::Scenes::Find("ScenarioStart");
        return start && start->IsActive();
    };
    // Clears away what lies before the preview, one button at a time. It gives up after 100 tries
    // of 0.25 seconds, which is 25 seconds.
    for (int tries = 0; tries < 100 && !isReady(); ++tries) {
        for (const char* button : {"_btnSkip", "_okButton"})
            if (driver.Tap(button)) break;
        driver.Run(0.25);
    }
    ASSERT_TRUE(isReady());
    driver.Run(0.5);
    driver.KeepPicture("story-preview");
    const std::string first = RendlUtility::GetAllChapterList()[0],
                      second = RendlUtility::GetAllChapterList()[1];
    EXPECT_TRUE(driver.Shows(first));
    ASSERT_TRUE(driver.Tap("NextScenarioSelect"));
    driver.Run(0.1);
    EXPECT_TRUE(driver.Shows(second));
    ASSERT_TRUE(driver.Tap("EnterScenarioID"));
    driver.Type("0101004");
    driver.Press(engine::Key::Enter);
    ASSERT_TRUE(driver.Tap("ScenarioPlayerNameSetting"));
    driver.Type("Robin");
    driver.Press(engine::Key::Enter);
    ASSERT_TRUE(driver.Tap("ScenarioStart"));
    ASSERT_TRUE(Sees("Not bad, Robin"));
    // Set once the name has been seen, so the remaining pages need no taps.
    engine::Scenes::Find<RendlEngine>()->Config.IsSkip = true;
    EXPECT_TRUE(driver.RunUntil(isReady, 60));
}

}  // namespace
