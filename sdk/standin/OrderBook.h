#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "sdk/standin/SdkStandIn.h"

namespace game::standin {

// What was paid for in the stand-in's store, until it is delivered. Each order has a file of its own: a
// damaged one takes no other with it, and to strike one out needs no room on the disk. For the main thread.
class OrderBook {
public:
    using Order = SdkStandIn::Sale;
    using Delivery = std::function<void(const Order& order)>;

    OrderBook(std::filesystem::path folder, Delivery deliver)
        : folder_(std::move(folder)), deliver_(std::move(deliver)) {}

    // Writes down what is about to be paid. None when that can't be, or nobody would deliver it: then nothing
    // may be paid. Who wants again what he has paid for, but couldn't be given, gets that order.
    std::optional<Order> Open(const std::string& vobId, const std::string& pcId) const;
    std::vector<Order> All() const;  // the oldest first
    // Asks for the goods, unless the order is struck out. False when that hasn't happened even then.
    bool Deliver(const Order& order);
    void StrikeOut(const std::string& order) const;

private:
    std::filesystem::path FileOf(const std::string& order) const { return folder_ / (order + ".json"); }

    std::filesystem::path folder_;
    Delivery deliver_;
    std::set<std::string> refused_;  // asked for in vain
};

}  // namespace game::standin
