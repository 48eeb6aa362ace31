/*
 * Works out the state of the daily missions and of those of the first seven days: which are
 * finished, what their texts show, how many badges to display and when to refresh. The mission
 * rows come from tables, while progress is fetched from the current player's profile at each call,
 * so nothing about the player is kept here. Without a player the answers fall back to null, 0,
 * false or not finished. The day count that was last shown is the one thing stored, in the
 * device's settings, and it decides whether the seven-day missions are marked as new.
 */
#include "data/masterdata/DailyMissionDataManager.h"

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/system/Settings.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

constexpr const char* sevenDaysShowKey = "SevenDaysShowKey";
constexpr int32_t SevenDays = 7;

// Null while there is no player, so callers have to check it before they read any progress.
ProfileComponent* PlayerProfile() {
    Player* player = PlayerManager::Player();
    return player ? player->ProfileComp : nullptr;
}

template <class Mission>
bool IsFinished(const Mission& mission) {
    const auto record = mission.Record();
    return record && DailyMissionRecordShadowExtensions::Finished(*record);
}

}  // namespace

// --- Missions of the day ---------------------------------------------------------------------------------

std::shared_ptr<DailyMissionRecordShadow> DailyMissionMst::Record() const {
    ProfileComponent* player = PlayerProfile();
    return player ? player->DailyMissionRecordList.GetData(id, true) : nullptr;
}

bool DailyMissionMst::IsEnable() const {
    // Only missions to create a building can be switched off, and only once the town has nothing
    // left to build or upgrade. One that is already finished stays enabled even then. The scan of
    // the buildings comes last, so it runs for unfinished missions of this type alone.
    return type != Msg::DailyMissionType_CreateBuilding || IsFinished(*this) || !IsAllBuildingLevelMax();
}

bool DailyMissionMst::IsAllBuildingLevelMax() {
    const Player* player = PlayerManager::Player();
    const BuildingMstDataManager& town = BuildingRules();
    if (!player) return false;
    const auto& buildings = player->BuildingAttr->BuildingDataList.AllData();
    // Two things must hold: there are as many buildings as rows in the grid table, and none has an
    // upgrade row for its next level. A building at level 5 with a row for level 6 is enough to
    // make this false.
    return buildings.size() == town.GridMstList.size() &&
           std::ranges::none_of(buildings, [&](const auto& building) {
               return town.GetUpgradeMst(building->Type, building->Level + 1) != nullptr;
           });
}

DailyMissionBounsMst::DailyMissionBounsMst() {
    for (int i = 1; i <= 2; ++i) {
        const PackObj reward{IntNo("n_item_type_{0}", i), IntNo("n_item_id_{0}", i),
                             IntNo("n_item_num_{0}", i)};
        // Type 0 marks an unused slot. The list therefore holds up to two rewards without gaps,
        // and a reward from slot 2 comes first if slot 1 is empty.
        if (reward.Type != 0) rewards.push_back(reward);
    }
}

bool DailyMissionBounsMst::Taken() const {
    const ProfileComponent* player = PlayerProfile();
    return player && player->IsDailyMissinRewardTaken(id);
}

bool DailyMissionBounsMst::Takable() const {
    const ProfileComponent* player = PlayerProfile();
    // Reaching the points exactly is enough, and a bonus that was taken can't be taken again.
    return player && !Taken() && player->DailyMissionData.DailyMissionPoint >= point;
}

// --- Missions of the first days --------------------------------------------------------------------------

std::shared_ptr<DailyMissionRecordShadow> SevenDaysMissionMst::Record() const {
    ProfileComponent* player = PlayerProfile();
    return player ? player->SevenDaysMissionRecordList.GetData(id, true) : nullptr;
}

int32_t SevenDaysMissionMst::Count() const {
    // For these two types `value` names a quest or a research level instead of an amount, so the
    // goal is to do it once. Using `value` itself would turn quest 305 into a goal of 305.
    const bool isOnce = type == Msg::DailyMissionType_SpecifiedQuestCleared ||
                        type == Msg::DailyMissionType_SepcifiedResearchLevelUpTo;
    return isOnce ? 1 : value;
}

std::optional<std::string> SevenDaysMissionMst::ValueText_1() const {
    // The research step is looked up by `value2` and `value` together. No text at all, as opposed
    // to an empty one, means that the step isn't in the table.
    if (type == Msg::DailyMissionType_SepcifiedResearchLevelUpTo) {
        const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(value2, value);
        if (!step) return {};
        return Localize(step->Name);
    }
    // A quest's number holds two parts, the second in its last two digits: 305 gives "3" here and
    // "5" in ValueText_2.
    return std::to_string(type == Msg::DailyMissionType_SpecifiedQuestCleared ? value / 100 : value);
}

std::string SevenDaysMissionMst::ValueText_2() const {
    switch (type) {
        case Msg::DailyMissionType_SpecifiedQuestCleared:
            return std::to_string(value % 100);
        case Msg::DailyMissionType_SepcifiedResearchLevelUpTo:
            // The text's number is 13 plus `value2`, so the texts must be numbered in the order of
            // the enum. Values outside the range would lead to keys that don't belong to this
            // group.
            if (value2 < Msg::CampResearch || value2 > Msg::BuildingResearch) return {};
            return Localize("Academy_text_" + std::to_string(13 + value2));
        case Msg::DailyMissionType_BuildingLevelUpTo: {
            const TypeMst* building = BuildingRules().GetTypeMst(value2);
            return building ? Localize(building->Name) : std::string();
        }
        default:
            return {};
    }
}

// --- All missions ----------------------------------------------------------------------------------------

DailyMissionDataManager::DailyMissionDataManager() = default;
DailyMissionDataManager::~DailyMissionDataManager() = default;

void DailyMissionDataManager::Clear() {
    ClearMstTables(DailyMissionMstList, DailyMissionBounsMstList, SevenDaysMissionMstList);
}

bool DailyMissionDataManager::SetupFromMstData() {
    // Clearing empties the tables only. If a read fails, the last reward and the running days
    // below keep the values they had.
    Clear();
    if (!ReadMstTables(DailyMissionMstList) || !ReadMstTables(DailyMissionBounsMstList) ||
        !ReadMstTables(SevenDaysMissionMstList))
        return false;
    // These settings belong to the table as a whole, not to a row. The table is looked up only
    // after all reads succeeded, because the result is dereferenced at once.
    const MasterTable& days = *FindMstTable(SevenDaysMissionMstList.Table());
    LastRewardFor7DaysMission = {days.GetIntAttributeValue("n_last_reward_type"),
                                 days.GetIntAttributeValue("n_last_reward_id"),
                                 days.GetIntAttributeValue("n_last_reward_num")};
    SevenDaysMissionRunningDays = days.GetIntAttributeValue("n_mission_open_time", 10);
    return true;
}

int32_t DailyMissionDataManager::GetBadgeNum() const {
    // Finished missions and bonuses that can be taken add one each. IsEnable needn't be asked, as
    // a finished mission is always enabled.
    return static_cast<int32_t>(
        std::ranges::count_if(DailyMissionMstList, IsFinished<DailyMissionMst>) +
        std::ranges::count_if(DailyMissionBounsMstList, &DailyMissionBounsMst::Takable));
}

int32_t DailyMissionDataManager::GetSevenDaysBadgeNum(std::optional<int32_t> day) const {
    const int32_t opened = SevenDaysMissionOpened();
    const auto counts = [&](const SevenDaysMissionMst& mission) {
        // With a day given, just that day counts, whether or not it has opened. Without one, all
        // opened days count: if day 3 is the latest, a finished mission of day 5 is left out.
        return (day ? mission.day == *day : mission.day <= opened) && IsFinished(mission);
    };
    // The last reward belongs to no single day, so it adds its one badge to the total only.
    const bool hasLastReward = !day && SevenDayLastRewardState() == Msg::DailyMissionState_Finished;
    return static_cast<int32_t>(std::ranges::count_if(SevenDaysMissionMstList, counts)) + hasLastReward;
}

int32_t DailyMissionDataManager::SevenDaysMissionOpened() const {
    const ProfileComponent* player = PlayerProfile();
    // Capped because the missions can run for longer than there are days with missions: on day 9
    // the result is still 7.
    return player ? std::min(SevenDays, player->CurrentSevenDaysMissionDay()) : 0;
}

Msg::DailyMissionState DailyMissionDataManager::SevenDayLastRewardState() const {
    const ProfileComponent* player = PlayerProfile();
    if (!player) return Msg::DailyMissionState_NotFinished;
    // Checked before the missions, since a reward that was taken stays so whatever their records
    // say.
    if (player->DailyMissionData.SevenDaysMissionLastRewardTaken == 1)
        return Msg::DailyMissionState_PointTaken;
    // Missions of all days are looked at, opened or not, so a single unfinished one holds the
    // reward back. With an empty table nothing does, and the state is finished.
    const bool isAnyOpen =
        std::ranges::any_of(SevenDaysMissionMstList, [](const SevenDaysMissionMst& mission) {
            return DailyMissionRecordShadowExtensions::NotFinished(*mission.Record());
        });
    return isAnyOpen ? Msg::DailyMissionState_NotFinished : Msg::DailyMissionState_Finished;
}

bool DailyMissionDataManager::SevenDaysMissionEnable() const {
    const ProfileComponent* player = PlayerProfile();
    // An empty time span means that the missions are over, so this relies on the helper giving
    // exactly zero once the end has passed.
    return player && DateTimeUtil::GetLeftTimeSpan(player->SevenDaysMissionEndTime()) != TimeSpan();
}

int64_t DailyMissionDataManager::NextRefreshTime() const {
    const ProfileComponent* player = PlayerProfile();
    if (!player) return 0;
    const int64_t reset = player->DailyMissionData.DailyMissionNextResetTime;
    // While the seven-day missions run, their end may come before the daily reset, and the earlier
    // of the two counts. Afterwards their end time must be ignored, or the minimum would stay in
    // the past.
    return SevenDaysMissionEnable() ? std::min(reset, player->SevenDaysMissionEndTime()) : reset;
}

bool DailyMissionDataManager::SevenDaysMissionShowNew() const {
    // The setting holds how many days were open when the missions were last shown. With 2 stored
    // and 3 open they are new; after SetSevenDaysMissionShowed they aren't until day 4, and after
    // day 7 no more.
    return SevenDaysMissionEnable() && engine::Settings::GetInt(sevenDaysShowKey) < SevenDaysMissionOpened();
}

void DailyMissionDataManager::SetSevenDaysMissionShowed() const {
    engine::Settings::SetInt(sevenDaysShowKey, SevenDaysMissionOpened());
    engine::Settings::Save();
}

}  // namespace game
