#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "data/masterdata/DailyMissionDataManager.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "framework/scene/SceneController.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/CustomToggleGroup.h"
#include "game/assets/AsyncImage.h"
#include "game/reward/BaseRewardIconView.h"

namespace game::item {

// A mission of the day, or of the first week.
using Mission = std::variant<const DailyMissionMst*, const SevenDaysMissionMst*>;

// A row with a mission: the player's progress, the reward, and a button that takes the reward, or leads to
// the screen where he can fulfil the mission.
class DailyMissionListView : public engine::ListCell {
public:
    std::function<void(const Mission& mission)> OnClickButton;

    void Setup(const Mission& mission);
    void Awake() override;

private:
    void ShowProgress(int32_t value, int32_t target, bool isOpen);

    engine::Field<engine::Text> title{this, "title"}, point{this, "point"},
        progressText{this, "progressText"}, buttonText{this, "buttonText"};
    engine::Field<engine::Image> button{this, "button"}, progressBar{this, "progressBar"},
        _icon{this, "_icon"};
    AsyncImage finishIcon{this, "finishIcon"};
    engine::Field<engine::Object> finish{this, "finish"}, starObject{this, "starObject"};
    engine::Field<BaseRewardIconView> rewardObject{this, "rewardObject"};
    engine::Setting<std::string> spriteNormalBtn{this, "spriteNormalBtn"},
        spriteSelectBtn{this, "spriteSelectBtn"};
    Mission mst;
};

// The missions, on two boards. Daily missions bring points, and points bring rewards. The missions of a new
// player's first week have a tab for each day.
class SceneDailyMission : public SceneController, public engine::Rows<DailyMissionListView> {
public:
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
    void Update() override;

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(missions_.size()); }

private:
    enum class Mode { Normal = 0, Days = 1 };
    static constexpr int SevenDays = 7;

    // A reward on the bar of the day's points.
    struct RewardIcon {
        engine::Ref<engine::Object> go;
        const DailyMissionBounsMst* mst;

        void Setup() const;
    };

    void BindButtons();
    void LoadPictures();
    void Refresh(bool isUseAnimation, float duration);
    void RefreshDaily(float duration);
    void RefreshDays();
    void MakeRewardIcons(int32_t maxPoint);
    void ShowList(engine::RecyclingList& list, std::vector<Mission> missions, bool isUseAnimation);
    engine::Object* TabOf(int day) const;

    void OnClickMission(const Mission& mission);
    void OnClickRewardIcon(const RewardIcon& icon);
    engine::Routine FinishDailyMissionTask(int32_t missionId);
    engine::Routine Finish7DaysMissionTask(int32_t missionId, PackObj reward);
    engine::Routine TakeRewards(std::vector<RewardIcon> icons);
    void GetAllReward();
    engine::Routine BeginNewDay();  // waits for the new day's missions, and shows them

    engine::Field<engine::Object> normalMissionBase{this, "normalMissionBase"},
        daysMissionBase{this, "daysMissionBase"}, sevenBG{this, "sevenBG"},
        rewardPrefab{this, "rewardPrefab"};
    engine::Field<engine::Button> specialBtn{this, "specialBtn"}, dailyBtn{this, "dailyBtn"},
        startBtn{this, "startBtn"}, btnHome{this, "btnHome"}, btnAllReward{this, "btnAllReward"},
        charaInfo{this, "charaInfo"};
    engine::Field<CustomToggleGroup> _daysTabGroup{this, "_daysTabGroup"};
    engine::Field<CustomButton> lastReward{this, "lastReward"};
    engine::Field<engine::RecyclingList> dailyScroller{this, "dailyScroller"},
        daysScroller{this, "daysScroller"};
    engine::Field<DailyMissionListView> cellPrefab{this, "cellPrefab"};
    engine::Field<engine::Image> progressBar{this, "Fill"};
    AsyncImage SevenDaysTitle{this, "SevenDaysTitle"},
        SevenDaysLastRewardCharacter{this, "SevenDaysLastRewardCharacter"};
    engine::Field<engine::Text> currentPoint{this, "currentPoint"}, remainTime{this, "remainTime"},
        remainTime7Days{this, "remainTime7Days"}, progress{this, "progress"};
    engine::Setting<std::string> openIcon{this, "openIcon"}, closeIcon{this, "closeIcon"};

    Mode mode = Mode::Days;
    int currentDay = 1;
    std::vector<Mission> missions_;
    std::vector<RewardIcon> rewardIcons;
    engine::Tween filling_;
    int64_t nextAutoRefreshTime = 0;
    bool wait = false;  // BeginNewDay is running
};

}  // namespace game::item
