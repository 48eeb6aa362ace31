/*
 * Runs two small scenes from start to end, without the fixture's SetUp. One logs in, loses its
 * connection and reconnects, which is followed through the lines it logs; the other turns the view
 * with a replaced accelerometer.
 */
#include "engine/assets/Scenes.h"
#include "engine/graphics/Text.h"
#include "game/chara/TiltParallax.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class TestScenesTest : public GameFixture {
protected:
    void SetUp() override {}
};

TEST_F(TestScenesTest, ASessionLogsInLosesItsConnectionAndComesBack) {
    engine::Scenes::Load("TestPlayer");
    // The last expected line ends the wait. After 200 rounds the checks below name the lines that
    // are missing.
    for (int tries = 0; tries < 200 && !driver.HasLogged("ReconnectingEnded, "); ++tries) {
        for (const char* button : {"_btnSkip", "_okButton"})
            if (driver.Tap(button)) break;
        driver.Run(0.25);
    }
    for (const char* line : {"Hello World", "Login Process is finished.",
                             "IsConnectedChanged, isConnected=", "ReconnectingEnded, Success"})
        EXPECT_TRUE(driver.HasLogged(line)) << line;
}

TEST_F(TestScenesTest, TheViewTurnsWithTheDeviceUpToItsLimit) {
    TiltParallax::Accelerometer() = [] { return engine::Vec3{0, -1, 0.5f}; };
    engine::Scenes::Load("TestAccel");
    driver.Step(10);
    const engine::Place& view = engine::Scenes::Find("_camera")->place;
    // The view turns gradually: about 5 after 10 steps, then exactly 15, where it stops although
    // the device stays tilted.
    EXPECT_NEAR(view.Rotation(), 5, 1);
    driver.Step(60);
    EXPECT_EQ(view.Rotation(), 15);
    EXPECT_TRUE(driver.Shows("z:0.5"));
    // The replaced function would stay in use after this test, so a device without tilt is left
    // behind.
    TiltParallax::Accelerometer() = [] { return engine::Vec3{0, -1, 0}; };
}

}  // namespace
