/*
 * Moves the town's light by setting the time and speed of one timeline, whose whole length stands
 * for 24 hours. Init must have found the timeline before any method that reads or moves it is
 * called. It leaves the light at hour 12 with speed 0.
 */
#include "game/town/DayNightControl.h"

#include "engine/base/Log.h"
#include "framework/shared/DataStorage.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {
namespace {

struct BuildingTimeData {
    int32_t _hourTime = 0;

    static constexpr const char* StoredAs = "BuildingTimeData";
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("_hourTime", self._hourTime);
    }
};

}  // namespace

void DayNightControl::Init() {
    _timelineDirector = Get<engine::Timeline>();
    if (!_timelineDirector) {
        engine::Log::Warning("missing timeline director.");
        return;
    }
    SetPlayableTime(12);
    _timelineDirector->SetSpeed(0);
}

void DayNightControl::OnDestroy() {
    DataStorage::Save("BuildingTimeSaveData", BuildingTimeData{DateTimeUtil::GetNowDateTime().Hour()});
    SingletonBehaviour::OnDestroy();
}

float DayNightControl::GetTimelineTime(int32_t hour) const {
    // The cast keeps the division from being done in integers, where hours below 24 would give 0.
    // On a timeline of 48 seconds, hour 18 lies at 36.
    return static_cast<float>(hour) / 24 * _timelineDirector->Duration();
}

int32_t DayNightControl::GetCurrentHourTime() const {
    return static_cast<int32_t>(_timelineDirector->Time() / _timelineDirector->Duration() * 24);
}

void DayNightControl::SetPlayableTime(int32_t hour) {
    if (_timelineDirector->IsPlaying()) _timelineDirector->Stop();
    _timelineDirector->SetTime(GetTimelineTime(hour));
}

engine::Routine DayNightControl::Play(int32_t hour) {
    SetPlayableTime(hour);
    _timelineDirector->SetSpeed(1);
    _timelineDirector->Play();
    co_await engine::Seconds(3);
    // Speed 0 holds the light where the three seconds have carried it, without stopping the
    // timeline.
    _timelineDirector->SetSpeed(0);
}

void DayNightControl::Play() { _timelineDirector->Play(); }

void DayNightControl::PlayDayNight(int32_t previousHour, int32_t currentHour) {
    const bool wasDay = IsDay(previousHour), isDay = IsDay(currentHour);
    // Day to day starts at 3, night to night at 19. A change from hour 10 to 20 starts at 18, and
    // one from 20 to 10 at 0.
    StartRoutine(Play(wasDay ? isDay ? 3 : DAY2NIGHT : isDay ? NIGHT2DAY : 19));
}

void DayNightControl::ChangePlayableTargetTime(int32_t hour) {
    const float target = GetTimelineTime(hour);
    // Starting again from 0 when the target has passed keeps the distance below from being
    // negative.
    const float time = _timelineDirector->Time() > target ? 0 : _timelineDirector->Time();
    if (target - time > _changePlaySpeedHour) _timelineDirector->SetSpeed(_playableTargetSpeed);
    _playableTargetTime = target;
    _timelineDirector->SetTime(time);
}

void DayNightControl::ChangeLightingMode(bool enable) {
    _isEnableLighting = enable;
    _controlLight->SetActive(enable);
    if (enable)
        _timelineDirector->Play();
    else
        _timelineDirector->Stop();
}

}  // namespace game
