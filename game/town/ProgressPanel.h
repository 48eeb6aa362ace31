#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/util/TimeSpan.h"

namespace game {

struct BuildingDataShadow;

// Floats over a place where something is under way: a bar, the time left, and a button to finish it at once.
// BuildingGrid sets it up, and listens to OnTimeChanged to know when the time is up.
class ProgressPanel : public engine::Component {
public:
    using Action = std::function<void()>;

    // Sent with the time left: first in the next frame, then at every tick, and last when the time is up,
    // with zero or less.
    engine::Event<TimeSpan> OnTimeChanged;

    void SetConstructProgress(int32_t placeId, engine::Vec2 position, Action skipAction);
    void SetUpgradeProgress(int32_t placeId, engine::Vec2 position, Action skipAction);
    void SetTaskProgress(int32_t placeId, engine::Vec2 position, Action skipAction);  // research, too
    // For the tutorial, which finishes the work itself: the panel shows no time.
    void SetConstructProgressTutorial(engine::Vec2 position, Action skipAction);
    void SetUpgradeProgressTutorial(int32_t level, engine::Vec2 position, Action skipAction);

    // Sends OnTimeChanged at once, if the next tick may be far away.
    void SetForcedTaskLeftTime(int32_t placeId);
    void RefreshBuilderCount(int32_t count);
    static float GetIntervalTime(TimeSpan left);  // seconds until the next tick
    float Bottom() const;                         // the lower edge, in world units

    void Awake() override;

private:
    void Place(engine::Vec2 position, Action skipAction);
    void ShowLevels(int32_t level);  // below 1: none
    void ShowBuilders();
    void UpdateTime(TimeSpan left);  // shows the time, and sends OnTimeChanged
    void UpdateProgress(TimeSpan left);
    void ReadTaskTime();
    engine::Routine UpgradeTimer();
    engine::Routine TaskTimer();

    engine::Field<engine::Image> _progressImage{this, "_progressImage"}, _builderImage{this, "_builderImage"};
    engine::Field<engine::Text> _builderText{this, "_builderText"}, _timeText{this, "_timeText"},
        _currentLevelText{this, "_currentLevelText"}, _nextLevelText{this, "_nextLevelText"};
    engine::Field<engine::Button> _skipButton{this, "_skipButton"};
    engine::Field<engine::Object> _timeObject{this, "_timeObject"}, _levelObject{this, "_levelObject"};

    int32_t placeId_ = 0;
    int32_t WaitTime = 0;  // seconds; the whole bar
    bool fillsByItself_ = false;
};

}  // namespace game
