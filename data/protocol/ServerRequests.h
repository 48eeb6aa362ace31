#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "data/protocol/WebApiRequest.h"
#include "engine/objects/Routine.h"
#include "framework/util/Singleton.h"

namespace game {

class Player;

// All open requests. They are sent one at a time, in their order, and never during a login. While nobody is
// logged in, they all wait for one new login. If requests fail, one panel asks the player whether to try all
// of them again.
class ServerRequests : public Singleton<ServerRequests> {
public:
    void Add(std::shared_ptr<ServerRequest> request);
    // Ends them with their failures, without telling the player.
    void EndAll();
    // Whether one is open, also while it waits for a new login or for the player. True until the end of the
    // frame in which it ends, since the routine that waits for it goes on at the end of that frame.
    bool AreOpen() const;
    // Whether a request doesn't end with such an answer: it is sent again, or the player is asked.
    static bool HandlesResult(Msg::ResultCode result);

private:
    friend class Singleton<ServerRequests>;
    friend class ServerRequest;
    using Pointer = std::shared_ptr<ServerRequest>;
    using Stage = ServerRequest::Stage;
    enum class Relogin { None, Scheduled, Running };

    ServerRequests();
    ~ServerRequests();

    engine::Routine Serve();
    void Step();
    void UpdateRelogin(Player& session);
    // Whether the next request can be sent or, if nobody is logged in, the new login can start.
    bool CanSend(const Player& session) const;
    void SendNext(Player& session);
    void OpenLoading(const ServerRequest& request);  // unless there is one for its type of answer

    static engine::Routine Reply(Pointer request, MessagePointer answer, Msg::ResultCode result);
    void OnResponse(const Pointer& request, MessagePointer answer, Msg::ResultCode result);
    void ScheduleRelogin();
    void CreateRetryOrCancel(Msg::ResultCode result);
    void HandleAccountBlock(Msg::ResultCode result);
    void MoveAll(Stage from, Stage to);
    void Quit();

    // Finishes a request.
    void Response(const Pointer& request, Msg::ResultCode result);
    void LogOut();

    std::vector<Pointer> open_;
    uint64_t lastEnd_ = 0;  // the frame in which a request last ended
    std::map<const google::protobuf::Descriptor*, int32_t> _dialogLoading;  // one for each type of answer
    engine::RoutineRef serving_;
    bool isStepping_ = false;

    Relogin relogin_ = Relogin::None;
    double reloginTime_ = 0;
    std::optional<Msg::ResultCode> reloginResult_;
    bool isAskingRetry_ = false, isTellingBlock_ = false, isLoggingOut_ = false;
    int gameEvents_ = 0;
};

}  // namespace game
