#pragma once

#include "data/playerdata/MessageMap.h"
#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/Records.h"
#include "data/protocol/Stopwatch.h"

namespace Msg {
class DailyDungeon;
class EventDungeon;
}  // namespace Msg

namespace game {

// How far the player has come in quests and dungeons, and which dungeons are open. A quest's id is its area
// times 100 plus its stage.
class QuestComponent : public PlayerComponent {
public:
    PlayerQuestDataShadow QuestData;
    QuestAchievedDataShadowList QuestAchievedList;                // by area
    DailyDungeonRecordShadowList DailyDungeonRecordList;          // by area
    EventDungeonRecordShadowList EventDungeonRecordList;          // by area and difficulty
    EventDungeonAreaRecordShadowList EventDungeonAreaRecordList;  // by area

    // By area. A dungeon that is over may still be listed.
    MessageMap<Msg::DailyDungeon> DailyDungeonList;
    MessageMap<Msg::EventDungeon> EventDungeonList;
    std::shared_ptr<const Msg::DailyDungeon> GetDailyDungeon(int32_t areaId) const {
        return DailyDungeonList.Get(areaId);
    }
    std::shared_ptr<const Msg::EventDungeon> GetEventDungeon(int32_t areaId) const {
        return EventDungeonList.Get(areaId);
    }

    int32_t CurrentQuestId() const { return QuestData.CurrentQuestId; }
    int32_t CurrentQuestArea() const { return CurrentQuestId() / 100; }
    int32_t CurrentQuestStage() const { return CurrentQuestId() % 100; }
    bool IsQuestCleared(int32_t questId) const { return QuestData.QuestIdEx >= questId; }

    int32_t TotalQuestStarNum() const;
    // The quest's three stars, each as 0 or 1 in a byte of its own, the first in the lowest.
    int32_t GetQuestAchievedResult(int32_t questId) const;

    std::shared_ptr<EventDungeonRecordShadow> GetEventDungeonRecord(int32_t areaId, int32_t difficulty) const;
    // A reward's id is its area times 100 plus its number, 1 to 64.
    bool IsEventDungeonRewardTaken(int32_t rewardId) const;

protected:
    bool OnInit() override;
    void OnUpdate() override;
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;

private:
    Stopwatch checkTimer_;  // since ended dungeons were last looked for
};

}  // namespace game
