#pragma once

#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/Records.h"

namespace game {

// The player's achievements, missions and records.
class ProfileComponent : public PlayerComponent {
public:
    AchievementDataShadowList AchievementList;  // by AchievementType
    PlayerDailyMissionDataShadow DailyMissionData;
    DailyMissionRecordShadowList DailyMissionRecordList;
    DailyMissionRecordShadowList SevenDaysMissionRecordList;
    ResourceProfileShadow ResourceProfile;
    QuestProfileShadow QuestProfile;
    PvpProfileShadow PvpProfile;
    GuildProfileShadow GuildProfile;

    // The missions of a new player's first days: the present day, from 1 on, and 0 when they don't run.
    int32_t CurrentSevenDaysMissionDay() const;
    int64_t SevenDaysMissionEndTime() const;

    bool IsDailyMissinRewardTaken(int32_t rewardId) const;  // 1 to 31

protected:
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
};

}  // namespace game
