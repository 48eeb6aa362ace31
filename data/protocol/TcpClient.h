#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

enum class TcpClientState : int32_t {
    Closed = 0,
    Connecting = 1,
    Connected = 2,
    Closing = 3,
    ErrorOccured = 4,
};

// Failures of sockets, by the numbers of Windows Sockets.
enum class SocketError : int32_t {
    Success = 0,
    OperationAborted = 995,
    AccessDenied = 10013,
    AddressNotAvailable = 10049,
    NetworkDown = 10050,
    NetworkUnreachable = 10051,
    ConnectionAborted = 10053,
    ConnectionReset = 10054,
    Shutdown = 10058,
    TimedOut = 10060,
    ConnectionRefused = 10061,
    HostUnreachable = 10065,
};
std::string SocketErrorName(SocketError error);

struct TcpClientDefine {
    static constexpr size_t BufferSize = 4096;
};

// A TCP connection whose calls never block. The four callbacks may come on another thread, even after
// the client is gone: set them before connecting, and let them keep alive what they touch.
class ITcpClient {
public:
    virtual ~ITcpClient() = default;

    virtual TcpClientState State() const = 0;
    virtual bool AllowToSend() const = 0;

    std::function<void(TcpClientState state, SocketError error)> StateChanged;
    std::function<void(std::string_view bytes)> DataReceived;  // valid only during the call
    std::function<void(size_t count)> DataSent;
    std::function<void()> Closing;

    // Tries the addresses of one server in their order. False when it can't even begin.
    virtual bool Connect(const std::vector<std::string>& addresses, int32_t port) = 0;
    virtual void Close() = 0;
    // Takes a whole buffer over. False while the last one is on its way.
    virtual bool Send(std::string buffer) = 0;
    // Once per frame.
    virtual void Update() = 0;
};

// The client of the game's connections. It works once per frame: each Update starts at most one read, and one
// step of writing.
class StdTcpClient final : public ITcpClient {
public:
    StdTcpClient();
    ~StdTcpClient() override;

    TcpClientState State() const override;
    bool AllowToSend() const override;
    bool Connect(const std::vector<std::string>& addresses, int32_t port) override;
    void Close() override;
    bool Send(std::string buffer) override;
    void Update() override;
    // Writes the whole buffer before it returns.
    bool SendDataInForeground(const std::string& buffer);

private:
    struct Link;
    void ChangeState(TcpClientState state, SocketError error = SocketError::Success);
    void Receive();
    void ContinueSending();

    std::shared_ptr<Link> link_;  // one for each connection, so that late completions find the old one
};

}  // namespace game
