/*
 * Copies a battle's parameters and counters into whichever protobuf request the caller names; each
 * block is compiled only if Message has the tested setter, so one template serves messages with
 * different fields.
 */
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/shared/PuzzleParameter.h"

namespace game {

// What the server is told about a battle. Make fills in those fields that the request's message has.
struct BattleReport {
    // The battle and the item list are held by reference, so both must outlive the report; the two
    // maxima are copies.
    const PuzzleParameter& battle;
    int32_t maxCombo, maxPieceErased;                           // in one turn
    const std::vector<std::pair<int32_t, int32_t>>& usedItems;  // ids and numbers

    template <class Message>
    Message Make() const {
        Message message;
        // Only set_quest_type is tested, yet the block sets the id too, so a message with the
        // first setter needs both.
        if constexpr (requires { message.set_quest_type({}); }) {
            message.set_quest_type(battle.IsDungeon() ? battle.Dungeon->QuestType
                                                      : Msg::QuestType_NormalQuest);
            message.set_quest_id(battle.IsDungeon() ? battle.Dungeon->Id : battle.QuestId);
        }
        if constexpr (requires { message.set_pvp_target_vobid(0); })
            message.set_pvp_target_vobid(battle.PeerId);
        if constexpr (requires { message.set_boss_id(0); }) message.set_boss_id(battle.TitanId);
        if constexpr (requires { message.set_max_combo_in_one_turn(0); }) {
            message.set_max_combo_in_one_turn(maxCombo);
            message.set_max_erased_blocks_in_one_turn(maxPieceErased);
        }
        if constexpr (requires { message.add_used_battle_item_record(); }) {
            // Pairs are copied in order without merging: (7, 1) and (7, 2) give two records.
            for (const auto& [id, num] : usedItems) {
                Msg::IdNumData& used = *message.add_used_battle_item_record();
                used.set_id(id);
                used.set_num(num);
            }
        }
        return message;
    }
};

}  // namespace game
