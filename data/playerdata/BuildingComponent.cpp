/*
 * Answers questions about the player's town by going through the whole building list on each call,
 * so no derived number has to be kept in step with it. OnUpdateDirtyData hands the received
 * buildings to MirrorUpdate, and OnReset empties the list.
 */
#include "data/playerdata/BuildingComponent.h"

#include <algorithm>

#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/schema/PlayerData.pb.h"

namespace game {

int32_t BuildingComponent::GetBuildingNumber(Msg::BuildingType type) const {
    return static_cast<int32_t>(std::ranges::count_if(
        BuildingDataList.AllData(), [type](const auto& building) { return building->Type == type; }));
}

int32_t BuildingComponent::GetMaxBuildingLevelByType(Msg::BuildingType type) const {
    int32_t highest = 0;
    for (const auto& building : BuildingDataList.AllData())
        if (building->Type == type) highest = std::max(highest, building->Level);
    return highest;
}

// Takes the first sky port in the list and looks no further, unlike GetMaxBuildingLevelByType,
// which compares all buildings of a type.
int32_t BuildingComponent::GetSkyPortLevel() const {
    for (const auto& building : BuildingDataList.AllData())
        if (building->Type == Msg::SkyPort) return building->Level;
    return 1;
}

void BuildingComponent::OnReset() { BuildingDataList.Reset(); }

void BuildingComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                          bool isForceUpdateData) {
    MirrorUpdate{syncType, isForceUpdateData}(BuildingDataList, dataFrom.building_list());
}

}  // namespace game
