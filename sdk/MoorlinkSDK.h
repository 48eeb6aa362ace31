#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "sdk/VobObject.h"

namespace game {

// The maker's social app: whether the game shows an entrance to it, and whether there is something new there.
class MoorlinkSDK : public engine::Component {
public:
    enum class SkinType : int32_t {
        SKIN_MOORLINK = 0,
        SKIN_VIOLET = 1,
        SKIN_DARK = 2,
        SKIN_ZR = 3,
        SKIN_PW_COL2 = 4
    };

    static MoorlinkSDK& shareInstance();

    // Starts the app's SDK for a player. Both listeners run on the main thread.
    void CheckState(const std::string& accountId, const std::string& name, const std::string& sdkId,
                    const std::string& sessionKey, SkinType skin, std::function<void(bool)> onShowEntrance,
                    std::function<void(bool)> onMsgReddot);
    void startBrowser() const;
    void checkNewNoticeMessage() const;
    void setInComBat(bool isInCombat) const { mObject.Call("setInComBat", isInCombat); }
    void onResume() const { mObject.Call("onResume"); }
    void onPause() const { mObject.Call("onPause"); }

    void Awake() override;
    void OnApplicationQuit() override { mObject.Call("onDestroy"); }

private:
    AndroidObject mObject;
};

}  // namespace game
