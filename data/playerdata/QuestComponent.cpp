/*
 * Mirrors quest progress and dungeon records, and keeps the messages of open dungeons by area.
 * Updates fill both, and the look-ups split or build ids to find a record and then pick bits out
 * of it. OnUpdate thins out the daily dungeons on a timer that OnInit starts. A change of
 * QuestData raises PlayerParamsChanged, while changes in the lists raise nothing here.
 */
#include "data/playerdata/QuestComponent.h"

#include <algorithm>

#include "data/playerdata/ExtendedRecords.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {
namespace {

// 21 times 3 is 63, the most whole groups of three that fit into the 64-bit value of an area.
constexpr int32_t StagesInArea = 21;           // with three bits each
constexpr int64_t CheckInterval = 5001;        // milliseconds
constexpr int64_t KeepEndedFor = 30 * 60'000;  // so that a player who is still inside can finish

}  // namespace

// Reads the stars through the extended record class, so the lists must have been set up by
// InstallRecordCreators before their records are made.
int32_t QuestComponent::TotalQuestStarNum() const {
    int32_t sum = 0;
    for (const auto& area : QuestAchievedList.AllData())
        sum += Extended<QuestAchievedDataShadowEx>(area)->StarNum();
    return sum;
}

// Quest 305 is stage 5 of area 3, so its stars start at bit 12. If the three bits there are 101,
// the result is 0x010001. An unknown area or a stage outside 1 to 21 gives 0, the same as a quest
// without stars.
int32_t QuestComponent::GetQuestAchievedResult(int32_t questId) const {
    const auto area = QuestAchievedList.GetData(questId / 100);
    const int32_t stage = questId % 100;
    if (!area || stage < 1 || stage > StagesInArea) return 0;
    const auto stars = static_cast<uint64_t>(area->Value) >> 3 * (stage - 1);
    return static_cast<int32_t>((stars & 1) | (stars >> 1 & 1) << 8 | (stars >> 2 & 1) << 16);
}

std::shared_ptr<EventDungeonRecordShadow> QuestComponent::GetEventDungeonRecord(int32_t areaId,
                                                                                int32_t difficulty) const {
    // Area 12 at difficulty 3 has the key 123. Unlike the reward check below, this doesn't filter
    // out deleted records.
    return EventDungeonRecordList.GetData(areaId * 10 + difficulty);
}

bool QuestComponent::IsEventDungeonRewardTaken(int32_t rewardId) const {
    const int32_t number = rewardId % 100;
    // Reward 1207 is number 7 of area 12, held in bit 6. The limit of 64 keeps the shift within
    // the value, and ids below 100 have no area.
    if (rewardId < 100 || number < 1 || number > 64) return false;
    const auto area = UnlessDeleted(EventDungeonAreaRecordList.GetData(rewardId / 100));
    return area && (static_cast<uint64_t>(area->RewardTakenFlag) >> (number - 1) & 1);
}

// --- The session's calls ---------------------------------------------------------------------------------

bool QuestComponent::OnInit() {
    checkTimer_.Restart();
    return true;
}

// Removes a daily dungeon that has ended, one at each check: the server only tells which are open.
void QuestComponent::OnUpdate() {
    if (checkTimer_.ElapsedMilliseconds() < CheckInterval) return;
    checkTimer_.Restart();
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    const auto ended = std::ranges::find_if(DailyDungeonList, [now](const auto& entry) {
        return now - KeepEndedFor >= entry.second->end_time();
    });
    // Only one entry goes at a time, so three ended dungeons take three checks. Event dungeons
    // aren't removed here.
    if (ended != DailyDungeonList.end()) DailyDungeonList.erase(ended);
}

void QuestComponent::OnReset() {
    QuestData.Reset();
    QuestAchievedList.Reset();
    DailyDungeonRecordList.Reset();
    EventDungeonRecordList.Reset();
    EventDungeonAreaRecordList.Reset();
    DailyDungeonList.clear();
    EventDungeonList.clear();
}

void QuestComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                       bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    const bool isChanged = update(QuestData, dataFrom.quest());
    update(QuestAchievedList, dataFrom.quest_achieved_list());
    update(DailyDungeonRecordList, dataFrom.daily_dungeon_record_list());
    update(EventDungeonRecordList, dataFrom.event_dungeon_record_list());
    update(EventDungeonAreaRecordList, dataFrom.event_dungeon_area_record_list());
    // Dungeons are added by area and the maps aren't cleared first, so one that the message leaves
    // out stays listed.
    for (const auto& dungeon : dataFrom.daily_dungeon_list())
        DailyDungeonList.Put(dungeon.area_id(), dungeon);
    for (const auto& dungeon : dataFrom.event_dungeon_list())
        EventDungeonList.Put(dungeon.area_id(), dungeon);
    // Comes last, so that listeners find the lists and dungeons of the same message already in
    // place.
    if (isChanged) GameEvent::Trigger(GameEventType::PlayerParamsChanged);
}

}  // namespace game
