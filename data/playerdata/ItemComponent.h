#pragma once

#include <map>
#include <ranges>

#include "data/playerdata/MessageMap.h"
#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/playerdata/Records.h"

namespace Msg {
class Announcement;
class EventGacha;
class EventShop;
enum ItemType : int;
}  // namespace Msg

namespace game {

// What the player owns of everything that is counted, and what the gachas and shops offer and remember.
class ItemComponent : public PlayerComponent {
public:
    ItemDataShadowList ItemDataList;
    DailyFreeGachaRecordShadowList DailyFreeGachaRecordList;
    EventShopRecordShadowList EventShopRecordList;
    EventGachaRecordShadowList EventGachaRecordList;
    ConditionShopRecordShadowList ConditionShopRecordList;
    RedrawGachaDataShadow RedrawGachaData;
    FundItemPurchseDataShadow FundItemPurchaseData;
    IconShopDataShadow IconShopData;

    // --- Items. The record of one that is used up stays, with the number 0. ---
    std::shared_ptr<ItemDataShadow> GetItemById(int32_t itemId) const { return ItemDataList.GetData(itemId); }
    std::shared_ptr<ItemDataShadow> GetItem(Msg::ItemType type, int32_t itemMstId) const {
        return GetItemById(ItemDataExtensions::ConvertToItemId(type, itemMstId));
    }
    int32_t GetItemNum(int32_t itemId) const;
    int32_t GetItemNum(Msg::ItemType type, int32_t itemMstId) const {
        return GetItemNum(ItemDataExtensions::ConvertToItemId(type, itemMstId));
    }
    static int32_t GetItemBaseID(Msg::ItemType type) { return ItemDataExtensions::GetItemBaseID(type); }
    // What the player has of that type, in the list's order.
    auto GetItemListByType(Msg::ItemType type) const {
        return ItemDataList.AllData() | std::views::filter([type](const auto& item) {
                   return item->Num > 0 && ItemDataExtensions::GetItemType(*item) == type;
               });
    }

    // How many of each item the player has seen. More than that is marked as new.
    std::map<int32_t, int32_t> PreviousItemNumList;
    void UpdatePreviousItemNum();

    // --- Gachas, offers and announcements of the moment ---
    MessageMap<Msg::EventGacha> EventGachaList;
    MessageMap<Msg::EventShop> EventShopList;
    MessageMap<Msg::Announcement> AnnouncementList;
    std::shared_ptr<const Msg::EventGacha> GetEventGacha(int32_t id) const { return EventGachaList.Get(id); }
    std::shared_ptr<const Msg::EventShop> GetEventShop(int32_t id) const { return EventShopList.Get(id); }
    std::shared_ptr<const Msg::Announcement> GetAnnouncement(int32_t id) const {
        return AnnouncementList.Get(id);
    }

    // Whether a gacha's free draw is there again: a day after the date of the last one, at that time of the
    // day by the device's clock.
    bool CanPlayFreeGacha(int32_t eventGachaId, TimeSpan resetTime) const;

    // --- The growth fund ---
    bool IsFundItemPurchased() const { return FundItemPurchaseData.FundItemPurchaseTime > 0; }
    bool IsFundRewardTaken(int32_t rewardId) const;  // 1 to 32

protected:
    void OnReset() override;
    // Tells the game of purchases.
    void OnHandleMsg(const google::protobuf::Message& sourceMsg) override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
    void OnSaveData(SaveDataType dataType, SaveLoadData& data) override;
    void OnLoadData(SaveDataType dataType, const SaveLoadData& data) override;
};

}  // namespace game
