#pragma once

#include <functional>
#include <string_view>
#include <utility>

#include "data/protocol/AskServer.h"
#include "engine/objects/Routine.h"
#include "framework/dialog/MessageBox.h"

namespace game {

// Sends a request, and calls `onSuccess` with the answer. After a refusal, a message shows the reason
// instead.
//
//     StartRoutine(GuildRequest<Msg::QuitGuildAns>(Msg::QuitGuildReq{}, [this](const auto&) { Leave(); }));
template <class Answer, class Message>
engine::Routine GuildRequest(Message message, std::function<void(const Answer&)> onSuccess) {
    if (const auto answer = co_await AskServer<Answer>(std::move(message))) onSuccess(*answer);
}

// Asks a yes-no question. Markup in the message isn't applied, since it contains names of other players.
inline void AskWithoutMarkup(std::string_view titleId, std::string_view message,
                             std::function<void()> onYes) {
    DialogYesNoOk* box = AskYesNo(titleId, message, std::move(onYes));
    if (box) box->Content()->SetRichText(false);
}

}  // namespace game
