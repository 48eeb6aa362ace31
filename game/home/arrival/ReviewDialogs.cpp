/*
 * Leads the player from the question whether he likes the game to a feedback form or to an offer
 * to visit the store. GoOnWith opens the second dialog and closes the first. Each dialog can end
 * in two ways: its own Close records a postponement through ReviewSystem, while a direct call of
 * DialogBehaviour::Close leaves that out, because the matter is finished or the next dialog takes
 * over.
 */
#include "game/home/arrival/ReviewDialogs.h"

#include <algorithm>

#include "data/masterdata/TextMstDataManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/objects/Need.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/home/arrival/ReviewSystem.h"
#include "sdk/VobInGameReporting.h"
#include "sdk/VobSDK.h"

namespace game {
namespace {

ReviewSystem& Reviews() { return *ReviewSystem::Instance(); }

// The game's page in the phone's app store. Empty on other platforms.
std::string StorePage() {
    const VobAppConfig* config = VobSDK::appConfig();
    const VobServerConfig* server = config ? config->getServerConfig() : nullptr;
    // A missing part of the configuration gives an empty page, which the caller has to check
    // before opening it.
    if (!server || !server->update) return {};
    const engine::Platform platform = engine::System::CurrentPlatform();
    return platform == engine::Platform::Android ? server->update->googleUrl
           : platform == engine::Platform::IOS   ? server->update->appleUrl
                                                 : "";
}

}  // namespace

// --- Do you like it? -------------------------------------------------------------------------------------

void DialogReviewHaveFun::Init() {
    DialogBehaviour::Init();
    BindTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
    BindTap(*_btnNo, UiSound::Play_ui_cancel, [this] { GoOnWith(DialogType::ReviewFFeedback, false); });
    // A yes leads to the store only if the player's language asks for reviews; otherwise it opens
    // the feedback form in its friendly variant.
    BindTap(*_btnYes, [this] {
        GoOnWith(PlayerLanguage().AsksForReview ? DialogType::ReviewToStore : DialogType::ReviewFFeedback,
                 true);
    });
}

void DialogReviewHaveFun::GoOnWith(DialogType type, bool isLike) {
    // The cast fails for the store dialog, which has no like or dislike variant, so the callback
    // leaves it alone.
    DialogManager::Instance()->CreateDialog(type, [isLike](DialogBehaviour& dialog) {
        if (auto* feedback = dynamic_cast<DialogReviewFeedback*>(&dialog)) feedback->SetFeedbackType(isLike);
    });
    // The override would record a postponement although the talk goes on in the next dialog.
    DialogBehaviour::Close();
}

bool DialogReviewHaveFun::Close() {
    Reviews().RecordOpenFeedkbackTime();
    return DialogBehaviour::Close();
}

// --- Stars and words -------------------------------------------------------------------------------------

void DialogReviewFeedback::Init() {
    DialogBehaviour::Init();
    starFlag.resize(static_cast<size_t>(starGo->ChildCount()));
    for (int i = 0; i < starGo->ChildCount(); ++i)
        BindDelayedTap(*starGo->Child(i).Get<engine::Button>(), [this, i] { LightStars(i); });
    // All stars are lit at first, so an untouched form sends the highest rating.
    LightStars(0);
    BindTap(*_btnSubmit, [this] { StartRoutine(Submit()); });
    BindTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
}

void DialogReviewFeedback::SetFeedbackType(bool isLike) {
    _textTitle->SetTextId(isLike ? "Review_good_dialog" : "Review_bad_dialog");
    luckyYes->SetActive(isLike);
    luckyNo->SetActive(!isLike);
}

// The best star comes first, so a tap lights the tapped star and those after it. With five stars,
// a tap on index 1 lights 1 to 4 and Rating gives 4.
void DialogReviewFeedback::LightStars(int clicked) {
    for (int i = 0; i < starGo->ChildCount(); ++i) {
        starFlag[static_cast<size_t>(i)] = i >= clicked;
        Need(starGo->Child(i), "star").SetActive(i >= clicked);
    }
}

int32_t DialogReviewFeedback::Rating() const {
    return static_cast<int32_t>(std::ranges::count(starFlag, true));
}

engine::Routine DialogReviewFeedback::Submit() {
    // Text and rating are read before the wait, so the report below carries the same values as the
    // request.
    const std::string text = _inputFeedback->GetText();
    const int32_t rating = Rating();
    Msg::SendFeedbackReq message;
    message.set_rating(rating);
    message.set_message(StringExtension::ToBytes(text, "UTF-16LE"));
    const auto request = WebApiRequest<Msg::SendFeedbackAns>::Request(message);
    co_await *request;
    // A feedback that was sent before counts as success.
    if (request->IsError && request->Result != Msg::YouHaveAlreadSentAFeedBack) {
        // On other errors nothing is marked as finished, and this routine leaves the dialog open.
        WebApiResponseErrorHandler::HandleSimpleError(request->Result);
        co_return;
    }
    VobInGameReporting::shareInstance().ReportScore(text, rating, {});
    Reviews().OnFeedbackFin();
    DialogBehaviour::Close();
}

bool DialogReviewFeedback::Close() {
    Reviews().RecordOpenFeedkbackTime();
    return DialogBehaviour::Close();
}

// --- The store -------------------------------------------------------------------------------------------

void DialogReviewToStore::Init() {
    DialogBehaviour::Init();
    BindTap(*_btnSubmit, [this] {
        // Without a page no browser opens, but the question still counts as finished.
        if (const std::string page = StorePage(); !page.empty()) engine::System::OpenBrowser(page);
        Reviews().OnFeedbackFin();
        DialogBehaviour::Close();
    });
    BindTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
}

bool DialogReviewToStore::Close() {
    Reviews().RecordOpenFeedkbackTime();
    return DialogBehaviour::Close();
}

}  // namespace game
