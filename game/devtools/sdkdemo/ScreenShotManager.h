#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"
#include "sdk/AndroidBridge.h"

namespace game {

// Hears of the screenshots that the player takes, where the device tells of them.
class ScreenShotManager : public engine::Component {
public:
    static ScreenShotManager& shareInstance();

    void startListen();  // asks the player for permission first
    void stopListen();
    // With the picture's path, on the main thread. The last listener counts.
    void setListener(std::function<void(const std::string& path)> callback) const;

    void Awake() override;

private:
    AndroidObject mObject;
    bool mHasListener = false;
};

}  // namespace game
