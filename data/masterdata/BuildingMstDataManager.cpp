/*
 * Fills the building tables from the master data and answers a few lookups in them. Set-up reads
 * the tables one after another, adds running totals to the town's improvements while their rows
 * come in, and ends with a check that logs work without a waiting time. That check uses the
 * totals, so it has to come last.
 */
#include "data/masterdata/BuildingMstDataManager.h"

#include <algorithm>
#include <iterator>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/FromText.h"
#include "engine/base/Log.h"
#include "framework/shared/StringExtension.h"

// The tables. The formulas stand in BuildingFormulas.cpp.
namespace game {

WalkerMst::WalkerMst() {
    const std::string next = Text("s_next_id");
    // Parts that are no number are skipped, so an empty text leaves the list empty.
    for (const std::string_view part : StringExtension::Split(next, ','))
        if (int32_t id = 0; engine::FromText(part, id)) NextIdList.push_back(id);
}

BuildingMstDataManager::BuildingMstDataManager() = default;
BuildingMstDataManager::~BuildingMstDataManager() = default;

void BuildingMstDataManager::Clear() {
    ClearMstTables(TypeMstList, GridMstList, upgrades_, specs_, limits_, ForgeSettingList, FactorySettingList,
                   CampSettingList, AcademySettingList, BaseSettingList, WalkerMstList);
}

bool BuildingMstDataManager::SetupFromMstData() {
    TypeMstList.Read();
    GridMstList.Read();
    upgrades_.Read();
    specs_.Read();
    limits_.Read();
    ForgeSettingList.Read();
    FactorySettingList.Read();
    CampSettingList.Read();
    AcademySettingList.Read();
    std::array<int32_t, Msg::BuildingBuffType_ARRAYSIZE> totals{};
    BaseSettingList.Read([&totals](BaseSettingMst& row) {
        // The type becomes an index on the next line, so it must be within the array; a negative
        // one would turn into a huge index.
        if (row.BuffType < 1 || row.BuffType >= std::ssize(totals)) return false;
        // The sum is raised first and then copied into the row: rows of 5 and 10 per cent of one
        // type get the totals 5 and 15.
        row.TotalPercentage = totals[static_cast<size_t>(row.BuffType)] += row.Percentage;
        return true;
    });
    WalkerMstList.Read();
    WarnOfNoTime();
    return true;
}

// Work that takes no time, or none once all research is done, has no sensible price for skipping it.
void BuildingMstDataManager::WarnOfNoTime() const {
    // For tables keyed by two numbers the id is put together for the log: type 3 at level 12 shows
    // as 3012.
    const auto warn = [](const char* table, int64_t id) {
        engine::Log::Warning("Master data: {0} {1} leaves no time to wait", table, id);
    };
    for (const UpgradeMst& row : upgrades_)
        if (row.Time <= 0) warn(upgrades_.Table(), row.Type * 1000 + row.Level);
    for (const auto* tasks : {&CampSettingList, &ForgeSettingList, &FactorySettingList})
        for (const TaskSettingMst& row : *tasks)
            if (row.Time <= 0) warn(tasks->Table(), row.Id);
    for (const AcademySettingMst& row : AcademySettingList)
        if (row.Time <= 0) warn(AcademySettingList.Table(), row.Category * 1000 + row.Rank);
    // Other improvements may pass 100 per cent, as they don't shorten a wait.
    constexpr int32_t speeds[] = {Msg::IncreaseResearchSpeed, Msg::IncreaseBuildingSpeed,
                                  Msg::IncreaseCharacterTrainingSpeed, Msg::IncreaseItemCraftSpeed,
                                  Msg::IncreaseEquipmentCraftSpeed};
    for (const BaseSettingMst& row : BaseSettingList)
        if (row.TotalPercentage >= 100 && std::ranges::find(speeds, row.BuffType) != std::end(speeds))
            warn(BaseSettingList.Table(), row.Id);
}

// An unknown sky port level gives 0, as does a type outside the array.
int32_t BuildingMstDataManager::GetBuildingLimit(int32_t type, int32_t skyPortLevel) const {
    const MaxSettingMst* row = limits_.Find(skyPortLevel);
    return row && type >= 0 && type < std::ssize(row->MaxLevel) ? row->MaxLevel[static_cast<size_t>(type)]
                                                                : 0;
}

// The table's key is category and rank, so this way round needs a search; the first match counts.
int32_t BuildingMstDataManager::GetAcademyRank(int32_t category, int32_t connexion) const {
    for (const AcademySettingMst& row : AcademySettingList)
        if (row.Category == category && row.Connexion == connexion) return row.Rank;
    return 0;
}

int32_t BuildingMstDataManager::GetAcademyConnexion(int32_t category, int32_t rank) const {
    const AcademySettingMst* row = GetAcademySettingMst(category, rank);
    return row ? row->Connexion : 0;
}

}  // namespace game
