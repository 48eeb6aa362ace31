/*
 * Checks who gets hit in a battle: which enemies a falling piece reaches, which heroes an enemy
 * picks, and what a data row makes of an attack. The tests set up heroes and enemies by slot,
 * change their HP, buffs or the turn directly, and then ask the combat object or an attack pattern
 * for slot numbers. Random picks are repeated many times, and the test either compares the set of
 * all results or checks a rule on every draw. In the results, -1 stands for no target.
 */
#include <gmock/gmock.h>

#include <set>

#include "data/masterdata/QuestMstDataManager.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

using Type = ZibuAttackTargetType;

class TargetsTest : public CombatTest {
protected:
    // All results that a type of targets gives in many random draws.
    std::set<std::vector<int32_t>> Choices(Type type, int32_t num, const std::vector<float>& parameter,
                                           ZibuAttribute attacker = Fire) {
        // A set keeps each distinct result once, so callers compare it as a whole: a choice that
        // never came up fails the test just as a forbidden one does.
        std::set<std::vector<int32_t>> choices;
        for (int i = 0; i < 300; ++i) {
            const auto slots = combat->attackTargetFactory.GetTarget(
                type, Enemy(0, attacker), combat->PrepareTargets(true), num, parameter);
            std::vector<int32_t> sorted(slots.begin(), slots.end());
            // The order of the slots doesn't matter here. Without sorting, {1, 0} and {0, 1} would
            // count as two choices.
            std::ranges::sort(sorted);
            choices.insert(sorted);
        }
        return choices;
    }
};

TEST_F(TargetsTest, PiecesHitTheFirstRowThatStands) {
    for (int32_t slot : {0, 1, 2}) Enemy(slot);
    // The alive list has five places, and those left out are false. Column 2 lies before both 0
    // and 1 and hits the two of them; if 0 has fallen, it hits 1 alone, and if both have, the
    // piece goes on to 2. Column 4 passes the first two and meets 2 at once. Columns 5 and -1 hit
    // nobody.
    const struct {
        int32_t column;
        std::array<bool, 5> alive;
        std::array<int32_t, 2> targets;
    } cases[] = {
        {0, {1, 1, 1}, {0, -1}},  {2, {1, 1, 1}, {0, 1}},    {2, {0, 1, 1}, {1, -1}},
        {2, {0, 0, 1}, {2, -1}},  {4, {1, 1, 1}, {2, -1}},   {5, {1, 1, 1}, {-1, -1}},
        {0, {0, 1, 0}, {-1, -1}}, {-1, {1, 1, 1}, {-1, -1}},
    };
    for (const auto& [column, alive, targets] : cases)
        EXPECT_EQ(combat->FindPieceTargets(column, alive), targets) << column;
}

TEST_F(TargetsTest, EnemiesStandInTheirFormation) {
    Enemy(0).SkillId = 5;
    // Starts at a wrong value, so that the 0 below proves that the call writes the row.
    int32_t row = 7;
    EXPECT_EQ(combat->GetEnemySetupPos(0, row), engine::Vec2(-9, 5));
    EXPECT_EQ(row, 0);
    EXPECT_EQ(combat->GetEnemySetupPos(-1, row), engine::Vec2());
    EXPECT_EQ(combat->GetEnemySetupSize(0), 1);
    // The size depends on the skill: an enemy with a SkillId takes 1, one without takes 2.
    combat->Enemies[0].SkillId = 0;
    EXPECT_EQ(combat->GetEnemySetupSize(0), 2);
    EXPECT_THAT(combat->GetNeighbourTarget(1), ElementsAre(2, 0));
    EXPECT_TRUE(combat->GetNeighbourTarget(4).empty());
}

TEST_F(TargetsTest, TheSelectedEnemyIsClearedWhenItFalls) {
    Enemy(1);
    // An enemy without HP can't be selected, so the selection stays at -1.
    Enemy(2).CurrHp = 0;
    combat->SetSelectedEnemy(2);
    EXPECT_EQ(combat->SelectedEnemy(), -1);
    combat->SetSelectedEnemy(1);
    // The first blow leaves the enemy standing and keeps it selected. The second one fells it, and
    // the selection goes without another call to SetSelectedEnemy.
    combat->Enemies[1].AddHp(-999);
    EXPECT_EQ(combat->SelectedEnemy(), 1);
    combat->Enemies[1].AddHp(-999);
    EXPECT_EQ(combat->SelectedEnemy(), -1);
}

TEST_F(TargetsTest, SkillsFindTheWeakest) {
    EXPECT_EQ(combat->GetPlayerLowestHp(), -1);
    EXPECT_EQ(combat->GetEnemyLowestHp(), -1);
    for (int32_t slot : {0, 1, 2, 3}) Hero(slot), Enemy(slot);
    combat->Players[0].CurrHp = 0;
    // Twice the base with the same current HP leaves a smaller part, though the number of points
    // is equal. Hero 0 has the smallest part of all, but is skipped because he has fallen.
    combat->Players[1].BaseHp = combat->Enemies[1].BaseHp = combat->Enemies[2].BaseHp = 2000;
    EXPECT_EQ(combat->GetPlayerLowestHp(), 1) << "by the part that is left";
    EXPECT_EQ(combat->GetEnemyLowestHp(), 2) << "the last of equal ones";
    // A taunt overrides chance, so all 20 draws must give its bearer.
    Attach(combat->Players[3], BuffType::Taunt);
    for (int i = 0; i < 20; ++i) EXPECT_EQ(combat->GetPlayerRandomTarget(), 3);
}

TEST_F(TargetsTest, EachTargetTypePicksItsHeroes) {
    Hero(0, Wood).CurrHp = 300;
    Hero(1, Water).CurrHp = 200;
    Hero(2, Fire).CurrHp = 500;
    // Hero 3 has fallen and must not turn up in any of the choices below, not even in "all".
    Hero(3, Light).CurrHp = 0;
    Hero(4, Dark).CharaType = 2;
    using Sets = std::set<std::vector<int32_t>>;
    // A chance of 1.01 makes its preference certain, and 0 rules it out. For HP, 1.01 gives hero 1
    // with his 200 HP each time, while 0 gives one of the others who stand. When a fire enemy
    // picks two by element, wood hero 0 is always among them and the second is 1 or 2, but never
    // 4.
    const struct {
        const char* name;
        Type type;
        int32_t num;
        std::vector<float> parameter;
        Sets choices;
        ZibuAttribute attacker = Fire;
    } cases[] = {
        {"anybody", Type::RANDOM, 1, {1, 0, 0}, {{0}, {1}, {2}, {4}}},
        {"as many as there are", Type::RANDOM, 5, {1, 0, 0}, {{0, 1, 2, 4}}},
        {"all", Type::ALL, 1, {1, 0, 0}, {{0, 1, 2, 4}}},
        {"always the weakest", Type::HP, 1, {1.01f, 0, 0}, {{1}}},
        {"never the weakest", Type::HP, 1, {0, 0, 0}, {{0}, {2}, {4}}},
        {"whom fire burns", Type::ATTRIBUTE_COMPATIBLE, 1, {1.01f, 0, 0}, {{0}}},
        {"whom fire doesn't burn", Type::ATTRIBUTE_COMPATIBLE, 1, {0, 0, 1.01f}, {{1}}},
        {"whom darkness fears", Type::ATTRIBUTE_COMPATIBLE, 1, {0, 0, 1.01f}, {{4}}, Dark},
        {"and then others", Type::ATTRIBUTE_COMPATIBLE, 2, {1.01f, 0, 0}, {{0, 1}, {0, 2}}},
        {"one weak one first", Type::HP_ATTRIBUTE, 2, {0.2f, 1.01f, 0}, {{0, 1}}},
        {"of the weak ones, wood", Type::HP_ATTRIBUTE, 1, {0.3f, 1.01f, 0}, {{0}}},
        {"by type", Type::TYPE_ATTRIBUTE, 1, {2, 0, 0, 0}, {{4}}},
        {"then by element", Type::TYPE_ATTRIBUTE, 2, {2, 0, 1.01f, 0}, {{0, 4}, {1, 4}, {2, 4}}},
        {"one of many of a type", Type::TYPE_ATTRIBUTE, 1, {0, 0, 0, 0}, {{0}}},
    };
    for (const auto& test : cases)
        EXPECT_EQ(Choices(test.type, test.num, test.parameter, test.attacker), test.choices) << test.name;
}

TEST_F(TargetsTest, OneTargetTypeAvoidsTheLastTarget) {
    Hero(0, Wood);
    Hero(1, Wood);
    Hero(2, Fire);
    // Kept over the draws, as each choice depends on the one before. Fire prefers the two wood
    // heroes and may not take the same one twice running, so the slots must alternate 0, 1, 0, 1
    // or the other way round.
    int32_t last = -1;
    for (int i = 0; i < 20; ++i) {
        const auto slots = combat->attackTargetFactory.GetTarget(
            Type::ATTRIBUTE_COMPATIBLE_NO_HP, Enemy(0, Fire), combat->PrepareTargets(true), 1, {1.01f, 0, 0});
        ASSERT_EQ(slots.size(), 1u);
        EXPECT_NE(slots[0], last);
        EXPECT_NE(slots[0], 2);
        last = slots[0];
    }
}

TEST_F(TargetsTest, AMonstersRowTellsHowItAttacks) {
    Table("enemy_attack_setting",
          "n_id,n_attributes,n_attack_num,n_min_attack_num,n_max_attack_num,n_effect\n7,2,2,1,3,70\n");
    // Reads the table written just above. Before this call, id 7 couldn't be found with these
    // values.
    QuestMstDataManager::Instance()->EnemyAttackSettingList.Read();
    for (int32_t slot = 0; slot < 4; ++slot) Hero(slot);
    // Makes hero 2 the weakest. As the chance for the HP type is 0 below, he must never be hit.
    combat->Players[2].CurrHp = 5;

    NormalQuestMonsterMst row;
    row.AttackId = 7;
    row.AttackTarget = static_cast<int32_t>(Type::HP);
    row.AttackTargetChance = 0;
    ZibuAttackPattern pattern(Enemy(0), *combat, &row);
    // The same object is filled again in each draw. If the pattern added to the old targets
    // instead of replacing them, the counts would grow beyond 3.
    EnemyAttacks attacks;
    std::set<size_t> counts;
    for (int i = 0; i < 50; ++i) {
        pattern.GetAttackTargetResult(combat->PrepareTargets(true), attacks);
        counts.insert(attacks.Targets.size());
        // In row 7, n_attack_num 2 is the number of heroes hit by one attack, and the minimum 1
        // and maximum 3 limit how many attacks come in a round. All attacks of a round hit the
        // same heroes.
        for (const auto& targets : attacks.Targets) {
            EXPECT_EQ(targets.size(), 2u);
            EXPECT_EQ(targets, attacks.Targets[0]);
            EXPECT_EQ(std::ranges::count(targets, 2), 0) << "never the weakest";
        }
    }
    EXPECT_THAT(counts, ElementsAre(1, 2, 3));
    EXPECT_EQ(attacks.Attribute, Water);
    EXPECT_EQ(attacks.SkillId, 70);

    // An unknown id and an unknown type still give an attack: one blow on one hero, with Wood and
    // no skill. The values of row 7 must not remain from the calls before.
    pattern.SetAttackID(8);  // unknown
    pattern.SetAttackTargetType(static_cast<Type>(50));
    pattern.GetAttackTargetResult(combat->PrepareTargets(true), attacks);
    EXPECT_EQ(attacks.Targets.size(), 1u);
    EXPECT_EQ(attacks.Targets[0].size(), 1u);
    EXPECT_EQ(attacks.Attribute, Wood);
    EXPECT_EQ(attacks.SkillId, -1);
}

TEST_F(TargetsTest, SidewaysAttacksHitNeighbours) {
    for (int32_t slot : {0, 1, 3}) Hero(slot);
    // The taunt fixes the middle of the attack at hero 1, which makes the results below certain.
    Attach(combat->Players[1], BuffType::Taunt);
    EnemyAttacks attacks;
    const auto targets = [&](ZibuAttackPattern&& pattern) {
        pattern.GetAttackTargetResult(combat->PrepareTargets(true), attacks);
        // Returns a copy, so a result doesn't change when the next pattern fills the shared
        // attacks.
        return attacks.Targets[0];
    };
    ZibuCombatUnit& enemy = Enemy(0);
    EXPECT_THAT(targets(ZibuAttackPaternSideways(1, enemy, *combat)), ElementsAre(1));
    // Slot 2 is empty, so the second place goes to the neighbour on the other side. A width of 5
    // takes all three heroes there are.
    EXPECT_THAT(targets(ZibuAttackPaternSideways(2, enemy, *combat)), ElementsAre(1, 0));
    EXPECT_THAT(targets(ZibuAttackPaternSideways(5, enemy, *combat)), UnorderedElementsAre(0, 1, 3));

    // The pairs are the same both times and only the turn differs: turn 2 hits hero 1 alone, turn
    // 3 also his neighbour.
    combat->Turn = 2;
    EXPECT_THAT(targets(ZibuAtternTurn({{0, 0}, {1, 2}}, enemy, *combat)), ElementsAre(1));
    combat->Turn = 3;
    EXPECT_THAT(targets(ZibuAtternTurn({{0, 0}, {1, 2}}, enemy, *combat)), ElementsAre(1, 0));
}

}  // namespace
