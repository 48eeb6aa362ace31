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
    NEED_RELOGIN = 6,  // the account was switched: the game returns to its start
    Successful = 7,
};

// The sign-in that comes before the game's own login. SdkInfo then says who is signed in. Without account
// services everybody counts as signed in, with the account that PlayerManager::Login is given.
class AccountLogin {
public:
    virtual ~AccountLogin() = default;

    // Seconds. Services that answer nothing for so long are given up, and the player may try again.
    static constexpr float Timeout = 30;

    // Called at the start of the game, which then waits for IsInit. It may be called again until that is
    // true.
    virtual void Initialize() {}
    virtual bool IsInit() const { return true; }

    virtual void Login() {}
    virtual AccountLoginState State() const { return AccountLoginState::Successful; }
    virtual void SetState(AccountLoginState /*state*/) {}

    // Shows maintenance, updates and notices. Then calls `goOn` if the player may go on, or `cancel` if he
    // has left.
    virtual void CheckAppConfig(std::function<void()> goOn, std::function<void()> /*cancel*/) { goOn(); }
    // What the player shall read after the login. Empty for nothing.
    virtual std::string Notice() const { return {}; }
    // For the counting of installations.
    virtual void OnFetchVobID(const std::string& /*vobId*/) {}
    // After the player has switched from a blocked account: back to the start.
    virtual void OnAutoLoginSuccess() {}

    static AccountLogin& Get();
    // Null restores the defaults above.
    static void Provide(std::unique_ptr<AccountLogin> login);
};

}  // namespace game
