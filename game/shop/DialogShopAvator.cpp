/*
 * Lists what the avatar shop sells and takes a purchase through a confirming dialog.
 * ShopAvatarView reads the packs and the player's line-up in OnStart, then tells the list the
 * number, height and content of its cells, all based on one order: packs, timer, rows of cards. A
 * card holds either a line-up offer or a pack, and a non-null ShopMst.ItemMst marks the former. A
 * tap hands the offer and a refresh callback to DialogBuyAvatar, which goes through the store or
 * pays with gems, and runs the callback so that the card redraws itself.
 */
#include "game/shop/DialogShopAvator.h"

#include <algorithm>
#include <array>

#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Random.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/OfferPurchase.h"
#include "game/shop/SceneShop.h"
#include "game/shop/ShopUtility.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {
namespace {

// The reference points into the player's data, or to an empty static object while there is no
// player. Callers ask again on each use instead of keeping it, so they follow a change of player
// or line-up.
const IconShopDataShadow& LineUp() {
    static const IconShopDataShadow nothing;
    const Player* player = PlayerManager::Player();
    return player ? player->ItemAttr->IconShopData : nothing;
}

// The first item of a pack; nullptr for an empty pack. Small packs have no other item.
const ShopGiftPackItemData* FirstOf(const ShopGiftPackInfo& pack) {
    const auto& items = pack.ShownGroup();
    return items.empty() ? nullptr : &items.front();
}

}  // namespace

// --- An offer --------------------------------------------------------------------------------------------

void ShopAvatar::Awake() {
    ShopCells::RefreshWithOffers(*this);
    BindTap(*_btnGet, [this] { onBuyBtnClicked(); });
    BindTap(*_btnPreview, [this] {
        ShopUtility::OpenAvatarPreviewWindow(data, _btnPreview->GetObject(),
                                             GetObject().GetAbove<engine::ScrollView>()->GetObject());
    });
}

void ShopAvatar::Set(const AvatarShopData& offer) {
    ShopMst = offer;
    // A card can be reused for the other kind of offer. Each Set empties the other source, because
    // Refresh and onBuyBtnClicked choose by ShopMst.ItemMst alone and would sell the old item
    // otherwise.
    pack_ = {};
    data = ShopUtility::IconOf(offer.ItemMst->GetAvatarID());
    Refresh();
}

void ShopAvatar::Set(const ShopGiftPackInfo& pack) {
    ShopMst = {};
    pack_ = pack;
    // An empty pack keeps these values, type 1 and the defaults of the other members, so that
    // IconOf still gets a defined avatar.
    ShopAvatarId avatar{.Type = 1};
    if (const ShopGiftPackItemData* item = FirstOf(pack)) item->GetAvatar(avatar);
    data = ShopUtility::IconOf(avatar);
    Refresh();
}

void ShopAvatar::Refresh() {
    if (!ShopMst.ItemMst && !pack_.Mst) return;  // an unused card at the end of the last row
    avatarIcon->SetData(data);
    _TypeName->SetText(ShopUtility::GetAvatarTypeString(ShopUtility::getAvatarShopType(data)));
    const ShopAvatarMstBase* part = ShopMst.ItemMst;
    _ItemName->SetText(part ? part->GetItemName() : Localize(pack_.Mst->PackName));
    const ShopGiftPackItemData* item = part ? nullptr : FirstOf(pack_);
    const bool isOwned = part ? part->IsHold() : item && item->IsHold();
    // Exactly one of the three is active, and sold out wins over owned: a filler that the player
    // already has shows _btnSoldout, not _btnHold. Packs never count as sold out here, since Set
    // clears ShopMst for them.
    _btnSoldout->SetActive(ShopMst.IsSoldOut);
    _btnHold->SetActive(isOwned && !ShopMst.IsSoldOut);
    _btnGet->GetObject().SetActive(!isOwned && !ShopMst.IsSoldOut);
    if (part)
        ShopUtility::InitButtonWithPriceUIByGem(_btnGet->GetObject(), part->Price);
    else
        ShopUtility::InitButtonWithPriceUI(_btnGet->GetObject(), *pack_.EventShop);
}

void ShopAvatar::onBuyBtnClicked() {
    DialogManager::Instance()->OpenOverlayDialog<DialogBuyAvatar>(
        DialogType::ShopBuyAvatar, [this](auto& dialog) {
            // The dialog stores this callback and runs it long after the tap, so it goes through
            // Guard instead of being passed as a bare lambda with `this`.
            const auto bought = Guard([this] { Refresh(); });
            if (ShopMst.ItemMst)
                dialog.SetShopMst(*ShopMst.ItemMst, bought);
            else
                dialog.SetAvatarGiftPackData(pack_, bought);
        });
}

void ShopEventAvatarIconView::SetShopMst(const ShopGiftPackInfo& pack) {
    _OneItem->Set(pack);
    const bool isEnding = ShopManager::HaveEventShopRemainTime(*pack.EventShop);
    // Switched both ways, because a recycled cell may still show the time of the pack it held
    // before.
    _Time->GetObject().SetActive(isEnding);
    if (isEnding) _Time->SetEndTime(ShopManager::GetEnd(*pack.EventShop));
}

// --- The list --------------------------------------------------------------------------------------------

void ShopAvatarView::OnStart() {
    rowTemplate_ = GameObjectUtil::CreateTemplate<ShopAvatarListView>("Shop/AvatarInfoList", &GetObject());
    _shopEventAvatarCellView =
        GameObjectUtil::CreateTemplate<ShopEventAvatarIconView>("Shop/EventMainAvatarInfo", &GetObject());
    _shopEventAvatarManyCellView =
        GameObjectUtil::CreateTemplate<RecommendBannerView>("Shop/BannerRecommendItem", &GetObject());
    _AvatarShopTimePrefab = GameObjectUtil::CreateTemplate<ShopTime>("Shop/AvatarShopTime", &GetObject());
    // Packs and line-up are read here and not in OnRefresh, which redraws the same lists.
    // ReadLineUp only appends, so it expects an empty _shopItemList.
    _eventShopItemList = ShopManager::GetGiftPacks(ShopPlace::AVATAR_SHOP);
    ReadLineUp();
}

// Shows four offers. When the server names fewer, random borders and pins fill the row, marked as sold out.
void ShopAvatarView::ReadLineUp() {
    constexpr size_t Size = 4;
    const ShopMstDataManager& rules = *ShopMstDataManager::Instance();
    const std::array<int32_t, Size> ids{LineUp().Item1, LineUp().Item2, LineUp().Item3, LineUp().Item4};
    for (const int32_t id : ids)
        if (const ShopAvatarMstBase* offer = id ? rules.GetAvatarOffer(id) : nullptr)
            _shopItemList.push_back({offer, false});

    // Leaves out what the server has named, so a filler can't show a real offer a second time as
    // sold out. The pointers lead into the tables of ShopMstDataManager, which have to outlive the
    // cards.
    const auto othersOf = [&ids](const auto& table) {
        std::vector<const ShopAvatarMstBase*> others;
        for (const ShopAvatarMstBase& row : table)
            if (std::ranges::find(ids, row.GetTypeId()) == ids.end()) others.push_back(&row);
        return others;
    };
    const std::array kinds{othersOf(rules.ShopBorderMstList), othersOf(rules.ShopPinMstList)};
    // Picks a random element by index, so the list must not be empty. The upper bound is the size
    // itself and has to be exclusive.
    const auto any = [](const auto& list) -> const auto& {
        return list[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(list.size())))];
    };
    // Without this check the loop below would never end when both tables have nothing left to
    // offer.
    const bool isAny = std::ranges::any_of(kinds, [](const auto& others) { return !others.empty(); });
    // Draws the kind first and then the item, so borders and pins are equally likely however long
    // their tables are. With 10 borders and 2 pins, a given pin comes up in 1 of 4 draws, a given
    // border in 1 of 20. An empty kind is drawn again. Two offers from the server leave two places
    // to fill, and the same filler may come twice.
    while (isAny && _shopItemList.size() < Size)
        if (const auto& others = any(kinds); !others.empty()) _shopItemList.push_back({any(others), true});
}

void ShopAvatarView::OnRefresh() { _scroller->ReloadData(); }

bool ShopAvatarView::isHaveAvatarShopTime() const { return LineUp().ExpiredTime != 0; }

int ShopAvatarView::GetNumberOfCells(engine::RecyclingList&) {
    // The bool counts as 0 or 1. Two packs and a timer put the first row of cards at index 3;
    // without the timer it is at index 2.
    return Packs() + isHaveAvatarShopTime() + RowsFor(_shopItemList.size(), rowTemplate_->IconCount());
}

static bool IsSmall(const ShopGiftPackInfo& pack) {
    // Counts both groups, so one item in each makes a pack large. Height and cell are both chosen
    // by this test; if they differed, a cell would get the height of the other template.
    return pack.ItemMst->Group1ItemList.size() + pack.ItemMst->Group2ItemList.size() < 2;
}

float ShopAvatarView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    if (dataIndex < Packs())
        return IsSmall(_eventShopItemList[static_cast<size_t>(dataIndex)])
                   ? ShopCells::Height(*_shopEventAvatarCellView)
                   : ShopCells::Height(*_shopEventAvatarManyCellView);
    // Without a timer, the index right after the packs is already a row of cards.
    return dataIndex == Packs() && isHaveAvatarShopTime() ? ShopCells::Height(*_AvatarShopTimePrefab)
                                                          : ShopCells::Height(*rowTemplate_);
}

engine::ListCell* ShopAvatarView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    if (dataIndex < Packs()) {
        const ShopGiftPackInfo& pack = _eventShopItemList[static_cast<size_t>(dataIndex)];
        const auto show = [&pack](auto& cell) { cell.SetShopMst(pack); };
        if (IsSmall(pack)) return ShopCells::Take(list, _shopEventAvatarCellView, show);
        return ShopCells::Take(list, _shopEventAvatarManyCellView, show);
    }
    if (dataIndex == Packs() && isHaveAvatarShopTime())
        return ShopCells::Take(list, _AvatarShopTimePrefab,
                               [](auto& time) { time.SetEndTime(LineUp().ExpiredTime); });
    return ShopCells::Take(list, rowTemplate_, [&](auto& row) {
        // Turns the list index into a row number. With two packs and a timer, index 3 gives 3 - 2
        // - 1 = 0, the first row.
        row.Refresh(_shopItemList, dataIndex - Packs() - isHaveAvatarShopTime());
    });
}

// --- Buying ----------------------------------------------------------------------------------------------

void DialogBuyAvatar::Init() {
    DialogBehaviour::Init();
    BindTap(*_BtnBuy, [this] { onBuyButtonClicked(); });
    BindTap(*_BtnClose, UiSound::Play_ui_cancel, [this] { Close(); });
}

void DialogBuyAvatar::SetShopMst(const ShopAvatarMstBase& offer, Action onBought) {
    // Only the pointer is kept, so the offer must outlive the dialog. Once it is set, the later
    // steps treat the purchase as a line-up offer paid with gems and ignore avatarData.
    shopMst = &offer;
    Show(ShopUtility::IconOf(offer.GetAvatarID()), offer.GetItemName(), std::move(onBought));
    ShopUtility::InitButtonWithPriceUIByGem(_BtnBuy->GetObject(), offer.Price);
}

void DialogBuyAvatar::SetAvatarGiftPackData(const ShopGiftPackInfo& pack, Action onBought) {
    avatarData = pack;
    Show(ShopUtility::GetAvatar(*pack.ItemMst), Localize(pack.Mst->PackName), std::move(onBought));
    ShopUtility::InitButtonWithPriceUI(_BtnBuy->GetObject(), *pack.EventShop);
}

// The dialog closes when the store's purchase has arrived, so that the player can't pay twice.
void DialogBuyAvatar::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // A line-up offer leaves avatarData without an EventShop, so this event doesn't concern it.
    if (type != GameEventType::EventShopChanged || !avatarData.EventShop) return;
    ShopUtility::InitButtonWithPriceUI(_BtnBuy->GetObject(), *avatarData.EventShop);
    const ShopGiftPackItemData* item = FirstOf(avatarData);
    if (item && item->IsHold()) Close();
}

void DialogBuyAvatar::Show(const AvatarIconData& avatar, const std::string& name, Action onBought) {
    data = avatar;
    onBuySuccessful = std::move(onBought);
    _AvatarIcon->SetData(avatar);
    _TypeName->SetText(ShopUtility::GetAvatarTypeString(ShopUtility::getAvatarShopType(avatar)));
    _ItemName->SetText(name);
}

void DialogBuyAvatar::onBuyButtonClicked() {
    if (!shopMst && !avatarData.EventShop) return;
    // Only packs can cost real money. The dialog stays open after this call, and OnGameEvent
    // closes it once the item is owned.
    if (!shopMst && avatarData.EventShop->purchase_by() == Msg::PurchaseByCurrency) {
        VobSDKLogin::Instance()->BuyItem(std::to_string(avatarData.EventShop->pc_id()), Guard([this] {
                                             if (onBuySuccessful) onBuySuccessful();
                                         }));
        return;
    }
    const int32_t price = shopMst ? shopMst->Price : avatarData.EventShop->gem_price();
    const int32_t type = shopMst ? shopMst->GetPackObjType() : ShopUtility::GetAvatarpackPackType(data);
    // Checked before anything is sent: too few gems lead to an offer of gems, and any other
    // refusal is shown by the name of its code.
    const Msg::ResultCode code = ShopManager::CanBuy(type, price);
    if (code == Msg::GemIsNotEnough)
        OfferPurchase::OfferGems(Guard([this] { GoToGems(); }));
    else if (code == Msg::Success)
        StartRoutine(BuyProcess());
    else
        OverlayDialogConfirm::Open(MessageStyle::Ok, Localize(ResultCodeName(code)));
}

void DialogBuyAvatar::GoToGems() {
    auto* avatars =
        dynamic_cast<DialogShopAvator*>(DialogManager::Instance()->GetDialog(DialogType::ShopAvator));
    // When the avatar dialog isn't there, nothing happens and this dialog stays open.
    if (!avatars) return;
    avatars->OnGemAddBtnClicked();
    Close();
}

engine::Routine DialogBuyAvatar::BuyProcess() {
    Msg::PurchaseReq message;
    message.set_shop_type(shopMst ? Msg::ShopType_IconShop : Msg::ShopType_EventShop);
    // The two kinds of offer have separate ids, so shop_type and id must be chosen by the same
    // test.
    message.set_id(shopMst ? shopMst->GetTypeId() : avatarData.EventShop->id());
    const auto request = WebApiRequest<Msg::PurchaseAns>::Request(message);
    co_await *request;
    // After an error the dialog stays open and the callback isn't run, so the player can try
    // again.
    if (request->IsError) {
        WebApiResponseErrorHandler::HandleSimpleErrorOverlay(request->Result);
        co_return;
    }
    if (onBuySuccessful) onBuySuccessful();
    Close();
}

}  // namespace game
