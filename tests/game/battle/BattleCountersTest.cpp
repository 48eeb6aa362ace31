/*
 * Checks three counters of a battle by themselves, without a board or units: how treasure is
 * spread over the monsters, how damage is turned into whole numbers, and when star conditions are
 * met. Most tests feed a table of cases to the counter and compare the totals.
 */
#include <gtest/gtest.h>

#include "game/battle/DamageTally.h"
#include "game/battle/QuestStar.h"
#include "game/battle/QuestTreasure.h"

using namespace game;

namespace {

// "3 -1 2/": what each slot of each wave leaves, boxes as they are and resources below 0.
std::string Spread(const QuestTreasure& treasure) {
    std::string text;
    for (int32_t wave = 0; wave < static_cast<int32_t>(treasure.Waves().size()); ++wave) {
        // Get gives null for a slot without a monster, which leaves no number in the text. The
        // difference of both counts is enough, since in these cases a monster carries either boxes
        // or resources.
        for (int32_t slot = 0; slot < 5; ++slot)
            if (const auto* left = treasure.Get(wave, slot))
                text += (text.empty() || text.back() == '/' ? "" : " ") +
                        std::to_string(left->BoxNum - left->ResourceNum);
        // The slash ends a wave, and also tells the next number to go without a space in front.
        text += '/';
    }
    return text;
}

// Boxes and resources go to the first monsters in turn, across waves, with the larger part first.
// In the first case the 5 boxes become 3 and 2 for monsters one and three, the 3 resources become
// 2 and 1 for monsters two and four, and the fifth gets nothing.
TEST(QuestTreasureTest, TheFirstMonstersCarryMostTreasure) {
    const struct {
        std::vector<std::vector<int32_t>> waves;
        int32_t boxes, resources;
        const char* spread;
    } cases[] = {
        {{{11, 12, 13}, {14, 15}}, 5, 3, "3 -2 2/-1 0/"},
        {{{11, 0, 12}, {0, 0, 0, 0, 13}},
         1,
         0,
         "1 0/0/"},                  // nobody stands in an empty slot, nor takes anything
        {{{0, 0, 11}}, 4, 7, "4/"},  // the resources find nobody
        {{{11}, {12}, {13}, {14}}, 4, 5, "2/-3/2/-2/"},
        {{{11, 12}}, 0, 0, "0 0/"},
        {{}, 3, 3, ""},
    };
    for (const auto& test : cases) {
        QuestTreasure treasure;
        for (const auto& wave : test.waves) treasure.AddWave(wave);
        // Has to follow the last AddWave, since the shares depend on the monsters of later waves
        // too.
        treasure.Share(test.boxes, test.resources);
        EXPECT_EQ(Spread(treasure), test.spread);
    }
}

// The arguments are the current wave and the monsters still standing in it. Each wave has three
// monsters, as zeros don't count, so wave 1 with one left gives 6 - 1 = 5. Past the last wave the
// total stays 9.
TEST(QuestTreasureTest, CountsKilledMonsters) {
    QuestTreasure treasure;
    for (int i = 0; i < 3; ++i) treasure.AddWave({11, 0, 12, 0, 13});
    EXPECT_EQ(treasure.Killed(0, 3), 0);
    EXPECT_EQ(treasure.Killed(1, 1), 5);
    EXPECT_EQ(treasure.Killed(2, 0), 9);
    EXPECT_EQ(treasure.Killed(3, 0), 9);
}

// Changes are negative for lost health, while Damage is positive, so a heal lowers it and can take
// it below 0. Fractions add up within a slot: 300.4 and 200.4 make 500.8, which counts as 501, and
// three hits of 0.4 still make 1.
TEST(DamageTallyTest, CutsEachHitAndCarriesTheRest) {
    const struct {
        std::vector<float> changes;
        int32_t damage;
    } cases[] = {
        {{-300.4f, -200.4f}, 501},  {{-10.5f}, 10}, {{-300, 100}, 200},
        {{-0.4f, -0.4f, -0.4f}, 1}, {{50}, -50},
    };
    for (const auto& test : cases) {
        DamageTally tally;
        for (const float change : test.changes) tally.Add(2, change);
        EXPECT_EQ(tally.Damage(), test.damage);
    }
    DamageTally tally;
    for (int32_t slot = 0; slot < 5; ++slot) tally.Add(slot, -10.6f);
    // Each slot turns 10.6 into 11, and 5 * 11 = 55. Rounding the sum of 53 would give less.
    EXPECT_EQ(tally.Damage(), 55) << "each enemy is rounded by itself";
}

// Two skills, one fever and one item were used. A plain condition asks for at least the number, so
// USE_SKILL holds from 0 to 2; its MAX form asks for at most the number and holds from 2 on.
TEST(QuestStarTest, EachConditionHasItsRangeOfNumbers) {
    QuestStar stars;
    stars.OnUseSkill();
    stars.OnUseSkill();
    stars.OnUseFeverTime();
    stars.OnUseItem();
    using enum QuestStar::QuestCondition;
    const struct {
        int32_t condition, least, most;  // the numbers with which it is met
    } cases[] = {
        {CONTINUE, 0, 9},       {USE_SKILL, 0, 2},          {USE_SKILL_MAX, 2, 9}, {FEVER_TIME_Lv1, 0, 1},
        {USE_ITEM, 0, 1},       {USE_ITEM_MAX, 1, 9},       {PLAYER_DIED, 0, 9},   {BOSS_DEAD_BY_SKILL, 0, 0},
        {FIRE_ATTRIBUTE, 0, 0}, {DARK_ATTRIBUTE_MAX, 0, 9},
    };
    for (const auto& test : cases)
        for (int32_t number = 0; number < 10; ++number)
            EXPECT_EQ(stars.IsClear(test.condition, number), number >= test.least && number <= test.most)
                << test.condition << " with " << number;
    // Conditions 0 and 20 are outside the known range and are never met.
    EXPECT_FALSE(stars.IsClear(0, 0));
    EXPECT_FALSE(stars.IsClear(20, 0));

    EXPECT_TRUE(stars.IsAllClear()) << "a dungeon asks for nothing";
    // With one argument, IsClear takes the index of a star added by addStartInfo, not a condition,
    // and no star has been added yet.
    EXPECT_FALSE(stars.IsClear(0));
    stars.addStartInfo(PLAYER_DIED, 5);
    stars.addStartInfo(CONTINUE, 0);
    EXPECT_TRUE(stars.IsAllClear());
    // One death breaks this star although its number is 5, so the number doesn't act as an
    // allowance here.
    stars.OnPlayerDead();
    EXPECT_FALSE(stars.IsClear(0));
    stars.OnGameContinue();
    EXPECT_FALSE(stars.IsClear(1));
}

}  // namespace
