/*
 * Shows the global scene's panels for questions, warnings, maintenance and blocked accounts, and
 * runs the caller's action when a button is tapped. The static Open methods activate a panel
 * through ShowPanel and then overwrite its actions and texts, so a later call replaces an earlier
 * one. Awake ties the buttons to action fields, which are read at the tap. Ask and Tell go through
 * OpenUntil, which opens the panel again as long as their own answer hasn't come. Enabling and
 * disabling a panel is reported to the TransitionManager.
 */
#include "framework/scene/OverlayDialogs.h"

#include "engine/Engine.h"
#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Text.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/LongText.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Button;

namespace {

// Shows a panel of the global scene, and returns it. None before that scene is there.
template <class Panel>
Panel* ShowPanel(engine::Field<engine::Object> DialogManager::*field) {
    auto* manager = DialogManager::Instance();
    engine::Object* object = manager ? (manager->*field).Get() : nullptr;
    if (!object) return nullptr;
    object->SetActive(true);
    return object->Get<Panel>();
}

void ReportShown(bool shown) {
    if (auto* transition = TransitionManager::Instance()) transition->OnOverlayShown(shown);
}

// Opens a panel and waits for the answer. If another question replaces this one, asks again afterwards.
template <class Panel>
engine::Routine OpenUntil(engine::Signal answered, std::function<Panel*()> open) {
    // A panel that is hidden without an answer has been used by someone else, so the loop opens it
    // again. For example, A waits, B takes over the panel and is answered: the panel hides, A's
    // signal has not ended, and A is shown once more. The routine gives up when open returns no
    // panel.
    while (!answered.IsEnded()) {
        const engine::Ref<Panel> panel = open();
        if (!panel) co_return;
        co_await engine::Until(
            [=] { return answered.IsEnded() || !panel || !panel->GetObject().IsActive(); });
    }
}

void SetLabel(engine::Text& label, std::string_view text, std::string_view otherwiseId) {
    // An empty text falls back to the localized id; a given one is shown as it stands, without a
    // lookup.
    label.SetText(text.empty() ? Localize(otherwiseId) : std::string(text));
}

}  // namespace

void OverlayPanel::OnEnable() { ReportShown(true); }
void OverlayPanel::OnDisable() { ReportShown(false); }

void OverlayPanel::Bind(Button& button, Action OverlayPanel::*action, engine::SoundId sound, bool stays) {
    // The member pointer names a field, not an action, so one binding in Awake serves whatever is
    // stored there later. An empty field makes the tap do no more than hide the panel, if it hides
    // at all.
    BindTap(button, sound, [this, action, stays] {
        // The action may open this panel again with another question, which must stay open then.
        const Action chosen = this->*action;
        if (!stays) Hide();
        // Runs the copy, since opening the panel again overwrites the field while its function is
        // still running.
        if (chosen) chosen();
    });
}

// --- OverlayDialogConfirm --------------------------------------------------------------------------------

void OverlayDialogConfirm::Awake() {
    Bind(*_okButton, &OverlayDialogConfirm::_okAction, UiSound::Play_ui_select_a);
    Bind(*_noButton, &OverlayDialogConfirm::_noAction, UiSound::Play_ui_cancel);
    Bind(*_yesButton, &OverlayDialogConfirm::_yesAction, UiSound::Play_ui_select_a);
}

void OverlayDialogConfirm::Set(Style style, std::string_view message, Action okAction, Action yesAction,
                               Action noAction) {
    _okButton->GetObject().SetActive(style == Style::Ok);
    _noButton->GetObject().SetActive(style != Style::Ok);
    _yesButton->GetObject().SetActive(style != Style::Ok);
    _okAction = std::move(okAction);
    _yesAction = std::move(yesAction);
    _noAction = std::move(noAction);
    // The panel is reused, so the labels of an earlier question must go back to the usual ones.
    // Open puts its own over them afterwards.
    SetLabel(*OkText, {}, "Common_btn_ok");
    SetLabel(*NoText, {}, "Common_btn_no");
    SetLabel(*YesText, {}, "Common_btn_yes");
    _content->SetText(std::string(message));
    engine::RebuildNow(*_root);
}

OverlayDialogConfirm* OverlayDialogConfirm::Open(Style style, std::string_view message, Action okAction,
                                                 Action yesAction, Action noAction, std::string_view okText,
                                                 std::string_view noText, std::string_view yesText) {
    auto* panel = ShowPanel<OverlayDialogConfirm>(&DialogManager::OverlayConfirm);
    // Null tells the caller that nothing was shown; the actions are then dropped without being
    // called.
    if (!panel) return nullptr;
    panel->Set(style, message, std::move(okAction), std::move(yesAction), std::move(noAction));
    SetLabel(*panel->OkText, okText, "Common_btn_ok");
    SetLabel(*panel->NoText, noText, "Common_btn_no");
    SetLabel(*panel->YesText, yesText, "Common_btn_yes");
    return panel;
}

engine::Routine OverlayDialogConfirm::Ask(Style style, std::string message, Action okAction, Action yesAction,
                                          Action noAction, std::string okText, std::string noText,
                                          std::string yesText) {
    const engine::Signal answered;
    // The panel may outlive the routine that asked. Its answer then does nothing.
    const auto asker = std::make_shared<bool>();
    // Wraps an action so that the tap first raises the signal and then runs the action, if the
    // asking routine still exists. The weak pointer is locked before Raise, because the routine
    // may end as a result and release the asker. Empty actions are wrapped too, so that each
    // button ends the wait.
    const auto answer = [answered, asking = std::weak_ptr(asker)](const Action& action) {
        return [answered, asking, action] {
            const auto isWaiting = asking.lock();
            answered.Raise();
            if (action && isWaiting) action();
        };
    };
    // The lambda may run several times, so it must not move from the texts and actions. It can
    // hold them by reference because they live in this routine's frame until the wait is over.
    co_await OpenUntil<OverlayDialogConfirm>(answered, [&] {
        return Open(style, message, answer(okAction), answer(yesAction), answer(noAction), okText, noText,
                    yesText);
    });
}

engine::Routine OverlayDialogConfirm::Tell(std::string message, std::string okText) {
    return Ask(Style::Ok, std::move(message), {}, {}, {}, std::move(okText));
}

// --- OverlayDialogWarning --------------------------------------------------------------------------------

void OverlayDialogWarning::Awake() {
    Bind(*_okButton, &OverlayDialogWarning::_okAction, UiSound::None);
    Bind(*_noButton, &OverlayDialogWarning::_noAction, UiSound::None);
    Bind(*_yesButton, &OverlayDialogWarning::_yesAction, UiSound::None);
    Bind(*_closeButton, &OverlayDialogWarning::_closeAction, UiSound::None);
}

void OverlayDialogWarning::Set(Style style, std::string_view title, std::string_view message,
                               Action closeAction, Action okAction, Action yesAction, Action noAction) {
    _okButton->GetObject().SetActive(style == Style::Ok);
    _noButton->GetObject().SetActive(style != Style::Ok);
    _yesButton->GetObject().SetActive(style != Style::Ok);
    _closeAction = std::move(closeAction);
    _okAction = std::move(okAction);
    _yesAction = std::move(yesAction);
    _noAction = std::move(noAction);
    _title->SetText(std::string(title));
    SetText(message);
}

void OverlayDialogWarning::SetText(std::string_view text) {
    LongText::Show(text, *_textScrollRect, *_textGo);
}

OverlayDialogWarning* OverlayDialogWarning::Open(Style style, std::string_view title,
                                                 std::string_view message, Action closeAction,
                                                 Action okAction, Action yesAction, Action noAction,
                                                 std::string_view okText, std::string_view noText,
                                                 std::string_view yesText) {
    auto* panel = ShowPanel<OverlayDialogWarning>(&DialogManager::OverlayWarning);
    if (!panel) return nullptr;
    panel->Set(style, title, message, std::move(closeAction), std::move(okAction), std::move(yesAction),
               std::move(noAction));
    SetLabel(*panel->OkText, okText, "Common_btn_ok");
    SetLabel(*panel->NoText, noText, "Common_btn_no");
    SetLabel(*panel->YesText, yesText, "Common_btn_yes");
    return panel;
}

engine::Routine OverlayDialogWarning::Tell(std::string title, std::string message) {
    const engine::Signal read;
    // OK and the close button both count as read. The last two actions are empty because Style::Ok
    // hides their buttons.
    const Action isRead = [read] { read.Raise(); };
    co_await OpenUntil<OverlayDialogWarning>(
        read, [&] { return Open(Style::Ok, title, message, isRead, isRead, {}, {}); });
}

// --- OverlayDialogMaitain --------------------------------------------------------------------------------

namespace {

constexpr std::string_view BeginFormat = "MM/dd/yyyy hh:mm tt";

// The times of a maintenance are given by the clock of the makers' office. To compare them with a moment,
// this takes the office's time at that moment, and converts it as if it were the device's local time, as
// UpdateUI does.
int64_t OfficeClock(int64_t utcMilliseconds) {
    // Two moments converted here keep their distance as long as the device's offset is the same
    // for both. On a device at UTC+9, 12:00 UTC becomes 07:00 at the office, which read as local
    // time is 22:00 UTC of the day before. The result is good for comparing with _endTime, not as
    // a real UTC time.
    return DateTimeUtil::ConvertDateTimeToUnixTime(
        DateTimeUtil::ConvertToESTDateTime(DateTime::Since1970(utcMilliseconds)));
}

}  // namespace

void OverlayDialogMaitain::Awake() {
    Bind(*_noButton, &OverlayDialogMaitain::_noAction, UiSound::None);
    Bind(*_yesButton, &OverlayDialogMaitain::_yesAction, UiSound::None, true);
    BindTap(*_closeButton, UiSound::None, [] { engine::Engine::Quit(); });
    BindTap(*_QAButton, UiSound::None, [] { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); });
}

void OverlayDialogMaitain::OnEnable() {
    OverlayPanel::OnEnable();
    // Listens for the back key while the notice is shown. OnDisable removes the listener by this
    // id; without that, the key would still quit the game after the notice is gone, and each
    // showing would add another listener.
    events_ = GameEvent::OnEvent(*this, [](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::AndroidBackKey) engine::Engine::Quit();
    });
}

void OverlayDialogMaitain::OnDisable() {
    GameEvent::Remove(events_);
    OverlayPanel::OnDisable();
}

OverlayDialogMaitain* OverlayDialogMaitain::Show() {
    return ShowPanel<OverlayDialogMaitain>(&DialogManager::OverlayMaintain);
}

void OverlayDialogMaitain::SetActions(Action finAction, Action yesAction, Action noAction) {
    _finAction = std::move(finAction);
    _yesAction = std::move(yesAction);
    _noAction = std::move(noAction);
}

OverlayDialogMaitain* OverlayDialogMaitain::Open(std::string_view message, int64_t time, Action finAction,
                                                 Action yesAction, Action noAction) {
    auto* panel = Show();
    if (!panel) return nullptr;
    panel->SetActions(std::move(finAction), std::move(yesAction), std::move(noAction));
    panel->SetText(message);
    panel->_beginDate = DateTimeUtil::ConvertUnixTimeToDateTime(time).Format(BeginFormat);
    // The hour is added before the conversion: for a time of 1,700,000,000,000 it is the moment
    // 1,700,003,600,000 that goes through OfficeClock, as the present moment does in Update.
    panel->_endTime = OfficeClock(time + OneHour);
    return panel;
}

OverlayDialogMaitain* OverlayDialogMaitain::Open(std::string_view message, const DateTime& start,
                                                 const DateTime& end, Action finAction, Action yesAction,
                                                 Action noAction) {
    auto* panel = Show();
    if (!panel) return nullptr;
    panel->SetActions(std::move(finAction), std::move(yesAction), std::move(noAction));
    panel->UpdateUI(message, start, end);
    return panel;
}

void OverlayDialogMaitain::Update(std::string_view message, const DateTime& start, const DateTime& end) {
    // Show also brings the notice up if it was hidden, with the actions it had last.
    if (auto* panel = Show()) panel->UpdateUI(message, start, end);
}

void OverlayDialogMaitain::UpdateUI(std::string_view message, const DateTime& start, const DateTime& end) {
    SetText(message);
    _beginDate = start.Format(BeginFormat);
    // The end is office time already, so it needs just the second step of OfficeClock. Both sides
    // of the comparison in Update are then on one scale.
    _endTime = DateTimeUtil::ConvertDateTimeToUnixTime(end);
}

void OverlayDialogMaitain::SetText(std::string_view text) {
    LongText::Show(text, *_textScrollRect, *_textGo);
}

void OverlayDialogMaitain::Update() {
    const auto time = SdkInfo::Get().ServerTime();
    // Without a server time the countdown neither moves nor ends.
    if (!time) return;
    const int64_t now = OfficeClock(static_cast<int64_t>(*time * 1000));
    // When both are equal the countdown still shows zero; the notice ends once the end has passed.
    if (_endTime < now) {
        // Copied, and run after hiding, so that the action can open the notice again and replace
        // _finAction.
        const Action finished = _finAction;
        Hide();
        if (finished) finished();
        return;
    }
    // Whole seconds, rounded down: 90,500 milliseconds left are passed on as 90.
    _leftTime->SetText(CommonFunc::RemainTimeFormat((_endTime - now) / 1000));
}

// --- OverlayAccountBlock ---------------------------------------------------------------------------------

void OverlayAccountBlock::OnEnable() { ReportShown(true); }
void OverlayAccountBlock::OnDisable() { ReportShown(false); }

void OverlayAccountBlock::Set(Style style, std::string_view titleId, std::string_view contentId,
                              std::string_view okText, std::string_view yesText, std::string_view noText,
                              Action onOk, Action onYes, Action onNo) {
    GetObject().SetActive(true);  // first: waking gives the buttons their usual labels
    MessageBox::Set(style, titleId, contentId, okText, yesText, noText, std::move(onOk), std::move(onYes),
                    std::move(onNo));
}

void OverlayAccountBlock::Finish(Action action) {
    // Hides before running the action, so that an action which calls Set again leaves the panel
    // showing.
    GetObject().SetActive(false);
    if (action) action();
}

// Copies the background's size on each update, so that a change of it reaches the frame.
void OverlayAccountBlock::Update() { _frameRect->place.SetSize(_bgRect->place.Size()); }

}  // namespace game
