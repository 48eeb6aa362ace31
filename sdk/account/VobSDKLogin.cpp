/*
 * Starts the account SDK, signs the player in and keeps the agreements of the account. The start
 * runs through a chain of callbacks that ends with the app configuration and sets isInit_; before
 * that Login does nothing. A sign-in then has two steps, the SDK's session and the user's profile,
 * each under its own time limit, and the outcome is left in State for others to read. Agreements
 * are fetched alongside and don't affect State.
 */
#include "sdk/account/VobSDKLogin.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobAdvertisementSDK.h"
#include "sdk/VobPushNotification.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobLogin.h"

namespace game {

using engine::Log;

namespace {

constexpr const char* BoundTooOften = "111303";  // the binding was cancelled too many times
constexpr const char* AccountLocked = "911";     // code of the underlying error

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
    // The time limits act only in this state, and sign-in failures overwrite it.
    State = LoginState::Logining;
    VobLogin::Instance()->setCheckStateBox({});
    VobSDK& sdk = VobSDK::shareInstance();
    sdk.loadParamFromConfig();
    // The SDK is initialized only in the advertisement SDK's callback, and OnVobSDKInit runs only
    // after both.
    VobAdvertisementSDK::shareInstance().initialized(
        [this] { VobSDK::shareInstance().initialize([this] { OnVobSDKInit(); }); });
    sdk.setServerID(1);
    sdk.setCharID(1);
}

void VobSDKLogin::OnVobSDKInit() {
    Log::Info("AAA Before Session check");
    VobLogin::Instance()->setLoginDelegate([this](const VobSession& session) { onSessionExpired(session); });
    Log::Info("AAA After Session check");
    VobSDK::shareInstance().loadAppConfig("server_config",
                                          [this](const VobException&, const VobAppConfig& config) {
                                              // The time is taken only if a server configuration
                                              // came, because VobSDKServerConfig::ServerTime
                                              // counts from it. isInit_ becomes true in either
                                              // case, so a failed load doesn't block the boot.
                                              if (config.getServerConfig())
                                                  LoadAppConfigTime = engine::Clock::RealSeconds();
                                              Log::Info("OnAppConfigLoadFinished");
                                              isInit_ = true;
                                          });
}

// Registers the delegate and loads the configuration again, but leaves State and isInit_ as they
// are.
void VobSDKLogin::Restart() {
    VobAdvertisementSDK::shareInstance().setupGameID();
    OnVobSDKInit();
}

// --- Signing in ------------------------------------------------------------------------------------------

void VobSDKLogin::Login() {
    if (!isInit_) return;
    StartTimeout();
    VobSDK::RunInMainThread([this] {
        VobLogin::Instance()->AutoLogin([this](const VobException& error, const VobSession& session) {
            onLoginFinished(error, session);
        });
    });
}

// If the account services don't answer in time, the sign-in has failed. An answer that comes later still
// counts.
void VobSDKLogin::StartTimeout() {
    // Raising the counter makes any earlier limit void, so at most one is in force. From 0, Login
    // starts limit 1, its answer raises the counter to 2, loading the profile starts limit 3 and
    // that answer makes it 4. When limit 1 wakes, 1 no longer matches and it ends without effect.
    engine::Routines::Start([this, timeout = ++latestTimeout_]() -> engine::Routine {
        co_await engine::Seconds(AccountLogin::Timeout);
        if (timeout != latestTimeout_ || State != LoginState::Logining) co_return;
        Log::Warning("The account services don't answer.");
        State = LoginState::LoginFailure;
    });
}

void VobSDKLogin::onLoginFinished(const VobException& error, const VobSession& session) {
    StopTimeout();
    if (!session.isNull() && error.isNone()) {
        VobPushNotification::shareInstance().initialize();
        return OnloginSuccessful();
    }
    // A session that goes on doesn't depend on this answer: the game's own server checks the key.
    if (State == LoginState::Successful) return;
    // Neither a session nor an error: there is no session to go on with, which isn't treated as a
    // failed login.
    if (session.isNull() && error.isNone()) {
        // If onSessionExpired has run, AskForRelogin is already asking the player what to do.
        if (!_isSessionExpired) ShowFailure("SessionExpired", LoginState::SESSION_EXPIRED);
    } else {
        ShowFailure(LoginFailureText(error),
                    IsAccountLocked(error) ? LoginState::Account_Locked : LoginState::LoginFailure);
    }
}

bool IsAccountLocked(const VobException& error) {
    // BoundTooOften goes first: an error with code 111303 doesn't count as a locked account even
    // if its underlying code is 911. LoginFailureText tests in the same order, so text and state
    // agree.
    return error.getCode() != BoundTooOften && error.getUnderlyingException().getCode() == AccountLocked;
}

std::string LoginFailureText(const VobException& error) {
    if (error.getCode() == BoundTooOften) return Localize("CancelBindTooManyTime");
    if (IsAccountLocked(error)) return Localize("AccountLockout");
    return Localize("LoginFailure", error.getCode());
}

// State changes only when the player has closed the dialog.
void VobSDKLogin::ShowFailure(const std::string& text, LoginState state) {
    auto* dialogs = DialogManager::Instance();
    const auto* dialog = !dialogs ? nullptr
                                  : dialogs->CreateOkYesNoDialog(MessageStyle::Ok, "Option_text_39", text,
                                                                 [this, state] { State = state; }, {}, {});
    // Without a dialog nobody could close it, and whoever waits for State would wait on, so it is
    // set at once.
    if (!dialog) State = state;
}

void VobSDKLogin::OnloginSuccessful() {
    mVobAgreementSigning = VobAgreementSigning::Make();
    mVobAgreementSigning.requestStatus(
        [this](const VobException& error, const VobAgreementSigningStatus& status) {
            OnAgreementStatus(error, status);
        });
    Log::Info("ServiceUrl:{0}", engine::System::WithoutQuery(VobURLBundle::shareInstance().serviceURL()));
    StartTimeout();
    VobAccountManagementGuideline::Instance()->loadUserFromServerOrCache(
        [this](const VobException& error, const VobUserProfile&) {
            StopTimeout();
            if (!error.isNone()) {
                // A repeated sign-in may fail here while the earlier session goes on; that one
                // must not be ended by a profile that didn't load.
                if (State != LoginState::Successful) State = LoginState::LoginFailure;
                return;
            }
            State = LoginState::Successful;
            VobLogin::Instance()->setCheckStateBox(CheckStateBox);
            CheckShopItemIfLegal({});  // the store's items come meanwhile
        });
    // Each sign-in comes through here, so the former handler is removed first; otherwise every
    // purchase event would be handled twice after a second sign-in.
    GameEvent::Remove(purchases_);
    purchases_ = GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject& object) {
        OnGameEventOccured(type, param, object);
    });
}

// --- Agreements ------------------------------------------------------------------------------------------

VobSDKLogin::Agreements VobSDKLogin::ByType(const std::vector<VobAgreement>& agreements) {
    Agreements result;
    for (const VobAgreement& agreement : agreements) {
        Log::Info("title:{0}, url:{1}", agreement.title(), engine::System::WithoutQuery(agreement.url()));
        // If a type occurs twice, the later agreement replaces the earlier one.
        result.insert_or_assign(agreement.type(), agreement);
    }
    return result;
}

void VobSDKLogin::OnAgreementStatus(const VobException& error, const VobAgreementSigningStatus& status) {
    if (error.isOccurred() || status.isNull()) return;
    // The file is stored before the checks, so it is there even when nothing has to be signed
    // anew. The early returns leave needShowAgreement and showAgreementDict unchanged.
    mVobAgreementSigningFile = status.prepareFileToBeSigned();
    if (status.getAgreeType() != VobAgreementSigningStatusValue::ShouldRenew ||
        mVobAgreementSigningFile.isNull())
        return;
    needShowAgreement = true;
    showAgreementDict = ByType(mVobAgreementSigningFile.getAgreements());
}

void VobSDKLogin::LoadAssignedAggremment(std::function<void(const Agreements&)> onFin) {
    // A filled agreementDict serves as a cache and is passed on within the call. After a failed
    // request it stays empty, so the next call asks the service again.
    if (!agreementDict.empty() || mVobAgreementSigning.isNull()) return onFin(agreementDict);
    mVobAgreementSigning.requestAssignedAgreements(
        [this, onFin = std::move(onFin)](const VobException& error,
                                         const std::vector<VobAgreement>& agreements) {
            if (!error.isOccurred()) agreementDict = ByType(agreements);
            onFin(agreementDict);
        });
}

const VobAgreement* VobSDKLogin::GetVobAgreement(VobAgreementType type) const {
    // The pointer leads into agreementDict and must not be kept beyond the next load, which
    // replaces the contents. Before the first load the result is null for every type.
    const auto agreement = agreementDict.find(type);
    return agreement == agreementDict.end() ? nullptr : &agreement->second;
}

}  // namespace game
