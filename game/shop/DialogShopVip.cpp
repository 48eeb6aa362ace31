/*
 * Sells VIP passes, as a list of cards in the shop and as a single popup. VipPass::GetOffers
 * collects the open offers and joins each with its table row; ShopVipView then drops those that
 * don't suit the player's own pass and puts a status cell on top. Both ways of buying first ask
 * CheckDayLimit and then leave the payment to OfferPurchase, whose callbacks close the dialog. The
 * player's pass is read afresh from PlayerManager, so a refresh is enough to show a change.
 */
#include "game/shop/DialogShopVip.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/OfferPurchase.h"
#include "game/shop/ShopUtility.h"

using engine::Format;

namespace game {
namespace {

// Gives an empty pass while there is no player, so callers needn't check. The data may describe a
// pass that has run out; IsVip answers whether one is valid now.
const PlayerVipDataShadow& OwnPass() {
    static const PlayerVipDataShadow none;
    const Player* player = PlayerManager::Player();
    return player ? player->BaseAttr->VipData : none;
}

bool IsVip() {
    const Player* player = PlayerManager::Player();
    return player && player->BaseAttr->IsVIP();
}

// Compared both with the ids of the pass table and with the VipType of the player's data, so the
// numbers have to match both.
enum VipType { DAY_30 = 1, DAY_365 = 2, DAY_30_Plus = 3 };

// Whether `pass` is offered to a player whose present or last pass is `ownPass`.
bool IsMeantFor(int32_t pass, int32_t ownPass) {
    // After DAY_365 the player is offered DAY_365 and DAY_30_Plus, after DAY_30_Plus all three.
    // With DAY_30, or no pass at all, it is DAY_30 and DAY_365.
    if (ownPass == DAY_365) return pass != DAY_30;
    return ownPass == DAY_30_Plus || pass != DAY_30_Plus;
}

}  // namespace

// --- A pass ----------------------------------------------------------------------------------------------

std::vector<VipPass> VipPass::GetOffers() {
    std::vector<VipPass> offers;
    if (!PlayerManager::Player()) return offers;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    for (const auto& [id, shop] : PlayerManager::Player()->ItemAttr->EventShopList) {
        if (!EventShopExtension::IsVipPackage(*shop) || !EventShopExtension::IsOpen(*shop, now)) continue;
        // A pass for real money is left out unless the store lists it; one for gems doesn't depend
        // on the store.
        if (shop->purchase_by() == Msg::PurchaseByCurrency && !ShopManager::IsInStore(shop->pc_id()))
            continue;
        const int32_t pass = ShopVipMst::GetShoVipMstID(shop->pack_id());
        // Offers without a table row are dropped, so Mst is never null in the result and the
        // methods of VipPass can use it unchecked.
        if (const auto* row = ShopMstDataManager::Instance()->GetShopVipMst(pass))
            offers.push_back({shop, row});
    }
    return offers;
}

std::string VipPass::Name() const {
    // The localized text takes the days as {0}, and the added {1} becomes a plus sign for
    // DAY_30_Plus and nothing for the others.
    return Format(Localize("Shop_vip_text_09") + "{1}", Mst->GetDay(), Mst->Id == DAY_30_Plus ? "+" : "");
}

std::string VipPass::Benefits() const {
    std::string lines;
    // Counts the lines written, not the places in ItemList, so skipped items leave no gap. If the
    // second of three items has type 0, the lines are 1 and 2, and the skip time becomes 3.
    int32_t number = 0;
    const auto add = [&](const std::string& line) {
        lines += Format("{0}{1}.{2}", number == 0 ? "" : "\n", number + 1, line);
        ++number;
    };
    // GetItemInfo needs the place in ItemList, which differs from the line number after a skipped
    // item.
    for (size_t i = 0; i < Mst->ItemList.size(); ++i)
        if (Mst->ItemList[i].ObjectType > 0) add(Mst->GetItemInfo(static_cast<int32_t>(i)));
    if (Mst->SkipTime > 0)
        add(Localize("Shop_vip_text_14", Format("<color=#33F5C1>{0}</color>", Mst->SkipTime)));
    return lines;
}

std::string VipPass::Icon() const { return Format("AtlasUI/shop/vip_{0}", Mst->Id); }

int32_t VipPass::TotalGems() const {
    const auto gems = std::ranges::find_if(Mst->ItemList, [](const ShopItemData& item) {
        return item.ObjectType == Msg::PackObjType_Gem || item.ObjectType == Msg::PackObjType_PaidGem;
    });
    // Takes the first entry with gems as a daily amount: 50 gems in a pass of 30 days make 1500.
    // Further gem entries aren't added. Without one the result is 0, which hides the label on the
    // card.
    return gems == Mst->ItemList.end() ? 0 : gems->ObjectNum * Mst->GetDay();
}

bool VipPass::CheckDayLimit() const {
    // The new days are added to what is left, and the sum may reach the maximum but not pass it.
    // With 30 days left, a pass of 365 days needs a maximum of at least 395. A refusal opens a
    // message, so call this in answer to a tap and not while drawing.
    const TimeSpan left = DateTimeUtil::GetLeftTimeSpan(OwnPass().VipEndTime);
    if (left + TimeSpan::FromDays(Mst->GetDay()) <= TimeSpan::FromDays(ShopManager::VIP_PASS_MAX_DAY))
        return true;
    DialogManager::Instance()->OpenOverlayDialog<DialogYesNoOk>(DialogType::OkYesNo, [](auto& dialog) {
        dialog.Set(MessageStyle::Ok, "Shop_vip_text_16", "Shop_vip_text_15", {}, {}, {});
    });
    return false;
}

// --- The cells -------------------------------------------------------------------------------------------

void VipPassBannerTop::Awake() {
    BindTap(*_btnInfo, [] { DialogShopVipDescription::Open("Shop_vip_info_01"); });
}

void VipPassBannerTop::Refresh() {
    activeGo->SetActive(IsVip());
    _textStatus->SetText(Format("<color=#33f5c1>{0}: </color><color=#FFFF00>{1}</color>",
                                Localize("VIPSystem_text_16"),
                                ShopManager::GetRemainTimeString(OwnPass().VipEndTime)));
}

void VipPassBanner::Awake() {
    // Reads ShopVipMst at the time of the tap, so a recycled card opens the text of the pass it
    // shows now.
    BindTap(*_btnInfo, UiSound::Play_block_piece_a,
            [this] { DialogShopVipDescription::Open(ShopVipMst.Mst->Info); });
    BindTap(*_btnBuy, UiSound::Play_block_piece_a, [this] { onBtnBuyClicked(); });
}

void VipPassBanner::Set(const VipPass& offer) {
    ShopVipMst = offer;
    const Msg::EventShop& shop = *offer.EventShop;
    const bool isForMoney = shop.purchase_by() == Msg::PurchaseByCurrency;
    _textName->SetText(offer.Name());
    _imgIcon->LoadSprite(offer.Icon());
    // Cards are recycled, so both prices are switched each time; otherwise one of the last pass
    // could stay beside the new one.
    _Price->GetObject().SetActive(isForMoney);
    _GemPrice->GetObject().Parent()->SetActive(!isForMoney);
    if (isForMoney)
        _Price->SetText(ShopUtility::GetPriceString(shop.pc_id()));
    else
        _GemPrice->SetText(std::to_string(shop.gem_price()));
    _textTotalGem->GetObject().SetActive(offer.TotalGems() > 0);
    _textTotalGem->SetText(Localize("Shop_vip_text_10", offer.TotalGems()));
    _infoList->SetText(offer.Benefits());
    // Blocks a second payment while the first is still on its way.
    _btnBuy->SetInteractable(!ShopManager::IsOnItsWay(shop.pc_id()));
}

void VipPassBanner::onBtnBuyClicked() {
    if (!ShopVipMst.CheckDayLimit()) return;
    // The callbacks hold the dialog and not the card, because the list may give the card to
    // another pass before the answer comes. The card therefore has to lie inside a DialogShopVip,
    // as the result isn't checked for null.
    auto* dialog = GetObject().GetAbove<DialogShopVip>();
    OfferPurchase{.onStoreEnd =
                      [dialog] {
                          dialog->OnBought();
                          dialog->Close();
                      },
                  .goToGems =
                      [dialog] {
                          dialog->Close();
                          // In the town the shop has to be opened first.
                          if (!engine::Scenes::IsLoaded(TransitionManager::SHOP_SCENE))
                              OfferPurchase::OpenGemPage();
                      },
                  .onAnswer =
                      [dialog](Msg::ResultCode result) {
                          // The dialog closes after a refusal, too, unlike DialogVipPopup.
                          if (result == Msg::Success) dialog->OnBought();
                          dialog->Close();
                      }}
        .Buy(*dialog, *ShopVipMst.EventShop);
}

// --- The list --------------------------------------------------------------------------------------------

void ShopVipView::OnStart() {
    _topCellView = GameObjectUtil::CreateTemplate<VipPassBannerTop>("Shop/Vip/VipPassTop", &GetObject());
    _vipPassCellView = GameObjectUtil::CreateTemplate<VipPassBanner>("Shop/Vip/VipPass", &GetObject());
    ShopCells::RefreshWithOffers(*this);
    // The cell methods index shopVipInfoList, so it is filled before the first cells are asked
    // for.
    ReadOffers();
}

void ShopVipView::OnRefresh() {
    // The offers must be read before the reload, since a purchase can change both their number and
    // the player's type of pass.
    ReadOffers();
    _scroller->ReloadInPlace();
}

void ShopVipView::ReadOffers() {
    shopVipInfoList = VipPass::GetOffers();
    // Once a player with DAY_30 has bought DAY_365, the next reading removes the DAY_30 card and
    // lets DAY_30_Plus in.
    std::erase_if(shopVipInfoList,
                  [](const VipPass& offer) { return !IsMeantFor(offer.Mst->Id, OwnPass().VipType); });
}

int ShopVipView::GetNumberOfCells(engine::RecyclingList&) {
    // One more for the status cell, which is there even without any offers.
    return static_cast<int>(shopVipInfoList.size()) + 1;
}

float ShopVipView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    constexpr float WithoutPass = 34;  // how much lower the first cell is while the player has no pass
    if (dataIndex > 0) return ShopCells::Height(*_vipPassCellView);
    // Must agree with VipPassBannerTop::Refresh, which hides activeGo by the same test.
    return ShopCells::Height(*_topCellView) - (IsVip() ? 0 : WithoutPass);
}

engine::ListCell* ShopVipView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    if (dataIndex == 0) return ShopCells::Take(list, _topCellView, [](auto& top) { top.Refresh(); });
    return ShopCells::Take(list, _vipPassCellView, [&](auto& card) {
        // The status cell has index 0, so index 1 shows the first offer.
        card.Set(shopVipInfoList[static_cast<size_t>(dataIndex - 1)]);
    });
}

// --- The dialogs -----------------------------------------------------------------------------------------

void DialogShopVip::OnBought() {
    if (BannerVip) BannerVip->Refresh();
}

void DialogVipPopup::Init() {
    DialogBehaviour::Init();
    BindTap(*_btnBuy, UiSound::Play_block_piece_a, [this] { OnBuy(); });
}

void DialogVipPopup::SetShopMst(const VipPass& offer) {
    ShopVipMst = offer;
    _textName->SetText(offer.Name());
    _imgIcon->LoadSprite(offer.Icon());
    _infoList->SetText(offer.Benefits());
    ShopUtility::InitButtonWithPriceUI(_btnBuy->GetObject(), *offer.EventShop);
}

void DialogVipPopup::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // The event can come before SetShopMst has given the popup a pass; Mst is still null then.
    if (type == GameEventType::EventShopChanged && ShopVipMst.Mst)
        ShopUtility::InitButtonWithPriceUI(_btnBuy->GetObject(), *ShopVipMst.EventShop);
}

void DialogVipPopup::OnBuy() {
    if (!ShopVipMst.Mst || !ShopVipMst.CheckDayLimit()) return;
    // The popup closes when the store is done or the purchase has succeeded. After a refusal it
    // stays, so the player can try again.
    OfferPurchase{.onStoreEnd = [this] { Close(); },
                  .goToGems = OfferPurchase::OpenGemPage,
                  .onAnswer =
                      [this](Msg::ResultCode result) {
                          if (result == Msg::Success) Close();
                      }}
        .Buy(*this, *ShopVipMst.EventShop);
}

void DialogShopVipDescription::Open(std::string_view textId) {
    // The lambda copies the view and not its characters, so the text behind textId has to live
    // until the dialog is set up.
    DialogManager::Instance()->OpenOverlayDialog<DialogShopVipDescription>(
        DialogType::ShopVipDesc, [textId](auto& dialog) { dialog.SetInfo(Localize(textId)); });
}

}  // namespace game
