#include "localserver/Sales.h"

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/Log.h"

namespace game::localserver {
namespace {

constexpr int32_t VipPacks = 11, FundPack = 14;  // 11 to 13 are the passes
constexpr int64_t Day = 86'400'000;              // milliseconds

void AddItem(Msg::PlayerData& player, int32_t id, int32_t num) {
    for (Msg::ItemData& item : *player.mutable_item_data_list())
        if (item.id() == id) return item.set_num(item.num() + num);
    Msg::ItemData& item = *player.add_item_data_list();
    item.set_id(id);
    item.set_num(num);
}

void AddCharacters(Msg::PlayerData& player, int32_t mstId, int32_t num) {
    int64_t last = 0;
    for (const Msg::CharaData& chara : player.chara_data_list()) last = std::max<int64_t>(last, chara.id());
    for (int32_t i = 0; i < num; ++i) {
        Msg::CharaData& chara = *player.add_chara_data_list();
        chara.set_id(++last);
        chara.set_chara_mst_id(mstId);
        chara.set_level(1);
        chara.set_skill_level(1);
    }
}

void Give(Msg::PlayerData& player, const Msg::PackObjData& object) {
    auto& base = *player.mutable_base_data();
    auto& resource = *player.mutable_resource();
    const int32_t num = object.num();
    switch (object.type()) {
        case Msg::PackObjType_Rice:
            return resource.set_rice(resource.rice() + num);
        case Msg::PackObjType_Iron:
            return resource.set_iron(resource.iron() + num);
        case Msg::PackObjType_Recruit:
            return resource.set_recruit(resource.recruit() + num);
        case Msg::PackObjType_Elixir:
            return resource.set_elixir(resource.elixir() + num);
        case Msg::PackObjType_Gem:
            return base.set_free_gem(base.free_gem() + num);
        case Msg::PackObjType_PaidGem:
            return base.set_paid_gem(base.paid_gem() + num);
        case Msg::PackObjType_Material:
            return AddItem(player, Msg::Material + object.id(), num);
        case Msg::PackObjType_GeneralItem:
            return AddItem(player, Msg::GeneralItem + object.id(), num);
        case Msg::PackObjType_BattleItem:
            return AddItem(player, Msg::BattleItem + object.id(), num);
        case Msg::PackObjType_Character:
            return AddCharacters(player, object.id(), num);
        default:
            engine::Log::Error("The local server can't give things of the kind {0}",
                               static_cast<int>(object.type()));
    }
}

void StartPass(Msg::PlayerVipData& vip, int32_t type, int64_t now) {
    const int64_t start = std::max(now, vip.vip_end_time());  // a second pass follows the first
    vip.set_vip_type(type);
    if (vip.vip_end_time() < now) vip.set_vip_start_time(now);
    vip.set_vip_end_time(start + (type == 2 ? 365 : 30) * Day);
    vip.set_vip_next_takable_time(std::max(now, vip.vip_next_takable_time()));
}

}  // namespace

std::vector<Msg::PackObjData> Deliver(Msg::PlayerData& player, const Sale& sale, int64_t now) {
    std::vector<Msg::PackObjData> given = sale.objects;
    if (sale.packId >= VipPacks && sale.packId < FundPack) {
        StartPass(*player.mutable_vip_data(), sale.packId - VipPacks + 1, now);
    } else if (sale.packId == FundPack) {
        player.mutable_fund_item_purchase_data()->set_fund_item_purchase_time(now);
    } else if (sale.packId >= 1 && sale.packId <= 7) {
        auto& personal = *player.mutable_personal_data();
        const int32_t flag = 1 << (Msg::IsGemShopItem1Purchased + sale.packId - 1);
        if (!(personal.flags() & flag) && !sale.firstTimeObjects.empty()) given = sale.firstTimeObjects;
        personal.set_flags(personal.flags() | flag);
    }
    for (const Msg::PackObjData& object : given) Give(player, object);
    return given;
}

}  // namespace game::localserver
