/*
 * Sells one row of the shop's tables through a confirmation dialog, in variants for a single
 * resource, a chosen number of battle items, and extra room up to a limit. SetData comes first: it
 * stores the row through SetRow and fills the texts. A tap on the buy button then checks the price
 * on the client and starts the variant's BuyProcess, which hands its shop type and count to the
 * shared Purchase routine. The dialog for recommended offers stands apart: it knows just an id,
 * checks nothing beforehand and leaves the decision to the server's answer.
 */
#include "game/shop/ShopBuyDialogs.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/OfferPurchase.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopManager.h"
#include "game/sound/PostSound.h"

using engine::Routine;

namespace game {
namespace {

constexpr engine::Color TooDear{1, 0, 0, 1};

void Tell(std::string_view textId) { OverlayDialogConfirm::Open(MessageStyle::Ok, Localize(textId)); }

// Relies on the order of the protocol's enum: a type with a value between these two counts as
// stamina too.
bool IsStamina(int32_t type) {
    return type >= Msg::PackObjType_FullQuestStamina && type <= Msg::PackObjType_FullPvpStamina;
}

// Tells the player why he can't buy, and waits until he has read it. If he lacks gems or resources, the
// message leads to the shop's page for them.
Routine ShowRefusal(Msg::ResultCode result) {
    // Just these two results lead on to a page of the shop. The others get a plain message.
    if (result != Msg::GemIsNotEnough && result != Msg::ResourcesIsNotEnough) {
        co_await OverlayDialogConfirm::Tell(WebApiResponseErrorHandler::GetErrorMessage(result));
        co_return;
    }
    // The error handler reports through a callback, which a routine can't await. The signal joins
    // the two, so that the caller doesn't go on and close its dialog before the player has
    // answered.
    const engine::Signal answered;
    WebApiResponseErrorHandler::HandleSimpleErrorOverlay(result, [answered] { answered.Raise(); });
    co_await answered;
}

}  // namespace

// --- ShopBuyDialog ---------------------------------------------------------------------------------------

void ShopBuyDialog::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnBuy, [this] { OnBuy(); });
}

// Keeps the row's address, not a copy, so the row must outlive the dialog.
void ShopBuyDialog::SetRow(const ShopItemMst& row, ShopTopView* shop, std::function<void()> onBought) {
    _shopMst = &row;
    shopTopView = shop;
    onBuySuccessful = std::move(onBought);
    _itemName->SetText(row.GetItemName());
    _itemDescription->SetText(row.GetItemDescription());
    _icon->SetSprite(ShopItemInfoView::IconOf(row.Item.ObjectType, row.Item.ObjectID));
    PostVoice("Play_SYS_0014");
}

void ShopBuyDialog::ShowAmounts(engine::Text& before, engine::Text& after, int32_t count) const {
    const ShopManager::Amount amount =
        ShopManager::GetValue(Row().Item.ObjectType, Row().Item.ObjectID, count);
    before.SetText(std::to_string(amount.Before));
    after.SetText(std::to_string(amount.After));
}

// Checks the price of the whole count, so three pieces need the gems for three. A code other than
// success or missing gems is shown through its own name, which serves as the text id.
void ShopBuyDialog::OnBuy() {
    // A tap before SetRow does nothing, as there is no row to take a price from.
    if (!_shopMst) return;
    const Msg::ResultCode code = ShopManager::CanBuy(Row().Item.ObjectType, Row().GetPrice(Count()));
    if (code == Msg::GemIsNotEnough)
        OverlayDialogConfirm::Open(MessageStyle::YesNo, Localize("GachaScreensFlow_text_18"), {},
                                   Guard([this] {
                                       // The dialog may have no shop view to turn to. A yes then
                                       // just closes it.
                                       if (shopTopView)
                                           shopTopView->ChangePageCategory(ShopPageCategory::Gem);
                                       Close();
                                   }),
                                   {});
    else if (code == Msg::Success)
        StartRoutine(BuyProcess());
    else
        Tell(ResultCodeName(code));
}

// Waits for the server, then closes the dialog after success and failure alike, before any message
// opens. The callback runs only after success.
Routine ShopBuyDialog::Purchase(int32_t shopType, int32_t count) {
    Msg::PurchaseReq message;
    message.set_shop_type(static_cast<Msg::ShopType>(shopType));
    message.set_id(Row().Id);
    message.set_num(count);
    const auto request = WebApiRequest<Msg::PurchaseAns>::Request(message);
    co_await *request;
    Close();
    if (request->IsError) {
        WebApiResponseErrorHandler::HandleSimpleErrorOverlay(request->Result);
        co_return;
    }
    // The callback may be empty, as it is by default in DialogShopBuyItem::SetData.
    if (onBuySuccessful) onBuySuccessful();
    Tell(IsStamina(Row().Item.ObjectType) ? "Shop_text_57" : "Shop_text_49");
}

// --- One at a time ---------------------------------------------------------------------------------------

void DialogShopBuyResource::SetData(const ShopItemMst& row, ShopTopView* shop,
                                    std::function<void()> onBought) {
    SetRow(row, shop, std::move(onBought));
    _itemMoneyNum->SetText(std::to_string(row.GetPrice(1)));
    // Reads the row that SetRow has stored, so it can't come before that call.
    ShowAmounts(*_Original, *_After, 1);
}

Routine DialogShopBuyResource::BuyProcess() { co_await Purchase(Msg::ShopType_ResourcesShop, 0); }

// --- As many as the player wants -------------------------------------------------------------------------

void DialogShopBuyItem::Init() {
    ShopBuyDialog::Init();
    // The tap itself checks no limit. ChangeCount has already disabled the button if one more
    // isn't allowed.
    BindDelayedTap(*_btnAddItem, [this] { ChangeCount(_buyCount + 1); });
    // Never goes below one: from 2 the count falls to 1, and from 1 it would be 0, which max lifts
    // back to 1.
    BindDelayedTap(*_btnReduceItem, [this] { ChangeCount(std::max(_buyCount - 1, 1)); });
}

void DialogShopBuyItem::SetData(const ShopItemMst& row, ShopTopView* shop, std::function<void()> onBought) {
    SetRow(row, shop, std::move(onBought));
    if (_holdNum)
        _holdNum->SetText(std::to_string(
            PlayerManager::Player()->ItemAttr->GetItemNum(Msg::BattleItem, row.Item.ObjectID)));
    // Puts the count back to one and fills the texts that depend on it, including those that a
    // subclass adds in refreshBuyNumInfo. Before SetRow it would return without doing anything.
    ChangeCount(1);
}

void DialogShopBuyItem::ChangeCount(int32_t count) {
    if (!HasRow()) return;
    _buyCount = count;
    // Asks about the next step, not the present count: at 4 the button stays on only if 5 is
    // allowed.
    refreshBtnAddItem(checkIfCanAddItem(count + 1));
    refreshBuyNumInfo();
}

// The count, not the price, turns red when the player's gems don't cover the total; gems equal to
// the price are enough. The colour blocks nothing: the refusal comes from OnBuy.
void DialogShopBuyItem::refreshBuyNumInfo() {
    const int32_t price = Row().GetPrice(_buyCount);
    _gemNum->SetText(std::to_string(price));
    _itemBuyNum->SetText(engine::Format("×{0}", _buyCount));
    _itemBuyNum->SetColor(PlayerManager::Player()->BaseAttr->Gem() < price ? TooDear
                                                                           : engine::Color::White());
}

void DialogShopBuyItem::refreshBtnAddItem(bool canAdd) {
    constexpr engine::Color Greyed{200 / 255.f, 200 / 255.f, 200 / 255.f, 0.5f};
    _btnAddItem->SetInteractable(canAdd);
    // The button's first child must carry an Image, or there is nothing to colour here.
    _btnAddItem->GetObject().Child(0).Get<engine::Image>()->SetColor(canAdd ? engine::Color::White()
                                                                            : Greyed);
}

Routine DialogShopBuyItem::BuyProcess() { co_await Purchase(Msg::ShopType_BattleItemsShop, Count()); }

// --- Up to a limit ---------------------------------------------------------------------------------------

void DialogShopBuyMultiResource::refreshBuyNumInfo() {
    DialogShopBuyItem::refreshBuyNumInfo();
    ShowAmounts(*_Original, *_After, Count());
}

// Takes the whole count to buy, not the step. For heroes each purchase adds several places: with
// 20 extra places, 5 per purchase and a limit of 40, a count of 4 gives 40 and passes, while 5
// gives 45 and fails. Each other type counts as room for parties, where a purchase adds one.
bool DialogShopBuyMultiResource::checkIfCanAddItem(int32_t count) const {
    const auto& own = PlayerManager::Player()->BaseAttr->BaseData;
    const PlayerSystemConst& rules = GameRules();
    if (Row().Item.ObjectType == Msg::PackObjType_CharacterCapacity)
        return own.ExtraCharaNum + count * rules.IncreaseCharaNumPerPurchase <= rules.MaxExtraCharaNum;
    return own.ExtraDeckNum + count <= rules.MaxExtraDeckNum;
}

// Room belongs to the resources shop, so the base class's shop type for battle items would be
// wrong here. The chosen count is sent all the same.
Routine DialogShopBuyMultiResource::BuyProcess() { co_await Purchase(Msg::ShopType_ResourcesShop, Count()); }

// --- By the offer's id alone -----------------------------------------------------------------------------

void DialogShopBuyRecommend::Init() {
    ClosableDialog::Init();
    // There is no row and so no price to check first. A refusal arrives with the server's answer.
    BindDelayedTap(*_btnBuy, [this] { StartRoutine(BuyProcess()); });
    BindDelayedTap(*_btnAddItem, UiSound::Play_ui_select_c, [this] { ++_buyCount; });
    BindDelayedTap(*_btnReduceItem, UiSound::Play_ui_select_d,
                   [this] { _buyCount = std::max(_buyCount - 1, 1); });
}

void DialogShopBuyRecommend::SetData(int32_t shopId) {
    _shopMstId = shopId;
    PostVoice("Play_SYS_0014");
}

// Destroys the object in the fade's callback, not at once, so that it still exists while it fades.
bool DialogShopBuyRecommend::Close() {
    FadeOut([this] { GetObject().Destroy(); });
    return true;
}

// Unlike Purchase, this keeps the dialog open until the player has dealt with a refusal, and then
// closes it whatever the result. An error that comes with a logout gets no message here.
Routine DialogShopBuyRecommend::BuyProcess() {
    Msg::PurchaseReq message;
    message.set_id(_shopMstId);
    const auto request = WebApiRequest<Msg::PurchaseAns>::Request(message);
    co_await *request;
    if (request->IsError && !request->IsLogout) co_await ShowRefusal(request->Result);
    Close();
}

}  // namespace game
