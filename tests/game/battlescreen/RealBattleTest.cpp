#include <algorithm>

#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "tests/game/battlescreen/ScriptedBattle.h"

using namespace game;

namespace {

// The battle's own scene, with all its rules.
class RealBattleTest : public RewardTest {
protected:
    void SetUp() override {
        RewardTest::SetUp();
        Neighbours::Get().UpdateMasterData = []() -> engine::Routine { co_return; };
        PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
        battle.Reset();
        ZibuCache::Allocate();
        transition()->ChangeScene(TransitionManager::ZIBU_SCENE);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(TransitionManager::ZIBU_SCENE); }));
        controls = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(controls);
    }
    ZibuPanelController* controls = nullptr;
};

// From the cover to the first blows, as a player sees it.
TEST_F(RealBattleTest, AQuestOpensAndPlaysByItself) {
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    driver.KeepPicture("real-battle-1-open");
    EXPECT_TRUE(driver.Tap("_autoButton"));
    const auto isHurt = [](const ZibuCombatUnit& unit) { return unit.IsValid && unit.CurrHp < unit.MaxHp(); };
    const auto& enemies = controls->Get<ZibuCombatManager>()->Enemies;
    EXPECT_TRUE(driver.RunUntil([&] { return std::ranges::any_of(enemies, isHurt); }, 10));
    driver.Run(0.3);
    driver.KeepPicture("real-battle-2-blows");
}

TEST_F(RealBattleTest, FeverGivesTheBattleBack) {
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    controls->ForceTutorialFeverMax();
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("_feverButton"));
    driver.Run(1);
    EXPECT_FALSE(controls->IsAcceptInput());
    EXPECT_FALSE(controls->IsFeverReady());
    ASSERT_TRUE(driver.RunUntil([&] { return controls->IsAcceptInput(); }, 30));
    EXPECT_EQ(controls->Turn(), 1) << "no enemy acts meanwhile";
    // The player links again.
    EXPECT_TRUE(driver.Tap("_autoButton"));
    EXPECT_TRUE(driver.RunUntil([&] { return controls->Turn() == 2; }, 30));
}

}  // namespace
