/*
 * Takes a player from signing in to a running session, and brings back a session whose connection
 * was lost. Login and Reconnect each put one routine into m_workingProcess, which goes through its
 * stages in order and waits frame by frame for answers and connection states. The stages hand
 * results on in members: SignIn sets VobId, which OpenSave needs, and m_loginToLSAns gives the
 * later stages and the reconnect their address, port and validation code. m_processTimer limits
 * the waits for the servers. A stage that fails also drops the routine, so the order of the stages
 * must stay as it is.
 */
#include "data/protocol/Player.h"

#include <asio.hpp>
#include <charconv>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/GameConnection.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"

// The login: first to the player's account, then to the login server, which names the game server, and then
// to that one.
namespace game {

using engine::NextFrame;
using engine::Routine;
using engine::RoutineOf;

namespace {

// Accepts a text only when the whole of it is a decimal number: "12" gives 12, while "12a", " 12"
// and a number too big for 64 bits give none. A minus sign passes, so callers that need a positive
// number must check that themselves.
std::optional<int64_t> ToNumber(const std::string& text) {
    int64_t number = 0;
    const auto end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (text.empty() || error != std::errc() || stop != end) return {};
    return number;
}

// The first IPv4 address of a host, or none.
std::vector<std::string> ParseServerIP(const std::string& host) {
    // The look-up blocks until the resolver answers, which is why the login stages call this
    // through engine::Worker. The error code overload keeps a failed look-up from throwing.
    asio::io_context context;
    std::error_code error;
    const auto found =
        asio::ip::tcp::resolver(context).resolve(asio::ip::tcp::v4(), host, std::string(), error);
    if (host.empty() || error || found.empty()) return {};
    return {found.begin()->endpoint().address().to_string()};
}

// Not std::hash, since a device must keep its number whatever the compiler.
int32_t HashOf(const std::string& text) {
    // This is 32-bit FNV-1a. The sum is unsigned so that overflow wraps around, and each char goes
    // through uint8_t because its sign differs between platforms. Results above 2,147,483,647 come
    // out negative: "a" hashes to 3,826,002,220 and is returned as -468,965,076.
    uint32_t hash = 2'166'136'261;
    for (const char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16'777'619;
    return static_cast<int32_t>(hash);
}

// What players can read to the customer service when a login stands still. The numbers never change.
enum class Step : int32_t {
    SigningIn = 1,
    AccountAnswered = 2,
    SignedIn = 3,
    CheckingAccount = 4,
    ReadingSave = 5,
    SaveIsRead = 6,

    FindingLoginServer = 7,
    LoginServerIsFound = 8,
    // These three come between 8 and 10, and 101 to 103 between 14 and 15, so the numbers don't
    // rise steadily. ConnectTo shows them again for each attempt: 91, 92, 93, 91 means that a
    // second one has begun.
    BeforeLoginServer = 91,
    ConnectingToLoginServer = 92,
    AfterLoginServer = 93,
    AtLoginServer = 10,
    LoginRequested = 11,
    LoginAnswered = 12,

    FindingGameServer = 13,
    GameServerIsFound = 14,
    BeforeGameServer = 101,
    ConnectingToGameServer = 102,
    AfterGameServer = 103,
    AtGameServer = 15,
    EntryRequested = 16,
    EntryAnswered = 17,

    FetchingData = 18,
    DataRequested = 19,
    DataAnswered = 20,
    LoggedIn = 21,

    // The way back has a range of its own, so that a number tells at once whether a login or a
    // reconnect stands still.
    Reconnecting = 3501,
    BeforeReconnect = 3503,
    ReconnectRefused = 3504,
    ConnectingAgain = 3505,
    ConnectedAgain = 3506,
    ReconnectTimedOut = 3507,
    FetchingChanges = 3508,
    ChangesRequested = 3509,
    ChangesTimedOut = 3510,
    ChangesRefused = 3511,
    Reconnected = 3512,
};
void Show(Step step) {
    const auto number = static_cast<int32_t>(step);
    SessionScreens::Get().ShowStep(number);
    engine::Log::Info("Log to screen {0}", number);
}

}  // namespace

// Where a connecting stage goes. The connection is made to `addresses`; `host` is the name as the
// server or the settings gave it, and serves for messages. The routines take it by value, so their
// frames own a copy for as long as they wait.
struct Player::Server {
    std::string host;
    std::vector<std::string> addresses;
    int32_t port;
    Step before, connecting, after;
};

// Returns true when a login has begun, which says nothing about how it ends. It is refused only
// while another login runs; from a session that is logged in it starts afresh, and a reconnect
// under way is replaced along with its routine.
bool Player::Login() {
    if (m_loginState == LoginState::Processing) return false;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Login started...");
    GameEvent::Trigger(GameEventType::LoginStarted);
    m_loginState = LoginState::Processing;
    // Ends an earlier session, too.
    ResetMsgSendingState();
    CloseConnection();
    isForcedOut_ = false;
    m_workingProcess = DoLogin();
    return true;
}

// The state is back to NotLogined before the event goes out, so a listener that answers LoginEnded
// with a new Login isn't turned away.
void Player::HandleLoginFailed(Msg::ResultCode result) {
    GiveUpLogin();
    GameEvent::Trigger(GameEventType::LoginEnded, result);
}

// Sends no LoginEnded: the caller has dealt with the failure.
void Player::GiveUpLogin() {
    m_loginState = LoginState::NotLogined;
    m_workingProcess = {};
}

// True when waiting has no more use. With `handleError` the failure has then been reported and the
// login dropped, so the caller must return; without it nothing changes, and the caller may try
// again.
bool Player::CheckIsLoginProcessTimeout(bool handleError) {
    if (m_connection->LastError() == GameConnectionError::ReceivedDataIsCorrupt) {
        if (handleError) HandleLoginFailed(Msg::InternalError);
        return true;
    }
    // Lateness goes before a connection error when both hold. At 14,999 ms a healthy connection
    // may go on waiting, at 15,000 it is late.
    const bool isLate = m_processTimer.ElapsedMilliseconds() >= SendMsgTimeOut;
    if (!isLate && m_connection->State() != TcpClientState::ErrorOccured) return false;
    if (handleError) HandleLoginFailed(isLate ? Msg::RequestIsTimeout : Msg::ConnectToServerFailed);
    return true;
}

// A stage that fails says so with HandleLoginFailed or GiveUpLogin. That drops the login's routine, so that
// it ends at its next co_await, and no other stage begins.
Routine Player::DoLogin() {
    co_await SignIn();
    co_await OpenSave();
    co_await AskLoginServer();
    co_await EnterGameServer();
    co_await FetchPlayerData();
}

// Shows the player what he has to know before the account is used. False when he cancels.
RoutineOf<bool> Player::ConfirmAccount(AccountLoginState state) {
    // The flags are shared with the callbacks, since these may still be called after the login has
    // been dropped and this routine's locals are gone.
    const auto cancelled = std::make_shared<bool>(false);
    if (state == AccountLoginState::Account_Locked || state == AccountLoginState::SESSION_EXPIRED) {
        SessionScreens& screens = SessionScreens::Get();
        const int32_t dialog =
            screens.OpenAccountSwitch(Localize("Option_text_52"), [cancelled] { *cancelled = true; });
        while (screens.IsOpen(dialog)) co_await NextFrame();
        // A dialog closed without cancelling goes on to the configuration check, like an account
        // that needed no dialog.
        if (*cancelled) co_return false;
    }
    const auto checked = std::make_shared<bool>(false);
    AccountLogin::Get().CheckAppConfig([checked] { *checked = true; }, [cancelled] { *cancelled = true; });
    while (!*checked && !*cancelled) co_await NextFrame();
    // Should both callbacks have been called, cancelling wins.
    co_return !*cancelled;
}

Routine Player::SignIn() {
    Show(Step::SigningIn);
    AccountLogin& account = AccountLogin::Get();
    account.Login();
    while (account.State() == AccountLoginState::Logining) co_await NextFrame();

    Show(Step::AccountAnswered);
    // A copy, because SetState below overwrites the account's state while the switch still has to
    // tell the failures apart.
    const AccountLoginState state = account.State();
    if (state == AccountLoginState::AppConfigLoadFailure || state == AccountLoginState::LoginFailure ||
        state == AccountLoginState::VobAgreementSigingFailure || state == AccountLoginState::NEED_RELOGIN) {
        account.SetState(AccountLoginState::Logining);
        switch (state) {
            case AccountLoginState::AppConfigLoadFailure:
                HandleLoginFailed(Msg::AppConfigLoadFailure);
                break;
            case AccountLoginState::LoginFailure:
                HandleLoginFailed(Msg::VobLoginFailure);
                break;
            // Ends without LoginEnded, unlike the other three failures.
            case AccountLoginState::NEED_RELOGIN:
                GiveUpLogin();
                break;
            default:
                HandleLoginFailed(Msg::VobAgreementSigingFailure);
        }
        co_return;
    }

    if (!co_await ConfirmAccount(state)) {
        account.SetState(AccountLoginState::Logining);  // the next login waits for a sign-in of its own
        GiveUpLogin();
        SessionScreens::ReturnToBoot();
        co_return;
    }

    // An account id that isn't a number leaves VobId as it was; when that is still 0, OpenSave
    // ends the login.
    if (const auto id = ToNumber(SdkInfo::Get().AccountId())) {
        // Must come before the assignment, after which the two ids would be equal and the list of
        // the previous account would stay.
        if (VobId != *id) SocialAttr->SocialPlayerList.Reset();  // players whom the previous account has met
        VobId = *id;
        account.OnFetchVobID(std::to_string(VobId));
    }
    // Stays -1 when the device gives no id. That is logged but doesn't stop the login, and -1 goes
    // to the login server.
    DeviceId = -1;
    if (const std::string device = engine::System::DeviceId(); !device.empty()) {
        DeviceId = HashOf(device);
    } else {
        AppLog::AddLog(AppLogType::Error, "Get device id failed.");
    }
}

// Loads what this device has saved of the account.
Routine Player::OpenSave() {
    Show(Step::SignedIn);
    CloseConnection();
    GetNewConnection();
    co_await NextFrame();
    Show(Step::CheckingAccount);
    // Refuses the initial 0 and also negative ids, which ToNumber lets through: "-5" gets this far
    // as -5.
    if (VobId <= 0) co_return HandleLoginFailed(Msg::InvalidPlayerVobId);
    co_await NextFrame();
    Show(Step::ReadingSave);
    if (!LoadPlayerData()) co_return HandleLoginFailed(Msg::LocalResourceIsCorrupt);
    Show(Step::SaveIsRead);
    // The flag falls with the first save, so later logins skip it. In TestingMode it stays up, and
    // nothing is written here.
    if (!TestingMode && m_isFirstTimeLoadData) {
        m_isFirstTimeLoadData = false;
        SavePlayerData(SaveDataType::All);
    }
}

// Tries up to three times, within the time that the process timer has left.
Routine Player::ConnectTo(Server server) {
    // The attempts share one time limit, since the timer isn't restarted here. If the first fails
    // after 2 seconds, 13 are left for the others; once all 15 are gone, an attempt that isn't
    // connected ends at its first check.
    for (int32_t attempt = 1;; ++attempt) {
        CloseConnection();
        GetNewConnection();
        co_await NextFrame();
        Show(server.before);
        // A Connect that returns false ends the login at once, without another attempt. Only
        // failures that show up while waiting are tried again.
        if (!m_connection->Connect(server.addresses, server.port))
            co_return HandleLoginFailed(Msg::ConnectToServerFailed);
        Show(server.connecting);
        // Passed on as `handleError`: attempts 1 and 2 fail silently, and the third reports.
        const bool isLast = attempt == MaxConnectingCount;
        while (!IsConnected() && !CheckIsLoginProcessTimeout(isLast)) co_await NextFrame();
        Show(server.after);
        if (IsConnected()) co_return;
        // Replaces the result that CheckIsLoginProcessTimeout has just reported: listeners keep the last one.
        if (isLast) co_return HandleLoginFailed(Msg::RequestIsTimeout);
    }
}

// The login server checks the account, and names the game server.
Routine Player::AskLoginServer() {
    Show(Step::FindingLoginServer);
    // Copied so that the worker's lambda doesn't read a member of the player while the look-up
    // runs.
    const std::string host = LoginServerIp;
    const auto addresses = co_await engine::Worker([host] { return ParseServerIP(host); });
    if (!addresses || addresses->empty()) co_return HandleLoginFailed(Msg::ConnectToServerFailed);
    Show(Step::LoginServerIsFound);
    // Started after the look-up, so neither that nor the sign-in and its dialogs count. It runs on
    // through connecting and the answer: 12 seconds of connecting leave 3 for the login server to
    // reply.
    m_processTimer.Restart();
    co_await ConnectTo({host, *addresses, LoginServerPort, Step::BeforeLoginServer,
                        Step::ConnectingToLoginServer, Step::AfterLoginServer});

    Show(Step::AtLoginServer);
    // The loop below ends as soon as there is an answer, so one from an earlier login has to go
    // first.
    m_loginToLSAns.reset();
    const auto gameId = ToNumber(SdkInfo::Get().GameId());
    if (!gameId) co_return HandleLoginFailed(Msg::InternalError);
    Msg::PlayerLoginToLSReq login;
    login.set_vobid(VobId);
    login.set_access_token(SdkInfo::Get().AccessKey());
    login.set_game_id(*gameId);
    login.set_platform(static_cast<Msg::AppPlatform>(Platform));
    login.set_client_version(CurrentClientVersion);
    login.set_device_id(DeviceId);
    InternalSendMsg(login);
    Show(Step::LoginRequested);
    // The answer is looked for before the time, so one that is there when the limit passes still
    // counts. If nothing was sent or nothing comes back, the check ends the loop.
    while (!m_loginToLSAns) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    Show(Step::LoginAnswered);
    if (m_loginToLSAns->result() != Msg::Success) co_return HandleLoginFailed(m_loginToLSAns->result());
    CloseConnection();
    GetNewConnection();
    co_await NextFrame();
}

Routine Player::EnterGameServer() {
    Show(Step::FindingGameServer);
    const std::string host = m_loginToLSAns->game_server_ip();
    const auto addresses = co_await engine::Worker([host] { return ParseServerIP(host); });
    if (!addresses || addresses->empty()) co_return HandleLoginFailed(Msg::ConnectToServerFailed);
    // Kept for DoReconnect, which connects to the same addresses without another look-up.
    m_gameServerIPAddress = *addresses;
    Show(Step::GameServerIsFound);
    m_processTimer.Restart();
    co_await ConnectTo({host, m_gameServerIPAddress, m_loginToLSAns->game_server_port(),
                        Step::BeforeGameServer, Step::ConnectingToGameServer, Step::AfterGameServer});

    Show(Step::AtGameServer);
    m_loginToGSAns.reset();
    Msg::PlayerLoginToGSReq enter;
    enter.set_vobid(VobId);
    enter.set_validation_code(m_loginToLSAns->validation_code());
    enter.set_client_utc_offset_seconds(ClientUtcOffsetSeconds);
    if (const ParameterManager* parameters = ParameterManager::Instance())
        enter.set_app_language(static_cast<Msg::AppLanguageType>(parameters->GameOptions.LanguageIndex));
    enter.set_client_version(CurrentClientVersion);
    // AskLoginServer has already ended the login if this id isn't a number, so the 0 is a mere
    // fallback.
    enter.set_game_id(ToNumber(SdkInfo::Get().GameId()).value_or(0));
    enter.set_platform(static_cast<Msg::AppPlatform>(Platform));
    // Done before the request goes out, so that it can't wipe chat that comes in after it.
    SocialAttr->ForgetChat();  // the server sends all of it again
    InternalSendMsg(enter);
    Show(Step::EntryRequested);
    // Unlike at the login server, the answer gets a full 15 seconds of its own, however long
    // connecting took.
    m_processTimer.Restart();
    while (!m_loginToGSAns) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    Show(Step::EntryAnswered);
    if (m_loginToGSAns->result() != Msg::Success) co_return HandleLoginFailed(m_loginToGSAns->result());
    DateTimeUtil::SetServerUtcOffset(m_loginToGSAns->server_utc_offset_seconds());
}

Routine Player::FetchPlayerData() {
    Show(Step::FetchingData);
    m_processTimer.Restart();
    // Marks the result as outstanding. It has to be set before the wait, or the Success of an
    // earlier fetch would end the loop before the new data is there.
    m_dataSyncResult = Msg::WaitingForResponse;
    InternalSendMsg(Msg::LoginRequireFullPlayerDataReq());
    Show(Step::DataRequested);
    while (m_dataSyncResult == Msg::WaitingForResponse) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    Show(Step::DataAnswered);
    if (m_dataSyncResult != Msg::Success) co_return HandleLoginFailed(m_dataSyncResult);

    // Set only now that the player's data has arrived; from here on Reconnect is allowed.
    m_loginState = LoginState::Logined;
    m_lastReconnectingState = true;
    m_syncTimer.Restart();
    SavePlayerData(SaveDataType::All);
    Show(Step::LoggedIn);
    if (TraceConnectintLog)
        AddLog(AppLogType::Debug, "Login successfully, game server ip={0}, port={1}",
               m_loginToLSAns->game_server_ip(), m_loginToLSAns->game_server_port());
    // Comes last, so that listeners find the session logged in and its data already saved.
    GameEvent::Trigger(GameEventType::LoginEnded, Msg::Success);
}

// --- The way back ----------------------------------------------------------------------------------------

bool Player::Reconnect() {
    // Needs a session that is logged in, a connection that is closed or broken, and no routine
    // under way. The login state stays Logined throughout, so the screens can tell a reconnect
    // from a login.
    const TcpClientState state = m_connection->State();
    const bool isDown = state == TcpClientState::Closed || state == TcpClientState::ErrorOccured;
    if (m_loginState != LoginState::Logined || !isDown || m_workingProcess) return false;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Reconnect started...");
    GameEvent::Trigger(GameEventType::ReconnectingStarted);
    m_workingProcess = DoReconnect();
    return true;
}

// Leaves m_loginState at Logined, so Reconnect can be called again. The routine is dropped before
// the event because Reconnect refuses while there is one.
void Player::HandleReconnectFailed(Msg::ResultCode result, const std::string& reason) {
    m_workingProcess = {};
    // The reason goes in as an argument and not as the format, so braces in it aren't taken for
    // placeholders.
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "{0}", reason);
    GameEvent::Trigger(GameEventType::ReconnectingEnded, result);
}

// Works like CheckIsLoginProcessTimeout, but a broken connection is reported as
// ClientIsDisconnected.
bool Player::CheckIsReconnectProcessTimeout(const Server& server, bool handleError) {
    if (m_connection->LastError() == GameConnectionError::ReceivedDataIsCorrupt) {
        if (handleError)
            HandleReconnectFailed(Msg::InternalError, "Reconnect failed because the answer can't be read.");
        return true;
    }
    const bool isLate = m_processTimer.ElapsedMilliseconds() >= SendMsgTimeOut;
    if (!isLate && m_connection->State() != TcpClientState::ErrorOccured) return false;
    if (!handleError) return true;
    HandleReconnectFailed(
        isLate ? Msg::RequestIsTimeout : Msg::ClientIsDisconnected,
        engine::Format(isLate ? "Reconnect failed because of connecting timeout, ip={0}, port={1}"
                              : "Reconnect failed because connect to server failed, ip={0}, port={1}",
                       server.host, server.port));
    return true;
}

// Its stages fail like those of the login, with HandleReconnectFailed.
Routine Player::DoReconnect() {
    Show(Step::Reconnecting);
    // Covers both stages: when connecting takes 9 seconds, 6 are left for the changes.
    m_processTimer.Restart();
    // Relies on the answers of the last login, which are there because Reconnect demands the
    // Logined state.
    const Server server{m_loginToLSAns->game_server_ip(),
                        m_gameServerIPAddress,
                        m_loginToLSAns->game_server_port(),
                        Step::BeforeReconnect,
                        Step::ConnectingAgain,
                        Step::ConnectedAgain};
    co_await ConnectAgain(server);
    co_await FetchChanges(server);
    Show(Step::Reconnected);
    // The changes have just come in, so the time until the next automatic sync starts over.
    m_syncTimer.Restart();
    m_lastReconnectingState = true;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Reconnect successfully.");
    GameEvent::Trigger(GameEventType::ReconnectingEnded, Msg::Success);
}

// Tries up to three times, like ConnectTo.
Routine Player::ConnectAgain(Server server) {
    for (int32_t attempt = 1;; ++attempt) {
        Show(Step::BeforeReconnect);
        CloseConnection();
        GetNewConnection();
        co_await NextFrame();
        Show(Step::BeforeReconnect);
        if (!m_connection->Connect(server.addresses, server.port)) {
            Show(Step::ReconnectRefused);
            co_return HandleReconnectFailed(
                Msg::ConnectToServerFailed,
                engine::Format("Reconnect failed, ip={0}, port={1}, state={2}", server.host, server.port,
                               static_cast<int32_t>(m_connection->State())));
        }
        Show(Step::ConnectingAgain);
        const bool isLast = attempt == MaxConnectingCount;
        while (!IsConnected() && !CheckIsReconnectProcessTimeout(server, isLast)) co_await NextFrame();
        if (IsConnected()) break;
        // The check has already reported the third failure. As in ConnectTo this second report
        // replaces it, so even a connection error ends as RequestIsTimeout.
        if (isLast) {
            Show(Step::ReconnectTimedOut);
            co_return HandleReconnectFailed(
                Msg::RequestIsTimeout,
                engine::Format("Reconnect failed because of connecting timeout, ip={0}, port={1}, state={2}",
                               server.host, server.port, static_cast<int32_t>(m_connection->State())));
        }
    }
    Show(Step::ConnectedAgain);
}

// What has changed while the connection was down.
Routine Player::FetchChanges(Server server) {
    Show(Step::FetchingChanges);
    // Set before the wait for the same reason as in FetchPlayerData, whose Success would otherwise
    // still stand here.
    m_dataSyncResult = Msg::WaitingForResponse;
    Msg::PlayerRequireToReconnectReq request;
    request.set_vobid(VobId);
    // The code from the login server's answer is used a second time, so a reconnect doesn't go
    // through the login server.
    request.set_validation_code(m_loginToLSAns->validation_code());
    InternalSendMsg(request);
    Show(Step::ChangesRequested);
    while (m_dataSyncResult == Msg::WaitingForResponse) {
        // The failure has been reported by the time this returns true, so what is left is to show
        // the step and stop.
        if (CheckIsReconnectProcessTimeout(server, true)) {
            Show(Step::ChangesTimedOut);
            co_return;
        }
        co_await NextFrame();
    }
    if (m_dataSyncResult != Msg::Success) {
        Show(Step::ChangesRefused);
        co_return HandleReconnectFailed(
            m_dataSyncResult, engine::Format("Reconnect failed while sync data with server, resultCide={0}",
                                             static_cast<int32_t>(m_dataSyncResult)));
    }
}

}  // namespace game
