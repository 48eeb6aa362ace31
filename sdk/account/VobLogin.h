#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/util/Singleton.h"
#include "sdk/account/LoginScenes.h"

namespace game {

// The ways to sign in: with the session that the SDK keeps, as a guest, or with an account of another
// service. Each ends in one call of its listener, on the main thread. One that led nowhere, such as a login
// that the player left, ends without a session and without an error.
class VobLogin : public Singleton<VobLogin> {
public:
    using Listener = VobLoginScene::LoginListener;
    using BindListener = VobBindingScene::Listener;
    using LoginType = VobSDKConstant::VobLoginType;

    // Asked before a switch: to which account it leads, and whether that one is new. On false the switch ends
    // there, like a login that the player has left.
    using CheckStateBox = std::function<void(const std::string& vobid, VobSDKConstant::AccountState state,
                                             LoginType type, std::function<void(bool bSure)> callback)>;
    void setCheckStateBox(CheckStateBox box) { mCheckStateBox = std::move(box); }

    static void SetChangeAccountListener(std::function<void()> listener) {
        changeAccountListener = std::move(listener);
    }
    static void noticyAccountChange() {
        if (changeAccountListener) changeAccountListener();
    }

    void setLoginDelegate(std::function<void(const VobSession&)> onSessionExpired) const;

    void AutoLogin(Listener listener) const;
    void GuestLogin(Listener listener) {
        Switch(VobLoginScene::Kind::Guest, LoginType::GUEST, {}, std::move(listener));
    }
    void SwitchToVobPassport(Listener listener) {
        Switch(VobLoginScene::Kind::VobPassport, LoginType::VOB_PASSPORT, {}, std::move(listener));
    }
    void SwitchToFacebook(Listener listener) { LoginFacebook(std::move(listener), {}, true); }
    void SwitchToGooglePlay(Listener listener) { LoginGooglePlay(std::move(listener), {}); }
    void SwitchByThirdAccount(LoginType type, const std::string& token, Listener listener);

    void BindToVobPassport(BindListener listener);
    void BindToFacebook(BindListener listener);
    void BindToGooglePlay(BindListener listener);
    void BindByThirdAccount(LoginType type, const std::string& token, BindListener listener) const;

private:
    void Switch(VobLoginScene::Kind kind, LoginType type, AndroidObject profile, Listener listener);
    // With a bind listener it binds, else it switches.
    void LoginFacebook(Listener loginListener, BindListener bindListener, bool mayInit);
    void LoginGooglePlay(Listener loginListener, BindListener bindListener);
    void GoOnWithToken(LoginType type, const std::string& token, Listener loginListener,
                       BindListener bindListener);

    static inline std::function<void()> changeAccountListener;
    CheckStateBox mCheckStateBox;
};

}  // namespace game
