/*
 * Answers who can be hit, as slot numbers with -1 for nobody. Pieces find enemies in two ways:
 * FindPieceTargets asks the current formation, while FindEnemyId and the functions built on it use
 * a fixed table of columns. Skills and enemies pick from lists of living units, at random or by
 * the lowest HP ratio. The selected enemy kept here becomes the target in UseSkill.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "framework/shared/CommonFunc.h"

// Which enemies a piece can hit, and how targets are picked.
namespace game {
namespace {

// The slots of the front and the rear enemy that each column of the board reaches, whatever the formation.
// The slots 1 and 3 stand in front.
struct EnemyTargetColumn {
    int32_t FrontTarget, RearTarget;
};
// Indexed by column, front before rear: column 1 reaches slot 1 and behind it slot 0, while column
// 3 has nobody in front and reaches slot 2.
constexpr std::array<EnemyTargetColumn, Constants::PUZZLE_WIDTH> EnemyColumnPosition{
    {{-1, 0}, {1, 0}, {1, 2}, {-1, 2}, {3, 2}, {3, 4}, {-1, 4}}};

bool IsColumn(int32_t column) { return column >= 0 && column < Constants::PUZZLE_WIDTH; }
bool IsFront(int32_t slot) { return slot == 1 || slot == 3; }

int32_t RandomOf(const TargetUnits& units) {
    const auto count = static_cast<int32_t>(units.size());
    // The upper bound of RandomInt is excluded, so the draw stays inside the list. An empty list
    // must not get that far.
    return count == 0 ? -1 : units[CommonFunc::RandomInt(0, count)]->Index;
}

TargetUnits Living(const ZibuCombatManager::Units& units) {
    // Holds pointers into `units`, not copies, so the list is valid just as long as that array.
    TargetUnits living;
    for (const ZibuCombatUnit& unit : units)
        if (unit.IsOk()) living.push_back(&unit);
    return living;
}

}  // namespace

// --- Pieces ----------------------------------------------------------------------------------------------

ZibuCombatManager::PieceTargets ZibuCombatManager::FindPieceTargets(
    int32_t column, const std::array<bool, Slots>& alived) const {
    PieceTargets targets;
    targets.fill(-1);
    // The first row with a living enemy shields those behind it. With rows {1, 3} and {0, 2, 4}
    // and the slots 2 and 3 alive, the answer is 3 and the other entries stay -1. Life is judged
    // by the caller's `alived`, not by the enemies' present HP.
    for (const SlotList<int32_t>& row : _formationMgr->GetHitResult(_currFormationId, column)) {
        size_t found = 0;
        for (const int32_t slot : row)
            if (found < targets.size() && alived[slot]) targets[found++] = slot;
        if (found > 0) break;
    }
    return targets;
}

int32_t ZibuCombatManager::FindFeverTarget() const {
    // Compares the slots 0 and 1 alone and takes the higher defense; with equal values slot 0
    // wins. It goes by `IsValid`, not by HP.
    if (!Enemies[1].IsValid) return Enemies[0].IsValid ? 0 : -1;
    return Enemies[0].IsValid && Enemies[0].Defense >= Enemies[1].Defense ? 0 : 1;
}

int32_t ZibuCombatManager::FindFrontEnemy(int32_t column) const {
    return IsColumn(column) ? EnemyColumnPosition[column].FrontTarget : -1;
}

int32_t ZibuCombatManager::FindRearEnemy(int32_t column) const {
    return IsColumn(column) ? EnemyColumnPosition[column].RearTarget : -1;
}

int32_t ZibuCombatManager::FindEnemyId(int32_t column) const {
    // The order makes the front enemy cover the rear one, which is reached once the front has
    // fallen or is missing.
    for (const int32_t slot : {FindFrontEnemy(column), FindRearEnemy(column)})
        if (IsEnemyOk(slot)) return slot;
    return -1;
}

bool ZibuCombatManager::IsEnemyThere(int32_t column) const { return FindEnemyId(column) >= 0; }

SlotList<int32_t> ZibuCombatManager::GetPlayerSlots(ZibuAttribute attr) const {
    SlotList<int32_t> slots;
    for (const ZibuCombatUnit& unit : Players)
        if (unit.IsOk() && unit.Attribute == attr) slots.push_back(unit.Index);
    return slots;
}

int32_t ZibuCombatManager::FindAttackableEnemy(ZibuAttribute attr, int32_t column) const {
    return HasPlayer(attr) ? FindEnemyId(column) : -1;
}

bool ZibuCombatManager::IsOnlyOneRowEnemy() const {
    const TargetUnits living = Living(Enemies);
    const auto front = std::ranges::count_if(living, [](const auto* unit) { return IsFront(unit->Index); });
    // Living enemies in 1 and 3 give 2 of 2, so true; in 1 and 2 they give 1 of 2, so false. With
    // no enemy left it is true.
    return front == 0 || front == static_cast<std::ptrdiff_t>(living.size());
}

// --- The player's choice ---------------------------------------------------------------------------------

void ZibuCombatManager::SetSelectedEnemy(int32_t index) { _selectedEnemyId = IsEnemyOk(index) ? index : -1; }

void ZibuCombatManager::KilledEnemyResetTarget(int32_t index) {
    if (index == _selectedEnemyId) _selectedEnemyId = -1;
}

// --- Skills and enemies ----------------------------------------------------------------------------------

TargetUnits ZibuCombatManager::PrepareTargets(bool checkTaunt) const {
    const TargetUnits living = Living(Players);
    TargetUnits taunting;
    if (checkTaunt)
        for (const ZibuCombatUnit* unit : living)
            if (IsTaunted(*unit)) taunting.push_back(unit);
    // Taunting members draw the attack to themselves; if there are none, the whole living team can
    // be picked.
    return taunting.empty() ? living : taunting;
}

int32_t ZibuCombatManager::GetPlayerRandomTarget() const { return RandomOf(PrepareTargets(true)); }

int32_t ZibuCombatManager::GetPlayerLowestHp() const {
    TargetUnits weakest;
    for (const ZibuCombatUnit* unit : PrepareTargets(false)) {
        // Keeps all who tie for the lowest ratio, so that RandomOf chooses among them. With 0.5,
        // 0.3 and 0.3, the second clears the first and the third joins it.
        if (!weakest.empty() && unit->HpRatio() > weakest[0]->HpRatio()) continue;
        if (!weakest.empty() && unit->HpRatio() < weakest[0]->HpRatio()) weakest.clear();
        weakest.push_back(unit);
    }
    return RandomOf(weakest);
}

int32_t ZibuCombatManager::GetEnemyRandomTarget() const { return RandomOf(Living(Enemies)); }

int32_t ZibuCombatManager::GetEnemyLowestHp() const {
    const ZibuCombatUnit* weakest = nullptr;
    // Unlike GetPlayerLowestHp, a tie isn't drawn at random: `<=` lets the later slot win, so
    // equal ratios in 1 and 3 give 3.
    for (const ZibuCombatUnit* unit : Living(Enemies))
        if (!weakest || unit->HpRatio() <= weakest->HpRatio()) weakest = unit;
    return weakest ? weakest->Index : -1;
}

const std::vector<int32_t>& ZibuCombatManager::GetNeighbourTarget(int32_t targetId) const {
    return _formationMgr->GetNeighbours(_currFormationId, targetId);
}

// --- Places ----------------------------------------------------------------------------------------------

engine::Vec2 ZibuCombatManager::GetEnemySetupPos(int32_t index, int32_t& row) const {
    return _formationMgr->GetEnemyPosition(_currFormationId, index, row);
}

engine::Vec2 ZibuCombatManager::GetEnemyPositionAndSetFormationId(int32_t formationId, int32_t index,
                                                                  int32_t& row) {
    // Has to be set before the position is read, and stays in force for later calls such as
    // FindPieceTargets and GetEnemySetupSize.
    _currFormationId = formationId;
    return GetEnemySetupPos(index, row);
}

int32_t ZibuCombatManager::GetEnemySetupSize(int32_t index) const {
    constexpr int32_t WithoutSkill = 2;
    // An enemy that has fallen or has no skill gets the fixed size, whatever the formation says.
    return IsEnemyOk(index) && Enemies[index].SkillId >= 1
               ? _formationMgr->GetEnemySize(_currFormationId, index)
               : WithoutSkill;
}

}  // namespace game
