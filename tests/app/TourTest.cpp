/*
 * Steps the game on from the scene Starter for as long as the tour has something to do, then
 * checks its own verdict and a picture it has left.
 */
#include "app/Tour.h"

#include "engine/assets/Scenes.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// What `./play` shows where there is no display.
class TourTest : public GameFixture {
protected:
    // Empty, so that the fixture's own setup is left out: the test loads its first scene itself.
    void SetUp() override {}
};

TEST_F(TourTest, LeadsFromTheStartToABattle) {
    const std::filesystem::path pictures = driver.DataFolder() / "pictures";
    Tour tour(pictures);
    engine::Scenes::Load("Starter");
    while (tour.GoesOn()) driver.Step();
    EXPECT_TRUE(tour.HasSeenAll()) << testing::PrintToString(driver.Texts());
    EXPECT_TRUE(std::filesystem::exists(pictures / "9-Battle.png"));
}

}  // namespace
