/*
 * Keeps the mission records in step with what a player does, and pays out points and rewards.
 * CountMissionProgress turns a request and its answer into steps, adds them to the matching
 * records, and then compares the missions that depend on the player's state with his data. A
 * record goes from not finished to finished to taken; counting does the first move, the reward
 * requests the second. Daily missions yield points that open bonuses, while those of the first
 * week give their reward directly. The daily records, points and bonus flags are cleared together
 * when a new day begins.
 */
#include <algorithm>

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Accounts.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Times.h"
#include "localserver/Town.h"

// The missions of the day, and those of a new player's first week.
namespace game::localserver {
namespace {

using google::protobuf::Message;

// --- What was done ---------------------------------------------------------------------------------------

struct MissionProgress {
    Msg::DailyMissionType type = Msg::DailyMissionType_Unknown;
    int32_t amount = 1;
};

// Tells the kind of request by trying one message type after another; a cast to the wrong type
// gives null. The answer is used where only it knows the amount, such as how many heroes were
// trained. An empty list means that the request counts for no mission.
std::vector<MissionProgress> ProgressOf(const Msg::PlayerData& player, const Message& request,
                                        const Message& answer) {
    if (const auto* battle = dynamic_cast<const Msg::EndQuestBattleExReq*>(&request)) {
        // One battle can advance several missions: a daily dungeon counts as a quest battle as
        // well. How the battle ended isn't looked at.
        std::vector<MissionProgress> progress{{Msg::DailyMissionType_PlayQuestBattle}};
        if (battle->quest_type() == Msg::QuestType_DailyDungeon)
            progress.push_back({Msg::DailyMissionType_PlayDailyDungeon});
        // Adds up all kinds of items: two of one and three of another make 5. With none used the
        // step has amount 0, which changes no record.
        int32_t items = 0;
        for (const Msg::IdNumData& used : battle->used_battle_item_record()) items += used.num();
        progress.push_back({Msg::DailyMissionType_UsingBattleItemNumUpTo, items});
        return progress;
    }
    // Skipped battles count as if played, so a count of 10 gives ten quest battles.
    if (const auto* skipped = dynamic_cast<const Msg::QuickFinishQuestBattleReq*>(&request))
        return {{Msg::DailyMissionType_PlayQuestBattle, skipped->count()}};
    if (dynamic_cast<const Msg::EndPvpBattleReq*>(&request)) return {{Msg::DailyMissionType_PlayPvpBattle}};
    if (dynamic_cast<const Msg::EndGuildBossBattleReq*>(&request))
        return {{Msg::DailyMissionType_PlayGuildBossBattle}};
    if (const auto* made = dynamic_cast<const Msg::TakeBuildingTaskResultAns*>(&answer))
        return {{Msg::DailyMissionType_TrainCharacter, made->making_chara_result_list_size()},
                {Msg::DailyMissionType_CraftItem, made->making_battle_item_result().num()},
                {Msg::DailyMissionType_CraftEquipment, made->making_equip_result_list_size()}};
    if (const auto* collected = dynamic_cast<const Msg::CollectResourceAns*>(&answer)) {
        const int32_t type = collected->resource_type();
        // Whatever is neither rice nor iron counts as elixir.
        return {{type == Msg::Rice   ? Msg::DailyMissionType_CollectRice
                 : type == Msg::Iron ? Msg::DailyMissionType_CollectIron
                                     : Msg::DailyMissionType_CollectElixir,
                 collected->collected_num()}};
    }
    if (dynamic_cast<const Msg::CreateBuildingReq*>(&request) ||
        dynamic_cast<const Msg::UpgradeBuildingReq*>(&request))
        return {{Msg::DailyMissionType_CreateBuilding}};
    if (dynamic_cast<const Msg::LevelUpCharaReq*>(&request))
        return {{Msg::DailyMissionType_LevelUpCharacter}};
    if (dynamic_cast<const Msg::LevelUpEquipmentReq*>(&request))
        return {{Msg::DailyMissionType_LevelUpEquipment}};
    if (dynamic_cast<const Msg::GradeUpCharaReq*>(&request))
        return {{Msg::DailyMissionType_CharaAscendNumUpTo}};
    if (const auto* drawn = dynamic_cast<const Msg::PlayGachaAns*>(&answer)) {
        // Heroes that can be drawn anew count once the player takes them.
        const bool isPending = player.redraw_gacha_data().redraw_gacha_id() != 0;
        return {{Msg::DailyMissionType_PlayGacha, isPending ? 0 : drawn->new_obj_list_size()}};
    }
    return {};
}

// The player's progress in missions that depend on his data, such as his level; -1 for missions that count
// what he does.
int32_t Reached(const Msg::PlayerData& player, const SevenDaysMissionMst& mission) {
    switch (mission.type) {
        case Msg::DailyMissionType_PlayLevelUpTo:
            return player.base_data().level();
        case Msg::DailyMissionType_SpecifiedQuestCleared:
            // Here the mission's value is the quest to get to, not an amount, so the result is
            // just 1 for done or 0. The research case below works the same way.
            return player.quest().quest_id_ex() >= mission.value ? 1 : 0;
        case Msg::DailyMissionType_BuildingLevelUpTo:
            return HighestLevel(player, mission.value2);
        case Msg::DailyMissionType_SepcifiedResearchLevelUpTo:
            return GetResearchLevel(player, mission.value2) >= mission.value ? 1 : 0;
        default:
            // SetValue ignores values below 1, so the -1 leaves the counted missions as they are.
            return -1;
    }
}

// --- The records -----------------------------------------------------------------------------------------

template <class Records>
Msg::DailyMissionRecord& RecordOf(Records& records, int32_t missionId) {
    return FindOrAdd(records, &Msg::DailyMissionRecord::mission_id, &Msg::DailyMissionRecord::set_mission_id,
                     missionId);
}

// Stores a new total, not a step, and finishes the mission once the total reaches `target`. The
// total isn't cut off: 4 plus a step of 3 is stored as 7 even when the target is 5.
template <class Records>
void SetValue(Records& records, int32_t missionId, int32_t value, int32_t target) {
    // Returns before RecordOf, which would add an empty record for a mission without progress.
    if (value <= 0) return;
    Msg::DailyMissionRecord& record = RecordOf(records, missionId);
    // A finished mission is frozen. Otherwise further progress would set a mission whose reward
    // was taken back to finished, and it could be taken again.
    if (record.state() != Msg::DailyMissionState_NotFinished) return;
    record.set_value(value);
    if (value >= target) record.set_state(Msg::DailyMissionState_Finished);
}

// Looks a mission up without adding a record for it, unlike RecordOf.
template <class Records>
int32_t ValueOf(const Records& records, int32_t missionId) {
    const auto known = std::ranges::find(records, missionId, &Msg::DailyMissionRecord::mission_id);
    return known == records.end() ? 0 : known->value();
}

void CountMissionProgress(Call& call, const Message& request, const Message& answer) {
    const DailyMissionDataManager& missions = *DailyMissionDataManager::Instance();
    auto& daily = *call.player.mutable_daily_mission_record_list();
    auto& firstWeek = *call.player.mutable_seven_days_mission_record_list();
    // The old value is read anew for each step, so two steps of one type would add up.
    for (const MissionProgress& step : ProgressOf(call.player, request, answer)) {
        for (const DailyMissionMst& mission : missions.DailyMissionMstList)
            if (mission.type == step.type)
                SetValue(daily, mission.id, ValueOf(daily, mission.id) + step.amount, mission.value);
        for (const SevenDaysMissionMst& mission : missions.SevenDaysMissionMstList)
            if (mission.type == step.type)
                SetValue(firstWeek, mission.id, ValueOf(firstWeek, mission.id) + step.amount,
                         mission.Count());
    }
    // Runs after every counted request, even one without steps, since many things can raise a
    // level. These values replace the old ones, so a mission type must not appear both in
    // ProgressOf and in Reached: the sum would be overwritten here.
    for (const SevenDaysMissionMst& mission : missions.SevenDaysMissionMstList)
        SetValue(firstWeek, mission.id, Reached(call.player, mission), mission.Count());
}

void ResetDailyMissions(Msg::PlayerData& player, int64_t now) {
    auto& data = *player.mutable_daily_mission_data();
    // A player without a reset time has 0 there, so his first call resets and sets the time.
    if (now < data.daily_mission_next_reset_time()) return;
    // Counted from now, not from the old reset time: after a week away there is one reset, and the
    // next is due tomorrow.
    data.set_daily_mission_next_reset_time(BeginOf(DayOf(now) + 1));
    data.set_daily_mission_point(0);
    data.set_daily_mission_taken_flag(0);
    // The points of missions that were finished but not collected are lost with the records.
    player.clear_daily_mission_record_list();
}

// --- Taking points and rewards ---------------------------------------------------------------------------

Msg::ResultCode FinishDailyMissionTask(Call& call, const Msg::FinishDailyMissionTaskReq& request,
                                       Msg::FinishDailyMissionTaskAns&) {
    const DailyMissionMst* mission =
        DailyMissionDataManager::Instance()->FindDailyMissionMst(request.mission_id());
    if (!mission) return Msg::InvalidRequest;
    Msg::DailyMissionRecord& record =
        RecordOf(*call.player.mutable_daily_mission_record_list(), request.mission_id());
    // Refuses both unfinished missions and those whose points were taken, so the points are added
    // once a day at most.
    if (record.state() != Msg::DailyMissionState_Finished) return Msg::InvalidRequest;
    record.set_state(Msg::DailyMissionState_PointTaken);
    auto& data = *call.player.mutable_daily_mission_data();
    data.set_daily_mission_point(data.daily_mission_point() + mission->point);
    return Msg::Success;
}

Msg::ResultCode TakeDailyMissionReward(Call& call, const Msg::TakeDailyMissionRewardReq& request,
                                       Msg::TakeDailyMissionRewardAns&) {
    const DailyMissionBounsMst* bonus =
        DailyMissionDataManager::Instance()->FindDailyMissionBounsMst(request.reward_id());
    if (!bonus) return Msg::InvalidRequest;
    auto& data = *call.player.mutable_daily_mission_data();
    // Each bonus has one bit in the flag: id 3 gives 4, so a flag of 3 (bonuses 1 and 2 taken)
    // becomes 7. The ids must lie between 1 and 32 to fit.
    const int32_t bit = 1 << (bonus->id - 1);
    // The points are a threshold and aren't spent: with 60 points, bonuses at 20, 40 and 60 can
    // all be taken.
    if (data.daily_mission_taken_flag() & bit || data.daily_mission_point() < bonus->point)
        return Msg::InvalidRequest;
    data.set_daily_mission_taken_flag(data.daily_mission_taken_flag() | bit);
    for (const PackObj& reward : bonus->rewards) Give(call.player, reward, call.now);
    return Msg::Success;
}

Msg::ResultCode TakeSevenDaysMissionReward(Call& call, const Msg::TakeSevenDaysMissionRewardReq& request,
                                           Msg::TakeSevenDaysMissionRewardAns&) {
    const DailyMissionDataManager& missions = *DailyMissionDataManager::Instance();
    auto& records = *call.player.mutable_seven_days_mission_record_list();
    // A known mission is settled in this block; an unknown id falls through to the last reward,
    // where anything but 0 is refused.
    if (const SevenDaysMissionMst* mission = missions.FindSevenDaysMissionMst(request.mission_id())) {
        Msg::DailyMissionRecord& record = RecordOf(records, mission->id);
        if (record.state() != Msg::DailyMissionState_Finished) return Msg::InvalidRequest;
        record.set_state(Msg::DailyMissionState_PointTaken);
        Give(call.player, mission->reward, call.now);
        return Msg::Success;
    }
    // Mission 0 is the reward for having done all of them.
    auto& data = *call.player.mutable_daily_mission_data();
    const bool areAllDone = std::ranges::all_of(missions.SevenDaysMissionMstList, [&](const auto& mission) {
        // Finished is enough; the single rewards needn't have been taken. A mission without a
        // record gets one here that isn't finished, and the search stops there.
        return RecordOf(records, mission.id).state() != Msg::DailyMissionState_NotFinished;
    });
    if (request.mission_id() != 0 || !areAllDone || data.seven_days_mission_last_reward_taken() > 0)
        return Msg::InvalidRequest;
    // There is no mission record for this reward, so this mark alone keeps it from being given
    // twice.
    data.set_seven_days_mission_last_reward_taken(1);
    Give(call.player, missions.LastRewardFor7DaysMission, call.now);
    return Msg::Success;
}

}  // namespace

void AddMissionHandlers(Handlers& handlers) {
    handlers.Add(FinishDailyMissionTask);
    handlers.Add(TakeDailyMissionReward);
    handlers.Add(TakeSevenDaysMissionReward);
    handlers.AddTimedUpdate(ResetDailyMissions);
    // Not tied to one type of request: it receives plain messages and leaves it to ProgressOf to
    // sort them out. A new way to make progress therefore needs a case there, not another handler
    // here.
    handlers.AddFollowUp(CountMissionProgress);
}

}  // namespace game::localserver
