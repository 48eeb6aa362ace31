/*
 * Offers static access to the current activity, and a component that looks after the device's
 * reminders. A permission request takes three steps: setActivityListener registers with the
 * activity, requestPermissions keeps the callback and asks, and the callback can hand its
 * arguments to IsPermissionsGranted. The reminder functions are static too, so sending or clearing
 * needs no component; the component adds the clearing at start and on return to the game.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "sdk/VobObject.h"

namespace game {

// The application's own Android side: its activity and what comes back to it.
class BrumoPlayer {
public:
    // Goes out with each request made by requestPermissions and is compared in
    // IsPermissionsGranted, which tells these answers from those to other requests.
    static constexpr int32_t REQUEST_PERMISSION_CODE = 100001;

    using PermissionListener = std::function<void(int32_t requestCode, std::vector<std::string> permissions,
                                                  std::vector<int32_t> grantResults)>;
    using ResultListener =
        std::function<void(int32_t requestCode, int32_t resultCode, const VobObject& intent)>;
    using IntentListener = std::function<void(const VobObject& intent)>;

    static AndroidObject currentActivity();
    // Throws when there is no current activity, since a call on an empty handle does. The same
    // holds for getApplication and startActivityForResult.
    static AndroidObject getIntent() { return currentActivity().Call<AndroidObject>("getIntent"); }
    static AndroidObject getApplication() { return currentActivity().Call<AndroidObject>("getApplication"); }
    static void startActivityForResult(const AndroidObject& intent, int32_t requestCode);

    // Also forgets a permission request that is still open.
    static void setActivityListener(ResultListener onResult, IntentListener onNewIntent);
    // Needs a listener set by setActivityListener beforehand; calling that afterwards drops the
    // request's callback.
    static void requestPermissions(const std::vector<std::string>& permissions, PermissionListener listener);
    // Takes the same three arguments as a PermissionListener, so a listener can pass on what it
    // got.
    static bool IsPermissionsGranted(int32_t requestCode, const std::vector<std::string>& permissions,
                                     const std::vector<int32_t>& grantResults);
};

// The reminders of the device. Only Android has them.
class LocalNotification : public engine::Component {
public:
    static constexpr int32_t HeartFullId = 123;  // of every reminder

    static void initialize() { ClearNotification(); }
    static void ClearNotification();
    static void NotificationMessageFromNow(int32_t second, const std::string& message,
                                           const std::string& title);

    void Awake() override;
    // Called with false when the game comes back, which is the case that clears the reminders.
    void OnApplicationPause(bool isPause) override;
    void OnApplicationFocus(bool isFocused) override;
};

}  // namespace game
