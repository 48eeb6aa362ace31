#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "sdk/VobSDKConstant.h"
#include "sdk/account/VobSession.h"

namespace game {

// A login service, such as Facebook: the name under which it is linked to the account, or a button that links
// it.
class SNSBindStateUI : public engine::Component {
public:
    using LoginType = VobSDKConstant::VobLoginType;

    // `onBound` runs after the player has linked this service.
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

// The player's account, and the login services that can be linked to it.
class DialogAccount : public ClosableDialog {
public:
    void Init() override;

private:
    void UpdateUI();
    void Show(const VobException& error, VobUserProfile profile);

    engine::Field<engine::Text> _vobIdText{this, "VobIdText"}, _loginText{this, "LoginText"};
    engine::Field<engine::Object> _snsRootGo{this, "SnsRootGo"}, _snsTemplateGo{this, "SnsTemplateGo"};
    // A warning that the account works on this device only, since no login service is linked.
    engine::Field<engine::Object> _securityLevel{this, "SecurityLevel"};
    engine::Field<engine::Button> _btnSwitch{this, "_btnSwitch"};
};

}  // namespace game
