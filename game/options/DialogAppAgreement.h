#pragma once

#include <map>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/WebDialogs.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

// The agreements that the player has to accept. A button for each of them shows its web page below. The
// dialog can only be closed by agreeing.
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
    // Each dims the button of an agreement that isn't shown.
    std::map<VobAgreementType, engine::Ref<engine::Object>> masks_;
};

// A shorter dialog for changed agreements, shown to players who have finished the tutorial. Its buttons open
// the texts.
class DialogAppAgreementSimple : public DialogBehaviour {
public:
    void Init() override;
    void FadeIn(Action onComplete) override { onComplete(); }
    void FadeOut(Action onComplete) override { onComplete(); }
    bool Close() override { return false; }

    void Set();

private:
    engine::Routine ApplyAgreementProcess();

    engine::Field<LocalizeText> _title{this, "_title"}, _message{this, "_message"},
        _btnAgreeText{this, "_btnAgreeText"};
    engine::Field<engine::Text> _btnDetailText{this, "_btnDetailText"},
        _btnPrivacyText{this, "_btnPrivacyText"};
    engine::Field<engine::Button> _btnAgree{this, "_btnAgree"}, _btnDetail{this, "_btnDetail"},
        _btnPrivacy{this, "_btnPrivacy"};
    std::string _urlDetail, _urlPrivacy;
};

}  // namespace game
