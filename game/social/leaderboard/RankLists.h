#pragma once

#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"

// The data of the leaderboards. A ranking is requested when it is first shown, and again after an hour.
namespace game {

struct RankList {
    static constexpr int64_t ValidTime = 3'600'000;  // milliseconds
    static constexpr int32_t Unranked = 99999;

    int64_t LastUpdatedTime = 0;
    int64_t MyGuildId = 0;  // the list is out of date when the player has another one
    bool IsNeedToUpdate() const { return DateTimeUtil::GetNowTimestamp() - LastUpdatedTime > ValidTime; }
};

struct PlayerRankListData : RankList {
    std::vector<Msg::SocialPlayerData> DataList;
    int32_t MyRankNo = Unranked;
};

struct GuildRankListData : RankList {
    std::vector<Msg::GuildInfo> DataList;
    std::vector<int32_t> RankNoList;  // of each guild
    int32_t MyGuildRankNo = Unranked, MyGuildPoint = 0;
    Msg::GuildInfo MyGuildInfo;  // empty without a guild
};

// The rank of each value in a list that is sorted with the best first. Equal values share a rank: 900, 900,
// 800 have the ranks 1, 1, 3.
std::vector<int32_t> RanksOf(const std::vector<int32_t>& values);

}  // namespace game
