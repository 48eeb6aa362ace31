#pragma once

#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/Records.h"

namespace Msg {
enum BuildingType : int;
}

namespace game {

// The buildings of the player's town, by the place they stand on. When a building is torn down, its record
// stays, without a type, so ContainsKeyBuilding is still true.
class BuildingComponent : public PlayerComponent {
public:
    static constexpr int32_t AcademyPlace = 35, ArenaPlace = 36;  // nothing else is built there

    BuildingDataShadowList BuildingDataList;

    std::shared_ptr<BuildingDataShadow> GetBuildingDataById(int32_t placeId) const {
        return BuildingDataList.GetData(placeId);
    }
    bool ContainsKeyBuilding(int32_t placeId) const { return GetBuildingDataById(placeId) != nullptr; }

    int32_t GetBuildingNumber(Msg::BuildingType type) const;
    int32_t GetMaxBuildingLevelByType(Msg::BuildingType type) const;  // 0 without any
    int32_t GetSkyPortLevel() const;                                  // 1 without one

protected:
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
};

}  // namespace game
