#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace game {

// What the session asks of the dialogs and scenes. Without them nobody can be asked: requests that fail end
// with their failure, and a login that fails stays as it is.
class SessionScreens {
public:
    using Action = std::function<void()>;
    enum class Style : int32_t { Ok = 0, YesNo = 1, CS = 2 };  // CS: ok, and the customer service

    virtual ~SessionScreens() = default;

    // --- Dialogs, known by a number. Closing one that is gone does nothing. ---
    virtual int32_t OpenLoading(bool /*withIcon*/) { return 0; }
    virtual void CloseDialog(int32_t /*id*/) {}
    virtual bool IsOpen(int32_t /*id*/) const { return false; }
    // With one button for ok.
    virtual void OpenMessage(Style /*style*/, const std::string& /*text*/, const std::string& /*okLabel*/,
                             Action /*ok*/) {}
    // Lets the player sign in with another account.
    virtual int32_t OpenAccountSwitch(const std::string& /*title*/, Action cancel) {
        cancel();
        return 0;
    }
    // The same for a blocked account. Once it is done, `switched` runs; without one the game ends itself.
    virtual void OpenAccountSwitchForBlocked(const std::string& /*title*/, Action /*switched*/) {}

    // --- Panels above everything, which work while input is off. Opening one replaces what it shows. ---
    // The buttons are "Common_btn_retry" and "Common_btn_quit".
    virtual void AskRetry(const std::string& /*text*/, Action /*retry*/, Action quit) { quit(); }
    virtual void TellLoginFailure(const std::string& /*text*/, Action /*ok*/) {}
    virtual void CloseConfirm() {}  // closes either of these two panels
    // The button is "Option_text_63".
    virtual void TellAccountBlock(Style /*style*/, const std::string& /*textId*/, Action ok) { ok(); }
    virtual void CloseAccountBlock() {}

    // --- Scenes ---
    virtual bool IsChangingScene() const { return false; }
    // Also when "Boot" is the current scene. Nothing happens while another change runs.
    virtual void ReloadBoot(Action loaded) {
        if (loaded) loaded();
    }
    // Calls ReloadBoot as soon as no other change of scene runs.
    static void ReturnToBoot(Action loaded = {});
    virtual void GotoForceLogout() {}
    // How far a login has come, to help find out what holds it up.
    virtual void ShowStep(int32_t /*step*/) {}

    static SessionScreens& Get();
    // Null restores the defaults above.
    static void Provide(std::unique_ptr<SessionScreens> screens);
};

}  // namespace game
