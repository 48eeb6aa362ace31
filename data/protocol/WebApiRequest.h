#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "data/protocol/MsgHelper.h"
#include "data/protocol/ResultCode.h"
#include "engine/base/Signal.h"
#include "framework/shared/InputManager.h"

namespace google::protobuf {
class Descriptor;
}

namespace game {

// One request to the game server and how it went; WebApiRequest below makes them.
class ServerRequest {
public:
    ServerRequest(const ServerRequest&) = delete;
    ServerRequest& operator=(const ServerRequest&) = delete;
    virtual ~ServerRequest() = default;

    bool IsDone = false;    // answered, or given up
    bool IsError = false;   // the result isn't Success
    bool IsLogout = false;  // the player gave up, and leaves for "Boot"
    Msg::ResultCode Result{};

    engine::Signal Ended() const { return ended_; }

protected:
    ServerRequest() = default;
    static void Send(std::shared_ptr<ServerRequest> request);

    MessagePointer _requestData;
    MessagePointer answer_;
    bool isAnswerOfType_ = false;
    const google::protobuf::Descriptor* answerType_ = nullptr;
    std::function<void()> _reponseFunc;
    bool _isDispConnectingIcon = true, _isLogoutOption = true, _isLoadingIcon = true;

private:
    friend class ServerRequests;
    enum class Stage { Waiting, Sent, AskingRetry, TellingBlock };
    Stage stage_ = Stage::Waiting;
    InputLock inputLock_;
    engine::Signal ended_;
};

// How every screen talks to the game server:
//
//     Msg::LevelUpCharaReq message;
//     message.set_chara_id(id);
//     const auto request = WebApiRequest<Msg::LevelUpCharaAns>::Request(message);
//     co_await *request;
//     if (request->IsError) …
//
// By then the player's data hold what the answer changed. A request waits for its turn, and while it runs the
// player's input is off. Lost connections, expired sessions and the server's own troubles are mended on the
// way, if need be with the player's help; what comes back as an error is for the caller to show.
template <class T>
class WebApiRequest : public ServerRequest {
public:
    using ResponseFunc = std::function<void(WebApiRequest& request)>;

    // The answer, when it is a T.
    std::shared_ptr<const T> ResponseData() const {
        return isAnswerOfType_ ? std::static_pointer_cast<const T>(answer_) : nullptr;
    }

    // For a routine that waits for the end. A player who doesn't want to try again after a failure is logged
    // out.
    template <class Message>
    static std::shared_ptr<WebApiRequest> Request(Message requestData) {
        return Request(std::move(requestData), {}, true, true);
    }
    // Calls `responseFunc` when the request has ended, but never with `isErrorLogout`.
    template <class Message>
    static std::shared_ptr<WebApiRequest> Request(Message requestData, ResponseFunc responseFunc,
                                                  bool isDispConnectingIcon = true,
                                                  bool isErrorLogout = false, bool isLoadingIcon = true) {
        const std::shared_ptr<WebApiRequest> request(new WebApiRequest);
        if constexpr (std::is_convertible_v<Message, MessagePointer>) {
            request->_requestData = std::move(requestData);
        } else {
            request->_requestData = std::make_shared<Message>(std::move(requestData));
        }
        request->answerType_ = T::descriptor();
        if (responseFunc) request->_reponseFunc = [r = request.get(), f = std::move(responseFunc)] { f(*r); };
        request->_isDispConnectingIcon = isDispConnectingIcon;
        request->_isLogoutOption = isErrorLogout;
        request->_isLoadingIcon = isLoadingIcon;
        Send(request);
        return request;
    }

private:
    WebApiRequest() = default;
};

}  // namespace game
