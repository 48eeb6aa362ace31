/*
 * Plays the enemies' attacks on the player's cards, from results that are already worked out. A
 * routine runs the attack sequences side by side, then fills the HP bars from the units' own HP,
 * shows the counter damage, and last removes the killed enemies. While the blows land, only the HP
 * numbers change, held down by the lowest HP kept for each slot. Counter hits on a player take a
 * separate path that sets number and bar at once.
 */
#include "game/battlescreen/AttackShow.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "framework/shared/CommonFunc.h"
#include "framework/util/AppLog.h"
#include "game/battlescreen/BattleSounds.h"

namespace game {

// Returns before the show is over. The routine keeps only a pointer and reads the attacks again
// after its waits, so they must stay alive and unchanged until onComplete.
void AttackShow::SyncEnemyAttackResult(const Attacks& attacks, Action onComplete) {
    stage_.StartRoutine(Show(&attacks, std::move(onComplete)));
}

engine::Routine AttackShow::Show(const Attacks* attacks, Action onComplete) {
    // Starts above any real HP, so that the first hit on each slot sets the minimum in AfterHit.
    leftHp_.fill(std::numeric_limits<float>::max());
    engine::Sequence all(stage_);
    for (const EnemyAttackInfo& attack : *attacks)
        if (attack.IsValid) all.Insert(0, AnimateAttack(attack));
    co_await all.Ended();

    // Fills all HP bars together, while the last hits are still visible.
    engine::Sequence bars(stage_);
    bars.AppendInterval(0.001f);
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const ZibuCombatUnit& member = stage_.PlayerUnit(i);
        if (member.IsValid)
            bars.Insert(0.001f, stage_.Card(i).FillHp(member.IsAlive() ? member.HpRatio() : 0));
    }
    co_await bars.Ended();

    // One killing counter is enough to mark an enemy; later counters can't clear the flag.
    EnemyShow::Flags killed{};
    for (const EnemyAttackInfo& attack : *attacks) {
        if (!attack.IsValid) continue;
        for (const CounterEnemyInfo& counter : attack.CounterAttack) {
            if (!counter.IsValid) continue;
            damage_.ShowPieceDamage({.EnemyId = counter.EnemyId,
                                     .Damage = counter.Damage,
                                     .Remain = counter.Remain,
                                     .Attribute = counter.Attribute});
            PostSe("Play_enemy_hit_rnd");
            killed[counter.EnemyId] |= counter.Killed;
        }
    }
    // The callbacks raise copies of these signals while the routine waits on the originals. The
    // second step starts only once the first has reported its end.
    const engine::Signal prepared, gone;
    enemies_.BeforeShowEnemyKilled(killed, [prepared] { prepared.Raise(); });
    co_await prepared;
    enemies_.ShowEnemyKilled(killed, [gone] { gone.Raise(); });
    co_await gone;
    if (onComplete) onComplete();
}

// One enemy's attack: a short random wait, so that the enemies don't move in step, then a blow every 0.3 s.
engine::Sequence AttackShow::AnimateAttack(const EnemyAttackInfo& attack) {
    const int enemy = attack.EnemyId;
    const auto* skeleton = stage_.Skeleton(enemy);
    // With a wait of 0.2 s and an attack animation of 1 s, the blows fall at 0.8 s, 1.1 s, 1.4 s
    // and so on. Without a skeleton, the first follows the wait directly.
    engine::Sequence steps(stage_);
    steps.AppendInterval(CommonFunc::RandomFloat(0, 0.3f))
        .AppendCallback([this, enemy] { enemies_.PlayEnemyAttack(enemy, 1); })
        .AppendInterval(0.6f * (skeleton ? skeleton->AttackAnimeDuration : 0));
    for (int strike = 0; strike < attack.AttackNum; ++strike) {
        if (strike > 0) steps.AppendInterval(0.3f);
        for (const EnemyAttackResult& hit : attack.Result) {
            // Strikes count from 0, so a hit numbered AttackNum or higher is not shown.
            if (!hit.IsValid || hit.AttackNum != strike) continue;
            AppLog::AddLog(AppLogType::Debug, "Player {0}, Remain {1}", hit.PlayerId,
                           hit.CurrHp / stage_.PlayerUnit(hit.PlayerId).MaxHp());
            steps.AppendCallback([this, hit, enemy] {
                damage_.PlayerOnHitEffect({.PlayerId = hit.PlayerId,
                                           .EnemyId = enemy,
                                           .IsShowSplash = true,
                                           .HitAttr = hit.HitAttr,
                                           .Damage = static_cast<int32_t>(std::floor(hit.Damage)),
                                           .IsMiss = hit.IsMiss,
                                           .IsCritical = hit.IsCritical},
                                          [this, hit] { AfterHit(hit); });
            });
        }
    }
    return steps;
}

// The enemies' attacks run side by side, so an earlier hit may be shown after a later one. The card keeps
// the lowest HP so far.
void AttackShow::AfterHit(const EnemyAttackResult& hit) {
    PlayerCard& card = stage_.Card(hit.PlayerId);
    float& left = leftHp_[hit.PlayerId];
    // If hits leaving 120 and 300 HP are shown in that order, the number stays at 120. A kill
    // counts as 0, whatever CurrHp says.
    left = std::min(left, hit.Killed ? 0 : hit.CurrHp);
    if (left <= 0) {
        damage_.PlayerOnKillEffect(hit.PlayerId);
        card.ShowHpNum(0);
        card.FillSkillBar(0, PlayerCard::PLAYER_HP_REDUCE_TIME);
        return;
    }
    const float maxHp = stage_.PlayerUnit(hit.PlayerId).MaxHp();
    // Passes this hit's own shares before and after: 600 HP left of 1000 after 150 damage gives
    // 0.75 and 0.6.
    damage_.PostPlayerHurt(hit.PlayerId, (hit.CurrHp + hit.Damage) / maxHp, hit.CurrHp / maxHp);
    card.ShowHpNum(left);
}

void AttackShow::SyncEnemyCounterAttack(const EnemyAttackResult& result) {
    if (!result.IsValid) return;
    damage_.PlayerOnHitEffect(
        {.PlayerId = result.PlayerId, .Damage = static_cast<int32_t>(std::floor(result.Damage))},
        [this, result] {
            PlayerCard& card = stage_.Card(result.PlayerId);
            if (result.Killed) {
                damage_.PlayerOnKillEffect(result.PlayerId);
                card.ShowHpNum(0);
                card.SetHp(0);
                card.SetSkillBar(0);
                return;
            }
            // Must come before SetHp, as card.Hp() still gives the share before this hit.
            damage_.PostPlayerHurt(result.PlayerId, card.Hp(), result.Remain);
            if (result.Remain > card.Hp()) return;  // a later hit was shown before this one
            card.SetHp(result.Remain);
            card.ShowHpNum(result.CurrHp);
        });
}

}  // namespace game
