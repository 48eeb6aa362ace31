#pragma once

#include <cstdint>
#include <optional>

#include "data/playerdata/Records.h"

namespace Msg {
enum AchievementType : int;
}

namespace game {

// The records in which most achievements are counted, wherever they are kept.
struct AchievementRecords {
    int32_t playerLevel;
    const PlayerAcademyDataShadow& academy;
    const ResourceProfileShadow& resources;
    const QuestProfileShadow& quests;
    const PvpProfileShadow& pvp;
    const GuildProfileShadow& guild;

    // None for types that these records don't count.
    std::optional<int64_t> Count(Msg::AchievementType type) const;
};

}  // namespace game
