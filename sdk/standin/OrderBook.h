#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "sdk/standin/SdkStandIn.h"

namespace game::standin {

// What was paid for in the stand-in's store, until it is delivered. Each order has a file of its own: a
// damaged file loses only one order, and removing an order needs no room on the disk. For the main thread.
class OrderBook {
public:
    using Order = SdkStandIn::Sale;
    using SaleListener = std::function<void(const Order& order)>;

    OrderBook(std::filesystem::path folder, SaleListener onSale);

    // Saves an order that is about to be paid. None when it can't be saved, or when there is no `onSale`:
    // then the player may not pay.
    std::optional<Order> Open(const std::string& vobId, const std::string& pcId);
    // Calls `onSale`, unless the goods were delivered before. False when the order is still open afterwards.
    bool ReportSale(const Order& order);
    void MarkDelivered(const std::string& order);  // and removes its file

    // The orders that were paid before this start and aren't delivered yet, the oldest first. The game
    // doesn't know of them, and may sell the same product again: Open then returns the old order, and the
    // player pays nothing.
    const std::vector<Order>& OldOrders() const { return oldOrders_; }

private:
    std::filesystem::path FileOf(const std::string& order) const { return folder_ / (order + ".json"); }
    std::vector<Order> Read() const;

    std::filesystem::path folder_;
    SaleListener onSale_;
    std::vector<Order> oldOrders_;
    std::set<std::string> delivered_;  // not reported again, even if their files can't be removed
};

}  // namespace game::standin
