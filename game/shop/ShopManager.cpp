/*
 * Decides which offers the logged-in player sees, how long they last and whether he can still buy
 * them, and answers similar questions about the growth fund and the VIP reward. GetEventShop is
 * the central filter: it walks the player's EventShopList, drops what is closed, unsellable or
 * meant for another place, and hands the rest to a callback, from which GetGiftPacks builds its
 * list. Answers are worked out anew on each call from the player's components, the master tables
 * and the clock; nothing is cached here.
 */
#include "game/shop/ShopManager.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobPayment.h"

namespace game {
namespace {

constexpr int64_t Day = DateTimeUtil::MilliSecondOneDay;

const ShopMstDataManager& Rules() { return *ShopMstDataManager::Instance(); }

bool IsForNewPlayers(const Msg::EventShop& shop) {
    return shop.limitation_type() == Msg::NewPlayerPurchaseLimitation;
}

struct Window {
    int64_t start, end;
    // Both ends belong to the window: {100, 200} has 100 and 200, but not 201.
    bool Has(int64_t moment) const { return start <= moment && moment <= end; }
};
Window NewPlayerWindow() {
    const int64_t created = CurrentPlayer().BaseAttr->LoginData.CreateTime;
    // Seven days are 604,800,000 ms, so an account created at 1,000,000 has a window that ends at
    // 605,800,000.
    return {created, created + ShopManager::DAY_NEW_PLAYER_PURCHASE * Day};
}

}  // namespace

const std::vector<ShopGiftPackItemData>& ShopGiftPackInfo::ShownGroup() const {
    // Group 2 is returned even when it is empty as well, so callers must cope with an empty list.
    // ItemMst must be set.
    return ItemMst->Group1ItemList.empty() ? ItemMst->Group2ItemList : ItemMst->Group1ItemList;
}

bool ShopGiftPackInfo::HasTwoGroups() const {
    // Drop counts matter only for PERCENTAGE packs: counts of 1 and 3 mean two groups, 0 and 3
    // just one.
    return ItemMst->PackType == ShopGiftPackItemMst::Type::PERCENTAGE && Mst->Group1DropCount >= 1 &&
           Mst->Group2DropCount >= 1;
}

// --- One offer -------------------------------------------------------------------------------------------

bool EventShopExtension::IsOpen(const Msg::EventShop& shop, int64_t now) {
    if (!shop.enabled()) return false;
    // An end time of 0 switches off the check of the dates, including that of the start time.
    if (shop.end_time() != 0 && !Window{shop.start_time(), shop.end_time()}.Has(now)) return false;
    // An offer for new players has to pass this window as well as its own dates.
    return !IsForNewPlayers(shop) || NewPlayerWindow().Has(DateTimeUtil::GetNowTimestamp());
}

int32_t EventShopExtension::GetStock(const Msg::EventShop& shop) {
    // -1 keeps "no limit" apart from 0, which means sold out. IsPurchaseLimited compares with 0
    // and relies on that.
    if (shop.limitation_num() <= 0) return -1;
    const auto record = CurrentPlayer().ItemAttr->EventShopRecordList.GetData(shop.id());
    // No record means that nothing has been bought yet. With a limit of 3, one purchase leaves 2;
    // a count of 4 gives 0, not -1, which would read as unlimited.
    return std::max(shop.limitation_num() - (record ? record->PurchaseCount : 0), 0);
}

bool EventShopExtension::IsPurchaseLimited(const Msg::EventShop& shop) {
    // This type wins over limitation_num: the stock isn't even looked at.
    if (shop.limitation_type() == Msg::NoPurchaseLimitation) return false;
    if (GetStock(shop) == 0) return true;
    if (!IsForNewPlayers(shop)) return false;
    const Window window = NewPlayerWindow();
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    return now < window.start || now >= window.end;
}

bool EventShopExtension::IsVipPackage(const Msg::EventShop& shop) {
    return ShopVipMst::IsShopVipMstID(shop.pack_id());
}

bool ConditionShopRecordShadowExtension::IsOpen(const ConditionShopRecordShadow& record) {
    // Here an ExpiredTime of 0 means closed, whereas an end_time of 0 leaves an EventShop open
    // without an end.
    return record.ExpiredTime != 0 && DateTimeUtil::GetNowTimestamp() <= record.ExpiredTime &&
           ShopManager::IsInStore(record.PcId);
}

// --- All offers ------------------------------------------------------------------------------------------

bool ShopManager::IsInStore(int32_t pcId) {
    return VobPayment::Instance()->GetGameItem(std::to_string(pcId)) != nullptr;
}

bool ShopManager::IsOnItsWay(int32_t pcId) {
    return VobPayment::Instance()->IsOnItsWay(std::to_string(pcId));
}

void ShopManager::GetEventShop(ShopPlace place, const std::function<void(const EventShopRef&)>& callback) {
    // Without a player the callback isn't called, so GetGiftPacks returns an empty list.
    if (!PlayerManager::Player()) return;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    for (const auto& [id, shop] : CurrentPlayer().ItemAttr->EventShopList) {
        if (!EventShopExtension::IsOpen(*shop, now)) continue;
        // Only offers paid for with currency depend on a product of the store; the others skip
        // this check.
        if (shop->purchase_by() == Msg::PurchaseByCurrency && !IsInStore(shop->pc_id())) continue;
        const ShopGiftPackMst* pack = Rules().GetGiftPackMst(shop->pack_id());
        // The callback runs inside this loop, before GetEventShop returns. That is why
        // GetGiftPacks can capture its local list by reference.
        if (pack && pack->Place == place && callback) callback(shop);
    }
}

std::vector<ShopGiftPackInfo> ShopManager::GetGiftPacks(ShopPlace place) {
    std::vector<ShopGiftPackInfo> packs;
    GetEventShop(place, [&](const EventShopRef& shop) {
        const ShopGiftPackInfo pack{shop, Rules().GetGiftPackMst(shop->pack_id()),
                                    Rules().GetGiftPackItemMst(shop->pack_id())};
        // GetEventShop has already made sure that the pack's row exists. With this check, all
        // three pointers of a listed pack are set, and ShownGroup and HasTwoGroups can use them
        // untested.
        if (pack.ItemMst) packs.push_back(pack);
    });
    return packs;
}

bool ShopManager::HaveEventShopRemainTime(const Msg::EventShop& shop) {
    // Offers for new players have an end even when end_time is 0, because the account's window
    // closes.
    if (!IsForNewPlayers(shop) && shop.end_time() == 0) return false;
    return EventShopExtension::IsOpen(shop, DateTimeUtil::GetNowTimestamp());
}

int64_t ShopManager::GetEnd(const Msg::EventShop& shop) {
    if (!IsForNewPlayers(shop)) return shop.end_time();
    const int64_t end = NewPlayerWindow().end;
    // The earlier end counts: if the window closes on day 7 and the offer on day 5, the result is
    // day 5. An end_time of 0 must not enter the minimum, or it would win.
    return shop.end_time() != 0 ? std::min(end, shop.end_time()) : end;
}

std::string ShopManager::GetRemainTimeString(const Msg::EventShop& shop) {
    return HaveEventShopRemainTime(shop) ? GetRemainTimeString(GetEnd(shop)) : std::string();
}

std::string ShopManager::GetRemainTimeString(int64_t end) {
    // In days. A date without its year would look like one of the past if it were a year ahead.
    constexpr double DatesFrom = 4, DatesUntil = 300;
    const TimeSpan left{end - DateTimeUtil::GetNowTimestamp()};
    // With 10 days left the text is a date; with 3.5 or 350 days left it falls through to days,
    // hours and minutes, and below one day to hours and minutes.
    if (left.TotalDays() >= DatesFrom && left.TotalDays() < DatesUntil) {
        const DateTime date = DateTimeUtil::ConvertUnixTimeToDateTime(end);
        return Localize("Shop_text_07", date.Month(), date.Day());
    }
    if (left.TotalDays() >= 1) return Localize("Shop_text_08", left.Days(), left.Hours(), left.Minutes());
    return Localize("Shop_text_09", left.Hours(), left.Minutes());
}

// --- The growth fund -------------------------------------------------------------------------------------

bool ShopManager::IsGrowthFundPcId(int32_t pcId) {
    const ShopConditionMst* row = Rules().GetShopConditionMst(pcId);
    return row && IsGrowthFundPackID(row->PackId);
}

std::vector<std::shared_ptr<ConditionShopRecordShadow>> ShopManager::GetGrowthFundConditionShop() {
    std::vector<std::shared_ptr<ConditionShopRecordShadow>> records =
        CurrentPlayer().ItemAttr->ConditionShopRecordList.AllData();
    // Filters a local vector, so the player's own list keeps its entries; the records themselves
    // are shared with it.
    std::erase_if(records, [](const auto& record) { return !IsGrowthFundPcId(record->PcId); });
    return records;
}

GrowthFundData ShopManager::GetGrowthFund() {
    const auto records = GetGrowthFundConditionShop();
    if (records.empty()) return {};
    // The row can't be null here, since IsGrowthFundPcId only lets records through whose row was
    // found.
    return {records.front(), Rules().GetShopConditionMst(records.front()->PcId)};
}

bool ShopManager::IsGrowthFundOpen() {
    return CurrentPlayer().QuestAttr->CurrentQuestArea() > GameRules().GrowthFundUnlock;
}

bool ShopManager::IsGrowthFundGetAllReward() {
    const ItemComponent& items = *CurrentPlayer().ItemAttr;
    // Without the purchase the answer is false, whatever has been taken. After it, a single tier
    // that is still open is enough for false.
    return items.IsFundItemPurchased() &&
           std::ranges::all_of(Rules().ShopGrowthFundMstList,
                               [&](const auto& tier) { return items.IsFundRewardTaken(tier.Id); });
}

int64_t ShopManager::GetGrowthFundEnd() {
    // Day is an int64_t, which makes the product 64 bits wide: 30 days are 2,592,000,000 ms, more
    // than an int32_t can hold.
    return CurrentPlayer().ItemAttr->FundItemPurchaseData.FundItemPurchaseTime +
           GameRules().GrowthFuncTime * Day;
}

bool ShopManager::CanTakeVipReward() {
    if (!PlayerManager::Player()) return false;
    const BaseAttrComponent& base = *CurrentPlayer().BaseAttr;
    // A next time at or after the end of the VIP period means that no reward is left to take, even
    // while IsVIP() still holds.
    return base.IsVIP() && base.VipData.VipNextTakableTime < base.VipData.VipEndTime &&
           DateTimeUtil::GetNowTimestamp() >= base.VipData.VipNextTakableTime;
}

}  // namespace game
