#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace game {

namespace localserver {
class LocalServer;
}

// The servers to play on. Where the deployment names none but this machine, they run in the game's own
// process, and keep the accounts among the game's files.
class Servers {
public:
    // An empty `host` stands for the servers that the deployment names. Those in this process read the time
    // from `clock`, in milliseconds since 1970-01-01 UTC; without one, from the system's.
    explicit Servers(const std::string& host, std::function<int64_t()> clock = {});
    ~Servers();

    // Called by the stand-in store after a payment. The store is told when the player has got what he paid
    // for. Does nothing when the servers run elsewhere.
    void Sold(int64_t vobId, int32_t pcId, const std::string& order);

    // False when the servers of this process couldn't start, for example because another program uses their
    // folder. Always true when the servers run elsewhere.
    bool AreRunning() const;

    localserver::LocalServer* Game() const;  // the game server in this process, or none

private:
    struct Own;
    std::unique_ptr<Own> own_;
};

}  // namespace game
