#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/protocol/MsgHelper.h"
#include "data/protocol/Packages.h"
#include "data/protocol/TcpClient.h"
#include "engine/system/MainThread.h"

namespace game {

// One connection to the login server or the game server. An error ends it for good: the session makes a new
// one for each attempt.
class GameConnection {
public:
    GameConnection();
    ~GameConnection();

    // Called from inside Update.
    std::function<void(bool isConnected)> OnConnectingStateChanged;
    // Once for an error, and for every message that the client doesn't know.
    std::function<void(GameConnectionError error, const std::string& message)> OnErrorOccured;

    TcpClientState State() const { return m_asyncClient->State(); }
    GameConnectionError LastError() const;
    bool IsConnected() const;

    // How it went shows in State.
    bool Connect(const std::vector<std::string>& addresses, int32_t port);
    // Closes it for good. What has come in, but wasn't read yet, is dropped.
    void Close();

    // Once per frame: sends, receives, and reports what changed.
    void Update();
    // True when the message is on its way, not when it has arrived.
    bool SendMsg(const google::protobuf::Message& message);
    // The next whole message, or none. Also gives those that came before the server closed the connection.
    MessagePointer QueryReceivedMsg();

private:
    struct Inbox;

    void TakeReceivedBytes();
    void HandOverPackage();
    void CheckConnectingStateChanged();
    void ShowWhetherWaiting();
    void Fail(const PackageReader::Result& result);

    std::shared_ptr<Inbox> inbox_;  // shared with the socket's thread
    std::unique_ptr<ITcpClient> m_asyncClient;
    bool m_lastConnectedState = false;
    bool m_errorEventTriggered = false;
    bool isOver_ = false;  // nothing that is received counts any more
    std::deque<std::string> m_sendingDataList;
    PackageReader reader_;

    int32_t awaitedType_ = 0;  // the answer to the last request
    std::optional<engine::MainThread::Pending> waiting_;
};

}  // namespace game
