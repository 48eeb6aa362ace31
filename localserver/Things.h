#pragma once

#include <cstdint>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What players get and spend, whatever for: draws, packs, mails, missions, battles, buildings.
namespace game::localserver {

Msg::PackObjData Thing(Msg::PackObjType type, int32_t id, int32_t num);

// Resources go beyond the storage's room here; whoever must not waste any looks before.
void Give(Msg::PlayerData& player, const Msg::PackObjData& thing, int64_t now);
// Whether all of them together fit into the stores, and the heroes among them into the player's places.
bool HasRoom(const Msg::PlayerData& player, const std::vector<Msg::PackObjData>& things);
// How many more heroes he has places for; below 0 when he has too many.
int32_t RoomForCharas(const Msg::PlayerData& player);
// Gives as much of a resource as the stores have room for, and tells how much that was.
int32_t Store(Msg::PlayerData& player, Msg::PackObjType type, int32_t num);
// False, and nothing taken, when the player hasn't got as many. Free gems go before paid ones.
bool Take(Msg::PlayerData& player, const Msg::PackObjData& thing);

// What an item adds for some hours, in per cent, by BoostItemType; 0 when none works now.
int32_t BoostOf(const Msg::PlayerData& player, int32_t type, int64_t now);

// The levels that it brings give what they promise, and fill up all staminas.
void GiveExperience(Msg::PlayerData& player, int32_t exp, int64_t now);
// To what the player's level begins with. He has less when the levels have become steeper.
void LiftExperience(Msg::PlayerData& player);

// By the player's own ids; none when he hasn't got it.
Msg::CharaData* FindChara(Msg::PlayerData& player, int32_t id);
Msg::EquipData* FindEquip(Msg::PlayerData& player, int32_t id);

// Those in one of his decks, in the order of its slots.
std::vector<const Msg::CharaData*> CharasIn(const Msg::PlayerData& player, int32_t deckId);

// How strong a party is, with what it wears: as the player sees it.
int32_t PowerOf(const Msg::PlayerData& player, int32_t deckId);

bool IsEmpty(const Msg::Deck& deck);  // without characters
// Whether the player has such a deck, with somebody in it.
bool CanFight(const Msg::PlayerData& player, int32_t deckId);

}  // namespace game::localserver
