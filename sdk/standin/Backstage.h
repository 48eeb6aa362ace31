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

// Whoever asks for something that takes its time gives the listener last.
inline Listener ListenerIn(const AndroidArgs& args) { return args.back().As<Listener>(); }

class Backstage : public std::enable_shared_from_this<Backstage> {
public:
    explicit Backstage(SdkStandIn::Options options);
    ~Backstage();

    // Calls a listener on the stand-in's thread. Everything is called in the order in which it was asked for.
    void Tell(const Listener& listener, std::string method, AndroidArgs args);

    // From the outcomes file as it is now.
    std::string Outcome(const std::string& name) const;
    nlohmann::json Setting(const std::string& name) const;

    AccountBook& Accounts() { return accounts_; }
    OrderBook& Orders() { return orders_; }
    // Until somebody has given the player what he has paid for.
    void Deliver(const OrderBook::Order& order);

private:
    struct Queue;

    SdkStandIn::Options options_;
    AccountBook accounts_;
    OrderBook orders_;
    std::shared_ptr<Queue> queue_;
    std::thread thread_;
};

// An error by its code; without one it tells of success. A code "a:b" is `a` with `b` below it.
AndroidObject MakeException(const std::string& code = {});

void AddDeviceClasses(Classes& classes, const std::shared_ptr<Backstage>& backstage);
void AddAccountClasses(Classes& classes, const std::shared_ptr<Backstage>& backstage);
void AddStoreClasses(Classes& classes, const std::shared_ptr<Backstage>& backstage);
void AddServiceClasses(Classes& classes, const std::shared_ptr<Backstage>& backstage);

}  // namespace game::standin
