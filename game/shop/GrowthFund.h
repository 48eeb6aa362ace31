/*
 * Ties the views of the fund together around one GrowthFundData. The banner keeps a copy and
 * passes it to the dialog, along with a pointer to itself. Rows of the list point at single tiers
 * instead, and report a claimed reward through a callback so that the list can reorder itself. The
 * icon needs no more than the offer's record, which it shares.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/RecycleListView.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopPageDialog.h"

// The growth fund: bought once for money, it pays a reward for each area that the player clears.
namespace game {

class ShopTopView;

// The fund's entry in the shop. Its badge and time change only through Refresh, which
// SetCondtionRecord calls and the dialog calls again when it closes.
class BannerGrowthFund : public engine::ListCell {
public:
    // Whether the fund is on offer, or has rewards left to pay.
    static bool IsWorthShowing();

    void SetCondtionRecord(const GrowthFundData& data);
    void Refresh();
    void Awake() override;

private:
    void OpenFund();

    engine::Field<engine::Button> _btnBanner{this, "_btnBanner"}, _btnMore{this, "_btnMore"},
        _btnInfo{this, "_btnInfo"};
    engine::Field<engine::Text> _textTime{this, "_textTime"};
    engine::Field<engine::Object> _Notify{this, "_Notify"};
    GrowthFundData shopMst;
};

// A reward and its goal.
class GrowthFundBannerReward : public engine::ListCell {
public:
    // Called once a reward has been received, and may be empty. The list sets it again whenever it
    // fills the cell.
    std::function<void()> onReceiveRewardCallback;

    void SetShopGrowthFundMst(const ShopGrowthFundMst& tier);
    void Awake() override;

private:
    void OnReceive();
    engine::Routine Receive();

    engine::Field<ShopItemInfoView> Item{this, "Item"};
    engine::Field<engine::Text> ConditionText{this, "ConditionText"}, AchieveText{this, "AchieveText"};
    engine::Field<engine::Button> ReceiveBtn{this, "ReceiveBtn"};
    engine::Field<engine::Object> ReceiveBtnMask{this, "ReceiveBtnMask"}, Mask{this, "Mask"},
        ReceivedGo{this, "ReceivedGo"};
    // Not owned. It is null until SetShopGrowthFundMst has run, so that call must come before a
    // tap can claim anything.
    const ShopGrowthFundMst* shopMst = nullptr;
};

class GrowthFundListView : public engine::Rows<GrowthFundBannerReward, RecycleListView> {
public:
    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;

private:
    void SortList();  // rewards that were taken come last

    engine::Ref<GrowthFundBannerReward> _rewardCellView;
    // Pointers to tiers that the shop's master data owns. SortList reorders only this vector,
    // never the master data.
    std::vector<const ShopGrowthFundMst*> growthFundInfoList;
};

// Sells the fund and shows until when rewards can be claimed. SetData supplies all that it
// displays, and each later refresh works from that same copy and the player's current data.
class DialogGrowthFund : public ShopPageDialog {
public:
    void SetData(const GrowthFundData& data, ShopTopView* shop, BannerGrowthFund* banner);
    void Init() override;
    bool Close() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void refresh();
    void OnBuy();
    engine::Routine Buy();

    engine::Field<engine::Button> _btnTicketService{this, "_btnTicketService"}, _btnBuy{this, "_btnBuy"};
    engine::Field<engine::Text> _textReceiveLimitTime{this, "_textReceiveLimitTime"},
        _textTime{this, "_textTime"};
    GrowthFundData growthFundData;
    // May be empty, so Close tests it before use.
    engine::Ref<BannerGrowthFund> banner_;
};

// The fund's icon on the home screen, while it can be bought.
class GrowFundIcon : public engine::Component {
public:
    static void Create(engine::Object& parent);
    // `offer` must not be null, as it is dereferenced at once. Calling this again replaces the
    // record and restarts the timer.
    void Refresh(std::shared_ptr<ConditionShopRecordShadow> offer);
    void Awake() override;

private:
    void updateTime();

    engine::Field<engine::Button> btnIcon{this, "btnIcon"};
    engine::Field<engine::Text> _time{this, "_time"};
    // Shared ownership keeps the record alive for as long as the timer may read it.
    std::shared_ptr<ConditionShopRecordShadow> record;
    engine::Timer update_;
};

}  // namespace game
