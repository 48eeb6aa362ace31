#pragma once

#include <functional>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/RecycleListView.h"

namespace game::EventDungeon {

// A quest in the list of its dungeon.
class QuestNode : public engine::ListCell {
public:
    using State = DungeonQuestMst::State;

    std::function<void(const DungeonQuestMst& quest)> OnButtonClick;

    void Setup(const DungeonQuestMst& shown, int index);
    static engine::Color GetColor(State state);

    void Awake() override;

private:
    static void SetItem(engine::Object& cell, const PackObj& reward);
    void SetupScore();
    void ShowDetail(int cell) const;

    engine::Field<engine::Button> btn{this, "btn"};
    engine::Field<engine::Text> stageName{this, "stageName"}, stamina{this, "stamina"}, power{this, "power"};
    engine::Fields<engine::Image> effects{this, "effects"};  // what shows its state by a colour
    engine::Field<engine::Text> stageIndex{this, "stageIndex"};
    engine::Field<engine::Object> starIcon{this, "starIcon"}, lockIcon{this, "lockIcon"};
    engine::Fields<engine::Object> items{this, "items"};
    engine::Field<engine::Object> currentImage{this, "currentImage"}, clearIcon{this, "clearIcon"};
    engine::Field<engine::Image> line{this, "line"};  // from the row above
    engine::Field<engine::Object> scoreGroup{this, "scoreGroup"};
    engine::Field<engine::Text> Score{this, "Score"};
    engine::Field<engine::Image> ScoreIcon{this, "ScoreIcon"};
    engine::Field<engine::Object> stateBase{this, "stateBase"}, clearBase{this, "clearBase"};
    const DungeonQuestMst* quest = nullptr;
};

// The quests of a dungeon at one difficulty. A tap leads to the preparation.
class DungeonQuestView : public engine::Rows<QuestNode, RecycleListView> {
public:
    void SetData(const std::vector<const DungeonQuestMst*>& data) { quests = data; }
    // Scrolls without animation, so that this quest is the first in view.
    void JumpToDataIndex(int index);

    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(quests.size()); }

private:
    engine::Field<QuestNode> questPrefab{this, "questPrefab"};
    std::vector<const DungeonQuestMst*> quests;
};

}  // namespace game::EventDungeon
