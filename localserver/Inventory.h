#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What players get and spend, whatever for: draws, packs, mails, missions, battles, buildings.
namespace game::localserver {

Msg::PackObjData MakePackObj(Msg::PackObjType type, int32_t id, int32_t num);

// Gives resources even if the stores have no room for them; see HasRoom and StoreWhatFits.
void Give(Msg::PlayerData& player, const Msg::PackObjData& thing, int64_t now);
// Whether all of them together fit into the stores, and the heroes among them into the player's places.
bool HasRoom(const Msg::PlayerData& player, const std::vector<Msg::PackObjData>& things);
// How many more heroes he has places for; below 0 when he has too many.
int32_t RoomForCharas(const Msg::PlayerData& player);
// Gives as much of a resource as the stores have room for, and tells how much that was.
int32_t StoreWhatFits(Msg::PlayerData& player, Msg::PackObjType type, int32_t num);
// False, and nothing taken, when the player hasn't got as many. Free gems go before paid ones.
bool Take(Msg::PlayerData& player, const Msg::PackObjData& thing);

// What the player's active boost of this BoostItemType adds, in per cent; 0 when none is active.
int32_t BoostOf(const Msg::PlayerData& player, int32_t type, int64_t now);

// Each level that the player reaches gives its reward, and fills up all staminas.
void GiveExperience(Msg::PlayerData& player, int32_t exp, int64_t now);
// Raises the player's experience to the minimum of his level. He can have less after an update that asks more
// for each level.
void RaiseExperienceToLevel(Msg::PlayerData& player);

// `id` is that of the player's record, not of the tables. None when he has no such hero or piece.
Msg::CharaData* FindChara(Msg::PlayerData& player, int32_t id);
Msg::EquipData* FindEquip(Msg::PlayerData& player, int32_t id);

// Gives heroes and equipment new ids if theirs don't fit into a deck. Older versions of the game gave such
// ids.
void RenumberForDecks(Msg::PlayerData& player);

// The ids of a hero and his three pieces of equipment, 0 for none, as a slot of Msg::Deck holds them. Its
// `items` hold the ids of four battle items in the same way.
int64_t PackSlot(const std::array<int32_t, 4>& ids);

// Whether one of the player's decks has the hero or the piece of equipment.
bool IsCharaInDeck(const Msg::PlayerData& player, int32_t id);
bool IsEquipInDeck(const Msg::PlayerData& player, int32_t id);

// The characters in one of the player's decks, in the order of its slots.
std::vector<const Msg::CharaData*> CharasIn(const Msg::PlayerData& player, int32_t deckId);

// A party's power with its equipment, as the client shows it.
int32_t PowerOf(const Msg::PlayerData& player, int32_t deckId);

bool IsEmpty(const Msg::Deck& deck);  // without characters
// Whether the player has this deck, and a character in it.
bool CanFight(const Msg::PlayerData& player, int32_t deckId);

}  // namespace game::localserver
