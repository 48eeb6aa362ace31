/*
 * Queues requests to the server, sends them one at a time and brings each to its end across lost
 * connections and new logins. Send adds to open_; while that isn't empty, Serve calls Step every
 * frame, which advances the relogin and then sends the first waiting request. The answer goes
 * through Reply to OnResponse, where ReactionTo decides whether the request ends, waits for a new
 * login or waits for the player. Requests leave open_ through Response. The session's state,
 * relogin_ and the flags for dialogs and logout decide when something may be sent.
 */
#include "data/protocol/ServerRequests.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Clock.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/util/GameEvent.h"

namespace game {
namespace {

constexpr double ReloginDelay = 0.1;  // seconds

enum class Reaction { Finish, AskRetry, LoginAgain, TellBlock };

// Whatever isn't listed ends the request, Success as well as refusals such as GemIsNotEnough, and
// its caller has to deal with the code.
Reaction ReactionTo(Msg::ResultCode result) {
    switch (result) {
        case Msg::InternalError:
        case Msg::FunctionIsNotSupported:
        case Msg::ServiceIsNotReady:
        case Msg::LocalResourceIsCorrupt:
        case Msg::PlayerDataHasBeenReseted:
            return Reaction::AskRetry;
        case Msg::ConnectToServerFailed:
        case Msg::ClientIsDisconnected:
        case Msg::RequestIsTimeout:
        case Msg::RequireToLoginAgain:
            return Reaction::LoginAgain;
        case Msg::AccountIsBlocked:
        case Msg::AccessTokenIsInvalidOrExpired:
            return Reaction::TellBlock;
        default:
            return Reaction::Finish;
    }
}

}  // namespace

bool ServerRequests::HandlesResult(Msg::ResultCode result) { return ReactionTo(result) != Reaction::Finish; }

void ServerRequest::Send(std::shared_ptr<ServerRequest> request) {
    ServerRequests::Instance()->Add(std::move(request));
}

ServerRequests::ServerRequests() {
    gameEvents_ = GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject&) {
        // A login may report twice in one frame: the last one counts.
        if (type == GameEventType::LoginEnded && relogin_ == Relogin::Running)
            reloginResult_ = static_cast<Msg::ResultCode>(param);
    });
}

ServerRequests::~ServerRequests() { GameEvent::Remove(gameEvents_); }

// Stays true for the rest of the frame in which a request ended, so a follow-up request in that
// frame leaves no gap.
bool ServerRequests::AreOpen() const { return !open_.empty() || lastEnd_ == engine::Clock::Frame(); }

void ServerRequests::Add(Pointer request) {
    const Player* session = PlayerManager::Player();
    // Takes the normal way out: the request goes into open_ and ends at once, so a callback runs
    // before Send returns.
    const auto refuse = [&] {
        open_.push_back(request);
        Response(request, Msg::InternalError);
    };
    if (!request->_requestData) {
        AppLog::AddLog(session ? session->VobId : 0, AppLogType::Error, "API: response is null!! type={0}",
                       request->answerType_->name());
        return refuse();
    }
    if (MsgHelper::GetReplyMsgTypeValue(*request->_requestData) == 0) {
        AppLog::AddLog(AppLogType::Error, "Want to send a msg but has no mapping reply msg, msg={0}",
                       request->_requestData->GetDescriptor()->name());
        return refuse();
    }
    open_.push_back(std::move(request));
    if (serving_.IsRunning()) {
        Step();
    } else {
        serving_ = CoroutineBehaviour::StartProcess(Serve());
    }
}

engine::Routine ServerRequests::Serve() {
    while (!open_.empty()) {
        Step();
        co_await engine::NextFrame();
    }
}

void ServerRequests::Step() {
    if (isStepping_) return;  // a callback within this step has made a new request
    isStepping_ = true;
    Player* session = PlayerManager::Player();
    if (!session || session->IsForcedOut()) {
        // Another device has taken over. All requests end here, so that none logs in again, and no loading
        // dialog keeps the player from leaving.
        for (const Pointer& request : open_) request->Result = Msg::ClientIsDisconnected;
        EndAll();
    } else {
        // Comes before SendNext, so that after a successful relogin the waiting requests can go on
        // in the same step.
        UpdateRelogin(*session);
        SendNext(*session);
    }
    isStepping_ = false;
}

// --- Sending ---------------------------------------------------------------------------------------------

bool ServerRequests::CanSend(const Player& session) const {
    // While somebody is logged in, an open retry or block dialog holds back only its own requests,
    // since the last test lets the others pass.
    if (relogin_ != Relogin::None || isLoggingOut_) return false;
    if (PlayerManager::Instance()->IsLoginPending()) return false;
    if (session.GetLoginState() == LoginState::Processing) return false;
    if (session.IsMsgSending() || session.IsReconnecting()) return false;
    // After a new login has failed, the player decides whether to try again.
    return session.GetLoginState() == LoginState::Logined || !(isAskingRetry_ || isTellingBlock_);
}

void ServerRequests::SendNext(Player& session) {
    const bool isLogined = session.GetLoginState() == LoginState::Logined;
    Pointer next;
    // Runs through all requests, not just to the first waiting one, since each needs its lock and
    // loading dialog. The first waiting one wins, so requests go out in the order in which they
    // were added.
    for (const Pointer& request : open_) {
        if (isLogined && !request->inputLock_.IsHeld()) {
            request->inputLock_ = InputLock(InputLock::What::Both);
            OpenLoading(*request);
        }
        if (!next && request->stage_ == Stage::Waiting) next = request;
    }
    if (!next || !CanSend(session)) return;
    // The request stays Waiting and goes out after the login that it causes.
    if (!isLogined) return ScheduleRelogin();

    OpenLoading(*next);  // another request of its type, or a change of scene, may have closed it
    // Set before SendMsg, since an answer during that call may already choose another stage.
    next->stage_ = Stage::Sent;
    session.SendMsg(next->_requestData, [next](MessagePointer answer, Msg::ResultCode result) {
        return Reply(next, std::move(answer), result);
    });
}

// Opened even while the request waits for its turn: the input lock alone doesn't keep taps from dialogs.
void ServerRequests::OpenLoading(const ServerRequest& request) {
    if (!request._isDispConnectingIcon) return;
    int32_t& dialog = _dialogLoading[request.answerType_];
    if (!SessionScreens::Get().IsOpen(dialog))
        dialog = SessionScreens::Get().OpenLoading(request._isLoadingIcon);
}

// --- Answers ---------------------------------------------------------------------------------------------

engine::Routine ServerRequests::Reply(Pointer request, MessagePointer answer, Msg::ResultCode result) {
    Instance()->OnResponse(request, std::move(answer), result);
    co_return;
}

void ServerRequests::OnResponse(const Pointer& request, MessagePointer answer, Msg::ResultCode result) {
    // EndAll may have ended the request while its answer was under way; a second end would run the
    // callback twice.
    if (request->IsDone) return;
    request->Result = result;
    // Must be read before answer is moved away. False for no answer and for one of another type.
    request->isAnswerOfType_ = answer && answer->GetDescriptor() == request->answerType_;
    request->answer_ = std::move(answer);
    switch (ReactionTo(result)) {
        case Reaction::Finish:
            if (result != Msg::Success) AppLog::AddLog(AppLogType::Warning, "{0}", ResultCodeName(result));
            Response(request, result);
            break;
        case Reaction::AskRetry:
            request->stage_ = Stage::AskingRetry;
            CreateRetryOrCancel(result);
            break;
        case Reaction::LoginAgain:
            request->stage_ = Stage::Waiting;
            ScheduleRelogin();
            break;
        case Reaction::TellBlock:
            request->stage_ = Stage::TellingBlock;
            HandleAccountBlock(result);
            break;
    }
}

void ServerRequests::Response(const Pointer& request, Msg::ResultCode result) {
    const Pointer ended = request;  // a copy, since `request` may be an element of `open_`
    // Removed before the callbacks run, so that these may send new requests and don't find this
    // one open.
    std::erase(open_, ended);
    lastEnd_ = engine::Clock::Frame();
    ended->IsDone = true;
    ended->IsError = result != Msg::Success;
    ended->Result = result;
    ended->inputLock_.Release();
    // The dialog closes even if another request of this type is open; SendNext opens it again when
    // that one's turn comes.
    if (const auto dialog = _dialogLoading.find(ended->answerType_); dialog != _dialogLoading.end()) {
        SessionScreens::Get().CloseDialog(dialog->second);
        _dialogLoading.erase(dialog);
    }
    ended->ended_.Raise();
    // With _isLogoutOption the callback is left out, whatever the result; whoever waits learns of
    // the end from ended_ or IsDone.
    if (!ended->_isLogoutOption && ended->_reponseFunc) ended->_reponseFunc();
}

void ServerRequests::EndAll() {
    relogin_ = Relogin::None;
    isLoggingOut_ = false;
    // Closes the dialog only if this class has opened it: PlayerManager closes its own, for a
    // failed login, with the same call.
    if (std::exchange(isAskingRetry_, false)) SessionScreens::Get().CloseConfirm();
    if (std::exchange(isTellingBlock_, false)) SessionScreens::Get().CloseAccountBlock();
    // Works on a copy, since Response erases from open_ and callbacks may add to it. A request
    // whose Result is still Success ends as ClientIsDisconnected, so that nobody takes it for
    // answered.
    for (const Pointer& request : std::vector(open_))
        Response(request, request->Result != Msg::Success ? request->Result : Msg::ClientIsDisconnected);
}

// --- The new login ---------------------------------------------------------------------------------------

void ServerRequests::ScheduleRelogin() {
    if (relogin_ != Relogin::None) return;
    relogin_ = Relogin::Scheduled;
    reloginTime_ = engine::Clock::Time() + ReloginDelay;
    // A late answer must not arrive any more. The server would take it as received, and do again what is
    // asked again after the login.
    PlayerManager::Player()->CloseConnection();
}

void ServerRequests::UpdateRelogin(Player& session) {
    // Scheduled at 12.0, the login starts with the first step at 12.1 or later.
    if (relogin_ == Relogin::Scheduled && engine::Clock::Time() >= reloginTime_) {
        // This and the reset must precede ReloginProcess: the event handler ignores a result
        // unless relogin_ is Running, and a later reset would wipe one that came during the call.
        relogin_ = Relogin::Running;
        reloginResult_.reset();
        MoveAll(Stage::Sent, Stage::Waiting);  // the session forgets what it was sending
        PlayerManager::Instance()->ReloginProcess();
        session.AddLog(AppLogType::Debug, "DoRelogin in WebAPI");
        return;
    }
    if (relogin_ != Relogin::Running) return;
    if (!reloginResult_) {
        // The login was given up without a LoginEnded: the game is returning to its start.
        if (session.GetLoginState() == LoginState::NotLogined) EndAll();
        return;
    }
    relogin_ = Relogin::None;
    const Msg::ResultCode result = *reloginResult_;
    if (result == Msg::Success) return;
    for (const Pointer& request : open_)
        if (request->stage_ == Stage::Waiting) request->Result = result;
    if (ReactionTo(result) == Reaction::TellBlock) {
        MoveAll(Stage::Waiting, Stage::TellingBlock);
        HandleAccountBlock(result);
    } else {
        // Any other failure asks the player, even one that ReactionTo answers with LoginAgain, so
        // that failed logins don't repeat by themselves.
        MoveAll(Stage::Waiting, Stage::AskingRetry);
        CreateRetryOrCancel(result);
    }
}

// --- What only the player can decide ---------------------------------------------------------------------

void ServerRequests::MoveAll(Stage from, Stage to) {
    for (const Pointer& request : open_)
        if (request->stage_ == from) request->stage_ = to;
}

void ServerRequests::CreateRetryOrCancel(Msg::ResultCode result) {
    // One question covers all requests: a later failure joins the open dialog, whose text stays
    // that of the first.
    if (std::exchange(isAskingRetry_, true)) return;
    SessionScreens::Get().AskRetry(
        Localize(ResultCodeName(result)),
        [this] {
            isAskingRetry_ = false;
            MoveAll(Stage::AskingRetry, Stage::Waiting);
        },
        [this] { Quit(); });
}

void ServerRequests::Quit() {
    isAskingRetry_ = false;
    // While nobody is logged in, later requests depend on the same decision.
    const Player* session = PlayerManager::Player();
    if (session && session->GetLoginState() != LoginState::Logined)
        MoveAll(Stage::Waiting, Stage::AskingRetry);
    bool leaves = false;
    for (const Pointer& request : std::vector(open_)) {
        // While somebody is logged in, requests outside the question go on, unless one of those
        // that end here leads to a logout.
        if (request->stage_ != Stage::AskingRetry) continue;
        request->IsLogout = request->_isLogoutOption;
        leaves |= request->IsLogout;
        Response(request, request->Result != Msg::Success ? request->Result : Msg::ClientIsDisconnected);
    }
    if (!leaves) return;
    // Must come before LogOut, because EndAll clears isLoggingOut_.
    EndAll();
    LogOut();
}

void ServerRequests::LogOut() {
    isLoggingOut_ = true;
    if (Player* session = PlayerManager::Player()) session->SendMsg(std::make_shared<Msg::PlayerLogoutReq>());
    SessionScreens::ReturnToBoot([] { Instance()->isLoggingOut_ = false; });
}

void ServerRequests::HandleAccountBlock(Msg::ResultCode result) {
    if (std::exchange(isTellingBlock_, true)) return;
    const auto style =
        result == Msg::AccountIsBlocked ? SessionScreens::Style::CS : SessionScreens::Style::Ok;
    SessionScreens::Get().TellAccountBlock(style, ResultCodeName(result), [this, result] {
        isTellingBlock_ = false;
        SessionScreens::Get().OpenAccountSwitchForBlocked(Localize("Option_text_63"), {});
        // The requests end only now, after the player has answered the message, and all with the
        // code of the first block.
        for (const Pointer& request : std::vector(open_))
            if (request->stage_ == Stage::TellingBlock) Response(request, result);
    });
}

}  // namespace game
