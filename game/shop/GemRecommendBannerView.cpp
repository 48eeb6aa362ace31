/*
 * Fills a banner with two faces: the time left for a player who has VIP, and the price of one
 * chosen pass for a player who hasn't. The dialog behind the button receives a pointer to this
 * banner, so that a purchase made there can bring it up to date through Refresh.
 */
#include "game/shop/GemRecommendBannerView.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/DialogShopVip.h"
#include "game/shop/ShopRow.h"
#include "game/shop/ShopUtility.h"

namespace game {

void GemRecommendBannerView::Awake() {
    ShopCells::RefreshWithOffers(*this);
    BindTap(*_btnMore, [this] {
        DialogManager::Instance()->OpenOverlayDialog<DialogShopVip>(
            DialogType::ShopVip, [this](auto& dialog) { dialog.SetBannerVip(this); });
    });
    Refresh();
}

void GemRecommendBannerView::Refresh() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const bool isVip = player->BaseAttr->IsVIP();
    // Switches the parents, so that whatever surrounds each text appears and disappears with it.
    _textStatus->GetObject().Parent()->SetActive(isVip);
    _textStatus->SetText(Localize(isVip ? "VIPSystem_text_16" : "Shop_vip_text_13"));
    _textPrice->GetObject().Parent()->SetActive(!isVip);
    if (isVip) {
        _textTime->SetText(ShopManager::GetRemainTimeString(player->BaseAttr->VipData.VipEndTime));
        return;
    }
    // Prefers a pass for 30 days to a longer one.
    const auto offers = VipPass::GetOffers();
    // Points into `offers`, so it must not outlive that local vector.
    const VipPass* shown = nullptr;
    // The first offer stands unless it lasts more than 30 days and a later one lasts exactly 30.
    // Offers of 90, 30 and 30 days give the first 30; offers of 7 and 30 keep the 7.
    for (const VipPass& offer : offers)
        if (!shown || (shown->Mst->GetDay() > 30 && offer.Mst->GetDay() == 30)) shown = &offer;
    _textPrice->GetObject().SetActive(shown != nullptr);
    if (!shown) return;
    const Msg::EventShop& shop = *shown->EventShop;
    const std::string price = shop.purchase_by() == Msg::PurchaseByCurrency
                                  ? ShopUtility::GetPriceString(shop.pc_id())
                                  : Localize("Gem_shop_text_01", shop.gem_price());
    _textPrice->SetText(Localize("VIPSystem_text_14", engine::Format("<color=#33F5C1>{0}</color>", price)));
}

}  // namespace game
