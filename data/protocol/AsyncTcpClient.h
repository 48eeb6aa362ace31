#pragma once

#include <array>
#include <asio/ip/tcp.hpp>
#include <atomic>
#include <memory>
#include <string>

#include "data/protocol/TcpClient.h"

namespace game {

// A socket that reads all the time and writes whole buffers piece by piece, each step starting the next. It
// lives on the thread of its socket's context: all of it is called there.
class BaseAsyncTcpClient : public std::enable_shared_from_this<BaseAsyncTcpClient> {
public:
    virtual ~BaseAsyncTcpClient() = default;

protected:
    enum class Operation { Connect, Receive, Send };

    explicit BaseAsyncTcpClient(asio::ip::tcp::socket socket) : socket_(std::move(socket)) {}

    void Connect(const asio::ip::tcp::endpoint& server);  // then reads
    void Receive();
    void Send(std::string buffer);   // one at a time
    void Shut();                     // nothing is reported afterwards
    std::string OwnAddress() const;  // by which the other side has reached it
    // Sent bytes that the other side's system hasn't confirmed yet. 0 where the system can't tell.
    int UnconfirmedBytes();

    virtual void OnConnected() = 0;
    virtual void OnDataReceived(std::string_view bytes) = 0;
    // `isComplete` once the whole buffer is written.
    virtual void OnDataSent(size_t size, bool isComplete) = 0;
    // With Success when the other side simply closed.
    virtual void OnErrorOccured(SocketError error, Operation operation) = 0;

private:
    void SendChunk();

    asio::ip::tcp::socket socket_;
    bool isClosed_ = false;
    std::array<char, TcpClientDefine::BufferSize> received_;
    std::string sendingData_;
    size_t sendingOffset_ = 0;
};

// A client that doesn't wait for its owner's frames. The game's own connections use StdTcpClient.
class AsyncTcpClient final : public ITcpClient {
public:
    ~AsyncTcpClient() override { Close(); }

    TcpClientState State() const override;
    bool AllowToSend() const override;
    bool Connect(const std::vector<std::string>& addresses, int32_t port) override;
    void Close() override;
    bool Send(std::string buffer) override;
    void Update() override {}

private:
    class Link;
    std::shared_ptr<Link> link_;
};

}  // namespace game
