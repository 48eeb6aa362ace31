/*
 * Decides how many attacks an enemy makes in a turn and which player slots they hit. The settings
 * come from the master data when a pattern is built, and the setters can change them later.
 * GetAttackTargetResult then fills an EnemyAttacks: BeginAttacks draws the number of attacks, and
 * DrawTargets asks the manager's target factory for slots. The sideways pattern widens each draw
 * to the neighbours, and the turn pattern hands the whole job to one of its own patterns.
 */
#include "game/battle/ZibuAttackPattern.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "game/battle/ZibuCombatManager.h"

namespace game {

// Keeps references to the unit and the manager, so both must outlive the pattern.
ZibuAttackPattern::ZibuAttackPattern(const ZibuCombatUnit& unit, ZibuCombatManager& combatManager,
                                     const NormalQuestMonsterMst* monsterMst)
    : unit(unit), combatManager(combatManager), monsterMst(monsterMst) {
    SetAttackID(monsterMst ? monsterMst->AttackId : -1);
    SetAttackTargetType(monsterMst ? static_cast<ZibuAttackTargetType>(monsterMst->AttackTarget)
                                   : ZibuAttackTargetType::RANDOM);
}

void ZibuAttackPattern::SetAttackID(int32_t id) {
    attackID = id;
    // Without a setting for this id, the enemy makes one attack on one target with the unit's own
    // element and no skill. Calling this replaces numbers set earlier with SetAttackNum and its
    // relatives, so those have to be called afterwards.
    const EnemyAttackSettingMst* setting = QuestMstDataManager::Instance()->GetEnemyAttackSettingMst(id);
    attackAttribute = setting ? static_cast<ZibuAttribute>(setting->Attribute) : unit.Attribute;
    minAttackNum = setting ? setting->MinAttackNum : 1;
    maxAttackNum = setting ? setting->MaxAttackNum : 1;
    attackNumPerAttack = setting ? setting->AttackNum : 1;
    skillId = setting ? setting->Effect : -1;
}

void ZibuAttackPattern::SetAttackTargetType(ZibuAttackTargetType type) {
    const bool isKnown = type >= ZibuAttackTargetType::RANDOM && type <= ZibuAttackTargetType::ALL;
    attackTargetType = isKnown ? type : ZibuAttackTargetType::RANDOM;

    // The chance belongs to the type: the monster's row lists two types with one chance each, and
    // the first match wins. Other types, and enemies without a row, get 100.
    int32_t chance = 100;
    if (monsterMst && static_cast<int32_t>(type) == monsterMst->AttackTarget) {
        chance = monsterMst->AttackTargetChance;
    } else if (monsterMst && static_cast<int32_t>(type) == monsterMst->newAttackTarget) {
        chance = monsterMst->newAttackTargetChance;
    }
    // Some types of targets need three chances. The last two are equal, and all three add up to 1.
    const float first = static_cast<float>(chance) * 0.01f, other = (1 - first) * 0.5f;
    // A chance of 60 gives 0.6, 0.2 and 0.2; 100 gives 1, 0 and 0.
    attackTargetChance = {first, other, other};
}

void ZibuAttackPattern::BeginAttacks(EnemyAttacks& attacks) const {
    attacks.Attribute = attackAttribute;
    attacks.SkillId = skillId;
    // RandomInt excludes its upper bound, hence the + 1: a minimum of 1 and a maximum of 3 give 1,
    // 2 or 3 attacks. A negative number becomes 0, since it would turn into a huge size. Lists
    // from an earlier turn are discarded.
    attacks.Targets.assign(std::max(CommonFunc::RandomInt(minAttackNum, maxAttackNum + 1), 0), {});
}

SlotList<int32_t> ZibuAttackPattern::DrawTargets(const TargetUnits& fromUnits) const {
    return combatManager.attackTargetFactory.GetTarget(attackTargetType, unit, fromUnits, attackNumPerAttack,
                                                       attackTargetChance);
}

void ZibuAttackPattern::GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks) {
    BeginAttacks(attacks);
    // DrawTargets runs once and its result is copied to each attack; the sideways pattern draws
    // inside its loop instead.
    std::ranges::fill(attacks.Targets, DrawTargets(fromUnits));
}

// --- Sideways --------------------------------------------------------------------------------------------

ZibuAttackPaternSideways::ZibuAttackPaternSideways(int32_t sideNum, const ZibuCombatUnit& unit,
                                                   ZibuCombatManager& combatManager,
                                                   const NormalQuestMonsterMst* monsterMst)
    : ZibuAttackPattern(unit, combatManager, monsterMst), sideNum(sideNum) {}

void ZibuAttackPaternSideways::GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks) {
    BeginAttacks(attacks);
    for (SlotList<int32_t>& targets : attacks.Targets) {
        targets = DrawTargets(fromUnits);
        // Nobody could be picked, so there is no centre to spread from.
        if (targets.empty()) continue;
        const int32_t centre = targets[0];
        // With centre 2, a `sideNum` of 3 covers slots 1 to 3, and 2 covers slots 1 and 2. The
        // range isn't clipped: centre 0 with 3 starts at -1, and IsPlayerOk decides about each
        // slot. Slots that were already drawn aren't added twice. Neighbours needn't be among
        // `fromUnits`.
        for (int32_t slot = centre - sideNum / 2; slot <= centre + (sideNum - 1) / 2; ++slot)
            if (combatManager.IsPlayerOk(slot) && !std::ranges::count(targets, slot)) targets.push_back(slot);
    }
}

// --- By turn ---------------------------------------------------------------------------------------------

ZibuAtternTurn::ZibuAtternTurn(const std::vector<TurnData>& turns, const ZibuCombatUnit& unit,
                               ZibuCombatManager& combatManager, const NormalQuestMonsterMst* monsterMst)
    : ZibuAttackPattern(unit, combatManager, monsterMst) {
    // Entries keep their order, which is the order of use. Other values of ActionPerTurn add no
    // pattern, so the cycle can be shorter than `turns`.
    for (const TurnData& turn : turns) {
        if (turn.ActionPerTurn == 0)
            zibuAttackPatternList.push_back(
                std::make_unique<ZibuAttackPattern>(unit, combatManager, monsterMst));
        if (turn.ActionPerTurn == 1)
            zibuAttackPatternList.push_back(
                std::make_unique<ZibuAttackPaternSideways>(turn.Parameter, unit, combatManager, monsterMst));
    }
}

void ZibuAtternTurn::GetAttackTargetResult(const TargetUnits& fromUnits, EnemyAttacks& attacks) {
    const auto count = static_cast<int32_t>(zibuAttackPatternList.size());
    // An empty list falls back to the plain pattern, which also keeps the remainder below from
    // dividing by 0.
    if (count == 0) return ZibuAttackPattern::GetAttackTargetResult(fromUnits, attacks);
    // The patterns repeat in a cycle: with three of them, turn 4 uses index 1, the second.
    zibuAttackPatternList[combatManager.Turn % count]->GetAttackTargetResult(fromUnits, attacks);
}

}  // namespace game
