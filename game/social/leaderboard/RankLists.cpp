/*
 * Ranks each value by comparing it with the one before it, so equal values have to be adjacent.
 */
#include "game/social/leaderboard/RankLists.h"

namespace game {

std::vector<int32_t> RanksOf(const std::vector<int32_t>& values) {
    std::vector<int32_t> ranks;
    for (size_t i = 0; i < values.size(); ++i)
        ranks.push_back(i > 0 && values[i] == values[i - 1] ? ranks.back() : static_cast<int32_t>(i) + 1);
    return ranks;
}

}  // namespace game
