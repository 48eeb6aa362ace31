/*
 * Decides when a boss may act, from the living enemies, its health and the turn; several checks
 * store what they saw, so how often they are called matters.
 */
#include "game/battle/BossCondition.h"

#include <algorithm>

#include "game/battle/BossTemplate.h"

namespace game {

bool BossConditionActionHpAndBossOnly::IsAccomplished() {
    // Health isn't looked at while another valid enemy is present, so a dip healed before then
    // doesn't count.
    const auto isOther = [](const ZibuCombatUnit& enemy) { return enemy.IsValid && !enemy.IsBoss; };
    return isReached ||
           (std::ranges::none_of(combatManager.Enemies, isOther) && BossConditionAcionHP::IsAccomplished());
}

bool BossConditionActionEnemyDead::IsAccomplished() {
    const int32_t living = LivingEnemies();
    if (living >= enemyAliveNum) return false;
    // Lowered only on success: after 4 fall to 2, a return to 3 and back to 2 stays false.
    enemyAliveNum = living;
    return true;
}

bool BossConditionActionBossOnly::IsAccomplished() {
    const auto isOther = [](const ZibuCombatUnit& enemy) { return enemy.IsOk() && !enemy.IsBoss; };
    return std::ranges::none_of(combatManager.Enemies, isOther);
}

bool BossCondiionActionTurnLoopNum::IsAccomplished() {
    // With turnData {2, 3} and prevTurn 0, this is true at turns 2, 5 and 7 if asked every turn.
    // turnData must not be empty.
    if (combatManager.Turn - prevTurn < turnData[turnIndex]) return false;
    prevTurn = combatManager.Turn;
    turnIndex = (turnIndex + 1) % turnData.size();
    return true;
}

bool BossConditionActionAfterAttack::IsAccomplished() {
    return unit.Boss && unit.Boss->BossAction() == BossActionState::AFTER_ATTACK;
}

}  // namespace game
