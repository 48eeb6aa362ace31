/*
 * Keeps the player's items, the records of gachas and shops, and the current offers. Records go
 * through MirrorUpdate, which heeds the sync type, while offers are merged by TakeOffers whatever
 * the type is. The item numbers last seen are saved on the device, and are filled from the items
 * themselves when there are none yet. Purchases and changed items are passed on as game events.
 */
#include "data/playerdata/ItemComponent.h"

#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {
namespace {

template <class Data>
void TakeOffers(MessageMap<Data>& offers, const google::protobuf::RepeatedPtrField<Data>& dataList) {
    // Only offers named in the message change; the others stay until one arrives marked deleted or
    // OnReset clears them all.
    for (const Data& data : dataList) {
        if (data.deleted()) {
            offers.erase(data.id());
        } else {
            offers.Put(data.id(), data);
        }
    }
}

}  // namespace

int32_t ItemComponent::GetItemNum(int32_t itemId) const {
    const auto item = GetItemById(itemId);
    return item ? item->Num : 0;
}

void ItemComponent::UpdatePreviousItemNum() {
    // Without this, items that have left the list would keep their old numbers.
    PreviousItemNumList.clear();
    for (const auto& item : ItemDataList.AllData()) PreviousItemNumList[item->Id] = item->Num;
}

bool ItemComponent::CanPlayFreeGacha(int32_t eventGachaId, TimeSpan resetTime) const {
    // A deleted record counts as no draw at all, so the gacha is free.
    const auto record = UnlessDeleted(DailyFreeGachaRecordList.GetData(eventGachaId));
    if (!record) return true;
    const DateTime last = DateTimeUtil::ConvertUnixTimeToDateTime(record->LastUpdateTime);
    // Counts from the reset time on the day of the last draw. After a draw on Monday at 14:00 with
    // a reset time of 5:00, the next is free from Tuesday at 5:00.
    return DateTimeUtil::GetNowDateTime() - (last.Date() + resetTime) >= TimeSpan::FromDays(1);
}

bool ItemComponent::IsFundRewardTaken(int32_t rewardId) const {
    // Reward 1 is bit 0 and reward 32 is bit 31; the range is checked first, so no other bit is
    // asked for.
    return rewardId >= 1 && rewardId <= 32 &&
           FlagHelper::GetFlagValue(FundItemPurchaseData.FundItemTakenFlag, rewardId - 1);
}

// --- The session's calls ---------------------------------------------------------------------------------

void ItemComponent::OnReset() {
    ItemDataList.Reset();
    DailyFreeGachaRecordList.Reset();
    EventShopRecordList.Reset();
    EventGachaRecordList.Reset();
    ConditionShopRecordList.Reset();
    RedrawGachaData.Reset();
    FundItemPurchaseData.Reset();
    IconShopData.Reset();
    EventGachaList.clear();
    EventShopList.clear();
    AnnouncementList.clear();
    PreviousItemNumList.clear();
}

void ItemComponent::OnHandleMsg(const google::protobuf::Message& sourceMsg) {
    // The event carries a pointer to the received message itself.
    if (const auto* answer = dynamic_cast<const Msg::PurchaseAns*>(&sourceMsg))
        GameEvent::Trigger(GameEventType::BUY_GEM, 0, answer);
    if (const auto* result = dynamic_cast<const Msg::MarketPurchaseResultNotify*>(&sourceMsg))
        GameEvent::Trigger(GameEventType::BUY_GIFT_PACK, 0, result);
}

void ItemComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                      bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    // True if this update is of the kind that the item list takes. Otherwise the items haven't
    // changed, and neither filling the seen numbers nor the event below would be right.
    const bool isOfServer = SyncTypeChecker::IsMatched(ItemDataList.GetSyncType(), syncType);
    update(ItemDataList, dataFrom.item_data_list());
    // At an account's first login on this device nothing counts as new.
    if (isOfServer && PreviousItemNumList.empty()) UpdatePreviousItemNum();
    update(DailyFreeGachaRecordList, dataFrom.daily_free_gacha_record_list());
    update(EventShopRecordList, dataFrom.event_shop_record_list());
    update(EventGachaRecordList, dataFrom.event_gacha_record_list());
    update(RedrawGachaData, dataFrom.redraw_gacha_data());
    update(FundItemPurchaseData, dataFrom.fund_item_purchase_data());
    update(ConditionShopRecordList, dataFrom.condition_shop_record_list());
    update(IconShopData, dataFrom.icon_shop_data());
    TakeOffers(EventGachaList, dataFrom.event_gacha_list());
    TakeOffers(EventShopList, dataFrom.event_shop_list());
    TakeOffers(AnnouncementList, dataFrom.announcement_list());

    // Comes last, so that listeners find the lists above already updated.
    if (isOfServer && !dataFrom.item_data_list().empty())
        GameEvent::Trigger(GameEventType::PlayerParamsChanged);
}

void ItemComponent::OnSaveData(SaveDataType dataType, SaveLoadData& data) {
    // An empty list isn't written, so that loading doesn't take it for numbers already seen.
    if (dataType == SaveDataType::Common && !PreviousItemNumList.empty())
        data.PreviousItemNumList = PreviousItemNumList;
}

void ItemComponent::OnLoadData(SaveDataType dataType, const SaveLoadData& data) {
    if (dataType == SaveDataType::Common && data.PreviousItemNumList)
        PreviousItemNumList = *data.PreviousItemNumList;
}

}  // namespace game
