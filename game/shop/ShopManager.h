#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/ResultCode.h"

namespace Msg {
class EventShop;
}

namespace game {

using EventShopRef = std::shared_ptr<const Msg::EventShop>;

// An offer of the server, with the tables' rows for its pack and the contents.
struct ShopGiftPackInfo {
    EventShopRef EventShop;
    const ShopGiftPackMst* Mst = nullptr;
    const ShopGiftPackItemMst* ItemMst = nullptr;

    // The first group that holds anything.
    const std::vector<ShopGiftPackItemData>& ShownGroup() const;
    bool HasTwoGroups() const;  // the player gets items from both groups
};

// The offer of the growth fund. Both pointers are null when the player has no such offer.
struct GrowthFundData {
    std::shared_ptr<ConditionShopRecordShadow> Record;
    const ShopConditionMst* ShopMst = nullptr;
};

// Questions about a single offer. Times are milliseconds since 1970-01-01 UTC.
struct EventShopExtension {
    static bool IsOpen(const Msg::EventShop& shop, int64_t now);
    static bool IsPurchaseLimited(const Msg::EventShop& shop);  // the player can't buy it (any more)
    static bool IsVipPackage(const Msg::EventShop& shop);
    // How often it can still be bought; -1: without a limit.
    static int32_t GetStock(const Msg::EventShop& shop);
};

struct ConditionShopRecordShadowExtension {
    static bool IsOpen(const ConditionShopRecordShadow& record);
};

// What the shop offers, for how long, and whether the player can buy it. All functions refer to the player
// who is logged in.
class ShopManager {
public:
    static constexpr int32_t DAY_NEW_PLAYER_PURCHASE = 7;  // some offers are for the first days of an account
    static constexpr int32_t VIP_PASS_MAX_DAY = 395;       // the most days that a player can have left

    // --- Offers ---
    // Calls `callback` for each open offer, in the order of their ids. Offers for money are left out while
    // the store doesn't sell their product.
    static void GetEventShop(ShopPlace place, const std::function<void(const EventShopRef&)>& callback);
    static std::vector<ShopGiftPackInfo> GetGiftPacks(ShopPlace place);
    static bool IsInStore(int32_t pcId);
    static bool IsOnItsWay(int32_t pcId);  // paid for, but not delivered yet: it mustn't be sold again
    // Empty when the offer has no end, or isn't open.
    static std::string GetRemainTimeString(const Msg::EventShop& shop);
    static std::string GetRemainTimeString(int64_t end);
    static bool HaveEventShopRemainTime(const Msg::EventShop& shop);
    static int64_t GetEnd(const Msg::EventShop& shop);  // only for offers that have an end

    // --- The growth fund ---
    static bool IsGrowthFundPackID(int32_t packId) { return packId == ShopConditionMst::GrowthFundPack; }
    static bool IsGrowthFundPcId(int32_t pcId);
    static std::vector<std::shared_ptr<ConditionShopRecordShadow>> GetGrowthFundConditionShop();
    static GrowthFundData GetGrowthFund();  // the first one
    static bool IsGrowthFundOpen();         // whether the player has reached the area that unlocks the fund
    static bool IsGrowthFundGetAllReward();
    static int64_t GetGrowthFundEnd();  // until then, a player who has bought the fund can take its rewards

    static bool CanTakeVipReward();

    // --- Purchases: ShopPurchases.cpp. Types are PackObjTypes. ---
    static Msg::ResultCode CanBuy(int32_t objectType, int32_t neededGems);
    struct Amount {
        int32_t Before = 0, After = 0;
    };
    static Amount GetValue(int32_t objectType, int32_t objectId, int32_t number);
    static int32_t GetObjectRarity(int32_t objectType, int32_t objectId);
};

}  // namespace game
