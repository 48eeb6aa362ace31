/*
 * Switches the player to another account, and holds a small dialog for entering a text. The switch
 * dialog is filled in one of two ways: Set loads the profile first and can be closed, while
 * SetForBlocked shows its buttons at once and can't. Both make a button per offered login, and a
 * successful switch ends in OnSwitchSuccessful, which either calls the given action or leads to
 * quitting the game.
 */
#include "game/options/DialogAccountSwitch.h"

#include "engine/Engine.h"
#include "engine/assets/Layout.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

using VobSDKConstant::VobLoginType;

void DialogAccountSwitch::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_closeBtn, UiSound::Play_ui_cancel, [this] { Close(); });
    _snsTemplateGo->GetObject().SetActive(false);
    // This line belongs to the blocked form only, and SetForBlocked turns it on again.
    _currentLoginType->GetObject().SetActive(false);
}

std::string DialogAccountSwitch::CurrentLogin() {
    const std::string name = VobSDKLogin::GetLoginTypeString(VobSession::currentSession().getLoginType());
    // An unknown login has an empty name, and the sentence around it would make no sense without
    // one.
    return name.empty() ? "" : Localize("Option_text_43", name);
}

void DialogAccountSwitch::Set(const std::string& title) {
    _titleText->SetText(title);
    // The buttons have to wait for the profile, which decides whether the guest is offered. They
    // are made after an error too, so the player can still switch; only the id and login texts
    // need a load without one.
    VobAccountManagementGuideline::Instance()->loadUserFromServerOrCache(
        Guard([this](const VobException& error, const VobUserProfile& profile) {
            // A player who is logged in as this device's guest can't switch to the same guest.
            MakeButtons(profile.isNull() ||
                        VobSession::currentSession().getLoginType() != VobLoginType::GUEST);
            if (!error.isOccurred()) UpdateUI();
        }));
}

void DialogAccountSwitch::SetForBlocked(const std::string& title, Action onSwitched) {
    // From here on Close refuses, so hiding the close button alone isn't what keeps the dialog
    // open.
    isBlocked_ = true;
    onSwitchSuccessful = std::move(onSwitched);
    _titleText->SetText(title);
    _currentLoginType->GetObject().SetActive(true);
    _currentLoginType->SetText(Localize("Option_text_65") +
                               VobSDKLogin::GetLoginTypeString(VobSession::currentSession().getLoginType()));
    _vobIdObject->SetActive(false);
    _closeBtn->GetObject().SetActive(false);
    // No profile is loaded here, and the guest is offered whatever the current login is.
    MakeButtons(true);
}

void DialogAccountSwitch::MakeButtons(bool isGuestOffered) {
    _snsScrollView->DestroyChildren();
    for (const VobLoginType type : VobSDKLogin::OfferedLogins) {
        engine::Object& row = *engine::Layout::Clone(_snsTemplateGo->GetObject(), _snsScrollView.Get(),
                                                     VobSDKConstant::NameOf(type));
        row.SetActive(true);
        // The label is the first text below the row, so the template has to contain one, or at()
        // throws.
        row.GetAllBelow<engine::Text>().at(0)->SetText(VobSDKLogin::GetLoginTypeString(type));
        auto& button = *row.Get<engine::Button>();
        // The guest's button stays visible when it isn't offered, but can't be tapped.
        button.SetInteractable(type != VobLoginType::GUEST || isGuestOffered);
        BindDelayedTap(button, [this, type] {
            VobSDKLogin::Instance()->SwitchTo(type, Guard([this] { OnSwitchSuccessful(); }));
        });
    }
}

void DialogAccountSwitch::UpdateUI() {
    _vobIdText->SetText(VobSession::currentSession().getVobId());
    _loginTypeText->SetText(CurrentLogin());
}

void DialogAccountSwitch::OnSwitchSuccessful() {
    UpdateUI();
    // Only SetForBlocked stores an action, and its owner then decides how to go on. After Set
    // there is none, so the player gets a message whose callback quits the game.
    if (onSwitchSuccessful) return onSwitchSuccessful();
    ShowMessage("Option_text_56", "Option_text_55", [] { engine::Engine::Quit(); });
}

// A blocked dialog returns false before the base class is reached, so nothing of it is closed.
bool DialogAccountSwitch::Close() { return !isBlocked_ && AccountSwitchDialog::Close(); }

// --- A short text ----------------------------------------------------------------------------------------

void DialogCheckMessage::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_button, [this] {
        // An empty input is ignored and leaves the dialog open.
        if (_input->GetText().empty()) return;
        // The callback is looked up at the tap, so Set may follow Init. It gets the text before
        // the dialog closes.
        if (callback) callback(_input->GetText());
        Close();
    });
}

void DialogCheckMessage::Set(const std::string& title, const std::string& info,
                             const std::string& placeholder, const std::string& button,
                             std::function<void(std::string)> onEntered) {
    _titleText->SetText(title);
    _infoText->SetText(info);
    _input->SetPlaceholder(placeholder);
    _buttonText->SetText(button);
    callback = std::move(onEntered);
}

}  // namespace game
