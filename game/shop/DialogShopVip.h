#pragma once

#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/RecycleListView.h"
#include "game/shop/GemRecommendBannerView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopPageDialog.h"
#include "game/shop/ShopRow.h"

namespace game {

// A pass that is on offer, and what comes with it.
struct VipPass {
    EventShopRef EventShop;
    const ShopVipMst* Mst = nullptr;

    static std::vector<VipPass> GetOffers();  // all passes that are sold now
    // How long the pass lasts, such as "30 days+".
    std::string Name() const;
    std::string Benefits() const;  // a numbered line for each
    std::string Icon() const;      // its picture's path
    int32_t TotalGems() const;     // on all days together
    // Returns false, and shows a message, when the player would have more than VIP_PASS_MAX_DAY days left.
    bool CheckDayLimit() const;
};

// The first row of the list: how long the player's own pass lasts, and a button that explains passes.
class VipPassBannerTop : public engine::ListCell {
public:
    void Refresh();
    void Awake() override;

private:
    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
    engine::Field<engine::Text> _textStatus{this, "_textStatus"};
    engine::Field<engine::Object> activeGo{this, "activeGo"};
};

// A pass that the player can buy.
class VipPassBanner : public engine::ListCell {
public:
    void Set(const VipPass& offer);
    void Awake() override;

private:
    void onBtnBuyClicked();

    engine::Field<engine::Text> _textName{this, "_textName"}, _Price{this, "_Price"},
        _GemPrice{this, "_GemPrice"}, _textTotalGem{this, "_textTotalGem"}, _infoList{this, "_infoList"};
    engine::Field<engine::Image> _imgIcon{this, "_imgIcon"};
    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"}, _btnBuy{this, "_btnBuy"};
    VipPass ShopVipMst;
};

// The list of passes that are offered to the player.
class ShopVipView : public RecycleListView {
public:
    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    void ReadOffers();

    engine::Ref<VipPassBannerTop> _topCellView;
    engine::Ref<VipPassBanner> _vipPassCellView;
    std::vector<VipPass> shopVipInfoList;
};

class DialogShopVip : public ShopPageDialog {
public:
    void SetBannerVip(GemRecommendBannerView* banner) { BannerVip = banner; }
    void OnBought();  // refreshes the VIP banner behind the dialog

private:
    engine::Ref<GemRecommendBannerView> BannerVip;
};

// Offers a single pass, on any screen.
class DialogVipPopup : public DialogBehaviour {
public:
    void SetShopMst(const VipPass& offer);
    void Init() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void OnBuy();

    engine::Field<engine::Text> _textName{this, "_textName"}, _infoList{this, "_infoList"};
    engine::Field<engine::Image> _imgIcon{this, "_imgIcon"};
    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"};
    VipPass ShopVipMst;
};

// The long description of a pass.
class DialogShopVipDescription : public ClosableDialog {
public:
    DialogShopVipDescription() : ClosableDialog("_btnClose", UiSound::None, BindTap) {}
    static void Open(std::string_view textId);
    void SetInfo(const std::string& text) { _textDesc->SetText(text); }

private:
    engine::Field<engine::Text> _textDesc{this, "_textDesc"};
};

}  // namespace game
