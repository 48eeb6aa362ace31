/*
 * Does the socket's work on the thread of SocketThread's context, so that the owner's calls return
 * at once. AsyncTcpClient checks each call against the state, posts the work to that context, and
 * a Link carries it out there. The state and isSending are atomics because the owner's side and
 * the handlers both use them. Each pending operation holds a shared pointer to its Link, which can
 * thus outlive the client.
 */
#include "data/protocol/AsyncTcpClient.h"

#include <sys/ioctl.h>

#include <algorithm>
#include <asio.hpp>

#include "data/protocol/SocketThread.h"

namespace game {

void BaseAsyncTcpClient::Connect(const asio::ip::tcp::endpoint& server) {
    socket_.async_connect(server, [self = shared_from_this()](std::error_code error) {
        if (self->isClosed_) return;
        if (error) return self->OnErrorOccured(ToSocketError(error), Operation::Connect);
        self->OnConnected();
        self->Receive();
    });
}

void BaseAsyncTcpClient::Receive() {
    socket_.async_read_some(asio::buffer(received_), [self = shared_from_this()](std::error_code error,
                                                                                 size_t size) {
        if (self->isClosed_) return;
        if (error) {
            return self->OnErrorOccured(
                error == asio::error::eof ? SocketError::Success : ToSocketError(error), Operation::Receive);
        }
        // The view points into received_ and is good only during this call: the next read, started
        // after it, overwrites the same buffer.
        self->OnDataReceived({self->received_.data(), size});
        if (!self->isClosed_) self->Receive();
    });
}

void BaseAsyncTcpClient::Send(std::string buffer) {
    // Asio doesn't copy what it writes, so this buffer must stay untouched until its last byte is
    // out.
    sendingData_ = std::move(buffer);
    sendingOffset_ = 0;
    SendChunk();
}

void BaseAsyncTcpClient::SendChunk() {
    const size_t size = std::min(sendingData_.size() - sendingOffset_, TcpClientDefine::BufferSize);
    socket_.async_write_some(asio::buffer(sendingData_.data() + sendingOffset_, size),
                             [self = shared_from_this()](std::error_code error, size_t sent) {
                                 if (self->isClosed_) return;
                                 if (error)
                                     return self->OnErrorOccured(ToSocketError(error), Operation::Send);
                                 // A write may take less than it was offered. If 4 of 10 bytes
                                 // went out, the offset becomes 4 and the next chunk starts there.
                                 self->sendingOffset_ += sent;
                                 const bool isComplete = self->sendingOffset_ == self->sendingData_.size();
                                 if (!isComplete) self->SendChunk();
                                 self->OnDataSent(sent, isComplete);
                             });
}

std::string BaseAsyncTcpClient::OwnAddress() const {
    std::error_code error;
    const auto endpoint = socket_.local_endpoint(error);
    return error ? "" : endpoint.address().to_string();
}

int BaseAsyncTcpClient::UnconfirmedBytes() {
    int bytes = 0;
    return ioctl(socket_.native_handle(), TIOCOUTQ, &bytes) == 0 ? bytes : 0;
}

void BaseAsyncTcpClient::Shut() {
    // Set before closing, because closing makes the pending operations end with an error, and
    // their handlers look at this flag to stay silent.
    isClosed_ = true;
    std::error_code ignored;
    socket_.shutdown(asio::ip::tcp::socket::shutdown_both, ignored);
    socket_.close(ignored);
}

class AsyncTcpClient::Link final : public BaseAsyncTcpClient {
public:
    // Copies the callbacks and doesn't keep the client. What the owner sets after Connect
    // therefore has no effect on this connection.
    explicit Link(const ITcpClient& client)
        : BaseAsyncTcpClient(asio::ip::tcp::socket(SocketThread::Context())),
          stateChanged_(client.StateChanged),
          dataReceived_(client.DataReceived),
          dataSent_(client.DataSent),
          closing_(client.Closing) {}

    void Change(TcpClientState to, SocketError error = SocketError::Success) {
        // The exchange compares and sets in one step, so a state that is set twice is reported
        // once. The callback runs on the thread that calls Change: the owner's for Connecting and
        // Closing, the socket's for the others.
        if (state.exchange(to) != to && stateChanged_) stateChanged_(to, error);
    }
    void Start(const asio::ip::tcp::endpoint& server) { Connect(server); }
    void Write(std::string buffer) { Send(std::move(buffer)); }
    void End() {
        Shut();
        if (closing_) closing_();
        isSending = false;
        // Last, since Connect accepts a new attempt, with a new Link, as soon as the state is
        // Closed.
        Change(TcpClientState::Closed);
    }

    std::atomic<TcpClientState> state = TcpClientState::Closed;
    std::atomic<bool> isSending = false;

private:
    void OnConnected() override { Change(TcpClientState::Connected); }
    void OnDataReceived(std::string_view bytes) override {
        if (dataReceived_) dataReceived_(bytes);
    }
    void OnDataSent(size_t size, bool isComplete) override {
        if (dataSent_) dataSent_(size);
        // Cleared after the callback, so AllowToSend is still false inside it.
        if (isComplete) isSending = false;
    }
    void OnErrorOccured(SocketError error, Operation operation) override {
        if (operation == Operation::Send) isSending = false;
        // An error that finds the state at Closing is dropped, as End follows and sets Closed.
        if (state != TcpClientState::Closing) Change(TcpClientState::ErrorOccured, error);
    }

    const std::function<void(TcpClientState, SocketError)> stateChanged_;
    const std::function<void(std::string_view)> dataReceived_;
    const std::function<void(size_t)> dataSent_;
    const std::function<void()> closing_;
};

TcpClientState AsyncTcpClient::State() const { return link_ ? link_->state.load() : TcpClientState::Closed; }

bool AsyncTcpClient::AllowToSend() const { return State() == TcpClientState::Connected && !link_->isSending; }

bool AsyncTcpClient::Connect(const std::vector<std::string>& addresses, int32_t port) {
    // After an error the state stays at ErrorOccured, so Close has to run to its end before
    // another Connect is accepted.
    if (addresses.empty() || port < 1 || port > 65535 || State() != TcpClientState::Closed) return false;
    std::error_code invalid;
    // Takes the first address alone, and only in numeric form: a host name is invalid here and
    // gives false.
    const auto address = asio::ip::make_address(addresses.front(), invalid);
    if (invalid) return false;
    link_ = std::make_shared<Link>(*this);
    link_->Change(TcpClientState::Connecting);
    const asio::ip::tcp::endpoint server(address, static_cast<uint16_t>(port));
    asio::post(SocketThread::Context(), [link = link_, server] { link->Start(server); });
    return true;
}

void AsyncTcpClient::Close() {
    const TcpClientState state = State();
    if (state == TcpClientState::Closed || state == TcpClientState::Closing) return;
    link_->Change(TcpClientState::Closing);
    asio::post(SocketThread::Context(), [link = link_] { link->End(); });
}

bool AsyncTcpClient::Send(std::string buffer) {
    if (!AllowToSend() || buffer.empty()) return false;
    // Set here and not on the socket's thread, so a second Send is refused even before the first
    // was picked up.
    link_->isSending = true;
    asio::post(SocketThread::Context(),
               [link = link_, buffer = std::move(buffer)]() mutable { link->Write(std::move(buffer)); });
    return true;
}

}  // namespace game
