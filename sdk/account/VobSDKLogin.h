#pragma once

#include "engine/Component.h"
#include "framework/GameEvent.h"
#include "framework/Singleton.h"
#include "sdk/VobObject.h"
#include "sdk/account/VobSession.h"

namespace game {

// The game's one entry to everything about the player's account. The boot starts it and waits for IsInit; the
// session signs in with it and reads the outcome in State.
class VobSDKLogin : public Singleton<VobSDKLogin> {
public:
    enum class LoginState : int32_t {
        Logining = 0,
        AppConfigLoadFailure = 1,
        LoginFailure = 2,
        VobAgreementSigingFailure = 3,
        Account_Locked = 4,
        SESSION_EXPIRED = 5,
        NEED_RELOGIN = 6,
        Successful = 7,
    };
    LoginState State = LoginState::Logining;
    double LoadAppConfigTime =
        0;  // seconds of real time since the start, when the last app configuration came

    void Initialize();  // nothing happens once it is done
    bool IsInit() const { return isInit_; }
    void Login();
    void Restart();

    ~VobSDKLogin() { GameEvent::Remove(purchases_); }

private:
    void InitVobSDK();
    void OnVobSDKInit();
    void onLoginFinished(const VobException& error, const VobSession& session);
    void OnloginSuccessful();
    void ShowFailure(const std::string& text, LoginState state);
    // Shows what a purchase has brought once the game's server tells, or that it came to nothing.
    void OnGameEventOccured(GameEventType type, int64_t param, const GameEventObject& object);
    template <class Answer>
    void ShowPurchase(const Answer& answer);

    bool isInit_ = false;
    GameEvent::Id purchases_ = 0;
};

}  // namespace game
