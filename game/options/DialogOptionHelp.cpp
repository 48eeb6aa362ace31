#include "game/options/DialogOptionHelp.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Format.h"
#include "engine/Layout.h"
#include "engine/Resources.h"
#include "engine/System.h"
#include "framework/ButtonExtension.h"
#include "framework/Deployment.h"
#include "framework/DialogManager.h"
#include "framework/ParameterManager.h"
#include "framework/SdkInfo.h"
#include "framework/dialog/WebDialogs.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

using engine::Button;

namespace {

enum LanguageType : int32_t { EN = 0, JAPAN = 1, CHINESE_S = 2, CHINESE_T = 3 };

// English for languages that the game doesn't know.
LanguageType Language() {
    const int32_t index = ParameterManager::Instance()->GameOptions.LanguageIndex;
    return index >= EN && index <= CHINESE_T ? static_cast<LanguageType>(index) : EN;
}

void BindClose(DialogBehaviour& dialog, Button& button) {
    AfterTap(button, UiSound::Play_ui_cancel, [&dialog] { dialog.Close(); });
}

}  // namespace

// --- Help ------------------------------------------------------------------------------------------------

// The texts that come with the game, for an agreement without an address.
struct DialogOptionHelp::LegalText {
    const char* titleId;
    const char* resources[4];  // by language
};

void DialogOptionHelp::Init() {
    static constexpr LegalText Terms{
        "Option_text_20",
        {"Text/Aggreement_en", "Text/Aggreement_jp", "Text/Aggreement_cn", "Text/Aggreement_en"}};
    static constexpr LegalText Privacy{
        "Option_text_21", {"Text/Privacy_en", "Text/Privacy_jp", "Text/Privacy_cn", "Text/Privacy_en"}};

    DialogBehaviour::Init();
    BindClose(*this, *_btnClose);
    AfterTap(*_btnAgreement, [this] { ShowAgreement(Terms, _agreementText->GetText(), _agreementUrl); });
    AfterTap(*_btnPrivacyPolicy, [this] { ShowAgreement(Privacy, _privacyText->GetText(), _privacyUrl); });
    AfterTap(*_btnMoneyAct, [] { ShowPage("Option_text_22", Deployment::Get("pages.paymentServicesAct")); });
    AfterTap(*_btnCommercial,
             [] { ShowPage("Option_text_23", Deployment::Get("pages.commercialTransactionsAct")); });
    AfterTap(*_btnChargeGem, [] { DialogManager::Instance()->CreateDialog(DialogType::ChargeFreeGem); });
    AfterTap(*_btnFAQ, [] {
        const SdkInfo& sdk = SdkInfo::Get();
        ShowPage("Option_text_30", engine::Format(sdk.PageLink("game_guide"), 0, sdk.GameId()));
    });

    _btnFAQ->GetObject().SetActive(GameRules().IsOpenFAQ);
    for (Button* button : {_btnMoneyAct.Get(), _btnCommercial.Get()})
        button->GetObject().SetActive(Language() == JAPAN);
    for (Button* button : {_btnAgreement.Get(), _btnPrivacyPolicy.Get()})
        button->GetObject().SetActive(false);
    VobSDKLogin::Instance()->LoadAssignedAggremment(Guard([this](const VobSDKLogin::Agreements& agreements) {
        const auto show = [&](VobAgreementType type, Button& button, engine::Text& label, std::string& url) {
            const auto agreement = agreements.find(type);
            if (agreement == agreements.end()) return;
            button.GetObject().SetActive(true);
            label.SetText(agreement->second.localizedName());
            url = agreement->second.url();
        };
        show(VobAgreementType::PrivacyPolicy, *_btnPrivacyPolicy, *_privacyText, _privacyUrl);
        show(VobAgreementType::TermsOfService, *_btnAgreement, *_agreementText, _agreementUrl);
    }));
}

void DialogOptionHelp::ShowAgreement(const LegalText& text, const std::string& name,
                                     const std::string& url) const {
    if (!url.empty()) return ShowPage(name, url);
    const auto content = engine::Resources::Read(std::string(text.resources[Language()]) + ".txt");
    DialogManager::Instance()->OpenDialog<DialogTextview>(DialogType::TextView, [&](auto& dialog) {
        dialog.SetTitle(text.titleId);
        dialog.SetText(content.value_or(""));
    });
}

void DialogOptionHelp::ShowPage(std::string_view title, std::string url) {
    DialogManager::Instance()->OpenDialog<DialogWebview>(DialogType::Webview, [&](auto& dialog) {
        dialog.SetTitle(title);
        dialog.SetUrl(std::move(url));
    });
}

// --- Community -------------------------------------------------------------------------------------------

void DialogCommunity::Init() {
    struct Link {
        const char *setting, *label;
    };
    static constexpr Link Facebook{"facebook", "Facebook"}, Instagram{"instagram", "Instagram"},
        Twitter{"twitter", "Twitter"}, Youtube{"youtube", "YouTube"}, Lobi{"lobi", "Lobi社群"},
        GameWebJap{"gameWebJap", "公式サイト"}, Weibo{"weibo", "新浪微博"},
        GameWebChinense{"gameWebChinense", "Moorlink"}, Gamer{"gamer", "巴哈姆特"};
    static const std::vector<Link> Links[] = {{Facebook, Instagram, Twitter, Youtube},
                                              {Lobi, Instagram, GameWebJap, Twitter},
                                              {Weibo, GameWebChinense},
                                              {Facebook, Instagram, Gamer, GameWebChinense, Lobi, Youtube}};

    DialogBehaviour::Init();
    BindClose(*this, *_btnClose);
    engine::Object& list = *_communityScrollView->Content();
    list.DestroyChildren();
    for (const Link& link : Links[Language()]) {
        engine::Object& copy = *engine::Layout::Clone(_template->GetObject(), &list);
        copy.SetActive(true);
        copy.GetAllBelow<engine::Text>().at(0)->SetText(link.label);
        WhenTapped(*copy.Get<Button>(),
                   [address = Deployment::Get(std::string("community.") + link.setting)] {
                       engine::System::OpenBrowser(address);
                   });
    }
}

// --- Gems ------------------------------------------------------------------------------------------------

void DialogChargeFreeGem::Init() {
    DialogBehaviour::Init();
    BindClose(*this, *_closeBtn);
    const Player* session = PlayerManager::Player();
    if (!session) return;
    _chargeGemNumText->SetText(std::to_string(session->BaseAttr->BaseData.PaidGem));
    _freeGemNumText->SetText(std::to_string(session->BaseAttr->BaseData.FreeGem));
}

}  // namespace game
