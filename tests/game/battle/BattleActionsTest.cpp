/*
 * Tests what happens in a battle besides the player's ordinary moves: skills of both sides,
 * automatic moves and the fever gauge. Each test starts in quest 102 at the moment when the player
 * may move. It then changes the units directly, starts an action on the panel controller, and lets
 * time pass until input returns or the screen has recorded an end.
 */
#include "game/board/ZibuPuzzleRule.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// Skills, auto-play and fever, which run between the player's moves.
class BattleActionsTest : public BattleTest {
protected:
    // StartQuest fills the parameters for the battle and so comes before Open. If the first input
    // never comes, the fatal failure here keeps the test body from running.
    void SetUp() override {
        StartQuest(1, 102);
        Open();
        ASSERT_TRUE(UntilInput());
    }
};

TEST_F(BattleActionsTest, AnEnemySkillDuringThePlayersMoveCanEndTheBattle) {
    // An enemy's skill defeats the team during the player's move, when nothing else checks for the end.
    for (ZibuCombatUnit& member : combat->Players) member.CurrHp = 0.01f;
    // With this power against members with 0.01 health, a single hit is enough to kill.
    ZibuCombatUnit& enemy = combat->Enemies[0];
    enemy.Power = 1e6f;
    enemy.Hit = 1e6f;
    battle->StartEnemySkill(enemy, 50002);
    ASSERT_TRUE(UntilEnd(20));
    EXPECT_FALSE(screen->ends[0].isWin);
}

TEST_F(BattleActionsTest, AutoPlayMakesNoMoveAfterAnEnemySkillHasKilledTheTeam) {
    battle->SetAutoplay(true);
    for (ZibuCombatUnit& member : combat->Players) member.CurrHp = 0.01f;
    combat->Enemies[0].Power = combat->Enemies[0].Hit = 1e6f;
    battle->StartEnemySkill(combat->Enemies[0], 50002);
    int moves = 0;
    // Combos serve as the sign of a move, because a move on the board leads to at least a report
    // here.
    battle->OnCombo.Add([&](int32_t) { ++moves; });
    ASSERT_TRUE(UntilEnd(20));
    // The extra seconds would reveal an automatic move or a second end that comes after the first
    // end was recorded.
    Wait(3);
    EXPECT_EQ(moves, 0) << "a fallen team makes no move";
    EXPECT_EQ(screen->ends.size(), 1u);
}

// During auto-play the player's input stays off after an enemy's skill, since the automatic move comes next.
TEST_F(BattleActionsTest, AnEnemySkillKeepsInputOffDuringAutoPlay) {
    constexpr int32_t ChangesTheBoard = 11401;
    battle->SetAutoplay(true);
    battle->StartEnemySkill(combat->Enemies[0], ChangesTheBoard);
    Wait(0.2);
    EXPECT_FALSE(battle->IsAcceptInput());
}

// Three launches are tried, but just the second finds a full gauge on a battle that accepts input.
// The star counter must therefore show exactly one use: the condition is met for 1 and not for 2.
TEST_F(BattleActionsTest, ASkillNeedsAFullGaugeAndTakesNoTurn) {
    ZibuCombatUnit& member = combat->Players[0];
    battle->LaunchPlayerSkill(0);
    EXPECT_TRUE(battle->IsAcceptInput()) << "the gauge is empty";
    member.SkillGauge = ZibuCombatUnit::FullGauge;
    battle->LaunchPlayerSkill(0);
    EXPECT_FALSE(battle->IsAcceptInput());
    battle->LaunchPlayerSkill(1);
    ASSERT_TRUE(UntilInput());
    EXPECT_EQ(member.SkillGauge, 0);
    EXPECT_EQ(combat->Turn, 1) << "it takes no turn";
    EXPECT_TRUE(battle->Stars().IsClear(QuestStar::USE_SKILL, 1));
    EXPECT_FALSE(battle->Stars().IsClear(QuestStar::USE_SKILL, 2));
}

TEST_F(BattleActionsTest, KillingABossByASkillCountsForTheStarMission) {
    constexpr int32_t HitsAll = 50002;
    // std::min weakens the living enemies without giving health to slots that have none.
    for (ZibuCombatUnit& enemy : combat->Enemies) enemy.CurrHp = std::min(enemy.CurrHp, 0.01f);
    // The star counts bosses killed by a skill, and the wave needn't have one by itself.
    combat->Enemies[0].IsBoss = true;
    ZibuCombatUnit& member = combat->Players[0];
    member.SkillId = HitsAll;
    member.SkillGauge = ZibuCombatUnit::FullGauge;
    battle->LaunchPlayerSkill(0);
    ASSERT_TRUE(UntilInput());
    EXPECT_EQ(battle->Wave(), 1);
    EXPECT_TRUE(battle->Stars().IsClear(QuestStar::BOSS_DEAD_BY_SKILL, 1));
}

TEST_F(BattleActionsTest, TheFeverGaugeFillsWithErasedPieces) {
    EXPECT_FALSE(battle->IsFeverReady());
    int erased = 0;
    // The test counts the erased pieces itself, so it knows when enough have gone for a full
    // gauge, whatever the random board gives.
    battle->OnErased.Add([&](const ErasedPieceInfo& info) { erased += info.TotalErasedPieces; });
    for (ZibuCombatManager::Units* side : {&combat->Players, &combat->Enemies})
        for (ZibuCombatUnit& unit : *side) unit.CurrHp = unit.BaseHp = 1e6f;  // nobody falls before that
    battle->SetAutoplay(true);
    ASSERT_TRUE(online.Until([&] { return erased >= 60; }, 200));
    battle->SetAutoplay(false);
    // Switching auto-play off may leave a move still running, so the test waits until input is
    // back as well.
    ASSERT_TRUE(online.Until([&] { return battle->IsAcceptInput() && !battle->IsAutoPlay(); }));
    EXPECT_TRUE(battle->IsFeverReady());
}

}  // namespace
