/*
 * Signs the player in, switches accounts and binds further logins by driving the account SDK's
 * Java object and its scenes. For Facebook and Google Play a token is fetched from that service
 * first; GoOnWithToken then binds it or switches to its account, depending on whether a bind
 * listener came along. A switch looks up the account behind the login, lets mCheckStateBox ask the
 * player if one is set, and only then logs in or creates the account. Results come through
 * listeners, after the starting call may long have returned.
 */
#include "sdk/account/VobLogin.h"

#include "engine/base/Log.h"
#include "sdk/FacebookSDK.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobAccountManagementGuideline.h"

namespace game {

using engine::Log;
using VobSDKConstant::AccountState;

namespace {

AndroidObject Sdk() {
    return AndroidClass("com.vob.sdk.account.VobLogin").CallStatic<AndroidObject>("sharedInstance");
}

// Without a bind listener, GoOnWithToken would switch to the other account instead of binding it.
VobLogin::BindListener OrNoOp(VobLogin::BindListener listener) {
    return listener ? std::move(listener) : [](const VobException&, const std::string&) {};
}

// No error together with a null session, or with an empty string for a bind, marks a cancelled
// attempt, so listeners have to look at the result and not just at the error. Both are tested
// because a switch comes with an empty bind listener and a bind with an empty login listener.
void ReportCancelled(const VobLogin::Listener& loginListener, const VobLogin::BindListener& bindListener) {
    if (loginListener) loginListener(VobException(), VobSession());
    if (bindListener) bindListener(VobException(), "");
}

}  // namespace

// The login object and the account management guideline can both report an expired session, so the
// same callback is registered with both. Only the wrapper here tests for an empty callback; the
// guideline gets it as it is.
void VobLogin::setLoginDelegate(std::function<void(const VobSession&)> onSessionExpired) const {
    Sdk().Call("setLoginDelegate",
               QueuedListener("com.vob.sdk.account.VobLoginDelegate", "onSessionExpired",
                              [onSessionExpired](const AndroidArgs& args) {
                                  if (onSessionExpired)
                                      onSessionExpired(VobSession(args[0].As<AndroidObject>()));
                              }));
    VobAccountManagementGuideline::Instance()->setAccountManagementGuidelineDelegate(onSessionExpired);
}

void VobLogin::AutoLogin(Listener listener) const {
    Log::Info("VobLogin start");
    Sdk().Call("start", QueuedListener("com.vob.sdk.account.VobLoginListener", "onLoginFinished",
                                       [listener = std::move(listener)](const AndroidArgs& args) {
                                           Log::Info("onLoginFinished:{0}",
                                                     VobSession::currentSession().ToString());
                                           if (listener)
                                               listener(VobException(args[0].As<AndroidObject>()),
                                                        VobSession(args[1].As<AndroidObject>()));
                                       }));
}

// --- Switching -------------------------------------------------------------------------------------------

void VobLogin::Switch(VobLoginScene::Kind kind, LoginType type, AndroidObject profile, Listener listener) {
    // Shared, because checkCandidate answers through a callback: each later step captures the
    // pointer, while a plain local scene would be gone as soon as Switch returns.
    const auto scene = std::make_shared<VobLoginScene>(
        VobAccountManagementGuideline::Instance()->getAccountLoginScene(), kind, std::move(profile));
    scene->checkCandidate([this, scene, type, listener = std::move(listener)](
                              const VobException& error, bool hasBound, const std::string& vobid) {
        if (error.isOccurred()) {
            Log::Error("{0}", error.ToString());
            return listener(error, VobSession());
        }
        // Ends like a cancellation, before the player is asked and before an account could be
        // created.
        if (scene->LacksPassport()) return listener(VobException(), VobSession());
        // Holds copies of all it needs, since mCheckStateBox may keep it until the player has
        // answered. A refusal reaches the listener as a cancellation, not as an error.
        const auto goOn = [scene, hasBound, listener](bool bSure) {
            if (!bSure) return listener(VobException(), VobSession());
            // The scene lives until its answer has come.
            const auto answer = [scene, listener](const VobException& e, const VobSession& s) {
                listener(e, s);
            };
            if (hasBound) {
                scene->login(answer);
            } else {
                scene->createAndLogin(answer);
            }
        };
        // Without a box the switch goes ahead unasked. VobSDKLogin clears the box when it starts
        // and sets its own once the user's profile has loaded.
        if (mCheckStateBox) {
            mCheckStateBox(vobid, hasBound ? AccountState::ChangeAccount : AccountState::CreateAccount, type,
                           goOn);
        } else {
            goOn(true);
        }
    });
}

void VobLogin::SwitchByThirdAccount(LoginType type, const std::string& token, Listener listener) {
    Switch(VobLoginScene::Kind::ThirdPartyAccount, type,
           VobThirdPartyAuthorizationProfile::For(type, token).GetObject(), std::move(listener));
}

// --- Binding ---------------------------------------------------------------------------------------------

void VobLogin::BindToVobPassport(BindListener listener) {
    VobBindingScene(VobAccountManagementGuideline::Instance()->getAccountBindScene(),
                    VobLoginScene::Kind::VobPassport)
        .bind(OrNoOp(std::move(listener)));
}

void VobLogin::BindByThirdAccount(LoginType type, const std::string& token, BindListener listener) const {
    VobBindingScene(VobAccountManagementGuideline::Instance()->getAccountBindScene(),
                    VobLoginScene::Kind::ThirdPartyAccount,
                    VobThirdPartyAuthorizationProfile::For(type, token).GetObject())
        .bind(OrNoOp(std::move(listener)));
}

void VobLogin::BindToFacebook(BindListener listener) { LoginFacebook({}, OrNoOp(std::move(listener)), true); }
void VobLogin::BindToGooglePlay(BindListener listener) { LoginGooglePlay({}, OrNoOp(std::move(listener))); }

// --- Tokens of other services ----------------------------------------------------------------------------

void VobLogin::GoOnWithToken(LoginType type, const std::string& token, Listener loginListener,
                             BindListener bindListener) {
    // If both listeners were set, the token would be bound and loginListener would never run.
    if (bindListener) {
        BindByThirdAccount(type, token, std::move(bindListener));
    } else {
        SwitchByThirdAccount(type, token, std::move(loginListener));
    }
}

void VobLogin::LoginFacebook(Listener loginListener, BindListener bindListener, bool mayInit) {
    FacebookSDK& facebook = FacebookSDK::Get();
    if (!facebook.IsInitialized()) {
        // The repeated call after Init passes mayInit as false, so if Facebook still isn't
        // initialized, the attempt ends as cancelled instead of calling Init over and over.
        if (!mayInit) return ReportCancelled(loginListener, bindListener);
        return facebook.Init([=, this] { LoginFacebook(loginListener, bindListener, false); });
    }
    // Ends an earlier Facebook login first, so that the token used below comes from the login that
    // starts here.
    facebook.LogOut();
    facebook.LogInWithReadPermissions(
        {"public_profile", "email", "user_friends"},
        [=, this](std::optional<FacebookSDK::LoginResult> result) {
            // These four cases differ only in what they log. They fall through to ReportCancelled,
            // so the listeners don't learn of a Facebook error; only the success returns before
            // that.
            if (!result) {
                Log::Warning("LoginFacebook Null Response\n");
            } else if (!result->error.empty()) {
                Log::Warning("LoginFacebook Error Response:\n{0}", result->error);
            } else if (result->isCancelled) {
                Log::Warning("LoginFacebook Error Response:\n{0}", "cancelled");
            } else if (result->rawResult.empty()) {
                Log::Warning("LoginFacebook Empty Response\n");
            } else {
                // The raw result holds the access token, so it isn't written here.
                Log::Info("LoginFacebook Success Response");
                return GoOnWithToken(LoginType::FACEBOOK, result->accessToken, loginListener, bindListener);
            }
            ReportCancelled(loginListener, bindListener);
        });
}

void VobLogin::LoginGooglePlay(Listener loginListener, BindListener bindListener) {
    VobSDKUtils::Instance()->FetchGooglePlayToken([=, this](bool succeed, const std::string& token) {
        // Like Facebook's, a failed fetch is reported as a cancellation and not as an error.
        if (succeed) return GoOnWithToken(LoginType::GOOGLE_PLAY, token, loginListener, bindListener);
        Log::Warning("LoginGooglePlay Empty Response\n");
        ReportCancelled(loginListener, bindListener);
    });
}

}  // namespace game
