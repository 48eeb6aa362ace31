/*
 * Sets up three dialogs as they open: help with legal texts, links to community pages, and a count
 * of gems. In the help dialog the buttons are bound first, and some are then shown or hidden by
 * the game rules, the player's language or the answer of the account services. That answer fills
 * in the labels and addresses of the two agreements, which the tap handlers read later. Help pages
 * open in a web dialog inside the game, but community pages go to the browser.
 */
#include "game/options/DialogOptionHelp.h"

#include <map>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/SdkInfo.h"
#include "framework/widget/ButtonExtension.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

using engine::Button;

// --- Help ------------------------------------------------------------------------------------------------

// A legal text that comes with the game. It is shown when the account services give no address for the
// agreement.
struct DialogOptionHelp::LegalText {
    // `resource` is only the beginning of a path; ShowAgreement adds the language's suffix and
    // ".txt".
    const char *titleId, *resource;
};

void DialogOptionHelp::Init() {
    static constexpr LegalText Terms{"Option_text_20", "Text/Aggreement_"},
        Privacy{"Option_text_21", "Text/Privacy_"};

    ClosableDialog::Init();
    // The label and the address are read at the tap, not here, so the handler sees what the
    // account services have filled in by then.
    BindDelayedTap(*_btnAgreement,
                   [this] { ShowAgreement(Terms, _agreementText->GetText(), _agreementUrl); });
    BindDelayedTap(*_btnPrivacyPolicy,
                   [this] { ShowAgreement(Privacy, _privacyText->GetText(), _privacyUrl); });
    BindDelayedTap(*_btnMoneyAct,
                   [] { ShowPage("Option_text_22", Deployment::Get("pages.paymentServicesAct")); });
    BindDelayedTap(*_btnCommercial,
                   [] { ShowPage("Option_text_23", Deployment::Get("pages.commercialTransactionsAct")); });
    BindDelayedTap(*_btnChargeGem,
                   [] { DialogManager::Instance()->CreateDialog(DialogType::ChargeFreeGem); });
    BindDelayedTap(*_btnFAQ, [] {
        const SdkInfo& sdk = SdkInfo::Get();
        ShowPage("Option_text_30", engine::Format(sdk.PageLink("game_guide"), 0, sdk.GameId()));
    });

    _btnFAQ->GetObject().SetActive(GameRules().IsOpenFAQ);
    for (Button* button : {_btnMoneyAct.Get(), _btnCommercial.Get()})
        button->GetObject().SetActive(PlayerLanguage().HasPaymentLaws);
    // This has to come before the request below, or an answer delivered at once would be hidden
    // again.
    for (Button* button : {_btnAgreement.Get(), _btnPrivacyPolicy.Get()})
        button->GetObject().SetActive(false);
    VobSDKLogin::Instance()->LoadAssignedAggremment(Guard([this](const VobSDKLogin::Agreements& agreements) {
        const auto show = [&](VobAgreementType type, Button& button, engine::Text& label, std::string& url) {
            const auto agreement = agreements.find(type);
            // An agreement missing from the answer keeps its button hidden.
            if (agreement == agreements.end()) return;
            button.GetObject().SetActive(true);
            label.SetText(agreement->second.localizedName());
            url = agreement->second.url();
        };
        show(VobAgreementType::PrivacyPolicy, *_btnPrivacyPolicy, *_privacyText, _privacyUrl);
        show(VobAgreementType::TermsOfService, *_btnAgreement, *_agreementText, _agreementUrl);
    }));
}

// If a listed agreement has an empty address, its button still works and opens the text file
// instead. With a LegalTexts of "en", Terms would read "Text/Aggreement_en.txt". A file that can't
// be read gives an empty dialog under the right title.
void DialogOptionHelp::ShowAgreement(const LegalText& text, const std::string& name,
                                     const std::string& url) const {
    if (!url.empty()) return ShowPage(name, url);
    const auto content = engine::Resources::Read(text.resource + PlayerLanguage().LegalTexts + ".txt");
    DialogManager::Instance()->OpenDialog<DialogTextview>(DialogType::TextView, [&](auto& dialog) {
        dialog.SetTitle(text.titleId);
        dialog.SetText(content.value_or(""));
    });
}

// `title` may be a text id or a finished name, as the callers pass both. The lambda refers to the
// parameters, so OpenDialog has to run it before returning.
void DialogOptionHelp::ShowPage(std::string_view title, std::string url) {
    DialogManager::Instance()->OpenDialog<DialogWebview>(DialogType::Webview, [&](auto& dialog) {
        dialog.SetTitle(title);
        dialog.SetUrl(std::move(url));
    });
}

// --- Community -------------------------------------------------------------------------------------------

void DialogCommunity::Init() {
    ClosableDialog::Init();
    engine::Object& list = *_communityScrollView->Content();
    list.DestroyChildren();
    for (const std::string& page : PlayerLanguage().Community) {
        engine::Object& copy = *engine::Layout::Clone(_template->GetObject(), &list);
        // The copy is switched on by itself, so the template can stay inactive in the layout.
        copy.SetActive(true);
        copy.GetAllBelow<engine::Text>().at(0)->SetText(NameOf(page));
        BindTap(*copy.Get<Button>(), [page] { Visit(page); });
    }
}

// A key without an entry is shown as it is, so a new page in the settings needs no change here:
// "twitter" gives "Twitter", "blog" gives "blog".
std::string DialogCommunity::NameOf(const std::string& page) {
    static const std::map<std::string, std::string> Names{
        {"facebook", "Facebook"}, {"instagram", "Instagram"},
        {"twitter", "Twitter"},   {"youtube", "YouTube"},
        {"lobi", "Lobi社群"},     {"gameWebJap", "公式サイト"},
        {"weibo", "新浪微博"},    {"gameWebChinense", "Moorlink"},
        {"gamer", "巴哈姆特"}};
    const auto name = Names.find(page);
    return name != Names.end() ? name->second : page;
}

void DialogCommunity::Visit(const std::string& page) {
    engine::System::OpenBrowser(Deployment::Get("community." + page));
}

// --- Gems ------------------------------------------------------------------------------------------------

void DialogChargeFreeGem::Init() {
    ClosableDialog::Init();
    const Player* session = PlayerManager::Player();
    // Without a player the two texts keep what the layout gave them.
    if (!session) return;
    _chargeGemNumText->SetText(std::to_string(session->BaseAttr->BaseData.PaidGem));
    _freeGemNumText->SetText(std::to_string(session->BaseAttr->BaseData.FreeGem));
}

}  // namespace game
