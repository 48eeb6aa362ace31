/*
 * Bundles achievement, mission and profile records as public fields that other code reads and
 * changes directly. It overrides nothing from PlayerComponent, so resets and updates of the base
 * class reach no field by way of this class.
 */
#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's achievements, missions and statistics.
class ProfileComponent : public PlayerComponent {
public:
    AchievementDataShadowList AchievementList;
    PlayerDailyMissionDataShadow DailyMissionData;
    DailyMissionRecordShadowList DailyMissionRecordList;
    DailyMissionRecordShadowList SevenDaysMissionRecordList;
    ResourceProfileShadow ResourceProfile;
    QuestProfileShadow QuestProfile;
    PvpProfileShadow PvpProfile;
    GuildProfileShadow GuildProfile;
};

}  // namespace game
