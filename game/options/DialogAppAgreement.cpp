/*
 * Asks the player to accept the agreements, in a full dialog with web pages and in a short one
 * with links. Both take their texts from the signing file that the login SDK holds and end in
 * Agree, which signs through the SDK and reports to the game's server. Both also refuse an
 * ordinary Close, so only the server's answer closes them, by way of the base class. The full
 * dialog loads its agreements itself, while the short one uses those already in showAgreementDict.
 */
#include "game/options/DialogAppAgreement.h"

#include "data/masterdata/TextMstDataManager.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/assets/Layout.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/Constants.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Routine;

namespace {

VobSDKLogin& Account() { return *VobSDKLogin::Instance(); }

// Signing needs both the signing object and its file; with either missing, the dialogs keep their
// general texts and Agree skips the SDK.
bool IsAnythingToSign() {
    return !Account().mVobAgreementSigning.isNull() && !Account().mVobAgreementSigningFile.isNull();
}

// The maker's own page, for accounts without agreements.
std::string CommonPage() { return Constants::AgreementUrl() + PlayerLanguage().RendlLang; }

}  // namespace

void DialogAppAgreement::Init() {
    DialogWebview::Init();
    BindDelayedTap(*_btnAgree, [this] { StartRoutine(ApplyAgreementProcess()); });
    _template->GetObject().SetActive(false);
    // The request counts as met once this dialog opens; the short dialog clears it only after the
    // server's answer.
    Account().needShowAgreement = false;

    const bool hasFile = IsAnythingToSign();
    // The file may be null here, so it is read only where hasFile is true.
    const VobAgreementSigningFile& file = Account().mVobAgreementSigningFile;
    SetTitle(hasFile ? file.getLocalizedTitle() : "Option_text_20");
    _message->SetTextId(hasFile ? file.getLocalizedCaption() : "Service_agreement_msg");
    _agreeText->SetTextId(hasFile ? file.getLocalizedAction() : "Common_btn_agree");
    Account().LoadAssignedAggremment(
        Guard([this](const VobSDKLogin::Agreements& agreements) { ShowAgreements(agreements); }));
}

void DialogAppAgreement::ShowAgreements(const VobSDKLogin::Agreements& agreements) {
    // Without agreements there are no buttons, and the common page is all there is to see.
    if (agreements.empty()) return SetUrl(CommonPage());
    for (const auto& [type, agreement] : agreements) {
        engine::Object& copy = *engine::Layout::Clone(_template->GetObject(), _buttonRoot.Get());
        copy.SetActive(true);
        copy.GetAllBelow<engine::Text>().at(0)->SetText(agreement.localizedName());
        // The masks are kept by type, so a tap on one button can also change the others.
        masks_[type] = copy.Find("Mask");
        // Type and address are copied, since the tap comes after the list given to this method may
        // be gone.
        BindTap(*copy.Get<engine::Button>(),
                [this, type = type, url = agreement.url()] { onAgreeBtnClicked(type, url); });
    }
    // The terms of service are shown first; if they aren't in the list, its first entry is, which
    // exists because the empty case has returned.
    const auto terms = agreements.find(VobAgreementType::TermsOfService);
    const auto& [type, first] = terms == agreements.end() ? *agreements.begin() : *terms;
    onAgreeBtnClicked(type, first.url());
}

void DialogAppAgreement::onAgreeBtnClicked(VobAgreementType chosen, const std::string& url) {
    // Each mask except that of the chosen agreement is turned on: with terms and privacy, choosing
    // the terms dims privacy alone.
    for (const auto& [type, mask] : masks_)
        if (mask) mask->SetActive(type != chosen);
    SetUrl(url);
}

namespace {

// Signs the agreements through the SDK, without waiting for the end, and tells the game's server.
// `onAccepted` runs when the server has answered.
Routine Agree(std::function<void()> onAccepted) {
    if (IsAnythingToSign()) Account().mVobAgreementSigning.sign(Account().mVobAgreementSigningFile);
    // Without a valid answer onAccepted doesn't run, so the dialog stays open and the player can
    // agree again.
    if (co_await AskServer<Msg::SetAgreementAcceptedAns>(Msg::SetAgreementAcceptedReq())) onAccepted();
}

}  // namespace

Routine DialogAppAgreement::ApplyAgreementProcess() {
    // The base class is named on purpose: this dialog's own Close only returns false.
    co_await Agree([this] { DialogWebview::Close(); });
}

// --- In short --------------------------------------------------------------------------------------------

void DialogAppAgreementSimple::Init() {
    const auto opens = [](engine::Text& name, const std::string& url) {
        // The references lead to the members, so the tap reads the name and address as they are
        // then. That is why Init can bind the buttons before Set has filled them.
        return [&] {
            DialogManager::Instance()->OpenDialog<DialogWebview>(DialogType::Webview, [&](auto& dialog) {
                dialog.SetTitle(name.GetText());
                dialog.SetUrl(url);
            });
        };
    };
    BindTap(*_btnAgree, [this] { StartRoutine(ApplyAgreementProcess()); });
    BindTap(*_btnDetail, opens(*_btnDetailText, _urlDetail));
    BindTap(*_btnPrivacy, UiSound::None, opens(*_btnPrivacyText, _urlPrivacy));
}

void DialogAppAgreementSimple::Set() {
    const auto show = [](VobAgreementType type, engine::Button& button, engine::Text& name,
                         std::string& url) {
        const auto agreement = Account().showAgreementDict.find(type);
        // An agreement that isn't in the list leaves its button as the layout has it, and its
        // address empty.
        if (agreement == Account().showAgreementDict.end()) return;
        button.GetObject().SetActive(true);
        name.SetText(agreement->second.localizedName());
        url = agreement->second.url();
    };
    show(VobAgreementType::TermsOfService, *_btnDetail, *_btnDetailText, _urlDetail);
    show(VobAgreementType::PrivacyPolicy, *_btnPrivacy, *_btnPrivacyText, _urlPrivacy);
    // With nothing to sign, the title, message and button keep the texts of the layout.
    if (!IsAnythingToSign()) return;
    const VobAgreementSigningFile& file = Account().mVobAgreementSigningFile;
    _title->SetTextId(file.getLocalizedTitle());
    _message->SetTextId(file.getLocalizedCaption());
    _btnAgreeText->SetTextId(file.getLocalizedAction());
}

Routine DialogAppAgreementSimple::ApplyAgreementProcess() {
    co_await Agree([this] {
        // Cleared only now, so the request stands as long as the server hasn't answered.
        Account().needShowAgreement = false;
        DialogBehaviour::Close();
    });
}

}  // namespace game
