#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Routine.h"
#include "framework/util/DateTime.h"
#include "sdk/VobServerConfig.h"

namespace game {

// The checks that the remote app configuration asks for between the sign-in and the game's own login: a
// maintenance, an update, and a notice to show once the player is in. A block that the configuration lacks is
// switched off.
class VobSDKServerConfig {
public:
    static inline bool ShouldShowNotify = false;
    static inline std::string NotifyContent;

    enum class VersionCheckResult : int32_t { SUCCESSFUL = 0, FORCE_UPDATE = 1, UPDATE = 2 };

    // Calls `onFin` when the login may go on, or `onCancel` when the player can't or won't go on.
    static engine::Routine OnLoadAppConfig(std::function<void()> onFin, std::function<void()> onCancel);

    static VersionCheckResult checkVersion(const VobServerConfig& config);
    static std::vector<int32_t> getVersion(const std::string& version);
    // 1 if `a` is greater, -1 if `b` is, 0 if they are equal. 1.2.0 is greater than 1.2.
    static int32_t isGreaterOrEqual(const std::vector<int32_t>& a, const std::vector<int32_t>& b);

    // The server's time now, on the clock in which the configuration is written: UTC less five hours.
    static DateTime ServerTime();

private:
    static engine::Routine onMaintain(std::function<void(bool goesOn)> onEnd);
    static engine::Routine onGoToStore();
    static engine::Routine OfferUpdate(std::function<void()> onCancel);
};

}  // namespace game
