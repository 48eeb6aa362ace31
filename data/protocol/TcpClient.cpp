/*
 * Connects, reads and writes without blocking, apart from SendDataInForeground. The main thread
 * calls the client and posts the work to the socket thread, whose completion handlers report back
 * through the atomics and callbacks of a shared Link. Update drives it all: once connected, it
 * starts a read if none is open, counts what the last write has sent, and starts the next one.
 * Handlers check the state first, so whatever completes after Close is dropped.
 */
#include "data/protocol/TcpClient.h"

#include <array>
#include <asio.hpp>
#include <atomic>
#include <future>

#include "data/protocol/SocketThread.h"
#include "engine/system/MainThread.h"

namespace game {
namespace {

constexpr std::pair<SocketError, const char*> Names[] = {
    {SocketError::Success, "Success"},
    {SocketError::OperationAborted, "OperationAborted"},
    {SocketError::AccessDenied, "AccessDenied"},
    {SocketError::AddressNotAvailable, "AddressNotAvailable"},
    {SocketError::NetworkDown, "NetworkDown"},
    {SocketError::NetworkUnreachable, "NetworkUnreachable"},
    {SocketError::ConnectionAborted, "ConnectionAborted"},
    {SocketError::ConnectionReset, "ConnectionReset"},
    {SocketError::Shutdown, "Shutdown"},
    {SocketError::TimedOut, "TimedOut"},
    {SocketError::ConnectionRefused, "ConnectionRefused"},
    {SocketError::HostUnreachable, "HostUnreachable"},
};

}  // namespace

std::string SocketErrorName(SocketError error) {
    for (const auto& [known, name] : Names)
        if (known == error) return name;
    // A number without a name is shown in digits.
    return std::to_string(static_cast<int32_t>(error));
}

SocketError ToSocketError(const std::error_code& error) {
    // Success needs its entry, because Connect translates its result even when there was no error.
    static const std::pair<std::error_code, SocketError> Known[] = {
        {{}, SocketError::Success},
        {asio::error::operation_aborted, SocketError::OperationAborted},
        {asio::error::access_denied, SocketError::AccessDenied},
        {std::make_error_code(std::errc::address_not_available), SocketError::AddressNotAvailable},
        {asio::error::network_down, SocketError::NetworkDown},
        {asio::error::network_unreachable, SocketError::NetworkUnreachable},
        {asio::error::connection_aborted, SocketError::ConnectionAborted},
        {asio::error::shut_down, SocketError::Shutdown},
        {asio::error::timed_out, SocketError::TimedOut},
        {asio::error::connection_refused, SocketError::ConnectionRefused},
        {asio::error::host_unreachable, SocketError::HostUnreachable},
    };
    for (const auto& [code, socketError] : Known)
        if (code == error) return socketError;
    // ConnectionReset therefore has no entry in the table.
    return SocketError::ConnectionReset;  // also when the other side simply closed
}

// What the main thread and the socket thread share of one connection. The socket itself belongs to the
// latter.
struct StdTcpClient::Link : std::enable_shared_from_this<Link> {
    // The callbacks are copied, so that a late completion doesn't touch a client that is gone.
    // Setting them on the client after Connect has no effect on this connection.
    explicit Link(const ITcpClient& client)
        : stateChanged(client.StateChanged), dataReceived(client.DataReceived), dataSent(client.DataSent) {}

    bool Change(TcpClientState from, TcpClientState to, SocketError error) {
        // Only the thread that finds the state still at `from` makes the change and reports it. If
        // Close comes while connecting, the completion finds Closed instead of Connecting and does
        // nothing.
        if (!state.compare_exchange_strong(from, to)) return false;
        if (stateChanged) stateChanged(to, error);
        // Tests that step the frames by hand wait for such a post.
        engine::MainThread::Post([] {});
        return true;
    }
    // Only the first failure is reported; a second one finds ErrorOccured instead of Connected.
    void Fail(SocketError error) { Change(TcpClientState::Connected, TcpClientState::ErrorOccured, error); }

    const std::function<void(TcpClientState, SocketError)> stateChanged;
    const std::function<void(std::string_view)> dataReceived;
    const std::function<void(size_t)> dataSent;

    asio::ip::tcp::socket socket{SocketThread::Context()};
    std::atomic<TcpClientState> state = TcpClientState::Closed;
    std::atomic<bool> isReceving = false;
    std::array<char, TcpClientDefine::BufferSize> recvBuffer;

    // Written by the main thread while no write is outstanding.
    std::string sendingData;
    size_t totalSentSize = 0;
    size_t lastSentSize = 0;  // by the last write, until the main thread has counted it
    // Set by the main thread before a write and cleared by its handler. While it is true, the main
    // thread must leave the text and both sizes alone.
    std::atomic<bool> isSending = false;
};

StdTcpClient::StdTcpClient() = default;
StdTcpClient::~StdTcpClient() { Close(); }

TcpClientState StdTcpClient::State() const { return link_ ? link_->state.load() : TcpClientState::Closed; }

// The text stays until its last byte is counted, so an empty one means that no write is
// outstanding.
bool StdTcpClient::AllowToSend() const {
    return State() == TcpClientState::Connected && link_->sendingData.empty();
}

void StdTcpClient::ChangeState(TcpClientState state, SocketError error) {
    // Needs a link. The exchange keeps the same state from being reported twice.
    if (link_->state.exchange(state) != state && link_->stateChanged) link_->stateChanged(state, error);
}

bool StdTcpClient::Connect(const std::vector<std::string>& addresses, int32_t port) {
    // After a failure the state is ErrorOccured, so Close has to come before another attempt.
    if (addresses.empty() || port < 1 || port > 65535 || State() != TcpClientState::Closed) return false;
    std::vector<asio::ip::tcp::endpoint> endpoints;
    for (const std::string& address : addresses) {
        std::error_code invalid;
        const auto ip = asio::ip::make_address(address, invalid);
        // Unreadable addresses are skipped; the call fails only if none is left.
        if (!invalid) endpoints.emplace_back(ip, static_cast<uint16_t>(port));
    }
    if (endpoints.empty()) return false;

    // A new Link for each connection: handlers of the old one keep theirs alive and can't disturb
    // the new state.
    link_ = std::make_shared<Link>(*this);
    ChangeState(TcpClientState::Connecting);
    const auto pending = std::make_shared<engine::MainThread::Pending>();
    asio::post(SocketThread::Context(), [link = link_, endpoints, pending] {
        asio::async_connect(link->socket, endpoints, [link, pending](std::error_code error, const auto&) {
            link->Change(TcpClientState::Connecting,
                         error ? TcpClientState::ErrorOccured : TcpClientState::Connected,
                         ToSocketError(error));
        });
    });
    return true;
}

void StdTcpClient::Close() {
    const TcpClientState state = State();
    // This also covers a client that never connected, for which ChangeState would have no link.
    if (state == TcpClientState::Closed || state == TcpClientState::Closing) return;
    ChangeState(TcpClientState::Closing);
    // The socket is closed on its own thread, but the state is Closed as soon as this method
    // returns. Reads and writes cut off by it then find a state other than Connected and report no
    // failure.
    asio::post(SocketThread::Context(), [link = link_] {
        std::error_code ignored;
        link->socket.close(ignored);
    });
    ChangeState(TcpClientState::Closed);
}

bool StdTcpClient::Send(std::string buffer) {
    if (!AllowToSend() || buffer.empty()) return false;
    link_->totalSentSize = link_->lastSentSize = 0;
    // Nothing is written yet; the next Update starts it.
    link_->sendingData = std::move(buffer);
    return true;
}

void StdTcpClient::Update() {
    if (State() != TcpClientState::Connected) return;
    Receive();
    ContinueSending();
}

void StdTcpClient::Receive() {
    // Tests and sets the flag in one step, so there is at most one read at a time. After a failure
    // it stays set, and this link doesn't read again.
    if (link_->isReceving.exchange(true)) return;
    asio::post(SocketThread::Context(), [link = link_] {
        link->socket.async_read_some(asio::buffer(link->recvBuffer),
                                     [link](std::error_code error, size_t count) {
                                         if (link->state != TcpClientState::Connected) return;
                                         if (error) return link->Fail(ToSocketError(error));
                                         if (link->dataReceived)
                                             link->dataReceived({link->recvBuffer.data(), count});
                                         // Comes after the callback, because the next read
                                         // overwrites recvBuffer, to which the callback's view
                                         // points.
                                         link->isReceving = false;
                                         engine::MainThread::Post([] {});
                                     });
    });
}

void StdTcpClient::ContinueSending() {
    if (link_->sendingData.empty() || link_->isSending) return;
    // A write may take only a part. If the first takes 6 of 10 bytes, the next Update counts 6 and
    // writes from there; once the other 4 are counted too, the total is 10 and the text is
    // cleared, which lets Send take a new one.
    link_->totalSentSize += std::exchange(link_->lastSentSize, 0);
    if (link_->totalSentSize == link_->sendingData.size()) {
        link_->sendingData.clear();
        return;
    }
    link_->isSending = true;
    const auto pending = std::make_shared<engine::MainThread::Pending>();
    asio::post(SocketThread::Context(), [link = link_, pending] {
        // Points into sendingData without copying it, so the text must not change until the
        // handler has run.
        const auto rest = asio::buffer(link->sendingData) + link->totalSentSize;
        link->socket.async_write_some(rest, [link, pending](std::error_code error, size_t count) {
            if (link->state != TcpClientState::Connected) return;
            if (error) return link->Fail(ToSocketError(error));
            if (link->dataSent) link->dataSent(count);
            link->lastSentSize = count;
            // Cleared after lastSentSize is written: a main thread that reads false here also sees
            // the new size.
            link->isSending = false;
            engine::MainThread::Post([] {});
        });
    });
}

// Waits until the socket thread has written everything, so it must not be called on that thread,
// which would wait for itself. The wait also keeps `buffer` and the client valid for the handler,
// which holds them by reference.
bool StdTcpClient::SendDataInForeground(const std::string& buffer) {
    if (!AllowToSend() || buffer.empty()) return false;
    std::promise<std::error_code> promise;
    auto written = promise.get_future();
    // The handler owns the promise: `written` may be ready while set_value is still returning.
    asio::post(SocketThread::Context(), [&, promise = std::move(promise)]() mutable {
        std::error_code error;
        asio::write(link_->socket, asio::buffer(buffer), error);
        promise.set_value(error);
    });
    if (const std::error_code error = written.get()) {
        link_->Fail(ToSocketError(error));
        return false;
    }
    // Comes on the caller's thread and once for the whole buffer, whereas ContinueSending reports
    // each part on the socket thread.
    if (link_->dataSent) link_->dataSent(buffer.size());
    return true;
}

}  // namespace game
