#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sdk/VobSDKConstant.h"

namespace game {

// The settings of the SDK that come with the application: one entry for each language build.
struct VobGameConfig {
    struct GamesItem {
        std::string Name;
        int32_t Language = 0;  // as the system numbers its languages
        std::string GameId, SecreKey;
        VobSDKConstant::VobIDC DataCenter{}, RegionalCenter{};
        std::vector<std::string> SupportLoginTypes;
    };
    std::vector<GamesItem> Android, IOS;
    int32_t DefaultLanguage = 0;
    VobSDKConstant::VobFamily Family{};
    bool PaymentLegacy = false, UseExternalStorage = false, ChinaMainland = false, SwitchHttps = false,
         PushMessageCustomHandle = false, UMSTransportSecurityEnabled = false;
    std::string PaymentKey;

    static std::optional<VobGameConfig> Parse(std::string_view text);
};

}  // namespace game
