/*
 * Carries out skills and battle items: it changes the fighters directly and notes the changes in
 * Result. An entry point such as PlayerUseSkill settles the target slot and takes an emptied
 * SkillResult; the parts then go through UseSkillHealth, UseSkillAddBuff or UseSkillBoardChange,
 * and GetSkillTarget turns the slot into a list of fighters. Result is shared by these steps and
 * must be set before they run. The next use replaces it, so a caller who needs it longer must keep
 * his own reference. EnemyUseSkillAddBuff is the exception: it attaches buffs without a record.
 */
#include "game/battle/ZibuSkillController.h"

#include <algorithm>
#include <cstdlib>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/objects/Object.h"
#include "framework/shared/CommonFunc.h"
#include "framework/util/JsonList.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuItemController.h"
#include "game/board/ZibuManager.h"

namespace game {
namespace {

// These tests compare ranges, so they depend on the order of the enum's values. A type outside
// both ranges has no targets.
bool IsOwnSide(ZibuSkill::SkillTargetType type) {
    return type >= ZibuSkill::SkillTargetType::Self && type <= ZibuSkill::SkillTargetType::FriendAll;
}
bool IsOpposingSide(ZibuSkill::SkillTargetType type) {
    return type >= ZibuSkill::SkillTargetType::OpposeSingle && type <= ZibuSkill::SkillTargetType::OpposeAll;
}

bool IsNear(ZibuSkill::SkillTargetType type) {
    return type == ZibuSkill::SkillTargetType::FriendSingleNear ||
           type == ZibuSkill::SkillTargetType::OppeseSingleNear;
}

}  // namespace

// One side's fighters together with the parts of Result that belong to them, so that the same code
// serves both directions. The members are references into the present Result: don't keep a Side
// after Result has changed.
struct ZibuSkillController::Side {
    bool isPlayer;
    ZibuCombatManager::Units& units;
    SkillResult::Changes &hp, &mp, &counter;
    SkillResult::Buffs& addedBuffs;
};

ZibuSkillController::Side ZibuSkillController::SideOf(bool isPlayer) const {
    // Result must not be null here, so the entry points fetch one before any part runs.
    SkillResult& r = *Result;
    if (isPlayer)
        return {true, Players(), r.PlayerHpChange, r.PlayerMpChange, r.CounterPlayer, r.PlayerAddBuff};
    return {false, Enemies(), r.EnemyHpChange, r.EnemyMpChange, r.CounterEnemy, r.EnemyAddBuff};
}

void ZibuSkillController::Awake() {
    _combatManager = Get<ZibuCombatManager>();
    _zibuManager = Get<ZibuManager>();

    _overWrite = {ReadJsonList<BuffType>("Puzzle/buff_overwrite", "Overwrite"),
                  ReadJsonList<BuffType>("Puzzle/buff_overwrite", "OverwriteArrow")};
    _skillResultQueue.push_back(std::make_shared<SkillResult>());  // one is enough for most battles
}

SkillResultRef ZibuSkillController::GetResultFromQueue() {
    // An empty queue is no error: a new object is made, and the queue grows when that one is
    // returned.
    if (_skillResultQueue.empty()) return std::make_shared<SkillResult>();
    SkillResultRef result = std::move(_skillResultQueue.back());
    _skillResultQueue.pop_back();
    // Results are cleared when they are taken out, not when they come back, so a returned one
    // still holds its old contents until then.
    result->Reset();
    return result;
}

void ZibuSkillController::ReturnResultToQueue(SkillResultRef result) {
    // A result that is returned twice is stored once. Otherwise two later uses would get the same
    // object and overwrite each other's records.
    if (result && !std::ranges::count(_skillResultQueue, result))
        _skillResultQueue.push_back(std::move(result));
}

// --- Uses of skills and items ----------------------------------------------------------------------------

void ZibuSkillController::PlayerUseSkill(SkillUser user) {
    // Result stays null if the use is refused below, which is how the caller learns that nothing
    // happened.
    Result = nullptr;
    // Users of another type, such as the guest, have no fighter here, and so skip the tests for
    // life and gauge.
    ZibuCombatUnit* unit = user.Type == SkillUserType::Player ? &Players()[user.Id] : nullptr;
    if (unit && !unit->IsOk()) return;
    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(user.SkillId);
    if (!skill) return;
    if (unit && skill->IsPassive) {
        user.Target = user.Id;
    } else if (unit) {
        // The gauge is emptied only after the skill has been found and the gauge is known to be
        // full, so a refused use costs nothing.
        if (!unit->IsSkill()) return;
        unit->SkillGauge = 0;
    }
    if (!skill->IsOffensive) {
        user.Target = _combatManager->GetPlayerLowestHp();
    } else if (!_combatManager->IsEnemyOk(user.Target)) {
        // An attack keeps the enemy that was chosen, unless it can't be hit any more; then chance
        // picks another.
        user.Target = _combatManager->GetEnemyRandomTarget();
    }
    Result = GetResultFromQueue();
    UseParts(user, *skill);
}

void ZibuSkillController::EnemyUseSkill(SkillUser user, bool isCheckSkillGauge) {
    Result = nullptr;
    ZibuCombatUnit& unit = Enemies()[user.Id];
    if (!unit.IsOk()) return;
    // -1 stands for the enemy's own skill. Another id lets it use a skill that isn't its own.
    if (user.SkillId == -1) user.SkillId = unit.SkillId;
    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(user.SkillId);
    if (!skill) return;
    // Without isCheckSkillGauge the skill neither needs a full gauge nor empties it. Passive
    // skills leave it alone in both cases.
    if (!skill->IsPassive && isCheckSkillGauge) {
        if (!unit.IsSkill()) return;
        unit.SkillGauge = 0;
    }
    if (skill->IsPassive) {
        user.Target = user.Id;
    } else if (skill->IsOffensive) {
        user.Target = _combatManager->GetPlayerRandomTarget();
    } else {
        user.Target = _combatManager->GetEnemyLowestHp();
    }
    Result = GetResultFromQueue();
    UseParts(user, *skill);
}

void ZibuSkillController::UseParts(SkillUser user, const ZibuMainSkill& skill) {
    using enum ZibuMainSkill::SkillType;
    Result->SkillId = skill.Id;
    for (size_t i = 0; i < skill.Skills.size(); ++i) {
        const ZibuSkill* part = skill.Skills[i].get();
        if (!part) continue;
        // Belongs to one part and is set only by ChangeHealth. A board or buff part with Condition
        // 1 therefore always ends the skill.
        bool hasKilled = false;
        switch (skill.SkillTypes[i]) {
            case ChangeHealth:
                hasKilled = UseSkillHealth(user, static_cast<const ZibuSkillHealth&>(*part), part->Target);
                break;
            case Board:
                UseSkillBoardChange(static_cast<const ZibuSkillBoard&>(*part));
                break;
            case AddBuff:
                UseSkillAddBuff(user, static_cast<const ZibuSkillAddBuff&>(*part).BuffId, part->Target);
                break;
            default:
                break;
        }
        // Condition 1 lets the following parts run only if this one has killed somebody.
        if (part->Condition == 1 && !hasKilled) break;
        // The new target applies to the parts that follow, as this one has already run. It is
        // drawn from the side opposite the user.
        if (part->ReloadTarget == 1)
            user.Target = user.Type == SkillUserType::Enemy ? _combatManager->GetPlayerRandomTarget()
                                                            : _combatManager->GetEnemyRandomTarget();
    }
}

// The user is a SkillUser without strength, in slot 0: counters and reflects hit the character there.
void ZibuSkillController::PlayerUseItemSkill(int32_t slotId, const BattleItem& item, int32_t targetId) {
    // Nothing is checked here: the caller must pass a valid item, because Effect is used without a
    // test for null.
    Result = GetResultFromQueue();
    Result->ItemId = slotId;
    const SkillUser user{.Type = SkillUserType::Player, .Target = targetId};

    if (item.Skill) UseSkillHealth(user, *item.Skill, item.TargetType);
    for (const int32_t buffId : {item.Effect->Buff1Id, item.Effect->Buff2Id}) {
        const ZibuBuff* buff = ZibuSkillManager::Instance()->GetBuff(buffId);
        // PieceUp isn't attached to a fighter; its turns and rate are passed on in the result. An
        // id without a buff takes the other branch, where UseSkillAddBuff ignores it.
        if (buff && buff->Type == BuffType::PieceUp) {
            Result->PieceUpTurn = buff->TotalTurn;
            Result->PieceUpRate = buff->BuffPercentage;
        } else {
            UseSkillAddBuff(user, buffId, item.TargetType);
        }
    }
    if (item.Effect->EnemyAp > 0) {
        _combatManager->AddEnemyAp(item.Effect->EnemyAp);
        Result->EnemyApChange = item.Effect->EnemyAp;
    }
    Result->IsShuffle = item.Effect->IsShuffle;
}

// --- HP and energy ---------------------------------------------------------------------------------------

bool ZibuSkillController::UseSkillHealth(const SkillUser& user, const ZibuSkillHealth& part,
                                         TargetType targetType) {
    // Only a strike at the other side can report a kill. On the user's own side, a part that isn't
    // a heal does nothing.
    if (IsOpposingSide(targetType)) return HitOpponents(user, part, targetType);
    if (IsOwnSide(targetType) && part.IsHeal) HealOwnSide(user, part, targetType);
    return false;
}

// The part of a change that depends on strength; the fixed ChangeInValue is added later. Team
// values count the living fighters on the user's side, and a guest counts the player's team. With
// Power 100 and 150 alive, a fallen fighter of 200 and ChangeInPercent 0.5, TeamAttack gives 125.
float ZibuSkillController::ScaledChange(const SkillUser& user, const ZibuSkillHealth& part) const {
    const auto sumOf = [&](auto value) {
        float sum = 0;
        for (const ZibuCombatUnit& unit : user.Type == SkillUserType::Enemy ? Enemies() : Players())
            if (unit.IsOk()) sum += value(unit);
        return sum;
    };
    const auto reference = [&]() -> float {
        using enum ZibuSkill::SkillReferenceType;
        switch (part.ReferenceType) {
            case SelfAttack:
                return user.Power;
            case SelfDefend:
                return user.Defense;
            case SelfHealth:
                return user.MaxHp;
            case TeamAttack:
                return sumOf([](const ZibuCombatUnit& unit) { return unit.Power; });
            case TeamDefend:
                return sumOf([](const ZibuCombatUnit& unit) { return unit.Defense; });
            case TeamHealth:
                return sumOf([](const ZibuCombatUnit& unit) { return unit.MaxHp(); });
            default:
                return 0;
        }
    };
    return reference() * part.ChangeInPercent;
}

void ZibuSkillController::HealOwnSide(const SkillUser& user, const ZibuSkillHealth& part,
                                      TargetType targetType) {
    const bool byEnemy = user.Type == SkillUserType::Enemy;
    const Side ours = SideOf(!byEnemy);
    const float scaled = ScaledChange(user, part);
    for (ZibuCombatUnit* target : GetSkillTarget(user, targetType)) {
        const int32_t slot = target->Index;
        // Debuffs can take away all of a heal, but don't turn it into damage.
        const float up = std::max(
            GetBuffValueChange(part.IsHp ? BuffType::HealUp : BuffType::HealManaUp, slot, ours.isPlayer, 1),
            -1.f);
        const float whole = part.IsHp ? target->MaxHp() : ZibuCombatUnit::FullGauge;
        // A share of the target's own maximum replaces the user's strength and the fixed value
        // altogether. With 2000 MaxHp, HealTargetPercent 0.25 and buffs of 0.2, the heal is 2000 *
        // 0.25 * 1.2 = 600.
        const float amount = part.HealTargetPercent > 0
                                 ? whole * part.HealTargetPercent * (1 + up)
                                 : BattleFormulas::CalculateHeal(scaled, part.ChangeInValue, up);
        UnitSkillDamage& record = part.IsHp ? ours.hp[slot] : ours.mp[slot];
        if (part.IsHp) {
            target->AddHp(amount);
            // The record gets the whole heal, even where AddHp has stopped at MaxHp.
            record.RecordHp(*target, amount, true);
        } else {
            target->AddGauge(amount);
            record.RecordGauge(*target, amount, true);
        }
        if (!byEnemy) record.SkillAttr = AttributeOf(user, part);
    }
}

// The use of a skill's part on the other side.
struct ZibuSkillController::Strike {
    // User and part are references to the caller's objects, so a Strike must not outlive the call
    // of HitOpponents that builds it.
    const SkillUser& user;
    const ZibuSkillHealth& part;
    ZibuAttribute attribute;
    float scaled;  // what ScaledChange returns for the part
    Side ours, theirs;

    bool IsByEnemy() const { return !ours.isPlayer; }
    // Records a change of HP. Only records of the player's skills get an attribute.
    void Record(UnitSkillDamage& record, const ZibuCombatUnit& unit, float change) const {
        record.RecordHp(unit, change, part.IsHeal);
        if (!IsByEnemy()) record.SkillAttr = attribute;
    }
};

bool ZibuSkillController::HitOpponents(const SkillUser& user, const ZibuSkillHealth& part,
                                       TargetType targetType) {
    const bool byEnemy = user.Type == SkillUserType::Enemy;
    const Strike strike{
        user, part, AttributeOf(user, part), ScaledChange(user, part), SideOf(!byEnemy), SideOf(byEnemy)};
    const Targets targets = GetSkillTarget(user, targetType);
    // Parts that change energy end here: they can't kill, and nobody absorbs or strikes back.
    if (!part.IsHp) {
        for (ZibuCombatUnit* target : targets) ChangeGauge(strike, *target);
        return false;
    }

    // A guest has no slot of its own, so it absorbs nothing and can't be struck in return.
    ZibuCombatUnit* own = user.Type == SkillUserType::Guest ? nullptr : &strike.ours.units[user.Id];
    int killed = 0;
    float absorbed = 0;  // overwritten by each target, so only the last one counts
    for (ZibuCombatUnit* target : targets) {
        const StrikeDamage damage = CalculateDamage(strike, *target);
        const float taken = TakeDamage(strike, *target, damage, killed);
        if (!own) continue;
        // Based on what one target has really taken: 400 taken, with AbsorbInPercent 0.25 and
        // AbsorbInValue 50, gives 150.
        absorbed = taken * part.AbsorbInPercent + part.AbsorbInValue;
        // A target that this hit has felled doesn't strike back.
        if (!part.IsHeal && target->IsAlive())
            CounterAndReflect(*target, *own, damage.reflected, strike.ours.counter[user.Id]);
    }
    // Comes after the counters, so a user who has fallen to one isn't brought back by the HP he
    // absorbs. A sum above 0 also means that own isn't null, since the loop leaves it at 0 for a
    // guest.
    if (absorbed > 0 && own->IsAlive()) {
        own->AddHp(absorbed);
        strike.ours.hp[user.Id].RecordHp(*own, absorbed, true);
        strike.ours.hp[user.Id].SkillAttr = strike.attribute;
    }
    return killed > 0;
}

void ZibuSkillController::ChangeGauge(const Strike& strike, ZibuCombatUnit& target) const {
    const float change = strike.scaled + strike.part.ChangeInValue;
    // The sign goes to the fighter, while the record gets the plain amount and IsHeal for the
    // direction. For a drain with 20 scaled and 10 fixed, AddGauge gets -30 and the record 30.
    target.AddGauge(strike.part.IsHeal ? change : -change);
    UnitSkillDamage& record = strike.theirs.mp[target.Index];
    record.RecordGauge(target, change, strike.part.IsHeal);
    if (!strike.IsByEnemy()) record.SkillAttr = strike.attribute;
}

// A boss who is hit may change the damage. A boss who attacks only changes what is reflected.
ZibuSkillController::StrikeDamage ZibuSkillController::CalculateDamage(const Strike& strike,
                                                                       const ZibuCombatUnit& target) const {
    const SkillUser& user = strike.user;
    const float full = BattleFormulas::CalculateSkillDamage(strike.scaled, strike.part.ChangeInValue,
                                                            user.Level, target.Defense, target.Level);
    // Two figures start out equal and then go separate ways: dealt is what the target loses,
    // reflected is what CounterAndReflect works with.
    StrikeDamage damage{.dealt = full, .reflected = full};
    if (strike.part.IsHeal) return damage;

    damage.isInvincible = IsBuffOf(BuffType::Invincible, target.Index, strike.theirs.isPlayer);
    if (strike.IsByEnemy()) {
        damage.reflected = _combatManager->UpdateBossState(user.Id, BossActionState::BEFORE_GIVE_DAMAGE,
                                                           {.damage = full, .isSkill = true});
    } else {
        damage.dealt = _combatManager->UpdateBossState(
            target.Index, BossActionState::BEFORE_RECEIVE_DAMAGE,
            {.attribute = strike.attribute, .damage = full, .isSkill = true, .combo = -1});
        if (EnemyBuffAttrAvoid(target.Index, strike.attribute)) damage.dealt = 0;
    }
    // Comes last, so that whatever a boss has made of the damage, an invincible target loses
    // nothing. The reflected figure is left as it is.
    if (damage.isInvincible) damage.dealt = 0;
    return damage;
}

// Fighters with linked HP share the damage. Returns the share of each, and adds the fallen ones to `killed`.
float ZibuSkillController::TakeDamage(const Strike& strike, ZibuCombatUnit& target,
                                      const StrikeDamage& damage, int& killed) const {
    const Side& theirs = strike.theirs;
    // With linked HP, a hit on an earlier target may already have felled this one. The old state
    // keeps it from being counted as a new kill.
    const bool wasAlive = target.IsAlive();
    // PvpIncr raises only strikes by the enemy side. It is applied after CalculateDamage, so the
    // reflected damage doesn't contain it.
    float taken = damage.dealt * (strike.IsByEnemy() ? _combatManager->PvpIncr : 1);
    if (IsBuffOf(BuffType::HpLink, target.Index, theirs.isPlayer)) {
        const SlotList<int32_t> linked = GetBuffHpLink(theirs.isPlayer);
        // Damage of 900 on three linked fighters is 300 for each. Since this share is also
        // returned, the attacker absorbs from 300, not from 900.
        taken /= static_cast<float>(linked.size());
        for (const int32_t slot : linked) {
            ZibuCombatUnit& unit = theirs.units[slot];
            // An invincible member of the link loses nothing, and its share isn't spread over the
            // others.
            if (!IsBuffOf(BuffType::Invincible, slot, theirs.isPlayer)) unit.AddHp(-taken);
            // The target itself is recorded and counted below, where invincibility and its earlier
            // state are considered.
            if (slot == target.Index) continue;
            strike.Record(theirs.hp[slot], unit, taken);
            if (!unit.IsAlive()) ++killed;
        }
    } else {
        target.AddHp(-taken);
    }
    // For an invincible target, a special value takes the place of the number 0 in the record.
    strike.Record(theirs.hp[target.Index], target,
                  damage.isInvincible ? BattleFormulas::InvincibleDamage : taken);
    if (wasAlive && !target.IsAlive()) ++killed;
    return taken;
}

// Damages the user of the skill in return. For an item, the user is slot 0, which may be empty.
void ZibuSkillController::CounterAndReflect(const ZibuCombatUnit& target, ZibuCombatUnit& user, float damage,
                                            UnitSkillDamage& record) const {
    const bool isCounter = ZibuCombatManager::IsCounter(target),
               isReflect = ZibuCombatManager::IsReflect(target);
    if (!user.IsValid || (!isCounter && !isReflect)) return;
    float back = 0;
    // Both may apply at once and are added. A counter depends on the two fighters, a reflection on
    // the damage of the strike.
    if (isCounter) back += ZibuCombatManager::CalcCounterAttack(target, user);
    if (isReflect) back += ZibuCombatManager::CalcReflectDamage(target, damage);
    user.AddHp(-back);
    // Several targets may strike back during one skill, so the amount already in the record is
    // added instead of being replaced.
    record.RecordHp(user, record.Change + back, false);
}

ZibuAttribute ZibuSkillController::AttributeOf(const SkillUser& user, const ZibuSkillHealth& part) {
    // A part may bring its own attribute; otherwise that of the user counts.
    return part.UseSkillAttr ? part.SkillAttr : user.Attribute;
}

// --- Buffs -----------------------------------------------------------------------------------------------

void ZibuSkillController::UseSkillAddBuff(const SkillUser& user, int32_t buffId, TargetType targetType) {
    const ZibuBuff* definition = ZibuSkillManager::Instance()->GetBuff(buffId);
    if (!definition) return;
    const bool byEnemy = user.Type == SkillUserType::Enemy;
    // An enemy's own side is the enemies, so the two conditions cross: a friendly type used by an
    // enemy gives false, an opposing type gives true.
    const bool onPlayers = IsOwnSide(targetType) != byEnemy;
    for (ZibuCombatUnit* target : GetSkillTarget(user, targetType)) {
        // Chance decides for each target separately, so a buff for a whole team may stick to some
        // of its members only.
        if (!DoesBuffStick(*definition, *target)) continue;
        const ZibuBuff& buff = *AttachBuff(target->BuffAttached, buffId);
        // AttachBuff may return a buff that isn't marked as just added; such a buff is left out of
        // the record.
        if (buff.IsJustAdd) SideOf(onPlayers).addedBuffs[target->Index].push_back(buffId);
        if (buff.IsOffensive && !byEnemy)
            (onPlayers ? Result->IsPlayerDebuff : Result->IsEnemyDebuff)[target->Index] = true;
    }
}

void ZibuSkillController::EnemyUseSkillAddBuff(const ZibuCombatUnit& enemy, const ZibuCombatUnit& target,
                                               int32_t skillBuffId) {
    // The buffs below are attached without a record, and clearing Result keeps the caller from
    // taking an earlier use for this one.
    Result = nullptr;
    const ZibuSkillAddBuff* part = ZibuSkillManager::Instance()->GetSkillBuff(skillBuffId);
    const ZibuBuff* definition = part ? ZibuSkillManager::Instance()->GetBuff(part->BuffId) : nullptr;
    if (!definition || !(IsOwnSide(part->Target) || IsOpposingSide(part->Target))) return;
    // Opposing types mean the player's side, as the user is an enemy. Self starts from the enemy's
    // own slot, the other friendly types from the slot of the target.
    const Targets targets = IsOpposingSide(part->Target) ? GetSkillTargetPlayer(target.Index, part->Target)
                            : part->Target == TargetType::Self
                                ? GetSkillTargetEnemy(enemy.Index, part->Target)
                                : GetSkillTargetEnemy(target.Index, part->Target);
    for (ZibuCombatUnit* unit : targets)
        if (DoesBuffStick(*definition, *unit)) AttachBuff(unit->BuffAttached, part->BuffId);
}

bool ZibuSkillController::DoesBuffStick(const ZibuBuff& buff, const ZibuCombatUnit& target) {
    float chance = buff.BuffPercentage;
    // Resistance lowers the chance in proportion, and only against offensive buffs: a chance of
    // 0.8 against a resistance of 0.25 becomes 0.6.
    if (HasOffensiveBuff(buff)) chance *= 1 - ZibuCombatManager::GetOffenseBuffResistence(target);
    return chance >= CommonFunc::RandomFloat(0, 1);
}

// --- Targets ---------------------------------------------------------------------------------------------

ZibuSkillController::Targets ZibuSkillController::GetSkillTarget(const SkillUser& user,
                                                                 TargetType targetType) const {
    int32_t slot = user.Target;
    // These types centre on the user, whatever target was chosen. A guest has no slot, so the
    // character with the lowest HP takes its place.
    if (targetType == TargetType::Self || targetType == TargetType::FriendSingleNear)
        slot = user.Type == SkillUserType::Guest ? _combatManager->GetPlayerLowestHp() : user.Id;
    if (!IsOwnSide(targetType) && !IsOpposingSide(targetType)) return {};
    const bool onPlayers = IsOwnSide(targetType) != (user.Type == SkillUserType::Enemy);
    return onPlayers ? GetSkillTargetPlayer(slot, targetType) : GetSkillTargetEnemy(slot, targetType);
}

ZibuSkillController::Targets ZibuSkillController::GetSkillTargetPlayer(int32_t targetId,
                                                                       TargetType targetType) const {
    Targets targets;
    const bool isAll = targetType == TargetType::FriendAll || targetType == TargetType::OpposeAll;
    for (ZibuCombatUnit& unit : Players()) {
        const int32_t distance = std::abs(unit.Index - targetId);
        // Neighbours are the slots next to the centre: 2 reaches 1, 2 and 3, even if the fighter
        // in 2 has fallen. Without the test for targetId >= 0, a target of -1 would count slot 0
        // as its neighbour.
        if (unit.IsOk() && (isAll || distance == 0 || (distance == 1 && targetId >= 0 && IsNear(targetType))))
            targets.push_back(&unit);
    }
    return targets;
}

// An enemy's neighbours depend on the formation.
ZibuSkillController::Targets ZibuSkillController::GetSkillTargetEnemy(int32_t targetId,
                                                                      TargetType targetType) const {
    Targets targets;
    const auto add = [&](int32_t slot) {
        // Leaves out slots without a living enemy, so callers may pass any slot they have been
        // given.
        if (_combatManager->IsEnemyOk(slot)) targets.push_back(&Enemies()[slot]);
    };
    if (targetType == TargetType::FriendAll || targetType == TargetType::OpposeAll) {
        for (const ZibuCombatUnit& unit : Enemies()) add(unit.Index);
        return targets;
    }
    add(targetId);
    // Neighbours are added even when the centre itself was left out.
    if (IsNear(targetType))
        for (const int32_t slot : _combatManager->GetNeighbourTarget(targetId)) add(slot);
    return targets;
}

}  // namespace game
