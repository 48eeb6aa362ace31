#pragma once

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Things.h"

// What the ends of all battles have in common.
namespace game::localserver {

// Gives as much of a resource as the stores have room for, and tells how much that was.
inline int32_t Store(Call& call, Msg::PackObjType type, int32_t num) {
    const auto& resource = call.player.resource();
    const auto room = [num](int32_t has, int32_t max) { return std::min(num, std::max(max - has, 0)); };
    if (type == Msg::PackObjType_Rice) num = room(resource.rice(), resource.rice_max());
    if (type == Msg::PackObjType_Iron) num = room(resource.iron(), resource.iron_max());
    if (type == Msg::PackObjType_Recruit) num = room(resource.recruit(), resource.recruit_max());
    if (type == Msg::PackObjType_Elixir) num = room(resource.elixir(), resource.elixir_max());
    if (num > 0) Give(call.player, Thing(type, 0, num), call.now);
    return num;
}

// Writes down the player's records, and takes the items that he has used.
template <class Request>
void CountBattle(Msg::PlayerData& player, const Request& request) {
    auto& records = *player.mutable_quest_profile();
    records.set_battle_max_combo(std::max(records.battle_max_combo(), request.max_combo_in_one_turn()));
    records.set_battle_max_erased_block(
        std::max(records.battle_max_erased_block(), request.max_erased_blocks_in_one_turn()));
    if constexpr (requires { request.used_battle_item_record(); }) {
        for (const Msg::IdNumData& used : request.used_battle_item_record())
            for (Msg::ItemData& item : *player.mutable_item_data_list())
                if (item.id() == Msg::BattleItem + used.id())
                    item.set_num(std::clamp(item.num() - used.num(), 0, item.num()));
    }
}

}  // namespace game::localserver
