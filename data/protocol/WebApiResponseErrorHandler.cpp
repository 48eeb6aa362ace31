/*
 * Shows the standard dialog for a result code and looks up its texts. The dialog entry points and
 * the routine all go through Handle, which decides whether anything is shown, sets up the box and
 * settles when the callback runs. Texts are found by the name of the code, and nothing is kept
 * between calls.
 */
#include "data/protocol/WebApiResponseErrorHandler.h"

#include "data/protocol/ServerRequests.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"

namespace game {

using ShopTab = ShopSceneParamer::Display;

namespace {

constexpr int FirstGameCode = 200;

// None when nothing is shown.
DialogBehaviour* Handle(Msg::ResultCode code, std::function<void()> callback, bool isOverlay) {
    auto* dialogs = DialogManager::Instance();
    // Leaves before the voice and the dialog, and the callback isn't run either.
    if (!dialogs || ServerRequests::HandlesResult(code)) return nullptr;
    const bool offersShop = code == Msg::ResourcesIsNotEnough || code == Msg::GemIsNotEnough;
    if (code == Msg::GemIsNotEnough) GameHooks::Get().PostVoice("Play_SYS_0004");
    // Holds references to the locals of Handle, so it may only run before Handle returns.
    const auto setUp = [&](DialogYesNoOk& box) {
        const std::string title = WebApiResponseErrorHandler::GetErrorTitle(code);
        const std::string message = WebApiResponseErrorHandler::GetErrorMessage(code);
        if (!offersShop) return box.Set(MessageStyle::Ok, title, message, {}, {}, {});
        const auto tab = code == Msg::GemIsNotEnough ? ShopTab::Gem : ShopTab::Resource;
        // Runs when the player answers, long after Handle has returned, so it holds copies.
        const auto go = [tab, callback] {
            OpenShop(tab);
            if (callback) callback();
        };
        box.Set(MessageStyle::YesNo, title, message, {}, go, callback);
    };
    DialogBehaviour* dialog = isOverlay
                                  ? dialogs->OpenOverlayDialog<DialogYesNoOk>(DialogType::OkYesNo, setUp)
                                  : dialogs->OpenDialog<DialogYesNoOk>(DialogType::OkYesNo, setUp);
    // A plain message doesn't wait for its answer: the callback runs while the dialog is still
    // open. An offer has handed it to the box instead.
    if (!offersShop && !isOverlay && callback) callback();
    return dialog;
}

}  // namespace

void WebApiResponseErrorHandler::HandleSimpleError(Msg::ResultCode code, std::function<void()> callback) {
    Handle(code, std::move(callback), false);
}

void WebApiResponseErrorHandler::HandleSimpleErrorOverlay(Msg::ResultCode code,
                                                          std::function<void()> callback) {
    Handle(code, std::move(callback), true);
}

engine::Routine WebApiResponseErrorHandler::ShowError(Msg::ResultCode code) {
    const DialogBehaviour* dialog = Handle(code, {}, false);
    if (!dialog) co_return;
    // Keeps the id, not the pointer, as the dialog may be gone by the next check. A vanished
    // manager ends the wait, too.
    co_await engine::Until([id = dialog->Id] {
        const DialogManager* dialogs = DialogManager::Instance();
        return !dialogs || !dialogs->IsOpen(id);
    });
}

bool WebApiResponseErrorHandler::EndsSession(const ServerRequest& request) {
    // A logout counts even if it succeeded; other requests must have failed.
    return request.IsLogout || (request.IsError && ServerRequests::HandlesResult(request.Result));
}

std::string WebApiResponseErrorHandler::GetErrorTitle(Msg::ResultCode code) {
    const std::string id = ResultCodeName(code) + "_title";
    return StringExtension::HasLocalize(id) ? Localize(id) : "";
}

std::string WebApiResponseErrorHandler::GetErrorMessage(Msg::ResultCode code) {
    return Localize(ResultCodeName(code));
}

// 199 is still a system code, 200 no longer.
bool WebApiResponseErrorHandler::IsSystemErrorCode(Msg::ResultCode code) { return code < FirstGameCode; }

}  // namespace game
