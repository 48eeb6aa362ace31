#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// What the game needs of the Facebook SDK: a token for logging in, and its log of app events. Callbacks come
// on the main thread. This class does nothing: code that talks to the real SDK derives from it, and is set by
// Provide.
class FacebookSDK {
public:
    struct LoginResult {
        std::string error, rawResult, accessToken;
        bool isCancelled = false;
    };

    virtual ~FacebookSDK() = default;
    virtual bool IsInitialized() const { return true; }
    virtual void Init(std::function<void()> onInitComplete) { onInitComplete(); }
    virtual void LogOut() {}
    virtual void LogInWithReadPermissions(const std::vector<std::string>& /*permissions*/,
                                          std::function<void(std::optional<LoginResult>)> onResult) {
        onResult({});
    }
    virtual void LogAppEvent(const std::string& /*name*/, std::optional<float> /*valueToSum*/,
                             const std::map<std::string, std::string>& /*parameters*/) {}

    static FacebookSDK& Get();
    static void Provide(std::unique_ptr<FacebookSDK> sdk);
};

}  // namespace game
