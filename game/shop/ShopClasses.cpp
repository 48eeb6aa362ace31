/*
 * Connects the shop with the engine and with the home screen, in two separate steps. The first
 * registers the shop's components under string names, some with a base class or with a method that
 * is found by name. The second hands functions to HomeOverlay, through which the home screen gets
 * its offers, the fund's icon and a dialog for a single offer. The offer functions look up packs
 * when they are called, and the one that opens a dialog reports the outcome through a callback.
 */
#include "game/shop/ShopClasses.h"

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "game/shop/DialogShopAtHome.h"
#include "game/shop/DialogShopAvator.h"
#include "game/shop/DialogShopGiftPackConfirm.h"
#include "game/shop/DialogShopVip.h"
#include "game/shop/GemPossessionBtn.h"
#include "game/shop/GrowthFund.h"
#include "game/shop/OfferedAvatar.h"
#include "game/shop/PackContents.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopBuyDialogs.h"
#include "game/shop/ShopGemView.h"
#include "game/shop/ShopPriceText.h"
#include "game/shop/ShopRecommendView.h"
#include "game/shop/ShopResourceView.h"
#include "game/shop/VipReward.h"

using engine::Classes;
using engine::ListCell;

namespace game {
namespace {

// Builds the list anew at each call, so it follows the packs as they are at that moment. Without a
// player the list is empty.
std::vector<HomeOverlay::Offer> HomeOffers() {
    std::vector<HomeOverlay::Offer> offers;
    if (!PlayerManager::Player()) return offers;
    // The offers leave this function together with their MakeIcon, so each one holds its own copy
    // of the pack. A reference to the loop's variable would not last that long.
    for (const ShopGiftPackInfo& pack : ShopManager::GetGiftPacks(ShopPlace::HOME_SCREEN))
        offers.push_back({.OrderNum = pack.EventShop->order_num(),
                          .IsPurchaseLimited = EventShopExtension::IsPurchaseLimited(*pack.EventShop),
                          .MakeIcon = [pack](engine::Object& parent) { ShopIcon::Create(pack, parent); }});
    return offers;
}

// Shows an offer to the player who has just come home, for EventPopupManager.
void Announce(const Msg::EventShop& shop, HomeOverlay::OnOffered onEnd) {
    // The caller learns the outcome only through onEnd: false lets other offers follow, true ends
    // them. Each way out must lead to that call, now or from a dialog's button.
    const ShopMstDataManager& rules = *ShopMstDataManager::Instance();
    // The pack is handed on to callbacks and dialogs, while shop is just a reference from the
    // caller. The message is therefore copied into shared ownership.
    const ShopGiftPackInfo pack{std::make_shared<const Msg::EventShop>(shop),
                                rules.GetGiftPackMst(shop.pack_id()),
                                rules.GetGiftPackItemMst(shop.pack_id())};
    // Packs that aren't paid with currency pass at once. The others must be in the store and have
    // no purchase on its way, so that the player isn't asked to pay for the same pack again.
    const bool isSold = shop.purchase_by() != Msg::PurchaseByCurrency ||
                        (ShopManager::IsInStore(shop.pc_id()) && !ShopManager::IsOnItsWay(shop.pc_id()));
    // A pack needs both of its table rows to be shown, and must be neither used up nor outside its
    // time. Otherwise the caller gets its answer at once, without a dialog.
    if (!pack.Mst || !pack.ItemMst || !isSold || EventShopExtension::IsPurchaseLimited(shop) ||
        !EventShopExtension::IsOpen(shop, DateTimeUtil::GetNowTimestamp()))
        return onEnd(false);
    const auto stay = [onEnd] { onEnd(false); };
    // The player has chosen to buy it, so no other offers follow.
    const auto buy = [onEnd] { onEnd(true); };
    bool isShown = false;
    // Packs with the new player limit have a dialog of their own. Its first callback loads the
    // shop scene and then reports true, whereas the other dialog gets callbacks that only report.
    if (shop.limitation_type() == Msg::NewPlayerPurchaseLimitation)
        isShown = DialogShopGiftPackConfirm::Announce(
            pack,
            [onEnd] {
                TransitionManager::Instance()->LoadShopScene();
                onEnd(true);
            },
            stay);
    else
        isShown = DialogManager::Instance()->OpenDialog<DialogShopAtHome>(
            DialogType::ShopBuyItemFormHome, [&](auto& dialog) { dialog.SetShopMst(pack, buy, stay); });
    // A dialog that didn't open can't call back, so the outcome is reported here. Without this the
    // caller would get no answer.
    if (!isShown) onEnd(false);
}

}  // namespace

// The string is the name that counts for the registry, and it stays the same when the C++ type is
// renamed. A second template argument names the base class. A new component of the shop needs its
// line here to be known by name.
void AddShopClasses() {
    Classes::Add<SceneShop>("SceneShop");
    // The method is registered by a string as well, so renaming it in C++ doesn't change the name
    // under which it is found.
    Classes::Add<ShopTopView>("ShopTopView").Method("OnGemBtnClicked", &ShopTopView::OnGemBtnClicked);
    Classes::Add<ShopDecoView>("ShopDecoView");
    Classes::Add<GemPossessionBtn>("GemPossessionBtn");
    Classes::Add<ShopTime, ListCell>("ShopTime");
    Classes::Add<ShopPriceText>("ShopPriceText");

    Classes::Add<ShopRecommendView, RecycleListView>("ShopRecommendView");
    Classes::Add<RecommendBannerView, ListCell>("RecommendBannerView");
    Classes::Add<BannerAvatar, ListCell>("BannerAvatar");
    Classes::Add<ShopGemView, RecycleListView>("ShopGemView");
    Classes::Add<GemIconView>("GemIconView");
    // This type is an alias for an instance of the ShopRow template, so it has no class name of
    // its own. The string gives it one.
    Classes::Add<GemIconListView, ListCell>("GemIconListView");
    Classes::Add<GemRecommendBannerView, ListCell>("GemRecommendBannerView");
    Classes::Add<ShopResourceView, RecycleListView>("ShopResourceView");
    Classes::Add<ResourceIconView>("ResourceIconView");
    Classes::Add<ResourceIconListView, ListCell>("ResourceIconListView");
    Classes::Add<ShopItemView, RecycleListView>("ShopItemView");
    // The registered names of this card and its row begin with Shop, unlike their C++ types. A
    // search for the type's name alone misses the places that use the string.
    Classes::Add<ItemIconView>("ShopItemIconView");
    Classes::Add<ItemIconListView, ListCell>("ShopItemIconListView");
    Classes::Add<DialogShopBuyResource>("DialogShopBuyResource");
    Classes::Add<DialogShopBuyItem>("DialogShopBuyItem");
    Classes::Add<DialogShopBuyMultiResource>("DialogShopBuyMultiResource");
    Classes::Add<DialogShopBuyRecommend>("DialogShopBuyRecommend");

    Classes::Add<DialogShopGiftPackConfirm>("DialogShopGiftPackConfirm");
    Classes::Add<DialogShopGiftPack2Confirm>("DialogShopGiftPack2Confirm");
    Classes::Add<DialogShopAtHome>("DialogShopAtHome");
    Classes::Add<ItemInfoAtHome>("ItemInfoAtHome");
    Classes::Add<ShopIcon>("ShopIcon");
    Classes::Add<PackArrows>("PackArrows");

    // The handler is registered once, on the base. The dialogs for VIP, the growth fund and
    // avatars below name ShopPageDialog as their base and don't repeat it.
    Classes::Add<ShopPageDialog>("ShopPageDialog")
        .Method("OnGemAddBtnClicked", &ShopPageDialog::OnGemAddBtnClicked);
    Classes::Add<DialogShopVip, ShopPageDialog>("DialogShopVip");
    Classes::Add<DialogVipPopup>("DialogVipPopup");
    Classes::Add<DialogShopVipDescription>("DialogShopVipDescription");
    Classes::Add<ShopVipView, RecycleListView>("ShopVipView");
    Classes::Add<VipPassBannerTop, ListCell>("VipPassBannerTop");
    Classes::Add<VipPassBanner, ListCell>("VipPassBanner");
    Classes::Add<DialogVipBonusReceive>("DialogVipBonusReceive");
    Classes::Add<VipObjectInfo>("VipObjectInfo");
    Classes::Add<MiniTitanInfo>("MiniTitanInfo");

    Classes::Add<BannerGrowthFund, ListCell>("BannerGrowthFund");
    Classes::Add<DialogGrowthFund, ShopPageDialog>("DialogGrowthFund");
    Classes::Add<GrowthFundListView, RecycleListView>("GrowthFundListView");
    Classes::Add<GrowthFundBannerReward, ListCell>("GrowthFundBannerReward");
    Classes::Add<GrowFundIcon>("GrowFundIcon");

    Classes::Add<DialogShopAvator, ShopPageDialog>("DialogShopAvator");
    Classes::Add<ShopAvatarView, RecycleListView>("ShopAvatarView");
    Classes::Add<OfferedAvatar, ShopAvatarIconBase>("OfferedAvatar");
    Classes::Add<ShopAvatar>("ShopAvatar");
    Classes::Add<ShopAvatarListView, ListCell>("ShopAvatarListView");
    Classes::Add<ShopEventAvatarIconView, ListCell>("ShopEventAvatarIconView");
    Classes::Add<DialogBuyAvatar>("DialogBuyAvatar");
}

// Assigns the functions themselves, not their results, so offers are gathered when the home screen
// asks for them and not at this point. What these hooks held before is replaced.
void InstallShop() {
    HomeOverlay& home = HomeOverlay::Get();
    home.Offers = HomeOffers;
    home.MakeFundIcon = GrowFundIcon::Create;
    home.OfferPack = Announce;
}

}  // namespace game
