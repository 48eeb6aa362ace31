/*
 * Sells a fund and pays out its rewards. The banner hands its data and itself to the dialog, which
 * starts the purchase and refreshes the banner on closing. In the list, each row claims its own
 * tier from the server and then has the list sorted again. What was bought and claimed is read
 * from the player's ItemAttr, so a player must be loaded before these views are refreshed. The
 * home screen icon works apart from them: its timer announces the end of the offer with
 * EventShopChanged, on which an open dialog refreshes itself.
 */
#include "game/shop/GrowthFund.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/system/System.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/RewardDialogs.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopRow.h"
#include "game/shop/ShopUtility.h"
#include "sdk/account/VobSDKLogin.h"

using engine::Format;

namespace game {
namespace {

// Dereferences the player without a check, so code that can run while no player is loaded has to
// test for one first, as DialogGrowthFund::OnGameEvent does.
const ItemComponent& Owned() { return *PlayerManager::Player()->ItemAttr; }
void Explain(const std::string& text) { OverlayDialogConfirm::Open(MessageStyle::Ok, text); }

int32_t ClaimDays() { return GameRules().GrowthFuncTime; }

// True only if Record is set, so callers may dereference Record after a positive answer, as
// ShowTimeLeft does.
bool CanBeBought(const GrowthFundData& fund) {
    return !Owned().IsFundItemPurchased() && fund.Record &&
           ConditionShopRecordShadowExtension::IsOpen(*fund.Record);
}

void ShowTimeLeft(engine::Text& text, const GrowthFundData& fund) {
    const bool isTimed = CanBeBought(fund);
    text.GetObject().Parent()->SetActive(isTimed);
    if (isTimed) text.SetText(ShopManager::GetRemainTimeString(fund.Record->ExpiredTime));
}

}  // namespace

// --- The banner ------------------------------------------------------------------------------------------

bool BannerGrowthFund::IsWorthShowing() {
    // For an owner the banner stays until all rewards are taken or the claim period is over. The
    // last second of that period still counts.
    if (Owned().IsFundItemPurchased())
        return !ShopManager::IsGrowthFundGetAllReward() &&
               DateTimeUtil::GetNowTimestamp() <= ShopManager::GetGrowthFundEnd();
    return CanBeBought(ShopManager::GetGrowthFund());
}

void BannerGrowthFund::Awake() {
    ShopCells::RefreshWithOffers(*this);
    for (engine::Button* button : {_btnBanner.Get(), _btnMore.Get()})
        BindTap(*button, [this] { OpenFund(); });
    BindTap(*_btnInfo, [] { Explain(Localize("fund_text_4", ClaimDays())); });
}

void BannerGrowthFund::SetCondtionRecord(const GrowthFundData& data) {
    shopMst = data;
    Refresh();
}

void BannerGrowthFund::Refresh() {
    ShowTimeLeft(*_textTime, shopMst);
    ShowBadge(*_Notify, ShopUtility::GetGrowthFundBadgeNum());
}

void BannerGrowthFund::OpenFund() {
    DialogManager::Instance()->OpenOverlayDialog<DialogGrowthFund>(
        DialogType::GrowthFund, [this](auto& dialog) {
            // The dialog gets a copy of the data, and the banner's own pointer so that Close can
            // refresh the time and the badge here.
            dialog.SetData(shopMst, GetObject().template GetAbove<ShopTopView>(), this);
        });
}

// --- A reward --------------------------------------------------------------------------------------------

void GrowthFundBannerReward::Awake() {
    BindTap(*ReceiveBtn, [this] { OnReceive(); });
}

// Sets each mark both on and off, because a reused cell may still show the state of another tier.
// Only the tier's address is kept, so the tier has to outlive its use in this cell.
void GrowthFundBannerReward::SetShopGrowthFundMst(const ShopGrowthFundMst& tier) {
    shopMst = &tier;
    Item->Set(PackObj{tier.Item.ObjectType, tier.Item.ObjectID, tier.Item.ObjectNum}, ShopItemInfoView::NONE);
    ConditionText->SetText(tier.GetConditionString());
    const bool isForArea = tier.Type == ShopGrowthFundMst::GrowthFundType::AREA;
    const bool isAchieved = ShopUtility::IsGrowthFundAchieve(tier),
               isTaken = Owned().IsFundRewardTaken(tier.Id);
    // The colour covers just the first number. An AREA tier with Value 5 reads 3/5 when three
    // areas are cleared, with the 3 in red as long as the tier isn't achieved.
    AchieveText->SetText(Format("<color={0}>{1}</color>/{2}", isAchieved ? "#00FF00" : "#FF0000",
                                isForArea ? ShopUtility::GetClearArea() : 1, isForArea ? tier.Value : 1));
    ReceiveBtnMask->SetActive(!isAchieved);
    Mask->SetActive(isTaken);
    ReceivedGo->SetActive(isTaken);
    ReceiveBtn->GetObject().SetActive(!isTaken);
}

// Tests the purchase first, then the goal, so that the player reads the first obstacle in his way.
// A tap on a reward that was already taken does nothing.
void GrowthFundBannerReward::OnReceive() {
    if (!Owned().IsFundItemPurchased())
        Explain(Localize("fund_text_2"));
    else if (!ShopUtility::IsGrowthFundAchieve(*shopMst))
        Explain(Localize("fund_text_3"));
    else if (!Owned().IsFundRewardTaken(shopMst->Id))
        StartRoutine(Receive());
}

engine::Routine GrowthFundBannerReward::Receive() {
    Msg::GetFundItemRewardReq message;
    message.set_reward_id(shopMst->Id);
    const auto request = WebApiRequest<Msg::GetFundItemRewardAns>::Request(message);
    // Waits for the server before anything is shown. After an error the routine ends here, so no
    // reward dialog opens and the list isn't refreshed.
    co_await *request;
    if (request->IsError) co_return;
    const ShopItemData& item = shopMst->Item;
    const Msg::PackObjData reward = PackObj{item.ObjectType, item.ObjectID, item.ObjectNum};
    DialogManager::Instance()->OpenOverlayDialog<DialogRecieveRewards>(
        DialogType::RecieveRewards, [&](auto& dialog) { dialog.Setup("fund_dialog_text_1", reward); },
        Guard([this] {
            if (onReceiveRewardCallback) onReceiveRewardCallback();
        }));
}

// --- The list of rewards ---------------------------------------------------------------------------------

void GrowthFundListView::OnStart() {
    _rewardCellView = GameObjectUtil::CreateTemplate<GrowthFundBannerReward>(
        "Shop/GrowthFund/GrowthFundReward", &GetObject());
    // A row's index is a position in growthFundInfoList, so the order of that vector is the order
    // on the screen.
    SetRows(*_rewardCellView, [this](GrowthFundBannerReward& cell, int index) {
        cell.onReceiveRewardCallback = Guard([this] { Refresh(); });
        cell.SetShopGrowthFundMst(*growthFundInfoList[static_cast<size_t>(index)]);
    });
    // Stores addresses of the manager's own elements, hence the reference in the loop: a copy
    // would leave each pointer dangling after its pass.
    for (const ShopGrowthFundMst& tier : ShopMstDataManager::Instance()->ShopGrowthFundMstList)
        growthFundInfoList.push_back(&tier);
    SortList();
}

void GrowthFundListView::SortList() {
    // Compares pairs of taken and Id, and false sorts before true. If tier 1 is taken and tiers 2
    // and 3 aren't, the order becomes 2, 3, 1.
    std::ranges::sort(growthFundInfoList, {}, [](const ShopGrowthFundMst* tier) {
        return std::pair(Owned().IsFundRewardTaken(tier->Id), tier->Id);
    });
}

void GrowthFundListView::OnRefresh() {
    // Must come before ReloadData, or the cells would be filled in the old order.
    SortList();
    _scroller->ReloadData();
}

int GrowthFundListView::GetNumberOfCells(engine::RecyclingList&) {
    return static_cast<int>(growthFundInfoList.size());
}

// --- The dialog ------------------------------------------------------------------------------------------

void DialogGrowthFund::Init() {
    ShopPageDialog::Init();
    BindTap(*_btnTicketService, [] { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); });
    BindTap(*_btnBuy, [this] { OnBuy(); });
}

bool DialogGrowthFund::Close() {
    // A purchase or a claimed reward may have changed what the banner shows. The reference is
    // tested because there may be no banner to refresh.
    if (banner_) banner_->Refresh();
    return DialogBehaviour::Close();
}

void DialogGrowthFund::SetData(const GrowthFundData& data, ShopTopView* shop, BannerGrowthFund* banner) {
    growthFundData = data;
    shopTopView = shop;
    banner_ = banner;
    refresh();
}

void DialogGrowthFund::OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    ShopPageDialog::OnGameEvent(type, param, object);
    // The event can arrive while no player is loaded, and refresh would then dereference null.
    if (type == GameEventType::EventShopChanged && PlayerManager::Player()) refresh();
}

void DialogGrowthFund::refresh() {
    ShowTimeLeft(*_textTime, growthFundData);
    // An open record alone isn't enough for the buy button: its price is looked up by
    // ShopMst->PcId, so ShopMst has to be set too.
    const bool isOffered = CanBeBought(growthFundData) && growthFundData.ShopMst;
    _btnBuy->GetObject().SetActive(isOffered);
    if (isOffered)
        ShopUtility::InitButtonWithPriceByMoney(_btnBuy->GetObject(), growthFundData.ShopMst->PcId);
    const bool isBought = Owned().IsFundItemPurchased();
    _textReceiveLimitTime->GetObject().SetActive(isBought);
    if (!isBought) return;
    const DateTime end = DateTimeUtil::ConvertUnixTimeToDateTime(ShopManager::GetGrowthFundEnd());
    // Month and day are padded to two digits, so month 3 appears as 03.
    _textReceiveLimitTime->SetText(
        Localize("fund_text_5", Format("{0}/{1:00}/{2:00}", end.Year(), end.Month(), end.Day())));
}

// Asks for confirmation, naming the price and the days for claiming, and starts Buy only when the
// player agrees. The test of ShopMst also covers Buy, which dereferences it unchecked.
void DialogGrowthFund::OnBuy() {
    if (!growthFundData.ShopMst) return;
    const std::string warning =
        Localize("fund_text_9", ShopUtility::GetPriceString(growthFundData.ShopMst->PcId), ClaimDays());
    DialogManager::Instance()->OpenOverlayDialog<DialogOkClose>(DialogType::OkClose, [&](auto& dialog) {
        dialog.Set("fund_text_10", warning, Guard([this] { StartRoutine(Buy()); }), {});
    });
}

engine::Routine DialogGrowthFund::Buy() {
    // Leaves the confirmation's callback before the store is called, which then happens one frame
    // later.
    co_await engine::NextFrame();
    // The callback takes no result. It just calls refresh, which reads from the player's data
    // whether the fund is now owned.
    VobSDKLogin::Instance()->BuyItem(std::to_string(growthFundData.ShopMst->PcId),
                                     Guard([this] { refresh(); }));
}

// --- The home screen -------------------------------------------------------------------------------------

void GrowFundIcon::Create(engine::Object& parent) {
    const GrowthFundData fund = ShopManager::GetGrowthFund();
    // CanBeBought also ensures that the record isn't null, which Refresh relies on.
    if (!ShopManager::IsGrowthFundOpen() || !CanBeBought(fund)) return;
    if (auto* icon = GameObjectUtil::CreatePrefab<GrowFundIcon>("Shop/GrowthFundIcon", &parent))
        icon->Refresh(fund.Record);
}

void GrowFundIcon::Awake() {
    BindTap(*btnIcon, [] { TransitionManager::Instance()->LoadShopScene(); });
}

void GrowFundIcon::Refresh(std::shared_ptr<ConditionShopRecordShadow> offer) {
    record = std::move(offer);
    // Stops the timer of an earlier call first, so that two never run together and none goes on
    // for an offer that is closed.
    update_.Stop();
    const bool isOpen = ConditionShopRecordShadowExtension::IsOpen(*record);
    _time->GetObject().SetActive(isOpen);
    if (!isOpen) return;
    update_ = Every(60, [this] { updateTime(); });
    // Fills in the time at once, so that the text doesn't depend on the timer's first tick.
    updateTime();
}

void GrowFundIcon::updateTime() {
    if (ConditionShopRecordShadowExtension::IsOpen(*record)) {
        _time->SetText(ShopManager::GetRemainTimeString(record->ExpiredTime));
        return;
    }
    // The timer stops before the event goes out, so its ticks don't announce the same expiry again
    // and again.
    update_.Stop();
    _time->GetObject().SetActive(false);
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

}  // namespace game
