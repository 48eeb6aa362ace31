/*
 * Plays the town as fingers do: the driver presses, moves and releases at points of the screen,
 * and the tests look at menus, places and the camera. Building goes through Builds, which waits
 * until the place is finished, so that what follows can rely on it. In most camera tests a
 * position is taken after a movement has settled and compared with a later one. The last two tests
 * need no player and check how durations are written and how walkers avoid each other.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/controls/EventSystem.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/InputManager.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/town/Walker.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// A player in his town, with the server that goes with it.
class Town : public GameFixture {
protected:
    static BuildingManager& town() { return *BuildingManager::Instance(); }
    static BuildingGrid& place(int32_t id) { return *town().GetBuildingGrid(id); }
    static const BaseAttrComponent& player() { return *PlayerManager::Player()->BaseAttr; }

    // Waits for the level as well as the type, because a place has its type from the start of the
    // work and level 1 at its end. On failure it tells how far the place has come.
    testing::AssertionResult Builds(int32_t id, Msg::BuildingType type) {
        town().ConstructGrid(id, type);
        const bool isBuilt =
            driver.RunUntil([&] { return place(id).Type() == type && place(id).Level() == 1; }, 60);
        return isBuilt ? testing::AssertionSuccess()
                       : testing::AssertionFailure() << "level " << place(id).Level() << ", " << id;
    }
};

TEST_F(Town, ATapOnABuildingOpensItsMenuAndOneOnTheGroundClosesIt) {
    ASSERT_TRUE(driver.Tap("StrongholdSprite_base"));
    ASSERT_TRUE(Sees("Upgrade"));
    EXPECT_FALSE(driver.Shows("Collect"));
    driver.Run(0.3);
    driver.KeepPicture("TownMenuOfThePort");
    // A point at the left edge with bare ground, used wherever a test has to tap beside all
    // buildings.
    driver.Tap({20, 500});
    driver.Run(0.2);
    EXPECT_FALSE(driver.Shows("Upgrade"));
}

// The tutorial locks the input while it moves the camera, so that a tap can't move it elsewhere.
TEST_F(Town, TapsAreIgnoredWhileTheInputIsLocked) {
    // The finger goes down before the lock and up after it, so the tap would be completed while
    // the input is locked.
    driver.Press(driver.MiddleOf("StrongholdSprite_base"));
    // Holds until the end of the test. Focus below has to open the menu although the lock is still
    // there.
    const InputLock lock(InputLock::What::Native);
    driver.Release();
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shows("Upgrade"));
    town().Focus(Msg::SkyPort);
    EXPECT_TRUE(Sees("Upgrade"));
}

TEST_F(Town, FocusOnAMissingBuildingOffersToBuildIt) {
    town().Focus(Msg::Silo);
    EXPECT_TRUE(Sees("What shall we build here?"));
    driver.Run(0.5);
    // The dialog has to be gone before the next Focus, whose message is looked for on the same
    // screen.
    ASSERT_TRUE(driver.Tap("_closeButton"));
    driver.Run(1);
    town().Focus(Msg::Academy);
    EXPECT_TRUE(Sees("The sky port must reach level 5 first."));
}

TEST_F(Town, ANewBuildingProducesResourcesToCollect) {
    const int32_t iron = player().Resource.Iron;
    ASSERT_TRUE(Builds(2, Msg::RiceField));
    EXPECT_LT(player().Resource.Iron + player().Resource.Rice, iron + 500);
    EXPECT_FALSE(town().IsWorking());

    const int32_t rice = player().Resource.Rice;
    // 7200 steps of one second are two hours, so about 200 rice wait in the field.
    driver.Step(7200, 1);  // an hour brings 100, and a balloon
    ASSERT_TRUE(driver.Tap("BuildingBalloon/_button"));
    driver.Run(0.4);
    driver.KeepPicture("TownCollecting");
    // The limit of 150 lies below the 200 that are due and above what a single hour brings.
    EXPECT_TRUE(driver.RunUntil([&] { return player().Resource.Rice > rice + 150; }, 10))
        << player().Resource.Rice;
    // In 130 seconds the field grows by less than 4 rice, which is too little for a new balloon.
    driver.Run(130);
    EXPECT_FALSE(driver.Tap("BuildingBalloon/_button"));
}

TEST_F(Town, ALongPressMovesABuildingToWhereThePlayerTaps) {
    ASSERT_TRUE(Builds(2, Msg::RiceField));
    driver.Press(driver.MiddleOf("RiceField001"));
    // A press must last about this long to pick the building up. A short one opens its menu
    // instead.
    driver.Run(2.1);
    driver.Release();
    ASSERT_TRUE(town().IsRelocate);
    driver.KeepPicture("TownMoving");
    // The path names the waste ground of place 3, since other empty places have an object of the
    // same name.
    driver.Tap(driver.MiddleOf("BuildingGrid03/BuildingContent/WastelandSprite"));
    EXPECT_TRUE(driver.RunUntil([] { return place(3).Type() == Msg::RiceField; }));
    EXPECT_EQ(place(2).Type(), Msg::UnknownBuildingType);
    EXPECT_FALSE(town().IsRelocate);
    // The place that was left can be built on, and begins with the first level again.
    ASSERT_TRUE(Builds(2, Msg::Mine));
}

TEST_F(Town, TheViewSpringsBackFromBeyondTheEdge) {
    const BuildingCamera& camera = *BuildingCamera::Instance();
    const auto start = camera.Position();
    driver.Drag({320, 300}, {320, 500}, 0.5);
    driver.Run(1);
    // The ground goes with the finger, so a finger that moves up takes the camera down.
    EXPECT_LT(camera.Position().y, start.y - 0.5f);
    // Far more than the way that is left to the edge. After the pause that follows, the camera
    // rests exactly on the edge.
    for (int i = 0; i < 6; ++i) driver.Drag({320, 300}, {320, 900}, 0.3);
    driver.Run(1);
    const float edge = camera.Position().y;
    driver.Press({320, 300});
    // The finger stays down at the end, which holds the view beyond the edge. It springs back
    // after the release and not before.
    for (int y = 300; y < 900; y += 20) driver.Move({320, static_cast<float>(y)});
    EXPECT_LT(camera.Position().y, edge - 0.1f);
    driver.Run(0.5);  // the finger rests
    EXPECT_LT(camera.Position().y, edge - 0.1f);
    driver.Release();
    driver.Run(0.5);
    EXPECT_NEAR(camera.Position().y, edge, 0.01f);

    driver.Press({320, 300});
    for (int y = 300; y < 900; y += 20) driver.Move({320, static_cast<float>(y)});
    driver.Release();
    // A release was given 0.5 seconds to spring back above, so after 0.1 the camera is still on
    // its way.
    driver.Run(0.1);
    // The tutorial moves the camera while it is springing back. Afterwards fingers can drag the view again.
    BuildingCamera::Instance()->Fixed(0, 0, 4, 0.3f, {}, {}, 0, Msg::UnknownBuildingType);
    driver.Run(1);
    driver.Drag({320, 500}, {320, 300}, 0.5);
    driver.Run(1);
    // Fixed has put the camera at height 0. If the spring went on or the drag were ignored, it
    // wouldn't get this far up.
    EXPECT_GT(camera.Position().y, 0.3f);
}

TEST_F(Town, TheViewFollowsASlowFingerAndRestsWithIt) {
    const BuildingCamera& camera = *BuildingCamera::Instance();
    const auto underFinger = [](float y) { return engine::Camera::Main()->ScreenToWorld({320, y}).y; };
    driver.Press({320, 300});
    // The point of the ground that was touched. It has to stay under the finger, also after the
    // first pixels, which don't count as a drag yet.
    const float ground = underFinger(300);
    for (float y = 301; y <= 400; ++y) {
        // One pixel in two frames is slow enough that a lost start of the drag would show as a
        // lasting distance.
        driver.Move({320, y});
        driver.Step(2);
    }
    EXPECT_NEAR(underFinger(400), ground, 0.02f);

    for (float y = 380; y >= 300; y -= 20) driver.Move({320, y});
    // The finger moved fast before, but stands still in these frames. That must take away the
    // speed with which a release would let the view glide.
    driver.Step(2);
    const auto rested = camera.Position();
    driver.Release();
    driver.Run(0.5);
    EXPECT_EQ(camera.Position(), rested) << "nothing glides on";
}

// Fingers move a little during a press. That must not count as a drag, in any size of the window.
TEST_F(Town, APressMaySlipALittle) {
    ASSERT_TRUE(Builds(2, Msg::RiceField));
    for (const engine::Vec2 window : {engine::Vec2{640, 1136}, {1536, 2048}, {1920, 1080}}) {
        // Names the window in a failure, as the same checks run for three of them.
        SCOPED_TRACE(window.x);
        engine::System::SetResolution(static_cast<int>(window.x), static_cast<int>(window.y), false);
        driver.Run(0.5);
        const auto before = BuildingCamera::Instance()->Position();
        // The slip is 8 units of the canvas, turned into pixels for this window. A fixed number of
        // pixels would be a different distance on each screen.
        const float slip = 8 * engine::Canvas::PixelsPerUnit(window);
        // One helper for both kinds of press: with 2.1 seconds it becomes a long one, with 0 a
        // tap.
        const auto press = [&](const char* object, double seconds) {
            const auto middle = driver.MiddleOf(object);
            driver.Press(middle);
            for (int i = 1; i <= 8; ++i) driver.Move(middle + engine::Vec2{slip * i / 8, 0});
            // Compared exactly, since even a small movement would mean that the slip was taken for
            // a drag.
            EXPECT_EQ(BuildingCamera::Instance()->Position(), before);
            driver.Run(seconds);
            driver.Release();
        };
        press("RiceField001", 2.1);
        EXPECT_TRUE(town().IsRelocate);
        // Otherwise the next tap would choose the building's new place instead of opening its
        // menu.
        town().CancelRelocateMode();
        driver.Run(0.5);
        press("RiceField001", 0);
        EXPECT_TRUE(Sees("Upgrade"));
        driver.Tap({20, window.y / 2});
        driver.Run(0.5);
        // The menu has moved the camera. It goes back to where it was, so that the next window
        // starts with the building in view.
        BuildingCamera::Instance()->Fixed(before.x, before.y, 5, 0.1f, {}, {}, 0, Msg::UnknownBuildingType);
        driver.Run(0.5);
    }
}

// The view doesn't move while the finger is over a control, and moves on as soon as the finger has left it.
TEST_F(Town, ADragGoesOnAfterPassingOverABalloon) {
    using engine::EventSystem;
    ASSERT_TRUE(Builds(2, Msg::RiceField));
    driver.Step(7200, 1);
    auto finger = driver.MiddleOf("BuildingBalloon/_button");
    while (!EventSystem::Under(finger).empty()) finger.y += 1;
    // The press begins just above the balloon, on the ground, and so starts a drag. The next two
    // loops move the finger down onto the balloon and out at its other side, pixel by pixel.
    driver.Press(finger);
    while (!EventSystem::IsOverControl(0)) driver.Move(finger -= {0, 1});
    while (EventSystem::IsOverControl(0)) driver.Move(finger -= {0, 1});
    driver.Move(finger -= {0, 1});
    // Taken after the balloon has been left, because the way across it doesn't move the view and
    // mustn't count.
    const auto ground = engine::Camera::Main()->ScreenToWorld(finger);
    for (int i = 0; i < 5; ++i) driver.Move(finger -= {0, 1});
    EXPECT_NEAR(engine::Camera::Main()->ScreenToWorld(finger).y, ground.y, 0.02f);
    driver.Release();
    driver.Run(1);
    EXPECT_TRUE(driver.Tap("BuildingBalloon/_button")) << "it wasn't tapped";
}

TEST_F(Town, TheViewStaysWhenTheFirstFingerOfAZoomLeaves) {
    const BuildingCamera& camera = *BuildingCamera::Instance();
    driver.Press({220, 300}, 0);
    driver.Press({420, 500}, 1);
    // The second finger ends at 460, and both are still down, so this is a zoom.
    for (float way = 0; way < 50; way += 10) driver.Move({420 + way, 500}, 1);
    driver.Release(0);
    const auto before = camera.Position();
    // The remaining finger goes from 460 to 474. The view may follow these few pixels, but mustn't
    // jump by the distance between the two fingers.
    for (float way = 50; way < 55; ++way) driver.Move({420 + way, 500}, 1);
    EXPECT_NEAR(camera.Position().x, before.x, 0.1f);
    EXPECT_LT(camera.Position().x, before.x) << "the other finger goes on dragging";
    EXPECT_NEAR(camera.Position().y, before.y, 0.01f);
}

TEST_F(Town, TheViewStopsWhileTheFingerIsOverTheMenu) {
    const auto height = [] { return BuildingCamera::Instance()->Position().y; };
    engine::Vec2 finger{400, 220};
    driver.Press(finger);
    while (!engine::EventSystem::IsOverControl(0)) driver.Move(finger -= {0, 10});
    // Moves the finger to and fro by a pixel and ends where it began. The drag gets 60 moves
    // without a reason to change the height.
    const auto goOn = [&] {
        for (int i = 0; i < 60; ++i) driver.Move(finger += {i % 2 ? 1.f : -1.f, 0});
    };
    // The first round lets the view come to rest, the second shows that it stays there.
    goOn();
    const float rested = height();
    goOn();
    EXPECT_NEAR(height(), rested, 0.01f);
}

// Gives the list in the test below its type: naming it for the first entry is enough for the
// others.
struct Duration {
    int32_t seconds;
    const char* text;
};

TEST(BuildingUtilityTest, WritesTheTwoLargestUnits) {
    // 90061 seconds are a day, an hour, a minute and a second, of which the last two are dropped.
    // The second unit is written even when it is 0, and a negative time keeps its sign.
    for (const auto& [seconds, text] :
         {Duration{90061, "1d1h"}, {86400, "1d0h"}, {3725, "1h2m"}, {60, "1m0s"}, {59, "59s"}, {-5, "-5s"}})
        EXPECT_EQ(BuildingUtility::SecondToString(seconds), text);
}

TEST(WalkerTest, WalkersWhoMeetKeepToDifferentSides) {
    using Route = Walker::WalkingRoute;
    // Each meeting has its own driver and streets, so that no walker of an earlier one takes part.
    const auto meet = [](std::initializer_list<Route> others) {
        Driver driver;
        auto& streets = engine::Object::Make("Streets").Add<WalkerController>();
        const auto walk = [&](int32_t from, int32_t to, Route side) {
            auto& walker = engine::Object::Make("Walker").Add<Walker>();
            walker.CurrentId = from;
            walker.NextId = to;
            walker.Route = side;
            return &walker;
        };
        // The others come the opposite way, from 2 to 1, and are added in the order of the list.
        for (const Route side : others) streets.Add(*walk(2, 1, side));
        Walker* walker = walk(1, 2, Route::Top);
        // Changes the walker's route in place. The walker himself isn't among those in the
        // streets, so he can't be in his own way.
        streets.SetRoute(*walker);
        return walker->Route;
    };
    EXPECT_EQ(meet({}), Route::Top);
    EXPECT_EQ(meet({Route::Top}), Route::Bottom);
    // Each of the others is compared only once, in their order in the list.
    EXPECT_EQ(meet({Route::Top, Route::Bottom, Route::Middle}), Route::None);
    // Middle and Bottom are passed while the walker is still at the top. The last one sends him to
    // the bottom, and the one who walks there isn't looked at again.
    EXPECT_EQ(meet({Route::Middle, Route::Bottom, Route::Top}), Route::Bottom);
}

}  // namespace
