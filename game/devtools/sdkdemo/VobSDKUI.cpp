/*
 * Runs the demo's start as a chain of callbacks: the advertisement SDK, the main SDK, the app
 * config, the automatic login, the agreement check and finally the main page. Each step begins the
 * next, so a step that doesn't go on stops the chain there. A failed login or an expired session
 * leads to the account switch page or a new login, and logins started here come back into
 * OnLoginFinished. Screenshots are handled apart from this chain.
 */
#include "game/devtools/sdkdemo/VobSDKUI.h"

#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "game/devtools/sdkdemo/ScreenShotManager.h"
#include "game/devtools/sdkdemo/VobSDKMainUI.h"
#include "game/devtools/sdkdemo/VobSDKPages.h"
#include "sdk/VobAdvertisementSDK.h"
#include "sdk/VobAppConfig.h"
#include "sdk/VobPushNotification.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobLogin.h"

namespace game {

using engine::Log;
using LoginType = VobSDKConstant::VobLoginType;

namespace {

void ShowToast(const std::string& text) { VobSDKUtils::Instance()->ShowToast(text); }

}  // namespace

// Dereferences the search result directly, so it may be called only while a VobSDKUI exists in a
// scene.
VobSDKUI& VobSDKUI::self() { return *engine::Scenes::Find<VobSDKUI>(); }

// --- The start -------------------------------------------------------------------------------------------

void VobSDKUI::Start() { InitVobSDK(); }

void VobSDKUI::InitVobSDK() {
    VobSDK& sdk = VobSDK::shareInstance();
    // The parameters are loaded first, since both initialisations below come after them.
    sdk.loadParamFromConfig();
    // The nesting sets the order: the main SDK is initialised from the callback of the
    // advertisement SDK, and OnVobSDKInit runs from the callback of the main SDK.
    VobAdvertisementSDK::shareInstance().initialized(
        Guard([this] { VobSDK::shareInstance().initialize(Guard([this] { OnVobSDKInit(); })); }));
    sdk.setServerID(1);
    sdk.setCharID(1);
    ScreenShotManager::shareInstance().startListen();
    ScreenShotManager::shareInstance().setListener(onScreenShot);
}

// Doesn't initialise the SDKs again. It joins the start at OnVobSDKInit, so the config is loaded
// and the automatic login tried once more, now with the new settings.
void VobSDKUI::Restart() {
    VobAdvertisementSDK::shareInstance().setupGameID();
    OnVobSDKInit();
}

void VobSDKUI::OnVobSDKInit() {
    // Set before the config is requested, and so before AutoLogin, so that an expired session is
    // handled from the first login on.
    VobLogin::Instance()->setLoginDelegate(
        Guard([this](const VobSession& session) { onSessionExpired(session); }));
    VobSDK::shareInstance().loadAppConfig(
        "server_config", Guard([this](const VobException& exception, const VobAppConfig& appConfig) {
            OnAppConfigLoadFinished(exception, appConfig);
        }));
}

void VobSDKUI::OnAppConfigLoadFinished(const VobException& exception, const VobAppConfig& appConfig) {
    Log::Info("OnAppConfigLoadFinished 1");
    // Without a usable config the start ends here and no login is attempted.
    if (exception.isOccurred() || appConfig.isNull()) return;
    appConfig.getServerConfig();
    // AutoLogin is handed to the main thread rather than called straight from the config callback.
    VobSDK::RunInMainThread(Guard([this] {
        VobLogin::Instance()->AutoLogin(Guard([this](const VobException& error, const VobSession& session) {
            OnLoginFinished(error, session);
        }));
    }));
}

// --- The login -------------------------------------------------------------------------------------------

void VobSDKUI::ShowSwitchOnly() {
    SwitchAccount->ShowUI();
    // Back and close are both disabled, so the player can't leave the page without choosing an
    // account.
    SwitchAccount->SetCanBack(false);
    SwitchAccount->SetCanClose(false);
}

void VobSDKUI::ShowLoginError(const VobException& exception) {
    constexpr const char *BoundTooOften = "111303", *Locked = "911";
    if (exception.getCode() == BoundTooOften)
        return ShowToast("多次取消登陆，需要到账号中心去登陆GameCenter！");
    // This code is looked for in the underlying exception, whereas the test above and the general
    // text below use the outer one.
    if (exception.getUnderlyingException().getCode() == Locked) return ShowToast("账号被封！");
    ShowToast("登陆失败 错误码:" + exception.getCode());
}

// Ends every login that this class starts. A missing session brings up the switch page in either
// case; if there is an error as well, ShowLoginError then adds its reason. Only a session without
// an error goes on to push notifications and the agreement check.
void VobSDKUI::OnLoginFinished(const VobException& exception, const VobSession& session) {
    if (session.isNull()) {
        ShowToast("获取Token失败，请重新登陆！");
        ShowSwitchOnly();
        if (exception.isNone()) return;  // nobody is signed in
    }
    if (!exception.isNone()) return ShowLoginError(exception);
    VobPushNotification::shareInstance().initialize();
    // Kept as a member because the same object is needed again for sign(), long after this method
    // has returned.
    mVobAgreementSigning = VobAgreementSigning::Make();
    mVobAgreementSigning.requestStatus(
        Guard([this](const VobException& error, const VobAgreementSigningStatus& status) {
            OnVobAgreementSigingLoad(error, status);
        }));
    // The query part is cut off, so its parameters don't get into the log.
    Log::Info("ServiceUrl:{0}", engine::System::WithoutQuery(VobURLBundle::shareInstance().serviceURL()));
}

void VobSDKUI::OnVobAgreementSigingLoad(const VobException& exception,
                                        const VobAgreementSigningStatus& status) {
    // The one way on to the main page, shared by every exit below. It is copied into the later
    // callbacks, which run after this method has returned.
    const std::function<void()> goOn = Guard([this] { Main->ShowUI(); });
    // Only a status of ShouldRenew interrupts the player. An error or a null status doesn't block
    // the demo; it goes on as if there were nothing to sign.
    if (exception.isOccurred() || status.isNull() ||
        status.getAgreeType() != VobAgreementSigningStatusValue::ShouldRenew)
        return goOn();
    mVobAgreementSigningFile = status.prepareFileToBeSigned();
    if (mVobAgreementSigningFile.isNull()) return goOn();
    for (const VobAgreement& agreement : mVobAgreementSigningFile.getAgreements())
        Log::Info("{0} {1}", agreement.title(), agreement.version());
    VobSDKUtils::Instance()->ShowMsgBox(
        mVobAgreementSigningFile.getLocalizedCaption(), mVobAgreementSigningFile.getLocalizedTitle(),
        mVobAgreementSigningFile.getLocalizedAction(), Guard([this, goOn](bool isSure) {
            // Declining, like a failed signing below, doesn't call goOn, so the main page stays
            // closed.
            if (!isSure) return;
            mVobAgreementSigning.sign(mVobAgreementSigningFile, [goOn](const VobException& error) {
                if (!error.isOccurred()) goOn();
            });
        }));
}

void VobSDKUI::onSessionExpired(const VobSession& expiredSession) {
    VobSDKUtils::Instance()->ShowMsgBox(
        "账号Session失效，请重新登陆！", "账号绑定", "重新登陆", "更多登陆",
        Guard([this, type = expiredSession.getLoginType()](bool isSure) {
            const auto listener = Guard([this](const VobException& error, const VobSession& session) {
                OnLoginFinished(error, session);
            });
            VobLogin& login = *VobLogin::Instance();
            // The first button repeats the login with the type of the expired session, for example
            // SwitchToFacebook for FACEBOOK. Types without a line here, and the second button,
            // fall through to the switch page.
            if (isSure && type == LoginType::GUEST) return login.GuestLogin(listener);
            if (isSure && type == LoginType::GOOGLE_PLAY) return login.SwitchToGooglePlay(listener);
            if (isSure && type == LoginType::FACEBOOK) return login.SwitchToFacebook(listener);
            ShowSwitchOnly();
        }));
}

// Static, so the screenshot listener holds no pointer to this component.
void VobSDKUI::onScreenShot(const std::string& path) {
    VobSDKUtils::Instance()->ShareMore("title", "message", path, [](bool isShared) {
        ShowToast(isShared ? "Share Successed" : "Share Cancel");
    });
}

}  // namespace game
