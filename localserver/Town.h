#pragma once

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What the handlers of the town share.
namespace game::localserver {

// What counts as over: the client ends things when less than a second is left.
constexpr int64_t AlmostOver = 1000;

// None when nothing stands there.
Msg::BuildingData* FindBuilding(Msg::PlayerData& player, int32_t placeId);
bool IsBeingBuilt(const Msg::BuildingData& building);
int32_t HighestLevel(const Msg::PlayerData& player, int32_t buildingType);  // 0 without such a building

// In milliseconds, with what the player has researched.
int64_t TimeFor(const Msg::PlayerData& player, int32_t seconds, int32_t buffType);
int32_t GetResearchLevel(const Msg::PlayerData& player, int32_t branch);

bool Pay(Msg::PlayerData& player, int32_t resourceType, int32_t num);
bool PayGems(Msg::PlayerData& player, int32_t num);

// How much fits into the player's stores follows from the buildings.
void UpdateStores(Msg::PlayerData& player);

}  // namespace game::localserver
