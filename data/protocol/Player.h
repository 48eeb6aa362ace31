#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/playerdata/PlayerComponent.h"
#include "data/protocol/MsgHelper.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/Stopwatch.h"
#include "engine/objects/Routine.h"
#include "framework/util/AppLog.h"

namespace Msg {
class PlayerLoginToLSAns;
class PlayerLoginToGSAns;
}  // namespace Msg

namespace game {

class BaseAttrComponent;
class BuildingComponent;
class CharaComponent;
class GameConnection;
class ItemComponent;
class ProfileComponent;
class QuestComponent;
class RewardComponent;
class SocialComponent;
enum class AccountLoginState : int32_t;
enum class GameConnectionError : int32_t;

enum class LoginState : int32_t { NotLogined = 0, Processing = 1, Logined = 2 };

// The session with the game's servers, and all that the client knows of the player. One request at a time is
// under way, and each gets exactly one answer: the server's, or one made here when it can't be sent or isn't
// answered in time. What an answer changes in the player's data reaches the components before anybody sees
// it.
//
// Screens send through WebApiRequest, and read the components.
class Player final : public IPlayerComponent {
public:
    enum class MsgSendingState : int32_t {
        Idle = 0,
        WaitingForSending = 1,
        WaitingForServerResponse = 2,
        WaitingForClientHandling = 3,
    };
    // Makes the routine that handles a request's answer. `answer` is null when none came and none could be
    // made here, since its type has no field for a result.
    using ReplyMsgHandlerCreator =
        std::function<engine::Routine(MessagePointer answer, Msg::ResultCode result)>;

    static constexpr int32_t CurrentClientVersion = 140;  // of the protocol, not of the application
    static constexpr int64_t SendMsgTimeOut = 15'000;     // milliseconds
    static constexpr int64_t SyncPlayerDataInterval = 30'000;
    static constexpr int32_t MaxConnectingCount = 3;

    Player();
    ~Player() override;

    // --- What it knows of the player ---
    BaseAttrComponent* BaseAttr = nullptr;
    QuestComponent* QuestAttr = nullptr;
    CharaComponent* CharaAttr = nullptr;
    ItemComponent* ItemAttr = nullptr;
    BuildingComponent* BuildingAttr = nullptr;
    SocialComponent* SocialAttr = nullptr;
    RewardComponent* RewardAttr = nullptr;
    ProfileComponent* ProfileComp = nullptr;
    const std::vector<std::unique_ptr<PlayerComponent>>& ComponentList() const { return m_componentList; }
    template <class Component>
    Component* GetPlayerComponent() const {
        for (const auto& component : m_componentList)
            if (auto* found = dynamic_cast<Component*>(component.get())) return found;
        return nullptr;
    }

    bool DuelEnable() const;      // an arena stands in the town
    bool EventMapEnable() const;  // far enough in the quests

    // --- Who logs in, and where: set before Login, and forgotten by Reset ---
    int64_t VobId = 0;  // the account
    int32_t DeviceId = 0;
    int32_t ClientUtcOffsetSeconds = 3600;
    std::string LoginServerIp;  // a name or an address
    int32_t LoginServerPort = 0;

    int32_t Platform = 0;  // an AppPlatform
    bool TraceConnectintLog = true;
    bool TraceSendingMsg = true;
    bool TraceReceivedMsg = true;
    bool TraceMsgContent = true;
    bool TestingMode = false;  // nothing is kept on the device

    // --- Once per process, every frame, and before every login ---
    bool Init() override;
    void Update() override;
    void Reset() override;
    void End() override;

    // --- The login, and the way back after a lost connection. How they end comes as a game event. ---
    bool Login();
    bool Reconnect();
    LoginState GetLoginState() const { return m_loginState; }
    bool IsLoggingIn() const { return m_loginState != LoginState::NotLogined && m_workingProcess; }
    bool IsReconnecting() const { return m_loginState == LoginState::Logined && m_workingProcess; }
    bool IsLastReconnectingState() const { return m_lastReconnectingState; }
    // The server has ended the session, because another device took over. Until the next login nothing may
    // bring it back.
    bool IsForcedOut() const { return isForcedOut_; }

    // --- The connection ---
    bool IsConnected() const;
    void CloseConnection();

    // Replaces a request that is under way: wait until IsMsgSending is false.
    bool SendMsg(MessagePointer msg, ReplyMsgHandlerCreator replyMsgHandlerCreator = {});
    bool IsMsgSending() const { return m_msgSendingState != MsgSendingState::Idle; }
    bool IsAllowToSendMsg() const;

    // Asks the server what has changed. It happens by itself after 30 seconds without news.
    bool SendSyncMsgToServer();
    bool AutoSendSyncMsg() const { return m_autoSendSyncMsg; }
    void SetAutoSendSyncMsg(bool on);

    // --- What only this device knows of the account ---
    bool SavePlayerData(SaveDataType dataType);
    bool LoadPlayerData();

    void HandleMsg(const google::protobuf::Message& sourceMsg) override;
    void UpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType, bool isForceUpdateData) override;
    void SaveData(SaveDataType dataType, SaveLoadData& data) override;
    void LoadData(SaveDataType dataType, const SaveLoadData& data) override;
    void TriggerEvent(GameEventType eventType, int64_t param, const GameEventObject& userObj) override;

    template <class... Args>
    void AddLog(AppLogType type, std::string_view format, const Args&... args) const {
        AppLog::AddLog(VobId, type, format, args...);
    }

private:
    template <class Component>
    void AddPlayerComponent(Component*& property);
    void RegisterAllMsg();

    // --- The request that is under way ---
    void CheckMsgSendingState();
    void FailRequest(Msg::ResultCode result);
    MessagePointer CreateFakeReplyMsg(int32_t typeValue, Msg::ResultCode result) const;
    bool InternalSendMsg(const google::protobuf::Message& msg);
    void ResetMsgSendingState();
    void CheckAndSendSyncMsg();

    // --- What comes in ---
    void HandleReceivedMsg(const MessagePointer& msg);
    void HandleReceiveMsgBeforeHandling(const google::protobuf::Message& msg);
    void TraceMsg(AppLogType type, std::string_view what, const google::protobuf::Message& msg) const;
    void TakePlayerData(Msg::ResultCode result, const Msg::PlayerData& data, SyncType syncType);

    // --- The connection ---
    void GetNewConnection();
    void OnConnectingStateChanged(bool isConnected);
    void OnConnectionErrorOccured(GameConnectionError error, const std::string& message);

    // --- The login: PlayerLogin.cpp ---
    struct Server;
    engine::Routine DoLogin();
    engine::Routine SignIn();
    static engine::RoutineOf<bool> ConfirmAccount(AccountLoginState state);
    engine::Routine OpenSave();
    engine::Routine AskLoginServer();
    engine::Routine EnterGameServer();
    engine::Routine FetchPlayerData();
    engine::Routine ConnectTo(Server server);
    engine::Routine DoReconnect();
    engine::Routine ConnectAgain(Server server);
    engine::Routine FetchChanges(Server server);
    void HandleLoginFailed(Msg::ResultCode result);
    void HandleReconnectFailed(Msg::ResultCode result, const std::string& reason);
    void GiveUpLogin();
    bool CheckIsLoginProcessTimeout(bool handleError);
    bool CheckIsReconnectProcessTimeout(const Server& server, bool handleError);

    bool InternalSavePlayerData(SaveDataType dataType);

    bool m_initialized = false;
    int gameEvents_ = 0;
    std::vector<std::unique_ptr<PlayerComponent>> m_componentList;  // in the order in which they are called
    std::unordered_map<int32_t, IPlayerComponent*> m_registeredMsgList;  // by message id

    MessagePointer m_pendingMsg;
    int32_t m_waitingReplyMsgTypeValue = 0;
    ReplyMsgHandlerCreator m_replyMsgHandlerCreator;
    engine::Routine m_replyMsgProcess;
    MsgSendingState m_msgSendingState = MsgSendingState::Idle;
    Stopwatch m_sendMsgTimer;

    std::unique_ptr<GameConnection> m_connection;
    LoginState m_loginState = LoginState::NotLogined;
    engine::Routine m_workingProcess;  // a login or a reconnect
    bool m_lastReconnectingState = false;
    bool isForcedOut_ = false;

    std::vector<std::string> m_gameServerIPAddress;
    std::unique_ptr<Msg::PlayerLoginToLSAns> m_loginToLSAns;
    std::unique_ptr<Msg::PlayerLoginToGSAns> m_loginToGSAns;
    Msg::ResultCode m_dataSyncResult;
    int64_t m_dataVobId = 0;  // the account whose data the components hold; 0: none
    Stopwatch m_processTimer;
    Stopwatch m_syncTimer;
    bool m_autoSendSyncMsg = true;

    bool m_isFirstTimeLoadData = true;
    bool m_playerDataLoaded = false;
    std::optional<int64_t> m_lastLoadedVobId;  // also after Reset
};

}  // namespace game
