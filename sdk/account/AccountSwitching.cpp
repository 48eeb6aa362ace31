/*
 * Runs the account part of VobSDKLogin: signing in again after a session has expired, switching to
 * another account, and binding a login to the current one. The Ways table says which VobLogin
 * methods enter and bind a login type, and all three paths look it up. An expired session sets
 * _isSessionExpired and starts a routine that keeps asking until OnAutoLoginSuccess clears the
 * flag and returns to the boot scene. Switching and binding hand success and failure to the
 * caller's callbacks.
 */
#include "sdk/account/VobSDKLogin.h"

#include "data/protocol/SessionScreens.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobPushNotification.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobLogin.h"
#include "sdk/account/VobSDKServerConfig.h"

namespace game {

using engine::Log;
using VobSDKConstant::AccountState;
using VobSDKConstant::VobLoginType;

namespace {

constexpr const char* Title = "Option_text_39";

void Tell(const std::string& text, VobSDKLogin::Action ok = {}) { ShowMessage(Title, text, std::move(ok)); }

void Ask(const std::string& text, std::function<void(bool)> answer) {
    AskYesNo(
        Title, text, [answer] { answer(true); }, [answer] { answer(false); });
}

// How one of the offered logins is entered and bound.
struct Way {
    VobLoginType type;
    const char* textId;
    // Null for logins that can be named but not entered here: SwitchTo then does nothing, and an
    // expired session goes straight to the choice of account.
    void (VobLogin::*enter)(VobLogin::Listener);
    // Null for the guest too, which can be entered but not bound to: BindTo then returns without
    // any callback.
    void (VobLogin::*bind)(VobLogin::BindListener);
};
constexpr Way Ways[] = {
    {VobLoginType::GUEST, "Option_text_58", &VobLogin::GuestLogin, nullptr},
    {VobLoginType::VOB_PASSPORT, "Option_text_45", &VobLogin::SwitchToVobPassport,
     &VobLogin::BindToVobPassport},
    {VobLoginType::FACEBOOK, "Option_text_46", &VobLogin::SwitchToFacebook, &VobLogin::BindToFacebook},
    {VobLoginType::GOOGLE_PLAY, "Option_text_47", &VobLogin::SwitchToGooglePlay, &VobLogin::BindToGooglePlay},
    // Accounts that were made on other devices
    {VobLoginType::GAMECENTER, "Option_text_48", nullptr, nullptr},
    {VobLoginType::APPLE_ACCOUNT, "Option_text_69", nullptr, nullptr},
};

const Way* WayOf(VobLoginType type) {
    for (const Way& way : Ways)
        if (way.type == type) return &way;
    // Types without a row, such as Email, end here, so callers have to test for null.
    return nullptr;
}

// True when the player has closed the login, or has said no to a question in it.
bool IsCancelled(const VobException& error, const VobSession& session) {
    // A successful login has no error either; only the missing session tells the two apart.
    return error.isNone() && session.isNull();
}

}  // namespace

std::string VobSDKLogin::GetLoginTypeString(LoginType type) {
    const Way* way = WayOf(type);
    return way ? Localize(way->textId) : "";
}

// --- An expired session ----------------------------------------------------------------------------------

void VobSDKLogin::onSessionExpired(const VobSession& session) {
    Log::Info("AAA onExpired");
    // The exchange sets the flag and returns its earlier value, so a second report ends here and
    // only one routine runs.
    if (std::exchange(_isSessionExpired, true)) return;  // the SDK reports it in two ways
    VobLogin::Instance()->setCheckStateBox(CheckStateBox);
    engine::Routines::Start(AskForRelogin(session.getLoginType()));
}

// A scene change closes the dialogs that ask the player. Then they are opened again.
engine::Routine VobSDKLogin::AskForRelogin(LoginType expired) {
    enum class Answer { None, Yes, No };
    const Way* way = WayOf(expired);
    const auto isOpen = [](DialogType type) {
        const auto* dialogs = DialogManager::Instance();
        return dialogs && dialogs->GetDialog(type);
    };
    while (_isSessionExpired) {
        co_await TransitionManager::WhenFree();
        // No is the start value, so that a login without enter skips the question and goes on to
        // the account choice. The value is shared because the dialog's buttons set it while the
        // routine waits.
        const auto answer = std::make_shared<Answer>(Answer::No);
        // None stays when the dialog closes without a button, as on a scene change. Then neither
        // branch below runs, and the next pass asks again.
        if (way && way->enter) {
            *answer = Answer::None;
            const std::string again = Localize("Option_text_62", GetLoginTypeString(expired));
            const int32_t id = AskYesNo(
                                   Title, "SessionExpired", {.yes = again, .no = "Option_text_63"},
                                   [answer] { *answer = Answer::Yes; }, [answer] { *answer = Answer::No; })
                                   ->Id;
            co_await engine::Until([id] { return !DialogManager::Instance()->IsOpen(id); });
        }
        if (*answer == Answer::Yes) {
            // Relogin uses the way without testing it. Yes can only come from the question above,
            // which is asked only when enter is set.
            Relogin(expired);
            // The login has a time limit. It doesn't apply while a dialog asks the player something.
            const double end = engine::Clock::Time() + AccountLogin::Timeout;
            // Ends when a login result has cleared the flag, or once the time is up and no OkYesNo
            // dialog is open. In the second case the flag is still set, so the player is asked
            // again.
            co_await engine::Until([this, end, isOpen] {
                return !_isSessionExpired || (engine::Clock::Time() >= end && !isOpen(DialogType::OkYesNo));
            });
        }
        if (*answer == Answer::No) {
            SessionScreens::Get().OpenAccountSwitchForBlocked(Localize("Option_text_63"),
                                                              [this] { OnAutoLoginSuccess(); });
            co_await engine::Until([isOpen] { return !isOpen(DialogType::SwitchAccount); });
        }
        // Gives up control once a pass, even when the waits above are already met.
        co_await engine::NextFrame();
    }
}

// Ends at the start of the game in any case, where the player is signed in anew.
void VobSDKLogin::Relogin(LoginType type) {
    (VobLogin::Instance()->*WayOf(type)->enter)([this](const VobException& error, const VobSession& session) {
        if (!_isSessionExpired) return;  // another attempt has already led to the start
        if (error.isOccurred()) {
            // Shown on an overlay panel, which stays open when the scene changes.
            OverlayDialogConfirm::Open(MessageStyle::Ok, LoginFailureText(error));
        } else if (!IsCancelled(error, session)) {
            // Only a real login sets up push messages; a failed or cancelled one goes on to the
            // boot scene without this step.
            VobPushNotification::shareInstance().initialize();
        }
        OnAutoLoginSuccess();
    });
}

// Despite the name, Relogin also calls this after failure and cancellation. Clearing the flag ends
// the loop in AskForRelogin and makes Relogin ignore results that arrive later.
void VobSDKLogin::OnAutoLoginSuccess() {
    VobSDKServerConfig::ShouldShowNotify = false;
    VobSDKServerConfig::NotifyContent.clear();
    needShowAgreement = false;
    _isSessionExpired = false;
    State = LoginState::NEED_RELOGIN;
    SessionScreens::ReturnToBoot();
}

// --- Switching -------------------------------------------------------------------------------------------

void VobSDKLogin::SwitchTo(LoginType type, Action onSuccessful, Action onFailure) {
    const Way* way = WayOf(type);
    if (!way || !way->enter) return;
    (VobLogin::Instance()->*way->enter)([=, this](const VobException& error, const VobSession& session) {
        OnLoginFinished(error, session, onSuccessful, onFailure);
    });
}

void VobSDKLogin::OnLoginFinished(const VobException& error, const VobSession& session,
                                  const Action& onSuccessful, const Action& onFailure) {
    // A cancelled login shows nothing and runs neither callback.
    if (IsCancelled(error, session)) return;
    if (!error.isOccurred()) {
        VobPushNotification::shareInstance().initialize();
        if (onSuccessful) onSuccessful();
        return;
    }
    // Stays empty unless the account is locked; then OK on the message leads back to the boot
    // scene.
    Action ok;
    if (IsAccountLocked(error))
        ok = [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE); };
    Tell(LoginFailureText(error), ok);
    if (onFailure) onFailure();
}

void VobSDKLogin::CheckStateBox(const std::string& vobid, AccountState state, LoginType type,
                                std::function<void(bool)> callback) {
    if (state == AccountState::CreateAccount) return Ask("CreateNewAccount", std::move(callback));
    const VobSession session = VobSession::currentSession();
    // With no valid session there is no account to leave, so nothing is asked.
    if (!session.isValid() || Instance()->_isSessionExpired) return callback(true);
    // Id and type both have to match. This test comes before the passport's, so signing in to the
    // same passport again brings the message instead of passing straight through.
    if (type == session.getLoginType() && vobid == session.getVobId()) {
        Tell("DontNeedChangeAccount");
    } else if (type == LoginType::VOB_PASSPORT) {
        callback(true);  // the passport's page has asked already
    } else {
        Ask(Localize("LoginVobID", vobid), std::move(callback));
    }
}

// --- Binding ---------------------------------------------------------------------------------------------

void VobSDKLogin::BindTo(LoginType type, Action onSuccessful,
                         std::function<void(BindFailureCode)> onFailure) {
    const Way* way = WayOf(type);
    if (!way || !way->bind) return;
    const auto fail = [onFailure = std::move(onFailure)](BindFailureCode code) {
        if (onFailure) onFailure(code);
    };
    (VobLogin::Instance()->*way->bind)([=](const VobException& error, const std::string& vobid) {
        // The order decides: a null error comes first, an exception object that reports no error
        // is success, then a given id means that the login is already bound to that account, and
        // only then does the code count. So code 111405 together with an id ends as IS_BINDED.
        if (error.isNull()) {
            // No message is shown here; the caller learns of it only through TOKEN_ERROR.
            if (vobid.empty()) fail(BindFailureCode::TOKEN_ERROR);
        } else if (!error.isOccurred()) {
            Tell("BindSuccess");
            if (onSuccessful) onSuccessful();
        } else if (!vobid.empty()) {
            Tell(Localize("IsBinded", vobid));
            fail(BindFailureCode::IS_BINDED);
        } else if (error.getCode() == "111405") {
            Tell("CancelBindTooManyTime");
            fail(BindFailureCode::CANCEL_BIND_TOO_MANY_TIME);
        } else {
            Tell(Localize("LoginFailure", error.getCode()));
            fail(BindFailureCode::OPERATION_ERROR);
        }
    });
}

std::vector<VobSDKLogin::BoundState> VobSDKLogin::IsBound() const {
    using Device = VobSDKConstant::GuestBindState;
    std::vector<BoundState> states;
    VobUserProfile profile = VobAccountManagementGuideline::Instance()->getUserProfile();
    const auto isBound = [&](LoginType type) {
        const VobUserBindingProfile* binding = profile.getBindingProfile(type);
        // A missing binding counts as not bound.
        return binding && binding->isHasBound();
    };
    if (isBound(LoginType::GUEST)) {
        // A bound guest is reported by device, and a device state of NONE adds nothing. A guest
        // bound to another device who also has Facebook gives OTHER_DEVICE, then FACEBOOK.
        const Device device = profile.getDeviceBindState();
        if (device == Device::BIND_CURRENT_DEVICE) states.push_back(BoundState::DEVICE);
        if (device == Device::BIND_NO_CURRENT_DEVICE) states.push_back(BoundState::OTHER_DEVICE);
    }
    if (isBound(LoginType::FACEBOOK)) states.push_back(BoundState::FACEBOOK);
    if (isBound(LoginType::GOOGLE_PLAY)) states.push_back(BoundState::GOOGLE_PLAY);
    if (isBound(LoginType::Email)) states.push_back(BoundState::EMAIL);
    return states;
}

}  // namespace game
