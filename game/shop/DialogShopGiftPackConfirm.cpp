/*
 * Shows a pack's picture, contents, price and chances, and either sells it or advertises it. Both
 * entry points end in SetShopMst, which stores the pack and callbacks and then fills the dialog
 * through the virtual refresh, so that packs with two groups get their own layout. A non-empty
 * _okAction is what makes the dialog an announcement: it hides the price, keeps price updates away
 * and turns the buy button into a way to the shop. Otherwise OnBuy hands the purchase to
 * OfferPurchase and closes the dialog after the answer.
 */
#include "game/shop/DialogShopGiftPackConfirm.h"

#include <utility>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/OfferPurchase.h"
#include "game/shop/PackContents.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopUtility.h"
#include "game/sound/PostSound.h"

using engine::Format;

namespace game {
namespace {

// The type decides which layout is opened. DialogShopGiftPack2Confirm derives from the class that
// Open and Announce ask for, so both can set up either dialog in the same way.
DialogType TypeFor(const ShopGiftPackInfo& pack) {
    return pack.HasTwoGroups() ? DialogType::ShopGiftPackConfirm2 : DialogType::ShopGiftPackConfirm;
}

}  // namespace

void DialogShopGiftPackConfirm::Open(const ShopGiftPackInfo& pack, ShopTopView* shop, Action onBought) {
    // The lambda captures the arguments by reference and moves from onBought, so it has to run
    // before Open returns, and no more than once.
    DialogManager::Instance()->OpenOverlayDialog<DialogShopGiftPackConfirm>(
        TypeFor(pack), [&](auto& dialog) { dialog.SetShopMst(pack, shop, std::move(onBought), {}, {}); });
}

bool DialogShopGiftPackConfirm::Announce(const ShopGiftPackInfo& pack, Action goThere, Action stay) {
    return DialogManager::Instance()->OpenDialog<DialogShopGiftPackConfirm>(TypeFor(pack), [&](auto& dialog) {
        // goThere must not be empty, because the dialog would then take itself for a normal sale
        // and show the price.
        dialog.SetShopMst(pack, nullptr, {}, std::move(goThere), std::move(stay));
    });
}

void DialogShopGiftPackConfirm::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnInfo, [this] {
        if (!ShopMst.Mst) return;
        _InfoList->SetActive(!_InfoList->IsActiveSelf());
        // The text is built only when the list is opened, from the pack that is shown at that
        // moment.
        if (_InfoList->IsActiveSelf()) _InfoText->SetText(Chances());
    });
    BindDelayedTap(*_btnBuy, [this] { OnBuy(); });
}

// The back key calls this, too.
bool DialogShopGiftPackConfirm::Close() {
    // The action is taken out before it runs. If it closes the dialog itself, the nested call
    // finds nothing left to run, and `stay` is called once at most.
    if (const Action stay = std::exchange(_closeAction, {})) stay();
    return DialogBehaviour::Close();
}

void DialogShopGiftPackConfirm::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // An announcement is left out, since ShowPrice would switch the buy and hold buttons that
    // SetShopMst has set for it.
    if (type == GameEventType::EventShopChanged && ShopMst.EventShop && !_okAction) ShowPrice();
}

void DialogShopGiftPackConfirm::SetShopMst(const ShopGiftPackInfo& pack, ShopTopView* shop, Action onBought,
                                           Action popOk, Action popClose) {
    ShopMst = pack;
    shopTopView = shop;
    buySuccessful = std::move(onBought);
    _okAction = std::move(popOk);
    _closeAction = std::move(popClose);
    refresh();
    // Has to follow refresh, which ends up in ShowPrice and sets the same buttons. In the other
    // order, an announced pack that the player owns would show _btnHold and no way to the shop.
    _goShop->SetActive(static_cast<bool>(_okAction));
    if (_okAction) {
        _btnBuy->GetObject().SetActive(true);
        _btnBuy->SetInteractable(true);
        _btnHold->SetActive(false);
        _price->SetActive(false);
    }
    PostVoice("Play_SYS_0014");
}

// --- What it shows ---------------------------------------------------------------------------------------

void DialogShopGiftPackConfirm::refresh() {
    // The pack needs its EventShop, Mst and ItemMst from here on; none of them is checked.
    const Msg::EventShop& shop = *ShopMst.EventShop;
    PackContents::ShowPicture(ShopMst, *_imgBanner, *_AvatarIcon);
    _Name->SetText(Localize(ShopMst.Mst->PackName));
    const bool isEnding = ShopManager::HaveEventShopRemainTime(shop);
    _Time->GetObject().SetActive(isEnding);
    if (isEnding) _Time->SetEndTime(ShopManager::GetEnd(shop));
    const bool isAvatar = ShopMst.Mst->Place == ShopPlace::AVATAR_SHOP;
    const bool isFixed = ShopMst.ItemMst->PackType == ShopGiftPackItemMst::Type::FIXED;
    _btnInfo->GetObject().SetActive(!isAvatar && !isFixed);
    // The place is tested first, so a fixed avatar pack gets the avatar text. For a random pack
    // the count comes from the first group that gives anything: drop counts of 0 and 3 show 3,
    // counts of 2 and 3 show 2.
    _ConfirmInfo->SetText(isAvatar  ? Localize("Shop_avatar_text_06")
                          : isFixed ? Localize("Shop_text_29")
                                    : Localize("Shop_text_30", ShopMst.Mst->Group1DropCount > 0
                                                                   ? ShopMst.Mst->Group1DropCount
                                                                   : ShopMst.Mst->Group2DropCount));
    refreshOnePackItemList();
    ShowPrice();
    const int32_t stock = EventShopExtension::GetStock(shop);
    // Hides the parent along with the number. A stock of 0 or less isn't shown.
    _StockNum->GetObject().Parent()->SetActive(stock > 0);
    _StockNum->SetText(std::to_string(stock));
    // Closes the chances of the pack shown before; the info button builds the text anew.
    _InfoList->SetActive(false);
}

void DialogShopGiftPackConfirm::ShowPrice() {
    const bool isOwned = ShopUtility::IsHoldAllGiftPackItem(ShopMst);
    _btnHold->SetActive(isOwned);
    _btnBuy->GetObject().SetActive(!isOwned);
    // A pack that isn't owned keeps its button in view, but it can't be tapped once the limit is
    // reached or while a purchase is still on its way.
    _btnBuy->SetInteractable(!EventShopExtension::IsPurchaseLimited(*ShopMst.EventShop) &&
                             !ShopManager::IsOnItsWay(ShopMst.EventShop->pc_id()));
    ShopUtility::InitButtonWithPriceUI(*_price, *ShopMst.EventShop);
    // Comes after InitButtonWithPriceUI, so that the text with its prefix is the one that remains.
    if (ShopMst.EventShop->purchase_by() == Msg::PurchaseByCurrency)
        Need<engine::Text>(*_price, "Text")
            .SetText(Localize("Shop_text_13") + ShopUtility::GetPriceString(ShopMst.EventShop->pc_id()));
}

void DialogShopGiftPackConfirm::refreshOnePackItemList() {
    const auto& items = ShopMst.ShownGroup();
    // The first item decides the scale for the whole list, and an empty group uses 1.
    const bool isAvatar = !items.empty() && PackContents::IsAvatar(items.front().ItemData);
    PackContents::Fill(*_ItemList, items, isAvatar ? 0.9f : 1, ShopItemInfoView::RARITY);
}

std::string DialogShopGiftPackConfirm::ItemCountText() const {
    const int32_t total = ShopMst.Mst->Group1DropCount + ShopMst.Mst->Group2DropCount;
    // The localized text is part of the format string, so its placeholders are filled, too: {0} is
    // the total and {1} is 100. Drop counts of 1 and 2 give a total of 3 and pick Shop_text_34; a
    // total of 1 picks Shop_text_35.
    return Localize("Shop_text_31") + "\n\n<color=#E7E631>" + Localize("Shop_text_32") + "</color>\n" +
           Format(Localize(total == 1 ? "Shop_text_35" : "Shop_text_34") + " <color=#33F5C1>{1}%</color>",
                  total, 100);
}

std::string DialogShopGiftPackConfirm::ChancesOf(const std::vector<ShopGiftPackItemData>& items) {
    std::string lines;
    // Each line starts with its own line break, so the result can be put right behind a heading,
    // and an empty group adds nothing.
    for (const ShopGiftPackItemData& item : items)
        lines += Format("\n<color=#ffe98a>★{0}</color> {1} x{2}: {3}%",
                        ShopManager::GetObjectRarity(item.ItemData.ObjectType, item.ItemData.ObjectID),
                        item.ItemData.GetItemName(), item.ItemData.ObjectNum, item.DropPercentagae);
    return lines;
}

std::string DialogShopGiftPackConfirm::Chances() const {
    return ItemCountText() + "\n\n<color=#E7E631>" + Localize("Shop_text_33") + "</color>" +
           ChancesOf(ShopMst.ShownGroup());
}

// --- Buying ----------------------------------------------------------------------------------------------

void DialogShopGiftPackConfirm::OnBuy() {
    if (!ShopMst.EventShop) return;
    if (_okAction) {
        // Close would run _closeAction, so it is dropped first. The player's choice thus calls
        // either goThere or stay, not both.
        _closeAction = {};
        _okAction();
        Close();
        return;
    }
    // ShowPrice has disabled or hidden the button in these cases, but the state is tested again at
    // the moment of the tap.
    if (EventShopExtension::IsPurchaseLimited(*ShopMst.EventShop) ||
        ShopUtility::IsHoldAllGiftPackItem(ShopMst))
        return;
    OfferPurchase{.onStoreEnd =
                      [this] {
                          if (buySuccessful) buySuccessful();
                          Close();
                      },
                  .goToGems = [this] { GoToGems(); },
                  .onAnswer =
                      [this](Msg::ResultCode result) {
                          // A refusal closes the dialog as well, but without telling the caller
                          // that something was bought.
                          if (result == Msg::Success && buySuccessful) buySuccessful();
                          Close();
                      }}
        .Buy(*this, *ShopMst.EventShop);
}

void DialogShopGiftPackConfirm::GoToGems() {
    // There is no shop view when the dialog was opened without one; then only dialogs are closed.
    if (shopTopView) shopTopView->ChangePageCategory(ShopPageCategory::Gem);
    if (ShopMst.Mst->Place == ShopPlace::AVATAR_SHOP)
        if (DialogBehaviour* avatars = DialogManager::Instance()->GetDialog(DialogType::ShopAvator))
            avatars->Close();
    Close();
}

// --- Packs that draw from two groups ---------------------------------------------------------------------

void DialogShopGiftPack2Confirm::refresh() {
    DialogShopGiftPackConfirm::refresh();
    // Replaces the text of the base class, which prefers the first group. With drop counts of 1
    // and 4 the base writes 1, and this line makes it 4.
    _ConfirmInfo->SetText(Localize("Shop_text_30", ShopMst.Mst->Group2DropCount));
    const auto& first = ShopMst.ItemMst->Group1ItemList;
    // Fills one of two fixed places and hides it when the group is too short: with a single item,
    // the left one shows it and the right one disappears. The return keeps first[index] within the
    // list.
    const auto show = [&first](ShopItemInfoView& view, size_t index) {
        view.GetObject().SetActive(index < first.size());
        if (index >= first.size()) return;
        const ShopItemData& item = first[index].ItemData;
        view.Set(PackObj{item.ObjectType, item.ObjectID, item.ObjectNum}, ShopItemInfoView::RARITY);
    };
    show(*P1LeftItem, 0);
    show(*P1RightItem, 1);
}

void DialogShopGiftPack2Confirm::refreshOnePackItemList() {
    // The base refresh calls this override. The list holds the second group alone, because the
    // first has its own two places.
    PackContents::Fill(*_ItemList, ShopMst.ItemMst->Group2ItemList, 1, ShopItemInfoView::RARITY);
}

std::string DialogShopGiftPack2Confirm::Chances() const {
    const std::string group = "\n\n" + Localize("Shop_text_36");
    return ItemCountText() + Format(group, 1) + ChancesOf(ShopMst.ItemMst->Group1ItemList) +
           Format(group, 2) + ChancesOf(ShopMst.ItemMst->Group2ItemList);
}

}  // namespace game
