/*
 * Picks the last threshold that the trophies reach, or league 0 if none, then lowers 6 to 5 for
 * ranks outside 1 to PvpTopLeagueRank.
 */
#include "data/masterdata/PvpLeague.h"

#include "data/masterdata/PlayerMstDataManager.h"

namespace game {

int32_t PvpLeagueOf(int32_t trophies, int32_t rank) {
    const auto& rules = GameRules();
    int32_t league = 0;
    for (int32_t i = 0; i < static_cast<int32_t>(rules.PvpLeaguePoint.size()); ++i)
        if (trophies >= rules.PvpLeaguePoint[static_cast<size_t>(i)]) league = i;
    const bool isTop = rank >= 1 && rank <= rules.PvpTopLeagueRank;
    return league == 6 && !isTop ? 5 : league;
}

}  // namespace game
