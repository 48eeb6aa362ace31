/*
 * Fills, clears and queries the records that tell the display what skills, items and buffs did. A
 * SkillResult is built once with the slot and side written into its change records, and Reset
 * keeps these so that it can be used again. RecordHp and RecordGauge copy the unit's state at the
 * time of the call, so they belong after the change has been applied.
 */
#include "game/battle/SkillResults.h"

#include <algorithm>

#include "game/battle/ZibuCombatUnit.h"

namespace game {
namespace {

// Needed only at construction, since UnitSkillDamage::Reset carries the slot and side over.
void NameOwners(SkillResult::Changes& changes, bool isPlayer) {
    for (size_t i = 0; i < changes.size(); ++i)
        changes[i] = UnitSkillDamage(static_cast<int32_t>(i), isPlayer);
}

}  // namespace

void UnitSkillDamage::Reset() {
    // The assignment below would put the attribute back to its default, Fire, so it is saved and
    // restored around it.
    const ZibuAttribute attribute = SkillAttr;
    *this = UnitSkillDamage(Id, IsPlayer);
    SkillAttr = attribute;
}

void UnitSkillDamage::RecordHp(const ZibuCombatUnit& unit, float change, bool isHeal) {
    IsValid = true;
    // Stored as passed in, not worked out from the unit, while the fields below are read from it.
    Change = change;
    Curr = unit.CurrHp;
    Remain = unit.HpRatio();
    Killed = !unit.IsAlive();
    IsHeal = isHeal;
}

void UnitSkillDamage::RecordGauge(const ZibuCombatUnit& unit, float change, bool isHeal) {
    // Must come first: it sets the flags, but also writes HP into Curr and Remain, which are then
    // replaced by the gauge's values. Half of FullGauge gives a Remain of 0.5.
    RecordHp(unit, change, isHeal);
    Curr = unit.SkillGauge;
    Remain = unit.SkillGauge / ZibuCombatUnit::FullGauge;
}

SkillResult::SkillResult() {
    for (Changes* changes : {&PlayerHpChange, &PlayerMpChange, &CounterPlayer}) NameOwners(*changes, true);
    for (Changes* changes : {&EnemyHpChange, &EnemyMpChange, &CounterEnemy}) NameOwners(*changes, false);
}

void SkillResult::Reset() {
    SkillId = ItemId = 0;
    for (Changes* changes :
         {&PlayerHpChange, &PlayerMpChange, &EnemyHpChange, &EnemyMpChange, &CounterPlayer, &CounterEnemy})
        for (UnitSkillDamage& change : *changes) change.Reset();
    for (Buffs* buffs : {&PlayerAddBuff, &PlayerDelBuff, &EnemyAddBuff, &EnemyDelBuff})
        for (auto& ids : *buffs) ids.clear();
    IsPlayerDebuff = IsEnemyDebuff = {};
    BoardChange = {};
    BoardAttribute = {};
    BoardSpecial = {};
    // -1 rather than 0 stands for no board skill.
    BoardSkillType = -1;
    EnemyApChange = PieceUpTurn = 0;
    PieceUpRate = 0;
    IsShuffle = false;
}

bool SkillResult::IsHitPlayer(int32_t slot) const {
    // A change counts through IsValid, not through its size, so a recorded change of 0 is a hit as
    // well. Damage taken in return isn't looked at.
    return !PlayerAddBuff[slot].empty() || !PlayerDelBuff[slot].empty() || PlayerHpChange[slot].IsValid ||
           PlayerMpChange[slot].IsValid;
}

bool SkillResult::IsHitEnemy(int32_t slot) const {
    return !EnemyAddBuff[slot].empty() || !EnemyDelBuff[slot].empty() || EnemyHpChange[slot].IsValid ||
           EnemyMpChange[slot].IsValid;
}

bool SkillResult::IsBoardChanged() const { return std::ranges::count(BoardChange, true) > 0; }

void BuffUpdateResult::Reset() {
    ResetPlayer();
    ResetEnemy();
}

void BuffUpdateResult::ResetPlayer() {
    // Empties the list of each slot but keeps the slots, which UpdateBuffs indexes by the unit's
    // Index.
    for (auto& changes : PlayerHpChange) changes.clear();
    for (auto& ids : PlayerBuff) ids.clear();
}

void BuffUpdateResult::ResetEnemy() {
    for (auto& changes : EnemyHpChange) changes.clear();
    for (auto& ids : EnemyBuff) ids.clear();
}

}  // namespace game
