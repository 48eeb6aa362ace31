#pragma once

#include <vector>

#include "framework/dialog/ClosableDialog.h"
#include "game/quest/CirclingDungeon.h"

namespace game {

// What there is to know of a dungeon that can be played again and again: until when, and who is worth more.
class DialogCirclingDungeonInfo : public ClosableDialog {
public:
    DialogCirclingDungeonInfo() : ClosableDialog("okButton", UiSound::Play_ui_select_a, BindTap) {}
    void Setup(const DungeonAreaMst& area);

private:
    engine::Field<CirclingDungeon::CirclingDungeonCharacters> charactersPrefab{this, "charactersPrefab"};
    engine::Field<engine::Text> title{this, "title"}, endTime{this, "endTime"};
    engine::Field<engine::Image> banner{this, "banner"};
};

// What its points bring. The player takes each reward himself.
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
