#include "game/battle/ZibuCombatFormation.h"

#include <algorithm>

#include "framework/JsonList.h"

namespace game {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PositionJson, X, Y)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SlotJson, Position, Column, Row, Neighbour, Size)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(FormationJson, Id, Slots)

void ZibuCombatFormation::Initialize() {
    Formations = ReadJsonList<FormationJson>("Puzzle/formation", "Formation");
}

const FormationJson* ZibuCombatFormation::Find(int32_t formationId) const {
    const auto found = std::ranges::find(Formations, formationId, &FormationJson::Id);
    return found == Formations.end() ? nullptr : &*found;
}

const SlotJson* ZibuCombatFormation::Find(int32_t formationId, int32_t enemyIndex) const {
    const FormationJson* formation = Find(formationId);
    const bool exists =
        formation && enemyIndex >= 0 && enemyIndex < static_cast<int32_t>(formation->Slots.size());
    return exists ? &formation->Slots[enemyIndex] : nullptr;
}

engine::Vec2 ZibuCombatFormation::GetEnemyPosition(int32_t formationId, int32_t enemyIndex,
                                                   int32_t& row) const {
    const SlotJson* slot = Find(formationId, enemyIndex);
    row = slot ? slot->Row : 0;
    return slot ? engine::Vec2{slot->Position.X, slot->Position.Y} : engine::Vec2{};
}

int32_t ZibuCombatFormation::GetEnemySize(int32_t formationId, int32_t enemyIndex) const {
    const SlotJson* slot = Find(formationId, enemyIndex);
    return slot ? slot->Size : 0;
}

const std::vector<int32_t>& ZibuCombatFormation::GetNeighbours(int32_t formationId, int32_t targetId) const {
    static const std::vector<int32_t> nobody;
    const SlotJson* slot = Find(formationId, targetId);
    return slot ? slot->Neighbour : nobody;
}

ZibuCombatFormation::Rows ZibuCombatFormation::GetHitResult(int32_t formationId, int32_t column) const {
    Rows rows;
    const FormationJson* formation = Find(formationId);
    if (!formation) return rows;
    for (size_t i = 0; i < std::min(formation->Slots.size(), SlotList<int32_t>::Max); ++i) {
        const SlotJson& slot = formation->Slots[i];
        if (slot.Row >= 0 && slot.Row < Constants::MAX_ENEMY_ROW &&
            std::ranges::find(slot.Column, column) != slot.Column.end())
            rows[slot.Row].push_back(static_cast<int32_t>(i));
    }
    return rows;
}

}  // namespace game
