/*
 * Checks how a Body moves under forces, drag and bars. The scene places four bars round a body at
 * the origin; each test sets the body going, lets the driver step frames of 0.1 s and then reads
 * its velocity and world position.
 */
#include "engine/motion/Body.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

class BodyTest : public testing::Test {
public:
    Driver driver;
    Object* scene = Layout::Parse(
                        "<Object name='Scene'><Object name='Body' component='Body' radius='0.5' "
                        "bars='Top Left Right Bottom'/>"
                        "<Object name='Top' pos='0 6' size='20 2'/>"
                        "<Object name='Bottom' pos='0 -6' size='20 2'/>"
                        "<Object name='Left' pos='-6 0' size='2 20'/>"
                        "<Object name='Right' pos='6 0' size='2 20'/></Object>",
                        "Test")
                        ->Instantiate();
    Body& body = *scene->GetBelow<Body>();
    Vec2 At() const { return body.GetObject().place.WorldPosition(); }
};

TEST_F(BodyTest, ForcesWorkForOneFrameAgainstItsMass) {
    body.SetMass(2);
    body.AddForce({10, 0});
    driver.Step(1, 0.1);
    EXPECT_NEAR(body.Velocity().x, 0.5f, 1e-5f);
    EXPECT_NEAR(At().x, 0.05f, 1e-5f);
    driver.Step(1, 0.1);
    EXPECT_NEAR(At().x, 0.1f, 1e-5f);
    // Drag takes off the share drag × time: 5 × 0.1 halves 0.5 to 0.25. For 1000 that share would
    // be 100, so the velocity has to end at zero instead of turning round.
    body.SetDrag(5);
    driver.Step(1, 0.1);
    EXPECT_NEAR(body.Velocity().x, 0.25f, 1e-5f);
    body.SetDrag(1000);
    driver.Step(1, 0.1);
    EXPECT_EQ(body.Velocity(), Vec2());
}

TEST_F(BodyTest, BarsStopItUnlessTheyAreSwitchedOff) {
    // A frame at this speed covers 10 units, more than the bar is thick, so the bar must be met on
    // the way. Its near edge is at 6 - 1 = 5; less the radius, that leaves 4.5.
    body.SetVelocity({100, 3});
    driver.Step(10, 0.1);
    EXPECT_NEAR(At().x, 4.5f, 1e-4f);
    EXPECT_NEAR(At().y, 3, 1e-4f) << "it slides along";
    EXPECT_NEAR(body.Velocity().x, 0, 1e-4f);
    scene->Find("Right")->SetActive(false);
    body.SetVelocity({10, 0});
    driver.Step(10, 0.1);
    EXPECT_NEAR(At().x, 14.5f, 1e-3f);
}

}  // namespace
