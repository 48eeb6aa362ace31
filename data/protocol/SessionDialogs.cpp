/*
 * Carries out the session's wishes through three places of the framework: DialogManager for
 * dialogs, the overlay panels for questions above everything, and TransitionManager for scenes.
 * Managers are fetched anew for each use and may be null; a question that can't be shown then
 * mostly falls back to one of its actions, so that the session doesn't wait for an answer nobody
 * can give. Dialogs are known to the session by numbers, which are translated on the way in and
 * out. The retry and login failure questions run as routines that CloseConfirm can stop.
 */
#include "data/protocol/SessionDialogs.h"

#include "data/protocol/AccountSwitchDialog.h"
#include "data/protocol/SessionScreens.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

// No dialog has this number: the session's own count begins above 0.
constexpr int32_t None = 0;
// Shifts the dialog's own Id by one, so that Id 0 becomes 1 and None stays free for "not opened".
// CloseDialog and IsOpen subtract the 1 again.
int32_t NumberOf(const DialogBehaviour* dialog) { return dialog ? dialog->Id + 1 : None; }

// Null when the manager or its panel is missing; TellAccountBlock then acts as if the player had
// pressed the button.
OverlayAccountBlock* AccountBlock() {
    auto* manager = DialogManager::Instance();
    return manager && manager->OverlayAccountBlock ? manager->OverlayAccountBlock->Get<OverlayAccountBlock>()
                                                   : nullptr;
}

class SessionDialogs : public SessionScreens {
public:
    int32_t OpenLoading(bool withIcon) override {
        // The number is None when there is no manager, since Create then returns null.
        return NumberOf(Create(DialogType::Loading, [=](DialogBehaviour& dialog) {
            if (auto* loading = dynamic_cast<DialogLoading*>(&dialog)) {
                loading->SetIsVisibleBg(false);
                loading->SetLoadingIcon(withIcon);
            }
        }));
    }
    void CloseDialog(int32_t id) override {
        if (auto* manager = DialogManager::Instance()) manager->CloseDialog(id - 1);
    }
    bool IsOpen(int32_t id) const override {
        auto* manager = DialogManager::Instance();
        return manager && manager->IsOpen(id - 1);
    }
    void OpenMessage(Style style, const std::string& text, const std::string& okLabel, Action ok) override {
        auto* manager = DialogManager::Instance();
        // The player can't refuse: the back key does the same as OK.
        const auto fill = [&](DialogYesNoOk& box) {
            // The cast keeps the number, so the values of Style must stay equal to those of
            // MessageStyle. TellAccountBlock relies on the same.
            box.Set(static_cast<MessageStyle>(style), {}, text, okLabel, {}, {}, ok, {}, {});
            box.OnBackKey = ok;
        };
        const auto* dialog =
            manager ? manager->OpenDialog<DialogYesNoOk>(DialogType::OkYesNo, fill) : nullptr;
        // Without a dialog the answer counts as given. An empty action is allowed here, unlike the
        // `cancel` of OpenAccountSwitch.
        if (!dialog && ok) ok();
    }

    int32_t OpenAccountSwitch(const std::string& title, Action cancel) override {
        // `cancel` is passed as a copy, so it can still be called below when no dialog has opened.
        // It must not be empty then.
        const auto* dialog = OpenSwitch([&](AccountSwitchDialog& choice) { choice.Set(title); }, cancel);
        if (!dialog) cancel();
        return NumberOf(dialog);
    }
    void OpenAccountSwitchForBlocked(const std::string& title, Action switched) override {
        // The setup holds `title` and `switched` by reference, so it has to run before this method
        // returns.
        const auto* dialog =
            OpenSwitch([&](AccountSwitchDialog& choice) { choice.SetForBlocked(title, switched); });
        // Nobody can switch the account without the dialog, so the game starts over from "Boot"
        // and `switched` doesn't run.
        if (!dialog) ReloadBoot({});
    }

    void AskRetry(const std::string& text, Action retry, Action quit) override {
        // `retry` is moved into the question but `quit` is copied, because it is needed again
        // below if the routine isn't running after its start.
        retry_ = engine::Routines::Start(
            OverlayDialogConfirm::Ask(MessageStyle::YesNo, text, {}, std::move(retry), quit, {},
                                      Localize("Common_btn_quit"), Localize("Common_btn_retry")));
        if (!retry_.IsRunning()) quit();
    }
    void TellLoginFailure(const std::string& text, Action ok) override {
        // Unlike AskRetry, this has no fallback: if the question ends at once, the login simply
        // stays failed.
        failure_ = engine::Routines::Start(OverlayDialogConfirm::Ask(MessageStyle::Ok, text, std::move(ok),
                                                                     {}, {}, Localize("Common_btn_retry")));
    }
    void CloseConfirm() override {
        // Both questions stop before the panel is hidden, so that neither routine goes on waiting
        // for a button that can't be pressed any more.
        retry_.Stop();
        failure_.Stop();
        if (auto* manager = DialogManager::Instance(); manager && manager->OverlayConfirm)
            manager->OverlayConfirm->SetActive(false);
    }
    void TellAccountBlock(Style style, const std::string& textId, Action ok) override {
        if (OverlayAccountBlock* panel = AccountBlock()) {
            panel->Set(static_cast<MessageStyle>(style), {}, textId, "Option_text_63", {}, {}, std::move(ok),
                       {}, {});
        } else {
            ok();
        }
    }
    void CloseAccountBlock() override {
        if (OverlayAccountBlock* panel = AccountBlock()) panel->GetObject().SetActive(false);
    }

    // False without a TransitionManager, so ReturnToBoot doesn't wait for a change that can't be
    // running.
    bool IsChangingScene() const override {
        const auto* transition = TransitionManager::Instance();
        return transition && transition->IsBusy();
    }
    void ReloadBoot(Action loaded) override {
        if (auto* transition = TransitionManager::Instance())
            transition->ChangeScene(TransitionManager::BOOT_SCENE, {}, std::move(loaded), 0.3f, true, 0);
    }
    void GotoForceLogout() override {
        if (auto* transition = TransitionManager::Instance()) transition->GotoForceLogout();
    }
    void ShowStep(int32_t step) override {
        if (auto* transition = TransitionManager::Instance()) transition->ShowLoginStep(step);
    }

private:
    static DialogBehaviour* Create(DialogType type, DialogManager::SetUp setUp = {}, Action onClose = {}) {
        auto* manager = DialogManager::Instance();
        return manager ? manager->CreateDialog(type, std::move(setUp), std::move(onClose)) : nullptr;
    }

    static AccountSwitchDialog* OpenSwitch(std::function<void(AccountSwitchDialog&)> setUp,
                                           Action onClose = {}) {
        auto* manager = DialogManager::Instance();
        return manager ? manager->OpenDialog(DialogType::SwitchAccount, std::move(setUp), std::move(onClose))
                       : nullptr;
    }

    engine::RoutineRef retry_, failure_;  // the questions that wait for an answer
};

}  // namespace

// Until this has run, SessionScreens::Get returns the plain defaults, which show nothing, so it
// belongs before the session's first message.
void InstallSessionDialogs() { SessionScreens::Provide(std::make_unique<SessionDialogs>()); }

}  // namespace game
