#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"

namespace game {

// Where events of the game are counted. This class does nothing: code that talks to a real SDK derives from
// it, and is set by Provide.
class TrackingSDK {
public:
    virtual ~TrackingSDK() = default;
    // Calls `onComplete` with whether the SDK is ready. An SDK may never call it.
    virtual void Init(std::function<void(bool isReady)> onComplete) { onComplete(true); }
    virtual void SetCustomerUserId(const std::string& /*id*/) {}
    virtual void Send(const std::string& /*event*/,
                      const std::map<std::string, std::string>& /*parameters*/) {}

    // The one that counts installations, and the one for analytics.
    static TrackingSDK& Attribution();
    static TrackingSDK& Analytics();
    static void Provide(std::unique_ptr<TrackingSDK> attribution, std::unique_ptr<TrackingSDK> analytics);
};

// Sends named events of the game to the three tracking SDKs, some of them once a device. Nothing is sent
// before an account is known.
class VobAdvertisementSDK : public engine::Component {
public:
    enum class Channel : int32_t { None = 0, Facebook = 1, Plyx = 2, Tavrin = 4, All = 0xffffff };
    using Pairs = std::vector<std::pair<std::string, std::string>>;  // pairs without a value are left out

    static VobAdvertisementSDK& shareInstance();

    // Calls the listener once, when the SDKs are ready, or when they haven't answered for some seconds.
    void initialized(std::function<void()> listener);
    void setupGameID() const;
    // After each login: the events of the day.
    void OnFetchVobID(const std::string& strVobId);
    void setCharacterID(const std::string& id) { mCharacterID = id; }

    void SendEvent(const std::string& key, const std::string& value, bool onlyFirstTime, Channel channel);
    void SendFacebookEvent(const std::string& key, const Pairs& pairs) const;
    void SendFacebookEventBySum(const std::string& key, const std::string& sumValue,
                                const Pairs& pairs) const;
    void SendPlyxEvent(const std::string& key, const Pairs& pairs) const;
    void SendTavrinEvent(const std::string& key, const Pairs& pairs) const;

private:
    void SendToAll(const std::string& key) const;
    void OnSignUp() const;
    void OnVobLaunch() const;
    void OnDayCheck(int day) const;
    void OnVersionCheck() const;

    std::string mVobID, mCharacterID;
    bool mTavrinInit = false;
    std::function<void()> mInitCallback;
};

}  // namespace game
