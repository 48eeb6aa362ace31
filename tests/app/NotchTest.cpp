#include "engine/system/System.h"
#include "framework/scene/TransitionManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

constexpr float Notch = 60;

// A phone whose camera lies in the upper edge of its screen.
class NotchTest : public GameFixture {
protected:
    NotchTest() { engine::System::SetSafeArea({0, 0, 640, 1136 - Notch}); }
};

TEST_F(NotchTest, TheWayHomeIsInReachOnEveryScreen) {
    const struct {
        std::string_view scene, button;
    } ways[] = {
        {TransitionManager::QUEST_SCENE, "_btnHome"},
        {TransitionManager::ITEM_SCENE, "_btnHome"},
        {TransitionManager::ACHIEVEMENT_SCENE, "_btnHome"},
        {TransitionManager::MAILBOX_SCENE, "_buttonHome"},
        {TransitionManager::DAILY_MISSION_SCENE, "btnHome"},
        {TransitionManager::SOCIAL_SCENE, "_btnHome"},
        {TransitionManager::EVENT_DUNGEON_SCENE, "btnHome"},
    };
    for (const auto& way : ways) {
        ASSERT_NO_FATAL_FAILURE(Go(way.scene));
        driver.Run(1);
        constexpr float HalfAButton = 40;
        EXPECT_LE(driver.MiddleOf(way.button).y + HalfAButton, 1136 - Notch) << way.scene;
        ASSERT_NO_FATAL_FAILURE(Tap(way.button)) << way.scene;
        EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); })) << way.scene;
    }
}

}  // namespace
