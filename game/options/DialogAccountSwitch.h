#pragma once

#include "data/protocol/AccountSwitchDialog.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "sdk/VobSDKConstant.h"
#include "sdk/account/VobSession.h"

namespace game {

// Signs the player in with another account: a button for each kind of login.
class DialogAccountSwitch : public AccountSwitchDialog {
public:
    void Set(const std::string& title) override;
    void SetForBlocked(const std::string& title, Action onSwitched) override;

    void Init() override;
    bool Close() override;  // does nothing for a blocked account, which the player has to switch

    // "Logged in with Facebook"; empty when the kind isn't known.
    static std::string CurrentLogin();

private:
    void MakeButtons(bool isGuestOffered);
    void OnSwitchSuccessful();
    void UpdateUI();

    engine::Field<engine::Text> _titleText{this, "TitleText"}, _vobIdText{this, "VobIdText"},
        _loginTypeText{this, "LoginTypeText"}, _currentLoginType{this, "_currentLoginType"};
    engine::Field<engine::Object> _snsScrollView{this, "SnsScrollView"}, _vobIdObject{this, "_vobIdObject"};
    engine::Field<engine::Button> _snsTemplateGo{this, "SnsTemplateGo"}, _closeBtn{this, "CloseBtn"};
    bool isBlocked_ = false;
    Action onSwitchSuccessful;
};

// Lets the player enter a short text.
class DialogCheckMessage : public DialogBehaviour {
public:
    void Set(const std::string& title, const std::string& info, const std::string& placeholder,
             const std::string& button, std::function<void(std::string)> callback);
    void Init() override;

private:
    engine::Field<engine::Text> _titleText{this, "TitleText"}, _infoText{this, "InfoText"},
        _buttonText{this, "ButtonText"};
    engine::Field<engine::InputField> _input{this, "Input"};
    engine::Field<engine::Button> _button{this, "_button"};
    std::function<void(std::string)> callback;
};

}  // namespace game
