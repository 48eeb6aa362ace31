#pragma once

#include <string>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/dialog/CommonDialogs.h"

namespace game {

// The legal texts, the help pages, and the gem balance. The buttons for the agreements appear when the
// account services have sent the list of them.
class DialogOptionHelp : public ClosableDialog {
public:
    void Init() override;

private:
    struct LegalText;
    void ShowAgreement(const LegalText& text, const std::string& name, const std::string& url) const;
    static void ShowPage(std::string_view title, std::string url);

    engine::Field<engine::Button> _btnAgreement{this, "_btnAgreement"},
        _btnPrivacyPolicy{this, "_btnPrivacyPolicy"}, _btnMoneyAct{this, "_btnMoneyAct"},
        _btnCommercial{this, "_btnCommercial"}, _btnChargeGem{this, "_btnChargeGem"},
        _btnFAQ{this, "_btnFAQ"};
    engine::Field<engine::Text> _agreementText{this, "_agreementText"}, _privacyText{this, "_privacyText"};
    std::string _agreementUrl, _privacyUrl;
};

// Links to the game's pages in social networks that are common among speakers of the player's language.
class DialogCommunity : public ClosableDialog {
public:
    void Init() override;

    // `page` is the key of a page in the settings, such as "twitter".
    static std::string NameOf(const std::string& page);
    static void Visit(const std::string& page);

private:
    engine::Field<engine::Button> _template{this, "_template"};
    engine::Field<engine::ScrollView> _communityScrollView{this, "_communityScrollView"};
};

// How many of the player's gems he has bought, and how many he got for free.
class DialogChargeFreeGem : public ClosableDialog {
public:
    DialogChargeFreeGem() : ClosableDialog("CloseBtn") {}
    void Init() override;

private:
    engine::Field<engine::Text> _chargeGemNumText{this, "ChargeGemNumText"},
        _freeGemNumText{this, "FreeGemNumText"};
};

}  // namespace game
