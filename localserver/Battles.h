#pragma once

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"

// What the ends of all battles have in common.
namespace game::localserver {

// Updates the player's longest combo and most pieces erased in a turn, and takes the items that he has used.
template <class Request>
void RecordBattle(Msg::PlayerData& player, const Request& request) {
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
