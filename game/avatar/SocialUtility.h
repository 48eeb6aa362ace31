#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/playerdata/ExtendedRecords.h"

namespace game {

enum class PlayerSortType : int32_t { Trophy = 0, PlayTime = 1, PlayerLevel = 2, PlayerId = 3 };

// How other players are put in order, and what is said of them.
class SocialUtility {
public:
    using PlayerList = std::vector<std::shared_ptr<SocialPlayerDataShadowEx>>;

    // Those with equal keys keep their order.
    static PlayerList SortPlayerList(PlayerList dataList, PlayerSortType type, bool isDesc);
    // How long ago that was, in the largest whole unit: "3 hours ago".
    static std::string GetElapsedTimeFormat(int64_t lastPlayTime);
};

}  // namespace game
