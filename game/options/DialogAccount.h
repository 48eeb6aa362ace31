#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "sdk/VobSDKConstant.h"
#include "sdk/account/VobSession.h"

namespace game {

// One way to sign in to the account: the player's name there, or a button that binds it to the account.
class SNSBindStateUI : public engine::Component {
public:
    using LoginType = VobSDKConstant::VobLoginType;

    // `onBound` runs after the player has bound this way to sign in.
    void Set(LoginType type, VobUserProfile profile, std::function<void()> onBound);

private:
    void Refresh(VobUserProfile profile);
    void OnBindBtnClicked();
    void OnBindAccountSuccessful();

    engine::Field<engine::Text> _snsTypeInfoText{this, "SnsTypeInfoText"}, _snsInfoText{this, "SnsInfoText"};
    engine::Field<engine::Button> _bindButton{this, "BindButton"};
    LoginType accountType{};
    std::function<void()> onBound_;
};

// The player's account, and the ways to sign in to it.
class DialogAccount : public ClosableDialog {
public:
    void Init() override;

private:
    void UpdateUI();
    void Show(const VobException& error, VobUserProfile profile);

    engine::Field<engine::Text> _vobIdText{this, "VobIdText"}, _loginText{this, "LoginText"};
    engine::Field<engine::Object> _snsRootGo{this, "SnsRootGo"}, _snsTemplateGo{this, "SnsTemplateGo"};
    // A warning: no other device can sign in to this account.
    engine::Field<engine::Object> _securityLevel{this, "SecurityLevel"};
    engine::Field<engine::Button> _btnSwitch{this, "_btnSwitch"};
};

}  // namespace game
