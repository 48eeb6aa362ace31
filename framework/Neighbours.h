#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"

namespace game {

class DungeonQuestMst;
class NormalQuestMst;

// What the framework asks of the rooms that are built on it. Each room puts its functions here at the start;
// without them the framework goes on with what it has.
struct Neighbours {
    // --- The master data ---
    std::function<std::string(int32_t languageIndex, std::string_view textId, bool& isExist)> GetLocalizeText;

    struct Wave {
        int32_t WaveType = 0;
        std::vector<int32_t> MonsterIds;
    };
    struct QuestId {
        int32_t AreaId = 1, QuestId = 101;
    };
    std::function<QuestId()> FirstQuest;
    std::function<const NormalQuestMst*(int32_t areaId, int32_t questId)> GetNormalQuestMst;
    std::function<std::vector<Wave>(const NormalQuestMst& quest)> QuestWaves;
    std::function<std::vector<Wave>(const DungeonQuestMst& quest)> DungeonWaves;

    std::function<int32_t()> DailyDungeonUnlock;  // the quest area that opens the event map

    // --- Start-up and content ---
    std::function<std::string()> ResourcesUrl;  // the content server's base address

    // --- The battle's view ---
    std::function<engine::SpriteRef(const NormalQuestMst& quest)> QuestBackground;  // by day or by night
    std::function<engine::SpriteRef()> DungeonBackground;

    static Neighbours& Get();
};

}  // namespace game
