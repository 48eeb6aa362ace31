#pragma once

#include <functional>
#include <string>

#include "data/protocol/ResultCode.h"
#include "engine/objects/Routine.h"

namespace game {

class ServerRequest;

// Turns the result of a failed request into the standard dialog: a message, or an offer to go to the shop
// when gems or resources are short. Failures that the request layer handles itself (connection, session,
// account) show no dialog here.
class WebApiResponseErrorHandler {
public:
    // The callback runs at once for a plain message, and after the answer to an offer.
    static void HandleSimpleError(Msg::ResultCode code, std::function<void()> callback = {});
    // As a dialog above all others; a plain message then has no callback.
    static void HandleSimpleErrorOverlay(Msg::ResultCode code, std::function<void()> callback = {});

    // For routines: ends when the player has answered the dialog; at once for what stays silent.
    static engine::Routine ShowError(Msg::ResultCode code);
    // For requests that log out a player who gives up: whether the failure of this one leads him back to the
    // start or out of the game. Its caller must then do nothing more.
    static bool EndsSession(const ServerRequest& request);

    static std::string GetErrorTitle(Msg::ResultCode code);  // empty when the code has none
    static std::string GetErrorMessage(Msg::ResultCode code);
    static bool IsSystemErrorCode(Msg::ResultCode code);  // of the connection, the session or the account
};

}  // namespace game
