#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The way of a purchase for real money, from the shop's button to the message that the goods have come:
//
//  1. The button calls VobSDKLogin::BuyItem (sdk/account/Purchases.cpp), which asks the store to sell the
//     product (VobPayment::buyItem). Until step 7 the shop doesn't sell this product again, unless it is a
//     pack of gems (VobPayment::IsOnItsWay).
//  2. The store takes the money. The game's own stand-in (sdk/standin/StoreClasses.cpp) first writes the
//     order to a file (OrderBook::Open), so that a paid order isn't lost when the program ends.
//  3. The store reports the order with its callback `onSale` (StandInContext::ReportUntilDelivered), which
//     app/main/Main.cpp connects to Servers::Sold. This calls LocalServer::Sell. If it fails, the store
//     reports the order again after a minute, and after the next start.
//  4. DeliverOrder finds the product's pack, and GivePack gives the player what is in it. The goods and the
//     order's number are saved together: when the store reports an order again, nothing is given twice.
//  5. The server sends the client a MarketPurchaseResultNotify (LocalServer::Core::TellOrders). It repeats
//     this message after each login, until a later request shows that the client has received it.
//  6. Servers::Sold tells the store that the order is delivered (SdkStandIn::Delivered), and the store
//     removes the order's file.
//  7. The client takes over the new data, and raises the event BUY_GIFT_PACK (ItemComponent::OnHandleMsg).
//     VobSDKLogin::OnGameEventOccured then shows the player what he has got.
//
// With servers elsewhere (`--server`) the store sells nothing, since it couldn't report the order.
namespace game::localserver {

// An order that was paid for in the store.
struct StoreOrder {
    int32_t pcId = 0;    // the store's product
    std::string number;  // unique: a second order with the same number is taken for the first one
};

// What a player gets for a purchase. The pack's id also tells whether it is a pass or the growth fund.
struct SoldPack {
    int32_t id = 0;
    std::vector<Msg::PackObjData> objects = {};
    // Given instead of `objects` when a pack of gems is bought for the first time.
    std::vector<Msg::PackObjData> firstTimeObjects = {};
};

// Whether a player is told of an offer when he comes home: in its last three days, and never on his own first
// day, when he has enough to look at.
bool IsAnnounced(const Msg::PlayerData& player, int64_t end, int64_t now);
bool HasVip(const Msg::PlayerData& player, int64_t now);  // his pass is valid
// The pack that this player gets for a product of the store. If the product belongs to an offer, the purchase
// is counted there. None when there is no such product.
std::optional<SoldPack> UnpackProduct(Msg::PlayerData& player, int32_t pcId, int64_t now);
// Returns all that was given.
std::vector<Msg::PackObjData> GivePack(Msg::PlayerData& player, const SoldPack& pack, int64_t now);
// Gives the player what he has paid for, unless he has got it already. False when there is no such product.
bool DeliverOrder(Msg::PlayerData& player, const StoreOrder& order, int64_t now);

}  // namespace game::localserver
