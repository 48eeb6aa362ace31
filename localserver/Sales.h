#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

namespace game::localserver {

// What the store tells the server after somebody has paid.
struct Sale {
    int32_t pcId = 0;        // the store's product
    int32_t packId = 0;      // 0: pack and contents as in the tables
    std::string order = {};  // the order's number; each is delivered once
    std::vector<Msg::PackObjData> objects = {};
    // Given instead of `objects` when a pack of gems is bought for the first time.
    std::vector<Msg::PackObjData> firstTimeObjects = {};
};

// Whether a player is told of an offer when he comes home: in its last three days, and never on his own first
// day, when he has enough to look at.
bool IsAnnounced(const Msg::PlayerData& player, int64_t end, int64_t now);
bool HasVip(const Msg::PlayerData& player, int64_t now);  // his pass is valid
// What a product of the store brings this player. If it belongs to an offer, the purchase is counted there.
// Empty when there is no such product.
Sale UnpackProduct(Msg::PlayerData& player, int32_t pcId, int64_t now);
// Gives the player what was bought. Returns all of it.
std::vector<Msg::PackObjData> Deliver(Msg::PlayerData& player, const Sale& sale, int64_t now);
// Delivers an order of the store. When the store repeats an order that the client hasn't been told of yet,
// nothing is given again. False when there is no such product.
bool Serve(Msg::PlayerData& player, const Sale& sale, int64_t now);

}  // namespace game::localserver
