/*
 * Checks the TCP clients and GameConnection against a real listener on the loopback address. Peer
 * plays the server with blocking calls, while the tests poll the client side through Await until a
 * state, an event or some data shows up. The TcpClientTest cases run once per client type and
 * gather callbacks in a locked log; the GameConnectionTest cases turn callbacks into strings, so
 * that order and text are compared together. A connection has to be made in this order: Connect()
 * on the client, Accept() on the peer, then polling until it is connected.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <asio.hpp>
#include <mutex>
#include <thread>

#include "data/protocol/AsyncTcpClient.h"
#include "data/protocol/GameConnection.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "tests/support/Await.h"
#include "tests/support/Driver.h"

using namespace game;
using asio::ip::tcp;

namespace {

// The other end, written and read by hand.
class Peer {
public:
    // Port 0 lets the system pick a free port, which Port() then reports. The constructor already
    // binds and listens, so a client may connect before Accept() is called.
    Peer() : acceptor_(context_, tcp::endpoint(asio::ip::make_address("127.0.0.1"), 0)) {}

    int32_t Port() const { return acceptor_.local_endpoint().port(); }
    // Blocks until a client has connected, so Connect() has to come first. A second call replaces
    // the socket, which closes the earlier connection.
    void Accept() { socket.emplace(acceptor_.accept()); }
    void Write(std::string_view bytes) { asio::write(*socket, asio::buffer(bytes)); }
    // Waits for exactly this many bytes, and throws if the connection ends before they have come.
    std::string Read(size_t size) {
        std::string bytes(size, '\0');
        asio::read(*socket, asio::buffer(bytes));
        return bytes;
    }
    // Lingering for zero seconds makes close() abort the connection with a reset, where a plain
    // close() of the socket ends it in order.
    void Reset() {
        socket->set_option(asio::socket_base::linger(true, 0));
        socket->close();
    }

private:
    // Has to stay above the acceptor and the socket: both are built on it and must be destroyed
    // before it. It is never run, because the blocking calls don't need that.
    asio::io_context context_;
    tcp::acceptor acceptor_;

public:
    // Empty until Accept(). Write(), Read() and Reset() use it without looking, so they may only
    // follow an Accept().
    std::optional<tcp::socket> socket;
};

// Both clients promise the same.
template <class Client>
class TcpClientTest : public ::testing::Test {
protected:
    TcpClientTest() {
        // The callbacks hold their own share of the log instead of the fixture, so a late one
        // still finds it alive. They lock because they may run on another thread than the test.
        client->StateChanged = [log = log](TcpClientState state, SocketError error) {
            const std::lock_guard lock(log->mutex);
            log->states.emplace_back(state, error);
        };
        client->DataReceived = [log = log](std::string_view bytes) {
            const std::lock_guard lock(log->mutex);
            log->received += bytes;
        };
        client->DataSent = [log = log](size_t count) { log->sent += count; };
    }
    // Keeps calling Update() while it waits. AwaitError() only reads the log, so the tests needn't
    // assume that State() and the callback change at the same moment.
    bool AwaitState(TcpClientState state) {
        return Await([&] {
            client->Update();
            return client->State() == state;
        });
    }

    bool AwaitError(SocketError error) {
        return Await([&] {
            const std::lock_guard lock(log->mutex);
            // Looks at the newest entry only: a later change of state with another code would hide
            // the error.
            return !log->states.empty() && log->states.back().second == error;
        });
    }

    struct Log {
        std::mutex mutex;
        std::vector<std::pair<TcpClientState, SocketError>> states;
        std::string received;
        std::atomic<size_t> sent = 0;
    };
    std::shared_ptr<Log> log = std::make_shared<Log>();
    std::unique_ptr<ITcpClient> client = std::make_unique<Client>();
    Peer peer;
};
using Clients = ::testing::Types<StdTcpClient, AsyncTcpClient>;
TYPED_TEST_SUITE(TcpClientTest, Clients);

TYPED_TEST(TcpClientTest, ConnectsWritesReadsAndCloses) {
    ITcpClient& client = *this->client;
    EXPECT_FALSE(client.Connect({}, 80));
    EXPECT_FALSE(client.Connect({"127.0.0.1"}, 0));
    EXPECT_FALSE(client.Connect({"localhost"}, 80)) << "names are looked up before";
    EXPECT_FALSE(client.Send("too early"));
    // True only means that the attempt has begun. The same call right after it is refused, because
    // one is already under way.
    ASSERT_TRUE(client.Connect({"127.0.0.1"}, this->peer.Port()));
    EXPECT_FALSE(client.Connect({"127.0.0.1"}, this->peer.Port()));
    this->peer.Accept();
    ASSERT_TRUE(this->AwaitState(TcpClientState::Connected));

    const std::string large(8'000'000, 'x');  // more than the sockets hold
    EXPECT_FALSE(client.Send(""));
    EXPECT_TRUE(client.Send(large));
    EXPECT_FALSE(client.Send("the next")) << "one at a time";
    // Read() blocks until all 8,000,000 bytes are there, so it needs its own thread while this one
    // polls the client. Without a reader the send couldn't finish.
    std::thread reader([&] { EXPECT_EQ(this->peer.Read(large.size()), large); });
    EXPECT_TRUE(Await([&] {
        client.Update();
        return client.AllowToSend();
    }));
    reader.join();
    // The reported counts are added up, so it doesn't matter in how many pieces the data went out.
    // The refused sends must not count.
    EXPECT_EQ(this->log->sent, large.size());

    const std::string answer(100'000, 'y');
    this->peer.Write(answer);
    EXPECT_TRUE(Await([&] {
        client.Update();
        // Taken after Update(): a callback that ran inside Update() would want the same mutex and
        // block for good.
        const std::lock_guard lock(this->log->mutex);
        return this->log->received == answer;
    }));
    client.Close();
    // The second call must leave no trace: the list below has a single Closing and a single
    // Closed.
    client.Close();
    ASSERT_TRUE(this->AwaitState(TcpClientState::Closed));
    const std::vector<std::pair<TcpClientState, SocketError>> states{
        {TcpClientState::Connecting, SocketError::Success},
        {TcpClientState::Connected, SocketError::Success},
        {TcpClientState::Closing, SocketError::Success},
        {TcpClientState::Closed, SocketError::Success}};
    EXPECT_TRUE(Await([&] {
        const std::lock_guard lock(this->log->mutex);
        return this->log->states == states;
    }));
    EXPECT_TRUE(client.Connect({"127.0.0.1"}, this->peer.Port())) << "once more";
}

TYPED_TEST(TcpClientTest, FailuresHaveTheirNumbers) {
    // Relies on nothing listening on port 1 of this machine.
    ASSERT_TRUE(this->client->Connect({"127.0.0.1"}, 1));
    ASSERT_TRUE(this->AwaitState(TcpClientState::ErrorOccured));
    EXPECT_TRUE(this->AwaitError(SocketError::ConnectionRefused));
    // After an error the client is closed first; the next Connect() starts from Closed.
    this->client->Close();
    ASSERT_TRUE(this->AwaitState(TcpClientState::Closed));

    ASSERT_TRUE(this->client->Connect({"127.0.0.1"}, this->peer.Port()));
    this->peer.Accept();
    ASSERT_TRUE(this->AwaitState(TcpClientState::Connected));
    this->peer.Reset();
    ASSERT_TRUE(this->AwaitState(TcpClientState::ErrorOccured));
    EXPECT_TRUE(this->AwaitError(SocketError::ConnectionReset));
}

TEST(StdTcpClientTest, TriesTheNextAddressAndReportsAClosedConnectionAsReset) {
    Peer peer;
    const auto error = std::make_shared<std::atomic<SocketError>>();
    StdTcpClient client;
    client.StateChanged = [error](TcpClientState, SocketError code) { *error = code; };
    ASSERT_TRUE(client.Connect({"127.0.0.2", "127.0.0.1"}, peer.Port()));
    peer.Accept();
    // There is no Update() in this wait, so the connection has to come about without it.
    ASSERT_TRUE(Await([&] { return client.State() == TcpClientState::Connected; }));
    EXPECT_TRUE(client.SendDataInForeground("whole"));
    EXPECT_EQ(peer.Read(5), "whole");
    // An orderly close, unlike Reset(), yet the client is expected to report the same
    // ConnectionReset.
    peer.socket->close();
    EXPECT_TRUE(Await([&] {
        client.Update();
        return client.State() == TcpClientState::ErrorOccured;
    }));
    EXPECT_TRUE(Await([&] { return *error == SocketError::ConnectionReset; }));
}

class GameConnectionTest : public ::testing::Test {
protected:
    GameConnectionTest() {
        driver.waitsForWorkers = false;
        // An error becomes its number and its text, as in "1 ConnectionReset".
        connection.OnErrorOccured = [this](GameConnectionError error, const std::string& text) {
            events.push_back(std::to_string(static_cast<int>(error)) + " " + text);
        };
        connection.OnConnectingStateChanged = [this](bool connected) {
            events.push_back(connected ? "connected" : "disconnected");
        };
    }
    void Connect() {
        // A failed ASSERT leaves only this function, not the test that called it.
        ASSERT_TRUE(connection.Connect({"127.0.0.1"}, peer.Port()));
        peer.Accept();
        ASSERT_TRUE(Await([&] {
            connection.Update();
            return connection.IsConnected();
        }));
        connection.Update();
    }
    void Write(const google::protobuf::Message& message, int type) {
        // The type is given apart from the message, so a test can send a body under a foreign
        // type.
        CutIntoPackages(message, type, [&](std::string package) { peer.Write(package); });
    }
    bool AwaitEvents(size_t count) {
        return Await([&] {
            connection.Update();
            // Messages taken here are thrown away, so this is no help to a test that wants to read
            // them. The count includes the "connected" from Connect().
            connection.QueryReceivedMsg();
            return events.size() >= count;
        });
    }

    Driver driver;
    Peer peer;
    GameConnection connection;
    std::vector<std::string> events;
};

TEST_F(GameConnectionTest, GivesOneMessageAtATimeAndGoesOnAfterAnUnknownOne) {
    EXPECT_FALSE(connection.SendMsg(Msg::HelloWorldReq())) << "not connected";
    Connect();
    EXPECT_FALSE(connection.SendMsg(Msg::PlayerData())) << "no message by itself";
    Msg::HelloWorldAns first, second;
    first.set_text(std::string(9000, 'a'));
    second.set_text("b");
    Write(first, Msg::HelloWorldAnsType);
    // The same body under a type that isn't registered: it must show up as an event with error 3,
    // not as a message, and the one behind it must still arrive.
    Write(second, Msg::PingAnsType);
    Write(second, Msg::HelloWorldAnsType);
    std::vector<size_t> sizes;
    ASSERT_TRUE(Await([&] {
        connection.Update();
        if (const auto message = connection.QueryReceivedMsg()) sizes.push_back(message->ByteSizeLong());
        return sizes.size() == 2;
    }));
    // The first is over 9000 bytes and the second only a few, so the sizes also prove the order.
    EXPECT_EQ(sizes, (std::vector<size_t>{first.ByteSizeLong(), second.ByteSizeLong()}));
    EXPECT_EQ(events,
              (std::vector<std::string>{"connected", "3 Receive a unregistered msg, msgType=PingAnsType"}));
    EXPECT_EQ(connection.LastError(), GameConnectionError::NoError);
}

TEST_F(GameConnectionTest, ReportsCorruptDataOnceAndCannotBeUsedAgain) {
    Connect();
    // A hundred zero bytes don't pass as a package header. That gives error 2 and then
    // "disconnected", which makes three events with "connected".
    peer.Write(std::string(100, '\0'));
    ASSERT_TRUE(AwaitEvents(3));
    // A sound message after the damage. The 20 rounds below give it at least 20 ms to arrive, and
    // it must neither be delivered nor add an event.
    Write(Msg::HelloWorldAns(), Msg::HelloWorldAnsType);
    for (int i = 0; i < 20; ++i) {
        connection.Update();
        EXPECT_EQ(connection.QueryReceivedMsg(), nullptr);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(events,
              (std::vector<std::string>{
                  "connected", "2 Error occured while HandleReceivingData(), package header may corrupt.",
                  "disconnected"}));
    EXPECT_FALSE(connection.SendMsg(Msg::HelloWorldReq()));
    connection.Close();
    // Even Close() doesn't make the connection usable again after corrupt data.
    EXPECT_FALSE(connection.Connect({"127.0.0.1"}, peer.Port()));
}

TEST_F(GameConnectionTest, DeliversWhatWasSentBeforeThePeerClosed) {
    Connect();
    Write(Msg::ForcePlayerLogoutNotify(), Msg::ForcePlayerLogoutNotifyType);
    peer.socket->close();
    ASSERT_TRUE(Await([&] {
        // The loop doesn't ask for messages, so the logout is still waiting when the state turns
        // to an error, and must survive that.
        connection.Update();
        return connection.State() == TcpClientState::ErrorOccured;
    }));
    connection.Update();
    EXPECT_TRUE(connection.QueryReceivedMsg());
}

// Messages that were received, but not read, mustn't reach the next session: it may be another account's.
TEST_F(GameConnectionTest, ForgetsWhatWasNotTakenBeforeItWasClosed) {
    Connect();
    std::string both;
    for (int i = 0; i < 2; ++i)
        CutIntoPackages(Msg::ForcePlayerLogoutNotify(), Msg::ForcePlayerLogoutNotifyType,
                        [&](const std::string& package) { both += package; });
    // Both go out in one write, so that the second has most likely arrived when the first is
    // taken.
    peer.Write(both);
    ASSERT_TRUE(Await([&] {
        connection.Update();
        return connection.QueryReceivedMsg() != nullptr;
    }));
    connection.Close();
    EXPECT_FALSE(connection.QueryReceivedMsg());
    // One more Update() must not bring up the second message from some earlier stage.
    connection.Update();
    EXPECT_FALSE(connection.QueryReceivedMsg());
}

TEST_F(GameConnectionTest, ReportsAReset) {
    Connect();
    peer.Reset();
    ASSERT_TRUE(AwaitEvents(3));
    // The order of the error and "disconnected" is left open here, unlike in the test with corrupt
    // data.
    EXPECT_THAT(events, ::testing::UnorderedElementsAre("connected", "1 ConnectionReset", "disconnected"));
}

}  // namespace
