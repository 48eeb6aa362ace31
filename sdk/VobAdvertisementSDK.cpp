/*
 * Sends the game's named events to three tracking SDKs, to each under the names it knows.
 * `initialized` starts the SDKs and releases the waiting game, and `OnFetchVobID` stores the
 * account and sends the events of a login. `SendEvent` translates a key through `Mappings`, or
 * passes other keys to the chosen channel. The four senders drop everything while `mVobID` is
 * empty, so `OnFetchVobID` has to come before any event that should count. Marks in `Settings`
 * keep one-time events from being sent again.
 */
#include "sdk/VobAdvertisementSDK.h"

#include <algorithm>
#include <atomic>
#include <regex>

#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "engine/system/Settings.h"
#include "engine/system/System.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "sdk/FacebookSDK.h"
#include "sdk/PlyxEventManager.h"
#include "sdk/VobSDK.h"

namespace game {

using engine::Log;
using engine::Settings;

namespace {

constexpr float Timeout = 10;  // seconds that the game's start waits for the tracking SDKs

// Events that each SDK knows under a name of its own. "{value}" in a parameter stands for the event's value.
struct Mapping {
    // Compared exactly with the key given to `SendEvent`, including case and spaces.
    std::string_view key;
    // With an empty event name Facebook is skipped, as for "Purchased". With an empty parameter
    // name the value is left out by `Parameters`.
    std::string_view facebook, facebookParameter;
    bool facebookSums;  // the value is added up, not sent as a parameter
    std::string_view plyx, plyxParameter;
    std::string_view tavrin, tavrinParameter;
};
// "Level Achieved" with the value "12" becomes fb_mobile_level_achieved with fb_level=12 for
// Facebook, level_up with plyx_level=12 for Plyx, and level_up with level=12 for Tavrin.
constexpr Mapping Mappings[] = {
    {"JoinGroup", "join_group", "value", false, "join_group", "value", "join_group", "group_id"},
    {"SpendVirtualCurrency", "fb_mobile_spent_credits", "", true, "spend_virtual_currency", "value",
     "spend_virtual_currency", "value"},
    {"EarnVirtualCurrency", "earn_virtual_currency", "value", false, "earn_virtual_currency", "value",
     "earn_virtual_currency", "value"},
    {"UnlockAchievement", "fb_mobile_achievement_unlocked", "fb_description", false, "unlock_achievement",
     "plyx_description", "unlock_achievement", "destination"},
    {"Level Achieved", "fb_mobile_level_achieved", "fb_level", false, "level_up", "plyx_level", "level_up",
     "level"},
    {"Completed Tutorial", "fb_mobile_tutorial_completion", "fb_success", false, "tutorial_complete",
     "plyx_success", "tutorial_complete", "success"},
    {"Initiated Checkout", "fb_mobile_initiated_checkout", "", false, "plyx_initiated_checkout", "",
     "begin_checkout", ""},
    {"Purchased", "", "", false, "plyx_purchase", "plyx_price", "Purchased", "price"},
};

constexpr const char* Character = "character";  // the analytics SDK's name for "char_id"

// Drops a pair if either half is empty. `SendEvent` relies on this: it passes pairs with an empty
// name where an event has no such parameter. If a name comes twice, the later value wins.
std::map<std::string, std::string> Parameters(const VobAdvertisementSDK::Pairs& pairs) {
    std::map<std::string, std::string> parameters;
    for (const auto& [name, value] : pairs)
        if (!name.empty() && !value.empty()) parameters[name] = value;
    return parameters;
}

// Year first and zero-padded, because `OnVobLaunch` compares these texts directly. `OnDayCheck`
// parses them with the same pattern, so both places must change together.
std::string Today() { return DateTimeUtil::GetNowDateTime().Format("yyyy-MM-dd"); }

// Slot 0 is attribution, slot 1 analytics. Both start with an object that does nothing, and
// `Provide` replaces null with such an object, so callers need no null check.
std::unique_ptr<TrackingSDK>& Sdk(int which) {
    static std::unique_ptr<TrackingSDK> sdks[] = {std::make_unique<TrackingSDK>(),
                                                  std::make_unique<TrackingSDK>()};
    return sdks[which];
}

engine::Ref<VobAdvertisementSDK> instance;

}  // namespace

TrackingSDK& TrackingSDK::Attribution() { return *Sdk(0); }
TrackingSDK& TrackingSDK::Analytics() { return *Sdk(1); }
// Destroys the previous objects, so a reference from `Attribution` or `Analytics` must not be kept
// across this call.
void TrackingSDK::Provide(std::unique_ptr<TrackingSDK> attribution, std::unique_ptr<TrackingSDK> analytics) {
    Sdk(0) = attribution ? std::move(attribution) : std::make_unique<TrackingSDK>();
    Sdk(1) = analytics ? std::move(analytics) : std::make_unique<TrackingSDK>();
}

VobAdvertisementSDK& VobAdvertisementSDK::shareInstance() {
    if (!instance) {
        // `instance` is set before the event manager is created, so a call back to `shareInstance`
        // from there finds it instead of making a second one.
        instance = engine::Object::Make("Advertisement", &VobSDK::shareInstance().GetObject())
                       .Add<VobAdvertisementSDK>();
        PlyxEventManager::Instance()->Initialize();
    }
    return *instance;
}

void VobAdvertisementSDK::initialized(std::function<void()> listener) {
    mInitCallback = std::move(listener);
    mTavrinInit = false;
    // The customer ID is handed over before `Init`, so that the attribution SDK has it when it
    // starts. Its answer is ignored: the game waits only for analytics and Facebook.
    setupGameID();
    TrackingSDK::Attribution().Init([](bool) {});

    // The game starts once both SDKs have answered, or after `Timeout` if one never does.
    const auto left = std::make_shared<std::atomic<int>>(2);
    // Shared by the two answers and the timer, which may come from different threads and after
    // this function has returned. Whichever calls `finish` first wins, and the rest do nothing.
    const auto isDone = std::make_shared<std::atomic<bool>>(false);
    const auto finish = [isDone] {
        if (isDone->exchange(true)) return;
        VobSDK::RunInMainThread([] {
            // Looks up `instance` when the task runs instead of capturing `this`. The callback is
            // taken out of the member before it is called, so it can't run twice.
            if (instance)
                if (const auto callback = std::exchange(instance->mInitCallback, nullptr)) callback();
        });
    };
    const auto answered = [left, finish] {
        if (--*left == 0) finish();
    };
    TrackingSDK::Analytics().Init([answered](bool isReady) {
        if (!isReady) Log::Error("Could not resolve all Tavrin dependencies: {0}", "unavailable");
        // Posted before `answered`, so the flag is on its way before the game's start is. An
        // answer after the timeout still sets it, and analytics events are sent from then on.
        VobSDK::RunInMainThread([isReady] {
            if (instance) instance->mTavrinInit = isReady;
        });
        answered();
    });
    FacebookSDK::Get().Init(answered);
    After(Timeout, finish);
}

void VobAdvertisementSDK::setupGameID() const {
    // Doubled braces print as single ones: the game ID 123 gives {"g_id":"123"}.
    TrackingSDK::Attribution().SetCustomerUserId(
        engine::Format("{{\"g_id\":\"{0}\"}}", VobSDK::shareInstance().getGameId()));
}

// --- Sending ---------------------------------------------------------------------------------------------

void VobAdvertisementSDK::SendFacebookEvent(const std::string& key, const Pairs& pairs) const {
    if (mVobID.empty()) return;
    // Names and values are counted separately: two pairs are logged as 4.
    Log::Info("SendFacebookEvent {0} {1}", key, pairs.size() * 2);
    FacebookSDK::Get().LogAppEvent(key, {}, Parameters(pairs));
}

void VobAdvertisementSDK::SendFacebookEventBySum(const std::string& key, const std::string& sumValue,
                                                 const Pairs& pairs) const {
    if (mVobID.empty()) return;
    Log::Info("SendFacebookEvent {0} {1}", key, pairs.size() * 2);
    // The value arrives as text and is passed as a number, for Facebook to add up.
    FacebookSDK::Get().LogAppEvent(key, StringExtension::ToFloat(sumValue, 0), Parameters(pairs));
}

void VobAdvertisementSDK::SendPlyxEvent(const std::string& key, const Pairs& pairs) const {
    if (mVobID.empty()) return;
    Log::Info("SendPlyxEvent {0} {1}", key, pairs.size() * 2);
    TrackingSDK::Attribution().Send(key, Parameters(pairs));
}

void VobAdvertisementSDK::SendTavrinEvent(const std::string& key, const Pairs& pairs) const {
    if (mVobID.empty()) return;
    Log::Info("SendTavrinEvent {0} {1}", key, pairs.size() * 2);
    // Until analytics has reported that it is ready, the event is only logged, not kept for later.
    if (mTavrinInit) TrackingSDK::Analytics().Send(key, Parameters(pairs));
}

void VobAdvertisementSDK::SendEvent(const std::string& key, const std::string& value, bool onlyFirstTime,
                                    Channel channel) {
    // The mark is stored under the event's own key, so event keys share one namespace with the
    // other settings.
    if (onlyFirstTime) {
        if (Settings::GetInt(key) == 1) return;
        Settings::SetInt(key, 1);
        Settings::Save();
    }
    const auto* mapping = std::find_if(std::begin(Mappings), std::end(Mappings),
                                       [&](const Mapping& entry) { return entry.key == key; });
    // A key in the table goes to each SDK that has a name for it; `channel` is not looked at.
    if (mapping != std::end(Mappings)) {
        const Mapping& to = *mapping;
        // Except for "Purchased" the name is empty, and `Parameters` then drops the pair.
        const std::pair<std::string, std::string> currency{key == "Purchased" ? "Currency" : "", "USD"};
        const Pairs facebook{
            {std::string(to.facebookParameter), value}, {"vob_id", mVobID}, {"char_id", mCharacterID}};
        if (to.facebookSums) {
            SendFacebookEventBySum(std::string(to.facebook), value, facebook);
        } else if (!to.facebook.empty()) {
            SendFacebookEvent(std::string(to.facebook), facebook);
        }
        SendPlyxEvent(std::string(to.plyx), {{std::string(to.plyxParameter), value},
                                             currency,
                                             {"userid", mVobID},
                                             {"char_id", mCharacterID}});
        Pairs tavrin{{std::string(to.tavrinParameter), value},
                     currency,
                     {"vob_id", mVobID},
                     {Character, mCharacterID}};
        if (key == "SpendVirtualCurrency") tavrin.emplace_back("item_name", "props");
        // The shared `currency` pair has no name for these two keys, so USD is added here under a
        // lower-case name.
        if (key == "SpendVirtualCurrency" || key == "EarnVirtualCurrency") {
            tavrin.emplace_back("virtual_currency_name", "gems");
            tavrin.emplace_back("currency", "USD");
        }
        return SendTavrinEvent(std::string(to.tavrin), tavrin);
    }
    // Renamed only after the first-time check, so the mark stays under "battle 1".
    const std::string name = key == "battle 1" ? "tutorial_begin" : key;
    // Channels are compared as whole values, not as bits: a combination such as 3 matches none of
    // the three tests.
    if (channel == Channel::Facebook || channel == Channel::All)
        SendFacebookEvent(name, {{"value", value}, {"vob_id", mVobID}, {"char_id", mCharacterID}});
    if (channel == Channel::Plyx || channel == Channel::All)
        SendPlyxEvent(name, {{"value", value}, {"userid", mVobID}, {"char_id", mCharacterID}});
    if (channel == Channel::Tavrin || channel == Channel::All)
        SendTavrinEvent(name, {{"value", value}, {"vob_id", mVobID}, {Character, mCharacterID}});
}

void VobAdvertisementSDK::SendToAll(const std::string& key) const {
    // Plyx gets the account as "userid", the other two as "vob_id".
    SendPlyxEvent(key, {{"userid", mVobID}});
    SendFacebookEvent(key, {{"vob_id", mVobID}});
    SendTavrinEvent(key, {{"vob_id", mVobID}});
}

// --- The events of a login -------------------------------------------------------------------------------

void VobAdvertisementSDK::OnFetchVobID(const std::string& strVobId) {
    Log::Info("OnFetchVobID:{0}", strVobId);
    // Must come first, since the senders return early without an account. The checks below only
    // set their marks, and the one `Save` at the end stores them together.
    mVobID = strVobId;
    OnSignUp();
    OnVobLaunch();
    for (const int day : {2, 3, 7}) OnDayCheck(day);
    OnVersionCheck();
    Settings::Save();
}

void VobAdvertisementSDK::OnSignUp() const {
    if (Settings::Has("SIGN_UP")) return;
    SendPlyxEvent("SIGN_UP", {{"userid", mVobID}});
    SendFacebookEvent("SIGN_UP", {{"vob_id", mVobID}});
    SendFacebookEvent("fb_mobile_complete_registration", {{"fb_registration_method", "facebook"}});
    SendTavrinEvent("SIGN_UP", {{"metho", "google"}});
    Settings::SetString("SIGN_UP", "1");
}

void VobAdvertisementSDK::OnVobLaunch() const {
    // Dates in this form compare like texts.
    const std::string last = Settings::GetString("VOB_LAUNCH", "0"), today = Today();
    // The default "0" sorts before any date, so the first launch is sent. A clock that was set
    // back sends nothing until the stored date has passed.
    if (last >= today) return;
    SendToAll("VOB_LAUNCH");
    Settings::SetString("VOB_LAUNCH", today);
}

void VobAdvertisementSDK::OnDayCheck(int day) const {
    const std::string retention = engine::Format("DAY{0}_RETENTION", day),
                      first = engine::Format("DAY{0}_TODAY", day);
    // The first login stores its date as day 1. For day 3, a first login on the 1st gives 1 passed
    // day on the 2nd, which is too early, and 2 on the 3rd, which sends the event. A login on the
    // 4th gives 3: nothing is sent, but the check is closed.
    if (Settings::GetInt(retention) == 1) return;
    const auto date = DateTime::Parse(Settings::GetString(first, "0"), "yyyy-MM-dd");
    // The default "0" is no date, so this branch is taken at the first login and starts the count.
    if (!date) return Settings::SetString(first, Today());
    const int64_t passed =
        (DateTimeUtil::GetNowDateTime().Date() - *date).milliseconds / DateTimeUtil::MilliSecondOneDay;
    if (passed < day - 1) return;
    if (passed == day - 1) SendToAll(retention);
    Settings::SetInt(retention, 1);  // also when the day was missed
}

void VobAdvertisementSDK::OnVersionCheck() const {
    constexpr int FromVersion = 6;
    if (Settings::GetInt("OSVersionCheck") == 1) return;
    const std::string system = engine::System::Description();
    std::smatch version;  // the first number that is followed by a point
    // "Android 5.1" yields 5 and returns without a mark, so the check is repeated at the next
    // login and can succeed after a system update. "8.1" yields 8 and sends ANDROID_6_AND_ABOVE.
    if (!std::regex_search(system, version, std::regex("([0-9]+)\\.")) ||
        StringExtension::ToInt(version[1].str(), 0) < FromVersion)
        return;
    SendToAll(engine::Format("ANDROID_{0}_AND_ABOVE", FromVersion));
    Settings::SetInt("OSVersionCheck", 1);
}

}  // namespace game
