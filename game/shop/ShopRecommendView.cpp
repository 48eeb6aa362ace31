/*
 * Fills the recommendation page with recycled cells: the avatar banner, the growth fund if it is
 * worth showing, then the gift packs. OnStart makes the templates and collects and sorts the
 * packs; the list then asks for the number, sizes and contents of cells by index. A pack cell gets
 * its data through SetShopMst, which redraws it at once, and a tap opens the dialog that sells the
 * pack. After a purchase, the cell or the surrounding avatar view is refreshed.
 */
#include "game/shop/ShopRecommendView.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/DialogShopAvator.h"
#include "game/shop/DialogShopGiftPackConfirm.h"
#include "game/shop/PackContents.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopRow.h"
#include "game/shop/ShopUtility.h"

namespace game {
namespace {

constexpr float Alone = 376, BesideOthers = 194;  // how wide the list of a pack's contents is

}  // namespace

// --- A pack ----------------------------------------------------------------------------------------------

void RecommendBannerView::Awake() {
    ShopCells::RefreshWithOffers(*this);
    for (engine::Button* button : {_btnBuy.Get(), _btnBanner.Get()})
        BindTap(*button, [this] { onBuyItemClicked(); });
    BindTap(*btnPreview, [this] {
        // ShopMst is read at the time of the tap, so a reused cell previews the pack it shows now
        // and not its first one.
        ShopUtility::OpenAvatarPreviewWindow(ShopUtility::GetAvatar(*ShopMst.ItemMst),
                                             btnPreview->GetObject(),
                                             GetObject().GetAbove<engine::ScrollView>()->GetObject());
    });
}

void RecommendBannerView::SetShopMst(const ShopGiftPackInfo& pack) {
    ShopMst = pack;
    Refresh();
}

void RecommendBannerView::Refresh() {
    const Msg::EventShop& shop = *ShopMst.EventShop;
    _name->SetText(Localize(ShopMst.Mst->PackName));
    const bool isEnding = ShopManager::HaveEventShopRemainTime(shop);
    _Time->GetObject().SetActive(isEnding);
    if (isEnding) _Time->SetEndTime(ShopManager::GetEnd(shop));

    // Black stands for "no colour", whatever its alpha, and hides the images. Otherwise the tint
    // replaces red, green and blue, while each image keeps its own transparency.
    const engine::Color color = ShopMst.Mst->GetWindowColor();
    for (const auto& image : _coloured) {
        image->GetObject().SetActive(color.WithAlpha(1) != engine::Color::Black());
        image->SetColor(color.WithAlpha(image->GetColor().a));
    }
    PackContents::ShowPicture(ShopMst, *_imgBanner, *_avatarIcon);
    // Must come after ShowPicture, as it reads whether the avatar icon is active: there is a
    // preview only for packs that show an avatar.
    btnPreview->GetObject().SetActive(_avatarIcon->GetObject().IsActiveSelf());

    // Owning everything in the pack replaces the buy button with the "hold" mark. The mask is
    // independent of that and covers an offer that can't be bought any more.
    const bool isOwned = ShopUtility::IsHoldAllGiftPackItem(ShopMst);
    _btnHold->SetActive(isOwned);
    _btnBuy->GetObject().SetActive(!isOwned);
    ShopUtility::InitButtonWithPriceUI(_btnBuy->GetObject(), shop);
    _Mask->SetActive(EventShopExtension::IsPurchaseLimited(shop));
    ShowStock();
    ShowContents();
}

void RecommendBannerView::ShowStock() {
    const int32_t stock = EventShopExtension::GetStock(*ShopMst.EventShop);
    // Three cases: a stock of 3 shows the number, 0 hides it and shows "sold out", and -1, an
    // offer without a limit, hides both.
    _stockNum->GetObject().Parent()->SetActive(stock > 0);
    _stockNum->SetText(std::to_string(stock));
    _SoldOut->SetActive(stock == 0);
}

// Shows the things that a pack contains for certain, those that are drawn from a list, or both side by side.
void RecommendBannerView::ShowContents() {
    const bool isDrawn = ShopMst.ItemMst->PackType == ShopGiftPackItemMst::Type::PERCENTAGE;
    const bool hasTwoGroups = ShopMst.HasTwoGroups();
    const auto& group1 = ShopMst.ItemMst->Group1ItemList;
    _LeftItems->SetActive(hasTwoGroups);
    size_t index = 0;
    // The left side has room for the first two items of group 1. Both views are set on each call,
    // because a reused cell may still show items of its previous pack.
    for (ShopItemInfoView* view : {_LeftObject1.Get(), _LeftObject2.Get()}) {
        view->GetObject().SetActive(hasTwoGroups && index < group1.size());
        if (hasTwoGroups && index < group1.size()) {
            const ShopItemData& item = group1[index].ItemData;
            view->Set(PackObj{item.ObjectType, item.ObjectID, item.ObjectNum}, ShopItemInfoView::NONE);
        }
        ++index;
    }
    // The number belongs to the list on the right. Drop counts of 1 and 3 mean two groups, with
    // group 1 on the left, so it is 3; for a drawn pack, 2 and 0 give 2, and 0 and 3 give 3.
    const int32_t drawn = hasTwoGroups || ShopMst.Mst->Group1DropCount < 1 ? ShopMst.Mst->Group2DropCount
                                                                           : ShopMst.Mst->Group1DropCount;
    _getText->GetObject().SetActive(isDrawn);
    _getText->SetText(Localize("Shop_text_17", drawn));
    // The width has to leave room for the left side when both groups are shown.
    _ItemList->GetObject().place.SetWidth(hasTwoGroups ? BesideOthers : Alone);
    PackContents::Fill(*_ItemList, hasTwoGroups ? ShopMst.ItemMst->Group2ItemList : ShopMst.ShownGroup(),
                       0.8f, ShopItemInfoView::NONE);
}

void RecommendBannerView::onBuyItemClicked() {
    auto* shop = GetObject().GetAbove<ShopTopView>();
    // Packs of the avatar shop sit in a dialog of their own, which carries a reference to the shop
    // that opened it. Elsewhere the shop is found among the cell's parents.
    if (ShopMst.Mst->Place == ShopPlace::AVATAR_SHOP)
        if (const auto* avatars = GetObject().GetAbove<DialogShopAvator>()) shop = avatars->shopTopView.Get();
    DialogShopGiftPackConfirm::Open(ShopMst, shop, Guard([this] { onBuySuccessfully(); }));
}

void RecommendBannerView::onBuySuccessfully() {
    if (ShopMst.Mst->Place != ShopPlace::AVATAR_SHOP)
        Refresh();
    else if (auto* avatars = GetObject().GetAbove<ShopAvatarView>())
        avatars->Refresh();
}

// --- BannerAvatar ----------------------------------------------------------------------------------------

void BannerAvatar::Start() {
    BindTap(*_btnGet, [this] {
        DialogManager::Instance()->OpenOverlayDialog<DialogShopAvator>(
            DialogType::ShopAvator,
            [this](auto& dialog) { dialog.shopTopView = GetObject().template GetAbove<ShopTopView>(); });
    });
    const BaseAttrComponent& own = *PlayerManager::Player()->BaseAttr;
    AvatarIconData data;
    data.SetData(own.Avatar(), own.Background(), own.Pin(), AvatarIconData::AvatarType::Player);
    avatarIcon->SetData(data);
}

// --- The page --------------------------------------------------------------------------------------------

void ShopRecommendView::OnStart() {
    // The templates must exist before the list asks for sizes, since GetCellViewSize measures
    // them.
    _avatarCellView = GameObjectUtil::CreateTemplate<BannerAvatar>("Shop/BannerAvatar", &GetObject());
    _growthFundCellView =
        GameObjectUtil::CreateTemplate<BannerGrowthFund>("Shop/GrowthFund/BannerGrowthFund", &GetObject());
    packTemplate_ =
        GameObjectUtil::CreateTemplate<RecommendBannerView>("Shop/BannerRecommendItem", &GetObject());
    _shopMstList = ShopManager::GetGiftPacks(ShopPlace::SHOP);
    // Packs that can be bought come first, as false sorts before true; the negated order_num then
    // puts higher numbers first. A sold-out pack with 9 thus comes after an available one with 1.
    // Equal packs keep the order in which GetGiftPacks returned them.
    std::ranges::stable_sort(_shopMstList, {}, [](const ShopGiftPackInfo& pack) {
        return std::pair(EventShopExtension::IsPurchaseLimited(*pack.EventShop),
                         -pack.EventShop->order_num());
    });
    // Decided once, so that the number of cells and the index of the first pack agree for as long
    // as the page lives.
    showGrowthFundBanner = BannerGrowthFund::IsWorthShowing();
}

// Redraws the cells from the list made in OnStart. Packs are neither collected nor sorted again,
// so one that has just sold out stays in its place.
void ShopRecommendView::OnRefresh() { _scroller->ReloadData(); }

int ShopRecommendView::GetNumberOfCells(engine::RecyclingList&) {
    // Five packs with the growth fund make 7 cells, without it 6.
    return static_cast<int>(_shopMstList.size()) + FirstPack();
}

float ShopRecommendView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    if (dataIndex == 0) return ShopCells::Height(*_avatarCellView);
    return dataIndex < FirstPack() ? ShopCells::Height(*_growthFundCellView)
                                   : ShopCells::Height(*packTemplate_);
}

engine::ListCell* ShopRecommendView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    if (dataIndex == 0) return list.TakeCell(*_avatarCellView);
    // Index 1 is the growth fund only if its banner is shown; otherwise FirstPack() is 1 and index
    // 1 is already a pack.
    if (dataIndex < FirstPack())
        return ShopCells::Take(list, _growthFundCellView,
                               [](auto& fund) { fund.SetCondtionRecord(ShopManager::GetGrowthFund()); });
    return ShopCells::Take(list, packTemplate_, [&](auto& pack) {
        // With the fund shown, index 4 is the pack at position 2 of the list.
        pack.SetShopMst(_shopMstList[static_cast<size_t>(dataIndex - FirstPack())]);
    });
}

}  // namespace game
