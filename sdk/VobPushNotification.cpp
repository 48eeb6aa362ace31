#include "sdk/VobPushNotification.h"

#include "sdk/account/VobSession.h"

namespace game {

VobPushNotification VobPushNotification::shareInstance() {
    return VobPushNotification(
        AndroidClass("com.vob.sdk.push.VobFCMPushNotification").CallStatic<AndroidObject>("sharedInstance"));
}

void VobPushNotification::initialize() const {
    mObject.Call("initialize", VobSession::currentSession().getVobId());
}

void VobPushNotification::onMessageUpdateState(const VobObject& intent) const {
    AndroidClass("com.vob.sdk.push.VobMessageMarker").CallStatic("onMessageUpdateState", intent.GetObject());
}

}  // namespace game
