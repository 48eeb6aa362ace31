#include "sdk/VobSDK.h"

#include <deque>
#include <mutex>
#include <type_traits>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "engine/system/Settings.h"
#include "framework/shared/ParameterManager.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobPayment.h"
#include "sdk/VobPushNotification.h"
#include "sdk/account/VobSession.h"

namespace game {

using engine::Log;
using VobSDKConstant::GuestBindState;

namespace {

constexpr const char* Constants = "com.vob.sdk.VobSDKConstant$";

// Callbacks of the SDK, on their way to the main thread.
struct Queue {
    std::mutex mutex;
    std::deque<std::function<void()>> actions;
};
Queue& GetQueue() {
    static auto* queue = new Queue;  // the SDK's threads may call until the very end
    return *queue;
}

engine::Ref<VobSDK> instance;
std::optional<VobAppConfig> lastAppConfig;
std::optional<int64_t> lastServerTimestamp;

// The part of an identifier that a log may show: some identifiers are as secret as a key.
std::string Shortened(const std::string& id) { return id.size() > 4 ? id.substr(0, 4) + "…" : id; }

}  // namespace

void VobSDK::RunInMainThread(std::function<void()> action) {
    Queue& queue = GetQueue();
    const std::lock_guard lock(queue.mutex);
    queue.actions.push_back(std::move(action));
}

void VobSDK::Update() {
    Queue& queue = GetQueue();
    std::function<void()> next;
    {
        const std::lock_guard lock(queue.mutex);
        if (queue.actions.empty()) return;
        next = std::move(queue.actions.front());
        queue.actions.pop_front();
    }
    try {
        if (next) next();
    } catch (const std::exception& error) {
        Log::Error("A callback of the SDK has failed: {0}", error.what());
    }
}

VobSDK& VobSDK::shareInstance() {
    if (!instance) {
        {
            // Callbacks that an earlier run has left here must not reach this one.
            const std::lock_guard lock(GetQueue().mutex);
            GetQueue().actions.clear();
        }
        lastAppConfig.reset();
        lastServerTimestamp.reset();
        engine::Object& object = engine::Object::Make("VobSDK");
        object.SurviveScenes();
        instance = object.Add<VobSDK>();
    }
    return *instance;
}

void VobSDK::Awake() {
    core_ = AndroidClass("com.vob.sdk.VobSDK").CallStatic<AndroidObject>("sharedInstance");
    core_.Call("setApplication", BrumoPlayer::getApplication());
    BrumoPlayer::setActivityListener(
        [this](int32_t request, int32_t result, const VobObject& intent) {
            onActivityResult(request, result, intent);
        },
        [](const VobObject& intent) { VobPushNotification::shareInstance().onMessageUpdateState(intent); });
}

void VobSDK::onActivityResult(int32_t requestCode, int32_t resultCode, const VobObject& intent) {
    Log::Info("onActivityResult:requestCode：{0} resultCode:{1}", requestCode, resultCode);
    if (requestCode == PURCHASE_QUEST_CODE)
        VobPayment::Instance()->onActivityResult(requestCode, resultCode, intent);
}

void VobSDK::OnApplicationFocus(bool isFocused) {
    if (!isFocused) return;
    const AndroidObject intent = BrumoPlayer::getIntent();
    VobPushNotification::shareInstance().onMessageUpdateState(VobObject(intent));
    intent.Call("putExtra", "messageId", "");
    intent.Call("putExtra", "messageState", "0");
}

// --- Start and settings ----------------------------------------------------------------------------------

void VobSDK::initialize(std::function<void()> callback) {
    std::function<void(const AndroidArgs&)> onFinish;
    if (callback) {
        onFinish = [callback = std::move(callback)](const AndroidArgs&) {
            Log::Info("VobSDK Init finish !");
            callback();
        };
    }
    core_.Call("initialize",
               QueuedListener("com.vob.sdk.VobSDK$VobSDKinitFinishListener", "finish", std::move(onFinish)));
}

const VobGameConfig* VobSDK::gameConfig() {
    if (!_gameConfig) {
        if (const auto text = engine::Resources::Read("VobGameConfig.json"))
            _gameConfig = VobGameConfig::Parse(*text);
    }
    return _gameConfig ? &*_gameConfig : nullptr;
}

bool VobSDK::loadParamFromConfig() {
    const VobGameConfig* config = gameConfig();
    const auto* parameters = ParameterManager::Instance();
    if (!config || !parameters) return false;
    const auto language = static_cast<int32_t>(parameters->GetLanguage());
    for (const VobGameConfig::GamesItem& item : config->Android) {
        if (item.Language != language) continue;
        Log::Info("laodParamFromConfig {0}", item.GameId);
        setGameId(item.GameId);
        setSecretKey(item.SecreKey);
        setRegionalCenter(item.RegionalCenter);
        setDataCenter(item.DataCenter);
        mSupportTypes = item.SupportLoginTypes;
        setFamily(config->Family);
        core_.Call("setPaymentKey", config->PaymentKey);
        core_.Call("setPushMessageCustomHandle", BrumoPlayer::getApplication(),
                   config->PushMessageCustomHandle);
        core_.Call("setUMSTransportSecurityEnabled", config->UMSTransportSecurityEnabled);
        core_.Call("setChinaMainland", config->ChinaMainland);
        core_.Call("setUseExternalStorage", config->UseExternalStorage);
        core_.Call("setSwitchHttps", config->SwitchHttps);
        VobPayment::Instance()->useLecagyPayment = config->PaymentLegacy;
        return true;
    }
    return false;
}

void VobSDK::ChangeGame(const std::string& gameId) {
    Log::Info("ChangeGame:{0}", gameId);
    engine::Settings::SetString("VobGameID", gameId);
    engine::Settings::Save();
    loadParamFromConfig();
}

const std::vector<std::string>& VobSDK::supportTypes() {
    using Type = VobSDKConstant::ThirdAccountPlatformType;
    if (!mSupportTypes) mSupportTypes = {Type::GUEST, Type::FACEBOOK, Type::VOBACCOUNT, Type::GOOGLE_PLAY};
    return *mSupportTypes;
}

void VobSDK::setSecretKey(const std::string& key) const {
    core_.Call("setSecretKey", key);
    core_.Call("setEnhancedSecretKey", key);
}

void VobSDK::setDataCenter(VobSDKConstant::VobIDC center) const {
    const std::string name(VobSDKConstant::IDCNames[static_cast<int>(center)]);
    core_.Call("setDataCenter", VobObject::EnumToObject(name, std::string(Constants) + "VobIDC"));
}
void VobSDK::setRegionalCenter(VobSDKConstant::VobIDC center) const {
    const std::string name(VobSDKConstant::IDCNames[static_cast<int>(center)]);
    core_.Call("setRegionalCenter", VobObject::EnumToObject(name, std::string(Constants) + "VobIDC"));
}
void VobSDK::setFamily(VobSDKConstant::VobFamily family) const {
    const std::string name(VobSDKConstant::FamilyNames[static_cast<int>(family)]);
    core_.Call("setFamily", VobObject::EnumToObject(name, std::string(Constants) + "VobFamily"));
}

void VobSDK::addValueObservor(std::function<void(const std::string&, const std::string&)> callback) const {
    const auto changed = [callback = std::move(callback)](const AndroidArgs& args) {
        // The value stays out of the log: it may be a key.
        Log::Info("SDKValueChanged:{0}", args.at(0).As<std::string>());
        if (callback) callback(args.at(0).As<std::string>(), args.at(1).As<std::string>());
        return AndroidValue();
    };
    core_.Call("addValueObservor", std::make_shared<AndroidProxy>("com.vob.sdk.VobSDKObservior",
                                                                  std::map<std::string, AndroidProxy::Method>{
                                                                      {"SDKValueChanged", changed}}));
}

void VobSDK::loadAppConfig(const std::string& name, VobAppConfigService::Listener callback) {
    VobAppConfigService().load(
        name, [callback = std::move(callback)](const VobException& error, const VobAppConfig& config) {
            if (config.getServerConfig()) {
                lastAppConfig = config;
                lastServerTimestamp = config.getServerTimestamp();
            }
            if (callback) callback(error, config);
        });
}

const VobAppConfig* VobSDK::appConfig() { return lastAppConfig ? &*lastAppConfig : nullptr; }
std::optional<int64_t> VobSDK::serverTimestamp() { return lastServerTimestamp; }

// --- Character and server --------------------------------------------------------------------------------

// Written before the SDK starts, and read on its threads.
struct VobSDK::GameDelegate {
    std::mutex mutex;
    std::string mCharID, mCharName, mCharLevel, mLineID;
    int64_t mServerID = 0;
    std::optional<std::map<std::string, std::string>> mCustomInfo;

    template <class Value>
    void Set(Value GameDelegate::*what, std::type_identity_t<Value> value) {
        const std::lock_guard lock(mutex);
        this->*what = std::move(value);
    }

    AndroidValue Character() {
        const std::lock_guard lock(mutex);
        const AndroidObject character = AndroidClass("com.vob.sdk.bean.VobCharacter").New();
        character.Call("setCharId", mCharID);
        character.Call("setCharName", mCharName);
        character.Call("setLevel", mCharLevel);
        return character;
    }
    AndroidValue ServerInfo() {
        const std::lock_guard lock(mutex);
        const AndroidObject server = AndroidClass("com.vob.sdk.bean.VobServerInfo").New();
        server.Call("setLineId", mLineID);
        server.Call("setServerId", static_cast<int32_t>(mServerID));
        return server;
    }
    AndroidValue CustomInfo() {
        const std::lock_guard lock(mutex);
        return VobObject::DicToMap(mCustomInfo ? &*mCustomInfo : nullptr);
    }
};

VobSDK::GameDelegate& VobSDK::Delegate() {
    if (!mGameDelegate) {
        mGameDelegate = std::make_shared<GameDelegate>();
        const auto answers = [delegate = mGameDelegate](AndroidValue (GameDelegate::*get)()) {
            return [delegate, get](const AndroidArgs&) { return (*delegate.*get)(); };
        };
        core_.Call("setGameDelegate", std::make_shared<AndroidProxy>(
                                          "com.vob.sdk.VobGameDelegate",
                                          std::map<std::string, AndroidProxy::Method>{
                                              {"getCharacter", answers(&GameDelegate::Character)},
                                              {"getServerInfo", answers(&GameDelegate::ServerInfo)},
                                              {"getCustomInfo", answers(&GameDelegate::CustomInfo)}}));
    }
    return *mGameDelegate;
}

void VobSDK::setCharID(int64_t id) {
    mCharID = id;
    Delegate().Set(&GameDelegate::mCharID, std::to_string(id));
}
void VobSDK::setCharName(const std::string& name) { Delegate().Set(&GameDelegate::mCharName, name); }
void VobSDK::setCharLevel(int64_t level) { Delegate().Set(&GameDelegate::mCharLevel, std::to_string(level)); }
void VobSDK::setServerID(int64_t id) { Delegate().Set(&GameDelegate::mServerID, id); }
void VobSDK::setServerLineID(int64_t id) { Delegate().Set(&GameDelegate::mLineID, std::to_string(id)); }
void VobSDK::setCustomInfo(std::map<std::string, std::string> info) {
    Delegate().Set(&GameDelegate::mCustomInfo, std::move(info));
}

// --- The device ------------------------------------------------------------------------------------------

GuestBindState VobSDK::GetGuestBindState(VobUserProfile& user) const {
    const VobDeviceIdInfo device = getDeviceRegisterId();
    const std::string gaid = device.gaid(), uuid = device.uuid();
    GuestBindState state = GuestBindState::NONE;
    for (const VobUserBindingProfile& binding : user.getBindingProfiles()) {
        if (binding.getTypeEnum() != VobSDKConstant::VobLoginType::GUEST) continue;
        const std::string key = binding.getKey();
        const bool isThisDevice =
            (!gaid.empty() && key == gaid) || (!uuid.empty() && key.find(uuid) != std::string::npos);
        Log::Info("GuestBindState = bindDeviceId = {0}, DeviceId.Gaid = {1}, DeviceID.uuid = {2}",
                  Shortened(key), Shortened(gaid), Shortened(uuid));
        if (isThisDevice) {
            state = GuestBindState::BIND_CURRENT_DEVICE;
        } else if (state == GuestBindState::NONE) {
            state = GuestBindState::BIND_NO_CURRENT_DEVICE;
        }
    }
    return state;
}

}  // namespace game
