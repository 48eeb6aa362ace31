#pragma once

#include <functional>
#include <string>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopTime.h"

namespace game {

class ShopTopView;

// Sells a pack, and shows what is in it, and with which chances. Opened by Announce, the dialog has no price,
// and its button leads to the shop.
class DialogShopGiftPackConfirm : public ClosableDialog {
public:
    // For packs with items from two groups, opens DialogShopGiftPack2Confirm.
    static void Open(const ShopGiftPackInfo& pack, ShopTopView* shop, Action onBought);
    // `goThere` is called when the player wants to see the shop, `stay` when he closes the dialog. Returns
    // false when the dialog can't be opened.
    static bool Announce(const ShopGiftPackInfo& pack, Action goThere, Action stay);

    void SetShopMst(const ShopGiftPackInfo& pack, ShopTopView* shop, Action onBought, Action popOk,
                    Action popClose);
    void Init() override;
    bool Close() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

protected:
    virtual void refresh();
    virtual void refreshOnePackItemList();
    virtual std::string Chances() const;
    std::string ItemCountText() const;  // how many items the player gets out of the pack
    static std::string ChancesOf(const std::vector<ShopGiftPackItemData>& items);

    ShopGiftPackInfo ShopMst;
    engine::Field<engine::ScrollView> _ItemList{this, "_ItemList"};
    engine::Field<engine::Text> _ConfirmInfo{this, "_ConfirmInfo"};

private:
    void ShowPrice();
    void OnBuy();
    void GoToGems();

    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"}, _btnBuy{this, "_btnBuy"};
    engine::Field<engine::Object> _btnHold{this, "_btnHold"}, _goShop{this, "_goShop"},
        _InfoList{this, "_InfoList"}, _price{this, "_price"};
    engine::Field<engine::Image> _imgBanner{this, "_imgBanner"};
    engine::Field<SocialAvatarIcon> _AvatarIcon{this, "_AvatarIcon"};
    engine::Field<engine::Text> _Name{this, "_Name"}, _InfoText{this, "_InfoText"},
        _StockNum{this, "_StockNum"};
    engine::Field<ShopTime> _Time{this, "_Time"};
    engine::Ref<ShopTopView> shopTopView;
    Action buySuccessful, _okAction, _closeAction;
};

// For packs that contain items from two groups.
class DialogShopGiftPack2Confirm : public DialogShopGiftPackConfirm {
protected:
    void refresh() override;
    void refreshOnePackItemList() override;
    std::string Chances() const override;

private:
    engine::Field<ShopItemInfoView> P1LeftItem{this, "P1LeftItem"}, P1RightItem{this, "P1RightItem"};
};

}  // namespace game
