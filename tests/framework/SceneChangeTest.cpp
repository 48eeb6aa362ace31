/*
 * Checks the way from one scene to the next: the order of events and callbacks, the locked
 * controls, dialogs, scenes on top, failed loading and the forced logout. StartGame() leads to the
 * first scene, a test then asks the TransitionManager for a change, and the driver runs until the
 * expected scene is there. A change takes many steps, so further calls, errors and taps can fall
 * into the middle of it.
 */
#include "tests/framework/GlobalScene.h"

#include <future>

#include "engine/assets/Layout.h"
#include "engine/controls/EventSystem.h"
#include "engine/render/Texture.h"
#include "engine/render/TextureDecoding.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/util/GameEvent.h"

using namespace game;

namespace {

class SceneChangeTest : public GlobalScene {};

TEST_F(SceneChangeTest, OpensTheFirstSceneAndLeadsFromOneToTheNext) {
    StartGame();
    EXPECT_TRUE(InputManager::Instance()->Enabled());
    std::string told;
    GameEvent::OnEvent(*transition(), [&](GameEventType type, int64_t, const GameEventObject&) {
        // Keeps only the events of a scene change, which are compared as ranges of the enum and
        // noted by number.
        if (type >= GameEventType::SceneChangedRequest && type <= GameEventType::SceneChangedEnd)
            told += std::to_string(static_cast<int>(type)) + " ";
    });
    transition()->ChangeScene(
        "Quest", [&] { told += "gone "; }, [&] { told += "there "; }, 0.3f, false, 0);
    // The controls are off as soon as the call returns, before any step has run.
    EXPECT_FALSE(engine::EventSystem::IsEnabled());
    transition()->ChangeScene("Title");  // refused: one at a time
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    // The first callback comes between request and start, the second between start and end. The
    // refused call has left no trace.
    EXPECT_EQ(told, "11 gone 12 there 13 ");
    EXPECT_EQ(engine::Scenes::Loaded(), (std::vector<std::string>{"GlobalScene", "Quest"}));
    EXPECT_EQ(engine::Scenes::Active(), "Quest");
    EXPECT_EQ(transition()->PrevSceneName(), "Boot");
    EXPECT_TRUE(engine::EventSystem::IsEnabled());

    transition()->ChangeScene("Quest");    // already there
    transition()->ChangeScene("Nowhere");  // unknown
    driver.Run(2);
    // Neither call may send even a request, so the text is the same as before.
    EXPECT_EQ(told, "11 gone 12 there 13 ");
}

TEST_F(SceneChangeTest, ClosesDialogsAndGivesInputBack) {
    StartGame();
    int closed = 0;
    // A close action that opens another dialog must not keep the change from going on.
    dialogs()->CreateDialog(DialogType::OkYesNo, {}, [&] {
        ++closed;
        // This second dialog is closed by the change as well, but without its action: the counter
        // stays at 1.
        dialogs()->CreateDialog(DialogType::OkYesNo, {}, [&] { ++closed; });
    });
    // Never matched by a call with true. The change resets the count, so the input is on again at
    // the end.
    InputManager::Instance()->EnableInput(false);
    transition()->ChangeScene("Quest");
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

TEST_F(SceneChangeTest, AnErrorOnTheWayLeavesNoCurtainDown) {
    StartGame();
    const auto fail = [] { throw std::runtime_error("no such thing"); };
    GameEvent::OnEvent(*transition(), [&](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::SceneChangedStart) fail();
    });
    // Both callbacks throw, and so does the listener for the start. Each of the three must be
    // caught for the change to reach its end.
    transition()->ChangeScene("Quest", fail, fail, 0.3f, false, 0);
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest") && !transition()->IsBusy(); }));
    EXPECT_TRUE(engine::EventSystem::IsEnabled());
    EXPECT_TRUE(driver.HasLogged("no such thing"));
}

TEST_F(SceneChangeTest, TheCurtainHidesPicturesThatAreStillUnpacked) {
    StartGame();
    // With waiting on, the driver could wait for a decoding that ends only after set_value()
    // below.
    driver.waitsForWorkers = false;
    std::promise<void> unpacked;
    const auto picture = engine::Texture::Make(1, 1, {});
    // share() makes the future copyable, so the function that captures it can be copied, too.
    engine::TextureDecoding::Begin(*picture, [ready = unpacked.get_future().share()] {
        ready.wait();
        return engine::TextureDecoding::Pixels(1);
    });
    transition()->ChangeScene("Quest");
    // Two seconds are not enough while the picture is unfinished; once it is done, half a second
    // is.
    EXPECT_FALSE(driver.RunUntil([&] { return IsAt("Quest"); }, 2));
    unpacked.set_value();
    driver.waitsForWorkers = true;
    EXPECT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }, 0.5));
}

TEST_F(SceneChangeTest, ARoutineThatWaitsForItsEndMayChangeTheSceneAgain) {
    StartGame();
    transition()->ChangeScene("Quest");
    // The lambda captures nothing on purpose: captures live in the lambda object, which may be
    // gone when the routine goes on after its wait.
    engine::Routines::Start([]() -> engine::Routine {
        // Goes on when the change has ended. By then the manager has to accept a new one, or the
        // call below would be refused.
        co_await TransitionManager::WhenFree();
        transition()->ChangeScene("Chara");
    });
    EXPECT_TRUE(driver.RunUntil([&] { return IsAt("Chara"); }));
}

TEST_F(SceneChangeTest, OfSeveralCallsForASceneOnTopTheLastOneCounts) {
    AddScene("Shop");
    StartGame();
    const auto shops = [] { return std::ranges::count(engine::Scenes::Loaded(), "Shop"); };
    transition()->LoadShopScene();
    transition()->LoadShopScene();
    driver.Run(0.5);
    EXPECT_EQ(shops(), 1);
    transition()->UnloadShopScene();
    // The unloading has only begun. The later call wins, so the shop is there in the end, and only
    // once.
    transition()->LoadShopScene();  // while it goes
    driver.Run(0.5);
    EXPECT_EQ(shops(), 1);
    EXPECT_TRUE(engine::Scenes::IsLoaded("Shop"));
    transition()->UnloadShopScene();
    driver.Run(0.5);
    EXPECT_FALSE(engine::Scenes::IsLoaded("Shop"));
}

TEST_F(SceneChangeTest, ReturningToBootOrTitleClosesTheScenesOnTop) {
    for (const char* scene : {"Shop", "RendlStory"}) AddScene(scene);
    StartGame();
    for (const char* start : {"Boot", "Title"}) {
        transition()->ChangeScene("Quest");
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
        transition()->LoadShopScene();
        // Both scenes lie on top of Quest. A change to a start scene has to remove all three and
        // leave only GlobalScene beside it.
        transition()->LoadStoryScene();
        driver.Step();
        ASSERT_TRUE(engine::Scenes::IsLoaded("Shop") && engine::Scenes::IsLoaded("RendlStory"));
        transition()->ChangeScene(start);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(start); }));
        EXPECT_EQ(engine::Scenes::Loaded(), (std::vector<std::string>{"GlobalScene", start}));
    }
}

TEST_F(SceneChangeTest, ASceneThatCannotBeLoadedLeavesAWayOn) {
    // The Canvas is never closed, so these layouts can't be parsed.
    for (const char* name : {"Social", "Shop"})
        driver.AddResource(std::string("layouts/scenes/") + name + ".xml", "<Object><Canvas>");
    StartGame();
    // Presses the button as soon as it can be tapped, so RunUntil() both waits for the question
    // and answers it.
    const auto asks = [&] { return driver.Tap("_yesButton") == true; };
    transition()->ChangeScene("Social");
    ASSERT_TRUE(driver.RunUntil(asks));  // and once more, in vain
    driver.Run(0.5);
    // Without this a layout kept from before could hide the repaired one that is added next.
    engine::Layout::DropCache();
    AddScene("Social");
    ASSERT_TRUE(driver.RunUntil(asks));
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Social"); }));

    transition()->ChangeScene("Shop");
    // Declining another try leads back to Boot, so the player isn't left without a scene.
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Tap("_noButton") == true; }));
    EXPECT_TRUE(driver.RunUntil([&] { return IsAt("Boot"); }));
}

TEST_F(SceneChangeTest, APanelCanBeAnsweredDuringAChange) {
    StartGame();
    bool answered = false;
    transition()->ChangeScene("Quest");
    driver.Run(0.5);
    // The second panel takes the place of this one, whose action must not run.
    OverlayDialogConfirm::Open(MessageStyle::Ok, "first", [&] { FAIL(); }, {}, {});
    OverlayDialogConfirm::Open(MessageStyle::Ok, "No connection", [&] { answered = true; }, {}, {});
    driver.Step(2);
    EXPECT_TRUE(driver.Shows("No connection"));
    EXPECT_TRUE(driver.Tap("_okButton"));
    EXPECT_TRUE(answered);
    // The panel's button worked although the event system is off for all other controls.
    EXPECT_FALSE(engine::EventSystem::IsEnabled()) << "the change still keeps the other controls off";
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    EXPECT_TRUE(engine::EventSystem::IsEnabled());
}

// Whatever the player was doing, the notice comes, its button works, and nothing leads away from it.
TEST_F(SceneChangeTest, AForcedLogoutIsTheEnd) {
    StartGame();
    // A change and a dialog are both under way when the logout is called.
    transition()->ChangeScene("Quest", 5);
    dialogs()->CreateDialog(DialogType::OkYesNo);
    transition()->GotoForceLogout();
    ASSERT_TRUE(driver.RunUntil([&] { return engine::Scenes::IsLoaded("ForceLogout"); }));
    // Gives the earlier change time to come through, if it were still alive. The change requested
    // after it must have no effect either.
    driver.Run(6);
    transition()->ChangeScene("Title");
    driver.Run(2);
    EXPECT_EQ(engine::Scenes::Loaded(), (std::vector<std::string>{"GlobalScene", "ForceLogout"}));
    // The notice itself doesn't quit the game; only its button does.
    EXPECT_FALSE(engine::Engine::WantsToQuit());
    EXPECT_TRUE(driver.Tap("_okButton"));
    EXPECT_TRUE(engine::Engine::WantsToQuit());
}

}  // namespace
