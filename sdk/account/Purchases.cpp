#include "sdk/account/VobSDKLogin.h"

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Log.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "sdk/PlyxEventManager.h"
#include "sdk/VobPayment.h"

namespace game {
namespace {

void Tell(const std::string& text) { OverlayDialogConfirm::Open(MessageStyle::Ok, text); }

void LogItems(const std::vector<VobGameItem>& items) {
    engine::Log::Info("OnGameItemLoad");
    for (const VobGameItem& item : items) {
        const VobGameItemPurchase price = item.getPurchase();
        engine::Log::Info("Name = {0} ID {1} price = {2}{3} Point = {4} Free Point = {5}", item.getTitle(),
                          item.getId(), price.getCurrentShopPriceCode(), price.getCurrentShopPirce(),
                          item.getPoint(), item.getFreePoint());
    }
}

// Restores the connection while the player waits for goods in the shop or the town. The server reports them
// over it, but the store's own window may have cut it, and these scenes send no request that would restore
// it.
engine::Routine ReconnectForPurchase(std::string pcId) {
    constexpr float Pause = 30;  // seconds
    const auto isWaitedFor = [&pcId] { return VobPayment::Instance()->IsOnItsWay(pcId); };
    while (isWaitedFor()) {
        co_await engine::Seconds(Pause);
        const Player* player = PlayerManager::Player();
        const TransitionManager* transition = TransitionManager::Instance();
        const bool isThere = player && transition && !transition->IsBusy() &&
                             (transition->CurrentSceneName() == TransitionManager::BUILDING_SCENE ||
                              engine::Scenes::IsLoaded(TransitionManager::SHOP_SCENE));
        if (isThere && isWaitedFor() && !player->IsConnected() && !ServerRequests::Instance()->AreOpen())
            co_await *WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
    }
}

}  // namespace

void VobSDKLogin::CheckShopItemIfLegal(Action onFin) {
    VobPayment& store = *VobPayment::Instance();
    // The store sells only to the account for which it was started.
    if (!store.GetVobGameItems().empty() && store.Buyer() == VobSession::currentSession().getVobId()) {
        if (onFin) onFin();
        return;
    }
    // The store may call back twice: with the items that it remembers, and with the present ones.
    store.initialize(
        [waiting = std::make_shared<Action>(std::move(onFin))](const std::vector<VobGameItem>& items) {
            LogItems(items);
            if (const Action ended = std::exchange(*waiting, {})) ended();
        });
}

void VobSDKLogin::BuyItem(const std::string& pcId, Action onFin) {
    const bool hasBegun =
        VobPayment::Instance()->buyItem(pcId, [pcId, onFin](const VobException& error, bool isCancelled) {
            CoroutineBehaviour::StartProcess(ReconnectForPurchase(pcId));
            if (onFin) onFin();
            if (error.isOccurred() && !isCancelled) Tell(Localize("Shop_text_50"));
        });
    if (!hasBegun && onFin) onFin();
}

void VobSDKLogin::OnGameEventOccured(GameEventType type, int64_t, const GameEventObject& object) {
    if (type == GameEventType::LoginEnded) {
        GameEvent::Trigger(GameEventType::EventShopChanged);  // the offers have come anew
    } else if (type == GameEventType::BUY_GIFT_PACK) {
        const auto& result = *std::any_cast<const Msg::MarketPurchaseResultNotify*>(object);
        // The server repeats reports that may have been lost with a connection.
        if (!result.sn().empty() && !reportedOrders_.insert(result.sn()).second) return;
        VobPayment::Instance()->OnDelivered(std::to_string(result.pc_id()));
        CoroutineBehaviour::StartProcess(ShowOnArrival(result));
    } else if (type == GameEventType::BUY_GEM) {
        const auto& answer = *std::any_cast<const Msg::PurchaseAns*>(object);
        // The shop's pages of resources and items show the results of their purchases themselves.
        const bool isShownThere = answer.shop_type() == Msg::ShopType_ResourcesShop ||
                                  answer.shop_type() == Msg::ShopType_BattleItemsShop;
        // A purchase that is tried again hasn't failed.
        if (!isShownThere && !ServerRequests::HandlesResult(answer.result())) ShowPurchase(answer);
    }
}

// Shows what was bought as soon as the player is in the game: earlier purchases are reported at the login
// already.
engine::Routine VobSDKLogin::ShowOnArrival(Msg::MarketPurchaseResultNotify result) {
    const auto buyer = [] { return PlayerManager::Player() ? PlayerManager::Player()->VobId : 0; };
    const int64_t account = buyer();
    const auto isOnTheWay = [] {
        const TransitionManager* transition = TransitionManager::Instance();
        return transition && (transition->IsInBootOrTitle() || transition->IsBusy());
    };
    if (GameHooks::Get().IsLoggedIn())
        while (isOnTheWay()) co_await engine::NextFrame();
    if (buyer() != account) {
        reportedOrders_.erase(result.sn());  // another player has logged in
        co_return;
    }
    ShowPurchase(result);
    // Any request confirms to the server that its report has arrived.
    if (Player* player = PlayerManager::Player()) player->SendSyncMsgToServer();
}

template <class Answer>
void VobSDKLogin::ShowPurchase(const Answer& answer) {
    if (answer.result() != Msg::Success) {
        Tell(engine::Format("{0}:{1}", Localize("Shop_text_50"), ResultCodeName(answer.result())));
        return GameEvent::Trigger(GameEventType::EventShopChanged);
    }
    const int32_t pack = answer.pack_id();
    if (ShopVipMst::IsShopVipMstID(pack) || pack == ShopConditionMst::GrowthFundPack) {
        Tell(Localize("Shop_text_49"));
    } else {
        PlayerDataHooks::Get().ShowBought(&answer);
    }
    PlyxEventManager::Instance()->sendPurchaseFirst();
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

}  // namespace game
