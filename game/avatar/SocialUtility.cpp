#include "game/avatar/SocialUtility.h"

#include <algorithm>

#include "engine/Format.h"
#include "framework/DateTimeUtil.h"
#include "framework/StringExtension.h"

namespace game {

SocialUtility::PlayerList SocialUtility::SortPlayerList(PlayerList dataList, PlayerSortType type,
                                                        bool isDesc) {
    const auto key = [type](const std::shared_ptr<SocialPlayerDataShadowEx>& player) -> int64_t {
        switch (type) {
            case PlayerSortType::Trophy:
                return player->Trophy;
            case PlayerSortType::PlayTime:
                return player->LastLoginTime;
            case PlayerSortType::PlayerLevel:
                return player->Level;
            case PlayerSortType::PlayerId:
                return player->Vobid;
        }
        return 0;
    };
    if (isDesc) {
        std::ranges::stable_sort(dataList, std::greater(), key);
    } else {
        std::ranges::stable_sort(dataList, std::less(), key);
    }
    return dataList;
}

std::string SocialUtility::GetElapsedTimeFormat(int64_t lastPlayTime) {
    const int64_t elapsed = DateTimeUtil::GetNowTimestamp() - lastPlayTime;
    const struct {
        int64_t length;
        const char* textId;
    } units[] = {{86'400'000, "Time_day"}, {3'600'000, "Time_hour"}, {60'000, "Time_minute"}};
    for (const auto& [length, textId] : units)
        if (elapsed >= length)
            return engine::Format("{0}" + StringExtension::Localize(textId), elapsed / length) +
                   StringExtension::Localize("Time_ago");
    return StringExtension::Localize("Time_just");
}

}  // namespace game
