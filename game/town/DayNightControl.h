#pragma once

#include <cstdint>

#include "engine/Fields.h"
#include "engine/Timeline.h"
#include "framework/Singleton.h"

namespace game {

// The town's light is a timeline of 24 hours. It stands at noon; whoever wants another hour plays it there.
class DayNightControl : public SingletonBehaviour<DayNightControl> {
public:
    static constexpr int32_t DAY_HOUR = 6, NIGHT_HOUR = 18;
    // Where nightfall and daybreak begin.
    static constexpr int32_t DAY2NIGHT = 18, NIGHT2DAY = 0;

    static bool IsDay(int32_t hour) { return hour >= DAY_HOUR && hour < NIGHT_HOUR; }
    bool IsEnableLighting() const { return _isEnableLighting; }

    float GetTimelineTime(int32_t hour) const;
    int32_t GetCurrentHourTime() const;
    void SetPlayableTime(int32_t hour);
    engine::Routine Play(int32_t hour);  // three seconds from there
    void Play();
    void PlayDayNight(int32_t previousHour, int32_t currentHour);
    void ChangePlayableTargetTime(int32_t hour);  // runs there, faster when it is far behind
    void ChangeLightingMode(bool enable);

    void Init() override;
    void OnDestroy() override;  // keeps the hour

private:
    engine::Setting<float> _playableTargetSpeed{this, "_playableTargetSpeed", 5};
    engine::Setting<float> _changePlaySpeedHour{this, "_changePlaySpeedHour", 3};
    engine::Field<engine::Object> _controlLight{this, "_controlLight"};
    engine::Ref<engine::Timeline> _timelineDirector;
    float _playableTargetTime = -1;
    bool _isEnableLighting = true;
};

}  // namespace game
