/*
 * Checks what skills do to units and board, from heroes, enemies, a guest and a boss. A test
 * writes the parts of skill 1 into tables with Define, which also loads the skill manager, and
 * then calls Use or one of the combat's own methods. The combat applies HP, energy and buffs at
 * once and returns a SkillResult that tells the screen what has changed, slot by slot. A refused
 * skill gives an empty result. In the tables percentages are ten-thousandths, and a part's kind is
 * 1 for damage and healing, 2 for the board and 4 for buffs.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/BossCondition.h"
#include "game/battle/BossFeature.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class SkillsTest : public CombatTest {
protected:
    SkillsTest() {
        for (const char* none : {"character_skill_main", "enemy_skill_main"}) Table(none, "n_ID\n");
        Table("buff_library",
              "n_id,n_skill_id,n_buff_type,n_turn,n_change_percentage,n_buff_percentage,n_buff_judge\n"
              "1,1,0,3,5000,10000,1\n2,2,13,2,,10000,2\n3,3,0,3,-5000,0,2\n");
        // The third row names a buff 99 that doesn't exist. Of the others, 11 reaches the heroes
        // and 12 the enemies when a hero uses them.
        Table("skill_buff", "n_id,n_skill_id,n_buff_id,n_target_type\n11,11,1,3\n12,12,2,6\n13,13,99,6\n");
    }
    // The parts of a skill as cells of the tables: kind and id of each, with a condition for the first.
    // `healths` and `boards` are what they refer to.
    void Define(const std::string& parts, const std::string& healths, const std::string& boards = "") {
        // Each row needs all of its cells, empty ones included: 11 here and in the next table, and
        // 9 for the board.
        Table("enemy_skill_main",
              "n_ID,n_start,n_skill_judge,n_skill_condition1,n_reload_target1,n_skill_type1,n_skill_id1,"
              "n_skill_type2,n_skill_id2,n_skill_type3,n_skill_id3\n" +
                  parts);
        Table(
            "skill_damage_heal",
            "n_id,n_target_type,n_hp_or_mana,n_damage_or_heal,n_skill_attribute,n_damage_reference,"
            "n_damage_percentage,n_damage_value,n_absorb_percentage,n_absorb_value,n_heal_target_percent\n" +
                healths);
        Table("skill_board",
              "n_id,n_before_attribute,n_before_type,n_after_attribute,n_after_type,n_change_value,n_turns,"
              "n_into_value,n_percentage\n" +
                  boards);
        // Loads the tables just written, which is why a test can call Define again with another
        // skill 1.
        SetUp<ZibuSkillManager>();
    }
    // The hero in that slot has the skill 1, ready to be used.
    SkillResultRef Use(int32_t slot) {
        // Written without asking whether anybody stands there, so a test can also try an empty
        // slot.
        combat->Players[slot].SkillId = 1;
        combat->Players[slot].SkillGauge = 100;
        return combat->UsePlayerSkill(slot);
    }
};

TEST_F(SkillsTest, SkillsHitOpponents) {
    // Elements neither raise nor lower these damages, unlike those of pieces. A skill attribute of
    // 0 stands for the user's own element, so the last case strikes with water and FireAvoid
    // doesn't help.
    const struct {
        const char* name;
        std::string part;  // without its id
        std::function<void(ZibuCombatUnit& hero, ZibuCombatUnit& enemy)> change;
        float damage;
        float change2 = -1;  // what the screen tells, if it isn't the damage
    } cases[] = {
        // 1000 × 2 × 20 / 120, and 50 more
        {"own attack", "4,1,0,0,1,20000,50,,,", [](auto&, auto&) {}, 2000 * 20 / 120.f + 50},
        {"own defence", "4,1,0,0,2,20000,50,,,", [](auto&, auto&) {}, 200 * 20 / 120.f + 50},
        {"the team's attack", "4,1,0,0,4,20000,50,,,", [](auto&, auto&) {}, 4000 * 20 / 120.f + 50},
        {"a fixed one", "4,1,0,0,0,,50,,,", [](auto&, auto&) {}, 50},
        {"buffs don't count", "4,1,0,0,1,20000,50,,,",
         [](auto& hero, auto& enemy) {
             Attach(hero, BuffType::Attack, 1);
             Attach(enemy, BuffType::Defend, 1);
         },
         2000 * 20 / 120.f + 50},
        {"invincible", "4,1,0,0,0,,50,,,", [](auto&, auto& enemy) { Attach(enemy, BuffType::Invincible); }, 0,
         BattleFormulas::InvincibleDamage},
        {"fire does no harm", "4,1,0,1,0,,50,,,",
         [](auto&, auto& enemy) { Attach(enemy, BuffType::FireAvoid); }, 0},
        {"but water does", "4,1,0,0,0,,50,,,", [](auto&, auto& enemy) { Attach(enemy, BuffType::FireAvoid); },
         50},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        ZibuCombatUnit &hero = Hero(1, Water), &enemy = Enemy(2);
        // The second hero matters for the team's attack: (1000 + 1000) × 2 = 4000.
        Hero(0);
        hero.BuffAttached.clear();
        enemy.BuffAttached.clear();
        test.change(hero, enemy);
        Define("1,0,2,0,0,1,5,,,,\n", "5," + test.part + "\n");
        const SkillResultRef result = Use(1);
        ASSERT_TRUE(result);
        EXPECT_EQ(result->SkillId, 1);
        EXPECT_FLOAT_EQ(enemy.CurrHp, 1000 - test.damage);
        EXPECT_FLOAT_EQ(result->EnemyHpChange[2].Change, test.change2 == -1 ? test.damage : test.change2);
        EXPECT_FLOAT_EQ(result->EnemyHpChange[2].Remain, enemy.CurrHp / 1000);
        EXPECT_EQ(hero.SkillGauge, 0);
    }
}

TEST_F(SkillsTest, SkillsHealTheirSide) {
    // HealUp belongs to the hero in slot 1, who is also the user. Only he gets 75 instead of 50,
    // so the bonus counts for the one who is healed, and -3 stops at a healing of 0. A
    // heal_target_percent replaces the fixed value: 25% of 1000 HP are 250, not 300, and 25% of
    // the gauge are 25, not 30.
    const struct {
        const char* name;
        std::string part;
        float healUp;
        std::array<float, 3> hp, gauge;  // afterwards; they begin with 100, 200 and 300 HP, and no energy
    } cases[] = {
        {"all", "3,1,1,0,0,,50,,,", 0, {150, 250, 350}, {0, 0, 0}},
        {"more", "3,1,1,0,0,,50,,,", 0.5f, {150, 275, 350}, {0, 0, 0}},
        {"no less than nothing", "3,1,1,0,0,,50,,,", -3, {150, 200, 350}, {0, 0, 0}},
        {"the weakest", "1,1,1,0,0,,50,,,", 0, {150, 200, 300}, {0, 0, 0}},
        {"the user", "0,1,1,0,0,,50,,,", 0, {100, 250, 300}, {0, 0, 0}},
        {"who stands beside him, too", "2,1,1,0,0,,50,,,", 0, {150, 250, 350}, {0, 0, 0}},
        {"a part of the whole", "0,1,1,0,0,,50,,,2500", 0, {100, 450, 300}, {0, 0, 0}},
        {"energy", "3,0,1,0,0,,30,,,", 0, {100, 200, 300}, {30, 30, 30}},
        {"a part of the gauge", "0,0,1,0,0,,30,,,2500", 0, {100, 200, 300}, {0, 25, 0}},
        {"nobody hurts his own side", "3,1,0,0,0,,50,,,", 0, {100, 200, 300}, {0, 0, 0}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        // The HP are set again for each case, as the healing of the case before would add up.
        for (int32_t slot : {0, 1, 2}) {
            Hero(slot).CurrHp = 100.f * (slot + 1);
            combat->Players[slot].SkillGauge = 0;
        }
        Attach(combat->Players[1], BuffType::HealUp, test.healUp);
        Define("1,0,1,0,0,1,5,,,,\n", "5," + test.part + "\n");
        ASSERT_TRUE(Use(1));
        for (int32_t slot : {0, 1, 2}) {
            EXPECT_FLOAT_EQ(combat->Players[slot].CurrHp, test.hp[slot]) << slot;
            EXPECT_FLOAT_EQ(combat->Players[slot].SkillGauge, test.gauge[slot]) << slot;
        }
    }
}

// A hit, then an effect for all heroes.
TEST_F(SkillsTest, APartCanRequireThatThePartBeforeHasKilled) {
    // The first 1 or 0 after the 2 is the condition. The empty second part is passed over and
    // doesn't end the chain. In the last case the first part only gives a buff, which is no kill,
    // so neither the hit nor the third part follows.
    const struct {
        const char *name, *parts;
        float hp;
        size_t buffs;
    } cases[] = {
        {"it killed nobody", "1,0,2,1,0,1,5,,,4,11\n", 1000, 0},
        {"it killed somebody", "1,0,2,1,0,1,5,,,4,11\n", 10, 1},
        {"it doesn't matter", "1,0,2,0,0,1,5,,,4,11\n", 1000, 1},
        {"only hits can succeed", "1,0,2,1,0,4,11,1,5,4,12\n", 10, 1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        Hero(0).BuffAttached.clear();
        // 10 HP fall to the fixed damage of 50, and 1000 don't.
        Enemy(1).CurrHp = test.hp;
        Define(test.parts, "5,4,1,0,0,0,,50,,,\n");
        const SkillResultRef result = Use(0);
        EXPECT_EQ(combat->Players[0].BuffAttached.size(), test.buffs);
        EXPECT_EQ(result->PlayerAddBuff[0].size(), test.buffs);
    }
    EXPECT_EQ(combat->Enemies[1].CurrHp, 10) << "the last chain ended before its hit";
}

TEST_F(SkillsTest, TheLastTargetDecidesWhatIsDrained) {
    Hero(0).CurrHp = 100;
    Enemy(0);
    ZibuCombatUnit& last = Enemy(3);
    last.Defense = 370;  // 6000 / 390 in place of 6000 / 120
    // Target type 6 strikes both enemies with 30% of 1000: 300 × 20 / 120 = 50 for the first and
    // 6000 / 390 ≈ 15.4 for the last. Drained are 100% of the last damage and 7 more, not the 65
    // of both.
    Define("1,0,2,0,0,1,5,,,,\n", "5,6,1,0,0,1,3000,,10000,7,\n");
    const SkillResultRef result = Use(0);
    EXPECT_FLOAT_EQ(combat->Players[0].CurrHp, 100 + 6000 / 390.f + 7);
    EXPECT_FLOAT_EQ(result->PlayerHpChange[0].Change, 6000 / 390.f + 7);
    EXPECT_TRUE(result->PlayerHpChange[0].IsHeal);
}

TEST_F(SkillsTest, HpLinkCounterAndReflectWorkAgainstSkills) {
    ZibuCombatUnit& hero = Hero(0);
    // The link halves the fixed 500, so each of the two loses 250.
    for (int32_t slot : {1, 2}) Attach(Enemy(slot), BuffType::HpLink);
    combat->SetSelectedEnemy(1);
    Attach(combat->Enemies[1], BuffType::Counter, 0.6f);
    Attach(combat->Enemies[1], BuffType::Reflect, 0.1f);
    Define("1,0,2,0,0,1,5,,,,\n", "5,4,1,0,0,0,,500,,,\n");
    const SkillResultRef result = Use(0);
    for (int32_t slot : {1, 2}) {
        EXPECT_EQ(combat->Enemies[slot].CurrHp, 750);
        EXPECT_EQ(result->EnemyHpChange[slot].Change, 250);
    }
    // The counter gives 1000 × 0.6 × 20 / 120 = 100. The reflection takes a tenth of the undivided
    // 500, which is 50, where the share of 250 would give 25. Both reach the screen as one change
    // of 150.
    EXPECT_FLOAT_EQ(hero.CurrHp, 850) << "100, and a tenth of the whole hit";
    EXPECT_FLOAT_EQ(result->CounterPlayer[0].Change, 150);
}

TEST_F(SkillsTest, UnusableSkillsAreRefused) {
    Define("1,0,2,0,0,1,5,,,,\n", "5,4,1,0,0,0,,50,,,\n");
    Enemy(0);
    // Skill and energy are there, so only the missing hero can be the reason.
    EXPECT_FALSE(Use(0)) << "nobody is there";
    Hero(0).SkillId = 1;
    combat->Players[0].SkillGauge = 99;
    EXPECT_FALSE(combat->UsePlayerSkill(0));
    EXPECT_EQ(combat->Players[0].SkillGauge, 99);
    // An unknown skill, this time with enough energy. The refusal must not cost the gauge.
    combat->Players[0].SkillId = 77;
    combat->Players[0].SkillGauge = 100;
    EXPECT_FALSE(combat->UsePlayerSkill(0));
    EXPECT_EQ(combat->Players[0].SkillGauge, 100);
    EXPECT_EQ(combat->Enemies[0].CurrHp, 1000);
}

TEST_F(SkillsTest, AReturnedResultIsReused) {
    Hero(0);
    Enemy(0);
    Define("1,0,2,0,0,1,5,4,12,4,13\n", "5,4,1,0,0,0,,50,,,\n");
    // The buffs 12 and 13 follow the hit. 13 leads to the missing buff 99 and is left out without
    // spoiling the rest.
    const SkillResultRef first = Use(0);
    EXPECT_THAT(first->EnemyAddBuff[0], ElementsAre(2)) << "and no unknown one";
    EXPECT_TRUE(first->IsEnemyDebuff[0]);
    // `first` hasn't been returned yet, so the combat has to hand out another object.
    EXPECT_NE(Use(0), first);
    combat->ReturnSkillResult(first);
    // Returned twice, yet it may be kept only once. Otherwise the two uses below would share one
    // object and overwrite each other's result.
    combat->ReturnSkillResult(first);
    Define("1,0,1,0,0,4,11,,,,\n", "");
    EXPECT_EQ(Use(0), first);
    // The old contents must be gone: the first use struck an enemy, and this one only helps the
    // heroes.
    EXPECT_FALSE(first->IsHitEnemy(0));
    EXPECT_TRUE(first->IsHitPlayer(0));
    EXPECT_FALSE(first->IsEnemyDebuff[0]);
    EXPECT_NE(Use(0), first) << "nobody else has it now";
}

TEST_F(SkillsTest, GuestSkillsTriggerNoCounterAttack) {
    Table("character_table", "n_id,n_attribute,n_atk,n_def,n_hp\n500,2,600,1,1\n");
    CharaMstDataManager::Instance()->CharaMstList.Read();
    // The first part would drain its whole damage and 9 more, but the guest has no place in the
    // team that could receive it. The second part is meant for the user himself.
    Define("1,0,2,0,0,1,5,1,6,,\n", "5,4,1,0,0,1,10000,,10000,9,\n6,0,1,1,0,0,,50,,,\n");
    Hero(1).CurrHp = 100;
    Hero(3);
    Attach(Enemy(0), BuffType::Counter, 1);
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // The guest's skill comes from these parameters and not from a unit, so it needs no slot and
    // no gauge.
    battle.GuestCharaMstId = 500;
    battle.GuestActiveSkillMstId = 1;
    battle.GuestLevel = 10;
    for (const PuzzleStageType type : {PuzzleStageType::Pvp, PuzzleStageType::Titan}) {
        battle.StageType = type;
        EXPECT_FALSE(combat->UseGuestSkill());
    }
    battle.StageType = PuzzleStageType::Normal;
    const SkillResultRef result = combat->UseGuestSkill();
    ASSERT_TRUE(result);
    // 600 × 20 / 120 = 100, with the guest's own attack and level.
    EXPECT_FLOAT_EQ(combat->Enemies[0].CurrHp, 900);
    // The guest's n_attribute 2, as the skill names no element of its own.
    EXPECT_EQ(result->EnemyHpChange[0].SkillAttr, Water);
    // 100 + 50 from the second part. If the drain had reached him, it would be more.
    EXPECT_EQ(combat->Players[1].CurrHp, 150) << "the weakest in place of himself";
    EXPECT_EQ(combat->Players[3].CurrHp, 1000);
}

TEST_F(SkillsTest, EnemiesUseTheirSkills) {
    ZibuCombatUnit &hero = Hero(2), &enemy = Enemy(1);
    // Doesn't save him below, although the skill's attribute 1 is fire.
    Attach(hero, BuffType::FireAvoid);
    enemy.SkillId = 1;
    Define("1,0,2,0,0,1,5,1,6,,\n", "5,4,1,0,1,0,,200,,,\n6,6,0,0,0,0,,30,,,\n");
    hero.SkillGauge = 50;
    // Raises the damage of the enemy's skill, 200 × 1.5 = 300, but not the loss of energy, which
    // stays 30: 50 − 30 = 20.
    combat->PvpIncr = 1.5f;
    EXPECT_FALSE(combat->CanEnemyUseSkill(1));
    EXPECT_FALSE(combat->UseEnemySkill(1, -1)) << "it isn't ready";
    const SkillResultRef entry = combat->UseEnemySkill(1, 1);
    ASSERT_TRUE(entry) << "a skill that it is told to use needs no energy";
    EXPECT_EQ(entry->PlayerHpChange[2].Change, 300);
    EXPECT_EQ(hero.CurrHp, 700);
    EXPECT_EQ(hero.SkillGauge, 20);
    EXPECT_FLOAT_EQ(entry->PlayerMpChange[2].Remain, 0.2f);

    enemy.SkillGauge = 100;
    EXPECT_TRUE(combat->CanEnemyUseSkill(1));
    // With -1 the enemy uses its own skill. This needs a full gauge and empties it, unlike the
    // call with an id above.
    EXPECT_TRUE(combat->UseEnemySkill(1, -1));
    EXPECT_EQ(enemy.SkillGauge, 0);
    EXPECT_EQ(hero.CurrHp, 400);
}

// A boss may weaken what reaches him and charge his own blows. What a charge adds to his skills only comes
// back.
TEST_F(SkillsTest, ABossChangesDamages) {
    ZibuCombatUnit &hero = Hero(0, Wood), &boss = Enemy(0, Fire);
    // Enough HP for several hits without the boss falling.
    boss.CurrHp = boss.BaseHp = 10000;
    boss.Boss = std::make_shared<Boss00000>(0, *combat);
    const auto add = [&](auto feature) {
        boss.Boss->AddBossFeature(std::make_unique<BossConditionActionAllPass>(*combat, boss),
                                  std::move(feature));
    };
    BossFeatureDamage::Ratios halves;
    // The array weakens pieces to a half, and the single 0.2 weakens skills.
    halves.fill(0.5f);
    add(std::make_unique<BossFeatureDamage>(boss, halves, 0.2f));
    const auto charge = std::make_shared<BossFeatureCharge>(boss, 5);
    add(std::make_unique<BossFeatureChargeDamage>(boss, charge));
    Define("1,0,2,0,0,1,5,,,,\n", "5,4,1,0,0,0,,100,,,\n");

    PieceAttackInfo piece;
    piece.TargetIds[0] = {0};
    ZibuCombatManager::Attackers attacker{};
    combat->CalculatePieceDamage(piece, 0, 1, Wood, 3, attacker, 0, false);
    // The factors are 0.5 for wood against fire, 0.5 from the boss and 1.2 for the combo of 3,
    // which makes 50.
    EXPECT_FLOAT_EQ(piece.Damage[0][0], 1000 * 20 / 120.f * 0.5f * 0.5f * 1.2f);
    // The fixed 100 × 0.2.
    EXPECT_FLOAT_EQ(Use(0)->EnemyHpChange[0].Change, 20);

    BossFeatureDamageData five{.charge = 5};  // doubles a damage
    charge->Execute(five);
    Attach(hero, BuffType::Reflect, 0.5f);
    // A countdown of 0 lets him attack now.
    boss.CurrAp = 0;
    // 1000 × 20 / 120 × 1.5 for fire against wood, doubled by the charge.
    EXPECT_FLOAT_EQ(combat->CalculateEnemyAttack()[0].Result[0].Damage, 500);
    hero.CurrHp = 1000;
    const SkillResultRef skill = combat->UseEnemySkill(0, 1);
    // The hero loses the plain 100, while the reflection counts half of the doubled 200. Without
    // the charge it would return 50.
    EXPECT_FLOAT_EQ(skill->PlayerHpChange[0].Change, 100);
    EXPECT_FLOAT_EQ(skill->CounterEnemy[0].Change, 100);
}

TEST_F(SkillsTest, SomeSkillsBeginWithTheBattle) {
    // The second cell, n_start, is 1 here and marks a skill for the beginning.
    Define("1,1,1,0,0,4,11,,,,\n", "");
    Hero(0).Passive = 1;
    Hero(1);
    Hero(2).CurrHp = 0;
    // The skill of one hero gives its buff to the whole team except the fallen one.
    combat->UsePlayerPassiveSkill();
    EXPECT_EQ(combat->Players[0].BuffAttached.size(), 1u);
    EXPECT_EQ(combat->Players[1].BuffAttached.size(), 1u);
    EXPECT_TRUE(combat->Players[2].BuffAttached.empty());

    // Slot 0 thereby has no skill, and slot 2 is marked as a boss below, so the host hears only of
    // the enemy in slot 1 with its skill 1.
    for (int32_t slot : {0, 1, 2}) Enemy(slot).AppearSkillId = slot;
    combat->Enemies[2].IsBoss = true;
    combat->UseEnemyAppearSkill();
    EXPECT_THAT(host->skills, ElementsAre(std::pair(1, 1)));
}

TEST_F(SkillsTest, SkillsChangeTheBoard) {
    Hero(0);
    // One column of fire, wood between water, and the rest dark.
    for (int32_t i = 0; i < BoardCells; ++i) board->GetPieceAt(i)->Type = Dark;
    const std::array column{Fire, Water, Wood, Water, Light};
    for (int32_t y = 0; y < 5; ++y) board->GetPieceAt(3, y)->Type = column[y];

    // Turns three of the dark pieces into light. The kind of a board skill shows in its id: 10001
    // gives type 1, 20001 type 2, and so on.
    Define("1,0,1,0,0,2,10001,,,,\n", "", "10001,5,,4,,3,,,\n");
    SkillResultRef result = Use(0);
    EXPECT_EQ(result->BoardSkillType, 1);
    EXPECT_EQ(std::ranges::count(result->BoardChange, true), 3);
    EXPECT_EQ(std::ranges::count(result->BoardAttribute, Light), 3);
    EXPECT_EQ(board->GetPieceAt(0, 0)->Type, Dark) << "it changes when it is shown";

    // A change value of -1 takes all pieces that fit, here the two of water at y 1 and 3. They get
    // the special Blast.
    Define("1,0,1,0,0,2,20001,,,,\n", "", "20001,2,,,3,-1,,,\n");
    result = Use(0);
    EXPECT_EQ(result->BoardSkillType, 2);
    EXPECT_EQ(std::ranges::count(result->BoardSpecial, PieceSpecial::Blast), 2);
    EXPECT_TRUE(result->BoardChange[CoordToIndex({3, 1})]);

    // Erases the same two. Unlike the changes above, this happens on the board at once.
    Define("1,0,1,0,0,2,30001,,,,\n", "", "30001,2,,,,-1,,,\n");
    result = Use(0);
    EXPECT_EQ(result->BoardSkillType, 3);
    EXPECT_EQ(std::ranges::count(result->BoardChange, true), 2);
    const std::array kept{Fire, Wood, Light};
    // The remaining pieces fall towards higher y, from 0, 2 and 4 to 2, 3 and 4, and new ones fill
    // the two places above.
    for (int32_t i = 0; i < 3; ++i) EXPECT_EQ(board->GetPieceAt(3, i + 2)->Type, kept[i]) << i;
    EXPECT_NE(board->GetPieceAt(3, 0)->Type, None);

    // Erasing takes its own cells, not those that another part of the skill is going to change.
    Define("1,0,1,0,0,2,10001,2,30001,,\n", "", "10001,5,,4,,-1,,,\n30001,1,,,,-1,,,\n");
    result = Use(0);
    EXPECT_TRUE(result->BoardChange[0]);
    for (int32_t y = 0; y < 5; ++y) EXPECT_EQ(board->GetPieceAt(0, y)->Type, Dark) << y;

    // Lets special pieces drop for two turns and changes nothing that lies on the board now. The
    // result keeps the type 5 of this part, although 40001 follows it.
    Define("1,0,1,0,0,2,50001,2,40001,,\n", "", "50001,,,,1,,2,3,10000\n40001,5,,,,-1,,,\n");
    result = Use(0);
    EXPECT_EQ(result->BoardSkillType, 5);
    EXPECT_FALSE(result->IsBoardChanged());
    EXPECT_TRUE(board->IsDropSpecial());
}

}  // namespace
