/*
 * Fills a box with title, message and buttons, and turns a tap into the closing of that box with
 * the matching action. Set keeps the actions and shows the buttons of a style; the bindings made
 * by BindButtons later hand the kept action to Finish, which each derived class implements in its
 * own way. DialogYesNoOk does it through the dialog manager, so that the action goes along with
 * the closing. The free functions at the end open such boxes through the same manager.
 */
#include "framework/dialog/MessageBox.h"

#include "engine/graphics/Text.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/LocalizeText.h"

namespace game {

using engine::Button;

std::string_view DefaultLabel(std::string_view textId, std::string_view plain) {
    // The result is a view of one of the two arguments, so it lives no longer than they do. The
    // plain word can go where a text id is expected, as an id without a text is displayed
    // literally.
    return StringExtension::HasLocalize(textId) ? textId : plain;
}

template <class Base>
void MessageBox<Base>::BindButtons() {
    // Takes a pointer to the member, not the action itself, so that a tap finds what Set stored
    // last, even though the buttons are bound before that.
    const auto bind = [this](Button& button, Action MessageBox::*action, engine::SoundId sound) {
        BindDelayedTap(button, sound, [this, action] { Finish(this->*action); });
    };
    bind(*_okButton, &MessageBox::_okAction, UiSound::Play_ui_select_a);
    bind(*_yesButton, &MessageBox::_yesAction, UiSound::Play_ui_select_a);
    bind(*_noButton, &MessageBox::_noAction, UiSound::Play_ui_cancel);
    // Doesn't go through Finish, so the box stays open while the page is shown.
    BindTap(*_csButton, [] { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); });
    OkText({});
    YesText({});
    NoText({});
}

template <class Base>
void MessageBox<Base>::Set(Style style, std::string_view titleId, std::string_view contentId, Action onOk,
                           Action onYes, Action onNo) {
    _titleGo->SetActive(!titleId.empty());
    _title->SetTextId(titleId);
    _content->SetTextId(contentId);
    _style = style;
    // OK belongs to both Ok and CS. A CS box thus shows OK and the service button and keeps onOk,
    // while onYes and onNo are dropped.
    _okButton->GetObject().SetActive(style != Style::YesNo);
    _yesButton->GetObject().SetActive(style == Style::YesNo);
    _noButton->GetObject().SetActive(style == Style::YesNo);
    _csButton->GetObject().SetActive(style == Style::CS);
    if (style == Style::YesNo) {
        _yesAction = std::move(onYes);
        _noAction = std::move(onNo);
    } else {
        _okAction = std::move(onOk);
    }
    // Back to the usual labels, or a box that is filled again would keep the words of its last
    // question.
    OkText({});
    YesText({});
    NoText({});
}

template <class Base>
void MessageBox<Base>::Set(Style style, std::string_view titleId, std::string_view contentId,
                           std::string_view okText, std::string_view yesText, std::string_view noText,
                           Action onOk, Action onYes, Action onNo) {
    // Must come first, because it resets all three labels and would undo the ones given here.
    Set(style, titleId, contentId, std::move(onOk), std::move(onYes), std::move(onNo));
    if (!okText.empty()) OkText(okText);
    if (!yesText.empty()) YesText(yesText);
    if (!noText.empty()) NoText(noText);
}

// An empty id gives the usual label.
template <class Base>
void MessageBox<Base>::Label(LocalizeText& label, std::string_view textId, std::string_view otherwise) {
    label.SetTextId(textId);
    if (textId.empty()) label.SetTextId(otherwise);
}

template <class Base>
void MessageBox<Base>::OkText(std::string_view textId) {
    Label(*_okText, textId, DefaultLabel("Common_btn_ok", "Ok"));
}
template <class Base>
void MessageBox<Base>::YesText(std::string_view textId) {
    Label(*_yesText, textId, DefaultLabel("Common_btn_yes", "Yes"));
}
template <class Base>
void MessageBox<Base>::NoText(std::string_view textId) {
    Label(*_noText, textId, DefaultLabel("Common_btn_no", "No"));
}

template <class Base>
engine::Text* MessageBox<Base>::Content() const {
    return _content->Text();
}

// Title, buttons and actions stay as they are, so an open box can change its message.
template <class Base>
void MessageBox<Base>::UpdateContent(std::string_view contentId) {
    _content->SetTextId(contentId);
}

template <class Base>
void MessageBox<Base>::SwitchYesNo() {
    engine::Place& yes = _yesButton->GetObject().place;
    engine::Place& no = _noButton->GetObject().place;
    // Kept before the first move overwrites it. A second call puts the buttons back, but Set
    // doesn't.
    const engine::Vec2 place = yes.WorldPosition();
    yes.SetWorldPosition(no.WorldPosition());
    no.SetWorldPosition(place);
}

// The member templates are defined in this source file, so other files can link only against the
// bases listed here. A further base needs its own line.
template class MessageBox<DialogBehaviour>;
template class MessageBox<engine::Component>;

// --- DialogYesNoOk ---------------------------------------------------------------------------------------

void DialogYesNoOk::Init() {
    DialogBehaviour::Init();
    BindButtons();
}

void DialogYesNoOk::Finish(Action action) {
    // Set before the closing starts, and in place of any close action given earlier, even if the
    // new one is empty.
    OnCloseAction = std::move(action);
    if (auto* manager = DialogManager::Instance()) manager->CloseDialog(Id);
}

bool DialogYesNoOk::Close() {
    // The style is tested first, so OnBackKey has no effect in an Ok box. In a YesNo box it wins
    // over the No action when it is set.
    Finish(_style == Style::Ok ? _okAction : OnBackKey ? OnBackKey : _noAction);
    return true;
}

// --- Messages and questions ------------------------------------------------------------------------------

void ShowMessage(std::string_view contentId, std::function<void()> onOk) {
    // The empty title hides the title's object.
    ShowMessage({}, contentId, std::move(onOk));
}

void ShowMessage(std::string_view titleId, std::string_view contentId, std::function<void()> onOk) {
    if (auto* dialogs = DialogManager::Instance())
        dialogs->CreateOkYesNoDialog(MessageStyle::Ok, titleId, contentId, std::move(onOk), {}, {});
}

DialogYesNoOk* AskYesNo(std::string_view titleId, std::string_view contentId, std::function<void()> onYes,
                        std::function<void()> onNo) {
    // Empty labels leave the usual Yes and No in place.
    return AskYesNo(titleId, contentId, AnswerLabels(), std::move(onYes), std::move(onNo));
}

DialogYesNoOk* AskYesNo(std::string_view titleId, std::string_view contentId, AnswerLabels labels,
                        std::function<void()> onYes, std::function<void()> onNo) {
    // Callers must expect null here, for instance before they set OnBackKey on the result.
    auto* dialogs = DialogManager::Instance();
    // The two empty arguments are the label and the action of OK, which a YesNo box doesn't show.
    return dialogs ? dialogs->CreateOkYesNoDialog(MessageStyle::YesNo, titleId, contentId, {}, labels.yes,
                                                  labels.no, {}, std::move(onYes), std::move(onNo))
                   : nullptr;
}

}  // namespace game
