#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "framework/shared/Constants.h"

namespace game {

// All areas exist in two modes: Normal, and Hard. Hard areas have the ids after those of the Normal ones.
struct QuestMode {
    static constexpr int32_t Areas = Constants::LAST_NORMAL;  // of each mode
    static bool IsHard(int32_t areaId) { return areaId > Areas; }

    static engine::Color NameColor(bool isHard);  // of an area's name

    static int StarCount(int32_t questId);            // of three, that the player has
    static bool HasStar(int32_t questId, int index);  // one of them
};

}  // namespace game
