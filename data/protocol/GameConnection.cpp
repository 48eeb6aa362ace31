/*
 * Brings what the socket's thread receives into the main thread's frames. The socket's callbacks
 * leave bytes and the first error in the Inbox; Update moves the bytes to the reader, hands over
 * at most one package and then reports changes. SendMsg only queues packages, and QueryReceivedMsg
 * takes whole messages out of the reader, so both depend on Update being called. Once isOver_ is
 * set, by Close or by a failure in the received data, nothing more is read.
 */
#include "data/protocol/GameConnection.h"

#include <google/protobuf/message.h>

#include <atomic>
#include <mutex>

#include "framework/util/AppLog.h"

namespace game {

// Where the socket's thread leaves what it has for the main thread.
struct GameConnection::Inbox {
    void Fail(GameConnectionError code, std::string message) {
        const std::lock_guard lock(mutex);
        if (error != GameConnectionError::NoError) return;
        // The text is stored before the code, because LastError reads the code without the lock.
        errorMessage = std::move(message);
        error = code;
    }

    std::mutex mutex;
    std::string bytes;
    std::atomic<bool> hasBytes = false;
    std::string errorMessage;
    std::atomic<GameConnectionError> error = GameConnectionError::NoError;  // the first one stays
};

GameConnection::GameConnection()
    : inbox_(std::make_shared<Inbox>()), m_asyncClient(std::make_unique<StdTcpClient>()) {
    // The callbacks hold the Inbox and not this object, so one that still comes during or after
    // its destruction has a place to write to.
    m_asyncClient->StateChanged = [inbox = inbox_](TcpClientState state, SocketError error) {
        // With Success or Shutdown no error is stored. The end then shows only through
        // IsConnected, which becomes false with the state.
        const bool isFailure = error != SocketError::Success && error != SocketError::Shutdown;
        if (state == TcpClientState::ErrorOccured && isFailure)
            inbox->Fail(GameConnectionError::SocketError, SocketErrorName(error));
    };
    m_asyncClient->DataReceived = [inbox = inbox_](std::string_view bytes) {
        const std::lock_guard lock(inbox->mutex);
        inbox->bytes += bytes;
        inbox->hasBytes = true;
    };
}

GameConnection::~GameConnection() = default;

GameConnectionError GameConnection::LastError() const { return inbox_->error; }

bool GameConnection::IsConnected() const {
    return State() == TcpClientState::Connected && LastError() == GameConnectionError::NoError;
}

bool GameConnection::Connect(const std::vector<std::string>& addresses, int32_t port) {
    return !isOver_ && LastError() == GameConnectionError::NoError && m_asyncClient->Connect(addresses, port);
}

void GameConnection::Close() {
    m_asyncClient->Close();
    isOver_ = true;
    reader_.Clear();
    m_sendingDataList.clear();
    // Ends the pending work as well; otherwise tests would go on waiting for an answer that can't
    // be read any more.
    waiting_.reset();
}

// Leaves the socket open until Close. IsConnected is false from here on because of the stored
// error, and an earlier error keeps its place in the inbox.
void GameConnection::Fail(const PackageReader::Result& result) {
    isOver_ = true;
    inbox_->Fail(result.error, result.errorText);
}

void GameConnection::Update() {
    m_asyncClient->Update();
    TakeReceivedBytes();  // the last ones may come together with the end of the connection
    if (IsConnected()) HandOverPackage();
    ShowWhetherWaiting();
    CheckConnectingStateChanged();
}

void GameConnection::TakeReceivedBytes() {
    if (!inbox_->hasBytes || isOver_) return;
    std::string bytes;
    {
        const std::lock_guard lock(inbox_->mutex);
        // The swap keeps the lock short: the reader works on the bytes while the socket's thread
        // can already add more.
        bytes.swap(inbox_->bytes);
        inbox_->hasBytes = false;
    }
    const PackageReader::Result result = reader_.Receive(bytes);
    if (result.error != GameConnectionError::NoError) Fail(result);
}

void GameConnection::HandOverPackage() {
    if (m_sendingDataList.empty() || !m_asyncClient->AllowToSend()) return;
    // Send gets a copy, so a package that the client refuses stays in front and is offered again
    // in the next frame, in the same order.
    if (m_asyncClient->Send(m_sendingDataList.front())) m_sendingDataList.pop_front();
}

// While the game waits only for the server, this counts as pending work, for which tests wait
// (engine/system/MainThread.h).
void GameConnection::ShowWhetherWaiting() {
    // A whole message in the reader ends the wait even before it is read, because the next step is
    // then the game's and not the server's.
    const bool isWaiting = awaitedType_ != 0 && IsConnected() && m_sendingDataList.empty() &&
                           m_asyncClient->AllowToSend() && !reader_.HasWholeMessage();
    if (isWaiting != waiting_.has_value()) {
        if (isWaiting) {
            waiting_.emplace();
        } else {
            waiting_.reset();
        }
    }
}

void GameConnection::CheckConnectingStateChanged() {
    if (const GameConnectionError error = LastError();
        error != GameConnectionError::NoError && !m_errorEventTriggered) {
        m_errorEventTriggered = true;
        std::string message;
        {
            const std::lock_guard lock(inbox_->mutex);
            // Copied so that the callback runs without the lock, which would hold up the socket's
            // thread.
            message = inbox_->errorMessage;
        }
        if (OnErrorOccured) OnErrorOccured(error, message);
    }
    const bool isConnected = IsConnected();
    if (isConnected == m_lastConnectedState) return;
    m_lastConnectedState = isConnected;
    if (OnConnectingStateChanged) OnConnectingStateChanged(isConnected);
}

bool GameConnection::SendMsg(const google::protobuf::Message& message) {
    const int32_t type = MsgHelper::GetMsgTypeEnumValue(message);
    if (!IsConnected() || type == 0) return false;
    const size_t tooLarge = CutIntoPackages(
        message, type, [this](std::string package) { m_sendingDataList.push_back(std::move(package)); });
    if (tooLarge > 0) {
        AppLog::AddLog(AppLogType::Error, "Send msg to server but data block is too large, blockSize={0}",
                       tooLarge);
        return false;
    }
    // Each message replaces what was awaited. One without a registered answer sets 0, which ends
    // the wait even if an earlier request is still open.
    awaitedType_ = MsgHelper::GetReplyMsgTypeValue(message);
    return true;
}

MessagePointer GameConnection::QueryReceivedMsg() {
    if (isOver_) return nullptr;
    PackageReader::Result result = reader_.Next();
    // An unknown message is reported at once and leaves the connection usable, so null doesn't
    // prove that nothing more has come. The other errors go through Fail and are reported by the
    // next Update.
    if (result.error == GameConnectionError::UngisteredMsgReceived) {
        if (OnErrorOccured) OnErrorOccured(result.error, result.errorText);
        return nullptr;
    }
    if (result.error != GameConnectionError::NoError) {
        Fail(result);
        return nullptr;
    }
    if (result.message && MsgHelper::GetMsgTypeEnumValue(*result.message) == awaitedType_) awaitedType_ = 0;
    return std::move(result.message);
}

}  // namespace game
