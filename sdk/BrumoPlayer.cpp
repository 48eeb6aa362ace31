/*
 * Reaches the game's activity and its notification class by name through the Android bridge. The
 * answer to a permission request comes back through the listener that setActivityListener
 * registers, so that call has to come before requestPermissions. Both share pendingPermission,
 * which the queued answer reads on the main thread. LocalNotification sends and clears reminders
 * and, when the game gets the focus, passes the activity's intent on to the push service.
 */
#include "sdk/BrumoPlayer.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "engine/system/System.h"
#include "sdk/VobPushNotification.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {
namespace {

constexpr const char* PlayerActivity = "com.brumo.player.BrumoPlayer";
constexpr const char* ActivityCompat = "android.support.v4.app.ActivityCompat";
constexpr const char* Notifications = "com.brumo.notification.LocalNotification";

// Holds one listener at a time: a new request replaces it, and it stays set after an answer until
// the next request or setActivityListener.
BrumoPlayer::PermissionListener pendingPermission;  // touched on the main thread only

// Copies an Android list by its "size" and "get" methods, with one call over the bridge for each
// element. An empty handle gives an empty vector, and an element that isn't a T becomes T().
template <class T>
std::vector<T> Elements(const AndroidObject& list) {
    std::vector<T> elements;
    const int32_t size = list ? list.Call<int32_t>("size") : 0;
    for (int32_t i = 0; i < size; ++i) elements.push_back(list.Call<T>("get", i));
    return elements;
}

bool HasNotifications() { return engine::System::CurrentPlatform() == engine::Platform::Android; }

}  // namespace

// Looked up anew at each call instead of being kept, so a replaced activity is noticed.
AndroidObject BrumoPlayer::currentActivity() {
    return AndroidClass(PlayerActivity).GetStatic<AndroidObject>("currentActivity");
}

void BrumoPlayer::startActivityForResult(const AndroidObject& intent, int32_t requestCode) {
    currentActivity().Call("startActivityForResult", intent, requestCode);
}

void BrumoPlayer::setActivityListener(ResultListener onResult, IntentListener onNewIntent) {
    pendingPermission = nullptr;
    std::map<std::string, AndroidProxy::Method> methods;
    // Proxies are called on threads of the Android side. Queuing moves the work to the main
    // thread, the only one that may touch pendingPermission.
    methods["onRequestPermissionsResult"] = QueuedMethod([](const AndroidArgs& args) {
        // Reads the listener only now, on the main thread: another request may have replaced it.
        if (const PermissionListener listener = pendingPermission) {
            // Calls the local copy, so the listener may itself request permissions: that
            // overwrites pendingPermission, but not the function that is still running.
            listener(args[0].As<int32_t>(), Elements<std::string>(args[1].As<AndroidObject>()),
                     Elements<int32_t>(args[2].As<AndroidObject>()));
        }
    });
    // A missing listener leaves its method out of the map, and the proxy then answers such a call
    // with an empty value. Otherwise an empty std::function would be called, which throws.
    if (onResult) {
        methods["onActivityResult"] = QueuedMethod([onResult](const AndroidArgs& args) {
            onResult(args[0].As<int32_t>(), args[1].As<int32_t>(), VobObject(args[2].As<AndroidObject>()));
        });
    }
    if (onNewIntent) {
        methods["onNewIntent"] = QueuedMethod(
            [onNewIntent](const AndroidArgs& args) { onNewIntent(VobObject(args[0].As<AndroidObject>())); });
    }
    currentActivity().Call("setActivityListener",
                           std::make_shared<AndroidProxy>("BrumoPlayerActivityListener", std::move(methods)));
}

void BrumoPlayer::requestPermissions(const std::vector<std::string>& permissions,
                                     PermissionListener listener) {
    // Stored before the request goes out, so that the answer finds its listener.
    pendingPermission = std::move(listener);
    AndroidClass(ActivityCompat)
        .CallStatic("requestPermissions", currentActivity(), VobObject::ListToList(&permissions),
                    REQUEST_PERMISSION_CODE);
}

bool BrumoPlayer::IsPermissionsGranted(int32_t requestCode, const std::vector<std::string>&,
                                       const std::vector<int32_t>& grantResults) {
    // Android reports a granted permission as 0 and a denied one as -1, and one denial is enough
    // to fail: {0, 0} gives true, {0, -1} gives false. An answer with another request code gives
    // false whatever its results.
    return requestCode == REQUEST_PERMISSION_CODE &&
           std::all_of(grantResults.begin(), grantResults.end(), [](int32_t result) { return result == 0; });
}

// --- LocalNotification -----------------------------------------------------------------------------------

void LocalNotification::Awake() {
    // The object has to outlive scene changes to go on getting the pause and focus calls below.
    GetObject().SurviveScenes();
    ClearNotification();
}

void LocalNotification::ClearNotification() {
    // On other platforms nothing is called, as AndroidRuntime::Get() throws where no runtime was
    // set.
    if (HasNotifications()) AndroidClass(Notifications).CallStatic("ClearNotification");
}

void LocalNotification::NotificationMessageFromNow(int32_t second, const std::string& message,
                                                   const std::string& title) {
    // The Android method takes the title before the message, the other way round than this
    // function. Both are strings, so the compiler wouldn't notice a swap.
    if (HasNotifications())
        AndroidClass(Notifications).CallStatic("SendNotification", HeartFullId, title, message, second);
}

void LocalNotification::OnApplicationPause(bool isPause) {
    // Reminders are cleared on coming back to the game; on going into the pause they have to stay,
    // since that is when they are of use.
    if (!isPause) ClearNotification();
}

void LocalNotification::OnApplicationFocus(bool isFocused) {
    // The SDK must be initialized before the push service gets the intent. A focus gained earlier
    // passes nothing on.
    if (isFocused && VobSDKLogin::Instance()->IsInit())
        VobPushNotification::shareInstance().onMessageUpdateState(VobObject(BrumoPlayer::getIntent()));
}

}  // namespace game
