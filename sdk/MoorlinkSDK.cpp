/*
 * Drives the Android MoorlinkSDK object, whose handle Awake fetches and the other methods use.
 * CheckState first hands over the player's data, then starts the initialization and last sets the
 * listener for new messages. The answers arrive through proxies whose functions are queued for the
 * main thread, and from there reach the callbacks that the caller passed in.
 */
#include "sdk/MoorlinkSDK.h"

#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobSDK.h"

namespace game {

using engine::Log;

namespace {

engine::Ref<MoorlinkSDK> instance;

constexpr const char* ClassName = "com.vob.android.MoorlinkSDK";

}  // namespace

MoorlinkSDK& MoorlinkSDK::shareInstance() {
    // Made at the first use, and again if the component is gone by then. This also calls
    // VobSDK::shareInstance(), whose object is passed to Make.
    if (!instance)
        instance =
            engine::Object::Make("MoorlinkSDK", &VobSDK::shareInstance().GetObject()).Add<MoorlinkSDK>();
    return *instance;
}

// Until this has run mObject is empty, and a call on it throws.
void MoorlinkSDK::Awake() { mObject = AndroidClass(ClassName).CallStatic<AndroidObject>("getInstance"); }

void MoorlinkSDK::startBrowser() const { mObject.Call("startBrowser", BrumoPlayer::currentActivity()); }

void MoorlinkSDK::checkNewNoticeMessage() const {
    mObject.Call("checkNewNoticeMessage", BrumoPlayer::currentActivity());
}

void MoorlinkSDK::CheckState(const std::string& accountId, const std::string& name, const std::string& sdkId,
                             const std::string& sessionKey, SkinType skin,
                             std::function<void(bool)> onShowEntrance,
                             std::function<void(bool)> onMsgReddot) {
    Log::Info("MoorlinkSDK CheckState");
    const AndroidObject params = AndroidClass("com.vob.android.core.model.MoorlinkSDKParams").New();
    params.Call("setGameAccountId", accountId);
    params.Call("setLandscape", true);
    params.Call("setNickName", name);
    params.Call("setSdkId", sdkId);
    params.Call("setSessionkey", sessionKey);
    // AndroidValue has no place for an enum, so the skin goes over as its number: SKIN_DARK
    // becomes 2. The values in SkinType must therefore stay as they are.
    params.Call("setSkinType", static_cast<int32_t>(skin));
    // Has to come before "initialize", which gets only the activity and the listener and no player
    // data.
    mObject.Call("setSdkParams", params);

    // Android names a nested interface with a "$" after the outer class, which gives
    // "com.vob.android.MoorlinkSDK$MlkSDKInitListener" here.
    const std::string listenerName = std::string(ClassName) + "$MlkSDKInitListener";
    mObject.Call(
        "initialize", BrumoPlayer::currentActivity(),
        std::make_shared<AndroidProxy>(
            listenerName, std::map<std::string, AndroidProxy::Method>{
                              {"onInitComplete", QueuedMethod(Guard([this](const AndroidArgs&) {
                                   // This callback uses the component itself, hence the Guard
                                   // around it. The other two hold only copies of the caller's
                                   // functions and don't touch the component.
                                   checkNewNoticeMessage();
                                   Log::Info("MoorlinkSDK Init Successed");
                               }))},
                              {"onShowEntrance", QueuedMethod([onShowEntrance](const AndroidArgs& args) {
                                   // at(0) throws std::out_of_range if the call brings no
                                   // argument, and a value that isn't a bool counts as false.
                                   const bool isShown = args.at(0).As<bool>();
                                   onShowEntrance(isShown);
                                   Log::Info("MoorlinkSDK Show Entrace={0}", isShown);
                               })}}));
    // The message listener is an interface of its own, so it needs a second proxy next to the one
    // for the initialization.
    mObject.Call("setMlkMsgReddotListener",
                 QueuedListener(std::string(ClassName) + "$MlkMsgReddotListener", "onMsgReddot",
                                [onMsgReddot](const AndroidArgs& args) {
                                    const bool isNew = args.at(0).As<bool>();
                                    Log::Info("MoorlinkSDK Has Red={0}", isNew);
                                    onMsgReddot(isNew);
                                }));
}

}  // namespace game
