/*
 * Checks how popups open, close, hide and receive events under the PopupManager. SlowPopup writes
 * what happens to it into the shared list steps, and its waits leave time to act in the middle of
 * opening or closing. The tests open popups by name, move time on with the driver and compare the
 * order of the steps. Popups are held by engine::Ref, which turns false once they are destroyed.
 */
#include "game/chara/Popup.h"

#include <gmock/gmock.h>

#include "game/chara/CharaClasses.h"
#include "game/chara/PopupManager.h"
#include "tests/framework/GlobalScene.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> steps;

// Takes a second to open, and half a second to close.
class SlowPopup : public Popup {
public:
    engine::Routine OnOpenReadyProcess() override { co_await engine::Seconds(1); }
    void OnOpenEvent() override { steps.push_back(GetObject().Name() + " opens"); }
    engine::Routine OnCloseReadyProcess() override {
        steps.push_back(GetObject().Name() + " closes");
        co_await engine::Seconds(0.5f);
    }
    void OnGameEvent(GameEventType, int64_t param, const GameEventObject&) override {
        steps.push_back(GetObject().Name() + " hears " + std::to_string(param));
    }
};

class PopupTest : public GlobalScene {
protected:
    void SetUp() override {
        // The list is global and would otherwise still hold the steps of the test before.
        steps.clear();
        InstallChara();
        StartGame();
    }
    Popup& Open(const std::string& name) {
        Popup& popup = engine::Object::Make(name).Add<SlowPopup>();
        popup.OpenStart();
        return popup;
    }
    static PopupManager& popups() { return *PopupManager::Instance(); }
    static void Tell(int64_t param) { GameEvent::Trigger(GameEventType::PlayerParamsChanged, param); }
};

TEST_F(PopupTest, TheBackKeyClosesTheNewestPopup) {
    const engine::Ref<Popup> first = Open("first"), second = Open("second");
    // Nobody hears 1, because both popups are still opening.
    Tell(1);
    driver.Run(1.1);
    Tell(2);
    popups().RequestBack();
    Tell(3);  // a closing popup gets no events
    EXPECT_TRUE(GameHooks::Get().IsPopupOpen());
    popups().RequestBack();
    // A popup stops counting as open when its closing begins, not when it is destroyed half a
    // second later.
    EXPECT_FALSE(GameHooks::Get().IsPopupOpen());
    EXPECT_THAT(steps, ElementsAre("first opens", "second opens", "first hears 2", "second hears 2",
                                   "second closes", "first hears 3", "first closes"));
    driver.Run(0.6);
    EXPECT_FALSE(first || second);
}

// Happens when two fingers open two popups. The hidden one isn't set up before it is shown.
TEST_F(PopupTest, AHiddenPopupOpensOnceItIsShown) {
    Popup& covered = Open("covered");
    covered.Sleep();
    driver.Run(3);
    EXPECT_THAT(steps, IsEmpty());
    covered.Resume();
    // The second for getting ready has passed while the popup was hidden, so a tenth of a second
    // is enough for what is left.
    driver.Run(0.1);
    EXPECT_THAT(steps, ElementsAre("covered opens"));
}

TEST_F(PopupTest, ClosingDuringTheOpeningRunsTheClosingStepsOnce) {
    const engine::Ref<Popup> popup = Open("slow");
    driver.Run(0.5);
    // Half of the opening is over. The popup never reports that it opens, and the two further
    // calls of Close don't start the closing steps again.
    popups().RequestBack();
    popup->Close(false);
    driver.Run(0.3);
    popup->Close(true);
    driver.Run(1);
    EXPECT_FALSE(popup);
    EXPECT_THAT(steps, ElementsAre("slow closes"));
}

// The shop opens on top of a scene. First the shop is closed, then the scene is changed while the shop is
// open.
TEST_F(PopupTest, PopupsAreHiddenWhileASceneOnTopIsOpen) {
    for (const char* scene : {"Quest", "Shop"}) AddScene(scene, "<Object component='SceneController'/>");
    transition()->ChangeScene("Quest");
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    const engine::Ref<Popup> below = Open("below");
    driver.Run(1.1);
    for (const bool isSceneChanged : {false, true}) {
        transition()->LoadShopScene();
        // Hides the popup of the scene below before the shop opens its own, which has to stay
        // visible.
        popups().SleepAll();
        const engine::Ref<Popup> above = Open("above");
        driver.Run(1.1);
        EXPECT_FALSE(below->GetObject().IsActive());
        isSceneChanged ? transition()->ChangeScene("Chara") : transition()->UnloadShopScene();
        driver.Run(3);
        EXPECT_FALSE(above);
        EXPECT_EQ(popups().IsOpenPopup(), !isSceneChanged);
        // Closing the shop brings the lower popup back. Changing the scene destroys it, so the
        // reference is tested before it is used.
        EXPECT_EQ(below && below->GetObject().IsActive(), !isSceneChanged);
    }
}

TEST_F(PopupTest, CloseAllClosesHiddenPopupsToo) {
    const engine::Ref<Popup> hidden = Open("hidden"), shown = Open("shown");
    driver.Run(1.1);
    hidden->Sleep();
    popups().SavedMode = CharaDisplayMode::Detail;
    popups().CloseAll();
    EXPECT_FALSE(popups().IsOpenPopup());
    // CloseAll also sets the saved mode back to Simple, so the next popup doesn't begin with
    // Detail.
    EXPECT_EQ(popups().SavedMode, CharaDisplayMode::Simple);
    driver.Run(0.7);
    EXPECT_FALSE(hidden || shown);
}

}  // namespace
