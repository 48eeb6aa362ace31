/*
 * Passes screenshot listening on to a Java singleton, which Awake fetches and the other methods
 * call through mObject. setListener decides who is told, while startListen switches the reports on
 * once the permission is granted. mHasListener records that this happened, so that stopListen has
 * something to undo.
 */
#include "game/devtools/sdkdemo/ScreenShotManager.h"

#include "engine/objects/Object.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobObject.h"
#include "sdk/VobSDK.h"

namespace game {

// Made on the first call, as a child of the SDK's object, and made again if the reference has
// become empty.
ScreenShotManager& ScreenShotManager::shareInstance() {
    static engine::Ref<ScreenShotManager> _instance;
    if (!_instance)
        _instance = engine::Object::Make("ScreenShotManager", &VobSDK::shareInstance().GetObject())
                        .Add<ScreenShotManager>();
    return *_instance;
}

void ScreenShotManager::Awake() {
    mObject =
        AndroidClass("com.brumo.player.ScreenShotListenManager").CallStatic<AndroidObject>("getInstance");
}

void ScreenShotManager::startListen() {
    BrumoPlayer::requestPermissions(
        {"android.permission.READ_EXTERNAL_STORAGE"},
        Guard([this](int32_t requestCode, const std::vector<std::string>& permissions,
                     const std::vector<int32_t>& results) {
            // After a refusal nothing is started and the flag stays false.
            if (!BrumoPlayer::IsPermissionsGranted(requestCode, permissions, results)) return;
            mObject.Call("startListen");
            mHasListener = true;
        }));
}

void ScreenShotManager::stopListen() {
    // The flag is cleared in the same step as it is read, so a second call does nothing.
    if (std::exchange(mHasListener, false)) mObject.Call("stopListen");
}

void ScreenShotManager::setListener(std::function<void(const std::string& path)> callback) const {
    // Stays empty for an empty callback. Wrapping that one in the lambda would call an empty
    // function at the next screenshot.
    std::function<void(const AndroidArgs&)> onShot;
    if (callback)
        onShot = [callback = std::move(callback)](const AndroidArgs& args) {
            callback(args.at(0).As<std::string>());
        };
    mObject.Call("setListener",
                 QueuedListener("com.brumo.player.ScreenShotListenManager$OnScreenShotListener", "onShot",
                                std::move(onShot)));
}

}  // namespace game
