#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/util/Singleton.h"
#include "sdk/account/LoginScenes.h"

namespace game {

// The ways to sign in: with the session that the SDK keeps, as a guest, or with an account of another
// service. Each calls its listener once, on the main thread. If the player cancels a login, the listener gets
// neither a session nor an error.
class VobLogin : public Singleton<VobLogin> {
public:
    using Listener = VobLoginScene::LoginListener;
    using BindListener = VobBindingScene::Listener;
    using LoginType = VobSDKConstant::VobLoginType;

    // Called before a switch to another account, so that the game can ask the player. `vobid` is that
    // account; `state` tells whether it exists or will be created. With `callback(false)` the switch is
    // cancelled.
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
    // These three bind the other service's account if there is a bind listener, and else switch to it.
    void LoginFacebook(Listener loginListener, BindListener bindListener, bool mayInit);
    void LoginGooglePlay(Listener loginListener, BindListener bindListener);
    void GoOnWithToken(LoginType type, const std::string& token, Listener loginListener,
                       BindListener bindListener);

    static inline std::function<void()> changeAccountListener;
    CheckStateBox mCheckStateBox;
};

}  // namespace game
