/*
 * Tests the special behaviour of bosses by calling the hooks of BossTemplate directly, in place of
 * a running battle. The fixture writes small tables, builds the boss of slot 1 from them and lets
 * tests change health and turns by hand. A boss pairs conditions with features: a hook asks the
 * condition, and the feature acts if it is met. Effects appear in the unit's values, in the skills
 * recorded by Host, or in a screen added to the same object; some of them come only after further
 * frames.
 */
#include <gtest/gtest.h>

#include "game/battle/BossCondition.h"
#include "game/battle/BossStories.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/CombatHost.h"
#include "game/battle/HeadlessBattleScreen.h"
#include "game/battle/ZibuCombatUnit.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

// A stand-in for the battle that records the skills that bosses start.
class Host : public engine::Component, public CombatHost {
public:
    void RecordDamage(bool, int32_t, float) override {}
    // Keeps the slot and the skill in the order of the calls. Nothing is played, so tests can
    // check exactly what a boss asked for.
    void StartEnemySkill(ZibuCombatUnit& enemy, int32_t skillId) override {
        skills.emplace_back(enemy.Index, skillId);
    }
    void PreloadSoundBank(const std::string&) override {}

    std::vector<std::pair<int32_t, int32_t>> skills;
};

// A boss in slot 1 between two others.
class BossTest : public MstTest {
protected:
    // Three valid enemies with 1000 health each make thresholds easy to read: a ratio of 0.5 means
    // 500. The quest row is written here too, because Make looks up quest 101 and uses the result
    // directly.
    BossTest() {
        for (int32_t slot = 0; slot < 3; ++slot) {
            ZibuCombatUnit& enemy = combat.Enemies[slot];
            enemy.IsValid = true;
            enemy.Index = slot;
            enemy.BaseHp = enemy.CurrHp = 1000;
        }
        unit.IsBoss = true;
        unit.Power = 100;
        unit.Defense = 50;
        unit.MaxAp = 3;
        Quests("0", "0");
    }
    // The stories are shared between tests, and their callbacks may refer to variables of a test
    // that is over.
    ~BossTest() override { BossStories::Get() = {}; }

    static void Quests(const std::string& storyIn, const std::string& storyOut) {
        Table("normal_area", "n_id\n1\n");
        Table("normal_area_quest",
              "n_id,n_area_id,n_boss_story_in,n_boss_story_out\n101,1," + storyIn + "," + storyOut + "\n");
        // These tables have a header but no rows, so the manager can load them and finds nothing
        // in them.
        for (const char* other :
             {"normal_area_wave_setting", "reward_drop_material", "enemy_attack_setting", "titan_quest"})
            Table(other, "n_id\n");
    }
    // Makes the boss from columns of the monsters' table. The other columns have values that change nothing.
    BossTemplate& Make(const std::string& columns, const std::string& values) {
        // Both strings are parallel lists separated by commas. "n_mode_change_type" with "0"
        // becomes the header "n_id,n_mode_change_type,n_new_attack,n_new_def,n_mode_change_skill"
        // and the row "7,0,-1,-1,-1".
        std::string header = "n_id," + columns, row = "7," + values;
        for (const char* unchanged : {"n_new_attack", "n_new_def", "n_mode_change_skill"})
            if (header.find(unchanged) == std::string::npos) {
                // The check above looks for a part of the text, so a test that gives
                // n_new_attack_count has to give n_new_attack as well.
                header += std::string(",") + unchanged;
                row += ",-1";
            }
        Table("normal_area_monster_setting", header + "\n" + row + "\n");
        const auto& quests = SetUp<QuestMstDataManager>();
        // The unit owns the boss, so a second Make replaces the first, and the reference returned
        // earlier must not be used any more.
        unit.Boss = std::make_shared<Boss00000>(*quests.GetNormalQuestMst(1, 101),
                                                *quests.GetNormalMonster(7), 1, combat);
        unit.Boss->Initialize();
        return *unit.Boss;
    }
    template <class Condition, class... More>
    std::unique_ptr<Condition> When(More... more) {
        // Conditions take the combat manager and the unit first; the arguments of When follow
        // them.
        return std::make_unique<Condition>(combat, unit, more...);
    }
    void Steps(int frames) {
        for (int i = 0; i < frames; ++i) driver.Step();
    }

    engine::Object& root = engine::Object::Make("Battle");
    Host& host = root.Add<Host>();
    ZibuCombatManager& combat = root.Add<ZibuCombatManager>();
    // An alias for slot 1, so changes through unit are seen by conditions that look at the enemies
    // of the wave.
    ZibuCombatUnit& unit = combat.Enemies[1];
    // The hooks receive it by reference and write the time that the battle should wait. A later
    // call can set it back to 0.
    float wait = 0;
};

// The row says: at 50 percent health, attack becomes 300 and the count of turns 1. Of 1000 health,
// 501 is still too much and 500 is enough, so the limit itself counts as low.
TEST_F(BossTest, GrowsStrongerOnceItsHealthIsLow) {
    BossTemplate& boss =
        Make("n_mode_change_type,n_mode_change_num,n_new_attack,n_new_attack_count", "1,50,300,1");
    unit.CurrHp = 501;
    unit.CurrAp = 5;
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Power, 100);
    unit.CurrHp = 500;
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Power, 300);
    EXPECT_EQ(unit.MaxAp, 1);
    EXPECT_EQ(unit.CurrAp, 5) << "its count runs out first, with the turns that an item has bought";
    EXPECT_EQ(unit.Defense, 50) << "-1 changes nothing";
    // Set back by hand, so that a second change to 300 would be noticed.
    unit.Power = 100;
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Power, 100) << "each change comes once";
}

TEST_F(BossTest, RemembersThatItsHealthWasLow) {
    // A change of place waits for the end of the player's attack; a heal before doesn't prevent it.
    BossTemplate& boss = Make("n_mode_change_type,n_mode_change_num", "0,0");
    int32_t changes = 0;
    // Borrows the behaviour of a custom feature and changes just its type, because the type
    // decides which hook runs it.
    struct Change : BossFeatureCustom {
        using BossFeatureCustom::BossFeatureCustom;
        BossFeatureType GetFeatureType() const override { return BossFeatureType::POSITION_CHANGE; }
    };
    boss.AddBossFeature(When<BossConditionAcionHP>(0.5f), std::make_unique<Change>(unit, [&] { ++changes; }),
                        1);
    unit.CurrHp = 400;
    // The condition is met now, at 400 of 1000, but a feature of this type doesn't run in this
    // hook. It has to be remembered, since by the time of the next hook the health is 900 again.
    boss.OnAfterReceiveDamage(wait);
    EXPECT_EQ(changes, 0);
    unit.CurrHp = 900;
    boss.OnPlayerFinAttack(wait);
    // The remembered success is used up by the first call, so the second changes nothing.
    boss.OnPlayerFinAttack(wait);
    EXPECT_EQ(changes, 1);
}

TEST_F(BossTest, ConditionsOfTheWave) {
    const auto only = When<BossConditionActionBossOnly>();
    const auto dead = When<BossConditionActionEnemyDead>();
    const auto one = When<BossConditionActionNumUnitAlive>(1);
    const auto lowAndOnly = When<BossConditionActionHpAndBossOnly>(0.5f);
    EXPECT_FALSE(dead->IsAccomplished()) << "it hasn't counted yet";
    // Takes the number of living enemies as the starting point for later questions.
    dead->Initialize();
    unit.CurrHp = 100;
    combat.Enemies[0].CurrHp = 0;
    EXPECT_TRUE(dead->IsAccomplished());
    // The death was already reported by the question before, so asking again without another death
    // gives false.
    EXPECT_FALSE(dead->IsAccomplished());
    EXPECT_FALSE(only->IsAccomplished());
    combat.Enemies[2].CurrHp = 0;
    EXPECT_TRUE(only->IsAccomplished());
    EXPECT_TRUE(one->IsAccomplished());
    // The boss is low and the last one alive, but this condition also wants the others gone from
    // the wave, which happens when IsValid is cleared below.
    EXPECT_FALSE(lowAndOnly->IsAccomplished()) << "the fallen belong to the wave";
    combat.Enemies[0].IsValid = combat.Enemies[2].IsValid = false;
    EXPECT_TRUE(lowAndOnly->IsAccomplished());
    unit.CurrHp = 0;
    // The boss counts as one of the living, so with its own death the number falls from 1 to 0.
    EXPECT_FALSE(one->IsAccomplished());
}

TEST_F(BossTest, ConditionsOfTurnsAndHits) {
    combat.Turn = 1;
    // The intervals 2 and 3 take turns, counted from turn 1: 1 + 2 = 3, then 6, 8, 11 and 13. The
    // other condition is met at the multiples of 3.
    const auto loop = When<BossCondiionActionTurnLoopNum>(std::vector<int32_t>{2, 3});
    const auto every = When<BossConditionActionTurnNum>(3);
    std::vector<int32_t> loops, thirds;
    for (; combat.Turn <= 13; ++combat.Turn) {
        if (loop->IsAccomplished()) loops.push_back(combat.Turn);
        EXPECT_FALSE(loop->IsAccomplished()) << "a success is used up";
        if (every->IsAccomplished()) thirds.push_back(combat.Turn);
    }
    EXPECT_EQ(loops, (std::vector<int32_t>{3, 6, 8, 11, 13}));
    EXPECT_EQ(thirds, (std::vector<int32_t>{3, 6, 9, 12}));

    const auto hit = When<BossConditionActionBeAttacked>();
    EXPECT_FALSE(hit->IsAccomplished()) << "the first question only records";
    unit.CurrHp -= 1;
    // The health is compared with that of the previous question, so a loss of 1 is enough, and the
    // next question starts from the new value.
    EXPECT_TRUE(hit->IsAccomplished());
    EXPECT_FALSE(hit->IsAccomplished());
}

TEST_F(BossTest, FeaturesChangeTheDamage) {
    BossTemplate& boss = Make("n_mode_change_type", "0");
    const auto always = [&] { return When<BossConditionActionAllPass>(); };
    // Of these ratios, Fire uses 0.5 and Water 2, which turns 1000 into 500 and 2000.
    const BossFeatureDamage::Ratios ratios{1, 0.5f, 2, 1, 1, 1};
    boss.AddBossFeature(always(), std::make_unique<BossFeatureComboDamage>(unit, ratios, 0.1f));
    const struct {
        ZibuAttribute attribute;
        bool isSkill;
        int32_t combo;
        float damage;
    } cases[] = {
        {ZibuAttribute::Fire, false, 1, 500},
        {ZibuAttribute::Water, false, 1, 2000},
        {ZibuAttribute::Fire, false, 2, 1000},  // only the first erase
        {ZibuAttribute::Fire, true, -1, 1000},  // and no skills
    };
    for (const auto& test : cases)
        EXPECT_EQ(boss.BeforeReceiveDamage(test.attribute, 1000, test.isSkill, test.combo, wait),
                  test.damage);
    // The ratios are for damage that the boss receives, so its own attack stays at 100.
    EXPECT_EQ(boss.BeforeGiveDdamage(false, 100, wait), 100);

    // The charge grows with each attack, and a skill uses it up.
    auto charge = std::make_shared<BossFeatureCharge>(unit, 5);
    BossFeatureDamageData attack{.charge = 2};
    for (int i = 0; i < 4; ++i) charge->Execute(attack);
    // The charge is shared, because one feature fills it and the other reads and empties it. An
    // ordinary attack deals 200 and keeps the charge; the skill also deals 200 but spends it,
    // which leaves 100 for the attack after it.
    boss.AddBossFeature(always(), std::make_unique<BossFeatureChargeDamage>(unit, charge));
    EXPECT_EQ(boss.BeforeGiveDdamage(false, 100, wait), 200);
    EXPECT_EQ(boss.BeforeGiveDdamage(true, 100, wait), 200);
    EXPECT_EQ(boss.BeforeGiveDdamage(false, 100, wait), 100);
}

TEST_F(BossTest, FeaturesCanAlternateAndBeRemoved) {
    BossTemplate& boss = Make("n_mode_change_type", "0");
    using Turn = BossFeatureTurnLoop::TurnData;
    // The loop runs one entry for each OnTurnFin. The first sets Power to 7; the second adds twice
    // the Power to Defense, 50 + 7 * 2 = 64. The custom entry and the one with an unknown name
    // change nothing, but still take their turn.
    boss.AddBossFeature(
        When<BossConditionActionAllPass>(),
        std::make_unique<BossFeatureTurnLoop>(
            unit, std::vector<Turn>{{BossFeatureType::ASSIGN_PARAMEtER, {"Power", 7}},
                                    {BossFeatureType::PARAMETER_UP, {"Power", "Defense", 2.f}},
                                    {BossFeatureType::CUSTOM, {}},
                                    {BossFeatureType::ASSIGN_PARAMEtER, {"Wisdom", 7}}}));
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Power, 7);
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Defense, 64);
    boss.OnTurnFin(wait);  // there is no value "Wisdom"
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Defense, 64);

    // Features that remove others act after all other features, and can remove themselves.
    int32_t runs = 0;
    boss.AddBossFeature(When<BossConditionActionAllPass>(),
                        std::make_unique<BossFeatureRemoveFeature>(unit, BossFeatureType::CUSTOM));
    boss.AddBossFeature(When<BossConditionActionAllPass>(),
                        std::make_unique<BossFeatureRemoveFeature>(unit, BossFeatureType::REMOVE_FEATURE));
    boss.AddBossFeature(When<BossConditionActionAllPass>(),
                        std::make_unique<BossFeatureCustom>(unit, [&] { ++runs; }));
    // The custom feature runs in this call although its remover was added before it. Then the
    // removers take out the custom feature and themselves, so the next call finds nothing to run.
    boss.OnTurnFin(wait);
    boss.OnTurnFin(wait);
    EXPECT_EQ(runs, 1);
}

// The boss asks for its skill while damage is being computed, so the request is put off. The
// recorded pair is slot 1 and skill 55.
TEST_F(BossTest, SkillsWaitForTheNextFrame) {
    BossTemplate& boss = Make("n_mode_change_type,n_mode_change_skill", "9,55");
    boss.BeforeGiveDdamage(true, 100, wait);
    EXPECT_TRUE(host.skills.empty()) << "the skill that is being computed would be overwritten";
    Steps(2);
    EXPECT_EQ(host.skills, (std::vector<std::pair<int32_t, int32_t>>{{1, 55}}));
}

TEST_F(BossTest, AnUnknownConditionGivesNoSettings) {
    // The attack of 999 would show up in Power if the row were applied in spite of its unknown
    // type 10.
    BossTemplate& boss = Make("n_mode_change_type,n_new_attack", "10,999");
    boss.OnTurnFin(wait);
    EXPECT_EQ(unit.Power, 100);
    EXPECT_TRUE(driver.HasLogged("condition"));
}

TEST_F(BossTest, MovesBetweenFormationsWhenItWasHit) {
    struct Places : HeadlessBattleScreen {
        void SetEnemyPosition(int32_t, engine::Vec3) override {}
        void SetEnemyPosition(int32_t, int32_t formationId, int32_t place) override {
            EXPECT_EQ(place, 1);
            // The position may be set many times during one move, so only a change of formation is
            // recorded. A move to the same formation would therefore leave the list too short for
            // the size check below.
            if (formations.empty() || formations.back() != formationId) formations.push_back(formationId);
        }
        std::vector<int32_t> formations;
    };
    Places& screen = root.Add<Places>();
    BossTemplate& boss = Make("n_appear_action,n_appear_skill", "1,42");
    bool isDone = false;
    boss.OnEnterAnimeComplete(true, [&] { isDone = true; });
    // The entrance is reported as complete within the call, while the skill of the appearance
    // follows in later frames.
    EXPECT_TRUE(isDone);
    Steps(2);
    EXPECT_EQ(host.skills.size(), 1u);
    // The first call has no earlier health to compare with, so it can't tell a hit and just
    // records the value.
    boss.OnPlayerFinAttack(wait);
    EXPECT_EQ(wait, 0) << "it only looks at its health";
    for (int i = 0; i < 6; ++i) {
        boss.OnPlayerFinAttack(wait);
        EXPECT_EQ(wait, 0);
        unit.CurrHp -= 10;
        boss.OnPlayerFinAttack(wait);
        // The move takes 3 seconds, and the run of 4 lets it finish before the next round.
        EXPECT_EQ(wait, 3);
        driver.Run(4);
        EXPECT_EQ(screen.formations.size(), size_t(i + 1)) << "never the same place twice in a row";
        EXPECT_TRUE(screen.formations.back() >= 10 && screen.formations.back() <= 12);
    }
}

TEST_F(BossTest, SomeChangeTheirFigureAfterEachAttack) {
    struct Looks : HeadlessBattleScreen {
        // Records each change of figure with its monster id, including repeated changes to the
        // same one.
        void ChangeEnemySkeleton(int32_t, int32_t monsterId) override { seen.push_back(monsterId); }
        std::vector<int32_t> seen;
    };
    Looks& screen = root.Add<Looks>();
    unit.NewMonsterId = 9;
    const struct {
        const char* row;
        // In three rounds, the row with type 8 changes the figure each time and the row with type
        // 9 just once.
        std::vector<int32_t> seen;
    } cases[] = {{"8,9", {9, 9, 9}}, {"9,9", {9}}};
    for (const auto& [row, seen] : cases) {
        screen.seen.clear();
        BossTemplate& boss = Make("n_mode_change_type,n_new_image", row);
        for (int i = 0; i < 3; ++i) {
            boss.OnTurnFin(wait);
            boss.OnAfterAttack(unit, wait);
            // The change of figure isn't made within the hooks, so some frames have to pass before
            // the list is complete.
            Steps(2);
        }
        EXPECT_EQ(screen.seen, seen) << row;
    }
}

TEST_F(BossTest, TheLastStoryPlaysWhenNoEnemyIsLeft) {
    Quests("3", "4");
    BossTemplate& boss = Make("n_mode_change_type", "0");
    std::vector<int32_t> told;
    std::function<void()> end;
    // Story 3, for the entrance, is refused and story 4, for the exit, is allowed, so the list of
    // told stories shows which one was asked for.
    BossStories::Get().CanPlayStory = [](int32_t id) { return id == 4; };
    BossStories::Get().EnterBossStory = [&](int32_t id, bool, std::function<void()> done) {
        told.push_back(id);
        // The callback is kept instead of being called, so the test decides when the story ends.
        end = std::move(done);
    };
    EXPECT_EQ(BossTemplate::DueToExit(combat, 0), nullptr) << "others still stand";
    combat.Enemies[0].CurrHp = unit.CurrHp = 0;
    // The second argument is the slot of the enemy that is leaving. Enemy 2 still has its health
    // here, but is left out when the others are checked, so nobody else stands and the fallen boss
    // gets its exit.
    ASSERT_EQ(BossTemplate::DueToExit(combat, 2).get(), &boss) << "the last one needn't be the boss";
    bool isDone = false;
    boss.OnExit([&] { isDone = true; });
    EXPECT_EQ(told, (std::vector<int32_t>{4}));
    EXPECT_EQ(BossTemplate::DueToExit(combat, 2), nullptr) << "once";
    // The exit waits for the story, and is reported as done only when the story calls back.
    EXPECT_FALSE(isDone);
    end();
    EXPECT_TRUE(isDone);
}

}  // namespace
