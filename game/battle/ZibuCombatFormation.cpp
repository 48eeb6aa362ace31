/*
 * Turns the formations from the game's content into tables that tell where an enemy stands and
 * which enemies a piece of a column can hit. The asset type at the end parses the JSON and builds
 * the object, whose constructor works out the hits of each formation once, so that later questions
 * are mere lookups. These go through the two Find functions, and an unknown formation or slot
 * yields zeros or an empty list instead of an error.
 */
#include "game/battle/ZibuCombatFormation.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"

namespace game {
// The JSON keys are the member names, so renaming a member changes the file format. A key that is
// missing leaves the member's default value.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PositionJson, X, Y)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SlotJson, Position, Column, Row, Neighbour, Size)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(FormationJson, Id, Slots)

std::shared_ptr<const ZibuCombatFormation> ZibuCombatFormation::Load() {
    auto formations = engine::Assets::Load<ZibuCombatFormation>("Puzzle/formation");
    // An empty object stands in when loading yields nothing, so callers get no null pointer and
    // every lookup answers as for an unknown formation.
    return formations ? formations : std::make_shared<const ZibuCombatFormation>();
}

ZibuCombatFormation::ZibuCombatFormation(std::vector<FormationJson> formations) {
    for (FormationJson& places : formations) {
        // Has to come before the move in the next line, which takes the slots out of `places`.
        const auto hits = HitsOf(places);
        Formations.push_back({std::move(places), hits});
    }
}

std::array<ZibuCombatFormation::Rows, Constants::PUZZLE_WIDTH> ZibuCombatFormation::HitsOf(
    const FormationJson& places) {
    std::array<Rows, Constants::PUZZLE_WIDTH> hits;
    // A slot enters any one list at most once, so with the slots capped at Max no list gets more
    // entries than that.
    for (size_t i = 0; i < std::min(places.Slots.size(), SlotList<int32_t>::Max); ++i) {
        const SlotJson& slot = places.Slots[i];
        // An enemy with a row outside the board's range keeps its position and size but is in no
        // hit list.
        if (slot.Row < 0 || slot.Row >= Constants::MAX_ENEMY_ROW) continue;
        // Going through the board's columns, not the slot's own list, ignores columns that don't
        // exist and counts repeated ones once. Slot 2 with columns 1 and 2 in row 0 is added to
        // hits[1][0] and hits[2][0].
        for (int32_t column = 0; column < Constants::PUZZLE_WIDTH; ++column)
            if (std::ranges::find(slot.Column, column) != slot.Column.end())
                hits[column][slot.Row].push_back(static_cast<int32_t>(i));
    }
    return hits;
}

const ZibuCombatFormation::Formation* ZibuCombatFormation::Find(int32_t formationId) const {
    // If two formations share an Id, the first one is found. The pointer stays valid as long as
    // this object, whose list doesn't change after construction.
    const auto found = std::ranges::find(Formations, formationId,
                                         [](const Formation& formation) { return formation.Places.Id; });
    return found == Formations.end() ? nullptr : &*found;
}

const SlotJson* ZibuCombatFormation::Find(int32_t formationId, int32_t enemyIndex) const {
    const Formation* formation = Find(formationId);
    const bool exists =
        formation && enemyIndex >= 0 && enemyIndex < static_cast<int32_t>(formation->Places.Slots.size());
    return exists ? &formation->Places.Slots[enemyIndex] : nullptr;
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
    // Static, because the function returns a reference that must outlive the call.
    static const std::vector<int32_t> nobody;
    const SlotJson* slot = Find(formationId, targetId);
    return slot ? slot->Neighbour : nobody;
}

const ZibuCombatFormation::Rows& ZibuCombatFormation::GetHitResult(int32_t formationId,
                                                                   int32_t column) const {
    static const Rows nobody;
    const Formation* formation = Find(formationId);
    const bool exists = formation && column >= 0 && column < Constants::PUZZLE_WIDTH;
    return exists ? formation->Hits[column] : nobody;
}

}  // namespace game

template <>
const engine::AssetType& engine::AssetTypeOf<game::ZibuCombatFormation>() {
    static const AssetType type{"list of formations", {".json"}, "", [](const AssetFile& file) {
                                    std::vector<game::FormationJson> formations;
                                    // Malformed text or a missing "Formation" key throws here,
                                    // before any object is made.
                                    nlohmann::json::parse(file.bytes).at("Formation").get_to(formations);
                                    return Ready(std::make_shared<game::ZibuCombatFormation>(formations));
                                }};
    return type;
}
