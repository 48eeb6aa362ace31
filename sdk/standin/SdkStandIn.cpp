#include "sdk/standin/SdkStandIn.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/MainThread.h"
#include "framework/util/CoroutineBehaviour.h"
#include "sdk/FacebookSDK.h"
#include "sdk/VobSDK.h"
#include "sdk/standin/StandInContext.h"

namespace game::standin {

using nlohmann::json;

namespace {

constexpr const char* OutcomesFile = "outcomes.json";

const json& Defaults() {
    static const json defaults = {
        // "ok", "none" (no session, and no error), or an error: "111303", "1:911" (an error with another
        // below it).
        {"login", "ok"},
        {"profile", "ok"},
        {"bind", "ok"},
        {"session", "valid"},       // or "expired"
        {"network", "ok"},          // or "none", or "silent" (nothing is ever answered)
        {"googleToken", "player"},  // whose account it is; empty when the player leaves the login
        {"facebookToken", "player"},
        {"storeSetup", "ok"},  // or an error
        // Or "late" (the goods come some seconds after the payment), "cancelled", "failed", "gateway" (paid,
        // but the server wasn't reached: the goods come at the next start), "subscribed" (it is paid for
        // anyway).
        {"purchase", "finished"},
        {"purchaseLimit", 0},
        {"agreement", "signed"},           // or "renew" (there is something to sign), or an error
        {"translation", "ok"},             // or an error
        {"socialApp", "news"},             // or "quiet", or "none"
        {"screenshot", ""},                // a picture's path: the player has just taken one
        {"serverConfig", json::object()},  // what differs from "sdk/server_config.json"
    };
    return defaults;
}

class Facebook : public FacebookSDK {
public:
    explicit Facebook(std::shared_ptr<StandInContext> context) : context_(std::move(context)) {}
    void LogInWithReadPermissions(const std::vector<std::string>&,
                                  std::function<void(std::optional<LoginResult>)> onResult) override {
        const std::string token = context_->Outcome("facebookToken");
        LoginResult result{
            .error = {}, .rawResult = token, .accessToken = token, .isCancelled = token.empty()};
        VobSDK::RunInMainThread([=] { onResult(result); });
    }

private:
    std::shared_ptr<StandInContext> context_;
};

// The context of the stand-in that is in use.
struct Current {
    std::mutex mutex;
    std::weak_ptr<StandInContext> context;
};
Current& GetCurrent() {
    static Current current;
    return current;
}
std::shared_ptr<StandInContext> CurrentContext() {
    const std::lock_guard lock(GetCurrent().mutex);
    return GetCurrent().context.lock();
}

Classes AllClasses(const std::shared_ptr<StandInContext>& context) {
    Classes classes;
    AddDeviceClasses(classes, context);
    AddAccountClasses(classes, context);
    AddStoreClasses(classes, context);
    AddServiceClasses(classes, context);
    return classes;
}

}  // namespace

std::string SdkStandIn::Outcomes() { return Defaults().dump(2) + "\n"; }

void SdkStandIn::Use(Options options) {
    const auto context = std::make_shared<StandInContext>(std::move(options));
    {
        const std::lock_guard lock(GetCurrent().mutex);
        GetCurrent().context = context;
    }
    AndroidRuntime::Use(std::make_unique<ObjectTable>(AllClasses(context)));
    FacebookSDK::Provide(std::make_unique<Facebook>(context));
    // Posted at once, so that the old orders come before any new one.
    engine::MainThread::Post([used = std::weak_ptr(context)] {
        const auto stillUsed = used.lock();
        if (!stillUsed) return;
        // A copy, since MarkDelivered removes orders from the list.
        const std::vector<OrderBook::Order> orders = stillUsed->Orders().OldOrders();
        for (const OrderBook::Order& order : orders) stillUsed->ReportUntilDelivered(order);
    });
}

void SdkStandIn::Remove() {
    AndroidRuntime::Use(nullptr);
    FacebookSDK::Provide(nullptr);
}

void SdkStandIn::Delivered(const std::string& order) {
    if (const auto context = CurrentContext()) context->Orders().MarkDelivered(order);
}

bool SdkStandIn::IsKeyOf(int64_t vobId, const std::string& accessKey) {
    const auto context = CurrentContext();
    return !context || context->Accounts().IsKeyOf(std::to_string(vobId), accessKey);
}

// --- StandInContext --------------------------------------------------------------------------------------

struct StandInContext::Queue {
    struct Task {
        Listener listener;
        std::string method;
        AndroidArgs args;
        std::unique_ptr<engine::MainThread::Pending> pending;  // tests wait until it is destroyed
    };
    std::mutex mutex;
    std::condition_variable wakes;
    std::deque<Task> tasks;
    bool ends = false;

    void Run() {
        for (;;) {
            Task task;
            {
                std::unique_lock lock(mutex);
                wakes.wait(lock, [&] { return ends || !tasks.empty(); });
                if (ends) return;
                task = std::move(tasks.front());
                tasks.pop_front();
            }
            task.listener->Invoke(task.method, task.args);
        }
    }
};

StandInContext::StandInContext(SdkStandIn::Options options)
    : options_(std::move(options)),
      accounts_(options_.folder),
      orders_(options_.folder / "orders", options_.onSale),
      queue_(std::make_shared<Queue>()) {
    const auto file = options_.folder / OutcomesFile;
    if (!std::filesystem::exists(file)) engine::Files::Write(file, SdkStandIn::Outcomes());
    thread_ = std::thread([queue = queue_] { queue->Run(); });
}

StandInContext::~StandInContext() {
    std::deque<Queue::Task> dropped;
    {
        const std::lock_guard lock(queue_->mutex);
        queue_->ends = true;
        dropped.swap(queue_->tasks);
    }
    queue_->wakes.notify_one();
    // The last listener may have destroyed this object. Then this runs on the thread itself, which can't join
    // itself.
    if (thread_.get_id() == std::this_thread::get_id()) {
        thread_.detach();
    } else {
        thread_.join();
    }
}

void StandInContext::CallListener(const Listener& listener, std::string method, AndroidArgs args) {
    if (!listener || Outcome("network") == "silent") return;
    {
        const std::lock_guard lock(queue_->mutex);
        queue_->tasks.push_back(
            {listener, std::move(method), std::move(args), std::make_unique<engine::MainThread::Pending>()});
    }
    queue_->wakes.notify_one();
}

void StandInContext::ReportUntilDelivered(const OrderBook::Order& order) {
    constexpr float Pause = 60;  // seconds, after which a full disk may have room again
    if (orders_.ReportSale(order)) return;
    CoroutineBehaviour::CallWaitForTime(Pause, [order, used = weak_from_this()] {
        if (const auto stillUsed = used.lock()) stillUsed->ReportUntilDelivered(order);
    });
}

json StandInContext::Setting(const std::string& name) const {
    const auto text = engine::Files::Read(options_.folder / OutcomesFile);
    const json settings = text ? json::parse(*text, nullptr, false) : json();
    if (settings.is_discarded()) engine::Log::Error("{0} can't be read", OutcomesFile);
    return settings.is_object() && settings.contains(name) ? settings[name] : Defaults()[name];
}

std::string StandInContext::Outcome(const std::string& name) const {
    const json value = Setting(name);
    return value.is_string() ? value.get<std::string>() : value.dump();
}

AndroidObject MakeException(const std::string& code) {
    const size_t colon = code.find(':');
    const bool isNone = code.empty() || code == "ok";
    return MakeObject(
        {{"isNone", Answers(isNone)},
         {"isOccurred", Answers(!isNone)},
         {"getCode", Answers(isNone ? "" : code.substr(0, colon))},
         {"getSituation", Answers(isNone ? "" : "as the outcomes say")},
         {"getSuggestion", Answers("")},
         {"getUnderlyingException",
          Answers(colon == std::string::npos ? AndroidObject() : MakeException(code.substr(colon + 1)))}});
}

}  // namespace game::standin
