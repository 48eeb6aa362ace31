#include "sdk/account/VobSDKLogin.h"

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/PlayerDataNeighbours.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "framework/DialogManager.h"
#include "framework/StringExtension.h"
#include "framework/dialog/MessageBox.h"
#include "framework/dialog/OverlayDialogs.h"
#include "sdk/PlyxEventManager.h"
#include "sdk/VobAdvertisementSDK.h"
#include "sdk/VobPayment.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobLogin.h"

namespace game {

using engine::Log;

namespace {

constexpr const char* BoundTooOften = "111303";  // the binding was cancelled too many times
constexpr const char* AccountLocked = "911";     // of the error below the reported one

}  // namespace

// --- Start -----------------------------------------------------------------------------------------------

void VobSDKLogin::Initialize() {
    if (isInit_) return;
    VobSDK::shareInstance();
    InitVobSDK();
}

void VobSDKLogin::InitVobSDK() {
    Log::Info("AAA Init SDK");
    isInit_ = false;
    State = LoginState::Logining;
    VobLogin::Instance()->setCheckStateBox({});
    VobSDK& sdk = VobSDK::shareInstance();
    sdk.loadParamFromConfig();
    VobAdvertisementSDK::shareInstance().initialized(
        [this] { VobSDK::shareInstance().initialize([this] { OnVobSDKInit(); }); });
    sdk.setServerID(1);
    sdk.setCharID(1);
}

void VobSDKLogin::OnVobSDKInit() {
    Log::Info("AAA Before Session check");
    // The sign-in that follows tells the player.
    VobLogin::Instance()->setLoginDelegate([](const VobSession&) { Log::Info("AAA onExpired"); });
    Log::Info("AAA After Session check");
    VobSDK::shareInstance().loadAppConfig("server_config", [this](const VobException&, const VobAppConfig&) {
        LoadAppConfigTime = engine::Clock::RealSeconds();
        Log::Info("OnAppConfigLoadFinished");
        isInit_ = true;
    });
}

void VobSDKLogin::Restart() {
    VobAdvertisementSDK::shareInstance().setupGameID();
    OnVobSDKInit();
}

// --- Signing in ------------------------------------------------------------------------------------------

void VobSDKLogin::Login() {
    if (!isInit_) return;
    VobSDK::RunInMainThread([this] {
        VobLogin::Instance()->AutoLogin([this](const VobException& error, const VobSession& session) {
            onLoginFinished(error, session);
        });
    });
}

void VobSDKLogin::onLoginFinished(const VobException& error, const VobSession& session) {
    if (!session.isNull() && error.isNone()) {
        VobPushNotification::shareInstance().initialize();
        return OnloginSuccessful();
    }
    // A session that is taken up again doesn't wait for this: the game's own server judges what it has.
    if (State == LoginState::Successful) return;
    if (session.isNull() && error.isNone()) {
        ShowFailure("SessionExpired", LoginState::SESSION_EXPIRED);
    } else if (error.getCode() == BoundTooOften) {
        ShowFailure("CancelBindTooManyTime", LoginState::LoginFailure);
    } else if (error.getUnderlyingException().getCode() == AccountLocked) {
        ShowFailure("AccountLockout", LoginState::Account_Locked);
    } else {
        ShowFailure(engine::Format(StringExtension::Localize("LoginFailure"), error.getCode()),
                    LoginState::LoginFailure);
    }
}

// State stays as it is until the player has read it.
void VobSDKLogin::ShowFailure(const std::string& text, LoginState state) {
    auto* dialogs = DialogManager::Instance();
    const auto* dialog = !dialogs ? nullptr
                                  : dialogs->CreateOkYesNoDialog(MessageStyle::Ok, "Option_text_39", text,
                                                                 [this, state] { State = state; }, {}, {});
    if (!dialog) State = state;
}

void VobSDKLogin::OnloginSuccessful() {
    Log::Info("ServiceUrl:{0}", engine::System::WithoutQuery(VobURLBundle::shareInstance().serviceURL()));
    VobAccountManagementGuideline::Instance()->loadUserFromServerOrCache(
        [this](const VobException& error, const VobUserProfile&) {
            if (!error.isNone()) {
                if (State != LoginState::Successful) State = LoginState::LoginFailure;
                return;
            }
            State = LoginState::Successful;
            // The store's items come meanwhile. It sells to the account that it was started for.
            VobPayment& store = *VobPayment::Instance();
            if (store.GetVobGameItems().empty() || store.Buyer() != VobSession::currentSession().getVobId())
                store.initialize({});
        });
    GameEvent::Remove(purchases_);
    purchases_ = GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject& object) {
        OnGameEventOccured(type, param, object);
    });
}

// --- Purchases -------------------------------------------------------------------------------------------

void VobSDKLogin::OnGameEventOccured(GameEventType type, int64_t, const GameEventObject& object) {
    if (type == GameEventType::BUY_GIFT_PACK) {
        ShowPurchase(*std::any_cast<const Msg::MarketPurchaseResultNotify*>(object));
    } else if (type == GameEventType::BUY_GEM) {
        const auto& answer = *std::any_cast<const Msg::PurchaseAns*>(object);
        // The pages of resources and items show theirs themselves.
        if (answer.shop_type() != Msg::ShopType_ResourcesShop &&
            answer.shop_type() != Msg::ShopType_BattleItemsShop)
            ShowPurchase(answer);
    }
}

template <class Answer>
void VobSDKLogin::ShowPurchase(const Answer& answer) {
    const auto tell = [](const std::string& text) {
        OverlayDialogConfirm::Open(MessageStyle::Ok, text, {}, {}, {});
    };
    if (answer.result() != Msg::Success) {
        tell(engine::Format("{0}:{1}", StringExtension::Localize("Shop_text_50"),
                            Msg::ResultCode_Name(answer.result())));
        return GameEvent::Trigger(GameEventType::EventShopChanged);
    }
    const int32_t pack = answer.pack_id();
    if (ShopVipMst::IsShopVipMstID(pack) || pack == ShopConditionMst::GrowthFundPack) {
        tell(StringExtension::Localize("Shop_text_49"));
    } else {
        PlayerDataNeighbours::Get().ShowBought(&answer);
    }
    PlyxEventManager::Instance()->sendPurchaseFirst();
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

}  // namespace game
