/*
 * Presents a limited offer on the home screen, from its icon to the purchase. ShopIcon shows the
 * picture and the time left, and a tap opens DialogShopAtHome with a copy of the offer. The dialog
 * lists the contents, for which ItemInfoAtHome draws single entries, and hands the purchase to
 * OfferPurchase. When an offer runs out or a purchase ends, EventShopChanged is triggered, and an
 * open dialog answers it by refreshing its price button.
 */
#include "game/shop/DialogShopAtHome.h"

#include <utility>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/shop/OfferPurchase.h"
#include "game/shop/PackContents.h"
#include "game/shop/ShopUtility.h"

namespace game {

void DialogShopAtHome::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnBuy, [this] { OnBuy(); });
}

bool DialogShopAtHome::Close() {
    const bool isClosing = DialogBehaviour::Close();
    // The action is taken out of the field before it runs, so it runs once even if it leads to
    // another Close. It runs whatever the base class returns.
    if (const Action closed = std::exchange(_closeAction, {})) closed();
    return isClosing;
}

void DialogShopAtHome::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // An event can come before SetShopMst, when there is no offer yet and ShowPrice would have
    // nothing to read.
    if (type == GameEventType::EventShopChanged && shopMst.EventShop) ShowPrice();
}

void DialogShopAtHome::ShowPrice() {
    ShopUtility::InitButtonWithPriceUI(_btnBuy->GetObject(), *shopMst.EventShop);
    // With an okAction the button isn't locked at the purchase limit, because the tap must still
    // be able to run that action.
    if (!_okAction && EventShopExtension::IsPurchaseLimited(*shopMst.EventShop))
        _btnBuy->SetInteractable(false);
}

void DialogShopAtHome::SetShopMst(const ShopGiftPackInfo& pack, Action okAction, Action closeAction) {
    // The offer and okAction must be stored before ShowPrice below, which reads both. The pack
    // needs its Mst, ItemMst and EventShop, as they are used here without a check.
    shopMst = pack;
    _okAction = std::move(okAction);
    _closeAction = std::move(closeAction);
    if (AssetManager* assets = AssetManager::Instance())
        _imgItemIcon->SetSprite(assets->LoadShopIcon(pack.Mst->PackIcon));
    // The parent is scaled, so what surrounds the picture grows with it. Starting from zero keeps
    // it out of sight during the delay.
    engine::Object& picture = *_imgItemIcon->GetObject().Parent();
    picture.place.SetScale(0);
    engine::Tweens::Scale(picture, 1, 0.45f).SetDelay(0.1f).SetEase(engine::Ease::OutElastic);
    _name->SetText(Localize(pack.Mst->PackName));
    ShowPrice();
    const bool isEnding = ShopManager::HaveEventShopRemainTime(*pack.EventShop);
    _shopTime->GetObject().SetActive(isEnding);
    if (isEnding) _shopTime->SetEndTime(ShopManager::GetEnd(*pack.EventShop));
    // A copy, so that adding the second group doesn't change the shared master data.
    std::vector<ShopGiftPackItemData> items = pack.ItemMst->Group1ItemList;
    items.insert(items.end(), pack.ItemMst->Group2ItemList.begin(), pack.ItemMst->Group2ItemList.end());
    PackContents::Fill(*_itemList, items, 1, ShopItemInfoView::RARITY);
}

void DialogShopAtHome::OnBuy() {
    if (!shopMst.EventShop) return;
    // The event comes first, so that others learn of the change before the dialog goes. Going to
    // the gem page skips it, since nothing was bought.
    const auto close = [this] {
        GameEvent::Trigger(GameEventType::EventShopChanged);
        Close();
    };
    // Taking okAction out makes it run for the first tap alone. From then on ShowPrice treats the
    // dialog as one without it.
    const Action onChosen = std::exchange(_okAction, {});
    // A caller who gets okAction doesn't get closeAction as well. It is dropped before Buy, whose
    // callbacks close the dialog.
    if (onChosen) _closeAction = {};
    if (!EventShopExtension::IsPurchaseLimited(*shopMst.EventShop))
        OfferPurchase{.onStoreEnd = close,
                      .goToGems =
                          [this] {
                              OfferPurchase::OpenGemPage();
                              Close();
                          },
                      .onAnswer = [close](Msg::ResultCode) { close(); }}
            .Buy(*this, *shopMst.EventShop);
    // Runs even if the limit kept Buy from being called.
    if (onChosen) onChosen();
}

// --- ItemInfoAtHome --------------------------------------------------------------------------------------

void ItemInfoAtHome::SetShopMst(const ShopGiftPackItemData& item, int32_t index, bool isLast) {
    const ShopItemData& data = item.ItemData;
    const bool isGem = data.ObjectType == Msg::PackObjType_Gem || data.ObjectType == Msg::PackObjType_PaidGem;
    // Gems have the number first, as in "300 Gems", other things last, as in "Rice x300".
    _name->SetText(engine::Format(isGem ? "{1} {0}" : "{0} x{1}", data.GetItemName(), data.ObjectNum));
    // Even indexes stand on the left, odd ones on the right: 0 left, 1 right, 2 left.
    const bool isLeft = index % 2 == 0;
    _leftItem->GetObject().SetActive(isLeft);
    _rightItem->GetObject().SetActive(!isLeft);
    (isLeft ? _leftItem : _rightItem)
        ->Set(PackObj{data.ObjectType, data.ObjectID, data.ObjectNum}, ShopItemInfoView::RARITY);
    _plus->SetActive(!isLast);
}

// --- ShopIcon --------------------------------------------------------------------------------------------

void ShopIcon::Create(const ShopGiftPackInfo& pack, engine::Object& parent) {
    if (auto* icon = GameObjectUtil::CreatePrefab<ShopIcon>("Shop/ShopIcon", &parent)) icon->SetShopMst(pack);
}

void ShopIcon::Awake() {
    BindTap(*_btn, [this] {
        // No actions are passed, so the buy button is locked once the purchase limit is reached.
        DialogManager::Instance()->OpenDialog<DialogShopAtHome>(
            DialogType::ShopBuyItemFormHome, [this](auto& dialog) { dialog.SetShopMst(shopMst, {}, {}); });
    });
}

void ShopIcon::SetShopMst(const ShopGiftPackInfo& pack) {
    shopMst = pack;
    if (AssetManager* assets = AssetManager::Instance())
        _imgItemIcon->SetSprite(assets->LoadShopIcon(pack.Mst->PackIcon));
    // Stopped before the early return below, or an icon that is set again with an offer without an
    // end would keep its old countdown.
    update_.Stop();
    const bool isEnding = ShopManager::HaveEventShopRemainTime(*pack.EventShop);
    _time->GetObject().SetActive(isEnding);
    if (!isEnding) return;
    // Started before the first update, because UpdateTime stops the timer if the offer has just
    // ended. The direct call fills in the text without waiting for a tick.
    update_ = Every(60, [this] { UpdateTime(); });
    UpdateTime();
}

void ShopIcon::UpdateTime() {
    if (ShopManager::HaveEventShopRemainTime(*shopMst.EventShop)) {
        _time->SetText(ShopManager::GetRemainTimeString(*shopMst.EventShop));
        return;
    }
    // The timer stops before the event goes out, so the end of an offer is announced once and not
    // at each further tick.
    update_.Stop();
    _time->GetObject().SetActive(false);
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

}  // namespace game
