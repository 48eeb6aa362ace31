/*
 * Shows the page that sells gems: a banner on top, and below it rows of cards for the packs. A
 * refresh empties the list, opens a loading dialog and has the SDK check the store's items; the
 * answer closes the dialog and fills the list from the master tables. A timer ends the wait with
 * an error message if the answer takes too long. The list view then asks for its cells by index,
 * and each card decides for itself whether the contents for a first purchase apply.
 */
#include "game/shop/ShopGemView.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/shop/ShopUtility.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {
namespace {

constexpr float StoreTimeOut = 5;  // seconds

// Takes the first item of that type and doesn't add up several. A pack without the type gives 0,
// which ShowNumber uses to hide the text.
int32_t CountOf(const ShopGiftPackItemMst& pack, int32_t objectType) {
    for (const ShopGiftPackItemData& item : pack.Group1ItemList)
        if (item.ItemData.ObjectType == objectType) return item.ItemData.ObjectNum;
    return 0;
}

void ShowNumber(engine::Text& text, engine::Object& shown, const char* textId, int32_t number) {
    shown.SetActive(number > 0);
    text.SetText(Localize(textId, number));
}

}  // namespace

// --- A pack ----------------------------------------------------------------------------------------------

void GemIconView::Awake() {
    // Reads ShopMst at the time of the tap, not when it is bound, so a card that has been given
    // another pack buys the one it shows.
    BindTap(*_btnBuy, [this] { VobSDKLogin::Instance()->BuyItem(std::to_string(ShopMst.GemMst->PcId), {}); });
    ShopCells::RefreshWithOffers(*this);
}

// Needs a GiftPackMst, which FillList makes sure of. The icon is set only here, so Refresh leaves
// it as it is.
void GemIconView::Set(const ShopGemInfo& info) {
    ShopMst = info;
    if (AssetManager* assets = AssetManager::Instance())
        _imgItemIcon->SetSprite(assets->LoadShopIcon(info.GiftPackMst->PackIcon));
    Refresh();
}

void GemIconView::Refresh() {
    if (!ShopMst.GemMst) return;  // an unused card at the end of the last row
    const ShopGemsMst& gems = *ShopMst.GemMst;
    const Player* player = PlayerManager::Player();
    // The first purchase counts only if it has a pack of its own, the player hasn't bought this
    // one yet and no purchase is on its way. For example, pack 3 with first pack 103 shows the
    // contents of 103 until it is bought, then its own. With 0 or 3 as first pack it shows its own
    // from the start.
    const bool isFirst = gems.PackIdFirstPurchase >= 1 && gems.PackIdFirstPurchase != gems.Id && player &&
                         !player->BaseAttr->IsGemShopItemPurchased(gems.Id) &&
                         !ShopManager::IsOnItsWay(gems.PcId);
    const ShopGiftPackItemMst* first =
        isFirst ? ShopMstDataManager::Instance()->GetGiftPackItemMst(gems.PackIdFirstPurchase) : nullptr;
    // Falls back to the usual contents if the table has no row for the first pack. The price below
    // belongs to the same store item in both cases.
    const ShopGiftPackItemMst& pack = first ? *first : *ShopMst.ItemMst;
    _firstPurchaseText->SetActive(isFirst);
    _ItemName->SetText(Localize("Gem_shop_text_01", CountOf(pack, Msg::PackObjType_PaidGem)));
    ShowNumber(*_bonusText, _bonusText->GetObject(), "Gem_shop_text_02", CountOf(pack, Msg::PackObjType_Gem));
    // Hides the text's parent, so whatever else lies under it disappears along with the number.
    ShowNumber(*_discountText, *_discountText->GetObject().Parent(), "Shop_text_22",
               isFirst ? gems.DiscountFirstPurchase : gems.Discount);
    _price->SetText(ShopUtility::GetPriceString(gems.PcId));
}

// --- The page --------------------------------------------------------------------------------------------

void ShopGemView::OnStart() {
    // Both templates must exist before the list asks for cells, because their number and height
    // are read from them.
    rowTemplate_ = GameObjectUtil::CreateTemplate<GemIconListView>("Shop/ListIconGem", &GetObject());
    _recommendCellView =
        GameObjectUtil::CreateTemplate<GemRecommendBannerView>("Shop/BannerVip", &GetObject());
}

void ShopGemView::OnRefresh() {
    // Takes the old packs off the page while the store is asked, which leaves just the banner's
    // cell and no stale offers.
    _shopItemList.clear();
    _scroller->ReloadData();
    EndLoading();  // an earlier request may still be without an answer
    DialogManager* dialogs = DialogManager::Instance();
    const auto* loading = dialogs->OpenOverlayDialog<DialogLoading>(
        DialogType::Loading, [](auto& dialog) { dialog.SetIsVisibleBg(false); });
    // The dialog may fail to open, and then there is no id to remember.
    loadingId_ = loading ? loading->Id : -1;
    timeOut_ = After(StoreTimeOut, [this, dialogs] {
        EndLoading();
        dialogs->OpenOverlayDialog<DialogYesNoOk>(DialogType::OkYesNo, [](auto& dialog) {
            dialog.Set(MessageStyle::Ok, "Error", "Shop_text_48", {}, {}, {});
        });
    });
    // An answer after the timeout still fills the page.
    VobSDKLogin::Instance()->CheckShopItemIfLegal(Guard([this] {
        EndLoading();
        FillList();
    }));
}

// Ends the wait on each path: answer, timeout, new refresh and destruction. Stopping the timer
// keeps the error message from appearing after an answer in time. The manager may be gone already
// when the page is destroyed.
void ShopGemView::EndLoading() {
    timeOut_.Stop();
    if (DialogManager* dialogs = DialogManager::Instance()) dialogs->CloseDialog(loadingId_);
}

void ShopGemView::FillList() {
    const ShopMstDataManager& rules = *ShopMstDataManager::Instance();
    // More than one answer can arrive after repeated refreshes, so the list starts empty each time
    // and no pack appears twice.
    _shopItemList.clear();
    for (const ShopGemsMst& gems : rules.ShopGemMstList) {
        const ShopGemInfo info{&gems, rules.GetGiftPackMst(gems.Id), rules.GetGiftPackItemMst(gems.Id)};
        // A pack needs a store entry, both table rows and a place in the shop. The cards rely on
        // this and use the rows without a check.
        if (ShopManager::IsInStore(gems.PcId) && info.GiftPackMst && info.ItemMst &&
            info.GiftPackMst->Place == ShopPlace::GAME_SHOP)
            _shopItemList.push_back(info);
    }
    // Highest order first: 10, 30, 20 becomes 30, 20, 10. Packs with the same order stay as they
    // are in the table.
    std::ranges::stable_sort(_shopItemList, std::greater(),
                             [](const auto& info) { return info.GemMst->Order; });
    _scroller->ReloadData();
}

// The extra cell is the banner at index 0, which is there even without packs.
int ShopGemView::GetNumberOfCells(engine::RecyclingList&) {
    return 1 + RowsFor(_shopItemList.size(), rowTemplate_->IconCount());
}

float ShopGemView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    return dataIndex == 0 ? ShopCells::Height(*_recommendCellView) : ShopCells::Height(*rowTemplate_);
}

engine::ListCell* ShopGemView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    if (dataIndex == 0)
        return ShopCells::Take(list, _recommendCellView, [](auto& banner) { banner.Refresh(); });
    // The banner takes index 0, so cell 1 holds row 0 of the packs and cell 2 holds row 1.
    return ShopCells::Take(list, rowTemplate_, [&](auto& row) { row.Refresh(_shopItemList, dataIndex - 1); });
}

}  // namespace game
