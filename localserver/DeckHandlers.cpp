/*
 * Stores the parties a player puts together, sets and clears the locks of his equipment, and gives
 * a player his first equipment and battle items. A deck arrives with a field for each character
 * and piece of equipment; SlotsOf arranges them in rows, Check tests these against what the player
 * owns, and SetDeck packs each row into one value of the stored deck. An id of 0 stands for an
 * empty place throughout.
 */
#include <algorithm>
#include <array>
#include <set>

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Accounts.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"

// Parties and the locks of equipment.
namespace game::localserver {
namespace {

constexpr size_t LongestName = 48;  // bytes

// Character and equipment of each slot, as a deck packs them.
using Slots = std::array<std::array<int32_t, 4>, 5>;

// The character must come first in each row, followed by its three pieces of equipment: Check
// tells them apart by position, and PackSlot gets the rows in this order.
Slots SlotsOf(const Msg::DeckSetting& deck) {
    return {{{deck.chara1_id(), deck.chara1_equip1_id(), deck.chara1_equip2_id(), deck.chara1_equip3_id()},
             {deck.chara2_id(), deck.chara2_equip1_id(), deck.chara2_equip2_id(), deck.chara2_equip3_id()},
             {deck.chara3_id(), deck.chara3_equip1_id(), deck.chara3_equip2_id(), deck.chara3_equip3_id()},
             {deck.chara4_id(), deck.chara4_equip1_id(), deck.chara4_equip2_id(), deck.chara4_equip3_id()},
             {deck.chara5_id(), deck.chara5_equip1_id(), deck.chara5_equip2_id(), deck.chara5_equip3_id()}}};
}

// Returns the first problem found. Characters and equipment must belong to the player and may
// appear once in the whole deck: rows {7, 21, 0, 0} and {8, 21, 0, 0} fail at the second 21. A row
// such as {0, 21, 0, 0} is invalid too, since equipment needs a character to wear it.
Msg::ResultCode Check(const Msg::PlayerData& player, const Msg::DeckSetting& deck, const Slots& slots) {
    std::set<int32_t> charas, equips, items;
    for (const auto& slot : slots) {
        if (slot[0] != 0 && !FindById(player.chara_data_list(), slot[0])) return Msg::InvalidRequest;
        if (slot[0] != 0 && !charas.insert(slot[0]).second) return Msg::DeckCharaOrEquipenmtCanBeSetOnlyOnce;
        for (size_t i = 1; i < slot.size(); ++i) {
            if (slot[i] == 0) continue;
            if (slot[0] == 0 || !FindById(player.equip_data_list(), slot[i])) return Msg::InvalidRequest;
            if (!equips.insert(slot[i]).second) return Msg::DeckCharaOrEquipenmtCanBeSetOnlyOnce;
        }
    }
    // Several places may be empty, so 0 is never entered in the set.
    for (const int32_t item : {deck.item1_id(), deck.item2_id(), deck.item3_id(), deck.item4_id()})
        if (item != 0 && !items.insert(item).second) return Msg::SpecifiedBattleItemIsAlreadySelected;
    return deck.name().size() > LongestName ? Msg::DeckNameIsTooLong : Msg::Success;
}

Msg::ResultCode SetDeck(Call& call, const Msg::SetDeckReq& request, Msg::SetDeckAns&) {
    auto& decks = *call.player.mutable_deck_list();
    for (const Msg::DeckSetting& setting : request.deck_list()) {
        const Slots slots = SlotsOf(setting);
        // Checked before FindOrAdd, so that a refused deck doesn't leave an empty entry behind.
        if (const auto result = Check(call.player, setting, slots); result != Msg::Success) return result;
        Msg::Deck& deck = FindOrAdd(decks, &Msg::Deck::id, &Msg::Deck::set_id, setting.deck_id());
        deck.set_name(setting.name());
        deck.set_slot1(PackSlot(slots[0]));
        deck.set_slot2(PackSlot(slots[1]));
        deck.set_slot3(PackSlot(slots[2]));
        deck.set_slot4(PackSlot(slots[3]));
        deck.set_slot5(PackSlot(slots[4]));
        deck.set_items(
            PackSlot({setting.item1_id(), setting.item2_id(), setting.item3_id(), setting.item4_id()}));
    }
    // Comes after the loop, so a deck saved by this very request can be chosen for defence. With 0
    // the check is skipped and the choice is cleared.
    if (request.defense_deck_id() != 0 && !CanFight(call.player, request.defense_deck_id()))
        return Msg::DefenseCanNotBeSetOnEmptyDeck;
    call.player.mutable_battle()->set_defense_deck_id(request.defense_deck_id());
    return Msg::Success;
}

Msg::ResultCode LockEquipment(Call& call, const Msg::LockEquipmentReq& request, Msg::LockEquipmentAns&) {
    const auto set = [&](const auto& ids, bool isLocked) {
        return std::ranges::all_of(ids, [&](int32_t id) {
            Msg::EquipData* equip = FindEquip(call.player, id);
            if (!equip) return false;
            equip->set_flags(isLocked ? equip->flags() | Msg::EquipFlags_IsLock
                                      : equip->flags() & ~Msg::EquipFlags_IsLock);
            return true;
        });
    };
    // Stops at the first id that the player doesn't own. Unlocking comes second, so it wins for an
    // id in both lists; empty lists count as success.
    return set(request.locking_equipment_id_list(), true) && set(request.unlocking_equipment_id_list(), false)
               ? Msg::Success
               : Msg::InvalidRequest;
}

}  // namespace

void GiveFirstEquipment(Msg::PlayerData& player, int64_t now) {
    // 1001 is listed twice, so six pieces of five kinds are given.
    for (const int32_t equip : {1001, 1002, 1003, 2001, 2002, 1001})
        Give(player, MakePackObj(Msg::PackObjType_Equipment, equip, 1), now);
    for (const int32_t item : {1, 2, 3}) Give(player, MakePackObj(Msg::PackObjType_BattleItem, item, 3), now);
}

void AddDeckHandlers(Handlers& handlers) {
    handlers.Add(SetDeck);
    handlers.Add(LockEquipment);
}

}  // namespace game::localserver
