/*
 * Counts the enemies down to their attacks and carries the attacks out. CombatRoundAdvance moves
 * the battle on by a turn and tells whether an enemy is ready; CalculateEnemyAttack then lets the
 * ready ones strike. For each target AttackPlayer draws the hit, takes the HP, lets the member
 * strike back and writes the outcome into _enemyAttackInfo, which is reused from turn to turn. HP
 * change during the calculation itself, so a second call doesn't repeat the results but overwrites
 * them.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuSkillController.h"

// The enemies' turn: who is ready, whom they hit, and what damage they take in return.
namespace game {
namespace {

using BuffType = ZibuBuff::BuffType;

// Takes the first buff of the type alone: with 0.3 and 0.5 in that order the result is 0.3.
// Without such a buff it is 0.
float FirstRateOf(BuffType type, const ZibuCombatUnit& unit) {
    const auto found = std::ranges::find(unit.BuffAttached, type, &ZibuBuff::Type);
    return found == unit.BuffAttached.end() ? 0 : found->Percentage;
}

}  // namespace

// --- Rounds ---------------------------------------------------------------------------------------------

bool ZibuCombatManager::CombatRoundAdvance() {
    const ParameterManager* parameters = ParameterManager::Instance();
    if (parameters && parameters->IsSimulator) return false;
    ++Turn;
    // An interval of 0 turns the change off and keeps the modulo from dividing by zero. With 3,
    // the weak point is reset on turns 3, 6 and 9.
    const int32_t every = GameRules().TitanWeakPointTurn;
    if (every != 0 && Turn % every == 0) ResetTitanWeakPoint();
    return CountEnemyAttack();
}

bool ZibuCombatManager::CountEnemyAttack() {
    bool isReady = false;
    for (ZibuCombatUnit& enemy : Enemies) {
        if (!enemy.IsOk()) continue;
        // The exchange clears the titan's stun as it is read, so the stun costs him one count.
        // Other enemies don't touch the flag, since IsTitan is tested first.
        if (enemy.IsTitan && std::exchange(_isTitanStun, false)) continue;
        if (IsSleepOrStun(enemy)) continue;
        if (CanEnemyUseSkill(enemy.Index)) {
            isReady = true;
            continue;
        }
        --enemy.CurrAp;
        enemy.AddGauge(enemy.Mana * GameRules().ManaByTurn);
        if (enemy.IsReady()) isReady = true;
    }
    return isReady;
}

void ZibuCombatManager::AddEnemyAp(int32_t count) {
    for (ZibuCombatUnit& enemy : Enemies)
        if (enemy.IsOk()) enemy.CurrAp += count;
}

void ZibuCombatManager::ResetEnemyAttackCount(int32_t index) {
    if (IsEnemyOk(index) && Enemies[index].IsReady()) Enemies[index].ResetAp();
}

// --- Attacks ---------------------------------------------------------------------------------------------

const std::array<EnemyAttackInfo, ZibuCombatManager::Slots>& ZibuCombatManager::CalculateEnemyAttack() {
    const TargetUnits candidates = PrepareTargets(true);
    EnemyAttacks attacks;
    for (int32_t i = 0; i < static_cast<int32_t>(Slots); ++i) {
        EnemyAttackInfo& info = _enemyAttackInfo[i];
        // The marks are cleared before the checks below, so that a skipped enemy doesn't show the
        // results of an earlier turn. The entries themselves stay for reuse.
        info.IsValid = false;
        for (EnemyAttackResult& result : info.Result) result.IsValid = false;
        for (CounterEnemyInfo& counter : info.CounterAttack) counter.IsValid = false;

        ZibuCombatUnit& enemy = Enemies[i];
        if (!enemy.IsOk() || !enemy.IsReady() || IsSleepOrStun(enemy) || !enemy.AttackPattern) continue;
        enemy.AttackPattern->GetAttackTargetResult(candidates, attacks);
        info.AttackNum = static_cast<int32_t>(attacks.Targets.size());
        for (int32_t attack = 0; attack < info.AttackNum; ++attack) {
            for (const int32_t target : attacks.Targets[attack]) AttackPlayer(i, attacks, attack, target);
            // Added for each attack, not for each target: two attacks on three members each bring
            // two steps.
            enemy.AddGauge(enemy.Mana * GameRules().ManaByAttack);
        }
        enemy.ResetAp();
    }
    return _enemyAttackInfo;
}

void ZibuCombatManager::AttackPlayer(int32_t index, const EnemyAttacks& attacks, int32_t attack,
                                     int32_t target) {
    ZibuSkillController& buffs = *_skillController;
    const ZibuCombatUnit& player = Players[target];
    EnemyAttackResult hit = DrawEnemyHit(index, attacks.Attribute, target);
    hit.AttackNum = attack;

    // Members with linked HP share the damage.
    SlotList<int32_t> hurt{target};
    const bool isInvincible = buffs.PlayerBuffInvincible(target);
    if (isInvincible) {
        hit.Damage = 0;
    } else {
        if (buffs.PlayerBuffHpLink(target)) hurt = buffs.GetBuffHpLink(true);
        // 90 points shared by three linked members cost each of them 30. From here on hit.Damage
        // is the share of one member, and a reflect goes by that share too.
        hit.Damage /= static_cast<float>(hurt.size());
        for (const int32_t slot : hurt) Players[slot].AddHp(-hit.Damage);
    }

    EnemyAttackInfo& info = _enemyAttackInfo[index];
    // `player` refers to the slot in Players, so IsAlive sees the loss just taken: a member who
    // falls to this hit doesn't strike back.
    if (!hit.IsMiss && player.IsAlive()) {
        CounterAndReflect(player, Enemies[index], hit.Damage, info.CounterAttack[target]);
        if (attacks.SkillId >= 0) buffs.EnemyUseSkillAddBuff(Enemies[index], player, attacks.SkillId);
    }

    // Set only now, so that a reflect is calculated from 0. This value goes into the results and
    // costs no HP.
    if (isInvincible) hit.Damage = BattleFormulas::InvincibleDamage;
    info.IsValid = true;
    for (const int32_t slot : hurt) {
        hit.PlayerId = slot;
        hit.CurrHp = Players[slot].CurrHp;
        hit.Remain = Players[slot].HpRatio();
        hit.Killed = !Players[slot].IsAlive();
        NextResult(info) = hit;
    }
}

// Draws whether the enemy hits, and calculates the damage. Doesn't change any HP yet.
EnemyAttackResult ZibuCombatManager::DrawEnemyHit(int32_t index, ZibuAttribute attack, int32_t target) {
    const ZibuSkillController& buffs = *_skillController;
    const ZibuCombatUnit &enemy = Enemies[index], &player = Players[target];
    const float factor = BattleFormulas::GetAttributeModifier(attack, player.Attribute);
    const float dodge = std::max(player.Dodge + buffs.PlayerBuffDodge(target), 0.f);
    const bool isHit = BattleFormulas::CalculateHit(enemy.Hit + buffs.EnemyBuffHitRate(index), dodge);
    const bool isCritical =
        BattleFormulas::CalculateCritical(enemy.Critical + buffs.EnemyBuffCritical(index));
    EnemyAttackResult hit{.IsValid = true,
                          .IsCritical = isCritical,
                          .IsMiss = !isHit,
                          .HitAttr = BattleFormulas::GetHitAttribute(factor)};
    if (!isHit) return hit;

    const ZibuAttribute own = enemy.Attribute;  // the attack may have another one
    // The factor above goes by the attack's attribute, but the buffs go by the enemy's own.
    // Weakening buffs can't push power or defense below 0.
    const float power =
        std::max(enemy.Power + buffs.EnemyBuffAtk(index) + buffs.EnemyBuffAttrAtkUp(index, own), 0.f);
    const float defense =
        std::max(player.Defense + buffs.PlayerBuffDef(target) + buffs.PlayerBuffAttrDefUp(target, own), 0.f);
    float damage =
        factor * BattleFormulas::CalculateEnemyDamage(power, enemy.Level, defense, player.Level) * PvpIncr;
    if (isCritical) damage *= GameRules().BattleCritical;
    // The boss gets the damage last, with factor and critical already in it, and may change it.
    hit.Damage = UpdateBossState(index, BossActionState::BEFORE_GIVE_DAMAGE, {.damage = damage});
    return hit;
}

void ZibuCombatManager::CounterAndReflect(const ZibuCombatUnit& player, ZibuCombatUnit& enemy, float damage,
                                          CounterEnemyInfo& info) {
    const bool isCounter = IsCounter(player), isReflect = IsReflect(player);
    if ((!isCounter && !isReflect) || !enemy.IsOk()) return;
    float returned = 0;
    if (isCounter) returned += CalcCounterAttack(player, enemy);
    // Both can answer the same hit: a counter of 40 and a reflect rate of 0.2 on 100 damage return
    // 60 together.
    if (isReflect) returned += CalcReflectDamage(player, damage);
    enemy.AddHp(-returned);
    info = {.IsValid = true,
            .EnemyId = enemy.Index,
            .Damage = returned,
            .CurrHp = enemy.CurrHp,
            .Remain = enemy.HpRatio(),
            .Killed = !enemy.IsAlive(),
            .Attribute = player.Attribute};
}

// The caller has to store a result with IsValid set, or the next call returns the same entry. When
// all are taken the list doubles: with 4 used it grows to 8, and the entry at index 4 is returned.
// Growing may move the entries, so don't keep the reference.
EnemyAttackResult& ZibuCombatManager::NextResult(EnemyAttackInfo& info) {
    const auto free = std::ranges::find(info.Result, false, &EnemyAttackResult::IsValid);
    if (free != info.Result.end()) return *free;
    const size_t used = info.Result.size();
    info.Result.resize(used * 2);
    return info.Result[used];
}

// --- Counters and reflects -------------------------------------------------------------------------------

bool ZibuCombatManager::IsCounter(const ZibuCombatUnit& unit) {
    return unit.BuffAttached.HasLive(BuffType::Counter);
}

// The attacker here is the member who was hit, and the defender is the enemy who hit him.
float ZibuCombatManager::CalcCounterAttack(const ZibuCombatUnit& attacker, const ZibuCombatUnit& defender) {
    return BattleFormulas::CalculateCounterDamage(attacker.Power, attacker.Level, defender.Defense,
                                                  defender.Level, FirstRateOf(BuffType::Counter, attacker));
}

bool ZibuCombatManager::IsReflect(const ZibuCombatUnit& unit) {
    return unit.BuffAttached.HasLive(BuffType::Reflect);
}

float ZibuCombatManager::CalcReflectDamage(const ZibuCombatUnit& unit, float damage) {
    return FirstRateOf(BuffType::Reflect, unit) * damage;
}

}  // namespace game
