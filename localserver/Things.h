#pragma once

#include <algorithm>
#include <cstdint>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What players get and spend, whatever for: draws, packs, mails, missions, battles, buildings.
namespace game::localserver {

Msg::PackObjData Thing(Msg::PackObjType type, int32_t id, int32_t num);

// Resources go beyond the storage's room here; whoever must not waste any looks before.
void Give(Msg::PlayerData& player, const Msg::PackObjData& thing, int64_t now);
// False, and nothing taken, when the player hasn't got as many. Free gems go before paid ones.
bool Take(Msg::PlayerData& player, const Msg::PackObjData& thing);

// The levels that it brings give what they promise, and a full stamina.
void GiveExperience(Msg::PlayerData& player, int32_t exp, int64_t now);

// By the player's own ids; none when he hasn't got it.
Msg::CharaData* FindChara(Msg::PlayerData& player, int32_t id);
Msg::EquipData* FindEquip(Msg::PlayerData& player, int32_t id);

bool IsEmpty(const Msg::Deck& deck);  // without characters
// Whether the player has such a deck, with somebody in it.
bool CanFight(const Msg::PlayerData& player, int32_t deckId);

// In a list that goes by areas; none when the area isn't in it.
template <class List>
auto* FindArea(List& list, int32_t areaId) {
    const auto found =
        std::ranges::find_if(list, [areaId](const auto& entry) { return entry.area_id() == areaId; });
    return found == list.end() ? nullptr : &*found;
}

}  // namespace game::localserver
