#include <asio.hpp>
#include <charconv>

#include "data/protocol/AccountLogin.h"
#include "data/protocol/GameConnection.h"
#include "data/protocol/Player.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "framework/DateTimeUtil.h"
#include "framework/ParameterManager.h"
#include "framework/SdkInfo.h"
#include "framework/StringExtension.h"

// The login in three steps: the account's own sign-in, the login server, and the game server that it names.
// A wait of a routine is one frame.
namespace game {

using engine::NextFrame;
using engine::Routine;

namespace {

std::optional<int64_t> ToNumber(const std::string& text) {
    int64_t number = 0;
    const auto end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (text.empty() || error != std::errc() || stop != end) return {};
    return number;
}

// The first IPv4 address of a host, or none.
std::vector<std::string> ParseServerIP(const std::string& host) {
    asio::io_context context;
    std::error_code error;
    const auto found =
        asio::ip::tcp::resolver(context).resolve(asio::ip::tcp::v4(), host, std::string(), error);
    if (host.empty() || error || found.empty()) return {};
    return {found.begin()->endpoint().address().to_string()};
}

// A device keeps its number.
int32_t HashOf(const std::string& text) {
    uint32_t hash = 2'166'136'261;
    for (const char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16'777'619;
    return static_cast<int32_t>(hash);
}

void LogToScreen(int32_t step) {
    SessionScreens::Get().ShowStep(step);
    engine::Log::Info("Log to screen {0}", step);
}

}  // namespace

struct Player::Server {
    std::string host;
    std::vector<std::string> addresses;
    int32_t port;
    int32_t beforeStep, startedStep, waitedStep;
};

bool Player::Login() {
    if (IsLoggingIn()) return false;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Login started...");
    GameEvent::Trigger(GameEventType::LoginStarted);
    m_loginState = LoginState::Processing;
    m_workingProcess = DoLogin();
    return true;
}

void Player::HandleLoginFailed(Msg::ResultCode result) {
    GiveUpLogin();
    GameEvent::Trigger(GameEventType::LoginEnded, result);
}

// Without a word: whoever caused it knows.
void Player::GiveUpLogin() {
    m_loginState = LoginState::NotLogined;
    m_workingProcess = {};
}

bool Player::CheckIsLoginProcessTimeout(bool handleError) {
    if (m_connection->LastError() == GameConnectionError::ReceivedDataIsCorrupt) {
        if (handleError) HandleLoginFailed(Msg::InternalError);
        return true;
    }
    const bool isLate = m_processTimer.ElapsedMilliseconds() >= SendMsgTimeOut;
    if (!isLate && m_connection->State() != TcpClientState::ErrorOccured) return false;
    if (handleError) HandleLoginFailed(isLate ? Msg::RequestIsTimeout : Msg::ConnectToServerFailed);
    return true;
}

Routine Player::SignIn(std::shared_ptr<bool> goesOn) {
    AccountLogin& account = AccountLogin::Get();
    account.Login();
    while (account.State() == AccountLoginState::Logining) co_await NextFrame();

    LogToScreen(2);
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
            case AccountLoginState::NEED_RELOGIN:
                GiveUpLogin();
                break;
            default:
                HandleLoginFailed(Msg::VobAgreementSigingFailure);
        }
        co_return;
    }

    SessionScreens& screens = SessionScreens::Get();
    const auto cancelled = std::make_shared<bool>(false);
    if (state == AccountLoginState::Account_Locked || state == AccountLoginState::SESSION_EXPIRED) {
        const int32_t dialog = screens.OpenAccountSwitch(StringExtension::Localize("Option_text_52"),
                                                         [cancelled] { *cancelled = true; });
        while (screens.IsOpen(dialog)) co_await NextFrame();
    }
    const auto checked = std::make_shared<bool>(false);
    if (!*cancelled) {
        account.CheckAppConfig([checked] { *checked = true; }, [cancelled] { *cancelled = true; });
        while (!*checked && !*cancelled) co_await NextFrame();
    }
    if (*cancelled) {
        account.SetState(AccountLoginState::Logining);  // the next login waits for a sign-in of its own
        GiveUpLogin();
        SessionScreens::ReturnToBoot();
        co_return;
    }

    if (const auto id = ToNumber(SdkInfo::Get().AccountId())) {
        VobId = *id;
        account.OnFetchVobID(std::to_string(VobId));
    }
    DeviceId = -1;
    if (const std::string device = engine::System::DeviceId(); !device.empty()) {
        DeviceId = HashOf(device);
    } else {
        AppLog::AddLog(AppLogType::Error, "Get device id failed.");
    }
    *goesOn = true;
}

// Up to three times, within the time that the process timer has left.
Routine Player::ConnectTo(Server server, std::shared_ptr<bool> isConnected) {
    for (int32_t attempt = 1;; ++attempt) {
        CloseConnection();
        GetNewConnection();
        co_await NextFrame();
        LogToScreen(server.beforeStep);
        if (!m_connection->Connect(server.addresses, server.port)) {
            HandleLoginFailed(Msg::ConnectToServerFailed);
            co_return;
        }
        LogToScreen(server.startedStep);
        const bool isLast = attempt == MaxConnectingCount;
        while (!IsConnected() && !CheckIsLoginProcessTimeout(isLast)) co_await NextFrame();
        LogToScreen(server.waitedStep);
        *isConnected = IsConnected();
        if (*isConnected) co_return;
        if (isLast) {
            // The last wait has told its own failure already; listeners keep this one.
            HandleLoginFailed(Msg::RequestIsTimeout);
            co_return;
        }
    }
}

Routine Player::DoLogin() {
    LogToScreen(1);
    const auto signedIn = std::make_shared<bool>(false);
    co_await SignIn(signedIn);
    if (!*signedIn) co_return;

    LogToScreen(3);
    CloseConnection();
    GetNewConnection();
    co_await NextFrame();
    LogToScreen(4);
    if (VobId <= 0) co_return HandleLoginFailed(Msg::InvalidPlayerVobId);
    co_await NextFrame();
    LogToScreen(5);
    if (!LoadPlayerData()) co_return HandleLoginFailed(Msg::LocalResourceIsCorrupt);
    LogToScreen(6);
    if (!TestingMode && m_isFirstTimeLoadData) {
        m_isFirstTimeLoadData = false;
        SavePlayerData(SaveDataType::All);
    }

    // --- The login server ---
    LogToScreen(7);
    const std::string loginServer = LoginServerIp;
    auto addresses = co_await engine::Worker([loginServer] { return ParseServerIP(loginServer); });
    if (!addresses || addresses->empty()) co_return HandleLoginFailed(Msg::ConnectToServerFailed);
    LogToScreen(8);
    m_processTimer.Restart();
    const auto isConnected = std::make_shared<bool>(false);
    co_await ConnectTo({loginServer, *addresses, LoginServerPort, 91, 92, 93}, isConnected);
    if (!*isConnected) co_return;

    LogToScreen(10);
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
    LogToScreen(11);
    while (!m_loginToLSAns) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    LogToScreen(12);
    if (m_loginToLSAns->result() != Msg::Success) co_return HandleLoginFailed(m_loginToLSAns->result());
    CloseConnection();
    GetNewConnection();
    co_await NextFrame();

    // --- The game server ---
    LogToScreen(13);
    const std::string gameServer = m_loginToLSAns->game_server_ip();
    const int32_t gameServerPort = m_loginToLSAns->game_server_port();
    addresses = co_await engine::Worker([gameServer] { return ParseServerIP(gameServer); });
    m_gameServerIPAddress = addresses.value_or(std::vector<std::string>());
    if (m_gameServerIPAddress.empty()) co_return HandleLoginFailed(Msg::ConnectToServerFailed);
    LogToScreen(14);
    m_processTimer.Restart();
    *isConnected = false;
    co_await ConnectTo({gameServer, m_gameServerIPAddress, gameServerPort, 101, 102, 103}, isConnected);
    if (!*isConnected) co_return;

    LogToScreen(15);
    m_loginToGSAns.reset();
    Msg::PlayerLoginToGSReq enter;
    enter.set_vobid(VobId);
    enter.set_validation_code(m_loginToLSAns->validation_code());
    enter.set_client_utc_offset_seconds(ClientUtcOffsetSeconds);
    if (const ParameterManager* parameters = ParameterManager::Instance())
        enter.set_app_language(static_cast<Msg::AppLanguageType>(parameters->GameOptions.LanguageIndex));
    enter.set_client_version(CurrentClientVersion);
    enter.set_game_id(*gameId);
    enter.set_platform(static_cast<Msg::AppPlatform>(Platform));
    InternalSendMsg(enter);
    LogToScreen(16);
    m_processTimer.Restart();
    while (!m_loginToGSAns) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    LogToScreen(17);
    if (m_loginToGSAns->result() != Msg::Success) co_return HandleLoginFailed(m_loginToGSAns->result());
    DateTimeUtil::SetServerUtcOffset(m_loginToGSAns->server_utc_offset_seconds());

    // --- All the player's data ---
    LogToScreen(18);
    m_processTimer.Restart();
    m_dataSyncResult = Msg::WaitingForResponse;
    InternalSendMsg(Msg::LoginRequireFullPlayerDataReq());
    LogToScreen(19);
    while (m_dataSyncResult == Msg::WaitingForResponse) {
        if (CheckIsLoginProcessTimeout(true)) co_return;
        co_await NextFrame();
    }
    LogToScreen(20);
    if (m_dataSyncResult != Msg::Success) co_return HandleLoginFailed(m_dataSyncResult);

    m_loginState = LoginState::Logined;
    m_lastReconnectingState = true;
    m_syncTimer.Restart();
    SavePlayerData(SaveDataType::All);
    LogToScreen(21);
    if (TraceConnectintLog)
        AddLog(AppLogType::Debug, "Login successfully, game server ip={0}, port={1}", gameServer,
               gameServerPort);
    GameEvent::Trigger(GameEventType::LoginEnded, Msg::Success);
}

// --- The way back ----------------------------------------------------------------------------------------

bool Player::Reconnect() {
    const TcpClientState state = m_connection->State();
    const bool isDown = state == TcpClientState::Closed || state == TcpClientState::ErrorOccured;
    if (m_loginState != LoginState::Logined || !isDown || m_workingProcess) return false;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Reconnect started...");
    GameEvent::Trigger(GameEventType::ReconnectingStarted);
    m_workingProcess = DoReconnect();
    return true;
}

void Player::HandleReconnectFailed(Msg::ResultCode result, const std::string& reason) {
    m_workingProcess = {};
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "{0}", reason);
    GameEvent::Trigger(GameEventType::ReconnectingEnded, result);
}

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

Routine Player::DoReconnect() {
    LogToScreen(3501);
    m_processTimer.Restart();
    const Server server{m_loginToLSAns->game_server_ip(),
                        m_gameServerIPAddress,
                        m_loginToLSAns->game_server_port(),
                        3503,
                        3505,
                        3506};
    for (int32_t attempt = 1;; ++attempt) {
        LogToScreen(3503);
        CloseConnection();
        GetNewConnection();
        co_await NextFrame();
        LogToScreen(3503);
        if (!m_connection->Connect(server.addresses, server.port)) {
            LogToScreen(3504);
            co_return HandleReconnectFailed(
                Msg::ConnectToServerFailed,
                engine::Format("Reconnect failed, ip={0}, port={1}, state={2}", server.host, server.port,
                               static_cast<int32_t>(m_connection->State())));
        }
        LogToScreen(3505);
        const bool isLast = attempt == MaxConnectingCount;
        while (!IsConnected() && !CheckIsReconnectProcessTimeout(server, isLast)) co_await NextFrame();
        if (IsConnected()) break;
        if (isLast) {
            LogToScreen(3507);
            co_return HandleReconnectFailed(
                Msg::RequestIsTimeout,
                engine::Format("Reconnect failed because of connecting timeout, ip={0}, port={1}, state={2}",
                               server.host, server.port, static_cast<int32_t>(m_connection->State())));
        }
    }
    LogToScreen(3506);

    LogToScreen(3508);
    m_dataSyncResult = Msg::WaitingForResponse;
    Msg::PlayerRequireToReconnectReq request;
    request.set_vobid(VobId);
    request.set_validation_code(m_loginToLSAns->validation_code());
    InternalSendMsg(request);
    LogToScreen(3509);
    while (m_dataSyncResult == Msg::WaitingForResponse) {
        if (CheckIsReconnectProcessTimeout(server, true)) {
            LogToScreen(3510);
            co_return;
        }
        co_await NextFrame();
    }
    if (m_dataSyncResult != Msg::Success) {
        LogToScreen(3511);
        co_return HandleReconnectFailed(
            m_dataSyncResult, engine::Format("Reconnect failed while sync data with server, resultCide={0}",
                                             static_cast<int32_t>(m_dataSyncResult)));
    }
    LogToScreen(3512);
    m_syncTimer.Restart();
    m_lastReconnectingState = true;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Reconnect successfully.");
    GameEvent::Trigger(GameEventType::ReconnectingEnded, Msg::Success);
}

}  // namespace game
