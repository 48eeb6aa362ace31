/*
 * Passes the quest part of a player data message on to QuestData and empties it on a reset. Both
 * overrides deal with QuestData alone and leave the component's lists as they are.
 */
#include "playerdata/QuestComponent.h"

#include "protocol/schema/PlayerData.pb.h"

namespace game {

void QuestComponent::OnReset() { QuestData.Reset(); }

void QuestComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                       bool isForceUpdateData) {
    PlayerQuestDataShadow::CheckAndUpdateDirtyData(QuestData, dataFrom.quest(), syncType, isForceUpdateData);
}

}  // namespace game
