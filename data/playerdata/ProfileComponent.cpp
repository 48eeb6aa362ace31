/*
 * Keeps the mirror of achievements, missions and profiles, and answers questions about mission
 * days and taken rewards from it. Data come in through OnUpdateDirtyData, which hands each part of
 * the message to MirrorUpdate with the same settings; the queries then read the mirrored records
 * directly. The results of the updates are dropped, so this component raises no event when
 * something changes.
 */
#include "data/playerdata/ProfileComponent.h"

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {
namespace {

// Takes plain numbers because it serves both mirror records and protocol messages, whose fields
// are read in different ways.
void LogMission(int32_t missionId, int32_t value, int32_t state) {
    AppLog::AddLog(AppLogType::Trace2, "    missionId={0}, value={1}, state={2}\n", missionId, value, state);
}

}  // namespace

// The first millisecond after the missions. It doesn't check the start: with a start of 0 the
// result is just the length of the run, so callers test the start themselves.
int64_t ProfileComponent::SevenDaysMissionEndTime() const {
    return DailyMissionData.SevenDaysMissionStartTime +
           DailyMissionDataManager::Instance()->SevenDaysMissionRunningDays * DateTimeUtil::MilliSecondOneDay;
}

int32_t ProfileComponent::CurrentSevenDaysMissionDay() const {
    const int64_t start = DailyMissionData.SevenDaysMissionStartTime;
    const int64_t now = DateTimeUtil::GetServerTimestamp();
    // The start is tested first, as the end means nothing without one. The end itself no longer
    // counts as a mission day.
    if (start < 1 || now < start || now >= SevenDaysMissionEndTime()) return 0;
    // Whole days passed, plus one: two and a half days after the start, the division gives 2 and
    // the result is day 3.
    return static_cast<int32_t>((now - start) / DateTimeUtil::MilliSecondOneDay) + 1;
}

bool ProfileComponent::IsDailyMissinRewardTaken(int32_t rewardId) const {
    return rewardId >= 1 && rewardId <= 31 &&
           FlagHelper::GetFlagValue(DailyMissionData.DailyMissionTakenFlag, rewardId - 1);
}

// Renew ends up here too, since OnRenew isn't overridden.
void ProfileComponent::OnReset() {
    AchievementList.Reset();
    DailyMissionData.Reset();
    DailyMissionRecordList.Reset();
    SevenDaysMissionRecordList.Reset();
    ResourceProfile.Reset();
    QuestProfile.Reset();
    PvpProfile.Reset();
    GuildProfile.Reset();
}

void ProfileComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                         bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    update(AchievementList, dataFrom.achievement_list());
    update(DailyMissionData, dataFrom.daily_mission_data());
    update(DailyMissionRecordList, dataFrom.daily_mission_record_list());
    update(SevenDaysMissionRecordList, dataFrom.seven_days_mission_record_list());
    update(ResourceProfile, dataFrom.resource_profile());
    update(QuestProfile, dataFrom.quest_profile());
    update(PvpProfile, dataFrom.pvp_profile());
    update(GuildProfile, dataFrom.guild_profile());

    // This follows the updates, so the day in the log is reckoned from the new start time. A
    // forced update logs the whole mirrored list, any other just the records that the message
    // brought.
    if (isForceUpdateData) {
        AppLog::AddLog(AppLogType::Trace2, "Login 7-Days Mission updated, currentMissionDay={0}",
                       CurrentSevenDaysMissionDay());
        for (const auto& record : SevenDaysMissionRecordList.AllData())
            LogMission(record->MissionId, record->Value, record->State);
    } else if (!dataFrom.seven_days_mission_record_list().empty()) {
        AppLog::AddLog(AppLogType::Trace2, "7-Days Mission data synced, currentMissionDay={0}",
                       CurrentSevenDaysMissionDay());
        for (const auto& record : dataFrom.seven_days_mission_record_list())
            LogMission(record.mission_id(), record.value(), record.state());
    }
}

}  // namespace game
