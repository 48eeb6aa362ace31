#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The buildings of the player's town, by the place they stand on.
class BuildingComponent : public PlayerComponent {
public:
    BuildingDataShadowList BuildingDataList;

    // Also a building that was torn down, as long as its record stays.
    std::shared_ptr<BuildingDataShadow> GetBuildingDataById(int32_t placeId);

protected:
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
};

}  // namespace game
