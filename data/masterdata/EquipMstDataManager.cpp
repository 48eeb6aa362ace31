/*
 * Empties the equipment tables together and finds the experience row of a rarity, or null.
 */
#include "data/masterdata/EquipMstDataManager.h"

namespace game {

EquipMstDataManager::EquipMstDataManager() = default;
EquipMstDataManager::~EquipMstDataManager() = default;

void EquipMstDataManager::Clear() { ClearMstTables(EquipMstList, EquipExpMstList, EquipLevelUpMstList); }

const EquipExpMstData* EquipMstDataManager::GetEquipExpMst(int32_t rarity) const {
    // Compares row by row, so the first row of that rarity counts.
    const auto found = std::ranges::find(EquipExpMstList, rarity, &EquipExpMstData::Rarity);
    return found != EquipExpMstList.end() ? &*found : nullptr;
}

}  // namespace game
