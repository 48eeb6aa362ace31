/*
 * Computes a building's times, output, storage and gem prices from the master rows, the present
 * player's research and, for output, boosts. Research takes effect through GetBuildingBuffValue,
 * and ReducedTime applies it to times. The making progress and the prices for finishing at once
 * rest on these reduced times, so they agree with the required times shown to the player. Times in
 * the rows are in seconds, while time stamps and reduced times are in milliseconds. Most methods
 * that need the player give an empty result, 0 or -1 without one.
 */
#include "data/masterdata/BuildingMstDataManager.h"

#include <algorithm>

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/shared/DateTimeUtil.h"

// The town's numbers. Whole numbers are cut off towards zero, and products need 64 bits.
namespace game {
namespace {

const BaseAttrComponent* PlayerAttr() {
    const Player* player = PlayerManager::Player();
    return player ? player->BaseAttr : nullptr;
}

// A percentage below 1 adds nothing, so a negative one can't lower a value. 15 percent of 250 is
// 3750 / 100 = 37.
int64_t Percent(int64_t value, int32_t percent) { return percent >= 1 ? value * percent / 100 : 0; }

// The buildings that produce something, each with the research and the boost that raise its output.
struct Producer {
    int32_t type, research, boost;
};
constexpr Producer Producers[] = {
    {Msg::RiceField, Msg::IncreaseRiceProduction, Msg::BoostItemType_RiceProduction},
    {Msg::Mine, Msg::IncreaseIronProduction, Msg::BoostItemType_IronProduction},
    {Msg::Arena, Msg::IncreaseElixirProduction, Msg::BoostItemType_ElixirProduction},
};

const Producer* FindProducer(int32_t type) {
    const auto found = std::ranges::find(Producers, type, &Producer::type);
    return found != std::end(Producers) ? found : nullptr;
}

// An end of 0 means that nothing is running, and gives an empty span without asking the clock.
TimeSpan Left(int64_t end) { return end == 0 ? TimeSpan() : DateTimeUtil::GetLeftTimeSpan(end); }

}  // namespace

// --- Research --------------------------------------------------------------------------------------------

int32_t BuildingMstDataManager::GetBuildingBuffValue(int32_t buffType, int32_t researchLevel) const {
    // Level 0 means no research yet. A level beyond the list gives 0 too, not the value of the
    // last entry.
    if (researchLevel < 1 || researchLevel > std::ssize(BaseSettingList)) return 0;
    // Entry i belongs to level i + 1. At level 3 the loop looks at entries 2, 1 and 0 and takes
    // the first of the wanted type, which is the latest one researched. Its TotalPercentage is
    // used alone; earlier entries of that type are not added to it.
    for (auto i = static_cast<size_t>(researchLevel); i-- > 0;)
        if (BaseSettingList[i].BuffType == buffType) return BaseSettingList[i].TotalPercentage;
    return 0;
}

int64_t BuildingMstDataManager::GetBuildingBuffExtraValue(int32_t buffType, int32_t researchLevel,
                                                          int64_t value) const {
    return value * GetBuildingBuffValue(buffType, researchLevel) / 100;
}

int64_t BuildingMstDataManager::ReducedTime(int32_t seconds, int32_t buffType, int32_t researchLevel) const {
    // Works in milliseconds, so that less is lost by cutting off: 90 seconds less 15 percent are
    // 90000 - 13500 = 76500. Callers that want seconds divide only afterwards and get 76.
    const int64_t whole = int64_t{seconds} * 1000;
    return whole - Percent(whole, GetBuildingBuffValue(buffType, researchLevel));
}

int64_t BuildingMstDataManager::ReducedTime(int32_t seconds, int32_t buffType) const {
    // Uses the player without a check, so callers must first make sure that there is one.
    return ReducedTime(seconds, buffType, PlayerAttr()->Academy.BuildingResearchLevel);
}

int32_t BuildingMstDataManager::SpeedOfTask(int32_t type) {
    // Every type but the camp and the forge gets the item speed. FindTask knows only one such
    // type, the factory, so callers must rule out the others.
    return type == Msg::Camp    ? Msg::IncreaseCharacterTrainingSpeed
           : type == Msg::Forge ? Msg::IncreaseEquipmentCraftSpeed
                                : Msg::IncreaseItemCraftSpeed;
}

const TaskSettingMst* BuildingMstDataManager::FindTask(int32_t type, int32_t taskId) const {
    if (type == Msg::Camp) return GetCampSettingMst(taskId);
    if (type == Msg::Forge) return GetForgeSettingMst(taskId);
    if (type == Msg::Factory) return GetFactorySettingMst(taskId);
    return nullptr;
}

// --- Times -----------------------------------------------------------------------------------------------

int32_t BuildingMstDataManager::GetBuildingMakingRequiredTime(int32_t type, int32_t taskId) const {
    const TaskSettingMst* task = FindTask(type, taskId);
    // 0 stands for an unknown task as well as for a missing player.
    return task && PlayerAttr() ? static_cast<int32_t>(ReducedTime(task->Time, SpeedOfTask(type)) / 1000) : 0;
}

int32_t BuildingMstDataManager::GetUpgradeBuildingRequiredTime(int32_t type, int32_t targetLevel) const {
    const UpgradeMst* row = GetUpgradeMst(type, targetLevel);
    return row && PlayerAttr()
               ? static_cast<int32_t>(ReducedTime(row->Time, Msg::IncreaseBuildingSpeed) / 1000)
               : 0;
}

int32_t BuildingMstDataManager::GetAcademyResearchRequiredTime(int32_t category, int32_t targetRank) const {
    const AcademySettingMst* row = GetAcademySettingMst(category, targetRank);
    return row && PlayerAttr()
               ? static_cast<int32_t>(ReducedTime(row->Time, Msg::IncreaseResearchSpeed) / 1000)
               : 0;
}

// --- What goes on in a building --------------------------------------------------------------------------

BuildingMakingResult BuildingMstDataManager::CalculateMakingResult(int64_t now, int64_t taskEnd,
                                                                   int64_t pieceTime, int32_t total) {
    if (taskEnd == 0 || total == 0) return {};
    // Once the end has passed, all pieces are ready, whatever the time for a piece.
    if (total < 1 || taskEnd <= now) return {total, 0, total};
    // One piece after the other, the last one ready at the task's end. Without a time for a piece, all of
    // them are ready only then.
    int32_t making = total;
    // Divides the time left by the time for a piece, rounded up, since a piece just begun is still
    // being made. With 5 pieces of 10000 ms and 25000 ms left, 24999 / 10000 + 1 = 3 are in the
    // making and 2 are ready. At exactly 20000 ms left it is 2. The limit to the total is applied
    // in 64 bits, before the cast.
    if (pieceTime > 0)
        making = static_cast<int32_t>(std::min<int64_t>((taskEnd - now - 1) / pieceTime + 1, total));
    return {total, making, total - making};
}

BuildingMakingResult BuildingMstDataManager::CalculateBuildingMakingResult(
    const BuildingDataShadow* building) const {
    if (!building || !PlayerAttr() || building->TaskEndTime < 1) return {};
    const int32_t type = building->Type;
    if (type != Msg::Camp && type != Msg::Forge && type != Msg::Factory) return {};
    const TaskSettingMst* task = FindTask(type, building->TaskId);
    // An unknown task passes 0 as the time for a piece, so its pieces all become ready at the end.
    return CalculateMakingResult(DateTimeUtil::GetNowTimestamp(), building->TaskEndTime,
                                 task ? ReducedTime(task->Time, SpeedOfTask(type)) : 0, building->TaskValue);
}

std::optional<BuildingCollectionInfo> BuildingMstDataManager::GetCollectionInfo(
    const BuildingDataShadow* building) const {
    const BaseAttrComponent* player = PlayerAttr();
    const SpecMst* spec = building ? GetSpecMst(building->Type, building->Level) : nullptr;
    if (!player || !spec) return {};
    // The whole time since the last collection is counted at the present level, research and
    // boost, even if these changed in the meantime.
    const int64_t seconds = (DateTimeUtil::GetNowTimestamp() - building->LastCollectionTime) / 1000;
    return BuildingCollectionInfo{
        spec->StorageMaterial1,
        GetGathered(building->Type, building->Level, seconds, player->Academy.BuildingResearchLevel,
                    player->GetBuffValue(GetBoostOf(building->Type)))};
}

int32_t BuildingMstDataManager::GetGathered(int32_t type, int32_t level, int64_t seconds,
                                            int32_t researchLevel, int32_t boost) const {
    const SpecMst* spec = GetSpecMst(type, level);
    if (!spec) return 0;
    int64_t perHour = spec->ProductionPerHourTotal1;
    if (const Producer* producer = FindProducer(type)) {
        // The boost works on the sum that already includes research. 1000 an hour with 10 percent
        // research and a 20 percent boost become 1100, then 1320, and half an hour gives 1800 *
        // 1320 / 3600 = 660.
        perHour += Percent(perHour, GetBuildingBuffValue(producer->research, researchLevel));
        perHour += Percent(perHour, boost);
    }
    // The limit is the storage of the building's own row, without research. It is applied before
    // the cast, so a long absence can't overflow the result.
    return static_cast<int32_t>(std::min<int64_t>(seconds * perHour / 3600, spec->StorageTotal1));
}

int32_t BuildingMstDataManager::GetBoostOf(int32_t type) {
    const Producer* producer = FindProducer(type);
    // 0 for a building that produces nothing. GetGathered ignores the boost for such a type.
    return producer ? producer->boost : 0;
}

TimeSpan BuildingMstDataManager::GetBuildingUpgradeLeftTime(const BuildingDataShadow* building) {
    return Left(building ? building->UpgradeEndTime : 0);
}
TimeSpan BuildingMstDataManager::GetBuildingTaskLeftTime(const BuildingDataShadow* building) {
    return Left(building ? building->TaskEndTime : 0);
}

// --- What the dialogs show -------------------------------------------------------------------------------

int32_t BuildingMstDataManager::GetProductionPerHour(const BuildingDataShadow& building) const {
    return GetProductionPerHour(building.Type, building.Level);
}

// Here a boost adds a percentage of the production without research. GetGathered, which computes what the
// player gets, applies it to the production with research.
int32_t BuildingMstDataManager::GetProductionPerHour(int32_t type, int32_t level) const {
    const BaseAttrComponent* player = PlayerAttr();
    const SpecMst* spec = GetSpecMst(type, level);
    if (!player || !spec) return 0;
    const int32_t base = spec->ProductionPerHourTotal1;
    const Producer* producer = FindProducer(type);
    if (!producer) return base;
    const int32_t research = GetBuildingBuffValue(producer->research, player->Academy.BuildingResearchLevel);
    // With 1000 an hour, 10 percent research and a 20 percent boost this shows 1000 + 100 + 200 =
    // 1300. The boost's part loses its fraction in the cast.
    return static_cast<int32_t>(base + Percent(base, research) +
                                static_cast<int64_t>(GetProductionPerHourExtraValue(type, base)));
}

float BuildingMstDataManager::GetProductionPerHourExtraValue(int32_t type, int32_t baseValue) {
    const BaseAttrComponent* player = PlayerAttr();
    const Producer* producer = FindProducer(type);
    const auto boost =
        player && producer ? UnlessDeleted(player->BuffList.GetData(producer->boost)) : nullptr;
    // Without a player, for a type that produces nothing, or without a boost that is still there,
    // the extra is 0.
    if (!boost) return 0;
    // Multiplies in 64 bits and keeps the fraction: 15 percent of 250 gives 37.5 here, where
    // Percent would give 37.
    return static_cast<float>(int64_t{baseValue} * boost->Value) * 0.01f;
}

int32_t BuildingMstDataManager::GetStorageNum(const BuildingDataShadow& building) const {
    return GetStorageNum(building.Type, building.Level);
}

int32_t BuildingMstDataManager::GetStorageNum(int32_t type, int32_t level) const {
    const BaseAttrComponent* player = PlayerAttr();
    const SpecMst* spec = GetSpecMst(type, level);
    if (!player || !spec) return 0;
    const int32_t buff = type == Msg::Silo          ? Msg::IncreaseRiceStorage
                         : type == Msg::IronStorage ? Msg::IncreaseIronStorage
                                                    : Msg::UnknownBuildingBuffType;
    const int32_t research = GetBuildingBuffValue(buff, player->Academy.BuildingResearchLevel);
    // Research on rice storage raises only the silo, and that on iron storage only the iron
    // storage.
    return static_cast<int32_t>(spec->StorageTotal1 + Percent(spec->StorageTotal1, research));
}

int32_t BuildingMstDataManager::GetStorageResourceType(int32_t type, int32_t level) const {
    const SpecMst* spec = GetSpecMst(type, level);
    return spec && PlayerAttr() ? spec->StorageMaterial1 : 0;
}

// --- Finishing at once -----------------------------------------------------------------------------------

int32_t BuildingMstDataManager::PriceOfSkipping(int64_t left, int64_t wholeTime, int32_t skipCost) {
    if (wholeTime <= 0) return 1;
    // The price falls with the time left. At a cost of 20, the full time costs 21 gems and half of
    // it 11. The added 1 keeps a wait that is nearly over from being free. If research cuts the
    // whole time down to nothing, the price is 1, which also avoids dividing by zero.
    return static_cast<int32_t>(static_cast<double>(left) / static_cast<double>(wholeTime) * skipCost) + 1;
}

int32_t BuildingMstDataManager::GetSkipBuildingUpgradeRequiredGem(const BuildingDataShadow* building) const {
    const BaseAttrComponent* player = PlayerAttr();
    const int64_t left = GetBuildingUpgradeLeftTime(building).milliseconds;
    const UpgradeMst* upgrade = building ? GetUpgradeMst(building->Type, building->Level + 1) : nullptr;
    // -1 means that there is no upgrade to finish, since 0 is a real answer here: free. A null
    // building has no time left and ends here too.
    if (!player || left < 1 || !upgrade) return -1;

    const PlayerVipDataShadow& vip = player->VipData;
    if (vip.VipType >= 1 && DateTimeUtil::GetNowTimestamp() < vip.VipEndTime) {
        const ShopVipMst* pass = ShopMstDataManager::Instance()->GetShopVipMst(vip.VipType);
        // SkipTime is in minutes. A pass with 5 makes the last 300000 ms of an upgrade free, as
        // long as the pass itself hasn't ended.
        if (pass && int64_t{pass->SkipTime} * 60'000 >= left) return 0;
    }
    // The time left is compared with the upgrade's time under the present research, not with the
    // time that applied when it began.
    return PriceOfSkipping(left, ReducedTime(upgrade->Time, Msg::IncreaseBuildingSpeed), upgrade->SkipCost);
}

int32_t BuildingMstDataManager::GetSkipBuildingTaskRequiredGem(const BuildingDataShadow* building) const {
    const int64_t left = GetBuildingTaskLeftTime(building).milliseconds;
    // A null building has no time left, so it returns here, before its fields are read. Unlike for
    // upgrades, 0 here means that there is nothing to pay for.
    if (!PlayerAttr() || left < 1) return 0;
    if (building->Type == Msg::Academy) {
        // In the academy TaskId is the research category and TaskValue the rank aimed at.
        // Elsewhere they are the task and the number of pieces.
        const AcademySettingMst* step = GetAcademySettingMst(building->TaskId, building->TaskValue);
        return step ? PriceOfSkipping(left, ReducedTime(step->Time, Msg::IncreaseResearchSpeed),
                                      step->SkipCost)
                    : 0;
    }
    const TaskSettingMst* task = FindTask(building->Type, building->TaskId);
    if (!task || building->TaskValue < 1) return 0;
    // The whole time is that of one piece, while the time left covers all the pieces still to
    // come, so the price grows with their number. At 60 seconds and a cost of 10 for a piece, 150
    // seconds left cost 2.5 * 10 + 1 = 26.
    return PriceOfSkipping(left, ReducedTime(task->Time, SpeedOfTask(building->Type)), task->SkipCost);
}

}  // namespace game
