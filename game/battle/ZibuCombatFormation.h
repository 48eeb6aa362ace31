#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "framework/shared/Constants.h"
#include "game/battle/SlotList.h"

namespace game {

struct PositionJson {
    float X = 0, Y = 0;
};

// Where one enemy stands.
struct SlotJson {
    PositionJson Position;  // on the battle's screen
    // The columns of the board whose pieces can hit this enemy. At most two slots of a row share a column.
    std::vector<int32_t> Column;
    int32_t Row = 0;                 // pieces hit row 0 first, then 1, then 2
    std::vector<int32_t> Neighbour;  // the slots beside it
    int32_t Size = 0;
};

struct FormationJson {
    int32_t Id = 0;
    std::vector<SlotJson> Slots;  // by enemy slot
};

// How the enemies of a wave stand: the list "Puzzle/formation" of the game's content.
class ZibuCombatFormation {
public:
    ZibuCombatFormation() = default;
    explicit ZibuCombatFormation(std::vector<FormationJson> formations);
    static std::shared_ptr<const ZibuCombatFormation> Load();

    // Zeros for a formation or slot that doesn't exist.
    engine::Vec2 GetEnemyPosition(int32_t formationId, int32_t enemyIndex, int32_t& row) const;
    int32_t GetEnemySize(int32_t formationId, int32_t enemyIndex) const;
    const std::vector<int32_t>& GetNeighbours(int32_t formationId, int32_t targetId) const;

    // The slots that a piece of that column can hit, by row. None for a formation or column that doesn't
    // exist.
    using Rows = std::array<SlotList<int32_t>, Constants::MAX_ENEMY_ROW>;
    const Rows& GetHitResult(int32_t formationId, int32_t column) const;

private:
    struct Formation {
        FormationJson Places;
        std::array<Rows, Constants::PUZZLE_WIDTH> Hits;  // by column
    };
    static std::array<Rows, Constants::PUZZLE_WIDTH> HitsOf(const FormationJson& places);
    const SlotJson* Find(int32_t formationId, int32_t enemyIndex) const;
    const Formation* Find(int32_t formationId) const;

    std::vector<Formation> Formations;
};

}  // namespace game
