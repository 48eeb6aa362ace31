/*
 * Sends a complaint about a chat line to the report service over HTTP. SetData keeps the line and
 * shows it, the ticked checks decide whether the button works, and Report gathers the ids and
 * names of both players with the reasons into a Complaint, whose Form adds the checksum.
 * _isSending bars a second report while the first is under way. The dialog closes after a failed
 * request and after an answer that can be read; an unreadable answer leaves it open.
 */
#include "game/social/chat/DialogChatReport.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/objects/Need.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/Md5.h"
#include "sdk/VobSDK.h"

namespace game {
namespace {

// Encodes a text for an HTML form: a space becomes a plus sign, and some signs stay as they are.
std::string FormEncode(std::string_view text) {
    std::string encoded;
    // The text is encoded byte by byte, so a letter of several UTF-8 bytes goes to Encode in
    // pieces. For example, "a b!" becomes "a+b!".
    for (const char c : text) {
        if (c == ' ') {
            encoded += '+';
        } else if (std::string_view("!*()").find(c) != std::string_view::npos) {
            encoded += c;
        } else {
            encoded += c == '~' ? "%7E" : engine::Http::Encode(std::string_view(&c, 1));
        }
    }
    return encoded;
}

// The answer's error code may be a number or a text.
bool IsRefused(const nlohmann::json& answer) {
    // A missing error or code counts as 0, which means accepted: an empty object and a code of "0"
    // pass, while a code of 5 is refused. The answer must be an object, since value() throws on
    // other JSON types; Report checks that first.
    const auto error = answer.value("error", nlohmann::json::object());
    const auto code = error.is_object() ? error.value("code", nlohmann::json(0)) : nlohmann::json(0);
    return code != 0 && code != "0";
}

}  // namespace

engine::Http::Fields DialogChatReport::Complaint::Form() const {
    const std::string vobId = std::to_string(VobId), target = std::to_string(TargetVobId),
                      time = std::to_string(Timestamp);
    // The checksum covers the form-encoded texts, while the fields below carry the plain ones. The
    // numbers in the pattern pick the arguments by position, so the content stands first in the
    // text though it is argument 5. A change of the order or the encoding changes the checksum.
    const std::string sign = Md5(engine::Format(
        "content={5}&game_id={0}&vobid={1}&nickname={2}&target_vobid={3}&target_nickname={4}&timestamp={6}",
        FormEncode(GameId), vobId, FormEncode(Nickname), target, FormEncode(TargetNickname),
        FormEncode(Content), time));
    return {{"game_id", GameId},
            {"vobid", vobId},
            {"nickname", Nickname},
            {"target_vobid", target},
            {"target_nickname", TargetNickname},
            {"content", Content},
            {"timestamp", time},
            {"sign", sign}};
}

void DialogChatReport::Init() {
    DialogBehaviour::Init();
    _btnCancel->SetBtnEvent([this](engine::Button&) { Close(); }, UiSound::Play_ui_cancel);
    _btnReport->SetBtnEvent([this](engine::Button&) { StartRoutine(Report()); }, UiSound::Play_ui_select_a);
    for (const auto& check : _checkList)
        ButtonExtension::OnValueChangedExt(
            *check, [this](engine::Toggle&) { ShowCanReport(); }, UiSound::Play_ui_select_a);
}

// A report needs a reason, and can be sent only once.
void DialogChatReport::ShowCanReport() {
    const bool hasReason = std::ranges::any_of(_checkList, [](const auto& check) { return check->IsOn(); });
    _btnReport->SetIsInteractable(hasReason && !_isSending);
}

void DialogChatReport::SetData(SocialComponent::ChatLine line) {
    _data = std::move(line);
    _playerView->SetChatData(_data);
    engine::Place& place = _playerView->GetObject().place;
    place.SetSize({place.Size().x, _playerView->CalcChatHeight(_data)});
}

std::string DialogChatReport::Reasons() const {
    std::string reasons;
    for (const auto& check : _checkList)
        if (check->IsOn()) reasons += Need<engine::Text>(check->GetObject(), "Text").GetText() + "&&";
    return reasons;
}

engine::Routine DialogChatReport::Report() {
    // Set before the wait, so the button is already disabled while the request runs.
    _isSending = true;
    ShowCanReport();
    const Player& player = *PlayerManager::Player();
    const Complaint complaint{VobSDK::shareInstance().getGameId(),
                              player.VobId,
                              player.BaseAttr->PersonalData.Name_Str,
                              _data->vobid(),
                              _data->name(),
                              Reasons(),
                              DateTimeUtil::GetNowTimestamp()};
    const engine::HttpRequest request =
        engine::Http::PostForm(Deployment::Get("reports.address") + "/complain/do", complaint.Form());
    co_await request;
    if (request.IsFailed()) {
        ShowMessage(engine::Format("ERROR：{0}", request.Status()));
    } else {
        // With exceptions turned off, parse returns a discarded value for bad JSON, and
        // is_object() is false for that as well as for arrays and plain values.
        const auto answer = nlohmann::json::parse(request.Body(), nullptr, false);
        if (!answer.is_object()) {
            engine::Log::Error("The complaint's answer can't be read");
            _isSending = false;  // it can be sent again
            co_return ShowCanReport();
        }
        if (IsRefused(answer)) {
            ShowMessage("Chat_text_44");
        } else {
            ShowMessage("Chat_text_31", "\n\n" + Localize("Chat_text_32") + "\n\n");
        }
    }
    Close();
}

}  // namespace game
