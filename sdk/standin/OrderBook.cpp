#include "sdk/standin/OrderBook.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "sdk/standin/AccountBook.h"

namespace game::standin {

using nlohmann::json;

OrderBook::OrderBook(std::filesystem::path folder, SaleListener onSale)
    : folder_(std::move(folder)), onSale_(std::move(onSale)) {
    if (onSale_) oldOrders_ = Read();
}

std::optional<OrderBook::Order> OrderBook::Open(const std::string& vobId, const std::string& pcId) {
    if (!onSale_ || vobId.empty()) return {};
    const auto paid = std::ranges::find_if(
        oldOrders_, [&](const Order& order) { return order.vobId == vobId && order.pcId == pcId; });
    if (paid != oldOrders_.end()) {
        Order order = std::move(*paid);
        oldOrders_.erase(paid);
        return order;
    }
    Order order{vobId, pcId, engine::Format("order-{0}-{1}", engine::Clock::UtcMilliseconds(), RandomKey())};
    const json text = {{"vobId", std::stoll(vobId)}, {"pcId", std::stoi(pcId)}};
    if (!engine::Files::Write(FileOf(order.order), text.dump())) return {};
    return order;
}

bool OrderBook::ReportSale(const Order& order) {
    const auto isOpen = [file = FileOf(order.order)] {
        std::error_code ignored;
        return std::filesystem::exists(file, ignored);
    };
    if (delivered_.contains(order.order)) {
        MarkDelivered(order.order);
    } else if (isOpen()) {
        onSale_(order);
    }
    return !isOpen();
}

void OrderBook::MarkDelivered(const std::string& order) {
    delivered_.insert(order);
    std::erase_if(oldOrders_, [&order](const Order& paid) { return paid.order == order; });
    std::error_code error;
    std::filesystem::remove(FileOf(order), error);
    if (error) engine::Log::Error("{0} can't be removed: {1}", FileOf(order).string(), error.message());
}

std::vector<OrderBook::Order> OrderBook::Read() const {
    std::vector<Order> orders;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder_, error), end; !error && entry != end;
         entry.increment(error)) {
        const std::filesystem::path& file = entry->path();
        if (file.extension() != ".json") continue;  // a half-written file
        try {
            const json order = json::parse(engine::Files::Read(file).value_or(""));
            orders.push_back({std::to_string(order.at("vobId").get<int64_t>()),
                              std::to_string(order.at("pcId").get<int32_t>()), file.stem().string()});
        } catch (const json::exception& mistake) {
            // The damaged order stays, so that somebody can repair it.
            engine::Log::Error("{0} can't be read: {1}", file.string(), mistake.what());
        }
    }
    std::ranges::sort(orders, {}, &Order::order);
    return orders;
}

}  // namespace game::standin
