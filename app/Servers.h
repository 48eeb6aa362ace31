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
    // Without a host they are where the deployment says. The servers of this process live by the clock, in
    // milliseconds since 1970-01-01 UTC; without one, by the system's.
    explicit Servers(const std::string& host, std::function<int64_t()> clock = {});
    ~Servers();

    // The stand-in store tells that somebody has paid, and hears it when he has got his goods. Only the
    // servers of this process listen.
    void Sold(int64_t vobId, int32_t pcId, const std::string& order);

    // False when those of this process can't run, such as while another program has their folder.
    bool AreRunning() const;

    localserver::LocalServer* Game() const;  // that of this process, or none

private:
    struct Own;
    std::unique_ptr<Own> own_;
};

}  // namespace game
