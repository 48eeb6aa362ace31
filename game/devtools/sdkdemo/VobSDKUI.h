#pragma once

#include "engine/objects/Fields.h"
#include "game/devtools/sdkdemo/VobSDKBaseUI.h"
#include "sdk/account/VobAgreementSigning.h"
#include "sdk/account/VobSession.h"

namespace game {

class VobAppConfig;
class VobSDKAccountInfoUI;
class VobSDKMainUI;
class VobSDKShopUI;
class VobSDKSwitchAccountUI;

// A demo of the account services without the game: starts them, logs in, and opens pages on which developers
// can try each service.
//
//     hexhaven --scene VobSDKDemo
class VobSDKUI : public engine::Component {
public:
    static VobSDKUI& self();

    engine::Field<VobSDKMainUI> Main{this, "Main"};
    engine::Field<VobSDKAccountInfoUI> AccountInfo{this, "AccountInfo"};
    engine::Field<VobSDKSwitchAccountUI> SwitchAccount{this, "SwitchAccount"};
    engine::Field<VobSDKShopUI> Shop{this, "Shop"};

    void Start() override;
    void Restart();         // with other settings
    void ShowSwitchOnly();  // the player has to choose an account first

    // Shows the reason why a login has failed as a toast.
    static void ShowLoginError(const VobException& exception);

private:
    void InitVobSDK();
    void OnVobSDKInit();
    void OnAppConfigLoadFinished(const VobException& exception, const VobAppConfig& appConfig);
    void OnLoginFinished(const VobException& exception, const VobSession& session);
    void OnVobAgreementSigingLoad(const VobException& exception, const VobAgreementSigningStatus& status);
    void onSessionExpired(const VobSession& expiredSession);
    static void onScreenShot(const std::string& path);

    VobAgreementSigning mVobAgreementSigning;
    VobAgreementSigningFile mVobAgreementSigningFile;
};

}  // namespace game
