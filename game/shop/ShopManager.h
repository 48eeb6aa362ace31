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

// An offer of the moment, with its pack and what is in that.
struct ShopGiftPackInfo {
    EventShopRef EventShop;
    const ShopGiftPackMst* Mst = nullptr;
    const ShopGiftPackItemMst* ItemMst = nullptr;

    // The first group that holds anything.
    const std::vector<ShopGiftPackItemData>& ShownGroup() const;
    bool HasTwoGroups() const;  // the player gets something out of each
};

// The growth fund as it is offered to the player; both none when it isn't.
struct GrowthFundData {
    std::shared_ptr<ConditionShopRecordShadow> Record;
    const ShopConditionMst* ShopMst = nullptr;
};

// The server offers packs for a time. Times are milliseconds since 1970-01-01 UTC.
struct EventShopExtension {
    static bool IsOpen(const Msg::EventShop& shop, int64_t now);
    static bool IsPurchaseLimited(const Msg::EventShop& shop);  // this player can't buy it any more
    static bool IsVipPackage(const Msg::EventShop& shop);
    static int32_t GetStock(
        const Msg::EventShop& shop);  // how often it can still be bought; -1: without a limit
};

struct ConditionShopRecordShadowExtension {
    static bool IsOpen(const ConditionShopRecordShadow& record);
};

// What is on offer, for how long, and whether the player may have it. Everything refers to the player
// who is logged in.
class ShopManager {
public:
    static constexpr int32_t DAY_NEW_PLAYER_PURCHASE = 7;  // some offers are for the first days of an account
    static constexpr int32_t VIP_PASS_MAX_DAY = 395;       // the most days that a player can have left

    // --- Offers ---
    // In the order of their ids. Those for money need a product of the store.
    static void GetEventShop(ShopPlace place, const std::function<void(const EventShopRef&)>& callback);
    static std::vector<ShopGiftPackInfo> GetGiftPacks(ShopPlace place);
    static bool IsInStore(int32_t pcId);
    static bool IsOnItsWay(int32_t pcId);  // paid for, but not delivered yet: it mustn't be sold again
    // Empty when the offer has no end to tell of.
    static std::string GetRemainTimeString(const Msg::EventShop& shop);
    static std::string GetRemainTimeString(int64_t end);
    static bool HaveEventShopRemainTime(const Msg::EventShop& shop);
    static int64_t GetEnd(const Msg::EventShop& shop);  // only for offers that have an end

    // --- The growth fund ---
    static bool IsGrowthFundPackID(int32_t packId) { return packId == ShopConditionMst::GrowthFundPack; }
    static bool IsGrowthFundPcId(int32_t pcId);
    static std::vector<std::shared_ptr<ConditionShopRecordShadow>> GetGrowthFundConditionShop();
    static GrowthFundData GetGrowthFund();  // the first of them
    static bool IsGrowthFundOpen();         // the player has come far enough
    static bool IsGrowthFundGetAllReward();
    static int64_t GetGrowthFundEnd();  // until then its owner can take the rewards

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
