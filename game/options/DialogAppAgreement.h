#pragma once

#include <map>

#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Text.h"
#include "framework/dialog/WebDialogs.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

// The agreements that the player has to accept, each with a button above its page. Only agreeing closes it.
class DialogAppAgreement : public DialogWebview {
public:
    void Init() override;
    bool Close() override { return false; }

private:
    void ShowAgreements(const VobSDKLogin::Agreements& agreements);
    void onAgreeBtnClicked(VobAgreementType type, const std::string& url);
    engine::Routine ApplyAgreementProcess();

    engine::Field<engine::Button> _btnAgree{this, "_btnAgree"}, _template{this, "_AggremmentBtntemplate"};
    engine::Field<LocalizeText> _agreeText{this, "_agreeText"}, _message{this, "_Message"};
    engine::Field<engine::Object> _buttonRoot{this, "_AggreementBtnRoot"};
    std::map<VobAgreementType, engine::Ref<engine::Object>> masks_;  // which dim the buttons
};

}  // namespace game
