#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "framework/util/ThreadSingleton.h"
#include "framework/util/TimeSpan.h"

namespace game {

struct BuildingDataShadow;

// Kinds of buildings, resources, research and improvements are those of the protocol: BuildingType,
// ResourceType, AcademyResearchType, BuildingBuffType. Times in the tables are in seconds.

struct TypeMst : MstRow {
    int32_t Type = RecordId();
    std::string Name = Text("s_name");
    std::string Subname = Text("s_subname");
    std::string Info = Text("s_info");             // before it is built
    std::string InfoAfter = Text("s_info_after");  // and once it stands
    int32_t Priority = Int("n_priority");          // negative: it can't be chosen

    int64_t Key() const { return Type; }
};

// A place to build on.
struct GridMst : MstRow {
    int32_t PlaceId = RecordId();
    int32_t LockId = Int("n_lock_id");  // opens with that level of the sky port
    float PosX = Float("f_x");
    float PosY = Float("f_y");

    int64_t Key() const { return PlaceId; }
};

// What it takes to reach a level. Level 1 is the construction.
struct UpgradeMst : MstRow {
    int32_t Type = Int("n_type");
    int32_t Level = Int("n_level");
    int32_t Time = Int("n_time");
    int32_t Material = Int("n_material");
    int32_t MaterialNum = Int("n_material_num");
    int32_t SpMaterial = Int("n_sp_material");  // below 1: none
    int32_t SpMaterialNum = Int("n_sp_material_num");
    int32_t SkipCost = Int("n_skip_cost");  // in gems, for the whole time

    int64_t Key() const { return MstKey(Type, Level); }
};

// What a building of a level makes or stores.
struct SpecMst : MstRow {
    int32_t Type = Int("n_type");
    int32_t Level = Int("n_level");
    int32_t StorageMaterial1 = Int("n_storage_material1");
    int32_t StorageTotal1 = Int("n_storage_total1");  // as much as fits in
    int32_t ProductionPerHourTotal1 = Int("n_production_per_hour_total1");

    int64_t Key() const { return MstKey(Type, Level); }
};

// How many buildings of each type may stand at a level of the sky port.
struct MaxSettingMst : MstRow {
    int32_t ArsenalLevel = Int("n_id");
    std::array<int32_t, 13> MaxLevel{0,
                                     0,
                                     Int("n_rice_field"),
                                     Int("n_mine"),
                                     Int("n_silo"),
                                     Int("n_iron_storage"),
                                     Int("n_barracks"),
                                     Int("n_elixir_storage"),
                                     Int("n_rangers_camp"),
                                     Int("n_arena"),
                                     Int("n_forge"),
                                     Int("n_factory"),
                                     Int("n_academy")};

    int64_t Key() const { return ArsenalLevel; }
};

// What a camp trains, a forge or a factory makes: time and prices are those of one piece. A factory's task
// has the id of the battle item that it makes, and no texts of its own.
struct TaskSettingMst : MstRow {
    int32_t Id = Int("n_id");
    std::string Name = Text("s_name");
    std::string Icon = Text("s_icon");
    std::string Description = Text("s_description");
    int32_t Time = Int("n_time");
    int32_t SkipCost = Int("n_skip_cost");
    int32_t Resource1 = Int("n_resource1"), Resource1Num = Int("n_resource1_num");
    int32_t Resource2 = Int("n_resource2"), Resource2Num = Int("n_resource2_num");
    // Items; below 1: none.
    int32_t Material1 = Int("n_material1"), Material1Num = Int("n_material1_num");
    int32_t Material2 = Int("n_material2"), Material2Num = Int("n_material2_num");
    int32_t Material3 = Int("n_material3"), Material3Num = Int("n_material3_num");
};
using CampSettingMst = TaskSettingMst;
using ForgeSettingMst = TaskSettingMst;
using FactorySettingMst = TaskSettingMst;

// A step of research. Each category has ranks from 1 on.
struct AcademySettingMst : MstRow {
    int32_t Rank = Int("n_rank");
    int32_t Category = Int("n_category");
    std::string Name = Text("s_name");
    std::string Description = Text("s_description");
    int32_t Time = Int("n_time");
    int32_t SkipCost = Int("n_skip_cost");
    int32_t Connexion = Int("n_connexion");  // what it opens: a task, or an improvement of the town
    int32_t Resource1 = Int("n_resource1"), Resource1Num = Int("n_resource1_num");
    int32_t Resource2 = Int("n_resource2"), Resource2Num = Int("n_resource2_num");

    int64_t Key() const { return MstKey(Category, Rank); }
};

// An improvement of the town: the n-th one comes with the n-th rank of building research.
struct BaseSettingMst : MstRow {
    int32_t Id = Int("n_id");
    std::string Icon = Text("s_icon");
    int32_t BuffType = Int("n_category");
    int32_t Percentage = Int("n_percentage");
    int32_t TotalPercentage = 0;  // with all earlier ones of its kind
};

// A point on the paths of those who walk through the town.
struct WalkerMst : MstRow {
    WalkerMst();

    int32_t PlaceId = RecordId();
    int32_t LockId = Int("n_lock_id");  // used from that level of the sky port on
    float PosX = Float("f_x");
    float PosY = Float("f_y");
    std::vector<int32_t> NextIdList;  // where the path goes on
    int32_t WalkingType = Int("n_walking_type");
    bool IsSpawn = Flag("n_is_spawn");  // walks may begin here

    int64_t Key() const { return PlaceId; }
};

// How far a task has come, in pieces.
struct BuildingMakingResult {
    int32_t TotalNum = 0;
    int32_t MakingNum = 0;
    int32_t CollectableNum = 0;

    bool operator==(const BuildingMakingResult&) const = default;
};

struct BuildingCollectionInfo {
    int32_t ResourceType = 0;
    int32_t Amount = 0;

    bool operator==(const BuildingCollectionInfo&) const = default;
};

// The town: what can be built, made and researched, and all its numbers. Those that depend on the player
// (research, boosts, VIP pass) are the present player's, and 0 before a login.
class BuildingMstDataManager : public ThreadSingleton<BuildingMstDataManager> {
public:
    BuildingMstDataManager();
    ~BuildingMstDataManager();

    bool SetupFromMstData();  // a table that is missing is an empty one
    void Clear();

    MstList<TypeMst> TypeMstList{"building_type"};
    MstList<GridMst> GridMstList{"building_grid"};
    MstList<ForgeSettingMst> ForgeSettingList{"building_forge_setting"};
    MstList<FactorySettingMst> FactorySettingList{"building_factory_setting"};
    MstList<CampSettingMst> CampSettingList{"building_camp_setting"};
    MstList<AcademySettingMst> AcademySettingList{"building_academy_setting"};
    MstList<BaseSettingMst> BaseSettingList{"building_base_setting"};
    MstList<WalkerMst> WalkerMstList{"building_walker"};

    const TypeMst* GetTypeMst(int32_t type) const { return TypeMstList.Find(type); }
    const GridMst* GetGridMst(int32_t placeId) const { return GridMstList.Find(placeId); }
    const UpgradeMst* GetUpgradeMst(int32_t type, int32_t level) const {
        return upgrades_.Find(MstKey(type, level));
    }
    const SpecMst* GetSpecMst(int32_t type, int32_t level) const { return specs_.Find(MstKey(type, level)); }
    int32_t GetBuildingLimit(int32_t type, int32_t skyPortLevel) const;
    const ForgeSettingMst* GetForgeSettingMst(int32_t id) const { return ForgeSettingList.Find(id); }
    const FactorySettingMst* GetFactorySettingMst(int32_t id) const { return FactorySettingList.Find(id); }
    const CampSettingMst* GetCampSettingMst(int32_t id) const { return CampSettingList.Find(id); }
    const BaseSettingMst* GetBaseSettingMst(int32_t id) const { return BaseSettingList.Find(id); }

    // --- Research ---
    const AcademySettingMst* GetAcademySettingMst(int32_t category, int32_t rank) const {
        return AcademySettingList.Find(MstKey(category, rank));
    }
    // The rank of research that opens a task (its Connexion), and the task that a rank opens; 0 when there is
    // none.
    int32_t GetAcademyRank(int32_t category, int32_t connexion) const;
    int32_t GetAcademyConnexion(int32_t category, int32_t rank) const;
    // What building research adds: in per cent, and to a value.
    int32_t GetBuildingBuffValue(int32_t buffType, int32_t researchLevel) const;
    int64_t GetBuildingBuffExtraValue(int32_t buffType, int32_t researchLevel, int64_t value) const;

    // --- How long it takes the player, in seconds ---
    int32_t GetBuildingMakingRequiredTime(int32_t type, int32_t taskId) const;
    int32_t GetUpgradeBuildingRequiredTime(int32_t type, int32_t targetLevel) const;
    int32_t GetAcademyResearchRequiredTime(int32_t category, int32_t targetRank) const;

    // --- What goes on in a building. The time of a piece is in milliseconds. ---
    static BuildingMakingResult CalculateMakingResult(int64_t now, int64_t taskEnd, int64_t pieceTime,
                                                      int32_t total);
    BuildingMakingResult CalculateBuildingMakingResult(const BuildingDataShadow* building) const;
    // What has gathered since the last collection. None when there is no such building.
    std::optional<BuildingCollectionInfo> GetCollectionInfo(const BuildingDataShadow* building) const;
    static TimeSpan GetBuildingUpgradeLeftTime(const BuildingDataShadow* building);
    static TimeSpan GetBuildingTaskLeftTime(const BuildingDataShadow* building);

    // --- The same for any player, by how far he is in building research ---
    // In milliseconds.
    int64_t ReducedTime(int32_t seconds, int32_t buffType, int32_t researchLevel) const;
    static int32_t SpeedOfTask(int32_t type);  // the improvement that speeds up what such a building makes
    const TaskSettingMst* FindTask(int32_t type, int32_t taskId) const;
    // What a building produces in so many seconds, at most what it can store. `boost` is what a boost item
    // adds, in per cent.
    int32_t GetGathered(int32_t type, int32_t level, int64_t seconds, int32_t researchLevel,
                        int32_t boost) const;
    static int32_t GetBoostOf(int32_t type);  // the BoostItemType that raises what it makes; 0: none
    // `skipCost` gems for the whole time, in proportion for a part of it, and always one gem more.
    static int32_t PriceOfSkipping(int64_t left, int64_t wholeTime, int32_t skipCost);

    // --- What the building's dialogs show ---
    int32_t GetProductionPerHour(const BuildingDataShadow& building) const;
    int32_t GetProductionPerHour(int32_t type, int32_t level) const;
    static float GetProductionPerHourExtraValue(int32_t type, int32_t baseValue);  // what a boost adds
    int32_t GetStorageNum(const BuildingDataShadow& building) const;
    int32_t GetStorageNum(int32_t type, int32_t level) const;
    int32_t GetStorageResourceType(int32_t type, int32_t level) const;

    // --- What finishing at once costs in gems ---
    int32_t GetSkipBuildingUpgradeRequiredGem(const BuildingDataShadow* building) const;  // -1: no upgrade
    int32_t GetSkipBuildingTaskRequiredGem(const BuildingDataShadow* building) const;     // 0: no task

private:
    int64_t ReducedTime(int32_t seconds, int32_t buffType) const;
    void WarnOfNoTime() const;

    MstList<UpgradeMst> upgrades_{"building_upgrade"};
    MstList<SpecMst> specs_{"building_spec"};
    MstList<MaxSettingMst> limits_{"building_max_setting"};
};

inline const BuildingMstDataManager& BuildingRules() { return *BuildingMstDataManager::Instance(); }

}  // namespace game
