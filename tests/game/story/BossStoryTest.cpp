/*
 * Fights a quest by auto-play until the boss has spoken both of its stories, and checks that the
 * battle stands still meanwhile. SetUp enters the battle and waits until it accepts input;
 * FightsUntil then carries it from one story to the next. The player's last story tells when one
 * has been recorded, and the turn and the end of the quest tell whether the battle went on too
 * early.
 */
#include <algorithm>

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Scenes.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The stories in the middle of a battle: the boss speaks when it comes, and when it falls.
class BossStoryTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        PuzzleParameter& parameter = ParameterManager::Instance()->EnterPuzzleParameter;
        // Cleared first, so nothing of an earlier quest remains. The parameters and the cache have
        // to be ready before the scene is entered.
        parameter.Reset();
        parameter.AreaId = 1;
        parameter.QuestId = 105;
        ZibuCache::Allocate();
        Go(TransitionManager::ZIBU_SCENE);
        battle = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(battle);
        ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    }
    static int32_t LastStory() { return PlayerManager::Player()->QuestAttr->QuestData.MainSceniorId; }
    // Lets auto-play fight until `holds` is true. One hit is enough for every enemy.
    bool FightsUntil(const std::function<bool()>& holds) {
        // A reference, since the enemies change during the fight and newcomers must be weakened
        // too.
        auto& enemies = battle->Get<ZibuCombatManager>()->Enemies;
        return driver.RunUntil(
            [&] {
                // Lowers health and doesn't raise it: 250 becomes 1, while an enemy at 0 stays at
                // 0 and isn't brought back.
                for (ZibuCombatUnit& enemy : enemies) enemy.CurrHp = std::min(enemy.CurrHp, 1.0f);
                return holds();
            },
            240);
    }

    ZibuPanelController* battle = nullptr;
};

TEST_F(BossStoryTest, TheBattleWaitsForItsStories) {
    ASSERT_TRUE(driver.Tap("_autoButton"));
    ASSERT_TRUE(FightsUntil([&] { return driver.Shows("MY… HAMMER"); }));
    driver.Run(0.5);
    driver.KeepPicture("boss-story-in");
    // Taken while the story is on the screen. It must be the same once the story is recorded,
    // although auto-play is still on.
    const int32_t turn = battle->Turn();
    ASSERT_TRUE(driver.RunUntil([] { return LastStory() == 105002; }));
    EXPECT_EQ(battle->Turn(), turn);
    ASSERT_TRUE(FightsUntil([&] { return driver.Shows("Good morning"); }));
    driver.Run(2);
    driver.KeepPicture("boss-story-out");
    // The boss has fallen, but the quest may not end before the closing story does.
    EXPECT_FALSE(battle->IsQuestOver());
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsQuestOver(); }, 60));
    EXPECT_EQ(LastStory(), 105003);
}

}  // namespace
