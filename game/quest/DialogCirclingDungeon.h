#pragma once

#include <vector>

#include "framework/dialog/ClosableDialog.h"
#include "game/quest/CirclingDungeon.h"

namespace game {

// Information about a circling dungeon: until when it is open, and which characters earn more points.
class DialogCirclingDungeonInfo : public ClosableDialog {
public:
    DialogCirclingDungeonInfo() : ClosableDialog("okButton", UiSound::Play_ui_select_a, BindTap) {}
    void Setup(const DungeonAreaMst& area);

private:
    engine::Field<CirclingDungeon::CirclingDungeonCharacters> charactersPrefab{this, "charactersPrefab"};
    engine::Field<engine::Text> title{this, "title"}, endTime{this, "endTime"};
    engine::Field<engine::Image> banner{this, "banner"};
};

// The rewards for a circling dungeon's points. The player takes each reward with a button.
class DialogCirclingDungeonRewardList : public ClosableDialog {
public:
    DialogCirclingDungeonRewardList() : ClosableDialog("okButton", UiSound::Play_ui_select_a, BindTap) {}
    static int32_t PointsIn(const DungeonAreaMst& area);  // the player's

    void Setup(const DungeonAreaMst& area);
    void Refresh();

private:
    void OnClick(const EventDungeonReward& reward);
    engine::Routine TakeEventDungeonPointReward(const EventDungeonReward* reward);

    engine::Field<engine::Text> totalScore{this, "totalScore"};
    engine::Field<engine::Object> contentRect{this, "contentRect"};
    engine::Field<CirclingDungeon::CirclingDungeonReward> rewardListitem{this, "rewardListitem"};
    std::vector<engine::Ref<CirclingDungeon::CirclingDungeonReward>> rewards;
    const DungeonAreaMst* currentDungeonArea = nullptr;
};

}  // namespace game
