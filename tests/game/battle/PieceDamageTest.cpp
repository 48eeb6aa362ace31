/*
 * Checks what happens when erased pieces strike enemies: the damage, and what it does to HP,
 * gauges, linked enemies, counter attacks, fever and titans. A piece's attack joins the heroes of
 * its element, and its strength is the sum of power × (level + 10), divided by the defence + 20
 * and then multiplied by element, combo and the rest. The results are lists in PieceAttackInfo,
 * with one entry for each target. The array of attackers is passed from hit to hit and remembers
 * who has taken part.
 */
#include <gmock/gmock.h>

#include "game/battle/BattleFormulas.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class PieceDamageTest : public CombatTest {
protected:
    // One piece of that element hits the enemy.
    PieceAttackInfo& Hit(int32_t enemy, ZibuAttribute attr = Fire, int32_t combo = 1, float multiply = 1,
                         int32_t column = 0) {
        // The next call overwrites the returned result. `attacker` isn't reset, so the marks of
        // earlier hits stay until a test clears them.
        info.Reset();
        info.TargetIds[0] = {enemy};
        combat->CalculatePieceDamage(info, 0, multiply, attr, combo, attacker, column, false);
        return info;
    }
    PieceAttackInfo info;
    ZibuCombatManager::Attackers attacker{};
};

// A hero of level 10 with 1000 against defence 100: 1000 × 20 / 120, and half more against wood.
TEST_F(PieceDamageTest, ValuesBuffsAndElementsChangeTheDamage) {
    // Worked out for some cases: attack up gives (1000 × 1.5 + 100) × 20 / 120 × 1.5 = 400, and
    // defence up gives 1000 × 20 / (280 + 20) × 1.5 = 100. Defence stops at 0, which leaves 1000 ×
    // 20 / 20 × 1.5 = 1500, and attack stops at 0 as well. Critical and Hit are chances, so 3 is
    // certain and -1 impossible.
    const struct {
        const char* name;
        std::function<void(ZibuCombatUnit& hero, ZibuCombatUnit& enemy)> change;
        float damage;
        int32_t combo = 1;
        float multiply = 1;
    } cases[] = {
        {"a good element", [](auto&, auto&) {}, 250},
        {"a bad one", [](auto&, auto& enemy) { enemy.Attribute = Water; }, 1000 * 20 / 120.f * 0.5f},
        {"its own", [](auto&, auto& enemy) { enemy.Attribute = Fire; }, 1000 * 20 / 120.f},
        {"the third erase of a turn", [](auto&, auto&) {}, 300, 3},
        {"two targets", [](auto&, auto&) {}, 125, 1, 0.5f},
        {"a critical hit", [](auto& hero, auto&) { hero.Critical = 3; }, 500},
        {"a miss", [](auto& hero, auto&) { hero.Hit = -1; }, 0},
        {"attack up", [](auto& hero, auto&) { Attach(hero, BuffType::Attack, 0.5f, 100); }, 400},
        {"attack with fire up", [](auto& hero, auto&) { Attach(hero, BuffType::FireAtkUp, 1); }, 500},
        {"attack with water up", [](auto& hero, auto&) { Attach(hero, BuffType::WaterAtkUp, 1); }, 250},
        {"attack far down", [](auto& hero, auto&) { Attach(hero, BuffType::Attack, -3); }, 0},
        {"defence up", [](auto&, auto& enemy) { Attach(enemy, BuffType::Defend, 1.8f); }, 100},
        {"defence far down", [](auto&, auto& enemy) { Attach(enemy, BuffType::Defend, -5); }, 1500},
        {"defence against fire", [](auto&, auto& enemy) { Attach(enemy, BuffType::FireDefUp, 1.8f); }, 100},
        {"fire does no harm", [](auto&, auto& enemy) { Attach(enemy, BuffType::FireAvoid); }, 0},
        {"water does no harm", [](auto&, auto& enemy) { Attach(enemy, BuffType::WaterAvoid); }, 250},
        {"a fallen hero", [](auto& hero, auto&) { hero.CurrHp = 0; }, 250},
        {"a lone sleeper", [](auto& hero, auto&) { Attach(hero, BuffType::Sleep); }, 0},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        ZibuCombatUnit &hero = Hero(0), &enemy = Enemy(0);
        // Buffs of the case before must not count in this one.
        hero.BuffAttached.clear();
        enemy.BuffAttached.clear();
        test.change(hero, enemy);
        Hit(0, Fire, test.combo, test.multiply);
        ASSERT_EQ(info.Damage[0].size(), 1u);
        // The damage isn't cut to what the enemy had left: 1500 is reported for 1000 HP, and only
        // CurrHp stops at 0.
        EXPECT_FLOAT_EQ(info.Damage[0][0], test.damage);
        EXPECT_FLOAT_EQ(enemy.CurrHp, std::max(1000 - test.damage, 0.f));
        EXPECT_FLOAT_EQ(info.Remain[0][0], enemy.CurrHp / 1000);
        EXPECT_EQ(info.Killed[0][0], test.damage >= 1000);
        EXPECT_EQ(info.LastHit[0], test.damage >= 1000);
    }
}

TEST_F(PieceDamageTest, HeroesOfOneElementStrikeTogether) {
    Hero(0).Hit = 0;  // weak, and he never hits
    combat->Players[0].Power = 10;
    Hero(1).Level = 30;
    combat->Players[1].Hit = 2;
    Hero(2, Water);
    Enemy(0);
    // 1.5 × (200 + 40000) / 120 = 502.5, so even the hero who never hits adds his share.
    Hit(0);
    // Each hero attacks with his own level.
    EXPECT_FLOAT_EQ(info.Damage[0][0], 1.5f * (10 * 20 + 1000 * 40) / 120);
    EXPECT_THAT(attacker, ElementsAre(true, true, false, false, false));
    EXPECT_EQ(combat->Players[0].SkillGauge, 1);
    EXPECT_EQ(combat->Players[2].SkillGauge, 0);
    // This counts his bare power once for each target. The second hit below is halved by its
    // multiplier, yet the sum grows from 1000 to 2000.
    EXPECT_EQ(combat->Players[1].AccumulateDamage, 1000);

    // Two targets of one piece fill their gauges once.
    Enemy(1);
    info.TargetIds[1] = {1};
    // The same `attacker` is passed again, in which both heroes are already marked, and so their
    // gauges don't grow a second time.
    combat->CalculatePieceDamage(info, 1, 0.5f, Fire, 1, attacker, 0, false);
    EXPECT_EQ(combat->Players[1].SkillGauge, 1);
    EXPECT_EQ(combat->Players[1].AccumulateDamage, 2000);
}

TEST_F(PieceDamageTest, AnAttackMissesWhenAllAttackersSleep) {
    for (int32_t slot : {0, 1}) Attach(Hero(slot), BuffType::Stun).CurrTurn = 2;
    ZibuCombatUnit& enemy = Enemy(0);
    // Repeated, because a single try could miss by chance even if sleepers were able to hit.
    for (int i = 0; i < 20; ++i) {
        Hit(0);
        EXPECT_TRUE(info.IsMiss[0]);
        EXPECT_EQ(info.Damage[0][0], 0);
    }
    EXPECT_EQ(enemy.CurrHp, 1000);
    EXPECT_EQ(enemy.SkillGauge, 20) << "a miss angers it, too";
    EXPECT_TRUE(attacker[0]);
}

TEST_F(PieceDamageTest, AttacksNeedATargetAndAHeroOfTheirElement) {
    Hero(0);
    Hero(1).CurrHp = 0;
    Hit(-1);
    EXPECT_TRUE(info.Damage[0].empty());
    // A piece that finds no target fills the gauge by 2 instead of 1. The fallen hero isn't marked
    // as an attacker.
    EXPECT_EQ(combat->Players[0].SkillGauge, 2);
    EXPECT_THAT(attacker, ElementsAre(true, false, false, false, false));

    ZibuCombatUnit& enemy = Enemy(0);
    // HeroMissDamage and InvincibleDamage take the place of a damage in the list and tell why
    // there was none.
    EXPECT_THAT(Hit(0, Water).Damage[0], ElementsAre(BattleFormulas::HeroMissDamage)) << "no hero of water";
    // Hero 0 is still marked from the first hit. Without this line the last check couldn't show
    // that striking an invincible enemy leaves him unmarked.
    attacker = {};
    Attach(enemy, BuffType::Invincible);
    EXPECT_THAT(Hit(0).Damage[0], ElementsAre(BattleFormulas::InvincibleDamage));
    EXPECT_EQ(enemy.SkillGauge, 0);
    EXPECT_EQ(combat->Players[0].SkillGauge, 2);
    EXPECT_FALSE(attacker[0]);
}

TEST_F(PieceDamageTest, LinkedEnemiesShareADamage) {
    Hero(0);
    for (int32_t slot : {0, 1, 3}) Attach(Enemy(slot), BuffType::HpLink);
    Enemy(2);
    combat->Enemies[3].CurrHp = 50;
    Hit(1);
    // The enemy that was struck comes first, then the others of the link by slot. Damage and
    // Killed follow the same order.
    EXPECT_THAT(info.TargetIds[0], ElementsAre(1, 0, 3));
    const float third = 250 / 3.f;
    EXPECT_THAT(info.Damage[0], ElementsAre(third, third, third));
    EXPECT_THAT(info.Killed[0], ElementsAre(false, false, true));
    // The death of the linked enemy 3 is enough, although the one that was struck still stands.
    EXPECT_TRUE(info.LastHit[0]);
    EXPECT_FLOAT_EQ(combat->Enemies[0].CurrHp, 1000 - third);
    EXPECT_EQ(combat->Enemies[2].CurrHp, 1000);
}

TEST_F(PieceDamageTest, ACounterAttackHitsAllAttackers) {
    ZibuCombatUnit &first = Hero(0, Water), &second = Hero(1);
    Hero(2, Light);
    ZibuCombatUnit& enemy = Enemy(0);
    // Marks the hero of water without striking anybody. The counter attack on the fire below then
    // reaches him, too, but not the hero of light, who did nothing.
    Hit(-1, Water);
    Attach(enemy, BuffType::Counter, 0.6f);
    Hit(0);
    // 1000 × 0.6 × 20 / 120
    EXPECT_FLOAT_EQ(first.CurrHp, 900);
    EXPECT_FLOAT_EQ(second.CurrHp, 900);
    EXPECT_EQ(combat->Players[2].CurrHp, 1000);
    EXPECT_TRUE(info.CounterAttack[0].IsValid);
    EXPECT_FLOAT_EQ(info.CounterAttack[1].Damage, 100);
    EXPECT_FLOAT_EQ(info.CounterAttack[1].Remain, 0.9f);

    // A counter without turns left does nothing, so only the reflection remains: 250 × 0.2 = 50,
    // and 900 falls to 850.
    Attach(enemy, BuffType::Counter).CurrTurn = 0;
    Attach(enemy, BuffType::Reflect, 0.2f);
    Hit(0);
    EXPECT_FLOAT_EQ(second.CurrHp, 850);
    second.Hit = -1;
    Hit(0);
    EXPECT_FLOAT_EQ(second.CurrHp, 850) << "a miss brings nothing back";
}

TEST_F(PieceDamageTest, FeverFirstCalculatesDamageWithoutApplyingIt) {
    Hero(0);
    Hero(1, Water).Level = 20;
    ZibuCombatUnit& enemy = Enemy(2);
    info.TargetIds[0] = {2};
    // The element None brings neither gain nor loss, and the last argument only lets the damage be
    // calculated: 3 × 1000 × 25 / 120 = 625. Applying it below leaves 1000 − 625 = 375.
    combat->CalculatePieceDamage(info, 0, 1, None, -1, attacker, 0, true);
    // Both strengths at their average, with the average level 15.
    EXPECT_FLOAT_EQ(info.Damage[0][0], 3 * 1000 * 25 / 120.f);
    EXPECT_EQ(enemy.CurrHp, 1000);
    EXPECT_EQ(combat->Players[0].SkillGauge + enemy.SkillGauge, 0);

    combat->SetFeverAttack();
    info.Index = 2;
    combat->ApplyFeverPieceDamage(info);
    EXPECT_FLOAT_EQ(enemy.CurrHp, 375);
    EXPECT_FLOAT_EQ(info.Remain[0][0], 0.375f);
    const auto& results = combat->GetFeverAttack();
    EXPECT_FALSE(results[0].IsValid);
    EXPECT_FLOAT_EQ(results[2].Remain, 0.375f);
}

TEST_F(PieceDamageTest, StrongerPiecesLastSomeTurns) {
    Hero(0);
    combat->PieceUpRate = 0.5f;
    combat->PieceUpTurn = 1;
    Enemy(0);
    EXPECT_FLOAT_EQ(Hit(0).Damage[0][0], 375);
    // The count reaches 0 here and the bonus ends. The next call must leave it at 0 instead of
    // going below.
    combat->CountPieceUpTurn();
    EXPECT_FLOAT_EQ(Hit(0).Damage[0][0], 250);
    combat->CountPieceUpTurn();
    EXPECT_EQ(combat->PieceUpTurn, 0);
}

TEST_F(PieceDamageTest, ATitanIsStunnedThroughHisWeakPoint) {
    Hero(0);
    ZibuCombatUnit& titan = Enemy(0);
    EXPECT_FALSE(combat->PieceHitTitanWeakPoint(1)) << "others have none";
    titan.IsTitan = true;
    // Enough to survive all the hits below, 250 + 3 × 500 = 1750.
    titan.CurrHp = titan.BaseHp = 10000;
    const int32_t weak = combat->TitanWeakPoint();
    // Weak points lie in the columns 1 to 5, so the next column is still on the board.
    EXPECT_FLOAT_EQ(Hit(0, Fire, 1, 1, weak + 1).Damage[0][0], 250);
    EXPECT_EQ(titan.SkillGauge, 1);
    EXPECT_FLOAT_EQ(Hit(0, Fire, 1, 1, weak).Damage[0][0], 500);
    EXPECT_EQ(titan.SkillGauge, 1);
    Hit(0, Fire, 1, 1, weak);
    EXPECT_FALSE(combat->IsTitanStun());
    // The third hit on the weak point stuns him. Such hits do double damage and don't fill his
    // gauge, which has stayed at 1.
    Hit(0, Fire, 1, 1, weak);
    EXPECT_TRUE(combat->IsTitanStun());

    // The stun costs him one step of his countdown: it stays at 3 in this round and goes on to 2
    // in the next.
    combat->CombatRoundAdvance();
    EXPECT_EQ(titan.CurrAp, 3);
    EXPECT_FALSE(combat->IsTitanStun());
    combat->CombatRoundAdvance();
    EXPECT_EQ(titan.CurrAp, 2);
    // In every third turn the weak point moves.
    std::set<int32_t> places;
    for (int i = 0; i < 200; ++i) {
        const int32_t before = combat->TitanWeakPoint();
        combat->CombatRoundAdvance();
        if (combat->Turn % 3 == 0) places.insert(combat->TitanWeakPoint());
        // The point has to move in each third turn and stand still in the others, so a draw that
        // repeats the old column would fail here.
        EXPECT_EQ(before != combat->TitanWeakPoint(), combat->Turn % 3 == 0);
    }
    EXPECT_THAT(places, ElementsAre(1, 2, 3, 4, 5));
}

}  // namespace
