/*
 * Writes production figures into a panel and passes a confirmed rebuild on to the manager.
 */
#include "game/town/TownPanels.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "game/town/BuildingManager.h"

namespace game {

void ProductionPanel::UpdateInfo(Msg::BuildingType type, int32_t level, float itemNum) {
    // The cast drops the fraction: 7.9 shows as 7.
    _productinText->SetText(std::to_string(static_cast<int32_t>(itemNum)));
    // Without a matching row the storage text stays as it was.
    if (const SpecMst* spec = BuildingRules().GetSpecMst(type, level))
        _storageText->SetText(std::to_string(spec->StorageTotal1));
}

void InitializePanel::OnOk() {
    if (BuildingManager* town = BuildingManager::Instance()) town->ResetBuildingInfoJson();
    GetObject().Destroy();
}

}  // namespace game
