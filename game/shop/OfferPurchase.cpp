/*
 * Takes one of three ways to buy an offer: the store for money, a question when gems are short, or
 * a request to the server for gems. Each way reports through its own callback, and all are tied to
 * the owner, by Guard or by running as its routine.
 */
#include "game/shop/OfferPurchase.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/PostSound.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {
namespace {

// Takes its arguments by value, because the routine goes on after Buy has returned, when the
// caller's objects may be gone.
engine::Routine BuyForGems(int32_t id, std::function<void(Msg::ResultCode)> onAnswer) {
    Msg::PurchaseReq message;
    message.set_shop_type(Msg::ShopType_EventShop);
    message.set_id(id);
    const auto request = WebApiRequest<Msg::PurchaseAns>::Request(message);
    co_await *request;
    // Passes on every result, failures included, so the receiver has to check it.
    if (onAnswer) onAnswer(request->Result);
}

}  // namespace

// A balance equal to the price is enough: with 300 gems an offer for 300 is requested, with 299
// the question appears.
void OfferPurchase::Buy(engine::Component& owner, const Msg::EventShop& shop) const {
    if (shop.purchase_by() == Msg::PurchaseByCurrency)
        VobSDKLogin::Instance()->BuyItem(std::to_string(shop.pc_id()), owner.Guard([end = onStoreEnd] {
            if (end) end();
        }));
    else if (PlayerManager::Player()->BaseAttr->Gem() < shop.gem_price())
        OfferGems(owner.Guard([go = goToGems] {
            if (go) go();
        }));
    else
        owner.StartRoutine(BuyForGems(shop.id(), onAnswer));
}

void OfferPurchase::OfferGems(std::function<void()> goThere) {
    OverlayDialogConfirm::Open(MessageStyle::YesNo, Localize("GachaScreensFlow_text_18"), {},
                               std::move(goThere), {});
    PostVoice("Play_SYS_0004");
}

void OfferPurchase::OpenGemPage() { OpenShop(ShopSceneParamer::Display::Gem); }

}  // namespace game
