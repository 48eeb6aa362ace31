#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "localserver/Sales.h"

namespace game::localserver {

// A fault in an answer, for tests.
struct Fault {
    static Fault Answer(Msg::ResultCode result) { return {.answersWith = result}; }
    static Fault Silence() { return {.isSilent = true}; }
    static Fault Delay(double seconds) { return {.delay = seconds}; }  // in real time
    static Fault Close() { return {.isSilent = true, .closes = true}; }
    // The request is granted, but the connection breaks before its answer.
    static Fault LoseAnswer() { return {.losesAnswer = true}; }
    static Fault Bytes(std::string bytes) { return {.isSilent = true, .bytes = std::move(bytes)}; }

    std::optional<Msg::ResultCode> answersWith = {};
    bool isSilent = false;
    double delay = 0;
    bool closes = false;       // before the request is handled
    bool losesAnswer = false;  // closes the connection after the request was handled
    std::string bytes = {};    // sent in the answer's place
};

// The login server and the game server for one player on one machine, on a thread of their own. Not the
// game's real server: it checks what a player has and can pay, but believes the client how a battle went.
class LocalServer {
public:
    static constexpr int32_t LoginPort = 6400, GamePort = 6401;

    struct Options {
        std::string address = {};             // IP address or name; empty: a free loopback address
        std::filesystem::path folder = {};    // for the accounts; empty: they aren't saved
        std::function<int64_t()> clock = {};  // milliseconds since 1970-01-01 UTC; empty: the system's
        std::filesystem::path tables = {};    // the master data; empty: those beside the program

        // All are called on the server's thread. `isKeyOf` says whether a key belongs to the account; without
        // it every login is accepted.
        std::function<bool(int64_t vobId, const std::string& key)> isKeyOf = {};
        std::function<void(int error)> onDiskError = {};  // this and onDamage: see Accounts::Listener
        std::function<void(const std::filesystem::path& aside)> onDamage = {};
    };
    explicit LocalServer(Options options);
    LocalServer() : LocalServer(Options{}) {}
    ~LocalServer();

    // False when the address was taken, or another server has the folder.
    bool IsRunning() const;
    const std::string& Address() const;  // the IP address

    // Gives a player what he has paid for, once for each order. His client is told, at the latest after the
    // next login. False when it can't be saved, or there is no such product: then nothing has happened.
    bool Sell(int64_t vobId, const StoreOrder& order);

    // --- For tests and developers ---
    // Applies `fault` to the answer of the next request of that type (0: of any). After several calls, each
    // fault is used for one request.
    void InjectFault(int32_t msgType, Fault fault);
    void ClearFaults();
    // Sends a message that nobody asked for. False when the account isn't logged in.
    bool Push(int64_t vobId, const google::protobuf::Message& message);
    void CloseConnections();
    // Lets `change` work on an account's record; the client is told with the next answer.
    void Change(int64_t vobId, const std::function<void(Msg::PlayerData& player)>& change);
    // The types of all requests so far.
    std::vector<int32_t> Requests() const;
    // The last request of a kind, or none: LastRequest<Msg::SetDeckReq>()->deck_list()
    template <class Request>
    std::shared_ptr<const Request> LastRequest() const {
        return std::static_pointer_cast<const Request>(LastRequest(*Request::descriptor()));
    }

private:
    std::shared_ptr<const google::protobuf::Message> LastRequest(
        const google::protobuf::Descriptor& type) const;

    class Core;
    std::unique_ptr<Core> core_;
};

}  // namespace game::localserver
