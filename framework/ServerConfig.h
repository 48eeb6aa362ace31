#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Routine.h"

namespace game {

// The addresses of the game's servers. The boot fills them in, and may then point them to the review servers.
// Maintenance and updates are announced in another way: see sdk/account/VobSDKServerConfig.h.
class ServerConfig {
public:
    enum class ServerState : int32_t {
        None = 0,
        Working = 1,
        Premaintain = 2,
        Maintain = 3,
        NotAvailable = 4
    };

    // These settings as a server would send them. The game has them built in, and asks no server.
    struct ConfigJson {
        std::string working_state, next_maintaince_time, required_ver, news_url, res_url, login_url, error;
    };

    static constexpr int32_t LoginPort = 6400;
    static inline bool IsLoad = false;
    static inline ServerState State = ServerState::None;
    static inline std::string LoginUrl;      // host of the login server
    static inline std::string ResourcesUrl;  // base address of the content server
    static inline std::string NewsUrl;
    static inline std::string RequiredVersion;  // the oldest version of the game that is still allowed
    static inline int64_t MaintainTime = 0;     // when a maintenance begins, in milliseconds since 1970

    // Sets the three addresses from deployment.json, and IsLoad. The call does all of it at once.
    static engine::Routine DownloadConfig();

    // Whether the running version, or any, is as new as the required one. "1.2" reads as 1.2.2.
    static bool IsVersionOk();
    static bool IsVersionOk(std::string running, std::string required);
    // Takes the number in front of the first point off the text. Without a point the text stays.
    static int32_t StripVersion(std::string& version);

    // Each shows one panel, waits for the answer, and begins anew at the boot.
    static engine::Routine RetryError(std::string error);
    static engine::Routine MaintainDialog(std::string message);
    static engine::Routine GotoStore();
};

}  // namespace game
