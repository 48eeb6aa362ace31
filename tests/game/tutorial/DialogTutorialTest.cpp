/*
 * Opens the tutorial's dialog over a small scene and taps through it. Talk hands over pages and a
 * callback that counts the ends, and the tests compare this count after each kind of tap. With a
 * finger the last page ends by a tap on the target, without one a tap elsewhere will do.
 */
#include "game/tutorial/DialogTutorial.h"

#include "tests/framework/GlobalScene.h"

using namespace game;

namespace {

class DialogTutorialTest : public GlobalScene {
protected:
    void SetUp() override {
        StartGame();
        // The target exists but is inactive at first, so a test decides when it appears.
        AddScene("Quest",
                 "<Object name='Places'><Image name='Target' pos='90 -200' size='80 60' "
                 "active='false'/></Object>");
        transition()->ChangeScene("Quest");
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    }
    void Talk(std::vector<TalkAction> pages, bool isFinger, bool isBlank = false) {
        dialogs()->OpenDialog<DialogTutorial>(DialogType::Tutorial, [&](auto& dialog) {
            dialog.Set(0, 120, "Places/Target", {0, 0}, pages, isFinger, isBlank, [this] { ++ends; });
        });
    }
    // Fills in what a page needs besides its words, so that tests differ in the text alone.
    static TalkAction Page(std::string text) {
        TalkAction page;
        page.Content = std::move(text);
        page.TapX = page.TapY = 100;
        page.MaskX = page.MaskY = 1;
        page.FingerSprite = true;
        return page;
    }

    int ends = 0;
};

TEST_F(DialogTutorialTest, SpeaksPageByPageAndEndsWithATapOnItsTarget) {
    Talk({Page("One"), Page("Two"), Page("Three")}, /*isFinger=*/true);
    driver.Run(1.5);
    EXPECT_FALSE(driver.Shows("One")) << "the target isn't there yet";
    engine::Scenes::Find("Places")->FindChild("Target")->SetActive(true);
    driver.Run(0.5);
    ASSERT_TRUE(driver.Shows("One"));
    for (const char* next : {"Two", "Three"}) {
        driver.Tap({100, 1000});
        driver.Run(0.4);
        EXPECT_TRUE(driver.Shows(next));
    }
    driver.KeepPicture("tutorial-talk");
    // On the last page neither a tap beside the target nor the back key may end the talk.
    driver.Tap({100, 1000});
    driver.PressBack();
    driver.Run(0.4);
    EXPECT_EQ(ends, 0);
    driver.Tap(driver.MiddleOf("Target"));
    driver.Run(0.4);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(dialogs()->IsOpenDialog()) << "whoever opened it closes it";
}

TEST_F(DialogTutorialTest, GoesOnWithoutATargetAndWithoutWords) {
    Talk({Page("One")}, /*isFinger=*/false);
    // Longer than the dialog waits for its target. Then it goes on and leaves the missing path in
    // the log.
    driver.Run(5);
    ASSERT_TRUE(driver.Shows("One")) << "a target that never comes holds nobody up";
    EXPECT_TRUE(driver.HasLogged("Places/Target"));
    driver.Tap({100, 1000});
    driver.Run(0.4);
    EXPECT_EQ(ends, 1);
    // The end of a talk doesn't close the dialog, so it is closed here before the next one opens.
    dialogs()->CloseAllDialog();

    Talk({Page("One")}, /*isFinger=*/true, /*isBlank=*/true);
    driver.Run(5);
    EXPECT_FALSE(driver.Shows("One"));
    driver.Tap({100, 1000});
    driver.Run(0.4);
    EXPECT_EQ(ends, 2);
}

TEST_F(DialogTutorialTest, TheNoticeSumsTheGameUp) {
    dialogs()->CreateDialog(DialogType::TutorialCircle);
    driver.Run(0.5);
    driver.KeepPicture("tutorial-circle");
    // An empty list means that no text is cut off by its frame.
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    ASSERT_TRUE(driver.Tap("_okButton"));
    EXPECT_TRUE(driver.RunUntil([] { return !dialogs()->IsOpenDialog(); }));
}

}  // namespace
