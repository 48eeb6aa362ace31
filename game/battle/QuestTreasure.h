#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "game/battle/BattleControls.h"

namespace game {

// The monsters of all waves by their slots, 0 where nobody stands, and what each of them leaves behind.
class QuestTreasure {
public:
    static constexpr size_t Slots = 5;
    using Wave = std::array<int32_t, Slots>;

    void AddWave(const std::vector<int32_t>& monsterIds);
    // Distributes the treasure: the first, third, fifth … monster get the boxes, the others the resources.
    // The first monsters may get more, and the last ones nothing.
    void Share(int32_t boxes, int32_t resources);

    const std::vector<Wave>& Waves() const { return waves_; }
    int32_t MonstersOf(int32_t wave) const;
    const QuestTreasureInfo* Get(int32_t wave, int32_t slot) const;  // none where nobody stands
    // How many monsters have been killed when `alive` of that wave are left.
    int32_t Killed(int32_t wave, int32_t alive) const;

private:
    std::vector<Wave> waves_;
    std::vector<std::array<QuestTreasureInfo, Slots>> treasures_;
};

}  // namespace game
