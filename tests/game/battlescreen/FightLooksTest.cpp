/*
 * Takes a whole fight through the battle screen, one kind of event after another, and keeps
 * pictures of chosen moments. Begin() sets up the team and five enemies; then the test fills in
 * result structures by hand and passes them to the screen as the battle would. Each operation to
 * be watched gets a callback from Count(), and the Look() after it takes the pictures and expects
 * done to be 1. The events build on each other, so their order matters.
 */
#include <gtest/gtest.h>

#include "data/masterdata/ZibuSkillManager.h"
#include "engine/base/Format.h"
#include "tests/game/battlescreen/ScriptedBattle.h"

using namespace game;

namespace {

// What happens to the fighters, on the battle's real screen. With GAME_PICTURES=folder each moment is kept.
class FightLooks : public ScriptedBattle {
protected:
    void Begin() {
        // A fatal failure leaves just the function it happens in. The macro is therefore needed
        // here and again around Begin() in the test, or the test would go on without a screen.
        ASSERT_NO_FATAL_FAILURE(OpenFight());
        AddTeam();
        screen->SetupCombatPlayers();
        screen->PlayerShowUp(Count());
        Find("_initialFade").SetActive(false);
        int32_t row = 0;
        combat->GetEnemyPositionAndSetFormationId(5, 0, row);
        for (int i = 0; i < 5; ++i) AddEnemy(i, std::array{10001, 10008, 10015, 10020, 10027}[i], 500);
        screen->SetupCombatEnemies();
        screen->EnemyShowupAnimation(Count());
        driver.Run(3);
    }
    // Pictures at these moments, in seconds from now; then until the operation has reported.
    void Look(const std::string& name, std::initializer_list<double> moments) {
        double now = 0;
        for (const double moment : moments) {
            // Moments count from the start of Look() and must rise: 0.5, 0.7 and 0.85 run the
            // clock by 0.5, 0.2 and 0.15 s.
            driver.Run(moment - now);
            now = moment;
            driver.KeepPicture(engine::Format("fight-{0}-{1:0.00}", name, moment));
        }
        if (done == 0) Wait();
        // Time for a surplus report to arrive, which would make done 2.
        driver.Run(0.7);
        EXPECT_EQ(done, 1) << name;
    }
    static void Change(UnitSkillDamage& unit, int slot, float change, float remain) {
        unit.IsValid = true;
        unit.Id = slot;
        unit.Change = change;
        unit.Remain = remain;
        // Enemies are added with 500 HP, so a remaining share of 0.3 is 150 HP.
        unit.Curr = remain * 500;
        unit.Killed = remain <= 0;
    }
};

TEST_F(FightLooks, EveryMomentOfAFight) {
    ASSERT_NO_FATAL_FAILURE(Begin());
    // Each of the five enemies is hit twice. Damage rises from 37 to 136, the remaining share
    // falls from 0.8 to 0.35, and HitAttr goes through -1, 0 and 1, with one miss and one critical
    // hit among them.
    for (int i = 0; i < 10; ++i) {
        screen->ShowPieceDamage({.EnemyId = i % 5,
                                 .Damage = 37.f + 11 * static_cast<float>(i),
                                 .Remain = 0.8f - 0.05f * static_cast<float>(i),
                                 .Attribute = Constants::ATTRIBUTE_POOL[i % 5],
                                 .HitAttr = i % 3 - 1,
                                 .IsMiss = i == 7,
                                 .IsCritical = i == 3});
        driver.Step(3);
    }
    screen->BeforeShowEnemyKilled({}, Count());
    Look("blows", {0.02, 0.3});

    std::array<EnemyAttackInfo, 5> attacks;
    for (int i = 0; i < 3; ++i) {
        attacks[i].IsValid = true;
        attacks[i].EnemyId = i;
        EnemyAttackResult hit;
        hit.IsValid = true;
        hit.PlayerId = i + 1;
        hit.Damage = 120;
        hit.CurrHp = 300;
        hit.HitAttr = i - 1;
        hit.IsCritical = i == 1;
        attacks[i].Result = {hit};
        combat->Players[i + 1].CurrHp = 300;
    }
    screen->SyncEnemyAttackResult(attacks, Count());
    Look("enemies", {0.5, 0.7, 0.85, 1});

    SkillResult storm;
    for (int i = 0; i < 5; ++i) Change(storm.EnemyHpChange[i], i, 150, 0.3f);
    for (const int type : {1, 2, 3, 4, 5}) {
        // Gives 11101 for type 1 and 13301 for type 3.
        storm.SkillId = 10000 + 1000 * type + 100 * type + 1;
        for (int i = 0; i < 5; ++i) {
            // Change() sets IsValid, so the line that narrows it to type 3 has to come afterwards.
            // Type 1 hurts all enemies, type 5 just enemy 2, and types 2 and 4 change nobody's HP.
            Change(storm.PlayerHpChange[i], i, 90, 0.9f);
            storm.PlayerHpChange[i].IsHeal = true;
            storm.PlayerHpChange[i].IsValid = type == 3;
            storm.EnemyHpChange[i].IsValid = type == 1 || (type == 5 && i == 2);
        }
        screen->SyncSkillBeginVfx(storm, 1, SkillUserType::Player, Count());
        Look(engine::Format("skill{0}-begin", type), {0.15, 0.3});
        screen->SyncSkillEndVfx(storm, true, Count());
        Look(engine::Format("skill{0}-end", type), {0.1, 0.25});
        screen->SyncSkillResult(storm, Count(), true);
        Look(engine::Format("skill{0}-result", type), {0.15, 0.5});
    }

    screen->Get<ZibuEffectController>()->EnableDropSpecial(screen->GetDropVfxPosition(), true);
    screen->CreateEnemyEffect(2, 0.8f, Count());
    Look("charge", {0.4});
    SkillResult curse;
    curse.SkillId = 50002;
    for (int i = 0; i < 5; ++i) Change(curse.PlayerHpChange[i], i, 150, 0.3f);
    screen->SyncSkillEndVfx(curse, false, Count());
    Look("enemy-skill", {0.1, 0.25});

    for (int i = 0; i < 3; ++i) {
        const ZibuBuff* buff = ZibuSkillManager::Instance()->GetBuff(std::array{111, 121, 141}[i]);
        // Add() below takes the buff by dereferencing it, so a missing one has to end the test
        // here.
        ASSERT_TRUE(buff);
        combat->Players[i].BuffAttached.Add(*buff).CurrTurn = 2;
        combat->Enemies[i].BuffAttached.Add(*buff).CurrTurn = 2;
    }
    screen->SyncBuffAddEffect();
    screen->SyncBuffResult({}, Count());
    Look("buffs", {0.2, 0.4});

    ZibuCombatUnit& favoured = combat->Players[1];
    for (const int id : {112, 131, 141, 203, 122})
        favoured.BuffAttached.Add(*ZibuSkillManager::Instance()->GetBuff(id)).CurrTurn = 1;
    ZibuBuff& ofWater = *favoured.BuffAttached.Find(122);
    ofWater.Icon = "normal_attack_damage_defense";
    ofWater.Attribute = 2;
    favoured.IsSpBuff = true;
    favoured.SpBuffRate = 0.2f;
    screen->UpdatePlayersBuffIcon();
    screen->ShowDetail(1, true);
    driver.Run(0.5);
    driver.KeepPicture("fight-detail");
    screen->HideDetail();

    combat->Enemies[0].CurrHp = combat->Enemies[4].CurrHp = 0;
    // This callback is left empty because Look() expects a single report, that of
    // ShowEnemyKilled().
    screen->BeforeShowEnemyKilled({true, false, false, false, true}, [] {});
    screen->ShowEnemyKilled({true, false, false, false, true}, Count());
    Look("fall", {0.5, 1.15, 1.3});
    EXPECT_FALSE(Find("EnemyDisplay4").IsActive());
}

}  // namespace
