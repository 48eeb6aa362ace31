/*
 * Offers to finish running building work for gems, so that a builder is free for the work the
 * player wanted. Set keeps the wanted place and type, and SetLines then gives each busy building a
 * line with its cost and button. A tap passes the kept values and the busy place to the skip
 * action.
 */
#include "game/town/dialogs/DialogBuildingAlready.h"

#include <algorithm>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/dialog/DialogManager.h"

namespace game {

void DialogBuildingAlready::Init() {
    TownDialog::Init();
    OnClickAndClose(*_waitButton, {});
    OnClickAndClose(*_getButton, [] { DialogManager::Instance()->CreateDialog(DialogType::ShopVip); });
}

void DialogBuildingAlready::Set(int32_t placeId, Msg::BuildingType type, int32_t, SkipAction skipAction) {
    _placeId = placeId;
    _type = type;
    _skipAction = std::move(skipAction);
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const bool isVip = player->BaseAttr->IsVIP();
    if (isVip) {
        _descriptionText->SetTextId("ConstructionUIFlow_text_24");
        _operationSecond->SetActive(true);
        _getPanel->SetActive(false);
    }
    SetLines(isVip);
}

// Needs a player, which Set checks before calling.
void DialogBuildingAlready::SetLines(bool isVip) {
    // Also the bound for the indexes into the line fields below.
    const int lines = isVip ? _skipButton.Count() : 1;
    int line = 0;
    for (const auto& building : PlayerManager::Player()->BuildingAttr->BuildingDataList.AllData()) {
        if (line >= lines) break;
        // No time left means that no work is running there.
        if (building->GetDeleted() ||
            BuildingMstDataManager::GetBuildingUpgradeLeftTime(building.get()) <= TimeSpan())
            continue;
        const int32_t cost = std::max(BuildingRules().GetSkipBuildingUpgradeRequiredGem(building.get()), 0);
        _costText[line]->SetText(std::to_string(cost));
        // The busy place is copied, as the handler outlives the loop.
        OnClickAndClose(*_skipButton[line], [this, busy = building->PlaceId] {
            if (_skipAction) _skipAction(_placeId, _type, busy);
        });
        ++line;
    }
}

}  // namespace game
