#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace game {

// How far the account's own sign-in has come.
enum class AccountLoginState : int32_t {
    Logining = 0,
    AppConfigLoadFailure = 1,
    LoginFailure = 2,
    VobAgreementSigingFailure = 3,
    Account_Locked = 4,
    SESSION_EXPIRED = 5,
    NEED_RELOGIN = 6,  // the account was switched: on the way back to the start
    Successful = 7,
};

// The sign-in that comes before the game's own login. Who is signed in then stands in SdkInfo. Without
// account services everybody is signed in, as whoever the starter of the login says.
class AccountLogin {
public:
    virtual ~AccountLogin() = default;

    // Seconds. Services that answer nothing for so long are given up, and the player may try again.
    static constexpr float Patience = 30;

    // At the start, which waits until it has ended, well or not. Until then it may be called again.
    virtual void Initialize() {}
    virtual bool IsInit() const { return true; }

    virtual void Login() {}
    virtual AccountLoginState State() const { return AccountLoginState::Successful; }
    virtual void SetState(AccountLoginState /*state*/) {}

    // Maintenance, updates and notices. Calls one of the two once the player may go on, or has left.
    virtual void CheckAppConfig(std::function<void()> goOn, std::function<void()> /*cancel*/) { goOn(); }
    // What the player shall read after the login. Empty for nothing.
    virtual std::string Notice() const { return {}; }
    // For the counting of installations.
    virtual void OnFetchVobID(const std::string& /*vobId*/) {}
    // After the player has switched from a blocked account: back to the start.
    virtual void OnAutoLoginSuccess() {}

    static AccountLogin& Get();
    // None brings the answers above back.
    static void Provide(std::unique_ptr<AccountLogin> login);
};

}  // namespace game
