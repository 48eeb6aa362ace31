/*
 * Plays the SDK's sign-in, binding and profile objects against the local AccountBook. One Service
 * is made for all of them, and the handlers hold it by shared pointer. A scene turns a call's
 * arguments into a Binding, passes it to the book and answers through the listener, which is the
 * last argument. Outcomes read from the context choose between success, an error code and an
 * answer without a session. Service's mutex isn't recursive, so IsExpired, and with it Session and
 * TellExpiry, must be called without holding it.
 */
#include <algorithm>

#include "sdk/VobSDKConstant.h"
#include "sdk/standin/StandInContext.h"

namespace game::standin {
namespace {

using Account = AccountBook::Account;
using Binding = AccountBook::Binding;
using Platform = VobSDKConstant::ThirdAccountPlatformType;

const std::string GuidelinePackage = "com.vob.sdk.accountmanagementguideline.";
const std::string AccountPackage = "com.vob.sdk.account.";

// The state that all of the SDK's account objects share.
struct Service {
    // Must stay declared before `book`: members are initialized in this order, and the reference
    // is taken from the context. Holding the context also keeps that reference valid.
    std::shared_ptr<StandInContext> context;
    AccountBook& book;
    std::mutex mutex;
    std::vector<Listener> expiryListeners;
    bool isRenewed = false;  // the player has logged in since the session expired
    bool isExpiryTold = false;
    // Null until loadUser has succeeded, and null again after a load that fails. Guarded by the
    // mutex, like the flags and the listeners.
    AndroidObject profile;  // as it was loaded last

    explicit Service(std::shared_ptr<StandInContext> standIn)
        : context(std::move(standIn)), book(context->Accounts()) {}

    // A session stays expired until the player has logged in again.
    bool IsExpired() {
        const bool isExpired = context->Outcome("session") == "expired";
        const std::lock_guard lock(mutex);
        // While the outcome is "expired", this returns true until Enter sets isRenewed. Once a
        // call sees another outcome, both flags are reset, so a later "expired" counts as a new
        // expiry and is told again.
        if (!isExpired) isRenewed = isExpiryTold = false;
        return isExpired && !isRenewed;
    }
    // Calls the listeners once after the session has expired, as soon as the game asks about the account.
    void TellExpiry() {
        if (!IsExpired() || !book.Current()) return;
        // The listeners are copied under the lock and called after it, since Session asks
        // IsExpired, which locks the same mutex.
        std::vector<Listener> told;
        {
            const std::lock_guard lock(mutex);
            // The exchange lets one caller through: the first finds false and takes the list, and
            // later ones find true and are left with an empty list.
            if (!std::exchange(isExpiryTold, true)) told = expiryListeners;
        }
        for (const Listener& listener : told)
            context->CallListener(listener, "onSessionExpired", {Session(book.Current())});
    }
    // "ok", "none" (no session), or an error's code.
    std::string OutcomeOf(const char* step) const {
        // Without a network each step fails with the code "network", whatever outcome is set for
        // the step itself.
        return context->Outcome("network") == "none" ? "network" : context->Outcome(step);
    }
    Binding Guest() const { return {Platform::GUEST, book.DeviceId()}; }

    // A snapshot: the answers, expiry included, are worked out here, and the object doesn't follow
    // later changes of the book. No account gives a null object. For isHasBind, a guest with only
    // the device's binding answers false, and one with a second binding answers true.
    AndroidObject Session(const std::optional<Account>& account) {
        if (!account) return {};
        const bool isGuest = account->loginType == Platform::GUEST;
        return MakeObject({
            {"getAccesskey", Answers(account->accessKey)},
            {"getVobId", Answers(account->vobId)},
            {"getThirdPlatformId", Answers(isGuest ? "" : account->bindings.front().key)},
            {"getThirdPlatformAccessKey", Answers("")},
            {"isHasBind", Answers(account->bindings.size() > 1 || !isGuest)},
            {"isSessionExpired", Answers(IsExpired())},
            {"getLoginType",
             Answers(MakeConstant(static_cast<int32_t>(VobSDKConstant::LoginTypeOf(account->loginType))))},
        });
    }

    // All services that the game offers, with or without an account.
    AndroidObject Profile() const {
        const auto account = book.Current();
        if (!account) return {};
        std::vector<AndroidValue> bindings;
        for (const char* type :
             {Platform::GUEST, Platform::VOBACCOUNT, Platform::FACEBOOK, Platform::GOOGLE_PLAY}) {
            // Stays empty when the account lacks this service, and isHasBound is derived from
            // that. If the account has two bindings of one type, the later one is shown.
            std::string key;
            for (const Binding& binding : account->bindings)
                if (binding.type == type) key = binding.key;
            bindings.emplace_back(
                MakeObject({{"getType", Answers(type)},
                            {"isHasBound", Answers(!key.empty())},
                            {"getDisplayName", Answers(type == std::string(Platform::GUEST) ? "" : key)},
                            {"getKey", Answers(key)}}));
        }
        return MakeObject({{"getVobID", Answers(account->vobId)},
                           {"getLoginType", Answers(account->loginType)},
                           {"getBindingProfiles", Answers(MakeList(std::move(bindings)))}});
    }

    // Signs in only when the outcome is "ok"; otherwise the book stays untouched and the listener
    // gets a null session. "none" is passed on as an empty code, so it tells of no error although
    // there is no session.
    void Enter(const Binding& binding, const Listener& listener) {
        const std::string outcome = OutcomeOf("login");
        const bool isIn = outcome == "ok";
        if (isIn) {
            const std::lock_guard lock(mutex);
            // Must come before Session is built below, or the new session would report itself as
            // expired. The lock is released first, because Session locks the mutex again through
            // IsExpired.
            isRenewed = context->Outcome("session") == "expired";
        }
        context->CallListener(listener, "onComplete",
                              {MakeException(outcome == "none" ? "" : outcome),
                               isIn ? Session(book.Enter(binding)) : AndroidObject()});
    }
    void ListenForExpiry(const Listener& listener) {
        {
            const std::lock_guard lock(mutex);
            expiryListeners.push_back(listener);
        }
        // A listener that registers when the session has expired already hears of it now, unless
        // the expiry has been told before.
        TellExpiry();
    }
};
using ServicePtr = std::shared_ptr<Service>;

// The binding of another service's account, whose profile is the first argument.
Binding BindingOfProfile(const AndroidArgs& args) {
    // The token serves as the key: a profile with the platform FACEBOOK and the token "abc" gives
    // the binding {FACEBOOK, "abc"}, and the same pair later leads to the same account.
    const auto profile = args.front().As<AndroidObject>();
    return {profile.Call<std::string>("getPlatform"), profile.Call<std::string>("getToken")};
}

// The ways in: as this device's guest, and with another service's account.
AndroidObject LoginScene(const ServicePtr& service, std::function<Binding(const AndroidArgs&)> bindingOf) {
    // One handler serves both "login" and "createAndLogin", since the book makes an account
    // whenever the binding has no owner.
    const auto enter =
        Does([=](const AndroidArgs& args) { service->Enter(bindingOf(args), ListenerIn(args)); });
    return MakeObject({{"checkCandidate", Does([=](const AndroidArgs& args) {
                            const auto account = service->book.Find(bindingOf(args));
                            // Passes the error, whether an account exists, and its id or an empty
                            // string. Find only looks, so asking neither signs in nor creates
                            // anything.
                            service->context->CallListener(
                                ListenerIn(args), "onComplete",
                                {MakeException(service->OutcomeOf("login")), account.has_value(),
                                 account ? account->vobId : std::string()});
                        })},
                       {"login", enter},
                       {"createAndLogin", enter}});
}

// Always the same player: the stand-in has no page that would ask who he is.
const Binding PassportHolder{Platform::VOBACCOUNT, "player@passport.example"};

AndroidObject PassportLoginScene(const ServicePtr& service) {
    const auto enter =
        Does([=](const AndroidArgs& args) { service->Enter(PassportHolder, ListenerIn(args)); });
    return MakeObject(
        {{"setBehavior", Ignores()},
         {"checkCandidate", Does([=](const AndroidArgs& args) {
              const auto account = service->book.Find(PassportHolder);
              const std::string outcome = service->OutcomeOf("login");
              // Unlike the other scenes, the check hands over one object, and signing in goes
              // through its getContext. Without an "ok" the result is null, so there is no context
              // to sign in with.
              const AndroidObject result =
                  outcome != "ok"
                      ? AndroidObject()
                      : MakeObject({{"getContext",
                                     Answers(MakeObject({{"login", enter}, {"createAndLogin", enter}}))},
                                    {"isHasBound", Answers(account.has_value())},
                                    {"getVobId", Answers(account ? account->vobId : "")}});
              service->context->CallListener(ListenerIn(args), "onComplete",
                                             {MakeException(outcome == "none" ? "" : outcome), result});
          })}});
}

// Adds a login to the account that is signed in. The listener gets the outcome and an id: on
// success that of the current account, on "bound" that of the other account that has the binding,
// and an empty one after other errors.
AndroidObject BindingScene(const ServicePtr& service, std::function<Binding(const AndroidArgs&)> bindingOf) {
    return MakeObject(
        {{"setBehavior", Ignores()},
         {"bind", Does([=](const AndroidArgs& args) {
              const Binding binding = bindingOf(args);
              std::string outcome = service->OutcomeOf("bind"), vobId;
              if (outcome == "ok" && !service->book.Bind(binding)) {
                  outcome = "bound";
                  // Bind refuses only a binding that has an owner, and the book doesn't remove
                  // bindings, so Find has a value here.
                  vobId = service->book.Find(binding)->vobId;  // the account that it belongs to
              } else if (outcome == "ok") {
                  vobId = service->book.Current()->vobId;
              }
              service->context->CallListener(ListenerIn(args), "onComplete", {MakeException(outcome), vobId});
          })}});
}

AndroidObject LoginScenes(const ServicePtr& service) {
    return MakeObject({
        {"getGuestLoginScene",
         [=](const AndroidArgs&) {
             return LoginScene(service, [=](const AndroidArgs&) { return service->Guest(); });
         }},
        {"getThirdPartyAccountLoginScene",
         [=](const AndroidArgs&) { return LoginScene(service, BindingOfProfile); }},
        {"getVobPassportLoginScene", [=](const AndroidArgs&) { return PassportLoginScene(service); }},
    });
}

AndroidObject BindingScenes(const ServicePtr& service) {
    const auto passport = [](const AndroidArgs&) { return PassportHolder; };
    return MakeObject({
        {"getThirdPartyAccountBindingScene",
         [=](const AndroidArgs&) { return BindingScene(service, BindingOfProfile); }},
        {"getVobPassportBindingScene", [=](const AndroidArgs&) { return BindingScene(service, passport); }},
    });
}

// The two scene objects are built once, here, and handed out at each request. The profile, in
// contrast, is looked up at each call, because loadUser replaces it.
AndroidObject Guideline(const ServicePtr& service) {
    return MakeObject({
        {"setAccountManagementGuidelineDelegate",
         Does([=](const AndroidArgs& args) { service->ListenForExpiry(ListenerIn(args)); })},
        {"setCompatProxy", Ignores()},
        {"loadUser", Does([=](const AndroidArgs& args) {
             const std::string outcome = service->OutcomeOf("profile");
             // Holding the lock while Profile runs works because Profile locks only the book's
             // mutex. It must not come to call IsExpired or Session.
             const std::lock_guard lock(service->mutex);
             service->profile = outcome == "ok" ? service->Profile() : AndroidObject();
             service->context->CallListener(ListenerIn(args), "onComplete",
                                            {MakeException(outcome), service->profile});
         })},
        {"getUserProfile",
         [=](const AndroidArgs&) {
             // Has to run before the lock below, since it locks the same mutex itself.
             service->TellExpiry();
             const std::lock_guard lock(service->mutex);
             return AndroidValue(service->profile);
         }},
        {"getAccountLoginScene", Answers(LoginScenes(service))},
        {"getAccountBindScene", Answers(BindingScenes(service))},
    });
}

// The token of another service's account.
AndroidObject AuthorizationProfile(const AndroidArgs&) {
    // Each constructed profile has its own pair of values. The setters and getters hold copies of
    // these handles, and a getter can return what a setter stored only because the copies share
    // one value.
    const SharedValue<std::string> platform, token;
    const auto setter = [](const SharedValue<std::string>& value) {
        return Does([=](const AndroidArgs& args) { value.Set(args.at(0).As<std::string>()); });
    };
    const auto getter = [](const SharedValue<std::string>& value) {
        return [=](const AndroidArgs&) { return AndroidValue(value.Get()); };
    };
    return MakeObject({{"setPlatform", setter(platform)},
                       {"getPlatform", getter(platform)},
                       {"setToken", setter(token)},
                       {"getToken", getter(token)},
                       {"setTokenType", Ignores()}});
}

}  // namespace

void AddAccountClasses(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    // The handlers below capture this pointer by value, so the Service lives as long as one of
    // them does.
    const auto service = std::make_shared<Service>(context);

    Class& session = classes[AccountPackage + "VobSession"];
    session.fields["currentSession"] = [=] { return service->Session(service->book.Current()); };
    // Signs out without deleting anything. A following "start" finds no current account and enters
    // as this device's guest, which leads back to the guest's account if there is one.
    session.methods["invalidateCurrentSession"] = Does([=](const AndroidArgs&) { service->book.Leave(); });

    // Signs in with the account of the last time; a new device becomes a guest.
    classes[AccountPackage + "VobLogin"] = Class::Shared(MakeObject({
        {"setLoginDelegate",
         Does([=](const AndroidArgs& args) { service->ListenForExpiry(ListenerIn(args)); })},
        {"start", Does([=](const AndroidArgs& args) {
             const std::string outcome = service->OutcomeOf("login");
             auto account = service->book.Current();
             if (outcome == "ok" && !account) account = service->book.Enter(service->Guest());
             // An expired session counts as not signed in: the listener then gets no session
             // although the account is known, and the player has to log in through a scene.
             const bool isIn = outcome == "ok" && !service->IsExpired();
             context->CallListener(ListenerIn(args), "onLoginFinished",
                                   {MakeException(outcome == "none" ? "" : outcome),
                                    isIn ? service->Session(account) : AndroidObject()});
         })},
    }));
    classes[GuidelinePackage + "VobAccountManagementGuideline"] = Class::Shared(Guideline(service));

    // Both classes get the same constructor, so BindingOfProfile can read the platform and the
    // token from either.
    for (const char* name : {"VobThirdPartyAuthorizationProfile", "VobGoogleAccountAuthenticationProfile"})
        classes[AccountPackage + "bean." + name].constructor = AuthorizationProfile;
    classes[AccountPackage + "bean.VobGoogleAccountAuthenticationProfile$VobGoogleAccountTokenType"] =
        Class::Enumeration({"ID_TOKEN", "ACCESS_TOKEN"});
    classes[AccountPackage + "vobpassport.bean.VobPassportLoginBehavior"] =
        Class::Enumeration({"VobPassportLoginBehaviorBrowser"});
}

}  // namespace game::standin
