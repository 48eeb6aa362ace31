#pragma once

#include <memory>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/scene/SceneController.h"
#include "framework/shared/InputManager.h"
#include "game/quest/DungeonNode.h"
#include "game/quest/DungeonQuestView.h"

namespace game::EventDungeon {

// The map of the dungeons that are open now: those of the day, and those of events. Each leads to the list of
// its quests, in front of the map.
class SceneEventDungeon : public SceneController {
public:
    void OnAwake() override;
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void SetMenu();
    void ShowOpenDungeons();
    DungeonNode* CreateDungeonNode(std::shared_ptr<const IDungeonInfo> info, const DungeonAreaMst& area);
    void ReturnToQuests();

    void ShowDungeon();  // the map, instead of a dungeon's list of quests
    // showQuest shows the list instead of the map. It calls ShowQuest for the parts around the list.
    void ShowQuest(const IDungeonInfo& info, DungeonDifficulty difficulty);
    void showQuest(const DungeonNode& node, DungeonDifficulty difficulty);

    void OnClickDungeon(DungeonNode& node, DungeonDifficulty difficulty);
    void OnTouch(const InputManager::TouchInfo& touch);
    void SetupRewardButton();
    void ShowDetail();
    void ShowReward();
    void CheckTimeLeft();
    void OnBackHome();

    engine::Field<DungeonNode> dungeonPrefab{this, "dungeonPrefab"};
    engine::Field<engine::Object> dungeonNode{this, "dungeonNode"};  // with a place for each priority
    engine::Field<engine::Object> dungeonQuestNode{this, "dungeonQuestNode"};
    engine::Field<engine::Object> questPanel{this, "questPanel"};  // around the list
    engine::Field<DungeonQuestView> dungeonQuestView{this, "dungeonQuestView"};
    engine::Field<engine::Button> btnBackToMap{this, "btnBackToMap"}, btnHome{this, "btnHome"};
    engine::Field<engine::Text> questName{this, "questName"}, timeleft{this, "timeleft"};
    engine::Field<engine::Object> circling{this, "circling"};

    std::vector<engine::Ref<DungeonNode>> dungeonNodes;
    engine::Timer disposable;
    const DungeonAreaMst* currentDungeonArea = nullptr;
};

}  // namespace game::EventDungeon
