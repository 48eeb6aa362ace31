#pragma once

#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <thread>

#include "sdk/standin/AccountBook.h"
#include "sdk/standin/ObjectTable.h"
#include "sdk/standin/OrderBook.h"
#include "sdk/standin/SdkStandIn.h"

// What the stand-in's objects share.
namespace game::standin {

using Classes = std::map<std::string, Class>;
using Listener = std::shared_ptr<AndroidProxy>;

// Methods that answer later get their listener as the last argument.
inline Listener ListenerIn(const AndroidArgs& args) { return args.back().As<Listener>(); }

class StandInContext : public std::enable_shared_from_this<StandInContext> {
public:
    explicit StandInContext(SdkStandIn::Options options);
    ~StandInContext();

    // Calls a method of a listener on the stand-in's thread, after all calls that were asked for before.
    void CallListener(const Listener& listener, std::string method, AndroidArgs args);

    // The value of a name in "outcomes.json", which is read anew each time.
    std::string Outcome(const std::string& name) const;
    nlohmann::json Setting(const std::string& name) const;

    AccountBook& Accounts() { return accounts_; }
    OrderBook& Orders() { return orders_; }
    // Calls `onSale` for an order, once a minute until its goods are delivered.
    void ReportUntilDelivered(const OrderBook::Order& order);

private:
    struct Queue;

    SdkStandIn::Options options_;
    AccountBook accounts_;
    OrderBook orders_;
    std::shared_ptr<Queue> queue_;
    std::thread thread_;
};

// An error by its code; without a code it stands for success. "a:b" is an error `a` that was caused by an
// error `b`.
AndroidObject MakeException(const std::string& code = {});

void AddDeviceClasses(Classes& classes, const std::shared_ptr<StandInContext>& context);
void AddAccountClasses(Classes& classes, const std::shared_ptr<StandInContext>& context);
void AddStoreClasses(Classes& classes, const std::shared_ptr<StandInContext>& context);
void AddServiceClasses(Classes& classes, const std::shared_ptr<StandInContext>& context);

}  // namespace game::standin
