#pragma once

#include <functional>
#include <string_view>
#include <utility>

#include "data/protocol/AskServer.h"
#include "engine/objects/Routine.h"
#include "framework/dialog/MessageBox.h"

namespace game {

// Asks the server, and goes on with its answer. When it refuses, the player is told why.
//
//     StartRoutine(GuildRequest<Msg::QuitGuildAns>(Msg::QuitGuildReq{}, [this](const auto&) { Leave(); }));
template <class Answer, class Message>
engine::Routine GuildRequest(Message message, std::function<void(const Answer&)> onSuccess) {
    if (const auto answer = co_await AskServer<Answer>(std::move(message))) onSuccess(*answer);
}

// Yes or no. The message holds names of other players, so nothing in it is markup.
inline void AskWithoutMarkup(std::string_view titleId, std::string_view message,
                             std::function<void()> onYes) {
    DialogYesNoOk* box = AskYesNo(titleId, message, std::move(onYes));
    if (box) box->Content()->SetRichText(false);
}

}  // namespace game
