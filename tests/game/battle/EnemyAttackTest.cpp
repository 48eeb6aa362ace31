/*
 * Checks what enemies do in their turn: when they act, how much damage they do, whom they hit and
 * what comes back at them. CombatRoundAdvance counts down the turns and tells whether an enemy
 * acts; CalculateEnemyAttack carries out the attacks that are due and returns one record per enemy
 * slot. Most tests use the helper Attack, which makes an enemy due and picks one of three prepared
 * attacks. An enemy has to be filled with Enemy before that, as this gives it the pattern that
 * holds the attack id.
 */
#include <gmock/gmock.h>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "game/battle/BattleFormulas.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class EnemyAttackTest : public CombatTest {
protected:
    EnemyAttackTest() {
        // The least and the greatest number of hits are equal in each row, so nothing is left to
        // chance: attacks 1 and 3 hit once, attack 2 three times. Only attack 3 has an effect, 70.
        Table("enemy_attack_setting",
              "n_id,n_attributes,n_attack_num,n_min_attack_num,n_max_attack_num,n_effect\n"
              "1,1,5,1,1,-1\n2,1,5,3,3,-1\n3,1,5,1,1,70\n");
        QuestMstDataManager::Instance()->EnemyAttackSettingList.Read();
        for (const char* none : {"character_skill_main", "skill_damage_heal", "skill_board"})
            Table(none, "n_id\n");
        Table("enemy_skill_main", "n_ID,n_start\n5,0\n");
        // Effect 70 leads to the skill_buff row with that skill id, which names buff 14, and this
        // is found in buff_library below. If one of these ids changes, the others must follow.
        Table("skill_buff", "n_id,n_skill_id,n_buff_id,n_target_type\n2,70,14,4\n");
        Table("buff_library", "n_id,n_skill_id,n_buff_type,n_turn,n_buff_percentage\n1,14,14,2,10000\n");
        SetUp<ZibuSkillManager>();
    }
    // The enemy hits all living heroes, with fire.
    const EnemyAttackInfo& Attack(int32_t slot, int32_t setting = 1) {
        // With no AP left the enemy is due at once, without any rounds before it.
        combat->Enemies[slot].CurrAp = 0;
        combat->Enemies[slot].AttackPattern->SetAttackID(setting);
        return combat->CalculateEnemyAttack()[slot];
    }
};

TEST_F(EnemyAttackTest, ValuesBuffsAndElementsChangeTheDamage) {
    // The plain hit is 1000 * 20 / 120 * 1.5 = 250, and the other rows change one factor of it.
    // The element factor comes from the fire of the attack, but an element buff counts for the
    // enemy's own element, here water. Defence cannot fall below zero: at -9 the fraction is 20 /
    // 20, which leaves 1000 * 1.5 = 1500.
    const struct {
        const char* name;
        std::function<void(ZibuCombatUnit& enemy, ZibuCombatUnit& hero)> change;
        float damage;
        float increase = 1;
    } cases[] = {
        {"a good element", [](auto&, auto&) {}, 250},
        {"a bad one", [](auto&, auto& hero) { hero.Attribute = Water; }, 1000 * 20 / 120.f * 0.5f},
        {"late in the arena", [](auto&, auto&) {}, 375, 1.5f},
        {"a critical hit", [](auto& enemy, auto&) { enemy.Critical = 3; }, 500},
        {"a miss", [](auto& enemy, auto&) { enemy.Hit = -1; }, 0},
        {"attack up", [](auto& enemy, auto&) { Attach(enemy, BuffType::Attack, 1); }, 500},
        {"its own element up", [](auto& enemy, auto&) { Attach(enemy, BuffType::WaterAtkUp, 1); }, 500},
        {"another element up", [](auto& enemy, auto&) { Attach(enemy, BuffType::FireAtkUp, 1); }, 250},
        {"defence far down", [](auto&, auto& hero) { Attach(hero, BuffType::Defend, -9); }, 1500},
        {"heroes avoid no element", [](auto&, auto& hero) { Attach(hero, BuffType::FireAvoid); }, 250},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        ZibuCombatUnit &enemy = Enemy(1, Water), &hero = Hero(3, Wood);
        enemy.BuffAttached.clear();
        enemy.SkillGauge = 0;
        hero.BuffAttached.clear();
        test.change(enemy, hero);
        // Written in each round, so that the 1.5 of the arena row does not reach the rows after
        // it.
        combat->PvpIncr = test.increase;
        const EnemyAttackInfo& info = Attack(1);
        ASSERT_TRUE(info.IsValid);
        EXPECT_EQ(info.Result[0].PlayerId, 3);
        EXPECT_FLOAT_EQ(info.Result[0].Damage, test.damage);
        EXPECT_FLOAT_EQ(info.Result[0].CurrHp, std::max(1000 - test.damage, 0.f));
        EXPECT_EQ(info.Result[0].IsMiss, test.damage == 0);
        EXPECT_FALSE(info.Result[1].IsValid);
        // An attack restores the AP to the maximum and adds 1 to the gauge, even when it misses.
        EXPECT_EQ(enemy.CurrAp, 3);
        EXPECT_EQ(enemy.SkillGauge, 1);
    }
}

TEST_F(EnemyAttackTest, EnemiesWaitForTheirTurn) {
    // A round takes 1 AP and adds 1 to the gauge, and the enemy acts when the AP reach 0. A full
    // gauge with a usable skill makes it act at once and leaves the AP alone. If the skill cannot
    // be used, the countdown goes on as usual. Sleep and death stop both AP and gauge.
    const struct {
        const char* name;
        std::function<void(ZibuCombatUnit&)> change;
        int32_t ap;
        float gauge;
        bool acts;
    } cases[] = {
        {"it waits", [](auto&) {}, 2, 1, false},
        {"its time has come", [](auto& enemy) { enemy.CurrAp = 1; }, 0, 1, true},
        {"asleep", [](auto& enemy) { enemy.CurrAp = 1, Attach(enemy, BuffType::Sleep); }, 1, 0, false},
        {"its skill is ready", [](auto& enemy) { enemy.SkillGauge = 100; }, 3, 100, true},
        {"but sealed", [](auto& enemy) { enemy.SkillGauge = 100, Attach(enemy, BuffType::Silent); }, 2, 100,
         false},
        {"but there is none", [](auto& enemy) { enemy.SkillGauge = 100, enemy.SkillId = 0; }, 2, 100, false},
        {"but nobody knows it", [](auto& enemy) { enemy.SkillGauge = 100, enemy.SkillId = 99; }, 2, 100,
         false},
        {"it has fallen", [](auto& enemy) { enemy.CurrAp = 1, enemy.CurrHp = 0; }, 1, 0, false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        ZibuCombatUnit& enemy = Enemy(2);
        enemy.BuffAttached.clear();
        enemy.SkillGauge = 0;
        // Skill 5 is the one row in enemy_skill_main, so 99 in a case above is unknown.
        enemy.SkillId = 5;
        test.change(enemy);
        EXPECT_EQ(combat->CombatRoundAdvance(), test.acts);
        EXPECT_EQ(enemy.CurrAp, test.ap);
        EXPECT_EQ(enemy.SkillGauge, test.gauge);
    }
    // The eight rounds above are counted, those in which nobody acts as well.
    EXPECT_EQ(combat->Turn, 9);
    ParameterManager::Instance()->IsSimulator = true;
    EXPECT_FALSE(combat->CombatRoundAdvance());
    EXPECT_EQ(combat->Turn, 9);
}

TEST_F(EnemyAttackTest, HpLinkReflectAndInvincibleProtectHeroes) {
    // Hero 1 taunts and is the one attacked, but HpLink splits the 250 among the three, 83.33
    // each. Being invincible does not spare hero 0 his share.
    for (int32_t slot : {0, 1, 2}) Attach(Hero(slot, Wood), BuffType::HpLink);
    Attach(combat->Players[0], BuffType::Invincible);
    Attach(combat->Players[0], BuffType::Counter, 0.6f);
    Attach(combat->Players[0], BuffType::Reflect, 0.5f);
    Attach(combat->Players[1], BuffType::Reflect, 0.5f);
    Attach(combat->Players[1], BuffType::Taunt);
    ZibuCombatUnit& enemy = Enemy(0);
    const EnemyAttackInfo* info = &Attack(0);
    const float third = 250 / 3.f;
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(info->Result[i].IsValid);
        EXPECT_EQ(info->Result[i].PlayerId, i);
        EXPECT_FLOAT_EQ(info->Result[i].Damage, third);
        EXPECT_FLOAT_EQ(combat->Players[i].CurrHp, 1000 - third);
    }
    EXPECT_FALSE(info->Result[3].IsValid) << "only who taunts is attacked";
    // Reflect returns half of the share hero 1 took, not half of the whole hit. Hero 0 was not the
    // target, so his Counter and Reflect add nothing to what the enemy loses.
    EXPECT_FLOAT_EQ(info->CounterAttack[1].Damage, third / 2);
    EXPECT_FLOAT_EQ(enemy.CurrHp, 1000 - third / 2);

    // With the other two down, hero 0 is attacked himself and has nobody to share with, so now
    // Invincible works.
    combat->Players[1].CurrHp = combat->Players[2].CurrHp = 0;
    info = &Attack(0);
    // The record holds a special value instead of zero, which tells an invincible hero from a
    // miss.
    EXPECT_EQ(info->Result[0].Damage, BattleFormulas::InvincibleDamage);
    // Counter works without any damage taken: 0.6 of an ordinary hit of 1000 * 20 / 120 is 100.
    EXPECT_FLOAT_EQ(info->CounterAttack[0].Damage, 100) << "nothing to reflect";
    EXPECT_FLOAT_EQ(combat->Players[0].CurrHp, 1000 - third);
}

TEST_F(EnemyAttackTest, AnyNumberOfHitsIsRecorded) {
    for (int32_t slot = 0; slot < 5; ++slot) Hero(slot).BaseHp = Hero(slot).CurrHp = 1e6f;
    Enemy(0).CurrAp = 0;
    const EnemyAttackInfo& info = Attack(0, 2);
    EXPECT_EQ(info.AttackNum, 3);
    // Three hits on five heroes give 15 entries. They are stored hit by hit, so the last one, at
    // index 14, belongs to hit number 2, counted from zero.
    EXPECT_EQ(std::ranges::count(info.Result, true, &EnemyAttackResult::IsValid), 15);
    EXPECT_EQ(info.Result[14].AttackNum, 2);
    // The gauge grows by 1 for each hit, not for each hero it reaches.
    EXPECT_EQ(combat->Enemies[0].SkillGauge, 3);
}

TEST_F(EnemyAttackTest, AHitCanLeaveABuff) {
    ZibuCombatUnit &hero = Hero(0), &lucky = Hero(1);
    // A dodge this high makes the hit miss, and a miss must not leave the buff behind.
    lucky.Dodge = 1e30f;
    Enemy(0);
    Attack(0, 3);
    EXPECT_TRUE(combat->IsSleepOrStun(hero));
    EXPECT_TRUE(lucky.BuffAttached.empty());
}

}  // namespace
