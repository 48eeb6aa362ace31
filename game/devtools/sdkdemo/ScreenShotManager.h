#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "sdk/AndroidBridge.h"

namespace game {

// Reports the screenshots that the player takes, on devices that tell of them.
class ScreenShotManager : public engine::Component {
public:
    static ScreenShotManager& shareInstance();

    void startListen();  // asks the player for permission first
    void stopListen();
    // The listener gets the picture's path, on the main thread. It replaces the one that was set before.
    void setListener(std::function<void(const std::string& path)> callback) const;

    void Awake() override;

private:
    AndroidObject mObject;
    bool mHasListener = false;
};

}  // namespace game
