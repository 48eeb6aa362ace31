/*
 * Checks the values of single fighters and what the combat manager concludes from them: the limits
 * of HP and gauge, waking up, the end of a battle, reviving and the choice of the best member. The
 * tests fill slots through the fixture, change values with AddHp, AddGauge or by hand, and read
 * back the unit, the host's record or the manager's answer.
 */
#include "game/tutorial/TutorialManager.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;

namespace {

class CombatUnitTest : public CombatTest {};

TEST_F(CombatUnitTest, HpStayInTheirRangeAndRealChangesAreReported) {
    const struct {
        float before, change, after;
        bool stands;
    } cases[] = {
        {300, -500, 0, false},  {300, -500, 1, true},     {300, -299, 1, false},
        {300, 200, 500, false}, {300, 5000, 1300, false},  // 1000, and a fifth and 100 more
    };
    for (const auto& [before, change, after, stands] : cases) {
        SCOPED_TRACE(change);
        ZibuCombatUnit& unit = Enemy(2);
        int killed = 0;
        // Adding up the slot shows who fell and that it was told once: a second call would make it
        // 4.
        unit.OnKilled = [&](int32_t slot) { killed += slot; };
        unit.BuffAttached.clear();
        Attach(unit, BuffType::MaxHp, 0.2f, 100);
        // Stand still holds the unit at 1 HP when it has no turns left but is in the list.
        if (stands) Attach(unit, BuffType::Stand).CurrTurn = 0;
        unit.CurrHp = before;
        host->changes.clear();
        // What is reported is the change that took place: at 300 HP a loss of 500 is recorded as
        // -300, or as -299 with Stand.
        unit.AddHp(change);
        EXPECT_FLOAT_EQ(unit.CurrHp, after);
        EXPECT_EQ(host->changes, (std::vector{std::tuple(false, 2, after - before)}));
        EXPECT_EQ(killed, after == 0 ? 2 : 0);
    }
}

TEST_F(CombatUnitTest, DamageWakesSleepers) {
    ZibuCombatUnit& unit = Hero(0);
    Attach(unit, BuffType::Sleep);
    // Neither zero nor a gain may wake him; a loss of a single HP does.
    unit.AddHp(0);
    unit.AddHp(10);
    EXPECT_TRUE(combat->IsSleepOrStun(unit));
    unit.AddHp(-1);
    EXPECT_FALSE(combat->IsSleepOrStun(unit));
}

TEST_F(CombatUnitTest, TheGaugeFillsFasterWithBuffs) {
    // A gain is multiplied by 1 + buff, so 5 becomes 6, while a loss stays as it is. A buff of -3
    // brings a gain down to zero but not below, and the gauge stays between 0 and 100.
    const struct {
        float before, buff, change, after;
    } cases[] = {
        {0, 0.2f, 5, 6}, {98, 0.2f, 5, 100}, {50, 0.2f, -5, 45}, {50, 0, -80, 0}, {50, -3, 5, 50},
    };
    for (const auto& [before, buff, change, after] : cases) {
        ZibuCombatUnit& unit = Hero(0);
        Attach(unit, BuffType::HealManaUp, buff);
        unit.SkillGauge = before;
        unit.AddGauge(change);
        EXPECT_FLOAT_EQ(unit.SkillGauge, after) << change << " with " << buff;
    }

    TutorialManager& tutorial = *TutorialManager::Instance();
    // As long as the tutorial runs and its step forbids skills, the gauge moves neither up nor
    // down.
    tutorial.IsFinished = false;
    TutorialPuzzleSetting step;
    step.AllowSkill = false;
    tutorial.SetSetting(step);
    ZibuCombatUnit& unit = Hero(1);
    unit.SkillGauge = 50;
    unit.AddGauge(5);
    unit.AddGauge(-5);
    EXPECT_EQ(unit.SkillGauge, 50);
}

TEST_F(CombatUnitTest, TheBattleIsWonWhenBothSidesAreDown) {
    ZibuCombatUnit &hero = Hero(1), &enemy = Enemy(4);
    EXPECT_EQ(combat->CheckGameClear(), GameClear::None);
    hero.CurrHp = 0;
    EXPECT_EQ(combat->CheckGameClear(), GameClear::Lose);
    enemy.CurrHp = 0;
    EXPECT_EQ(combat->CheckGameClear(), GameClear::Win);

    Attach(hero, BuffType::Sleep);
    hero.SkillGauge = 70;
    ZibuCombatUnit& standing = Hero(2);
    standing.CurrHp = 5;
    // Only the fallen come back, with full HP, an empty gauge and no buffs. Slot 0 was not filled
    // and must stay invalid.
    combat->ReviveAllPlayers();
    EXPECT_EQ(hero.CurrHp, 1000);
    EXPECT_EQ(hero.SkillGauge, 0);
    EXPECT_TRUE(hero.BuffAttached.empty());
    EXPECT_EQ(standing.CurrHp, 5);
    EXPECT_FALSE(combat->Players[0].IsValid);
}

TEST_F(CombatUnitTest, TheMemberWithTheMostDamageIsReturned) {
    EXPECT_EQ(combat->GetVipPlayerMstId(), 0);
    for (int32_t slot : {0, 1, 3}) Hero(slot);
    EXPECT_EQ(combat->GetVipPlayerMstId(), 103) << "the last of equal ones";
    combat->Players[1].AccumulateDamage = 5;
    EXPECT_EQ(combat->GetVipPlayerMstId(), 101);
    // The fallen do not count, whatever damage they did, so the choice returns to the last of the
    // equal ones.
    combat->Players[1].CurrHp = 0;
    EXPECT_EQ(combat->GetVipPlayerMstId(), 103);
}

}  // namespace
