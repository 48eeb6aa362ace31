#pragma once

#include <memory>
#include <utility>

#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "engine/objects/Routine.h"

namespace game {

// Asks the game server for something that can only be done or refused. None when it refused, which the player
// has been told, or when he was logged out.
//
//     const auto answer = co_await AskServer<Msg::LevelUpCharaAns>(message);
//     if (!answer) co_return;
template <class Answer, class Message>
engine::RoutineOf<std::shared_ptr<const Answer>> AskServer(Message message) {
    const auto request = WebApiRequest<Answer>::Request(std::move(message));
    co_await *request;
    if (!request->IsError) co_return request->ResponseData();
    if (!request->IsLogout) WebApiResponseErrorHandler::HandleSimpleError(request->Result);
    co_return nullptr;
}

}  // namespace game
