/*
 * Calls the SDK's Java scenes by name to check, log in, create and bind accounts. A scene object
 * is fetched from a hub by a getter whose name comes from the table below, and each step hands the
 * SDK a proxy for a Java listener interface whose name is put together here too. Guest and
 * third-party logins make all their calls on the scene itself. The passport differs: its check
 * yields a context, kept in passport_, and login and createAndLogin are called on that context, so
 * checkCandidate has to be answered first.
 */
#include "sdk/account/LoginScenes.h"

#include "sdk/BrumoPlayer.h"

namespace game {

using VobSDKConstant::VobLoginType;

namespace {

// The names are spelled out because they follow no common pattern: the guest's check listener says
// "Checking" where the others say "Check", and the two bind listeners end in "BindListener" and
// "BindingListener". The listeners for logging in are regular, so Enter derives them.
struct KindNames {
    const char* loginScene;     // a class; the hub's getter is named after it
    const char* checkListener;  // an interface nested in that class
    const char* bindingScene;
    const char* bindListener;
};
const KindNames& NamesOf(VobLoginScene::Kind kind) {
    static constexpr KindNames names[] = {
        {"VobGuestLoginScene", "VobGuestLoginCheckingListener", "", ""},
        {"VobThirdPartyAccountLoginScene", "VobThirdPartyAccountLoginCheckListener",
         "VobThirdPartyAccountBindingScene", "VobThirdPartyAccountBindListener"},
        {"VobPassportLoginScene", "VobPassportLoginCheckListener", "VobPassportBindingScene",
         "VobPassportBindingListener"},
    };
    // The kind is the index, so the rows must stay in the order of VobLoginScene::Kind: Guest is
    // 0, ThirdPartyAccount 1, VobPassport 2. The table is static, which keeps the returned
    // reference valid.
    return names[static_cast<int>(kind)];
}

constexpr const char* LoginPackage = "com.vob.sdk.accountmanagementguideline.loginscene.";
constexpr const char* BindPackage = "com.vob.sdk.accountmanagementguideline.bindscene.";

// "VobGuestLoginScene" gives "getGuestLoginScene", while "VobPassportLoginScene" gives
// "getVobPassportLoginScene".
std::string Getter(const std::string& scene) {
    // The getters of the passport's scenes keep the prefix "Vob" of the class, all others drop it.
    return "get" + (scene.starts_with("VobPassport") ? scene : scene.substr(3));
}

AndroidObject BrowserBehavior() {
    return VobObject::EnumToObject("VobPassportLoginBehaviorBrowser",
                                   "com.vob.sdk.account.vobpassport.bean.VobPassportLoginBehavior");
}

}  // namespace

VobThirdPartyAuthorizationProfile VobThirdPartyAuthorizationProfile::For(VobLoginType type,
                                                                         const std::string& token) {
    using Platform = VobSDKConstant::ThirdAccountPlatformType;
    // Google needs its own Java class, as only that one has a token type. Returning it as the base
    // class loses nothing, because the subclass adds no fields and the Java object behind it stays
    // the same.
    if (type == VobLoginType::GOOGLE_PLAY) {
        const VobGoogleAccountAuthenticationProfile profile;
        profile.setTokenType(VobSDKConstant::VobGoogleAccountTokenType::ID_TOKEN);
        profile.setPlatform(Platform::GOOGLE_PLAY);
        profile.setToken(token);
        return profile;
    }
    // A login type other than the two below leaves the platform unset and passes on just the
    // token.
    const VobThirdPartyAuthorizationProfile profile;
    if (type == VobLoginType::FACEBOOK) profile.setPlatform(Platform::FACEBOOK);
    if (type == VobLoginType::VOB_PASSPORT) profile.setPlatform(Platform::VOBACCOUNT);
    profile.setToken(token);
    return profile;
}

void VobGoogleAccountAuthenticationProfile::setTokenType(
    VobSDKConstant::VobGoogleAccountTokenType type) const {
    const bool isId = type == VobSDKConstant::VobGoogleAccountTokenType::ID_TOKEN;
    mObject.Call(
        "setTokenType",
        EnumToObject(
            isId ? "ID_TOKEN" : "ACCESS_TOKEN",
            "com.vob.sdk.account.bean.VobGoogleAccountAuthenticationProfile$VobGoogleAccountTokenType"));
}

// --- Logging in ------------------------------------------------------------------------------------------

VobLoginScene::VobLoginScene(const AndroidObject& hub, Kind kind, AndroidObject profile)
    : VobObject(hub.Call<AndroidObject>(Getter(NamesOf(kind).loginScene))),
      kind_(kind),
      profile_(std::move(profile)) {}

// Gives the Java name of a nested interface, with "$" between the outer class and the inner one.
// The passport's check listener is nested in VobPassportLoginScene, but its listeners for logging
// in are nested in VobPassportLoginContext, the class of the object that Enter calls for them.
std::string VobLoginScene::Interface(const std::string& listenerName) const {
    const bool isOfContext = kind_ == Kind::VobPassport && listenerName != NamesOf(kind_).checkListener;
    return LoginPackage + std::string(isOfContext ? "VobPassportLoginContext" : NamesOf(kind_).loginScene) +
           "$" + listenerName;
}

void VobLoginScene::checkCandidate(CheckListener listener) {
    const std::string interfaceName = Interface(NamesOf(kind_).checkListener);
    if (kind_ != Kind::VobPassport) {
        const auto proxy = QueuedListener(interfaceName, "onComplete",
                                          [listener = std::move(listener)](const AndroidArgs& args) {
                                              listener(VobException(args[0].As<AndroidObject>()),
                                                       args[1].As<bool>(), args[2].As<std::string>());
                                          });
        // The Java method has one form with a profile and one without, and the number of arguments
        // selects it.
        if (profile_) {
            mObject.Call("checkCandidate", profile_, proxy);
        } else {
            mObject.Call("checkCandidate", proxy);
        }
        // The listener has been moved into the proxy by now, so the passport's path must not run
        // after this one.
        return;
    }
    // An earlier check may have belonged to another account.
    passport_ = {};
    mObject.Call("setBehavior", BrowserBehavior());
    // The answer is written to passport_ through the captured this, so the scene must still exist
    // when the listener is called.
    mObject.Call("checkCandidate", BrumoPlayer::currentActivity(),
                 QueuedListener(interfaceName, "onComplete",
                                [this, listener = std::move(listener)](const AndroidArgs& args) {
                                    const auto result = args[1].As<AndroidObject>();
                                    // Stored before the listener runs, so that the listener can
                                    // call login or createAndLogin straight away. Without a result
                                    // passport_ stays empty, LacksPassport remains true, and the
                                    // listener gets false and an empty id.
                                    if (result) passport_ = result.Call<AndroidObject>("getContext");
                                    listener(VobException(args[0].As<AndroidObject>()),
                                             result && result.Call<bool>("isHasBound"),
                                             result ? result.Call<std::string>("getVobId") : "");
                                }));
}

// Shared by login and createAndLogin, which differ only in the Java method and in the middle part
// of the listener's name.
void VobLoginScene::Enter(const char* method, const char* listenerName, LoginListener listener) const {
    const std::string scene = NamesOf(kind_).loginScene;
    // Cuts "LoginScene" off the class name and adds the step: "VobThirdPartyAccountLoginScene"
    // with "CreateAndLogin" gives "VobThirdPartyAccountCreateAndLoginListener".
    const std::string name =
        scene.substr(0, scene.size() - std::string_view("LoginScene").size()) + listenerName + "Listener";
    const AndroidObject& target = kind_ == Kind::VobPassport ? passport_ : mObject;
    // With no context there is nothing to call, so the listener is answered at once, within this
    // call, with a default exception and a default session. Callers can tell this case apart by
    // asking LacksPassport.
    if (LacksPassport()) return listener(VobException(), VobSession());
    const auto proxy = QueuedListener(
        Interface(name), "onComplete", [listener = std::move(listener)](const AndroidArgs& args) {
            listener(VobException(args[0].As<AndroidObject>()), VobSession(args[1].As<AndroidObject>()));
        });
    if (profile_) {
        target.Call(method, profile_, proxy);
    } else {
        target.Call(method, proxy);
    }
}

// --- Binding ---------------------------------------------------------------------------------------------

VobBindingScene::VobBindingScene(const AndroidObject& hub, VobLoginScene::Kind kind, AndroidObject profile)
    : VobObject(hub.Call<AndroidObject>(
          "get" +
          std::string(NamesOf(kind).bindingScene).substr(kind == VobLoginScene::Kind::VobPassport ? 0 : 3))),
      kind_(kind),
      profile_(std::move(profile)) {}

// The passport's binding opens from the current activity and takes no profile, so a profile given
// to the constructor matters only for the other kind. The behavior has to be set before bind
// starts the process.
void VobBindingScene::bind(Listener listener) const {
    const KindNames& names = NamesOf(kind_);
    const auto proxy =
        QueuedListener(BindPackage + std::string(names.bindingScene) + "$" + names.bindListener, "onComplete",
                       [listener = std::move(listener)](const AndroidArgs& args) {
                           // The second argument is the account's id, or an object that tells nothing.
                           listener(VobException(args[0].As<AndroidObject>()), args[1].As<std::string>());
                       });
    if (kind_ == VobLoginScene::Kind::VobPassport) {
        mObject.Call("setBehavior", BrowserBehavior());
        mObject.Call("bind", BrumoPlayer::currentActivity(), proxy);
    } else {
        mObject.Call("bind", profile_, proxy);
    }
}

}  // namespace game
