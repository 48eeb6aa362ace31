/*
 * Registers the Java classes that the game calls apart from accounts: collections, the activity,
 * device services, small utilities, the SDK's core and the remote configuration. Each helper puts
 * objects or handlers under a class name, and a call of the game ends in being ignored, logged,
 * answered with a fixed value or passed to a listener. The outcomes from the context are read
 * inside the handlers, at the time of the call. Values that one call stores and another needs,
 * such as the activity's listener and the game id, live in shared handles that the handlers copy.
 */
#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "sdk/VobSDKConstant.h"
#include "sdk/standin/StandInContext.h"

namespace game::standin {
namespace {

using engine::Log;

const std::string Package = "com.vob.sdk.";

// Copies a container or array of names into a vector, whatever its own type is.
std::vector<std::string> Names(const auto& names) { return {std::begin(names), std::end(names)}; }

void AddCollections(Classes& classes) {
    classes["java.util.ArrayList"].constructor = [](const AndroidArgs&) { return MakeList(); };
    // Entries put into a map are dropped, so nothing may count on reading them back.
    classes["java.util.HashMap"].constructor = [](const AndroidArgs&) {
        return MakeObject({{"put", Ignores()}});
    };
}

// The game's activity, and what it may do.
void AddActivity(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    // Shared between two classes: the activity's setActivityListener stores it, and
    // ActivityCompat's requestPermissions answers through it. The game therefore has to set its
    // listener before it asks for permissions.
    const SharedValue<Listener> activityListener;
    const AndroidObject activity =
        MakeObject({{"getIntent", Answers(MakeObject({{"putExtra", Ignores()}}))},
                    {"getApplication", Answers(MakeObject({}))},
                    {"startActivityForResult", Ignores()},
                    {"setActivityListener",
                     Does([=](const AndroidArgs& args) { activityListener.Set(ListenerIn(args)); })}});
    // Returns the same activity each time, not a new one.
    classes["com.brumo.player.BrumoPlayer"].fields["currentActivity"] = [=] { return activity; };
    classes["android.support.v4.app.ActivityCompat"].methods["requestPermissions"] =
        Does([=](const AndroidArgs& args) {
            // Grants all permissions.
            const AndroidObject permissions = args.at(1).As<AndroidObject>();
            // Follows Android's callback: the request code, the permissions, and one result for
            // each, where 0 is PERMISSION_GRANTED. Two permissions give the results 0 and 0.
            context->CallListener(
                activityListener.Get(), "onRequestPermissionsResult",
                {args.at(2), permissions,
                 MakeList(std::vector<AndroidValue>(ElementsOf(permissions).size(), AndroidValue(0)))});
        });
}

void AddDevice(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    // If the outcomes name a screenshot, it is reported at once, as if the player had just taken it.
    const AndroidObject screenshots =
        MakeObject({{"startListen", Ignores()},
                    {"stopListen", Ignores()},
                    {"setListener", Does([=](const AndroidArgs& args) {
                         const std::string picture = context->Outcome("screenshot");
                         if (!picture.empty()) context->CallListener(ListenerIn(args), "onShot", {picture});
                     })}});
    classes["com.brumo.player.ScreenShotListenManager"].methods["getInstance"] = Answers(screenshots);
    // Assigning the whole map replaces methods that were registered for this class before, so
    // additions have to come after it.
    classes["com.brumo.notification.LocalNotification"].methods = {
        {"ClearNotification", Ignores()}, {"SendNotification", Does([](const AndroidArgs& args) {
                                               Log::Info("reminder in {0} s: {1}", args.at(3).As<int32_t>(),
                                                         args.at(2).As<std::string>());
                                           })}};
    classes["com.vob.util.DeviceUtil"].methods = {
        {"isNetworkConnected",
         [=](const AndroidArgs&) { return AndroidValue(context->Outcome("network") != "none"); }},
        {"getCountryCode", Answers("US")}};
}

void AddUtilities(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    classes["com.brumo.plugin.VobSDKUtils"].methods = {
        {"ShowMsgBox", Does([=](const AndroidArgs& args) {
             Log::Info("message box: {0}", args.at(0).As<std::string>());
             // No box is shown. The listener is told `true` straight away, so the game goes on as
             // if the player had agreed.
             context->CallListener(ListenerIn(args), "onComplete", {true});
         })},
        {"ShowToast",
         Does([](const AndroidArgs& args) { Log::Info("toast: {0}", args.at(0).As<std::string>()); })},
        {"OpenBrowser",
         Does([](const AndroidArgs& args) { engine::System::OpenBrowser(args.at(0).As<std::string>()); })},
        {"ShareMore", Ignores()},
        {"FetchGoogleToken", Does([=](const AndroidArgs& args) {
             // An empty outcome means that the Google sign-in failed: the listener gets false and
             // an empty token.
             const std::string token = context->Outcome("googleToken");
             context->CallListener(ListenerIn(args), "onComplete", {!token.empty(), token});
         })}};
    classes[Package + "VobURLBundle"] =
        Class::Shared(MakeObject({{"forumURL", Answers("https://forum.example")},
                                  {"livechatURL", Answers("https://help.example/chat")},
                                  {"paymentLivechatURL", Answers("https://help.example/payment")},
                                  {"serviceURL", Answers("https://service.example")}}));
}

// Builds a method table in which each name takes its call and does nothing, for setters whose
// values aren't needed here.
Methods AllIgnored(std::initializer_list<const char*> names) {
    Methods methods;
    for (const char* name : names) methods[name] = Ignores();
    return methods;
}

// The core of the maker's SDK.
void AddCore(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    // Starts with the ignored setters; the methods that answer or store something are added one by
    // one below.
    Methods core =
        AllIgnored({"setApplication", "setSecretKey", "setEnhancedSecretKey", "setPaymentKey",
                    "setDataCenter", "setRegionalCenter", "setFamily", "setPushMessageCustomHandle",
                    "setUMSTransportSecurityEnabled", "setChinaMainland", "setUseExternalStorage",
                    "setSwitchHttps", "setGameDelegate", "addValueObservor"});
    const SharedValue<std::string> gameId;
    core["setGameId"] = Does([=](const AndroidArgs& args) { gameId.Set(args.at(0).As<std::string>()); });
    core["getGameId"] = [=](const AndroidArgs&) { return AndroidValue(gameId.Get()); };
    core["getDataCenter"] = Answers(MakeConstant(0));
    // Reports "finish" without arguments: this initialization has no way to fail.
    core["initialize"] =
        Does([=](const AndroidArgs& args) { context->CallListener(ListenerIn(args), "finish", {}); });
    // The same id is the key of the guest's binding in the account book, so the device id that the
    // game reads here fits its guest account. It can be read once, as the book sets it only while
    // it is constructed.
    const std::string device = context->Accounts().DeviceId();
    core["getDeviceRegisterId"] =
        Answers(MakeObject({{"toGuestDeviceId", Answers(device)}}, {{"uuid", device}, {"gaid", ""}}));
    // `core` is moved from here, so further methods must be added above this line.
    classes[Package + "VobSDK"] = Class::Shared(MakeObject(std::move(core)));

    classes[Package + "VobSDKConstant$VobIDC"] = Class::Enumeration(Names(VobSDKConstant::IDCNames));
    classes[Package + "VobSDKConstant$VobFamily"] = Class::Enumeration(Names(VobSDKConstant::FamilyNames));
    classes[Package + "VobSDKConstant$VobAppConfigContentFormat"] =
        Class::Enumeration({"DEFAULT", "JSON", "XML"});
    classes[Package + "bean.VobCharacter"].constructor = [](const AndroidArgs&) {
        return MakeObject(AllIgnored({"setCharId", "setCharName", "setLevel"}));
    };
    classes[Package + "bean.VobServerInfo"].constructor = [](const AndroidArgs&) {
        return MakeObject(AllIgnored({"setLineId", "setServerId"}));
    };
    classes[Package + "push.VobFCMPushNotification"] = Class::Shared(MakeObject({{"initialize", Ignores()}}));
    classes[Package + "push.VobMessageMarker"].methods["onMessageUpdateState"] = Ignores();
}

// The remote configuration, from the game's resources.
void AddAppConfig(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    const auto load = Does([=](const AndroidArgs& args) {
        // The name that the game passes picks the file: "app" reads "sdk/app.json".
        const auto text = engine::Resources::Read("sdk/" + args.at(0).As<std::string>() + ".json");
        // A missing resource is reported like a missing network: the code "network" and a null
        // configuration.
        const bool isThere = text && context->Outcome("network") != "none";
        AndroidObject config;
        if (isThere) {
            // With `false` as the last argument, malformed text gives a discarded value instead of
            // an exception.
            auto values = nlohmann::json::parse(*text, nullptr, false);
            // Lays the local settings over the file: {"a": 1, "b": 2} with the patch {"a": 3, "b":
            // null} becomes {"a": 3}. The setting has to be an object, since merge_patch puts any
            // other value in place of the whole configuration.
            values.merge_patch(context->Setting("serverConfig"));
            // The timestamp is in whole seconds: 1500 ms become 1. It is taken at each load.
            config = MakeObject({{"getRawString", Answers(values.dump())},
                                 {"getServerTimestamp", Answers(engine::Clock::UtcMilliseconds() / 1000)},
                                 {"getClientIP", Answers("127.0.0.1")}});
        }
        context->CallListener(ListenerIn(args), "onAppConfigLoadFinished",
                              {MakeException(isThere ? "" : "network"), config});
    });
    // Each service object is new, but all of them share the one `load` handler, which keeps no
    // state between calls.
    classes[Package + "service.VobAppConfigService"].constructor = [=](const AndroidArgs&) {
        return MakeObject({{"load", load}});
    };
}

}  // namespace

// The helpers fill classes with different names, so their order doesn't matter.
void AddDeviceClasses(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    AddCollections(classes);
    AddActivity(classes, context);
    AddDevice(classes, context);
    AddUtilities(classes, context);
    AddCore(classes, context);
    AddAppConfig(classes, context);
}

}  // namespace game::standin
