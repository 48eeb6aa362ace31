/*
 * Turns the JSON text of the SDK's settings into a `VobGameConfig`. Missing fields get defaults,
 * while broken text or a field of the wrong type gives no configuration at all.
 */
#include "sdk/VobGameConfig.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"

namespace game {

std::optional<VobGameConfig> VobGameConfig::Parse(std::string_view text) {
    // With exceptions switched off, broken text gives a discarded value, which isn't an object and
    // so ends at the next test.
    const auto json = nlohmann::json::parse(text, nullptr, false);
    if (!json.is_object()) return {};
    // `value` falls back only for a missing key. For a wrong type it throws, so one bad entry
    // rejects the whole configuration.
    try {
        const auto items = [&](const char* platform) {
            std::vector<GamesItem> list;
            for (const auto& item : json.value(platform, nlohmann::json::array())) {
                // The mask keeps both centers within 0 to 3: 5 becomes 1.
                list.push_back({item.value("Name", ""), item.value("Language", 0), item.value("GameId", ""),
                                item.value("SecreKey", ""),
                                static_cast<VobSDKConstant::VobIDC>(item.value("DataCenter", 0) & 3),
                                static_cast<VobSDKConstant::VobIDC>(item.value("RegionalCenter", 0) & 3),
                                item.value("SupportLoginTypes", std::vector<std::string>())});
            }
            return list;
        };
        VobGameConfig config;
        config.Android = items("Android");
        config.IOS = items("IOS");
        config.DefaultLanguage = json.value("DefaultLanguage", 0);
        // Only the lowest bit counts: 3 becomes 1.
        config.Family = static_cast<VobSDKConstant::VobFamily>(json.value("Family", 0) & 1);
        config.PaymentLegacy = json.value("PaymentLegacy", false);
        config.PaymentKey = json.value("PaymentKey", "");
        config.UseExternalStorage = json.value("UseExternalStorage", false);
        config.ChinaMainland = json.value("ChinaMainland", false);
        config.SwitchHttps = json.value("SwitchHttps", false);
        config.PushMessageCustomHandle = json.value("PushMessageCustomHandle", false);
        config.UMSTransportSecurityEnabled = json.value("UMSTransportSecurityEnabled", false);
        return config;
    } catch (const nlohmann::json::exception& error) {
        engine::Log::Error("VobGameConfig.json: {0}", error.what());
        return {};
    }
}

}  // namespace game
