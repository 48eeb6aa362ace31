#pragma once

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What the handlers of the town share.
namespace game::localserver {

// Work with less time left than this (in milliseconds) counts as finished: the client ends it a second early.
constexpr int64_t AlmostOver = 1000;

// None when nothing stands there.
Msg::BuildingData* FindBuilding(Msg::PlayerData& player, int32_t placeId);
bool IsBeingBuilt(const Msg::BuildingData& building);
int32_t HighestLevel(const Msg::PlayerData& player, int32_t buildingType);  // 0 without such a building

// How long work of so many seconds takes this player, whose research makes it shorter. In milliseconds.
int64_t TimeFor(const Msg::PlayerData& player, int32_t seconds, int32_t buffType);
int32_t GetResearchLevel(const Msg::PlayerData& player, int32_t branch);

// Both return false, and take nothing, when the player has less.
bool Pay(Msg::PlayerData& player, int32_t resourceType, int32_t num);
bool PayGems(Msg::PlayerData& player, int32_t num);

// Sets how much fits into the player's stores, by the levels of his buildings and his research.
void UpdateStores(Msg::PlayerData& player);

}  // namespace game::localserver
