#pragma once

#include <functional>
#include <optional>
#include <string>

#include "sdk/VobObject.h"
#include "sdk/VobServerConfig.h"

namespace game {

// An answer of the app-configuration service.
class VobAppConfig : public VobObject {
public:
    using VobObject::VobObject;

    std::string getRawString() const { return isNull() ? "" : mObject.Call<std::string>("getRawString"); }
    int64_t getServerTimestamp() const {
        return isNull() ? 0 : mObject.Call<int64_t>("getServerTimestamp");
    }  // seconds
    std::string getClientIp() const { return isNull() ? "" : mObject.Call<std::string>("getClientIP"); }
    // Parsed at the first call that succeeds; none while the text can't be read.
    const VobServerConfig* getServerConfig() const;

private:
    mutable std::optional<VobServerConfig> mConfig;
};

// Loads one configuration by its name.
class VobAppConfigService : public VobObject {
public:
    using Listener = std::function<void(const VobException& exception, const VobAppConfig& appConfig)>;

    VobAppConfigService() : VobObject(AndroidClass("com.vob.sdk.service.VobAppConfigService").New()) {}
    void load(const std::string& name, Listener callback) const;
};

}  // namespace game
