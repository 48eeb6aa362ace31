#include "localserver/Sales.h"

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Log.h"
#include "localserver/Inventory.h"
#include "localserver/Times.h"

namespace game::localserver {
namespace {

constexpr int32_t VipPacks = 11, FundPack = 14;  // 11 to 13 are the passes

// A pass that is bought while another one runs makes it longer. The better of the two counts for all the time
// that is left, so that a small pass doesn't make the days of a better one worse.
void StartPass(Msg::PlayerData& player, int32_t type, int64_t now) {
    const bool isRunning = HasVip(player, now);
    Msg::PlayerVipData& vip = *player.mutable_vip_data();
    if (!isRunning) vip.set_vip_start_time(now);
    vip.set_vip_type(isRunning ? std::max(type, vip.vip_type()) : type);
    vip.set_vip_end_time((isRunning ? vip.vip_end_time() : now) + (type == 2 ? 365 : 30) * Day);
    vip.set_vip_next_takable_time(std::max(now, vip.vip_next_takable_time()));
}

// Whether the player has got the goods of this order. Records of earlier versions only have the orders that
// the client wasn't told of yet.
bool IsDelivered(const Msg::PlayerData& player, const std::string& number) {
    return std::ranges::count(player.internal_delivered_order_list(), number) > 0 ||
           std::ranges::count(player.internal_untold_order_list(), number, &Msg::InternalOrder::sn) > 0;
}

// The number is kept after the client knows of the order, too: if the store can't remove the order's file, it
// reports the order again after each start.
void RememberDelivery(Msg::PlayerData& player, const std::string& number) {
    constexpr int MostNumbers = 1000;
    auto& numbers = *player.mutable_internal_delivered_order_list();
    *numbers.Add() = number;
    if (numbers.size() > MostNumbers) numbers.DeleteSubrange(0, numbers.size() - MostNumbers);
}

}  // namespace

bool IsAnnounced(const Msg::PlayerData& player, int64_t end, int64_t now) {
    return now >= player.login_data().create_time() + Day && now < end && now >= end - 3 * Day;
}

bool HasVip(const Msg::PlayerData& player, int64_t now) {
    return player.vip_data().vip_type() >= 1 && now < player.vip_data().vip_end_time();
}

std::vector<Msg::PackObjData> GivePack(Msg::PlayerData& player, const SoldPack& pack, int64_t now) {
    std::vector<Msg::PackObjData> given = pack.objects;
    if (pack.id >= VipPacks && pack.id < FundPack) {
        StartPass(player, pack.id - VipPacks + 1, now);
    } else if (pack.id == FundPack) {
        player.mutable_fund_item_purchase_data()->set_fund_item_purchase_time(now);
    } else if (pack.id >= 1 && pack.id <= 7) {
        auto& personal = *player.mutable_personal_data();
        const int32_t flag = 1 << (Msg::IsGemShopItem1Purchased + pack.id - 1);
        if (!(personal.flags() & flag) && !pack.firstTimeObjects.empty()) given = pack.firstTimeObjects;
        personal.set_flags(personal.flags() | flag);
    }
    for (const Msg::PackObjData& object : given) Give(player, object, now);
    return given;
}

bool DeliverOrder(Msg::PlayerData& player, const StoreOrder& order, int64_t now) {
    if (IsDelivered(player, order.number)) return true;
    const std::optional<SoldPack> pack = UnpackProduct(player, order.pcId, now);
    if (!pack) {
        engine::Log::Error("The shop has no pack for the store's product {0}", order.pcId);
        return false;
    }
    const std::vector<Msg::PackObjData> given = GivePack(player, *pack, now);
    RememberDelivery(player, order.number);
    Msg::InternalOrder& untold = *player.add_internal_untold_order_list();
    untold.set_sn(order.number);
    untold.set_pc_id(order.pcId);
    untold.set_pack_id(pack->id);
    untold.mutable_obj_list()->Assign(given.begin(), given.end());
    return true;
}

}  // namespace game::localserver
