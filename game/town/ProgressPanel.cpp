/*
 * Shows how long a construction, an upgrade or a task still takes, as text and as a filling bar.
 * The methods for real progress remember the place, position the panel, read the whole duration
 * into WaitTime and start a timer routine. That routine reads the time left, hands it to
 * UpdateTime and waits for the clock to reach the next update, until nothing is left. WaitTime has
 * to be known before the first update, since the fill is worked out from it. The tutorial methods
 * start no timer.
 */
#include "game/town/ProgressPanel.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"

using engine::Vec2;

namespace game {

void ProgressPanel::Awake() { BuildingCamera::ScaleWithView(*this, {&GetObject()}); }

// --- What it shows ---------------------------------------------------------------------------------------

void ProgressPanel::Place(Vec2 position, Action skipAction) {
    GetObject().place.SetWorldPosition(position);
    BindTap(*_skipButton, std::move(skipAction));
    // The builder image is hidden on each placement, so Place has to run before ShowBuilders,
    // which may switch it on again.
    _builderImage->GetObject().SetActive(false);
}

void ProgressPanel::ShowLevels(int32_t level) {
    // Passing 0 hides the level display, which is how constructions and tasks show none.
    _levelObject->SetActive(level >= 1);
    _currentLevelText->SetText(std::to_string(level));
    _nextLevelText->SetText(std::to_string(level + 1));
}

void ProgressPanel::ShowBuilders() {
    BuildingManager* town = BuildingManager::Instance();
    if (!town) return;
    if (town->IsMultibuilding()) {
        _builderImage->GetObject().SetActive(true);
        _builderText->SetText("");
    }
    town->SetBuilderCount();
}

void ProgressPanel::SetConstructProgress(int32_t placeId, Vec2 position, Action skipAction) {
    SetUpgradeProgress(placeId, position, std::move(skipAction));
    ShowLevels(0);
    const auto record = BuildingUtility::GetBuildingData(placeId);
    const TimeSpan left = BuildingMstDataManager::GetBuildingUpgradeLeftTime(record.get());
    // UpgradeTimer has been started already, but it waits a frame before its first update. The
    // flag is therefore set in time to keep UpdateProgress from overwriting the tween's fill.
    fillsByItself_ = true;
    _progressImage->SetFill(0);
    // The tween is one second shorter than the time left, so the bar is full just before the timer
    // ends: 60 seconds left give a tween of 59.
    engine::Tweens::Fill(*_progressImage, 1, static_cast<float>(left.TotalSeconds()) - 1)
        .SetEase(engine::Ease::Linear);
}

void ProgressPanel::SetUpgradeProgress(int32_t placeId, Vec2 position, Action skipAction) {
    placeId_ = placeId;
    Place(position, std::move(skipAction));
    const auto record = BuildingUtility::GetBuildingData(placeId);
    // The duration belongs to the level being built, so a building at level 4 looks up the row for
    // 5. Without a record or a row WaitTime becomes 0 and the bar stays empty.
    const UpgradeMst* row = record ? BuildingRules().GetUpgradeMst(record->Type, record->Level + 1) : nullptr;
    WaitTime = row ? row->Time : 0;
    ShowLevels(record ? record->Level : 0);
    ShowBuilders();
    StartRoutine(UpgradeTimer());
}

void ProgressPanel::SetTaskProgress(int32_t placeId, Vec2 position, Action skipAction) {
    placeId_ = placeId;
    Place(position, std::move(skipAction));
    ShowLevels(0);
    // Reads the place from placeId_, which must be set before this call.
    ReadTaskTime();
    StartRoutine(TaskTimer());
}

void ProgressPanel::SetConstructProgressTutorial(Vec2 position, Action skipAction) {
    Place(position, std::move(skipAction));
    GetObject().SetActive(false);  // building takes no time in the tutorial
}

void ProgressPanel::SetUpgradeProgressTutorial(int32_t level, Vec2 position, Action skipAction) {
    Place(position, std::move(skipAction));
    _timeObject->SetActive(false);
    ShowLevels(level);
}

void ProgressPanel::RefreshBuilderCount(int32_t count) {
    _builderImage->GetObject().SetActive(true);
    _builderText->SetText(engine::Format("{0} / 2", count));
}

float ProgressPanel::Bottom() const {
    Vec2 corners[4];
    _skipButton->GetObject().place.WorldCorners(corners);
    // Relies on WorldCorners putting a bottom corner first.
    return corners[0].y;
}

// --- The time --------------------------------------------------------------------------------------------

float ProgressPanel::GetIntervalTime(TimeSpan left) {
    // Two days left update hourly, two hours every minute and half an hour every second. The
    // comparisons are strict, so exactly one hour already counts in seconds.
    return left > TimeSpan::FromDays(1) ? 3600.f : left > TimeSpan::FromHours(1) ? 60.f : 1.f;
}

void ProgressPanel::ReadTaskTime() {
    const auto record = BuildingUtility::GetBuildingData(placeId_);
    const auto& rules = BuildingRules();
    // An academy task's time is looked up from its id and value together. Other buildings have a
    // time for one piece, which is multiplied: 5 pieces of 60 seconds make 300.
    WaitTime = !record ? 0
               : record->Type == Msg::Academy
                   ? rules.GetAcademyResearchRequiredTime(record->TaskId, record->TaskValue)
                   : rules.GetBuildingMakingRequiredTime(record->Type, record->TaskId) * record->TaskValue;
}

void ProgressPanel::UpdateTime(TimeSpan left) {
    _timeText->SetText(DateTimeUtil::TimeToText(left));
    if (!fillsByItself_) UpdateProgress(left);
    OnTimeChanged(left);
}

void ProgressPanel::UpdateProgress(TimeSpan left) {
    const auto whole = static_cast<float>(WaitTime);
    const auto passed = whole - static_cast<float>(left.TotalSeconds());
    // With 300 seconds in all and 75 left, 225 / 300 fills the bar to 0.75. The test for 0
    // prevents a division by zero, and the clamp covers a time left that is negative or longer
    // than WaitTime.
    _progressImage->SetFill(WaitTime > 0 ? engine::Clamp01(passed / whole) : 0);
}

// Both timers go by the clock, since the game's own time stands still while the device sleeps.
engine::Routine ProgressPanel::UpgradeTimer() {
    co_await engine::NextFrame();
    while (true) {
        // The record is fetched again in each round, so a changed end time shows at the next
        // update.
        const TimeSpan left = BuildingMstDataManager::GetBuildingUpgradeLeftTime(
            BuildingUtility::GetBuildingData(placeId_).get());
        UpdateTime(left);
        // The check comes after UpdateTime, so the text and OnTimeChanged also get the final
        // value.
        if (left <= TimeSpan()) co_return;
        const int64_t next =
            DateTimeUtil::GetNowTimestamp() + static_cast<int64_t>(GetIntervalTime(left) * 1000);
        co_await engine::Until([next] { return DateTimeUtil::GetNowTimestamp() >= next; });
    }
}

engine::Routine ProgressPanel::TaskTimer() {
    const auto end = [place = placeId_] {
        const auto record = BuildingUtility::GetBuildingData(place);
        // A missing record gives 0, so its disappearance counts as a change of the end time too.
        return record ? record->TaskEndTime : 0;
    };
    co_await engine::NextFrame();
    while (true) {
        // Remembered before the wait, so that a changed order wakes the routine at once and not up
        // to an hour later.
        const int64_t present = end();
        const TimeSpan left =
            BuildingMstDataManager::GetBuildingTaskLeftTime(BuildingUtility::GetBuildingData(placeId_).get());
        UpdateTime(left);
        if (left <= TimeSpan()) co_return;
        const int64_t next =
            DateTimeUtil::GetNowTimestamp() + static_cast<int64_t>(GetIntervalTime(left) * 1000);
        // `end` changes when the player orders more or fewer pieces. Then all times are read again.
        co_await engine::Until([=] { return DateTimeUtil::GetNowTimestamp() >= next || end() != present; });
        // The time left is read at the top of the loop anyway, but WaitTime isn't. Without this
        // line the bar would measure the new order against the old duration.
        if (end() != present) ReadTaskTime();
    }
}

void ProgressPanel::SetForcedTaskLeftTime(int32_t placeId) {
    const TimeSpan left =
        BuildingMstDataManager::GetBuildingTaskLeftTime(BuildingUtility::GetBuildingData(placeId).get());
    // Above one hour TaskTimer may be waiting for a minute or longer, so the display is brought up
    // to date here without waiting for it.
    if (left <= TimeSpan::FromHours(1)) return;
    ReadTaskTime();
    UpdateTime(left);
}

}  // namespace game
