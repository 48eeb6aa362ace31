/*
 * Runs the player's session: it owns the components that hold the data, the connection to the
 * server, and the one request that may be under way. Update() drives it once a frame. It takes at
 * most one message from the connection, applies the changes in it to the components, passes it to
 * the handler registered for its type, and gives it to the requester if it is the awaited answer.
 * Where possible, a failed request takes the same path, with an answer made on this side. Init()
 * must run before messages can be routed.
 */
#include "data/protocol/Player.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/RecordCreators.h"
#include "data/playerdata/RewardComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/GameConnection.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/base/Log.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/GameHooks.h"

namespace game {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

constexpr const char* DefaultLoginServer = "127.0.0.1";
constexpr int32_t DefaultLoginPort = 6400;

// Indexed by the value of GameConnectionError, so the names must follow its order from 0, and a
// new error needs an entry here too.
constexpr const char* ConnectionErrorNames[] = {"NoError", "SocketError", "ReceivedDataIsCorrupt",
                                                "UngisteredMsgReceived"};

// The answers share no base class that has these fields, so they are looked up by their name in
// the schema. Null when the message has no such field.
const FieldDescriptor* FindField(const Message& msg, const char* name) {
    return msg.GetDescriptor()->FindFieldByName(name);
}

}  // namespace

Player::Player()
    : LoginServerIp(DefaultLoginServer),
      LoginServerPort(DefaultLoginPort),
      m_dataSyncResult(Msg::WaitingForResponse) {
    InstallRecordCreators();
    GetNewConnection();
}

// The event handler captures this, so it must be gone before the player is. After End() the id is
// 0 and nothing is left to remove.
Player::~Player() {
    if (gameEvents_) GameEvent::Remove(gameEvents_);
}

template <class Component>
void Player::AddPlayerComponent(Component*& property) {
    auto component = std::make_unique<Component>();
    component->Owner = this;
    property = component.get();
    m_componentList.push_back(std::move(component));
}

bool Player::Init() {
    if (m_initialized) return true;
    // When a component's Init() fails, m_initialized stays false and a later call tries all of
    // them again. This check keeps that from making the components, the routes and the event
    // handler twice. The components come before RegisterAllMsg(), because the routes store their
    // pointers as they are at that moment.
    if (m_componentList.empty()) {
        AddPlayerComponent(BaseAttr);
        AddPlayerComponent(QuestAttr);
        AddPlayerComponent(CharaAttr);
        AddPlayerComponent(ItemAttr);
        AddPlayerComponent(BuildingAttr);
        AddPlayerComponent(SocialAttr);
        AddPlayerComponent(RewardAttr);
        AddPlayerComponent(ProfileComp);
        RegisterAllMsg();
        gameEvents_ =
            GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject& obj) {
                TriggerEvent(type, param, obj);
            });
    }
    for (const auto& component : m_componentList)
        if (!component->Init()) return false;
    return m_initialized = true;
}

// Which component handles which message. The changes in a message are applied to all components before.
void Player::RegisterAllMsg() {
    // A type listed twice would go to the handler named last. One that is missing still has its
    // changes applied and still ends its request, but no handler gets it and a warning is logged.
    const auto route = [this](IPlayerComponent* handler, std::initializer_list<int32_t> types) {
        for (const int32_t type : types) m_registeredMsgList[type] = handler;
    };
    // Some of these need no more than the changes already applied, and end in the default case of
    // HandleMsg(). They are listed so that no warning is logged for them.
    route(this, {Msg::PlayerLoginToLSAnsType, Msg::PlayerLoginToGSAnsType, Msg::PlayerLogoutAnsType,
                 Msg::PlayerRequireToReconnectAnsType, Msg::LoginRequireFullPlayerDataAnsType,
                 Msg::SyncPlayerDataAnsType, Msg::SendGMCommandAnsType, Msg::RequestToReloadMasterDataAnsType,
                 Msg::UpdatePlayerNameAnsType, Msg::UpdatePlayerIconAnsType, Msg::SetAgreementAcceptedAnsType,
                 Msg::UpdateAppLanguageAnsType, Msg::ForcePlayerLogoutNotifyType, Msg::SendFeedbackAnsType});
    route(BaseAttr, {Msg::BuyExtraCharaNumAnsType, Msg::BuyExtraDeckNumAnsType});
    route(ItemAttr, {Msg::PurchaseAnsType, Msg::UseGeneralItemAnsType, Msg::PlayGachaAnsType,
                     Msg::GetTutorialGachaAnsType, Msg::MarketPurchaseResultNotifyType,
                     Msg::GetFundItemRewardAnsType, Msg::TestGachaLootAnsType});
    route(CharaAttr, {Msg::LevelUpCharaAnsType, Msg::GradeUpCharaAnsType, Msg::SetFavoriteCharaAnsType,
                      Msg::LockCharaAnsType, Msg::LevelUpEquipmentAnsType, Msg::LockEquipmentAnsType,
                      Msg::SetDeckAnsType});
    route(BuildingAttr,
          {Msg::CreateBuildingAnsType, Msg::UpgradeBuildingAnsType, Msg::SkipBuildingUpgradeWaitingAnsType,
           Msg::CollectResourceAnsType, Msg::SetBuildingTaskAnsType, Msg::TakeBuildingTaskResultAnsType,
           Msg::SkipBuildingTaskWaitingAnsType, Msg::MoveBuildingAnsType,
           Msg::TestTrainingCampAndForgeDropAnsType});
    route(RewardAttr, {Msg::TakeMailAttachmentAnsType, Msg::TakeAllMailAttachmentAnsType,
                       Msg::CheckAndTakeLoginBonusAnsType, Msg::TakeVipRewardAnsType});
    route(QuestAttr,
          {Msg::UpdateMainSceniorIdAnsType, Msg::UpdateTutorialIdAnsType, Msg::QuickFinishQuestBattleAnsType,
           Msg::StartQuestBattleExAnsType, Msg::EndQuestBattleExAnsType, Msg::ContinueQuestBattleExAnsType,
           Msg::SetAchievementTutorialAnsType, Msg::TakeEventDungeonPointRewardAnsType,
           Msg::TestQuestBattleDropAnsType});
    route(ProfileComp, {Msg::TakeAchievementRewardAnsType, Msg::TakeDailyMissionRewardAnsType,
                        Msg::FinishDailyMissionTaskAnsType, Msg::TakeSevenDaysMissionRewardAnsType});
    route(SocialAttr, {Msg::GetSocialPlayerDataAnsType,
                       Msg::FollowPlayerAnsType,
                       Msg::UnfollowPlayerAnsType,
                       Msg::KickFollowerAnsType,
                       Msg::SelectRandomSocialPlayerAnsType,
                       Msg::GetSocialPlayerDetailDataAnsType,
                       Msg::BlockPlayerAnsType,
                       Msg::GetPvpTargetAnsType,
                       Msg::StartPvpBattleAnsType,
                       Msg::EndPvpBattleAnsType,
                       Msg::GetPvpRewardAnsType,
                       Msg::GetGlobalPvpRankListAnsType,
                       Msg::GetMyGlobalPvpRankAnsType,
                       Msg::SearchGuildAnsType,
                       Msg::GetGuildDetailInfoAnsType,
                       Msg::CreateGuildAnsType,
                       Msg::JoinGuildAnsType,
                       Msg::GetGlobalGuildRankListAnsType,
                       Msg::GetRandomGuildAnsType,
                       Msg::DisbandGuildAnsType,
                       Msg::QuitGuildAnsType,
                       Msg::KickGuildMemberAnsType,
                       Msg::ReplyGuildPostAnsType,
                       Msg::SendGuildMessageAnsType,
                       Msg::ChangeGuildMemberTypeAnsType,
                       Msg::TransferGuildMasterAnsType,
                       Msg::UpdateGuildSettingAnsType,
                       Msg::StartGuildBossBattleAnsType,
                       Msg::EndGuildBossBattleAnsType,
                       Msg::GetGuildBossBattleLogAnsType,
                       Msg::GetGuildBossRewardAnsType,
                       Msg::TestGuildBossDropAnsType,
                       Msg::SetGlobalChatChannelAnsType,
                       Msg::SendGlobalChatMessageAnsType,
                       Msg::UpdateChatMessageToPlayerNotifyType,
                       Msg::DailyResetEventTriggeredNotifyType});
}

bool Player::DuelEnable() const {
    return BuildingAttr->GetBuildingDataById(BuildingComponent::ArenaPlace) != nullptr;
}

bool Player::EventMapEnable() const {
    // The division drops the last two digits of the quest id. With an unlock value of 3, quest 399
    // gives 3, which is not enough, and quest 400 gives 4, which is.
    return GameHooks::Get().DailyDungeonUnlock() < QuestAttr->QuestData.CurrentQuestId / 100;
}

// --- Every frame -----------------------------------------------------------------------------------------

void Player::Update() {
    // Messages come before the time-out check, so an answer that is there in this frame still
    // counts. The components come last and see the data as the steps before have left them.
    m_connection->Update();
    HandleReceivedMsg(m_connection->QueryReceivedMsg());
    CheckMsgSendingState();
    CheckAndSendSyncMsg();
    m_workingProcess.Step();  // it may end itself, or put another in its place
    for (const auto& component : m_componentList) component->Update();
}

// The components, the routes and the event handler stay, and so does m_initialized, so Init() need
// not run again. A request under way is dropped without a word to its handler.
void Player::Reset() {
    for (const auto& component : m_componentList) component->Reset();
    ResetMsgSendingState();
    m_sendMsgTimer.Stop();
    VobId = 0;
    DeviceId = 0;
    ClientUtcOffsetSeconds = 3600;
    LoginServerIp = DefaultLoginServer;
    LoginServerPort = DefaultLoginPort;
    CloseConnection();
    m_isFirstTimeLoadData = true;
    m_playerDataLoaded = false;
    m_workingProcess = {};
    m_lastReconnectingState = false;
    isForcedOut_ = false;
    m_loginState = LoginState::NotLogined;
    m_gameServerIPAddress.clear();
    m_loginToLSAns.reset();
    m_loginToGSAns.reset();
    m_dataSyncResult = Msg::WaitingForResponse;
    m_dataVobId = 0;
    m_processTimer.Stop();
    m_syncTimer.Stop();
    m_autoSendSyncMsg = true;
}

void Player::End() {
    for (const auto& component : m_componentList) component->End();
    CloseConnection();
    // Exchanged for 0, so that neither a second End() nor the destructor removes the handler
    // again.
    if (gameEvents_) GameEvent::Remove(std::exchange(gameEvents_, 0));
}

void Player::TriggerEvent(GameEventType eventType, int64_t param, const GameEventObject& userObj) {
    for (const auto& component : m_componentList) component->TriggerEvent(eventType, param, userObj);
}

void Player::UpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType, bool isForceUpdateData) {
    for (const auto& component : m_componentList)
        component->UpdateDirtyData(dataFrom, syncType, isForceUpdateData);
}

// --- The request that is under way -----------------------------------------------------------------------

bool Player::IsAllowToSendMsg() const {
    // SendMsg() doesn't check this itself. A caller that skips it may replace the request under
    // way, whose handler is then not called.
    return IsConnected() && m_loginState == LoginState::Logined && !m_workingProcess && !IsMsgSending();
}

// Just notes the request; CheckMsgSendingState() sends it at its next turn. So the result true
// says nothing about the connection, and a failure reaches the handler later. A null message is
// dropped at that turn, without calling the handler.
bool Player::SendMsg(MessagePointer msg, ReplyMsgHandlerCreator replyMsgHandlerCreator) {
    // Must be read before the move empties msg. Where it is 0, for a message that is no request,
    // the next message with an id ends the waiting.
    m_waitingReplyMsgTypeValue = msg ? MsgHelper::GetReplyMsgTypeValue(*msg) : 0;
    m_pendingMsg = std::move(msg);
    m_replyMsgHandlerCreator = std::move(replyMsgHandlerCreator);
    m_replyMsgProcess = {};
    m_msgSendingState = MsgSendingState::WaitingForSending;
    return true;
}

void Player::ResetMsgSendingState() {
    m_pendingMsg.reset();
    m_waitingReplyMsgTypeValue = 0;
    m_replyMsgHandlerCreator = {};
    m_replyMsgProcess = {};
    m_msgSendingState = MsgSendingState::Idle;
}

// A request goes from WaitingForSending through WaitingForServerResponse to
// WaitingForClientHandling, and back to Idle. HandleReceivedMsg() makes the step from the response
// to the handling; the others are made here, at most one in a call. A failure goes straight to the
// handling.
void Player::CheckMsgSendingState() {
    switch (m_msgSendingState) {
        case MsgSendingState::Idle:
            break;
        case MsgSendingState::WaitingForSending: {
            const MessagePointer msg = std::exchange(m_pendingMsg, nullptr);
            if (!msg) return ResetMsgSendingState();
            if (!IsConnected()) return FailRequest(Msg::ClientIsDisconnected);
            if (!InternalSendMsg(*msg)) {
                // The socket has a thread of its own, so the connection may have ended just now.
                return FailRequest(m_connection->IsConnected() ? Msg::InternalError
                                                               : Msg::ClientIsDisconnected);
            }
            m_sendMsgTimer.Restart();
            m_msgSendingState = MsgSendingState::WaitingForServerResponse;
            break;
        }
        case MsgSendingState::WaitingForServerResponse:
            if (m_sendMsgTimer.ElapsedMilliseconds() >= SendMsgTimeOut) FailRequest(Msg::RequestIsTimeout);
            break;
        case MsgSendingState::WaitingForClientHandling:
            if (m_replyMsgProcess.Step()) break;
            // The handler may have sent the next request already.
            if (m_msgSendingState == MsgSendingState::WaitingForClientHandling) ResetMsgSendingState();
            // Puts the next automatic sync off by a whole interval after a request.
            m_syncTimer.Restart();
            break;
    }
}

// Makes an answer with this result, and handles it like one of the server's.
void Player::FailRequest(Msg::ResultCode result) {
    // This way the handler registered for the type sees the failure as well as the requester does,
    // and both can deal with it as with any other result.
    if (const MessagePointer answer = CreateFakeReplyMsg(m_waitingReplyMsgTypeValue, result))
        return HandleReceivedMsg(answer);
    // No answer can be made when the request has no known answer type, or the answer has no result
    // field. The handler then gets a null message and must go by the result alone.
    if (!m_replyMsgHandlerCreator) return ResetMsgSendingState();
    m_replyMsgProcess = m_replyMsgHandlerCreator(nullptr, result);
    m_msgSendingState = MsgSendingState::WaitingForClientHandling;
}

MessagePointer Player::CreateFakeReplyMsg(int32_t typeValue, Msg::ResultCode result) const {
    // Just the id of the class is known here, so the message is made from the empty sample and its
    // result is set by reflection. All other fields keep their defaults, and a handler must not
    // take them for data.
    const Message* parser = MsgHelper::GetMsgParser(typeValue);
    if (!parser) return nullptr;
    const FieldDescriptor* field = FindField(*parser, "result");
    if (!field) {
        AddLog(AppLogType::Warning, "Msg {0} has no 'Result 'property, can not set the value dynamically.",
               parser->GetDescriptor()->name());
        return nullptr;
    }
    MessagePointer answer(parser->New());
    answer->GetReflection()->SetEnumValue(answer.get(), field, result);
    return answer;
}

bool Player::InternalSendMsg(const Message& msg) {
    if (TraceSendingMsg) TraceMsg(AppLogType::Trace, "SendMsg", msg);
    return m_connection->SendMsg(msg);
}

void Player::TraceMsg(AppLogType type, std::string_view what, const Message& msg) const {
    if (!engine::Log::HasOutput()) return;  // a dump of all the player's data is long
    const std::string dump = TraceMsgContent ? "\n" + MsgHelper::DumpMsg(msg, true) : "";
    AddLog(type, "{0}: msg={1}, size={2}{3}", what, msg.GetDescriptor()->name(), msg.ByteSizeLong(), dump);
}

void Player::SetAutoSendSyncMsg(bool on) {
    m_autoSendSyncMsg = on;
    // Without this the time spent switched off would count, and a sync could go out at once.
    m_syncTimer.Restart();
}

void Player::CheckAndSendSyncMsg() {
    if (!m_autoSendSyncMsg || m_syncTimer.ElapsedMilliseconds() < SyncPlayerDataInterval) return;
    // Restarted even if the sync can't go out, for instance because another request is under way.
    // It is then tried again after a whole interval, not in every frame.
    m_syncTimer.Restart();
    SendSyncMsgToServer();
}

bool Player::SendSyncMsgToServer() {
    return IsAllowToSendMsg() && SendMsg(std::make_shared<Msg::SyncPlayerDataReq>());
}

// --- What comes in ---------------------------------------------------------------------------------------

void Player::HandleReceivedMsg(const MessagePointer& msg) {
    if (!msg) return;
    // Comes first, so that the handlers below find the components up to date.
    HandleReceiveMsgBeforeHandling(*msg);

    const int32_t type = MsgHelper::GetMsgTypeEnumValue(*msg);
    if (const auto route = m_registeredMsgList.find(type); route != m_registeredMsgList.end()) {
        route->second->HandleMsg(*msg);
    } else {
        AddLog(AppLogType::Warning, "Received a msg but msg handler is not registered, msgType={0}",
               msg->GetDescriptor()->name());
    }

    // A notification, or the late answer to an earlier request, doesn't end the present request.
    if (m_waitingReplyMsgTypeValue != 0 && m_waitingReplyMsgTypeValue != type) return;
    // The awaited answer ends here when nobody gave a handler for it, and so does a message that
    // comes while no answer type is set. With nothing under way the reset changes nothing.
    if (!m_replyMsgHandlerCreator || m_waitingReplyMsgTypeValue != type) return ResetMsgSendingState();

    // Stays so if the answer has no result field: the handler then sees a failure, not a success.
    int32_t result = Msg::InternalError;
    if (const FieldDescriptor* field = FindField(*msg, "result")) {
        result = msg->GetReflection()->GetEnumValue(*msg, field);
    } else {
        AddLog(AppLogType::Error, "Received a msg but can not find 'Result' property on the msg, msgType={0}",
               msg->GetDescriptor()->name());
    }
    // Makes the handler's process but doesn't step it. For a real answer the first step follows in
    // the same Update(), from CheckMsgSendingState(); for one made by FailRequest() it comes a
    // frame later.
    m_replyMsgProcess = m_replyMsgHandlerCreator(msg, static_cast<Msg::ResultCode>(result));
    m_msgSendingState = MsgSendingState::WaitingForClientHandling;
}

void Player::HandleReceiveMsgBeforeHandling(const Message& msg) {
    if (TraceReceivedMsg) TraceMsg(AppLogType::Trace2, "ReceiveMsg", msg);
    // The login's answers name this field player_data, and HandleMsg applies it.
    const FieldDescriptor* field = FindField(msg, "sync_data");
    if (!field) return;
    if (msg.GetReflection()->HasField(msg, field)) {
        // The cast checks nothing, so sync_data must be of type PlayerData in each message that
        // declares it.
        const auto& data = static_cast<const Msg::PlayerData&>(msg.GetReflection()->GetMessage(msg, field));
        // The clock is set first, so that a component that asks for the time while it takes the
        // changes gets the new one.
        DateTimeUtil::SetServerTimestamp(data.server_time());
        UpdateDirtyData(data, SyncType::ClientServerTrust | SyncType::ServerTrust, false);
    }
    // A message that can carry changes does the work of a sync, so the next one may wait a whole
    // interval, even if this message carried none.
    m_syncTimer.Restart();
}

// For the two answers that carry player_data. A reconnection adds its changes to the data that are
// there; a full load, with SyncType::All, renews the components first. On a failure the data stay
// as they are and just the result is noted.
void Player::TakePlayerData(Msg::ResultCode result, const Msg::PlayerData& data, SyncType syncType) {
    if (result == Msg::Success) {
        DateTimeUtil::SetServerTimestamp(data.server_time());
        if (syncType == SyncType::All) {
            // Requests that still wait were made for the account whose data are shown until now.
            if (m_dataVobId != 0 && m_dataVobId != VobId) ServerRequests::Instance()->EndAll();
            // Noted after the comparison. Going from account 5 to 7 ends the waiting requests;
            // loading 5 again, or a first load, where the old value is 0, keeps them.
            m_dataVobId = VobId;
            // Drops the old data that the server sends anew. What only this device knows is put aside, and
            // loaded again.
            SaveLoadData ofDevice;
            // Must be saved before Renew() drops the data, and loaded before UpdateDirtyData(), so
            // that the server has the last word where both set the same value.
            SaveData(SaveDataType::Common, ofDevice);
            ofDevice.ForgetWrongClock(DateTimeUtil::GetNowTimestamp());
            for (const auto& component : m_componentList) component->Renew();
            LoadData(SaveDataType::Common, ofDevice);
        }
        UpdateDirtyData(data, syncType, syncType == SyncType::All);
        // The components are filled one after another, and listeners may have read some that were still
        // empty. This event makes them read again.
        if (syncType == SyncType::All) GameEvent::Trigger(GameEventType::PlayerParamsChanged);
    }
    // Set last, so that whoever waits for this value finds the components filled.
    m_dataSyncResult = result;
}

void Player::HandleMsg(const Message& sourceMsg) {
    switch (MsgHelper::GetMsgTypeEnumValue(sourceMsg)) {
        case Msg::PlayerLoginToLSAnsType:
            // A copy, as the message belongs to the caller and may be gone after this call.
            m_loginToLSAns = std::make_unique<Msg::PlayerLoginToLSAns>(
                static_cast<const Msg::PlayerLoginToLSAns&>(sourceMsg));
            break;
        case Msg::PlayerLoginToGSAnsType:
            m_loginToGSAns = std::make_unique<Msg::PlayerLoginToGSAns>(
                static_cast<const Msg::PlayerLoginToGSAns&>(sourceMsg));
            break;
        case Msg::LoginRequireFullPlayerDataAnsType: {
            const auto& answer = static_cast<const Msg::LoginRequireFullPlayerDataAns&>(sourceMsg);
            // A success without data would renew the components and leave them without the
            // server's data, so it is turned into a failure and the old data stay.
            const bool isEmpty = answer.result() == Msg::Success && !answer.has_player_data();
            TakePlayerData(isEmpty ? Msg::InternalError : answer.result(), answer.player_data(),
                           SyncType::All);
            break;
        }
        case Msg::PlayerRequireToReconnectAnsType: {
            const auto& answer = static_cast<const Msg::PlayerRequireToReconnectAns&>(sourceMsg);
            TakePlayerData(answer.result(), answer.player_data(),
                           SyncType::ClientServerTrust | SyncType::ServerTrust);
            break;
        }
        case Msg::RequestToReloadMasterDataAnsType: {
            const auto& answer = static_cast<const Msg::RequestToReloadMasterDataAns&>(sourceMsg);
            if (answer.result() == Msg::Success) {
                AppLog::AddLog(AppLogType::InfoHighlight, "Reload master data successfully.");
            } else {
                AppLog::AddLog(AppLogType::Fatal, "Reload master data failed, resultCode={0}, msg={1}",
                               ResultCodeName(answer.result()), answer.reply_message());
            }
            break;
        }
        case Msg::ForcePlayerLogoutNotifyType:
            isForcedOut_ = true;
            CloseConnection();
            // Else a login under way would fail, and offer to take the account back.
            if (m_loginState == LoginState::Processing) GiveUpLogin();
            SessionScreens::Get().GotoForceLogout();
            break;
        case Msg::SendGMCommandAnsType: {
            const auto command = static_cast<const Msg::SendGMCommandAns&>(sourceMsg).command();
            if (command == Msg::SetDailyLoginBonusRecord || command == Msg::SetEventLoginBonusRecord)
                RewardAttr->LastReceivedLoginBonusTime = 0;
            break;
        }
        default:
            break;  // the changes that it carried are applied already
    }
}

// --- The connection --------------------------------------------------------------------------------------

bool Player::IsConnected() const { return m_connection->State() == TcpClientState::Connected; }
void Player::CloseConnection() { m_connection->Close(); }

void Player::GetNewConnection() {
    // The assignment destroys the connection before it, so this must not be called from one of
    // that connection's own callbacks. The new callbacks capture this, which works because the
    // player owns the connection.
    m_connection = std::make_unique<GameConnection>();
    m_connection->OnConnectingStateChanged = [this](bool connected) { OnConnectingStateChanged(connected); };
    m_connection->OnErrorOccured = [this](GameConnectionError error, const std::string& message) {
        OnConnectionErrorOccured(error, message);
    };
}

void Player::OnConnectingStateChanged(bool isConnected) {
    GameEvent::Trigger(GameEventType::IsConnectedChanged, isConnected);
    if (isConnected || m_loginState != LoginState::Logined || !m_lastReconnectingState) return;
    // Cleared before the event is triggered, so that the same loss isn't announced again, even if
    // a listener brings about another change.
    m_lastReconnectingState = false;
    if (TraceConnectintLog) AddLog(AppLogType::Debug, "Lost connection with server.");
    GameEvent::Trigger(GameEventType::LostConnectionWithGameServer);
}

// Errors other than corrupt data leave the connection open here: after an unregistered message,
// reading goes on with the next one.
void Player::OnConnectionErrorOccured(GameConnectionError error, const std::string& message) {
    if (TraceConnectintLog)
        AddLog(AppLogType::Trace, "Connection error occured, error={0}, message={1}",
               ConnectionErrorNames[static_cast<int32_t>(error)], message);
    // Nothing behind the damage can be read. A closed connection counts as lost, and the next request logs in
    // anew.
    if (error == GameConnectionError::ReceivedDataIsCorrupt) CloseConnection();
}

}  // namespace game
