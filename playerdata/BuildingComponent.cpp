/*
 * Keeps the player's buildings in step with the data from the server: updates are handed to the
 * shadow list, which finds records by place, and a reset empties that list.
 */
#include "playerdata/BuildingComponent.h"

#include "protocol/schema/PlayerData.pb.h"

namespace game {

std::shared_ptr<BuildingDataShadow> BuildingComponent::GetBuildingDataById(int32_t placeId) {
    return BuildingDataList.GetData(placeId);
}

void BuildingComponent::OnReset() { BuildingDataList.Reset(); }

void BuildingComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                          bool isForceUpdateData) {
    BuildingDataShadowList::CheckAndUpdateDirtyData(BuildingDataList, dataFrom.building_list(), syncType,
                                                    isForceUpdateData);
}

}  // namespace game
