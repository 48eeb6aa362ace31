#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's items, and what the gachas and shops know of the player.
class ItemComponent : public PlayerComponent {
public:
    ItemDataShadowList ItemDataList;
    DailyFreeGachaRecordShadowList DailyFreeGachaRecordList;
    EventShopRecordShadowList EventShopRecordList;
    EventGachaRecordShadowList EventGachaRecordList;
    RedrawGachaDataShadow RedrawGachaData;
    FundItemPurchseDataShadow FundItemPurchaseData;
    ConditionShopRecordShadowList ConditionShopRecordList;
    IconShopDataShadow IconShopData;
};

}  // namespace game
