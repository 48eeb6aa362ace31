/*
 * Tests how damage, falling enemies, enemy attacks and skills are shown, without the real battle
 * behind them. The fixture builds a stage from layout text, with Battle standing in for the logic
 * and recording what it is told. A test fills in a result, sets the HP the units have after it,
 * starts the show and then lets the clock run. It checks numbers, bars, cards and skeletons at
 * moments between the steps of the show. The DamageShow and EnemyShow objects are shared by
 * AttackShow and SkillShow, so all of them work on the same stage.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Classes.h"
#include "game/battle/BossStories.h"
#include "game/battle/BossTemplate.h"
#include "game/battlescreen/AttackShow.h"
#include "game/battlescreen/AttributeSprites.h"
#include "game/battlescreen/SkillShow.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Vec2;

namespace {

using Told = std::vector<std::string>;

// Keeps what would fly or be played on the real screen as plain values. A cut-in reports inside
// the call, so operations that include one don't wait for it.
struct Stage : BattleStage {
    void SetAtkBg(int) override {}
    void SetTapCount() override {}
    void FlyTreasure(int enemy, bool isBox) override {
        treasure.push_back(engine::Format("{0} {1}", enemy, isBox ? "box" : "resource"));
    }
    void PlayCutin(const ZibuCombatUnit&, const char* state, std::function<void()> done) override {
        cutin = state;
        done();
    }
    Told treasure;
    std::string cutin;
};

// A stand-in for the battle, with what the screen calls in it.
struct Battle : engine::Component, BattleControls {
    bool IsAcceptInput() const override { return false; }
    void SetAcceptInput(bool) override {}
    bool IsAutoPlay() const override { return false; }
    void SetAutoplay(bool) override {}
    void LaunchPlayerSkill(int32_t) override {}
    void LaunchGuestSkill() override {}
    void LaunchBattleItem(int32_t, int32_t) override {}
    void SwitchToFever() override {}
    void GiveupQuest() override {}
    bool IsPvpTimeOut() const override { return false; }
    bool IsTitanTimeOut() const override { return false; }
    void ForceTutorialFeverMax() override {}
    void ForceTutorialSkillMax() override {}
    void OnEnemyHit(int32_t enemy, float remain) override {
        told.push_back(engine::Format("hit {0} {1}", enemy, remain));
    }
    void OnEnemyFormChanged(int32_t enemy, int32_t monster) override {
        told.push_back(engine::Format("form {0} {1}", enemy, monster));
    }
    void OnEnemyFormShown(int32_t enemy, int32_t monster) override {
        told.push_back(engine::Format("shown {0} {1}", enemy, monster));
    }
    engine::Sequence SkillBoardChange(int32_t cell, int32_t, ZibuAttribute, PieceSpecial) override {
        told.push_back(engine::Format("cell {0}", cell));
        engine::Sequence change;
        // Stands for the time a change of the board takes. A skill's damage has to wait for these
        // 0.4 s, which one of the tests below measures.
        change.AppendInterval(0.4f);
        return change;
    }
    void CheckSpecialDropVFX() override {}
    // The index is ignored: all enemies have the same treasure, and a test sets it before one
    // falls.
    const QuestTreasureInfo* GetMonsterTreasure(int32_t) const override { return &treasure; }

    Told told;
    QuestTreasureInfo treasure;
};

// Three members against three enemies of 100 HP each.
class FightShow : public testing::Test {
protected:
    // The stage with its fighters, before anything is shown on it.
    Stage* MakeStage() {
        AddGameClasses();
        // The layout below names both classes as components, so they have to be registered before
        // it is parsed.
        engine::Classes::Add<Stage>("Stage");
        engine::Classes::Add<Battle>("Battle");
        driver.AddResource("motion/Foe.figure",
                           "part body 0,0\npoint hit 0,100 on body\n"
                           "animation idle\n  body x 0:0 1:0\nanimation attack\n  body x 0:0 1:0\n"
                           "animation damage\n  body x 0:0 0.3:0\nanimation defeat\n  body x 0:0 2:0\n");
        std::string places;
        // Every slot gets a card and a display, 120 apart with slot 2 in the middle: slot 0 is at
        // -240. Fighters are put into the first three alone, so slot 4 stays empty.
        for (int i = 0; i < BattleStage::Slots; ++i) {
            places += engine::Format(
                "<Use layout='battle/PlayerCard' name='PlayerCard{0}' pos='{1} -300'/>"
                "<Use layout='battle/EnemyDisplay' name='EnemyDisplay{0}' pos='{1} 300'/>",
                i, 120 * (i - 2));
        }
        engine::Object& root = *engine::Layout::Parse(
                                    "<Object component='ZibuCombatManager ZibuEffectController Battle Stage'>"
                                    "<Object name='_enemyContainer'/><Object name='_effectContainer'/>"
                                    "<Canvas>" +
                                        places +
                                        "<Object name='_movableGroundCenter'/>"
                                        "<Object name='_onPlayerSkillPos'/></Canvas></Object>",
                                    "test")
                                    ->Instantiate();
        // Set here already because Bar(), called further down, reads it. The member's initialiser
        // then stores the same pointer again.
        stage = root.Get<Stage>();
        stage->_enemyPrefabs[1] = engine::Layout::Parse("<Figure figure='Foe'/>", "foe");
        for (int i = 0; i < 3; ++i) {
            for (ZibuCombatUnit* unit : {&stage->PlayerUnit(i), &stage->EnemyUnit(i)}) {
                unit->IsValid = true;
                unit->Index = i;
                // With 100 HP, a share in a result and the HP on a card differ just by a factor of
                // 100: 0.4 is 40.
                unit->CurrHp = unit->BaseHp = 100;
                unit->Attribute = ZibuAttribute::Fire;
            }
            stage->CreateSkeleton(i, 1)->GetObject().SetActive(true);
            stage->Enemy(i)._enemyHpBar = Bar(i, "HpBar");
            stage->Enemy(i)._enemySkillBar = Bar(i, "SkillBar");
        }
        driver.Step(2);
        return stage;
    }

    engine::Image* Bar(int enemy, const char* name) {
        return stage->Enemy(enemy).GetObject().Find("NormalStatus")->Find(name)->Get<engine::Image>();
    }
    std::function<void()> Tell(const std::string& what) {
        const double start = engine::Clock::Time();
        return
            [=, this] { told.push_back(engine::Format("{0} {1:0.0}", what, engine::Clock::Time() - start)); };
    }
    // Numbers that rise from an enemy now, oldest first.
    Told Numbers(int enemy) {
        Told texts;
        for (const auto* text : stage->Enemy(enemy)._enemyDamageCenter->GetAllBelow<engine::Text>(false))
            texts.push_back(text->GetText());
        return texts;
    }
    static UnitSkillDamage Change(int slot, float change, float remain, bool isPlayer = false) {
        UnitSkillDamage unit(slot, isPlayer);
        unit.IsValid = true;
        unit.Change = change;
        unit.Remain = remain;
        unit.Curr = remain * 100;
        unit.Killed = remain <= 0;
        return unit;
    }
    // What a member's card tells of him.
    void ExpectCard(int member, const char* hp, float bar) {
        const PlayerCard& card = stage->Card(member);
        const bool isGrey = card._playerCards->GetMaterial().look == engine::Material::Look::Grey;
        EXPECT_EQ(card._playerHpNum->GetText(), hp) << member;
        EXPECT_FLOAT_EQ(card.Hp(), bar) << member;
        EXPECT_EQ(isGrey, bar == 0) << member;
    }
    // Changes the unit and nothing on the screen. The battle has finished its calculation before a
    // show begins, so tests call this before they start one.
    void Fell(int enemy) { stage->EnemyUnit(enemy).CurrHp = 0; }
    bool IsSeen(int enemy) { return stage->Skeleton(enemy)->GetObject().IsActive(); }

    Driver driver;
    // Members are initialised in the order of their declaration. MakeStage() uses driver, and
    // battle and the four shows need the finished stage, so this line has to stay between them.
    Stage* stage = MakeStage();
    Battle* battle = stage->Get<Battle>();
    DamageShow damage{*stage};
    EnemyShow enemies{*stage};
    AttackShow attacks{*stage, damage, enemies};
    SkillShow skills{*stage, damage, enemies};
    Told told;
};

TEST_F(FightShow, EachKindOfHitHasItsTextAndSize) {
    // Damage is cut to a whole number, 7.9 to 7, but anything between 0 and 1 is shown as 1. A
    // miss hides a critical hit, and critical hides strong. A damage of 0 has no label at all. The
    // two large negative values select a text instead of a number. Hits labelled critical or
    // strong are larger, 28 instead of 20.
    const struct {
        float damage;
        int hitAttr;
        bool isMiss, isCritical;
        const char* text;
        float size;
    } cases[] = {
        {0.4f, 0, false, false, "1", 20},
        {7.9f, 0, false, false, "7", 20},
        {5, 0, true, true, "Miss", 20},
        {-10001, 0, false, false, "Hero Miss", 20},
        {-5001, 0, false, true, "Invincible", 20},
        {12, 1, false, true, "Critical\n12", 28},
        {12, 1, false, false, "Strong\n12", 28},
        {12, -1, false, false, "Weak\n12", 20},
        {0, 1, false, true, "0", 20},
    };
    for (const auto& [value, hitAttr, isMiss, isCritical, text, size] : cases) {
        damage.ShowPieceDamage({.EnemyId = 0,
                                .Damage = value,
                                .Remain = 1,
                                .HitAttr = hitAttr,
                                .IsMiss = isMiss,
                                .IsCritical = isCritical});
        const auto shown = stage->Enemy(0)._enemyDamageCenter->GetAllBelow<engine::Text>(false);
        ASSERT_EQ(shown.size(), 1u);
        EXPECT_EQ(shown[0]->GetText(), text);
        EXPECT_EQ(shown[0]->FontSize(), size) << text;
        // A number is gone after this time. The next case relies on that, as it expects exactly
        // one text.
        driver.Run(1.2);
        EXPECT_TRUE(Numbers(0).empty());
    }
}

// No two visible numbers have the same label, even when so many hits follow that the labelled number is
// reused.
TEST_F(FightShow, OnlyOneNumberAtATimeHasTheSameLabel) {
    const auto strike = [&](bool isCritical) {
        damage.ShowPieceDamage(
            {.EnemyId = 0, .Damage = 5, .Remain = 1, .HitAttr = 1, .IsCritical = isCritical});
    };
    // The second critical hit finds the label in use and shows a bare 5. The third isn't critical,
    // so with HitAttr 1 it takes the other label, which is still free.
    strike(true), strike(true), strike(false);
    EXPECT_THAT(Numbers(0), testing::UnorderedElementsAre("Critical\n5", "5", "Strong\n5"));
    // Enough hits to use every text again, including the one that had the label. Once all have
    // gone, the next critical hit must get its label back; a label still counted as visible would
    // leave it a bare 5.
    for (int i = 0; i < EnemyDisplay::MAX_DAMAGE_TEXT; ++i) strike(true);
    driver.Run(1.2);
    strike(true);
    EXPECT_EQ(Numbers(0), Told{"Critical\n5"});
}

TEST_F(FightShow, HitsLowerTheBarAndAreReportedToTheBattle) {
    const auto strike = [&](float remain, bool isMiss = false) {
        damage.ShowPieceDamage({.EnemyId = 1, .Damage = 5, .Remain = remain, .IsMiss = isMiss});
    };
    strike(0.3f);
    driver.Step(3);
    strike(0.6f);  // an earlier hit, shown later
    strike(0.5f, true);
    // The bar ends at 0.3 because a later hit with a higher share doesn't raise it. The battle
    // hears of both hits in the order they are shown, but not of the miss.
    driver.Run(0.5);
    EXPECT_FLOAT_EQ(Bar(1, "HpBar")->Fill(), 0.3f);
    EXPECT_EQ(battle->told, (Told{"hit 1 0.3", "hit 1 0.6"}));
}

TEST_F(FightShow, AnEnemyFallsFadesAndLeavesItsTreasure) {
    battle->treasure = {.BoxNum = 1, .ResourceNum = 2};
    Fell(0);
    enemies.ShowEnemyKilled({true}, Tell("fallen"));
    // The defeat animation lasts 2 s and the enemy is gone at 2.3 s. At 2.2 s it is therefore
    // still visible, and the treasure hasn't left it.
    driver.Run(2.2);
    EXPECT_TRUE(IsSeen(0));
    EXPECT_TRUE(stage->treasure.empty());
    driver.Run(0.2);
    EXPECT_FALSE(IsSeen(0));
    EXPECT_EQ(told, Told{"fallen 2.3"});
    // The box flies from the enemy, while the resources go straight into the stage's count, with
    // no entry for them here.
    EXPECT_EQ(stage->treasure, Told{"0 box"});
    EXPECT_EQ(stage->_addResource, 2);
}

// Each entry of the result gets a number of its own. An enemy that the last one kills falls right after it.
TEST_F(FightShow, EachDamageByABuffIsShownSeparately) {
    BuffUpdateResult result;
    result.EnemyHpChange[0] = {Change(0, 1, 0.5f), Change(0, 2, 0.2f), Change(0, 3, 0)};
    result.EnemyHpChange[2] = {Change(2, 9, 0)};
    result.PlayerHpChange[1] = {Change(1, 4, 0.4f, true)};
    stage->PlayerUnit(1).CurrHp = 40;
    stage->EnemyUnit(2).IsBoss = true;
    Fell(0), Fell(2);
    skills.SyncBuffResult(result, Tell("over"));
    // The numbers come about 0.3 s apart, so the checks at 0.25, 0.55 and 0.85 s find one, two and
    // three of them. The earlier ones are still rising then.
    driver.Run(0.25);
    EXPECT_EQ(Numbers(0), Told{"1"});
    driver.Run(0.3);
    EXPECT_EQ(Numbers(0).size(), 2u);
    driver.Run(0.3);
    EXPECT_EQ(Numbers(0).size(), 3u);
    // Now 3.15 s have passed. Enemy 0 was killed by the last of its three entries and has had time
    // to fall and fade; the boss was killed by its first and still stands.
    driver.Run(2.3);
    EXPECT_FALSE(IsSeen(0));
    EXPECT_TRUE(IsSeen(2));  // a boss waits for the whole turn
    EXPECT_TRUE(told.empty());
    driver.Run(3);
    EXPECT_FALSE(IsSeen(2));
    EXPECT_EQ(told.size(), 1u);
    EXPECT_FLOAT_EQ(stage->Card(1).Hp(), 0.4f);
}

// The boss has fallen earlier. Its story plays when no enemy is left.
TEST_F(FightShow, TheLastEnemyFallsAfterTheStoryOfTheBoss) {
    NormalQuestMst quest;
    quest.BossStoryOut = 7;
    stage->EnemyUnit(2).IsBoss = true;
    stage->EnemyUnit(2).Boss =
        std::make_shared<Boss00000>(quest, NormalQuestMonsterMst(), 2, *stage->_combatManager);
    std::function<void()> endStory;
    BossStories::Get().CanPlayStory = [](int32_t story) { return story == 7; };
    // Keeps the callback instead of running it, so the test decides when the story ends. The
    // lambda refers to a local variable, which is why the shared BossStories object has to be
    // reset at the end of the test.
    BossStories::Get().EnterBossStory = [&](int32_t, bool, std::function<void()> done) { endStory = done; };

    BuffUpdateResult result;
    result.EnemyHpChange[0] = {Change(0, 3, 0)};
    Fell(0), Fell(1), Fell(2);
    skills.SyncBuffResult(result, Tell("over"));
    // Far longer than a fall of 2.3 s takes. Enemy 0 is still there because its fall waits for the
    // story.
    driver.Run(4);
    ASSERT_TRUE(endStory);
    EXPECT_TRUE(IsSeen(0));
    endStory();
    driver.Run(3);
    EXPECT_FALSE(IsSeen(0));
    EXPECT_EQ(told.size(), 1u);
    BossStories::Get() = {};
}

TEST_F(FightShow, TheEnemiesTurnEndsAfterFallenEnemiesHaveFaded) {
    AttackShow::Attacks turn;
    for (int i = 0; i < 2; ++i) {
        turn[i].IsValid = true;
        turn[i].EnemyId = i;
        turn[i].AttackNum = 2;
        for (int strike = 0; strike < 2; ++strike) {
            EnemyAttackResult hit;
            hit.IsValid = true;
            hit.PlayerId = i;
            hit.AttackNum = strike;
            hit.Damage = 50;
            // Enemy 0 brings member 0 down to 0 and enemy 1 leaves member 1 with 60. The units get
            // the same values below, before the show starts.
            hit.CurrHp = i == 0 ? 0 : 60;
            hit.Killed = i == 0;
            turn[i].Result.push_back(hit);
        }
    }
    // A later hit without Killed doesn't revive the enemy.
    turn[1].CounterAttack[0] = {.IsValid = true, .EnemyId = 1, .Damage = 99, .Remain = 0, .Killed = true};
    turn[1].CounterAttack[1] = {.IsValid = true, .EnemyId = 1, .Damage = 1, .Remain = 0, .Killed = false};
    stage->PlayerUnit(0).CurrHp = 0;
    stage->PlayerUnit(1).CurrHp = 60;
    Fell(1);

    attacks.SyncEnemyAttackResult(turn, Tell("over"));
    // The strikes and counterattacks are over by now, but enemy 1 is still fading, and the turn
    // must not be reported before it has gone.
    driver.Run(3);
    EXPECT_TRUE(told.empty());
    EXPECT_TRUE(IsSeen(1));
    driver.Run(2);
    EXPECT_EQ(told.size(), 1u);
    EXPECT_FALSE(IsSeen(1));
    EXPECT_TRUE(IsSeen(0));
    EXPECT_EQ(stage->Card(0)._playerHpNum->GetText(), "0");
    EXPECT_EQ(stage->Card(1)._playerHpNum->GetText(), "60");
    EXPECT_EQ(stage->Card(0)._playerCards->GetMaterial().look, engine::Material::Look::Grey);
    EXPECT_FLOAT_EQ(stage->Card(1).Hp(), 0.6f);
}

// Enemy 0 attacks first in the calculation, but its hits are shown last.
TEST_F(FightShow, ALateHitAnimationNeverRaisesTheHpBar) {
    AttackShow::Attacks turn;
    // Adds one hit and also sets the member's HP, so the last call for a member decides what his
    // card must show in the end.
    const auto strike = [&](int enemy, int member, int number, float left) {
        turn[enemy].IsValid = true;
        turn[enemy].EnemyId = enemy;
        turn[enemy].AttackNum = 3;
        turn[enemy].Result.push_back({.IsValid = true,
                                      .PlayerId = member,
                                      .AttackNum = number,
                                      .Damage = 30,
                                      .Remain = left / 100,
                                      .CurrHp = left,
                                      .Killed = left <= 0});
        stage->PlayerUnit(member).CurrHp = left;
    };
    // Both members go down to 70 by a hit with AttackNum 2. Enemy 1 then brings them to 0 and 40
    // with AttackNum 0, which is shown earlier. When the late hits arrive, 70 must not replace
    // those values.
    for (const int member : {0, 1}) strike(0, member, 2, 70);
    strike(1, 0, 0, 0);
    strike(1, 1, 0, 40);
    attacks.SyncEnemyAttackResult(turn, Tell("over"));
    ASSERT_TRUE(driver.RunUntil([&] { return !told.empty(); }));
    driver.Run(1);
    ExpectCard(0, "0", 0);
    ExpectCard(1, "40", 0.4f);

    // A counterattack that carries 65 HP comes too late as well: the units still have 0 and 40,
    // and the cards must stay with that.
    for (const int member : {0, 1})
        attacks.SyncEnemyCounterAttack(
            {.IsValid = true, .PlayerId = member, .Damage = 5, .Remain = 0.65f, .CurrHp = 65});
    driver.Run(1);
    ExpectCard(0, "0", 0);
    ExpectCard(1, "40", 0.4f);
}

// Damage and healing are shown at the same time, and the damage takes longer.
TEST_F(FightShow, ACardThatIsHurtAndHealedAtOnceShowsTheFinalHp) {
    BuffUpdateResult result;
    UnitSkillDamage heal = Change(0, 27, 0.27f, true);
    heal.IsHeal = true;
    // Member 0 is hurt down to 0 and then healed to 27; member 1 is healed to 27 and then loses it
    // all. The animations overlap, so the one that ends last can't decide what the card shows: it
    // has to be the unit's HP.
    result.PlayerHpChange[0] = {Change(0, 5, 0, true), heal};
    result.PlayerHpChange[1] = {heal, Change(1, 27, 0, true)};
    // The heal was made for slot 0, so its copy for member 1 needs that member's Id.
    result.PlayerHpChange[1][0].Id = 1;
    stage->PlayerUnit(0).CurrHp = 27;
    stage->PlayerUnit(1).CurrHp = 0;
    skills.SyncBuffResult(result, Tell("over"));
    driver.Run(2);
    ExpectCard(0, "27", 0.27f);
    ExpectCard(1, "0", 0);
}

// The battle waits for these callbacks.
TEST_F(FightShow, EveryOperationCallsBackExactlyOnce) {
    SkillResult nothing, all;
    // Fills every kind of change at once: enemy 0 dies from the skill itself, enemy 1 from the
    // counter damage, and all three members from theirs. The empty result is the opposite case, in
    // which there is nothing to wait for.
    for (int i = 0; i < 3; ++i) {
        all.EnemyHpChange[i] = Change(i, 10, i == 0 ? 0 : 0.5f);
        all.EnemyMpChange[i] = Change(i, 10, 0.5f);
        all.PlayerHpChange[i] = Change(i, 10, 0.5f, true);
        all.PlayerMpChange[i] = Change(i, 10, 1, true);
        all.CounterEnemy[i] = Change(i, 10, i == 1 ? 0 : 0.5f);
        all.CounterPlayer[i] = Change(i, 10, 0, true);
    }
    all.BoardChange[3] = all.BoardChange[4] = true;
    all.BoardSkillType = 1;
    const AttackShow::Attacks calm{};
    const BuffUpdateResult quiet;
    const std::array<FeverAttackResult, 5> fever{
        {{.IsValid = true, .EnemyId = 0, .Killed = true}, {.IsValid = true, .EnemyId = 1, .Remain = 0.5f}}};

    using Action = std::function<void()>;
    // Each entry takes the callback as its argument, which brings methods with different
    // parameters into one form. Several entries have nothing to show, or an effect that doesn't
    // exist, and must report all the same.
    const std::pair<const char*, std::function<void(Action)>> operations[] = {
        {"no result", [&](Action done) { skills.SyncSkillResult(nothing, done, true); }},
        {"result", [&](Action done) { skills.SyncSkillResult(all, done, true); }},
        {"guest's result", [&](Action done) { skills.SyncSkillResult(all, done, false); }},
        {"no item's result", [&](Action done) { skills.SyncItemResult(nothing, done); }},
        {"item's result", [&](Action done) { skills.SyncItemResult(all, done); }},
        {"begin", [&](Action done) { skills.SyncSkillBeginVfx(all, 0, SkillUserType::Player, done); }},
        {"end", [&](Action done) { skills.SyncSkillEndVfx(all, true, done); }},
        {"item's end", [&](Action done) { skills.SyncItemEndVfx(all, done); }},
        {"cut-in", [&](Action done) { skills.SyncSkillCutin(0, done); }},
        {"no buffs", [&](Action done) { skills.SyncBuffResult(quiet, done); }},
        {"fever", [&](Action done) { skills.SyncFeverAttackResult(fever, done); }},
        {"no attack", [&](Action done) { attacks.SyncEnemyAttackResult(calm, done); }},
        {"nobody to prepare", [&](Action done) { enemies.BeforeShowEnemyKilled({}, done); }},
        {"nobody falls", [&](Action done) { enemies.ShowEnemyKilled({}, done); }},
        {"charge", [&](Action done) { enemies.CreateEnemyEffect(0, 0.5f, done); }},
        {"unknown effect",
         [&](Action done) { enemies.CreateEnemyEffect("None", 0, EffectPosition::HIT, done); }},
        {"attack", [&](Action done) { enemies.PlayEnemyAttack(1, 1, done); }},
    };
    for (const auto& [name, operation] : operations) {
        int calls = 0;
        operation([&] { ++calls; });
        // The operations run one after another on the same stage. Each gets 8 s to finish, so that
        // a missing report and a second one both show in calls.
        driver.Run(8);
        EXPECT_EQ(calls, 1) << name;
    }
}

TEST_F(FightShow, ASkillsDamageIsShownAfterItsChangesOfTheBoard) {
    SkillResult result;
    result.BoardChange[7] = true;
    result.BoardSkillType = 1;
    result.EnemyHpChange[0] = Change(0, 10, 0.5f);
    result.EnemyHpChange[1] = Change(1, 20, 0);
    result.CounterEnemy[2] = Change(2, 30, 0);
    Fell(1), Fell(2);
    skills.SyncSkillResult(result, Tell("over"), true);
    // The board change takes 0.4 s. No number may be there at 0.35 s, and the skill's damage has
    // to be there at 0.5 s.
    driver.Run(0.35);
    EXPECT_TRUE(Numbers(0).empty());
    driver.Run(0.15);
    EXPECT_EQ(Numbers(0), Told{"10"});
    EXPECT_EQ(Numbers(1), Told{"20"});
    // Counter damage is a step of its own after the skill's damage. Its number is still missing at
    // 0.5 s and there at 1 s.
    EXPECT_TRUE(Numbers(2).empty());
    driver.Run(0.5);
    EXPECT_EQ(Numbers(2), Told{"30"});
    EXPECT_TRUE(told.empty());
    driver.Run(3);
    EXPECT_EQ(told.size(), 1u);
    EXPECT_FALSE(IsSeen(1));
    EXPECT_FALSE(IsSeen(2));
}

TEST_F(FightShow, ABossTakesAnotherForm) {
    stage->_enemyPrefabs[92008] = stage->_enemyPrefabs[1];
    // This copy is a handle that becomes false when its skeleton is destroyed, which is how the
    // test sees later that the old form has gone.
    const auto old = stage->Enemy(0)._enemySkeleton;
    old->IsBoss = true;
    stage->EnemyUnit(0).Attribute = ZibuAttribute::Water;
    enemies.ChangeEnemySkeleton(0, 92008);
    // If both attributes had the same ring, the check after this one would prove nothing.
    ASSERT_NE(AttributeRing(ZibuAttribute::Water), AttributeRing(ZibuAttribute::Fire));
    EXPECT_EQ(stage->Enemy(0)._enemyFrameRing->GetSprite(), AttributeRing(ZibuAttribute::Water));
    EXPECT_EQ(battle->told, Told{"form 0 92008"});
    // The battle hears of the new form at once, and a second time when it has been shown.
    driver.Run(2);
    EXPECT_EQ(battle->told, (Told{"form 0 92008", "shown 0 92008"}));
    EXPECT_FALSE(old);
    // The new skeleton has to take over IsBoss from the old one, where it was set by hand.
    EXPECT_TRUE(stage->Skeleton(0)->IsBoss);
    enemies.ChangeEnemySkeleton(4, 92008);  // nobody is there
    EXPECT_EQ(battle->told.size(), 2u);
}

}  // namespace
