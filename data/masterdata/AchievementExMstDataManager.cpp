/*
 * Turns the achievement table into tiers grouped by type, and works out from them how far a player
 * is. SetupFromMstData must run first: it gives the rows their types, links and rewards, moves
 * them into infos_ and only then fills tiers_ with pointers to them. For a player,
 * GetCurrentAchievementInfo picks the tier of a type and GetAchievementResult judges it; the count
 * of takable rewards and both suggestions build on that result. Areas' stars are a special case:
 * their steps are counted along chains of preconditions, not within one type.
 */
#include "data/masterdata/AchievementExMstDataManager.h"

#include <algorithm>
#include <set>
#include <unordered_map>

#include "data/playerdata/AchievementRecords.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/ExtendedRecords.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/FromText.h"
#include "engine/base/Log.h"
#include "framework/shared/GameHooks.h"

namespace game {

using engine::Log;
using AchievementInfo = AchievementExMstDataManager::AchievementInfo;
using Progress = AchievementExMstDataManager::CurrentAchievementResult;

namespace {

constexpr const char* RewardTable = "achievement_loot";
// Types are turned into area numbers and back by adding and subtracting, so the types from
// FirstArea to LastArea must have consecutive numbers in the order of the areas.
constexpr int32_t FirstArea = Msg::AchievementType_GetTotalStarNumOnArea1;
constexpr int32_t LastArea = Msg::AchievementType_GetTotalStarNumOnArea30;

// How the table names the types. The stars of the areas are "Complete_Area_star_1" to 30.
constexpr struct {
    std::string_view name;
    Msg::AchievementType type;
} TypeNames[] = {
    {"Skyport_level", Msg::AchievementType_SkyPortLevelUpTo},
    {"Rice_Field_level", Msg::AchievementType_RiceFieldLevelUpTo},
    {"Mine_level", Msg::AchievementType_MineLevelUpTo},
    {"Silo_level", Msg::AchievementType_SiloLevelUpTo},
    {"Iron_Storage_level", Msg::AchievementType_IronStorageLevelUpTo},
    {"Barrack_level", Msg::AchievementType_BarrackLevelUpTo},
    {"Elixir_storage_level", Msg::AchievementType_ElixirStorageLevelUpTo},
    {"Hunters_Dojo_level", Msg::AchievementType_CampLevelUpTo},
    {"Arena_level", Msg::AchievementType_ArenaLevelUpTo},
    {"Forge_level", Msg::AchievementType_ForgeLevelUpTo},
    {"Factory_level", Msg::AchievementType_FactoryLevelUpTo},
    {"Academy_level", Msg::AchievementType_AcademyLevelUpTo},
    {"Research_category_1_level", Msg::AchievementType_CampResearchLevelUpTo},
    {"Research_category_2_level", Msg::AchievementType_FactoryResearchLevelUpTo},
    {"Research_category_3_level", Msg::AchievementType_ForgeResearchLevelUpTo},
    {"Research_category_4_level", Msg::AchievementType_BuildingResearchLevelUpTo},
    {"Collect_Rice", Msg::AchievementType_TotalCollectedRiceNumUpTo},
    {"Collect_Iron", Msg::AchievementType_TotalCollectedIronNumUpTo},
    {"Collect_Elixir", Msg::AchievementType_TotalCollectedElixirNumUpTo},
    {"Player_level", Msg::AchievementType_PlayerLevelUpTo},
    {"Hero_level", Msg::AchievementType_CharaLevelUpTo},
    {"Gradeup_times", Msg::AchievementType_CharaGradeUpCountUpTo},
    {"Craft_Battle_Items", Msg::AchievementType_CraftedBattleItemNumUpTo},
    {"Craft_Item_Rarity", Msg::AchievementType_CraftedBattleItemRarityUpTo},
    {"Craft_Equipment", Msg::AchievementType_CraftedEquipmentNumUpTo},
    {"Craft_Equipment_Rarity", Msg::AchievementType_CraftedEquipmentRarityUpTo},
    {"Clear_area", Msg::AchievementType_ClearedAreaUpTo},
    {"Finish_S1", Msg::AchievementType_Season1Finished},
    {"Complete_star", Msg::AchievementType_TotalCollectedQuestStartNumUpTo},
    {"monster_killed", Msg::AchievementType_KilledEnemyNumUpTo},
    {"quest_total_win", Msg::AchievementType_TotalQuestWinCountUpTo},
    {"Finish_S1_hard_mode", Msg::AchievementType_Season1HardModeFinished},
    {"reach_league", Msg::AchievementType_ReachedLeagueUpTo},
    {"pvp_wins_match", Msg::AchievementType_TotalPvpWinNumUpTo},
    {"pvp_wins_streak", Msg::AchievementType_PvpWinNumInARowUpTo},
    {"Kill_titan", Msg::AchievementType_KilledGuildBossNumUpTo},
    {"Killed_titan_level", Msg::AchievementType_KilledGuildBossLevelUpTo},
};

// Looks for the exact name in the table first, then for an area's stars. "Complete_Area_star_3"
// leaves "3" after the prefix and gives FirstArea + 2. An area outside the range gives none, so
// that the cast can't produce a type of another kind.
std::optional<Msg::AchievementType> ReadType(std::string_view name) {
    for (const auto& known : TypeNames)
        if (known.name == name) return known.type;
    constexpr std::string_view stars = "Complete_Area_star_";
    int32_t area = 0;
    if (!name.starts_with(stars) || !engine::FromText(name.substr(stars.size()), area)) return {};
    if (area < 1 || area > LastArea - FirstArea + 1) return {};
    return static_cast<Msg::AchievementType>(FirstArea + area - 1);
}

// "n_chara_12" is character 12.
std::optional<PackObj> ReadThing(std::string_view text) {
    constexpr std::string_view prefix = "n_";
    constexpr struct {
        std::string_view name;
        Msg::PackObjType type;
    } kinds[] = {{"b", Msg::PackObjType_BattleItem},
                 {"g", Msg::PackObjType_GeneralItem},
                 {"chara", Msg::PackObjType_Character},
                 {"border", Msg::PackObjType_Border},
                 {"pin", Msg::PackObjType_Pin}};
    // The last underscore separates the kind from the number. In "n_chara_12" it is at 7, so the
    // number is "12" and the kind is the 5 characters from position 2, "chara". In "n_12" it is at
    // 1, within the prefix, so there is no kind and the result is none.
    const size_t end = text.rfind('_');
    int32_t id = 0;
    if (!text.starts_with(prefix) || end <= prefix.size() || !engine::FromText(text.substr(end + 1), id))
        return {};
    for (const auto& kind : kinds)
        if (kind.name == text.substr(prefix.size(), end - prefix.size())) return PackObj{kind.type, id, 0};
    return {};
}

// None, with a log line, when one of the record's rewards can't be read.
std::optional<std::vector<PackObj>> ReadRewards(const MasterRecord& record) {
    constexpr struct {
        const char* column;
        Msg::PackObjType type;
    } amounts[] = {{"n_rice", Msg::PackObjType_Rice},       {"n_iron", Msg::PackObjType_Iron},
                   {"n_recruit", Msg::PackObjType_Recruit}, {"n_elixir", Msg::PackObjType_Elixir},
                   {"n_exp", Msg::PackObjType_Exp},         {"n_gem", Msg::PackObjType_Gem}};
    // The plain amounts come first and have no id; then come the six slots for things with an id.
    // Amounts below 1 are left out.
    std::vector<PackObj> rewards;
    for (const auto& [column, type] : amounts)
        if (const int32_t num = record.GetIntValue(column); num >= 1) rewards.push_back({type, 0, num});
    for (int i = 1; i <= 6; ++i) {
        const std::string text = record.GetStringValue(engine::Format("s_id_{0}", i));
        const int32_t num = record.GetIntValue(engine::Format("n_quantity_{0}", i));
        // An empty text and "-1" both mark an unused slot. Any other text must be readable, or the
        // whole record is refused.
        if (text.empty() || text == "-1") continue;
        auto thing = ReadThing(text);
        if (!thing) {
            Log::Error("Unknown reward type on table achievement_loot, type={0}", text);
            return {};
        }
        thing->Num = num;
        // A thing that could be read but has an id or a quantity below 1 is left out without a log
        // line, and the record stays valid.
        if (thing->Id >= 1 && thing->Num >= 1) rewards.push_back(*thing);
    }
    return rewards;
}

// Type by type. Ends at the first tier whose rewards can't be read, with a log line.
bool ReadAllRewards(std::vector<AchievementInfo>& infos) {
    const MasterTable& table = *FindMstTable(RewardTable);
    std::set<Msg::AchievementType> done;
    for (const AchievementInfo& first : infos) {
        // The outer loop stops at the first tier of each type, and the inner one then reads all
        // tiers of that type. Tiers read before a failure keep their rewards; those after it have
        // an empty list.
        if (!done.insert(first.AchievementType).second) continue;
        for (AchievementInfo& info : infos) {
            if (info.AchievementType != first.AchievementType) continue;
            const MasterRecord* record = table.GetRecord(info.ID);
            if (!record) {
                Log::Error("There is a achievement but reward is not defined, id={0}", info.ID);
                return false;
            }
            auto rewards = ReadRewards(*record);
            if (!rewards) return false;
            info.RewardList = std::move(*rewards);
        }
    }
    return true;
}

// What the player has done of that kind.
int64_t CounterOf(const Player& player, Msg::AchievementType type, const AchievementDataShadow* record) {
    // These types have the numbers of the buildings' types.
    if (type >= Msg::AchievementType_SkyPortLevelUpTo && type <= Msg::AchievementType_AcademyLevelUpTo)
        return player.BuildingAttr->GetMaxBuildingLevelByType(static_cast<Msg::BuildingType>(type));
    // The list of achieved quests is asked by area number, counted from 1: FirstArea itself gives
    // 1. An area without a record counts as no stars.
    if (AchievementExMstDataManager::CustomCount(type)) {
        const auto area = player.QuestAttr->QuestAchievedList.GetData(type - FirstArea + 1);
        return area ? Extended<QuestAchievedDataShadowEx>(area)->StarNum() : 0;
    }
    if (type == Msg::AchievementType_TotalCollectedQuestStartNumUpTo)
        return player.QuestAttr->TotalQuestStarNum();
    const ProfileComponent& profile = *player.ProfileComp;
    const AchievementRecords records{player.BaseAttr->BaseData.Level,
                                     player.BaseAttr->Academy,
                                     profile.ResourceProfile,
                                     profile.QuestProfile,
                                     profile.PvpProfile,
                                     profile.GuildProfile};
    // For types that none of these records counts there is only the server's own count.
    return records.Count(type).value_or(record ? record->CurrentStep : 0);
}

}  // namespace

// The target of a result for a type without tiers, so that TargetAchievementInfo is never null
// there. The negative ShowId keeps it off the home screen.
const AchievementInfo AchievementInfo::Empty = [] {
    AchievementInfo empty;
    empty.ShowId = empty.Category = -1;
    return empty;
}();

void AchievementInfo::JumpExec() const {
    const GameHooks& hooks = GameHooks::Get();
    // The link is followed when the tier has no tutorial, and also when the hook answers that it
    // didn't launch one.
    if (!IsTutorial || !hooks.LaunchAchivementTutorial(AchievementType, ID)) hooks.FollowLink(Link);
}

// --- Set-up ----------------------------------------------------------------------------------------------

AchievementExMstDataManager::AchievementExMstDataManager() = default;
AchievementExMstDataManager::~AchievementExMstDataManager() = default;

void AchievementExMstDataManager::Clear() {
    // The pointers in tiers_ lead into infos_, so neither may be cleared without the other.
    infos_.Clear();
    tiers_.clear();
    _categoryList.clear();
}

bool AchievementExMstDataManager::SetupFromMstData() {
    // Without the table nothing is touched, and the data of an earlier set-up stays.
    if (!HasMstTables({infos_.Table()})) return false;
    Clear();
    const MasterTable& table = *FindMstTable(infos_.Table());
    std::vector<AchievementInfo> infos = MstRow::ReadAll<AchievementInfo>(table);
    // A row with an unknown type is dropped with a log line and doesn't make the set-up fail. This
    // must come before the links are made, so that no tier is linked to a dropped one.
    std::erase_if(infos, [&table](AchievementInfo& info) {
        const std::string name = table.GetRecord(info.ID)->GetStringValue("s_type");
        const auto type = ReadType(name);
        if (!type) Log::Error("Unknown achievement type found, name={0}", name);
        info.AchievementType = type.value_or(Msg::AchievementType_Unknown);
        return !type;
    });

    // Points into infos, which neither grows nor shrinks during the loop. The rows are taken in
    // the table's order, so "last" is the latest tier seen of that type.
    std::unordered_map<int32_t, AchievementInfo*> lastOfType;
    for (AchievementInfo& info : infos) {
        AchievementInfo*& last = lastOfType[info.AchievementType];
        // With tiers 11, 12 and 13 of one type, where only 11 names a precondition, say 7, tier 12
        // takes the 7 from 11 and tier 13 takes it from 12. A negative precondition is passed on
        // as 0, which means none.
        if (last) {
            last->IsTopAchievement = false;
            // A tier without a precondition gets that of the tier before it, but never itself.
            if (info.PreConditionAchievementID == 0 && last->PreConditionAchievementID != info.ID)
                info.PreConditionAchievementID = std::max(last->PreConditionAchievementID, 0);
        }
        info.IsTopAchievement = true;
        last = &info;
        if (std::ranges::find(_categoryList, info.Category) == _categoryList.end())
            _categoryList.push_back(info.Category);
    }
    // Rewards are filled in while the rows can still be changed here, before they move into
    // infos_. If they can't be read, the achievements are set up all the same, and only the return
    // value tells of it.
    const bool isRewarded = HasMstTables({RewardTable}) && ReadAllRewards(infos);
    infos_.Set(std::move(infos));
    // The pointers must be taken from infos_ after the move. A type gets its entry together with
    // its first tier, so no list in tiers_ is ever empty, and front() and back() can be used
    // without a check.
    for (const AchievementInfo& info : infos_) {
        auto tiers =
            std::ranges::find(tiers_, info.AchievementType, &std::pair<Msg::AchievementType, Tiers>::first);
        if (tiers == tiers_.end()) tiers = tiers_.insert(tiers, {info.AchievementType, {}});
        tiers->second.push_back(&info);
    }
    return isRewarded;
}

// --- Players ---------------------------------------------------------------------------------------------

const AchievementExMstDataManager::Tiers* AchievementExMstDataManager::FindTiers(
    Msg::AchievementType type) const {
    for (const auto& [known, tiers] : tiers_)
        if (known == type) return &tiers;
    return nullptr;
}

const AchievementInfo* AchievementExMstDataManager::GetCurrentAchievementInfo(
    const Player& player, Msg::AchievementType type) const {
    const Tiers* tiers = FindTiers(type);
    if (!tiers) return nullptr;
    const auto record = player.ProfileComp->AchievementList.GetData(type);
    if (!record) return tiers->front();
    // Takes the first tier above the step that the player has reached, so the tiers of a type must
    // be listed by rising Step. With steps 1, 2 and 3, a reached step of 1 gives the second tier.
    // A reached step of 3 gives none, and the last tier is returned as the completed one.
    for (const AchievementInfo* tier : *tiers)
        if (tier->Step > record->ReachedStep) return tier;
    return tiers->back();
}

Progress AchievementExMstDataManager::GetAchievementResult(const Player& player,
                                                           Msg::AchievementType type) const {
    Progress result;
    const AchievementInfo* info = GetCurrentAchievementInfo(player, type);
    if (!info) {
        // The target stays AchievementInfo::Empty here, so callers can read it without a check.
        result.IsVisible = false;
        return result;
    }
    const AchievementDataShadowList& records = player.ProfileComp->AchievementList;
    const auto record = records.GetData(type);
    result.TargetAchievementInfo = info;
    result.CurrentValue = CounterOf(player, type, record.get());
    result.IsTutorialDone = record && record->TutorialDone > 0;
    // The precondition may belong to another type, so it is judged by the record of its own type.
    // The tier is hidden when the precondition is not in the table, when the player has no record
    // for its type, or when the reached step is below its Step.
    if (info->PreConditionAchievementID > 0) {
        const AchievementInfo* before = infos_.Find(info->PreConditionAchievementID);
        const auto reached = before ? records.GetData(before->AchievementType) : nullptr;
        result.IsVisible = reached && reached->ReachedStep >= before->Step;
    }
    // Without a record a visible tier is neither takable nor completed. A hidden one keeps both
    // false as well, whatever its record says.
    if (!result.IsVisible || !record) return result;
    // CurrentStep may run ahead of ReachedStep. With 3 against 1 there is something to take; when
    // both are equal, there is not.
    result.IsTakable = record->CurrentStep > record->ReachedStep;
    result.IsCompleted = info->IsTopAchievement && record->ReachedStep >= info->Step;
    // Only the last tier of a type can be completed, so HideAfterCompleted has no effect on the
    // tiers below it.
    if (result.IsCompleted && info->HideAfterCompleted) result.IsVisible = false;
    return result;
}

int32_t AchievementExMstDataManager::GetTakableCount() const {
    const Player* player = PlayerManager::Player();
    if (!player) return 0;
    // Counts types, not tiers: a type with several steps to take counts once. A record whose type
    // has no tiers gives an invisible result and isn't counted.
    return static_cast<int32_t>(
        std::ranges::count_if(player->ProfileComp->AchievementList.AllData(), [&](const auto& record) {
            const Progress result =
                GetAchievementResult(*player, static_cast<Msg::AchievementType>(record->Type));
            return result.IsVisible && result.IsTakable;
        }));
}

std::vector<Msg::AchievementType> AchievementExMstDataManager::SortedTypes() const {
    std::vector<Msg::AchievementType> types;
    for (const auto& [type, tiers] : tiers_) types.push_back(type);
    // tiers_ follows the table's order. Sorting by the type's number makes the suggestions below
    // independent of that order when two achievements tie.
    std::ranges::sort(types);
    return types;
}

std::optional<Progress> AchievementExMstDataManager::GetQuickAchivement() const {
    std::optional<Progress> quick;
    const Player* player = PlayerManager::Player();
    if (!player) return quick;
    for (const Msg::AchievementType type : SortedTypes()) {
        const Progress result = GetAchievementResult(*player, type);
        // The types come from tiers_, so each has a tier, and the target is a real row.
        const int32_t show = result.TargetAchievementInfo->ShowId;
        // The lowest ShowId from 0 upwards wins. Of two equal ones the lower type stays, because
        // only a smaller number replaces it.
        if (result.IsVisible && !result.IsCompleted && show >= 0 &&
            (!quick || show < quick->TargetAchievementInfo->ShowId))
            quick = result;
    }
    return quick;
}

std::optional<Progress> AchievementExMstDataManager::GetRecommentedAchievement(int32_t category) const {
    std::optional<Progress> recommended;
    const Player* player = PlayerManager::Player();
    if (!player) return recommended;
    for (const Msg::AchievementType type : SortedTypes()) {
        const Progress result = GetAchievementResult(*player, type);
        const AchievementInfo& info = *result.TargetAchievementInfo;
        if (result.IsCompleted || info.Category != category) continue;
        // A later type replaces the present choice only when both its Step and its Rank are lower.
        // A choice with step 2 and rank 5 gives way to step 1 and rank 4, but not to step 1 and
        // rank 7.
        if (!recommended || (info.Step < recommended->TargetAchievementInfo->Step &&
                             info.Rank < recommended->TargetAchievementInfo->Rank))
            recommended = result;
    }
    return recommended;
}

int32_t AchievementExMstDataManager::GetCategoryByIndex(int32_t index) const {
    return index >= 0 && index < GetCategoryCount() ? _categoryList[static_cast<size_t>(index)] : 0;
}

// --- Chains ----------------------------------------------------------------------------------------------

bool AchievementExMstDataManager::CustomCount(Msg::AchievementType type) {
    return type >= FirstArea && type <= LastArea;
}

// The tiers that must be reached before, the nearest first. Ends where the chain repeats itself.
std::vector<const AchievementInfo*> AchievementExMstDataManager::Preconditions(
    const AchievementInfo* info) const {
    std::vector<const AchievementInfo*> chain;
    const AchievementInfo* start = info;
    while (info && (info = infos_.Find(info->PreConditionAchievementID))) {
        // Without this check, tiers that require each other would keep the loop going for ever.
        // The tier asked about is never part of its own chain.
        if (info == start || std::ranges::find(chain, info) != chain.end()) break;
        chain.push_back(info);
    }
    return chain;
}

int32_t AchievementExMstDataManager::RootAchievementId(int32_t id) const {
    // An id that isn't in the table has an empty chain and comes back unchanged, as does a tier
    // without a precondition.
    const auto chain = Preconditions(infos_.Find(id));
    return chain.empty() ? id : chain.back()->ID;
}

int32_t AchievementExMstDataManager::GetStep(int32_t id) const {
    const AchievementInfo* info = infos_.Find(id);
    if (!info) return 0;
    // An area's tier takes its place in the chain as its step: if 23 requires 22 and 22 requires
    // 21, the step of 23 is 1 + 2 = 3. Other types use the step from the table.
    return CustomCount(info->AchievementType) ? 1 + static_cast<int32_t>(Preconditions(info).size())
                                              : info->Step;
}

int32_t AchievementExMstDataManager::GetTierCount(Msg::AchievementType type) const {
    const Tiers* tiers = FindTiers(type);
    if (!tiers) return 0;
    if (!CustomCount(type)) return static_cast<int32_t>(tiers->size());
    // Goes back to the start of the chain, then forward again by looking for the tier that
    // requires the last one found. From 21 that finds 22, then 23, then nothing, so the count is
    // 3. Tiers of other types in the chain count too.
    std::vector<int32_t> chain{RootAchievementId(tiers->front()->ID)};
    for (;;) {
        // When several tiers require the same one, only the first of them in infos_ is followed,
        // so branches don't add to the count.
        const auto next =
            std::ranges::find(infos_, chain.back(), &AchievementInfo::PreConditionAchievementID);
        // Ends the search if the preconditions form a ring.
        if (next == infos_.end() || std::ranges::find(chain, next->ID) != chain.end()) break;
        chain.push_back(next->ID);
    }
    return static_cast<int32_t>(chain.size());
}

}  // namespace game
