#pragma once

#include <cstdint>
#include <string>

namespace game {

// Where the servers are. The start-up fills it in.
class ServerConfig {
public:
    static constexpr int32_t LoginPort = 6400;

    static inline std::string LoginUrl;  // the login server's name or address
};

}  // namespace game
