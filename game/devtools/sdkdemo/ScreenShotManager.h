#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "sdk/AndroidBridge.h"

namespace game {

// Calls a listener when the player takes a screenshot. Works only on devices that report screenshots.
class ScreenShotManager : public engine::Component {
public:
    static ScreenShotManager& shareInstance();

    void startListen();  // asks the player for permission first
    void stopListen();
    // The listener gets the picture's path, on the main thread. It replaces the previous listener.
    void setListener(std::function<void(const std::string& path)> callback) const;

    void Awake() override;

private:
    AndroidObject mObject;
    bool mHasListener = false;
};

}  // namespace game
