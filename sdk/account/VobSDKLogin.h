#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "data/protocol/AccountLogin.h"
#include "engine/objects/Routine.h"
#include "framework/util/GameEvent.h"
#include "framework/util/Singleton.h"
#include "sdk/VobObject.h"
#include "sdk/account/VobAgreementSigning.h"
#include "sdk/account/VobSession.h"

namespace Msg {
class MarketPurchaseResultNotify;
}

namespace game {

// The game's one entry to everything about the player's account. The boot starts it and waits for IsInit; the
// session signs in with it and reads the outcome in State.
class VobSDKLogin : public Singleton<VobSDKLogin> {
public:
    using Action = std::function<void()>;
    using LoginType = VobSDKConstant::VobLoginType;

    // --- The start, and signing in: VobSDKLogin.cpp ---
    using LoginState = AccountLoginState;
    LoginState State = LoginState::Logining;
    // Seconds of real time since the start, when the last app configuration came.
    double LoadAppConfigTime = 0;

    void Initialize();  // does nothing when IsInit()
    bool IsInit() const { return isInit_; }
    void Login();
    void Restart();

    // --- Agreements: VobSDKLogin.cpp ---
    using Agreements = std::map<VobAgreementType, VobAgreement>;
    bool needShowAgreement = false;                    // the account has to sign anew
    VobAgreementSigning mVobAgreementSigning;          // none before the first sign-in
    VobAgreementSigningFile mVobAgreementSigningFile;  // what would be signed, and its texts
    Agreements showAgreementDict;                      // the agreements in that file
    // Passes all agreements of the account to `onFin`, perhaps within the call; none when they can't be
    // loaded now.
    void LoadAssignedAggremment(std::function<void(const Agreements& agreements)> onFin);
    const VobAgreement* GetVobAgreement(VobAgreementType type) const;  // of the loaded agreements

    // --- Other accounts: AccountSwitching.cpp ---
    enum class BindFailureCode : int32_t {
        IS_BINDED = 0,  // the login belongs to another account
        OPERATION_ERROR = 1,
        CANCEL_BIND_TOO_MANY_TIME = 2,
        TOKEN_ERROR = 3,  // the player has left the login
    };
    enum class BoundState : int32_t {
        NONE = 0,
        DEVICE = 1,
        OTHER_DEVICE = 2,
        FACEBOOK = 3,
        GOOGLE_PLAY = 4,
        GAME_CENTER = 5,
        EMAIL = 6,
        APPLE_ACCOUNT = 7
    };
    // The logins that players can choose here, in this order.
    static constexpr LoginType OfferedLogins[] = {LoginType::GUEST, LoginType::VOB_PASSPORT,
                                                  LoginType::FACEBOOK, LoginType::GOOGLE_PLAY};
    static std::string GetLoginTypeString(LoginType type);  // for players; empty if it has no name

    // Both take one of the offered logins, and show the player an error. When the player breaks off a switch,
    // neither of its actions runs.
    void SwitchTo(LoginType type, Action onSuccessful, Action onFailure = {});
    void BindTo(LoginType type, Action onSuccessful, std::function<void(BindFailureCode)> onFailure);
    std::vector<BoundState> IsBound() const;  // the logins that lead to this account
    // Returns to the start, with the account that is signed in now.
    void OnAutoLoginSuccess();

    // --- The store: Purchases.cpp ---
    // `onFin` runs as soon as the store's items for this account are loaded, or can't be loaded.
    void CheckShopItemIfLegal(Action onFin);
    // Buys a product for real money (see localserver/Sales.h), and tells the player if the payment fails.
    // `onFin` runs when the payment is over, or within the call if none has begun.
    void BuyItem(const std::string& pcId, Action onFin);

    ~VobSDKLogin() { GameEvent::Remove(purchases_); }

private:
    void InitVobSDK();
    void OnVobSDKInit();
    void onLoginFinished(const VobException& error, const VobSession& session);
    // The time limit for an answer of the account services.
    void StartTimeout();
    void StopTimeout() { ++latestTimeout_; }
    void OnloginSuccessful();
    void ShowFailure(const std::string& text, LoginState state);
    void OnAgreementStatus(const VobException& error, const VobAgreementSigningStatus& status);
    static Agreements ByType(const std::vector<VobAgreement>& agreements);

    void onSessionExpired(const VobSession& session);
    engine::Routine AskForRelogin(LoginType expired);
    void Relogin(LoginType type);
    void OnLoginFinished(const VobException& error, const VobSession& session, const Action& onSuccessful,
                         const Action& onFailure);
    static void CheckStateBox(const std::string& vobid, VobSDKConstant::AccountState state, LoginType type,
                              std::function<void(bool bSure)> callback);

    // Shows the player what he has got, or that the purchase has failed, when the game's server reports it.
    void OnGameEventOccured(GameEventType type, int64_t param, const GameEventObject& object);
    engine::Routine ShowOnArrival(Msg::MarketPurchaseResultNotify result);
    template <class Answer>
    void ShowPurchase(const Answer& answer);

    bool isInit_ = false;
    int latestTimeout_ = 0;          // counts the time limits; only the latest has an effect
    bool _isSessionExpired = false;  // the player is being asked what to do about it
    Agreements agreementDict;
    GameEvent::Id purchases_ = 0;
    std::set<std::string> reportedOrders_;  // the store's orders that the server has reported
};

// What the player reads of a login that has failed.
std::string LoginFailureText(const VobException& error);
bool IsAccountLocked(const VobException& error);

}  // namespace game
