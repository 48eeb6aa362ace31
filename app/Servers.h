#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace game {

// The servers to play on. Where the deployment names none but this machine, they run in the game's own
// process, and keep the accounts among the game's files.
class Servers {
public:
    explicit Servers(const std::string& host);  // empty: where the deployment says
    ~Servers();

    // The store's way to tell that somebody has paid. Only the servers of this process listen.
    void Sold(int64_t vobId, int32_t pcId, const std::string& order);

private:
    struct Own;
    std::unique_ptr<Own> own_;
};

}  // namespace game
