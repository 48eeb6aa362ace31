#pragma once

#include <cstdint>

#include "engine/motion/Timeline.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"

namespace game {

// The town's light is a timeline of 24 hours. It stands at noon until one of these functions moves it.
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
    engine::Routine Play(int32_t hour);  // for three seconds, from that hour on
    void Play();
    void PlayDayNight(int32_t previousHour, int32_t currentHour);
    // Speeds the timeline up if that hour is far ahead. If it has passed, the timeline goes back to midnight.
    void ChangePlayableTargetTime(int32_t hour);
    void ChangeLightingMode(bool enable);

    void Init() override;
    void OnDestroy() override;  // saves the hour of the real time, not the timeline's

private:
    engine::Setting<float> _playableTargetSpeed{this, "_playableTargetSpeed", 5};
    engine::Setting<float> _changePlaySpeedHour{this, "_changePlaySpeedHour", 3};
    engine::Field<engine::Object> _controlLight{this, "_controlLight"};
    engine::Ref<engine::Timeline> _timelineDirector;
    float _playableTargetTime = -1;
    bool _isEnableLighting = true;
};

}  // namespace game
