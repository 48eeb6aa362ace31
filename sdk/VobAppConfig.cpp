/*
 * Asks the Android service for a named configuration and wraps its answer for the listener; the
 * answer's text is parsed only when `getServerConfig` is called.
 */
#include "sdk/VobAppConfig.h"

namespace game {

const VobServerConfig* VobAppConfig::getServerConfig() const {
    if (!mConfig) mConfig = VobServerConfig::Parse(getRawString());
    return mConfig ? &*mConfig : nullptr;
}

void VobAppConfigService::load(const std::string& name, Listener callback) const {
    std::function<void(const AndroidArgs&)> onFinished;
    if (callback) {
        onFinished = [callback = std::move(callback)](const AndroidArgs& args) {
            // Both wrappers are temporaries, so the listener must not keep the pointer that
            // `getServerConfig` returns.
            callback(VobException(args[0].As<AndroidObject>()), VobAppConfig(args[1].As<AndroidObject>()));
        };
    }
    mObject.Call("load", name,
                 EnumToObject("DEFAULT", "com.vob.sdk.VobSDKConstant$VobAppConfigContentFormat"),
                 QueuedListener("com.vob.sdk.service.VobAppConfigService$AppConfigListener",
                                "onAppConfigLoadFinished", std::move(onFinished)));
}

}  // namespace game
