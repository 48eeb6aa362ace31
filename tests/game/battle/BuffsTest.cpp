/*
 * Checks how buffs start, replace each other, change HP and run out, for heroes and for enemies.
 * The fixture fills a small buff library; tests attach its rows by id through the skill controller
 * or add hand-made buffs with Attach, and each call of PlayerUpdateBuff or EnemyUpdateBuff then
 * stands for one turn. A buff that has ended can stay in BuffAttached until such a call, so the
 * tests tell being in the list from having turns left.
 */
#include <gmock/gmock.h>

#include "data/masterdata/ZibuSkillManager.h"
#include "tests/game/battle/CombatTest.h"

using namespace game;
using testing::ElementsAre;

namespace {

class BuffsTest : public CombatTest {
protected:
    BuffsTest() {
        for (const char* none :
             {"character_skill_main", "enemy_skill_main", "skill_damage_heal", "skill_board"})
            Table(none, "n_id\n");
        Table("skill_buff", "n_id,n_skill_id\n");
        // A new Defend buff ends all others, a new Attack buff only those of the same direction. Dodge buffs
        // add up.
        Table(
            "buff_library",
            "n_id,n_skill_id,n_buff_type,n_turn,n_each_turn,n_change_percentage,n_change_value,n_buff_judge\n"
            "1,1,0,2,,5000,,1\n2,2,0,2,,1000,,1\n3,3,0,2,,-3000,,2\n"
            "4,4,1,2,,1000,,1\n5,5,1,2,,-1000,,2\n"
            "6,6,6,2,,1000,,1\n7,7,6,2,,1000,,1\n"
            "8,8,19,2,,,,1\n9,9,20,2,,,,1\n10,10,13,2,,,,2\n11,11,5,-1,,,,1\n");
        // Set up last, because AttachBuff later looks up the rows above by their ids.
        SetUp<ZibuSkillManager>();
    }
    // Goes through AttachBuff, unlike the fixture's Attach, so the rules by which one buff ends
    // another apply, in the order of the ids.
    void AttachAll(ZibuCombatUnit& unit, std::initializer_list<int32_t> buffIds) {
        for (const int32_t id : buffIds) skills->AttachBuff(unit.BuffAttached, id);
    }
    // Goes by the turns left, since a replaced buff is still in the list with none. Buff 11 counts
    // as live too, although its row says -1 turns.
    static std::vector<int32_t> Live(const ZibuCombatUnit& unit) {
        std::vector<int32_t> ids;
        for (const ZibuBuff& buff : unit.BuffAttached)
            if (buff.CurrTurn > 0) ids.push_back(buff.Id);
        return ids;
    }
};

TEST_F(BuffsTest, SomeBuffsEndOthersOfTheirKind) {
    const struct {
        const char* name;
        std::initializer_list<int32_t> attached;
        std::vector<int32_t> live;
    } cases[] = {
        {"the newest of those that help", {1, 2}, {2}},
        {"one that harms beside it", {1, 3}, {1, 3}},
        {"whichever way they point", {4, 5}, {5}},
        {"both", {6, 7}, {6, 7}},
        {"again", {1, 2, 1}, {1}},
        {"all that help are taken away", {1, 3, 6, 8}, {3}},
        {"all that harms is taken away", {1, 3, 6, 9}, {1, 6}},
        {"twice in a turn", {3, 9, 3, 9}, {}},
        {"an unknown one", {1, 99}, {1}},
    };
    for (const auto& test : cases) {
        ZibuCombatUnit& unit = Hero(0);
        // Hero refills the values of the slot but leaves its buffs, so those of the case before
        // must go.
        unit.BuffAttached.clear();
        AttachAll(unit, test.attached);
        EXPECT_EQ(Live(unit), test.live) << test.name;
    }

    // A replaced buff still adds to values until the turn is over, but sleep and stun end at once.
    ZibuCombatUnit& unit = Hero(1);
    // Percentages in the table are ten-thousandths: 5000 and 1000 are 0.5 and 0.1, so a power of
    // 1000 gives 500 + 100 = 600. After the update only the 100 of buff 2 is left.
    AttachAll(unit, {1, 2, 10, 9});
    EXPECT_FLOAT_EQ(skills->PlayerBuffAtk(1), 600);
    EXPECT_FALSE(combat->IsSleepOrStun(unit));
    combat->PlayerUpdateBuff();
    EXPECT_FLOAT_EQ(skills->PlayerBuffAtk(1), 100);
}

TEST_F(BuffsTest, BuffsLastTheirTurns) {
    ZibuCombatUnit& unit = Enemy(3);
    AttachAll(unit, {1, 10, 11});
    // The first update after attaching clears IsJustAdd and uses up no turn, which is why buff 10
    // with its two turns ends in the third.
    EXPECT_THAT(combat->EnemyUpdateBuff().EnemyBuff[3], ElementsAre());
    EXPECT_FALSE(unit.BuffAttached.Find(1)->IsJustAdd);
    // Buff 1 gets its two turns back here. If this set the flag again, it would sit out the next
    // update and end one later than buff 10.
    AttachAll(unit, {1});
    EXPECT_FALSE(unit.BuffAttached.Find(1)->IsJustAdd) << "it is only renewed";
    EXPECT_THAT(combat->EnemyUpdateBuff().EnemyBuff[3], ElementsAre());
    EXPECT_THAT(combat->EnemyUpdateBuff().EnemyBuff[3], ElementsAre(1, 10));
    for (int i = 0; i < 50; ++i) combat->EnemyUpdateBuff();
    EXPECT_EQ(Live(unit), std::vector{11});

    unit.CurrHp = 0;
    AttachAll(unit, {1});
    combat->EnemyUpdateBuff();
    EXPECT_EQ(unit.BuffAttached.Find(1)->CurrTurn, 2) << "nothing happens to the fallen";
}

TEST_F(BuffsTest, SomeBuffsChangeHpInEachTurn) {
    // Changes are based on 1000, not on the current 500 HP: poison takes 1000 * 0.05 + 10 = 60.
    // Confusion follows the damage formula with the unit's own values: 1000 * 20 / 120 = 166.67,
    // and 0.6 of that is 100.
    const struct {
        const char* name;
        BuffType type;
        float percentage, value;
        int32_t titanLevel;
        float change;
    } cases[] = {
        {"poison", BuffType::Damage, 0.05f, 10, 0, -60},
        {"a titan's", BuffType::Damage, 0.05f, 5, 3, -80},
        {"a high titan's", BuffType::Damage, 0.05f, 5, 12, -355},
        {"regeneration", BuffType::Heal, 0.05f, 10, 0, 60},
        {"confusion", BuffType::Chaos, 0.6f, 0, 0, -100},
        {"anything else", BuffType::Attack, 0.6f, 5, 0, 0},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        ZibuCombatUnit& unit = Enemy(0);
        unit.CurrHp = 500;
        // Set in each round, as Enemy restores the level but not this flag.
        unit.IsTitan = test.titanLevel > 0;
        if (unit.IsTitan) unit.Level = test.titanLevel;
        unit.BuffAttached.clear();
        // The single turn is enough: the buff acts in the same update that removes it.
        Attach(unit, test.type, test.percentage, test.value).IsRunEveryTurn = true;
        const BuffUpdateResult& result = combat->EnemyUpdateBuff();
        EXPECT_FLOAT_EQ(unit.CurrHp, 500 + test.change);
        EXPECT_EQ(result.EnemyHpChange[0].size(), test.change == 0 ? 0u : 1u);
        EXPECT_TRUE(unit.BuffAttached.empty());

        if (test.change >= 0) continue;
        unit.CurrHp = 500;
        Attach(unit, test.type, test.percentage, test.value).IsRunEveryTurn = true;
        // Two turns, so that the protection cannot run out in the very update it is tested in.
        Attach(unit, BuffType::Invincible).CurrTurn = 2;
        combat->EnemyUpdateBuff();
        EXPECT_EQ(unit.CurrHp, 500) << "invincible";
    }
}

TEST_F(BuffsTest, StandKeepsOneHpAndThenHeals) {
    ZibuCombatUnit& hero = Hero(0);
    AttachAll(hero, {1, 3});
    Attach(hero, BuffType::Stand, 0.3f).CurrTurn = 2;
    hero.AddHp(-5000);
    combat->PlayerUpdateBuff();
    EXPECT_EQ(hero.CurrHp, 1);
    // Both have two turns again and cannot run out in the next update, so buff 3 is lost only
    // through the end of Stand. That end also gives 1000 * 0.3 = 300 HP on top of the 1 he has.
    AttachAll(hero, {1, 3});
    const BuffUpdateResult& result = combat->PlayerUpdateBuff();
    EXPECT_FLOAT_EQ(hero.CurrHp, 301);
    ASSERT_EQ(result.PlayerHpChange[0].size(), 1u);
    EXPECT_FLOAT_EQ(result.PlayerHpChange[0][0].Change, 300);
    EXPECT_EQ(Live(hero), std::vector{1}) << "what harmed him is gone";

    // An enemy gets no HP when its Stand buff ends, and nobody does when the buff was ended early.
    Attach(Enemy(0), BuffType::Stand, 0.3f);
    combat->Enemies[0].CurrHp = 10;
    combat->EnemyUpdateBuff();
    EXPECT_EQ(combat->Enemies[0].CurrHp, 10);
    // No turns left is how a buff looks that another one has ended.
    Attach(hero, BuffType::Stand, 0.3f).CurrTurn = 0;
    combat->PlayerUpdateBuff();
    EXPECT_FLOAT_EQ(hero.CurrHp, 301);
}

}  // namespace
