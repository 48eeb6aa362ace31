/*
 * Checks two things that live across scenes: the effects that touches leave on the screen, and the
 * handles of web pages. Effects are counted as children of their controller, and pages by the
 * answers that a local web server gives.
 */
#include "game/boot/ScreenEffects.h"

#include <map>

#include "framework/dialog/WebPaneController.h"
#include "tests/framework/GlobalScene.h"
#include "tests/support/WebServer.h"

using namespace game;

namespace {

using ScreenEffectsTest = GlobalScene;

TEST_F(ScreenEffectsTest, EachTouchPlaysAnEffectAndEffectsAreReused) {
    StartGame();
    auto& taps = engine::Scenes::Find<TapEffectController>()->GetObject();
    driver.Tap(engine::Vec2{300, 500});
    EXPECT_EQ(taps.ChildCount(), 0) << "the start has nothing to touch";

    transition()->ChangeScene("Quest");
    ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Quest"); }));
    driver.Press({300, 500});
    driver.Move({320, 520});
    driver.Release();
    // The drag before this is one touch and this tap another, hence two effects. Once both have
    // ended they stay as inactive children, and the third tap takes one of them instead of adding
    // a child.
    driver.Tap(engine::Vec2{100, 200});
    driver.Step(8);
    EXPECT_EQ(taps.ChildCount(), 2);
    driver.KeepPicture("Taps");
    driver.Run(2);
    for (int i = 0; i < taps.ChildCount(); ++i) EXPECT_FALSE(taps.Child(i).IsActive());
    driver.Tap(engine::Vec2{100, 200});
    EXPECT_EQ(taps.ChildCount(), 2);
}

TEST_F(ScreenEffectsTest, HandlesOfWebPagesAreNeverReused) {
    auto* pages = WebPaneController::Instance();
    const WebServer server;
    std::map<std::string, int> loaded;
    const auto open = [&](const std::string& name) {
        // The name is captured by value because the answer comes after open has returned.
        return pages->Create(server.Address() + "/" + name, {},
                             [&loaded, name](int status, const std::string&) { loaded[name] = status; });
    };
    EXPECT_EQ(open("a"), 0u);
    EXPECT_EQ(open("b"), 1u);
    EXPECT_TRUE(driver.RunUntil([&] { return loaded.size() == 2; }));
    EXPECT_EQ(loaded["a"], 404);

    pages->Close(1);
    driver.Step();
    loaded.clear();
    // Only page 0 is still open: 1 has been closed and 99 was never given out, and both must be
    // ignored. The next page gets 2, so an old handle can't reach a new page.
    for (const uint32_t handle : {0u, 1u, 99u}) pages->Restart(handle);
    EXPECT_TRUE(driver.RunUntil([&] { return loaded.contains("a"); }));
    driver.Run(0.1);
    EXPECT_EQ(loaded.size(), 1u);
    EXPECT_EQ(open("c"), 2u);
}

}  // namespace
