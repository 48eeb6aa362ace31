/*
 * Works out what one erased piece does to its target. CalculatePieceDamage clears the result,
 * gathers the attackers with JoinAttack, lets CalculateJointDamage roll hit and critical, and
 * takes off the HP, alone or through ShareDamage, before CounterAndReflect strikes back. In fever
 * it stores the damage without touching HP, and ApplyFeverPieceDamage takes it off later, between
 * SetFeverAttack and GetFeverAttack. The caller's `attacker` flags are set but not cleared here,
 * so they carry over from piece to piece.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuSkillController.h"

// The damage of erased pieces, also after fever; and the titan's weak point.
namespace game {
namespace {

// Reads the enemy as it stands now, so HP must be taken off before this call.
void RecordState(PieceAttackInfo& info, int32_t id, size_t place, const ZibuCombatUnit& enemy) {
    info.Remain[id].Put(place, enemy.HpRatio());
    info.Killed[id].Put(place, !enemy.IsAlive());
}

}  // namespace

// The sums over all members who attack together with one piece.
struct ZibuCombatManager::JointAttack {
    int32_t count = 0;
    int32_t levels = 0;
    float power = 0;
    float withLevel = 0;     // sum of AttackOf, over members with the piece's element
    float withoutLevel = 0;  // sum of power, over the others, who count with their average level
    // Sums while JoinAttack loops, averages once it has divided them by `power`. A single
    // attacker's own values stay undivided.
    float hit = 0, critical = 0;
    bool isAnyoneAwake = true;
    float factor = 1;  // of the piece's element against the enemy's
};

void ZibuCombatManager::CalculatePieceDamage(PieceAttackInfo& attackInfo, int32_t id, float multiply,
                                             ZibuAttribute attr, int32_t combo, Attackers& attacker,
                                             int32_t column, bool isFever) {
    const ZibuSkillController& buffs = *_skillController;
    const PlayerSystemConst& rules = GameRules();
    const int32_t target = attackInfo.TargetIds[id].empty() ? -1 : attackInfo.TargetIds[id][0];
    SlotList<float>& damages = attackInfo.Damage[id];
    damages.clear();
    attackInfo.Remain[id].clear();
    attackInfo.Killed[id].clear();
    attackInfo.LastHit[id] = attackInfo.IsCritical[id] = attackInfo.IsMiss[id] = attackInfo.IsBoss = false;
    attackInfo.HitAttr[id] = HitPlain;

    // PieceHitTitanWeakPoint also counts the hit, so fever must be tested first, and the answer is
    // kept for the uses below.
    const bool isWeakPoint = !isFever && PieceHitTitanWeakPoint(column);
    // With nobody to hit, `damages` stays empty, which ApplyFeverPieceDamage takes as nothing to
    // apply. Standing members of the piece's element are still marked as attackers.
    if (target < 0) {
        for (size_t i = 0; i < Slots; ++i) {
            if (!Players[i].IsOk() || Players[i].Attribute != attr) continue;
            if (!isFever) Players[i].AddGauge(Players[i].Mana * rules.ManaByMiss);
            attacker[i] = true;
        }
        return;
    }

    ZibuCombatUnit& enemy = Enemies[target];
    attackInfo.IsBoss = enemy.IsBoss;
    const float factor = BattleFormulas::GetAttributeModifier(attr, enemy.Attribute);
    attackInfo.HitAttr[id] = BattleFormulas::GetHitAttribute(factor);
    // A later hit on an enemy that has already fallen must not count as the last hit.
    const bool wasAlive = enemy.IsAlive();
    // Returns before JoinAttack, so a piece on an invincible enemy fills no gauges and marks no
    // attackers.
    if (buffs.EnemyBuffInvincible(target)) {
        damages.push_back(isFever ? 0 : BattleFormulas::InvincibleDamage);
        RecordState(attackInfo, id, 0, enemy);
        return;
    }

    // A piece can have two targets, with one call for each. Gauges fill for `id` 0 alone, so that
    // they don't fill twice.
    JointAttack joint = JoinAttack(attr, attacker, !isFever && id == 0);
    joint.factor = factor;
    if (joint.count == 0) {
        damages.push_back(isFever ? 0 : BattleFormulas::HeroMissDamage);
        RecordState(attackInfo, id, 0, enemy);
        return;
    }
    float damage = multiply * CalculateJointDamage(attackInfo, id, joint, attr, combo, isFever);
    if (isWeakPoint) damage *= 2;

    // ShareDamage fills `damages` itself and returns one enemy's share, so the reflect below is
    // worked out from that share.
    if (!isFever && buffs.EnemyBuffHpLink(target)) {
        damage = ShareDamage(attackInfo, id, damage);
    } else {
        damages.push_back(damage);
        if (!isFever) enemy.AddHp(-damage);
        RecordState(attackInfo, id, 0, enemy);
        attackInfo.LastHit[id] = wasAlive && !enemy.IsAlive();
    }
    if (isFever) return;

    if (!isWeakPoint && enemy.IsAlive()) enemy.AddGauge(enemy.Mana * rules.ManaByHit);
    if (!attackInfo.IsMiss[id] && enemy.IsAlive())
        CounterAndReflect(attackInfo, enemy, damage, joint.count, attacker);
}

// Sums up the members who attack. Fallen members still add their strength.
ZibuCombatManager::JointAttack ZibuCombatManager::JoinAttack(ZibuAttribute attr, Attackers& attacker,
                                                             bool fillsGauges) {
    const ZibuSkillController& buffs = *_skillController;
    const auto takesPart = [attr](const ZibuCombatUnit& unit) {
        return unit.IsValid && (attr == ZibuAttribute::None || unit.Attribute == attr);
    };
    const bool isShared = attr == ZibuAttribute::None || std::ranges::count_if(Players, takesPart) > 1;
    JointAttack joint;
    for (int32_t i = 0; i < static_cast<int32_t>(Slots); ++i) {
        ZibuCombatUnit& unit = Players[i];
        if (!takesPart(unit)) continue;
        // The piece boost applies to the base strength, not to the buffs: 200 with a rate of 0.5
        // and a buff of 30 gives 200 + 100 + 30 = 330.
        float power = unit.Power + (IsPieceUp() ? unit.Power * PieceUpRate : 0) + buffs.PlayerBuffAtk(i) +
                      buffs.PlayerBuffAttrAtkUp(i, attr);
        // A negative strength would take from the others' sum. Sleeping or stunned members add 0,
        // but still count in `count` and `levels` and can gain gauge.
        if (power < 0 || IsSleepOrStun(unit)) power = 0;
        if (unit.Attribute == attr)
            joint.withLevel += BattleFormulas::AttackOf(power, unit.Level);
        else
            joint.withoutLevel += power;
        // A joint attack hits with the average of its members, weighted by their strength.
        const float weight = isShared ? power : 1;
        // Strengths of 100 and 300 with hit values of 80 and 100 give (8000 + 30000) / 400 = 95.
        joint.hit += weight * (unit.Hit + buffs.PlayerBuffHitRate(i));
        joint.critical += weight * (unit.Critical + buffs.PlayerBuffCritical(i));
        joint.power += power;
        joint.levels += unit.Level;
        ++joint.count;
        if (fillsGauges) unit.AddGauge(unit.Mana * GameRules().ManaByAttack);
        unit.AccumulateDamage += power;
        attacker[i] = true;
    }
    // If a shared attack has no strength at all, the division by 0 is skipped and `isAnyoneAwake`
    // turns false, which CalculateJointDamage treats as a miss.
    if (isShared && joint.power > 0) {
        joint.hit /= joint.power;
        joint.critical /= joint.power;
    }
    joint.isAnyoneAwake = !isShared || joint.power > 0;
    return joint;
}

// Returns the damage without the factor `multiply` of CalculatePieceDamage; 0 for a miss.
float ZibuCombatManager::CalculateJointDamage(PieceAttackInfo& attackInfo, int32_t id,
                                              const JointAttack& joint, ZibuAttribute attr, int32_t combo,
                                              bool isFever) {
    const ZibuSkillController& buffs = *_skillController;
    const PlayerSystemConst& rules = GameRules();
    const int32_t target = attackInfo.TargetIds[id][0];
    const ZibuCombatUnit& enemy = Enemies[target];
    const float dodge = std::max(enemy.Dodge + buffs.EnemyBuffDodge(target), 0.f);
    // With nobody awake there is no roll. A miss leaves `IsCritical` false, as the caller has set
    // it.
    attackInfo.IsMiss[id] = !joint.isAnyoneAwake || !BattleFormulas::CalculateHit(joint.hit, dodge);
    if (attackInfo.IsMiss[id]) return 0;

    const float defense =
        std::max(enemy.Defense + buffs.EnemyBuffDef(target) + buffs.EnemyBuffAttrDefUp(target, attr), 0.f);
    float damage = joint.factor * BattleFormulas::CalculateDamage(joint.withLevel, defense, enemy.Level);
    // If none of three members has the piece's element, strengths of 100, 200 and 300 at levels
    // 10, 11 and 13 give an attack of 600 / 3 = 200 at level 34 / 3 = 11, as levels divide as
    // integers.
    if (joint.withoutLevel > 0)
        damage += joint.factor *
                  BattleFormulas::CalculateDamage(joint.withoutLevel / static_cast<float>(joint.count),
                                                  joint.levels / joint.count, defense, enemy.Level);
    if (isFever) damage *= rules.FeverDamageRate;
    if (buffs.EnemyBuffAttrAvoid(target, attr)) damage = 0;
    attackInfo.IsCritical[id] = BattleFormulas::CalculateCritical(joint.critical);
    if (attackInfo.IsCritical[id]) damage *= rules.BattleCritical;
    if (enemy.Boss)
        damage = UpdateBossState(target, BossActionState::BEFORE_RECEIVE_DAMAGE,
                                 {.attribute = attr, .damage = damage, .combo = combo});
    // With a coefficient of 0.1, combo 3 gives 1 + 0.1 * 2 = 1.2 times the damage.
    if (combo >= 2) damage *= 1 + rules.ComboCoefficient * static_cast<float>(combo - 1);
    return damage;
}

// Enemies with linked HP share the damage. Returns what each of them takes.
float ZibuCombatManager::ShareDamage(PieceAttackInfo& attackInfo, int32_t id, float damage) {
    const int32_t target = attackInfo.TargetIds[id][0];
    const SlotList<int32_t> linked = _skillController->GetBuffHpLink(false);
    // The damage is split, not copied: 300 on three linked enemies is 100 each.
    damage /= static_cast<float>(linked.size());
    const auto take = [&](int32_t slot, size_t place) {
        attackInfo.TargetIds[id].Put(place, slot);
        attackInfo.Damage[id].Put(place, damage);
        Enemies[slot].AddHp(-damage);
        RecordState(attackInfo, id, place, Enemies[slot]);
        attackInfo.LastHit[id] = !Enemies[slot].IsAlive();
    };
    size_t place = 0;
    // The target takes place 0, as PieceAttackInfo promises, and the loop skips it so that it
    // doesn't pay twice.
    take(target, place++);
    for (const int32_t slot : linked)
        if (slot != target) take(slot, place++);
    return damage;
}

// Counters and reflects hit every member that has attacked in this erase so far.
void ZibuCombatManager::CounterAndReflect(PieceAttackInfo& attackInfo, const ZibuCombatUnit& enemy,
                                          float damage, int32_t attackers, const Attackers& attacker) {
    const bool isCounter = IsCounter(enemy), isReflect = IsReflect(enemy);
    if (!isCounter && !isReflect) return;
    for (size_t i = 0; i < Slots; ++i) {
        ZibuCombatUnit& unit = Players[i];
        if (!attacker[i] || !unit.IsOk()) continue;
        float returned = 0;
        if (isCounter) returned += CalcCounterAttack(enemy, unit);
        // The reflected damage is split by the number who attacked with this piece: 90 among three
        // is 30 for each member struck.
        if (isReflect) returned += CalcReflectDamage(enemy, damage) / static_cast<float>(attackers);
        unit.AddHp(-returned);
        EnemyAttackResult& result = attackInfo.CounterAttack[i];
        result.IsValid = true;
        result.PlayerId = unit.Index;
        result.Damage = returned;
        result.CurrHp = unit.CurrHp;
        result.Remain = unit.HpRatio();
        result.Killed = !unit.IsAlive();
    }
}

void ZibuCombatManager::CountPieceUpTurn() {
    if (PieceUpTurn > 0) --PieceUpTurn;
}

// --- Fever -----------------------------------------------------------------------------------------------

void ZibuCombatManager::ApplyFeverPieceDamage(PieceAttackInfo& attackInfo) {
    // `Index` must hold an enemy's slot by now, no longer the column. The state stored with the
    // damage dates from before the HP loss, so it is recorded again.
    if (!IsSlot(attackInfo.Index) || attackInfo.Damage[0].empty()) return;
    ZibuCombatUnit& enemy = Enemies[attackInfo.Index];
    enemy.AddHp(-attackInfo.Damage[0][0]);
    RecordState(attackInfo, 0, 0, enemy);
}

void ZibuCombatManager::SetFeverAttack() {
    // Notes who stands before the damage, so that GetFeverAttack also reports the enemies killed
    // by it.
    for (size_t i = 0; i < Slots; ++i) _feverAttackInfo[i].IsValid = Enemies[i].IsOk();
}

const std::array<FeverAttackResult, ZibuCombatManager::Slots>& ZibuCombatManager::GetFeverAttack() {
    for (size_t i = 0; i < Slots; ++i) {
        if (!_feverAttackInfo[i].IsValid) continue;
        _feverAttackInfo[i].Remain = std::max(Enemies[i].HpRatio(), 0.f);
        _feverAttackInfo[i].Killed = !Enemies[i].IsAlive();
    }
    return _feverAttackInfo;
}

// --- The titan's weak point ------------------------------------------------------------------------------

bool ZibuCombatManager::PieceHitTitanWeakPoint(int32_t column) {
    // Looks for a titan in slot 0 alone. The stun is set anew at each hit: with a count of 3, the
    // first two hits leave it false and the third turns it on.
    if (!Enemies[0].IsTitan || column != _currTitanWeakPoint) return false;
    ++_currTitanHitWp;
    _isTitanStun = _currTitanHitWp >= GameRules().TitanWeakPointCount;
    return true;
}

void ZibuCombatManager::ResetTitanWeakPoint() {
    if (!Enemies[0].IsTitan) return;
    const int32_t others = CommonFunc::RandomInt(1, 5);  // which of the four other columns
    // Steps over the present column, so that the weak point moves. From 3, the draws 1 and 2 stay,
    // while 3 and 4 become 4 and 5.
    _currTitanWeakPoint = others < _currTitanWeakPoint ? others : others + 1;
    _currTitanHitWp = 0;
}

void ZibuCombatManager::ResetTitanHitWeakPoint() { _currTitanHitWp = 0; }

}  // namespace game
