/*
 * Pinches a small map made from a layout text, and checks the cell size and the wrapper's scale
 * during the gesture and after it.
 */
#include "engine/assets/Layout.h"
#include "engine/objects/Classes.h"
#include "game/quest/MapScalingController.h"
#include "tests/support/Driver.h"

using engine::Vec2;

namespace {

TEST(MapScalingTest, FollowsTwoFingersAndSettlesWhereItMayStay) {
    Driver driver;
    engine::Classes::Add<game::MapScalingController>("MapScalingController");
    engine::Object& map = *engine::Layout::Parse(R"(
        <Object component="MapScalingController" _rangeScale="0.5 3" _rangeLimitedScale="1 1.5" _scalingRate="1">
          <Object name="_wrapper"/>
          <GridGroup name="_content" cell="100 80"/>
        </Object>)",
                                                 "map")
                               ->Instantiate();
    const auto cell = [&] { return map.GetBelow<engine::GridGroup>()->Cell(); };
    driver.Press({100, 400}, 0);
    driver.Press({200, 400}, 1);
    // The fingers go from 100 to 200 apart, so the scale is 2 and the cell grows from 100 x 80 to
    // 200 x 160.
    driver.Move({300, 400}, 1);
    EXPECT_EQ(cell(), Vec2(200, 160));
    EXPECT_EQ(map.Find("_wrapper")->place.Scale(), Vec2(2, 2));
    // 500 apart would be a scale of 5, but _rangeScale ends at 3.
    driver.Move({600, 400}, 1);
    EXPECT_EQ(cell(), Vec2(300, 240)) << "no larger than that";
    driver.Release(1);
    // With a finger gone, the scale settles to 1.5, the upper end of _rangeLimitedScale.
    driver.Run(1);
    EXPECT_EQ(cell(), Vec2(150, 120));
}

}  // namespace
