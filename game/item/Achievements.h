#pragma once

#include <functional>
#include <vector>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/scene/SceneController.h"
#include "framework/widget/CustomToggleGroup.h"
#include "framework/widget/LocalizeText.h"
#include "framework/widget/RecycleListView.h"
#include "game/reward/BaseRewardIconView.h"

namespace game::item {

// A row with an achievement: the tier that the player works on, how far he is, and a button that takes the
// rewards, or leads to the screen where he can go on.
class AchievementListView : public engine::ListCell {
public:
    using Action = std::function<void()>;

    // With AchievementType_Unknown the row is blank. `dialogClosedAction` runs after the player has taken
    // the rewards and closed the dialog that shows them.
    void SetupAchievementListView(Msg::AchievementType type, bool isRecommend, Action dialogClosedAction);
    void Awake() override;

private:
    using Result = AchievementExMstDataManager::CurrentAchievementResult;

    Result CurrentResult() const;
    void ShowProgress(const Result& result);
    void ShowRewards(const std::vector<PackObj>& rewards);
    void SetTierIcon(int32_t step, int32_t tierMax);
    std::vector<Msg::PackObjData> Rewards() const;
    void OnReceive();
    engine::Routine OnReceiveAchievement();

    engine::Field<engine::Image> _icon{this, "_icon"}, _progressBar{this, "_progressBar"};
    engine::Field<LocalizeText> _title{this, "_title"}, _description{this, "_description"};
    engine::Field<engine::Button> _transitionButton{this, "_transitionButton"},
        _recieveButton{this, "_recieveButton"};
    engine::Field<engine::Object> _achivement{this, "_achivement"}, _rewardListRoot{this, "_rewardListRoot"},
        _tierIcons{this, "_tierIcons"}, _recommendImage{this, "_recommendImage"},
        _progressBase{this, "_progressBase"}, _rewardBase{this, "_rewardBase"};
    engine::Field<engine::Text> _progressNum{this, "_progressNum"}, _tierCount{this, "_tierCount"};
    std::vector<engine::Ref<AchievementReward>> _rewardItemList;
    Msg::AchievementType _achivementType{};
    Action _dialogCloseAction;
};

// Asks before the player takes the rewards of an achievement that don't fit into his stores.
class DialogAchievementDetail : public DialogBehaviour {
public:
    // `onReceive` runs when the player takes the rewards all the same, and the dialog has closed.
    void Set(Msg::AchievementType achievementType, const std::vector<Msg::PackObjData>& rewards,
             Action onReceive);
    void Init() override;

private:
    engine::Field<engine::Button> _cancelButton{this, "_cancelButton"},
        _receiveButton{this, "_receiveButton"};
    engine::Field<AchievementListView> _detail{this, "_detail"};
    engine::Fields<engine::Object> _overflows{this, "_overflow"};
    Action _receiveAction;
};

// The achievements of a category. The recommended one, which the player can reach soon, comes first.
class AchievementTopView : public engine::Rows<AchievementListView, RecycleListView> {
public:
    void Setup();

    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(shown_.size()); }

private:
    engine::Field<CustomToggleGroup> _tabToggleGroup{this, "_tabToggleGroup"};
    int32_t _currentToggleIndex = 0;           // the category, in the tables' order
    std::vector<Msg::AchievementType> shown_;  // with a blank row at the end
    Msg::AchievementType recommended_{};
    bool wasShown_ = false;
};

class SceneAchievement : public SceneController {
public:
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<AchievementTopView> _topView{this, "_topView"};
    engine::Field<engine::Button> _btnHome{this, "_btnHome"};
};

}  // namespace game::item
