/*
 * Opens daily and event dungeons by the clock and pays out what event points have earned. Two
 * timed updates work out from the current time which areas are due; ToOpen tells them whether an
 * area's entry has to be renewed, and if so they fill it in and erase the records of the last
 * time. Rewards can be taken one by one through the request. Those left over are given when the
 * event next opens, before its records go.
 */
#include <algorithm>
#include <map>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Mails.h"
#include "localserver/Times.h"

// Which dungeons are open, and what their points bring.
namespace game::localserver {
namespace {

// --- What an event's points bring ------------------------------------------------------------------------

// The reward's bit in reward_taken_flag.
int64_t BitOf(const EventDungeonReward& reward) {
    // The last two digits of the id, less one, are the position: id 1203 gives 1 << 2 = 4. They
    // must lie within 1 to 64. The shift is made unsigned so that the 64th reward can use the top
    // bit.
    return static_cast<int64_t>(uint64_t{1} << (reward.Id % 100 - 1));
}

// Gives the rewards that the player has earned in an event, but not taken. A mail tells him about them.
void GiveUntakenRewards(Msg::PlayerData& player, int32_t areaId, int64_t now) {
    const auto* record = FindArea(player.event_dungeon_area_record_list(), areaId);
    if (!record) return;
    // Adds up equal things, so that rewards of 10 and 20 of the same item are given, and listed in
    // the mail, as one of 30.
    std::map<std::pair<int32_t, int32_t>, int32_t> sums;  // by type and id
    for (const EventDungeonReward& reward : DungeonMstDataManager::Instance()->EventDungeonRewardList)
        if (reward.AreaId() == areaId && record->point() >= reward.Score &&
            !(record->reward_taken_flag() & BitOf(reward)))
            sums[{reward.Reward.Type, reward.Reward.Id}] += reward.Reward.Num;
    if (sums.empty()) return;
    std::vector<Msg::PackObjData> rewards;
    for (const auto& [thing, num] : sums) {
        rewards.push_back(MakePackObj(static_cast<Msg::PackObjType>(thing.first), thing.second, num));
        Give(player, rewards.back(), now);
    }
    // The rewards aren't marked as taken here. The caller has to erase the area's record
    // afterwards, or the next call would give them again.
    SendEventMail(player, areaId, rewards, now);
}

Msg::ResultCode TakeEventDungeonPointReward(Call& call, const Msg::TakeEventDungeonPointRewardReq& request,
                                            Msg::TakeEventDungeonPointRewardAns&) {
    const auto* reward = DungeonMstDataManager::Instance()->EventDungeonRewardList.Find(request.reward_id());
    // An unknown reward and an area without a record both leave this null, and are answered like
    // missing points.
    auto* record =
        reward ? FindArea(*call.player.mutable_event_dungeon_area_record_list(), reward->AreaId()) : nullptr;
    if (!record || record->point() < reward->Score) return Msg::PointIsNotEnoughToTakeTheReward;
    if (record->reward_taken_flag() & BitOf(*reward)) return Msg::RewardIsAlreadyTake;
    record->set_reward_taken_flag(record->reward_taken_flag() | BitOf(*reward));
    Give(call.player, reward->Reward, call.now);
    return Msg::Success;
}

// --- The schedule ----------------------------------------------------------------------------------------

// The entry to fill in when the area isn't open yet; none when it is.
template <class List>
auto* ToOpen(List& list, int32_t areaId, int64_t now) {
    // An entry whose end_time has come is emptied and used again, so an area keeps a single entry.
    // The caller must then set the times: with an end_time of 0 the area would count as closed.
    auto* entry = FindArea(list, areaId);
    // The cast gives both returns the same type, which the deduced auto* requires.
    if (entry && now < entry->end_time()) return static_cast<decltype(entry)>(nullptr);
    if (!entry) entry = list.Add();
    entry->Clear();
    entry->set_area_id(areaId);
    return entry;
}

template <class List, class Test>
void EraseIf(List& list, Test test) {
    list.erase(std::remove_if(list.begin(), list.end(), test), list.end());
}

// Two of the daily dungeons each day, in turn.
void OpenDailyDungeons(Msg::PlayerData& player, int64_t now) {
    constexpr int PerDay = 2;
    const int64_t today = DayOf(now);
    const auto& areas = DungeonMstDataManager::Instance()->DailyDungeonAreaMstList;
    const auto count = static_cast<int64_t>(areas.size());
    int64_t number = 0;
    for (const DungeonAreaMst& area : areas) {
        // The window moves by one area a day. With five areas on day 7, the remainders are 2, 3,
        // 4, 0, 1, so the last two open; on day 8 it is the third and fourth. Without areas the
        // loop doesn't run, so count is never 0 here.
        if ((today + number++) % count >= PerDay) continue;
        Msg::DailyDungeon* dungeon = ToOpen(*player.mutable_daily_dungeon_list(), area.Id, now);
        if (!dungeon) continue;
        dungeon->set_start_time(BeginOf(today));
        dungeon->set_end_time(BeginOf(today + 1));
        dungeon->set_date_key(static_cast<int32_t>(today));
        EraseIf(*player.mutable_daily_dungeon_record_list(),
                [&](const auto& record) { return record.area_id() == area.Id; });
    }
}

// Dungeons whose quests can be repeated are always open, and begin anew after each period
// (EventDungeonLasts). The others are open in every second period.
void OpenEventDungeons(Msg::PlayerData& player, int64_t now) {
    const int64_t turn = now / EventDungeonLasts;
    int64_t number = 0;
    for (const DungeonAreaMst& area : DungeonMstDataManager::Instance()->EventDungeonAreaMstList) {
        // The number grows only for areas that can't be repeated, because && skips the right side
        // for the others. Neighbours among them thus alternate: in turn 6 the first is open and
        // the second closed, in turn 7 the reverse.
        if (!area.Rechallengable() && (turn + number++) % 2 != 0) continue;
        Msg::EventDungeon* dungeon = ToOpen(*player.mutable_event_dungeon_list(), area.Id, now);
        if (!dungeon) continue;
        dungeon->set_start_time(turn * EventDungeonLasts);
        dungeon->set_end_time((turn + 1) * EventDungeonLasts);
        dungeon->set_enabled(true);
        dungeon->set_event_key(static_cast<int32_t>(turn));
        // Must come before the area's record is erased below, since the points and the taken
        // rewards are read from it.
        GiveUntakenRewards(player, area.Id, now);
        // Dropping the key's last digit leaves the area: 1232 belongs to area 123.
        EraseIf(*player.mutable_event_dungeon_record_list(),
                [&](const auto& record) { return record.area_difficulty_key() / 10 == area.Id; });
        EraseIf(*player.mutable_event_dungeon_area_record_list(),
                [&](const auto& record) { return record.area_id() == area.Id; });
    }
}

}  // namespace

void AddDungeonHandlers(Handlers& handlers) {
    // The updates can run as often as needed: while an area is open, ToOpen returns none and its
    // entry and records stay untouched.
    handlers.AddTimedUpdate(OpenDailyDungeons);
    handlers.AddTimedUpdate(OpenEventDungeons);
    handlers.Add(TakeEventDungeonPointReward);
}

}  // namespace game::localserver
