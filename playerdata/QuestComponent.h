/*
 * Keeps one quest record and several lists of achieved quests and dungeon records as public
 * fields, and takes part in the base class's reset and update through two overrides.
 */
#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// How far the player has come in quests and dungeons.
class QuestComponent : public PlayerComponent {
public:
    PlayerQuestDataShadow QuestData;
    QuestAchievedDataShadowList QuestAchievedList;
    DailyDungeonRecordShadowList DailyDungeonRecordList;
    EventDungeonRecordShadowList EventDungeonRecordList;
    EventDungeonAreaRecordShadowList EventDungeonAreaRecordList;

protected:
    // Both overrides are protected here, so code that holds a QuestComponent can't call them on it
    // directly.
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
};

}  // namespace game
