#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "sdk/VobAppConfig.h"
#include "sdk/VobGameConfig.h"
#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"

namespace game {

class VobUserProfile;

// The core of the maker's SDK: its settings, its start, the remote app configuration, and the way of its
// callbacks to the main thread.
class VobSDK : public engine::Component {
public:
    static constexpr int32_t PURCHASE_QUEST_CODE = 53714;  // request code of the payment's activity

    // The first call makes the instance, and must come on the main thread.
    static VobSDK& shareInstance();

    // May be called from any thread. The actions run in order, one in each frame.
    static void RunInMainThread(std::function<void()> action);

    // --- Start and settings ---
    void initialize(std::function<void()> callback);
    bool loadParamFromConfig();  // false when there is no entry for the game's language
    void ChangeGame(const std::string& gameId);
    const VobGameConfig* gameConfig();
    // The services whose accounts this build offers, perhaps none. The usual ones until loadParamFromConfig
    // or setSupportTypes sets others.
    const std::vector<std::string>& supportTypes();
    void setSupportTypes(std::vector<std::string> types) { mSupportTypes = std::move(types); }

    void loadAppConfig(const std::string& name, VobAppConfigService::Listener callback);
    static const VobAppConfig* appConfig();  // the last one that could be read, or none
    // The server's time when it sent that configuration, in seconds since 1970.
    static std::optional<int64_t> serverTimestamp();

    std::string getGameId() const { return core_.Call<std::string>("getGameId"); }
    void setGameId(const std::string& id) const { core_.Call("setGameId", id); }
    void setSecretKey(const std::string& key) const;
    void setDataCenter(VobSDKConstant::VobIDC center) const;
    void setRegionalCenter(VobSDKConstant::VobIDC center) const;
    void setFamily(VobSDKConstant::VobFamily family) const;
    // All other settings and getters go by their SDK names: Core().Call("setPaymentKey", key).
    const AndroidObject& Core() const { return core_; }
    // `callback` runs for every value that the SDK changes, on a thread of the SDK's.
    void addValueObservor(
        std::function<void(const std::string& name, const std::string& value)> callback) const;

    // --- Character and server, as the SDK asks for them ---
    void setCharID(int64_t id);
    int64_t getCharID() const { return mCharID; }
    void setCharName(const std::string& name);
    void setCharLevel(int64_t level);
    void setServerID(int64_t id);
    void setServerLineID(int64_t id);
    void setCustomInfo(std::map<std::string, std::string> info);

    // --- The device ---
    struct VobDeviceIdInfo : VobObject {
        using VobObject::VobObject;
        std::string uuid() const { return mObject.GetField<std::string>("uuid"); }
        std::string gaid() const { return mObject.GetField<std::string>("gaid"); }
        std::string toGuestDeviceId() const { return mObject.Call<std::string>("toGuestDeviceId"); }
    };
    VobDeviceIdInfo getDeviceRegisterId() const {
        return VobDeviceIdInfo(core_.Call<AndroidObject>("getDeviceRegisterId"));
    }
    VobSDKConstant::GuestBindState GetGuestBindState(VobUserProfile& user) const;

    void Awake() override;
    void Update() override;
    void OnApplicationFocus(bool isFocused) override;

private:
    struct GameDelegate;
    GameDelegate& Delegate();
    void onActivityResult(int32_t requestCode, int32_t resultCode, const VobObject& intent);

    AndroidObject core_;
    int64_t mCharID = 0;
    std::shared_ptr<GameDelegate> mGameDelegate;
    std::optional<VobGameConfig> _gameConfig;
    std::optional<std::vector<std::string>> mSupportTypes;
};

}  // namespace game
