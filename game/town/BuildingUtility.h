#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"

namespace Msg {
enum BuildingType : int;
}

namespace game {

struct BuildingDataShadow;

// Facts about the player's town. Each call reads the player's data, so call again after a request. Before a
// login the town counts as empty. Times are in seconds, timestamps in milliseconds since 1970-01-01 UTC.
class BuildingUtility {
public:
    // --- How far the town has come ---
    static int32_t SkyPortLevel();  // at least 1
    static int32_t CampResearchLevel();
    static int32_t FactoryResearchLevel();
    static int32_t ForgeResearchLevel();
    static int32_t BuildingResearchLevel();
    static std::shared_ptr<BuildingDataShadow> GetBuildingData(int32_t placeId);
    // The academy and the arena have places of their own. Returns the type that belongs to the place, or
    // UnknownBuildingType for all other places.
    static Msg::BuildingType GetOnlyType(int32_t placeId);
    static int32_t GetRemainingCharaList();  // how many more characters fit; -1 before a login

    // --- Whether the player has as much, and how much he has. True for types and ids below 1. ---
    static bool IsHaveMaterial(int32_t itemId, int32_t num, int32_t& inventory);
    static bool IsHaveResource(int32_t resourceType, int32_t num, int32_t& inventory);
    static bool IsHaveSpace(int32_t resourceType, int32_t num);

    // --- Times ---
    static int32_t GetElapsedTime(int64_t startTime);
    static int32_t GetRemainingTime(int64_t endTime);  // negative once it has passed
    static int64_t GetEndTime(int32_t seconds);
    static std::string SecondToString(int32_t seconds);  // the two largest units: "1d3h", "2m5s"

    // --- Pictures ---
    static std::string GetBuildingPath(std::string_view name);
    // The layout of a building at one of its three stages. Empty for landmarks, whose pictures change by
    // themselves.
    static std::string GetBuildingPath(Msg::BuildingType type, int32_t level);
    static engine::SpriteRef GetSelectBuildingSprite(Msg::BuildingType type);
    // The icon of a resource, by its ResourceType or PackObjType, which use the same numbers; none for all
    // else.
    static engine::SpriteRef GetResourceIcon(int32_t type, bool small);
    static std::string GetResourceIconPath(Msg::BuildingType type);  // of what the building makes
    static std::string GetIslandsResourcePath(int32_t level);
    static std::string GetTempleResourcePath(int32_t level);

    // One of `count` numbers from `min` on that aren't excluded; -1 when there is none left.
    static int32_t ExcludedRandom(int32_t min, int32_t count, const std::vector<int32_t>& exclude);
};

}  // namespace game
