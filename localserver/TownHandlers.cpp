/*
 * Answers the player's requests to build, upgrade, speed up, collect from and move buildings, all
 * on the building list in the player's data. A building under work carries an end time above zero,
 * and its level rises only when that work is finished, by a skip or by the timed update. Creating
 * and upgrading share one start of work, which looks for a free builder, takes the price and sets
 * the end time. The limits of the stores follow from building levels and research, so they are
 * worked out anew when either changes.
 */
#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Sales.h"
#include "localserver/Times.h"
#include "localserver/Town.h"

// The town: building, upgrading, moving and collecting. What buildings are told to make stands in
// TownTasks.cpp.
namespace game::localserver {
namespace {

// Counts the buildings under work: with VIP a second one may start while one is running, without
// it none may.
bool HasFreeBuilder(const Msg::PlayerData& player, int64_t now) {
    return std::ranges::count_if(player.building_list(), IsBeingBuilt) < (HasVip(player, now) ? 2 : 1);
}

// Both comparisons must hold, so the rule works in two directions: the academy's place takes
// nothing but an academy, and an academy fits nowhere else. A camp on AcademyPlace gives true ==
// false and is refused. The arena is treated alike.
bool IsPlaceFor(int32_t placeId, int32_t type) {
    return (placeId == BuildingComponent::AcademyPlace) == (type == Msg::Academy) &&
           (placeId == BuildingComponent::ArenaPlace) == (type == Msg::Arena);
}

// Starts the work on the building's next level, and takes its price.
Msg::ResultCode StartUpgrade(Call& call, Msg::BuildingData& building) {
    // The row is that of the level to be reached. A new building has level 0 and so pays for level
    // 1; no row means that there is no further level.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(building.type(), building.level() + 1);
    if (!row) return Msg::ThisBuildingCanNotUpgrade;
    if (!HasFreeBuilder(call.player, call.now)) return Msg::AnotherBuildingIsInUpgrading;
    if (!Pay(call.player, row->Material, row->MaterialNum) ||
        (row->SpMaterial > 0 && !Pay(call.player, row->SpMaterial, row->SpMaterialNum)))
        return Msg::ResourcesIsNotEnough;
    building.set_upgrade_end_time(call.now + TimeFor(call.player, row->Time, Msg::IncreaseBuildingSpeed));
    return Msg::Success;
}

Msg::ResultCode CreateBuilding(Call& call, const Msg::CreateBuildingReq& request, Msg::CreateBuildingAns&) {
    const GridMst* place = BuildingRules().GetGridMst(request.place_id());
    // The sky port's level opens places and raises building limits. Without a sky port it counts
    // as 0.
    const int32_t level = HighestLevel(call.player, Msg::SkyPort), type = request.type();
    if (!place || place->LockId > level || !IsPlaceFor(request.place_id(), type))
        return Msg::YouCanNotBuildInThisPlaceNow;
    if (FindBuilding(call.player, request.place_id())) return Msg::ThisPlaceAlreadyHasAnotherBuilding;
    // Buildings still under work are in the list too, so they count towards the limit.
    const auto built = std::ranges::count_if(
        call.player.building_list(), [type](const auto& building) { return building.type() == type; });
    if (built >= BuildingRules().GetBuildingLimit(type, level))
        return Msg::YouCanNotBuildThisKindOfBuildingMore;

    Msg::BuildingData& building = *call.player.add_building_list();
    building.set_place_id(request.place_id());
    building.set_type(type);
    // The new building still has no end time here, so it does not take up a builder in the check
    // for a free one.
    const Msg::ResultCode result = StartUpgrade(call, building);
    // Gathering counts from the moment the building stands, not from the order to build it.
    building.set_last_collection_time(building.upgrade_end_time());
    return result;
}

// Adds what fits into the stores. What has gathered beyond that is lost.
int32_t Collect(Call& call, Msg::BuildingData& building) {
    const SpecMst* spec = BuildingRules().GetSpecMst(building.type(), building.level());
    if (!spec || spec->ProductionPerHourTotal1 <= 0) return 0;
    const int32_t boost = BoostOf(call.player, BuildingMstDataManager::GetBoostOf(building.type()), call.now);
    // Times are in milliseconds and the rate wants seconds: 90,500 ms since the last collection
    // count as 90.
    const int32_t gathered = BuildingRules().GetGathered(
        building.type(), building.level(), (call.now - building.last_collection_time()) / 1000,
        call.player.academy().building_research_level(), boost);
    building.set_last_collection_time(call.now);

    return StoreWhatFits(call.player, static_cast<Msg::PackObjType>(spec->StorageMaterial1), gathered);
}

Msg::ResultCode UpgradeBuilding(Call& call, const Msg::UpgradeBuildingReq& request,
                                Msg::UpgradeBuildingAns&) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building) return Msg::SpecifiedBuildingIsNotExist;
    if (IsBeingBuilt(*building)) return Msg::ThisBuildingIsUpgrading;
    // A task must be emptied first, finished or not, because a building under work takes no task
    // requests.
    if (building->task_id() != 0) return Msg::YouHaveToTakeTaskResultFirst;
    // No other building may outgrow the sky port: with a sky port of level 3, a camp of level 2
    // may go to 3, but one of level 3 must wait. The sky port itself is bound only by its rows.
    if (building->type() != Msg::SkyPort && building->level() >= HighestLevel(call.player, Msg::SkyPort))
        return Msg::ThisBuildingCanNotUpgrade;
    // Settles what has gathered so far while the old level still holds. Left for later, that time
    // would be counted at the new level's rate.
    Collect(call, *building);
    return StartUpgrade(call, *building);
}

// Ends the work, whether its time ran out or was skipped. The level must be raised before the
// stores are worked out, as their size is looked up by level.
void FinishUpgrade(Msg::PlayerData& player, Msg::BuildingData& building) {
    building.set_level(building.level() + 1);
    building.set_upgrade_end_time(0);
    UpdateStores(player);
}

Msg::ResultCode SkipUpgrade(Call& call, const Msg::SkipBuildingUpgradeWaitingReq& request,
                            Msg::SkipBuildingUpgradeWaitingAns&) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building) return Msg::SpecifiedBuildingIsNotExist;
    if (!IsBeingBuilt(*building)) return Msg::ThisBuildingIsNotInUpgrading;
    // The level has not been raised yet, so this is the same row that StartUpgrade took its price
    // from.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(building->type(), building->level() + 1);
    const int64_t left = building->upgrade_end_time() - call.now;
    const ShopVipMst* pass =
        HasVip(call.player, call.now)
            ? ShopMstDataManager::Instance()->GetShopVipMst(call.player.vip_data().vip_type())
            : nullptr;
    // The pass makes the last SkipTime minutes free: with 5, a rest of four minutes costs nothing
    // and one of six costs gems.
    const bool isFree = pass && pass->SkipTime * Minute >= left;
    if (row && !isFree &&
        !PayGems(call.player,
                 BuildingMstDataManager::PriceOfSkipping(
                     left, TimeFor(call.player, row->Time, Msg::IncreaseBuildingSpeed), row->SkipCost)))
        return Msg::GemIsNotEnough;
    FinishUpgrade(call.player, *building);
    return Msg::Success;
}

Msg::ResultCode CollectResource(Call& call, const Msg::CollectResourceReq& request,
                                Msg::CollectResourceAns& answer) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building) return Msg::SpecifiedBuildingIsNotExist;
    if (IsBeingBuilt(*building)) return Msg::ThisBuildingIsUpgrading;
    const SpecMst* spec = BuildingRules().GetSpecMst(building->type(), building->level());
    // Collect makes the same test, but its 0 could not be told from a collection that brought
    // nothing, so buildings that make nothing are answered here.
    if (!spec || spec->ProductionPerHourTotal1 <= 0) return Msg::NotingToCollect;
    answer.set_resource_type(spec->StorageMaterial1);
    answer.set_collected_num(Collect(call, *building));
    return Msg::Success;
}

Msg::ResultCode MoveBuilding(Call& call, const Msg::MoveBuildingReq& request, Msg::MoveBuildingAns&) {
    const int32_t from = request.place_id(), to = request.target_place_id();
    Msg::BuildingData* moved = FindBuilding(call.player, from);
    // Both buildings are looked up before either is moved. Afterwards the target place would find
    // the moved building itself.
    Msg::BuildingData* other = FindBuilding(call.player, to);
    const GridMst* target = BuildingRules().GetGridMst(to);
    if (!moved) return Msg::SpecifiedBuildingIsNotExist;
    // Accepts null, as the target place may be empty.
    const auto isFixed = [](const Msg::BuildingData* building) {
        return building && (building->type() == Msg::SkyPort || building->type() == Msg::Academy ||
                            building->type() == Msg::Arena);
    };
    if (!target || target->LockId > HighestLevel(call.player, Msg::SkyPort) ||
        !IsPlaceFor(to, moved->type()) || isFixed(moved) || isFixed(other))
        return Msg::YouCanNotBuildInThisPlaceNow;
    // Only the place changes, so work and tasks go along with the building. If the target is
    // taken, the two swap places; if both places are the same, nothing changes.
    moved->set_place_id(to);
    if (other) other->set_place_id(from);
    return Msg::Success;
}

// Finishes all building work whose time is over.
void FinishBuildings(Msg::PlayerData& player, int64_t now) {
    // Work within AlmostOver of its end already counts as done. The test for being built is
    // needed: an idle building has end time 0, which lies in the past, and would gain a level at
    // every update.
    for (Msg::BuildingData& building : *player.mutable_building_list())
        if (IsBeingBuilt(building) && building.upgrade_end_time() - now < AlmostOver)
            FinishUpgrade(player, building);
}

}  // namespace

// Records of type 0 are passed over, so their place counts as free. The pointer leads into the
// player's own list, and changes through it are changes to the player.
Msg::BuildingData* FindBuilding(Msg::PlayerData& player, int32_t placeId) {
    for (Msg::BuildingData& building : *player.mutable_building_list())
        if (building.place_id() == placeId && building.type() != 0) return &building;
    return nullptr;
}

// A building being upgraded counts with the level it still has. The result is 0 if there is none
// of the type.
int32_t HighestLevel(const Msg::PlayerData& player, int32_t buildingType) {
    int32_t highest = 0;
    for (const Msg::BuildingData& building : player.building_list())
        if (building.type() == buildingType) highest = std::max(highest, building.level());
    return highest;
}

bool IsBeingBuilt(const Msg::BuildingData& building) { return building.upgrade_end_time() > 0; }

// Takes seconds from the tables and gives milliseconds to add to the clock, shortened by the
// building research for the given kind of work.
int64_t TimeFor(const Msg::PlayerData& player, int32_t seconds, int32_t buffType) {
    return BuildingRules().ReducedTime(seconds, buffType, player.academy().building_research_level());
}

// A price without a resource or an amount is no price and counts as paid, so optional columns of
// the tables can be passed as they are.
bool Pay(Msg::PlayerData& player, int32_t resourceType, int32_t num) {
    return resourceType < 1 || num < 1 ||
           Take(player, MakePackObj(static_cast<Msg::PackObjType>(resourceType), 0, num));
}

bool PayGems(Msg::PlayerData& player, int32_t num) {
    return num < 1 || Take(player, MakePackObj(Msg::PackObjType_Gem, 0, num));
}

// Starts from the bare limits each time instead of adding to the old ones, so it can be repeated
// without harm. It has to run after every change of a building's level or of the building
// research. The amounts in store are not touched.
void UpdateStores(Msg::PlayerData& player) {
    int32_t room[] = {0, 2000, 2000, 100, 100};  // by ResourceType, without any building
    for (const auto& building : player.building_list()) {
        const SpecMst* spec = BuildingRules().GetSpecMst(building.type(), building.level());
        // A building on its first work has level 0 and adds nothing without a row for it.
        // Producers are left out, since their storage is not part of the player's stores.
        if (!spec || spec->ProductionPerHourTotal1 > 0 || spec->StorageMaterial1 < 1) continue;
        const int32_t buff = building.type() == Msg::Silo          ? Msg::IncreaseRiceStorage
                             : building.type() == Msg::IronStorage ? Msg::IncreaseIronStorage
                                                                   : Msg::UnknownBuildingBuffType;
        const int32_t more =
            BuildingRules().GetBuildingBuffValue(buff, player.academy().building_research_level());
        // The bonus is a percentage in whole numbers: 1050 with 5 percent adds 1050 + 52 = 1102.
        room[spec->StorageMaterial1] += spec->StorageTotal1 + spec->StorageTotal1 * more / 100;
    }
    auto& resource = *player.mutable_resource();
    resource.set_rice_max(room[Msg::Rice]);
    resource.set_iron_max(room[Msg::Iron]);
    resource.set_recruit_max(room[Msg::Recruit]);
    resource.set_elixir_max(room[Msg::Elixir]);
}

void AddTownHandlers(Handlers& handlers) {
    handlers.AddTimedUpdate(FinishBuildings);
    handlers.Add(CreateBuilding);
    handlers.Add(UpgradeBuilding);
    handlers.Add(SkipUpgrade);
    handlers.Add(CollectResource);
    handlers.Add(MoveBuilding);
}

}  // namespace game::localserver
