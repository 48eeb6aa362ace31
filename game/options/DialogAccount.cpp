/*
 * Shows the player's account with a row for each offered login, and lets him link a login or
 * switch accounts. UpdateUI loads the profile, and Show rebuilds all rows from it, so a row never
 * has to outlast a reload. Linking takes a path of its own: the row asks the SDK to bind, loads
 * the profile again, refreshes itself and then tells the dialog to hide its warning.
 */
#include "game/options/DialogAccount.h"

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/options/DialogAccountSwitch.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

using VobSDKConstant::VobLoginType;

namespace {

// A profile without an entry for this login counts as not linked.
bool IsBound(VobUserProfile& profile, VobLoginType type) {
    const VobUserBindingProfile* binding = profile.getBindingProfile(type);
    return binding && binding->isHasBound();
}

std::string DeviceText(VobUserProfile& profile) {
    using State = VobSDKConstant::GuestBindState;
    const State state = profile.getDeviceBindState();
    return Localize(state == State::BIND_CURRENT_DEVICE      ? "Option_text_59"
                    : state == State::BIND_NO_CURRENT_DEVICE ? "Option_text_60"
                                                             : "Option_text_61");
}

}  // namespace

// --- One login -------------------------------------------------------------------------------------------

void SNSBindStateUI::Set(LoginType type, VobUserProfile profile, std::function<void()> onBound) {
    // The type must be set before Refresh, which chooses between the guest's text and the button
    // by it.
    accountType = type;
    onBound_ = std::move(onBound);
    _snsTypeInfoText->SetText(VobSDKLogin::GetLoginTypeString(type));
    BindDelayedTap(*_bindButton, [this] { OnBindBtnClicked(); });
    Refresh(std::move(profile));
}

void SNSBindStateUI::Refresh(VobUserProfile profile) {
    const bool isGuest = accountType == LoginType::GUEST;
    // Without a profile nothing counts as linked: a service then shows its button, but disabled,
    // and the guest row shows neither button nor text.
    const bool isBound = !profile.isNull() && IsBound(profile, accountType);
    _snsInfoText->GetObject().SetActive(!profile.isNull() && (isGuest || isBound));
    // The guest row never gets a button, since it only reports how this device is bound.
    _bindButton->GetObject().SetActive(!isGuest && !isBound);
    _bindButton->SetInteractable(!profile.isNull());
    if (profile.isNull()) return;
    if (isGuest) {
        _snsInfoText->SetText(DeviceText(profile));
    } else if (isBound) {
        _snsInfoText->SetText(profile.getBindingProfile(accountType)->getDisplayName());
    }
}

void SNSBindStateUI::OnBindBtnClicked() {
    VobUserProfile profile = VobAccountManagementGuideline::Instance()->getUserProfile();
    // The SDK's current profile is asked instead of the one from Set, which may be out of date by
    // the time of the tap. A login that is linked by now isn't bound twice.
    if (profile.isNull() || IsBound(profile, accountType)) return;
    VobSDKLogin::Instance()->BindTo(accountType, Guard([this] { OnBindAccountSuccessful(); }),
                                    [type = accountType](VobSDKLogin::BindFailureCode code) {
                                        engine::Log::Info("Binding {0} has failed: {1}",
                                                          VobSDKConstant::NameOf(type),
                                                          static_cast<int32_t>(code));
                                    });
}

void SNSBindStateUI::OnBindAccountSuccessful() {
    // The profile that the SDK holds is older than the new binding.
    VobAccountManagementGuideline::Instance()->loadUser(
        Guard([this](const VobException&, VobUserProfile profile) {
            if (profile.isNull()) return;
            Refresh(profile);
            // The dialog hears of the link only when the new profile confirms it.
            if (IsBound(profile, accountType)) onBound_();
        }));
}

// --- The account -----------------------------------------------------------------------------------------

void DialogAccount::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnSwitch, [this] {
        DialogManager::Instance()->OpenDialog<DialogAccountSwitch>(
            DialogType::SwitchAccount, [](auto& dialog) { dialog.Set(Localize("Option_text_52")); },
            Guard([this] { UpdateUI(); }));
    });
    // The template is only a pattern for Clone and must not show up as a row itself.
    _snsTemplateGo->SetActive(false);
    // The warning stays hidden until Show knows which logins are linked.
    _securityLevel->SetActive(false);
    UpdateUI();
}

void DialogAccount::UpdateUI() {
    VobAccountManagementGuideline::Instance()->loadUserFromServerOrCache(Guard(
        [this](const VobException& error, VobUserProfile profile) { Show(error, std::move(profile)); }));
}

void DialogAccount::Show(const VobException& error, VobUserProfile profile) {
    // Show runs again after each load, so the old rows have to go first or they would be doubled.
    _snsRootGo->DestroyChildren();
    bool isSafe = false;  // a login service is linked, so other devices can use the account, too
    for (const VobLoginType type : VobSDKLogin::OfferedLogins) {
        engine::Object* row =
            engine::Layout::Clone(*_snsTemplateGo, _snsRootGo.Get(), VobSDKConstant::NameOf(type));
        // The copy is inactive like its template.
        row->SetActive(true);
        row->Get<SNSBindStateUI>()->Set(type, profile, Guard([this] { _securityLevel->SetActive(false); }));
        // The guest login doesn't count: an account with only a bound guest keeps the warning,
        // while one linked service is enough to drop it.
        isSafe |= type != VobLoginType::GUEST && IsBound(profile, type);
    }
    const bool isKnown = !error.isOccurred();
    _vobIdText->SetText(isKnown ? VobSession::currentSession().getVobId() : "");
    _loginText->SetText(isKnown ? DialogAccountSwitch::CurrentLogin() : "");
    // After a failed load the links are unknown, so the warning is left out along with the id and
    // the login.
    _securityLevel->SetActive(isKnown && !isSafe);
}

}  // namespace game
