/*
 * Runs the one task a building can hold, from the order through changes and skips to taking the
 * result. A task is three fields on the building: its id, a value and an end time, with id 0
 * meaning none. For the academy the value is the research rank aimed at; elsewhere it is the
 * number of pieces not yet taken, and the end time is that of the last piece. Nothing is handed
 * out when time runs out: progress is worked out from the clock at each request, and the player
 * has to take what is finished.
 */
#include <algorithm>
#include <vector>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Accounts.h"
#include "localserver/Chance.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Town.h"

// What buildings are told to make: heroes, equipment and items by the piece, and research.
namespace game::localserver {
namespace {

// The most pieces one task may hold, those finished but not yet taken included.
constexpr int32_t MostPieces = 255;

int32_t BranchOf(int32_t buildingType) {
    return buildingType == Msg::Camp      ? Msg::CampResearch
           : buildingType == Msg::Factory ? Msg::FactoryResearch
                                          : Msg::ForgeResearch;
}

// Frees the building for another task. The id decides whether it is idle; the others are reset so
// that nothing of the old task remains.
void ClearTask(Msg::BuildingData& building) {
    building.set_task_id(0);
    building.set_task_value(0);
    building.set_task_end_time(0);
}

// What so many pieces cost.
std::vector<Msg::PackObjData> PriceOf(const TaskSettingMst& task, int32_t count) {
    std::vector<Msg::PackObjData> price;
    const auto add = [&](Msg::PackObjType type, int32_t id, int32_t num) {
        // Amounts are for one piece: 20 of a resource and a count of 3 give 60. Columns without an
        // amount add nothing.
        if (num > 0) price.push_back(MakePackObj(type, id, num * count));
    };
    if (task.Resource1 > 0) add(static_cast<Msg::PackObjType>(task.Resource1), 0, task.Resource1Num);
    if (task.Resource2 > 0) add(static_cast<Msg::PackObjType>(task.Resource2), 0, task.Resource2Num);
    if (task.Material1 > 0) add(Msg::PackObjType_Material, task.Material1, task.Material1Num);
    if (task.Material2 > 0) add(Msg::PackObjType_Material, task.Material2, task.Material2Num);
    if (task.Material3 > 0) add(Msg::PackObjType_Material, task.Material3, task.Material3Num);
    return price;
}

// Takes the things one by one and stops at the first that the player cannot pay. An empty price
// counts as paid.
bool PayFor(Call& call, const TaskSettingMst& task, int32_t count) {
    return std::ranges::all_of(PriceOf(task, count),
                               [&](const Msg::PackObjData& thing) { return Take(call.player, thing); });
}

struct Progress {
    // Null if the building has no task that the tables know; pieceTime is 0 then.
    const TaskSettingMst* task;
    // Milliseconds for one piece, with the research bonus as it stands now.
    int64_t pieceTime;
    BuildingMakingResult pieces;
};

Progress GetProgress(const Msg::PlayerData& player, const Msg::BuildingData& building, int64_t now) {
    const TaskSettingMst* task = BuildingRules().FindTask(building.type(), building.task_id());
    const int64_t pieceTime =
        task ? TimeFor(player, task->Time, BuildingMstDataManager::SpeedOfTask(building.type())) : 0;
    const int64_t end = building.task_end_time();
    // Within AlmostOver of the end the task is counted as if its end had come, so the last piece
    // is ready when SkipTask begins to refuse.
    const bool isOver = end - now < AlmostOver;
    return {task, pieceTime,
            BuildingMstDataManager::CalculateMakingResult(isOver ? end : now, end, pieceTime,
                                                          building.task_value())};
}

// Research uses the task fields in its own way: the id holds the branch and the value the rank to
// be reached.
Msg::ResultCode BeginResearch(Call& call, Msg::BuildingData& academy, int32_t branch, int32_t rank) {
    // A finished research keeps the academy busy until its result is taken, as the level rises
    // only then.
    if (academy.task_id() != 0)
        return academy.task_end_time() - call.now < AlmostOver ? Msg::YouHaveToTakeTaskResultFirst
                                                               : Msg::AnotherTaskIsRunning;
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(branch, rank);
    // Ranks go up one at a time: at level 2 only rank 3 can be begun.
    if (!step || rank != GetResearchLevel(call.player, branch) + 1) return Msg::YouCanNotLevelUpThisResearch;
    // The academy itself must have at least the level of the rank.
    if (academy.level() < rank) return Msg::ResearchLevelIsNotEnough;
    if (!Pay(call.player, step->Resource1, step->Resource1Num) ||
        !Pay(call.player, step->Resource2, step->Resource2Num))
        return Msg::ResourcesIsNotEnough;
    academy.set_task_id(branch);
    academy.set_task_value(rank);
    academy.set_task_end_time(call.now + TimeFor(call.player, step->Time, Msg::IncreaseResearchSpeed));
    return Msg::Success;
}

// The player names how many pieces shall still be made. Finished ones stay for him to take.
Msg::ResultCode ChangeCount(Call& call, Msg::BuildingData& building, int32_t wanted) {
    const auto [task, pieceTime, pieces] = GetProgress(call.player, building, call.now);
    if (!task) return Msg::NoAnyTaskOnTheBuilding;
    // With nothing left in the making there is no running work to lengthen or shorten.
    if (pieces.MakingNum == 0) return Msg::YouHaveToTakeTaskResultFirst;
    // Zero is allowed and cancels the rest. Finished pieces count towards the limit: with 200
    // waiting, 55 more pass and 56 do not.
    if (wanted < 0 || pieces.CollectableNum + wanted > MostPieces) return Msg::InvalidRequest;
    // Only the difference is paid or given back. With 4 finished and 6 in the making, wanting 9
    // costs 3 pieces and leaves a value of 13; wanting 2 gives back 4 and leaves 6.
    const int32_t more = wanted - pieces.MakingNum;
    if (more > 0 && !PayFor(call, *task, more)) return Msg::ResourcesIsNotEnough;
    if (more < 0)
        for (const Msg::PackObjData& thing : PriceOf(*task, -more)) Give(call.player, thing, call.now);
    building.set_task_value(pieces.CollectableNum + wanted);
    // The end moves by whole pieces, so the piece now being made keeps the time already spent on
    // it. If none are wanted the task ends now, and the finished ones stay to be taken.
    building.set_task_end_time(wanted > 0 ? building.task_end_time() + more * pieceTime : call.now);
    // Nothing finished and nothing wanted: the order is cancelled altogether.
    if (building.task_value() == 0) ClearTask(building);
    return Msg::Success;
}

// One request serves three purposes: it starts research in an academy, changes the count of a
// running task if it names the same id, and otherwise starts a new task.
Msg::ResultCode SetBuildingTask(Call& call, const Msg::SetBuildingTaskReq& request,
                                Msg::SetBuildingTaskAns&) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building) return Msg::SpecifiedBuildingIsNotExist;
    if (IsBeingBuilt(*building)) return Msg::ThisBuildingIsUpgrading;
    const int32_t id = request.task_id(), count = request.task_value();
    if (building->type() == Msg::Academy) return BeginResearch(call, *building, id, count);
    // An idle building has id 0, so a request with id 0 must not pass as the task already running.
    if (building->task_id() == id && id != 0) return ChangeCount(call, *building, count);
    if (building->task_id() != 0) return Msg::YouCanNotMakeDifferentObjInTheSameTime;

    const TaskSettingMst* task = BuildingRules().FindTask(building->type(), id);
    if (!task || count < 1 || count > MostPieces) return Msg::InvalidRequest;
    // Both the building's level and the research of its branch must reach the rank of the task.
    // With rank 3, a camp of level 4 is still refused at research level 2.
    const int32_t branch = BranchOf(building->type()), rank = BuildingRules().GetAcademyRank(branch, id);
    if (building->level() < rank || GetResearchLevel(call.player, branch) < rank)
        return Msg::ResearchLevelIsNotEnough;
    if (!PayFor(call, *task, count)) return Msg::ResourcesIsNotEnough;
    building->set_task_id(id);
    building->set_task_value(count);
    // The end is that of the last piece: five pieces of 60 seconds each end 300 seconds from now.
    building->set_task_end_time(
        call.now +
        count * TimeFor(call.player, task->Time, BuildingMstDataManager::SpeedOfTask(building->type())));
    return Msg::Success;
}

Msg::ResultCode SkipTask(Call& call, const Msg::SkipBuildingTaskWaitingReq& request,
                         Msg::SkipBuildingTaskWaitingAns&) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building || building->task_id() == 0) return Msg::NoAnyTaskOnTheBuilding;
    const int64_t left = building->task_end_time() - call.now;
    // The same bound by which the result can be taken, so nobody pays for a task that is already
    // done.
    if (left < AlmostOver) return Msg::TaskIsAlreadyFinished;
    int64_t whole = 0;
    int32_t cost = 0;
    if (building->type() == Msg::Academy) {
        if (const auto* step =
                BuildingRules().GetAcademySettingMst(building->task_id(), building->task_value())) {
            whole = TimeFor(call.player, step->Time, Msg::IncreaseResearchSpeed);
            cost = step->SkipCost;
        }
    } else if (const auto [task, pieceTime, pieces] = GetProgress(call.player, *building, call.now); task) {
        // The reference for the price is one piece, while the time left spans all pieces still in
        // the making.
        whole = pieceTime;
        cost = task->SkipCost;
    }
    if (!PayGems(call.player, BuildingMstDataManager::PriceOfSkipping(left, whole, cost)))
        return Msg::GemIsNotEnough;
    // Moves only the end. The result has to be taken with a request of its own, as after an
    // ordinary wait.
    building->set_task_end_time(call.now);
    return Msg::Success;
}

// --- Taking what was made --------------------------------------------------------------------------------

// The id of a random row of the table. Better tasks give rarer ones.
template <class List, class Test>
int32_t DrawByTask(const List& rows, int32_t task, Test mayBe) {
    // By task, the lowest and highest rarity: task 1 draws from 1 to 2, task 2 from 2 to 3, task 3
    // from 3 to 5. Ids outside 1 to 3 are clamped to the nearest.
    constexpr struct { int32_t from, to; } Rarities[] = {{1, 2}, {2, 3}, {3, 5}};
    const auto& rarity = Rarities[std::clamp(task, 1, 3) - 1];
    return RandomId(rows, [&](const auto& row) {
        return row.Rarity >= rarity.from && row.Rarity <= rarity.to && mayBe(row);
    });
}

Msg::ResultCode TakeResearch(Call& call, Msg::BuildingData& academy, Msg::TakeBuildingTaskResultAns& answer) {
    if (academy.task_end_time() - call.now >= AlmostOver) return Msg::TaskIsNotFinishYet;
    auto& levels = *call.player.mutable_academy();
    const int32_t branch = academy.task_id(), rank = academy.task_value();
    // The level is set to the rank the task was begun for, and only in the branch that it names.
    if (branch == Msg::CampResearch) levels.set_camp_research_level(rank);
    if (branch == Msg::FactoryResearch) levels.set_factory_research_level(rank);
    if (branch == Msg::ForgeResearch) levels.set_forge_research_level(rank);
    if (branch == Msg::BuildingResearch) levels.set_building_research_level(rank);
    answer.mutable_upgrade_research_result()->set_research_type(branch);
    answer.mutable_upgrade_research_result()->set_level(rank);
    ClearTask(academy);
    // Building research widens some stores, so their limits are worked out again, after the new
    // level is in place.
    UpdateStores(call.player);
    return Msg::Success;
}

Msg::ResultCode TakeResult(Call& call, const Msg::TakeBuildingTaskResultReq& request,
                           Msg::TakeBuildingTaskResultAns& answer) {
    Msg::BuildingData* building = FindBuilding(call.player, request.place_id());
    if (!building || building->task_id() == 0) return Msg::NoAnyTaskOnTheBuilding;
    if (building->type() == Msg::Academy) return TakeResearch(call, *building, answer);

    const int32_t task = building->task_id();
    // Only finished pieces can be taken; the others go on being made.
    int32_t count = GetProgress(call.player, *building, call.now).pieces.CollectableNum;
    if (count < 1) return Msg::TaskIsNotFinishYet;
    if (building->type() == Msg::Camp) {
        // Heroes without room stay in the camp: of 5 finished with room for 3, 3 are given and the
        // task keeps 2 for a later request.
        count = std::min(count, RoomForCharas(call.player));
        if (count < 1) return Msg::CharaIsFull;
        for (int32_t i = 0; i < count; ++i) {
            // Trainers are in the same table but are not to be drawn.
            const int32_t hero = DrawByTask(CharaMstDataManager::Instance()->CharaMstList, task,
                                            [](const CharaMstData& row) { return !row.IsTrainer(); });
            Give(call.player, MakePackObj(Msg::PackObjType_Character, hero, 1), call.now);
            // Relies on Give putting the new hero at the end of the list.
            answer.add_making_chara_result_list(call.player.chara_data_list().rbegin()->id());
        }
    } else if (building->type() == Msg::Forge) {
        for (int32_t i = 0; i < count; ++i) {
            const int32_t piece = DrawByTask(EquipMstDataManager::Instance()->EquipMstList, task,
                                             [](const EquipMstData&) { return true; });
            Give(call.player, MakePackObj(Msg::PackObjType_Equipment, piece, 1), call.now);
            answer.add_making_equip_result_list(call.player.equip_data_list().rbegin()->id());
        }
    } else {
        // Battle items are not drawn: the task's id is the item's id, and all pieces go in one
        // gift.
        Give(call.player, MakePackObj(Msg::PackObjType_BattleItem, task, count), call.now);
        answer.mutable_making_battle_item_result()->set_item_id(task);
        answer.mutable_making_battle_item_result()->set_num(count);
    }
    // Subtracts what was really taken and leaves the end time alone, so pieces still in the making
    // keep their times.
    building->set_task_value(building->task_value() - count);
    if (building->task_value() == 0) ClearTask(*building);
    return Msg::Success;
}

}  // namespace

// An unknown branch counts as level 0.
int32_t GetResearchLevel(const Msg::PlayerData& player, int32_t branch) {
    const auto& levels = player.academy();
    return branch == Msg::CampResearch       ? levels.camp_research_level()
           : branch == Msg::FactoryResearch  ? levels.factory_research_level()
           : branch == Msg::ForgeResearch    ? levels.forge_research_level()
           : branch == Msg::BuildingResearch ? levels.building_research_level()
                                             : 0;
}

// Recruits and elixir are set, not added, so a later call would overwrite what the player has. The
// materials are given on top, six of each.
void GiveFirstMaterials(Msg::PlayerData& player, int64_t now) {
    player.mutable_resource()->set_recruit(30);
    player.mutable_resource()->set_elixir(30);
    for (const int32_t material : {101, 102, 103, 104, 105, 301, 302, 303})
        Give(player, MakePackObj(Msg::PackObjType_Material, material, 6), now);
}

void AddTownTaskHandlers(Handlers& handlers) {
    handlers.Add(SetBuildingTask);
    handlers.Add(SkipTask);
    handlers.Add(TakeResult);
}

}  // namespace game::localserver
