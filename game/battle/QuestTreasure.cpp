/*
 * Spreads a quest's boxes and resources over its monsters and counts the defeated ones. All waves
 * must be added before Share, which gives monsters a box share and a resource share in turn; Get
 * then looks up one monster's part. An id of 0 or less marks an empty slot throughout.
 */
#include "game/battle/QuestTreasure.h"

#include <algorithm>

namespace game {
namespace {

// Divides a number among several takers. The whole remainder of the division is added to each share, so the
// first takers may get more, and the last ones nothing.
class Shares {
public:
    // For 5 among 3, the share is 1 + 2 = 3, and the takers get 3, 2 and 0.
    Shares(int32_t all, int32_t takers) : left_(all), share_(takers > 0 ? all / takers + all % takers : 0) {}
    int32_t Take() {
        const int32_t taken = std::clamp(share_, 0, std::max(left_, 0));
        left_ -= taken;
        return taken;
    }

private:
    int32_t left_, share_;
};

}  // namespace

void QuestTreasure::AddWave(const std::vector<int32_t>& monsterIds) {
    Wave& wave = waves_.emplace_back();
    // Ids beyond the last slot are dropped, and slots without an id stay 0.
    std::copy_n(monsterIds.begin(), std::min(monsterIds.size(), Slots), wave.begin());
}

int32_t QuestTreasure::MonstersOf(int32_t wave) const {
    return static_cast<int32_t>(std::ranges::count_if(waves_.at(wave), [](int32_t id) { return id > 0; }));
}

void QuestTreasure::Share(int32_t boxes, int32_t resources) {
    int32_t monsters = 0;
    for (size_t i = 0; i < waves_.size(); ++i) monsters += MonstersOf(static_cast<int32_t>(i));
    // Boxes come first, so they get the odd monster: 5 monsters make 3 box takers and 2 resource
    // takers. The turns carry on across waves.
    Shares ofBoxes(boxes, (monsters + 1) / 2), ofResources(resources, monsters / 2);
    treasures_.assign(waves_.size(), {});
    bool isBox = true;
    for (size_t wave = 0; wave < waves_.size(); ++wave) {
        for (size_t slot = 0; slot < Slots; ++slot) {
            if (waves_[wave][slot] <= 0) continue;
            QuestTreasureInfo& treasure = treasures_[wave][slot];
            (isBox ? treasure.BoxNum : treasure.ResourceNum) = (isBox ? ofBoxes : ofResources).Take();
            isBox = !isBox;
        }
    }
}

const QuestTreasureInfo* QuestTreasure::Get(int32_t wave, int32_t slot) const {
    if (wave < 0 || wave >= static_cast<int32_t>(treasures_.size())) return nullptr;
    if (slot < 0 || slot >= static_cast<int32_t>(Slots) || waves_[wave][slot] <= 0) return nullptr;
    return &treasures_[wave][slot];
}

int32_t QuestTreasure::Killed(int32_t wave, int32_t alive) const {
    int32_t killed = 0;
    for (int32_t i = 0; i < static_cast<int32_t>(waves_.size()); ++i) {
        // Earlier waves count as fully defeated: with waves of 3 and 4 monsters, wave 1 with 1
        // alive gives 3 + 4 - 1 = 6.
        if (i == wave) return killed + MonstersOf(i) - alive;
        killed += MonstersOf(i);
    }
    return killed;
}

}  // namespace game
