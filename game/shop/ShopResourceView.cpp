/*
 * Shows the goods of a shop table as rows of icons and opens the matching dialog when one is
 * tapped. ShopTableView sorts pointers to the table's rows and lets each list row fill its icons
 * from them. An icon asks ShopManager::CanBuy whether to show its price button or the reason why
 * the purchase is impossible.
 */
#include "game/shop/ShopResourceView.h"

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopBuyDialogs.h"

namespace game {

// --- An offer --------------------------------------------------------------------------------------------

void ResourceIconView::Awake() {
    BindTap(*_btnBuy, [this] { onBuyBtnClicked(); });
}

void ResourceIconView::Set(const ShopItemMst* row) {
    ShopMst = row;
    Refresh();
}

void ResourceIconView::Refresh() {
    const int32_t price = ShopMst->GetPrice(1);
    _ItemName->SetText(ShopMst->GetItemName());
    _TextPrice->SetText(std::to_string(price));
    AssetManager* assets = AssetManager::Instance();
    // A row without an icon of its own, or a missing AssetManager, falls back to the general icon
    // of the object.
    _ImgItem->SetSprite(ShopMst->ItemIcon.empty() || !assets
                            ? ShopItemInfoView::IconOf(ShopMst->Item.ObjectType, ShopMst->Item.ObjectID)
                            : assets->LoadShopIcon(ShopMst->ItemIcon));
    // Asked for the price of one piece, the same that is displayed.
    const Msg::ResultCode code = ShopManager::CanBuy(ShopMst->Item.ObjectType, price);
    // The button also stays when the player lacks gems: a tap then leads to the page that sells them.
    const bool isOffered = code == Msg::Success || code == Msg::GemIsNotEnough;
    _btnBuy->GetObject().SetActive(isOffered);
    // Both marks are reset first, since the icon may have shown another state before; ShowObstacle
    // then corrects them. Either may be absent from a layout.
    if (_btnFull) _btnFull->SetActive(false);
    if (_ErrorMessage) _ErrorMessage->GetObject().SetActive(!isOffered);
    if (!isOffered) ShowObstacle(code);
}

void ResourceIconView::ShowObstacle(Msg::ResultCode code) {
    const bool isFull = code == Msg::ResourceIsFull || code == Msg::StaminaIsFull;
    // Full stores and full stamina use the button-like mark, other obstacles the message, so the
    // two never appear together.
    if (isFull && _btnFull) {
        _btnFull->SetActive(true);
        _btnFull->GetBelow<engine::Text>()->SetText(
            Localize(code == Msg::ResourceIsFull ? "Shop_text_54" : "Shop_text_53"));
    }
    if (!_ErrorMessage) return;
    _ErrorMessage->GetObject().SetActive(!isFull);
    if (!isFull)
        _ErrorMessage->SetText(
            Localize(code == Msg::CharaCapacityIsNotEnough ? "Shop_text_55" : "Shop_text_51"));
}

void ResourceIconView::onBuyBtnClicked() {
    auto* shop = GetObject().GetAbove<ShopTopView>();
    // A purchase may change what the player can buy of the other offers.
    const auto bought = Guard([this] {
        // Refreshes the whole page and not just this icon.
        if (auto* page = GetObject().GetAbove<RecycleListView>()) page->Refresh();
    });
    DialogManager* dialogs = DialogManager::Instance();
    const int32_t type = ShopMst->Item.ObjectType;
    // Capacity can be bought several times in one go, so it gets the dialog for multiple
    // purchases.
    if (type == Msg::PackObjType_CharacterCapacity || type == Msg::PackObjType_DeckCapacity)
        dialogs->OpenOverlayDialog<DialogShopBuyMultiResource>(
            DialogType::ShopBuyMultiResource, [&](auto& dialog) { dialog.SetData(*ShopMst, shop, bought); });
    else
        dialogs->OpenOverlayDialog<DialogShopBuyResource>(
            DialogType::ShopBuyResource, [&](auto& dialog) { dialog.SetData(*ShopMst, shop, bought); });
}

void ItemIconView::onBuyBtnClicked() {
    // Battle items have their own dialog, which is given no callback for a finished purchase.
    DialogManager::Instance()->OpenOverlayDialog<DialogShopBuyItem>(
        DialogType::ShopBuyBattleItem,
        [&](auto& dialog) { dialog.SetData(*ShopMst, GetObject().GetAbove<ShopTopView>()); });
}

// --- The page --------------------------------------------------------------------------------------------

void ShopTableView::OnStart() {
    // Needed before the list asks for the number of rows, because GetNumberOfCells reads the icons
    // per row from this template.
    rowTemplate_ = GameObjectUtil::CreateTemplate<ResourceIconListView>(RowLayout(), &GetObject());
    SetRows(*rowTemplate_,
            [this](ResourceIconListView& row, int index) { row.Refresh(_shopItemMstList, index); });
    // Only addresses are stored, so Table() must refer to rows that outlive this page.
    for (const ShopItemMst& row : Table()) _shopItemMstList.push_back(&row);
    // Highest Order first; rows with the same Order keep their sequence in the table.
    std::ranges::stable_sort(_shopItemMstList, std::greater(), &ShopItemMst::Order);
}

int ShopTableView::GetNumberOfCells(engine::RecyclingList&) {
    return RowsFor(_shopItemMstList.size(), rowTemplate_->IconCount());
}

}  // namespace game
