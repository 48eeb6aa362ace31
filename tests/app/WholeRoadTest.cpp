/*
 * Walks from the town over the map into a battle, wins it and walks home, with nothing but taps on
 * buttons. SetUp puts the player at quest 102. Press and Reaches both wait through Waits, which
 * clears stories out of the way meanwhile, so a story may come up between two steps without being
 * named in the test.
 */
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/scene/TransitionManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The road that players take every day, by their buttons alone. They skip the stories. The first quest, which
// is a lesson, lies behind them.
class WholeRoad : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Change([](Msg::PlayerData& player) {
            player.mutable_quest()->set_current_quest_id(102);
            player.mutable_quest()->set_quest_id_ex(101);
        });
    }
    bool Waits(const std::function<bool()>& until, double seconds) {
        return driver.RunUntil(
            [&] {
                // Asks for the confirming button first: once a skip has been asked for, that one
                // has to be tapped. Only where it can't be tapped is the skip button tried.
                if (IsAt(TransitionManager::STORY_SCENE) && !driver.Tap("_yesButton")) driver.Tap("_btnSkip");
                return until();
            },
            seconds);
    }
    // Tries the tap again and again until it succeeds, and hands back the last failure if time
    // runs out. The second after it lets the tap take effect before the next step.
    testing::AssertionResult Press(std::string_view control, double seconds = 30) {
        testing::AssertionResult result = testing::AssertionFailure();
        Waits([&] { return static_cast<bool>(result = driver.Tap(control)); }, seconds);
        driver.Run(1);
        return result;
    }
    bool Reaches(std::string_view scene) {
        return Waits([&] { return IsAt(scene); }, 60);
    }
};

TEST_F(WholeRoad, LeadsFromTheTownThroughAWonBattleAndBack) {
    ASSERT_TRUE(Press("_btnMap"));
    ASSERT_TRUE(Press("_area/1/AreaNode/Body/_areaBtn"));
    ASSERT_TRUE(Press("_quest/Quest2/_questBtn"));
    ASSERT_TRUE(Press("_btnNext"));
    ASSERT_TRUE(Press("_btnFight"));
    ASSERT_TRUE(Reaches(TransitionManager::ZIBU_SCENE));
    ASSERT_TRUE(Press("_autoButton"));
    // The battle plays by itself from here, hence the long wait of 300 seconds instead of 30.
    ASSERT_TRUE(Press("_buttonNext", 300)) << "the gains of a won battle";
    EXPECT_EQ(PlayerManager::Player()->QuestAttr->CurrentQuestId(), 103);

    ASSERT_TRUE(Reaches(TransitionManager::QUEST_SCENE));
    driver.Run(2);
    driver.KeepPicture("road-map");
    ASSERT_TRUE(Press("_btnHome")) << "from the area to the world";
    ASSERT_TRUE(Press("_btnHome"));
    EXPECT_TRUE(Reaches(TransitionManager::BUILDING_SCENE));
}

}  // namespace
