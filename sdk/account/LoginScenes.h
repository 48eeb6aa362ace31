#pragma once

#include <functional>
#include <string>

#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"
#include "sdk/account/VobSession.h"

namespace game {

// An account of another service: the token that it gave the player.
class VobThirdPartyAuthorizationProfile : public VobObject {
public:
    explicit VobThirdPartyAuthorizationProfile(
        const std::string& className = "com.vob.sdk.account.bean.VobThirdPartyAuthorizationProfile")
        : VobObject(AndroidClass(className).New()) {}

    void setPlatform(const std::string& platform) const { mObject.Call("setPlatform", platform); }
    std::string getPlatform() const { return mObject.Call<std::string>("getPlatform"); }
    void setToken(const std::string& token) const { mObject.Call("setToken", token); }
    std::string getToken() const { return mObject.Call<std::string>("getToken"); }

    // In the form that the service of this login type needs.
    static VobThirdPartyAuthorizationProfile For(VobSDKConstant::VobLoginType type, const std::string& token);
};

class VobGoogleAccountAuthenticationProfile : public VobThirdPartyAuthorizationProfile {
public:
    VobGoogleAccountAuthenticationProfile()
        : VobThirdPartyAuthorizationProfile(
              "com.vob.sdk.account.bean.VobGoogleAccountAuthenticationProfile") {}
    void setTokenType(VobSDKConstant::VobGoogleAccountTokenType type) const;
};

// Logs the player in, as a guest or with another service's account. First checkCandidate tells whether an
// account belongs to this login. If so, login signs in to it, otherwise createAndLogin makes a new one. The
// listeners run on the main thread.
class VobLoginScene : public VobObject {
public:
    enum class Kind { Guest, ThirdPartyAccount, VobPassport };

    using CheckListener =
        std::function<void(const VobException& exception, bool hasBound, const std::string& vobid)>;
    using LoginListener = std::function<void(const VobException& exception, const VobSession& session)>;

    // `hub` is the SDK's login hub. `profile` is only needed for a login with another service's account.
    VobLoginScene(const AndroidObject& hub, Kind kind, AndroidObject profile = {});

    void checkCandidate(CheckListener listener);
    // After the check: whether the player has closed the passport's page, so that nobody can be logged in.
    bool LacksPassport() const { return kind_ == Kind::VobPassport && !passport_; }
    void login(LoginListener listener) const { Enter("login", "Login", std::move(listener)); }
    void createAndLogin(LoginListener listener) const {
        Enter("createAndLogin", "CreateAndLogin", std::move(listener));
    }

private:
    void Enter(const char* method, const char* listenerName, LoginListener listener) const;
    std::string Interface(const std::string& listenerName) const;

    Kind kind_;
    AndroidObject profile_;
    AndroidObject passport_;  // what the passport's check has led to; the other steps need it
};

// Attaches another login to the account that is signed in.
class VobBindingScene : public VobObject {
public:
    using Listener = std::function<void(const VobException& exception, const std::string& vobid)>;

    VobBindingScene(const AndroidObject& hub, VobLoginScene::Kind kind, AndroidObject profile = {});
    void bind(Listener listener) const;

private:
    VobLoginScene::Kind kind_;
    AndroidObject profile_;
};

}  // namespace game
