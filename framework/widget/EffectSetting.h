#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"

namespace game {

enum class EffectPosOption : int32_t { Center = 0, Bottom = 1 };

// An effect of particles that tells when it has reached its high point and when it is over, and hides itself
// then. Its first child's particles set how long it lasts; if they loop, it goes on until Stop, without
// callbacks.
class EffectSetting : public engine::Component {
public:
    using Callback = std::function<void()>;

    // Both callbacks come in any case, also when it is stopped or played again before its end.
    void Play(engine::Vec2 pos, Callback onComplete = {}, Callback onFinished = {});
    void Stop();                     // hides it at once
    void SetTimeScale(float scale);  // 2: it lasts twice as long
    // Restores the duration and the rotation that it had at first, and scale 1. For effects that are used
    // again.
    void Reset();

    EffectPosOption Option() const { return static_cast<EffectPosOption>(_positionOption.Get()); }
    bool IsLoop() const { return _isLoop; }  // it has no callbacks
    float Duration() const { return _duration; }
    float GetCompleteTime() const { return std::min(CompleteTime.Get(), _duration); }

    // Seconds until the high point. If it is below zero or after the end, the end counts.
    engine::Setting<float> CompleteTime{this, "CompleteTime", -1};

    void Awake() override;

private:
    void FitToBackground();

    engine::Setting<bool> _checkSafeArea{this, "_checkSafeArea"}, _ignoreEvent{this, "_ignoreEvent"};
    engine::Setting<int> _positionOption{this, "_positionOption"};
    std::vector<engine::Particles*> _particleSystem;
    float _duration = 0;
    bool _isLoop = false;
    int plays_ = 0;

    // The original values, for Reset.
    std::vector<float> durations_;
    float templateDuration_ = 0, templateCompleteTime_ = -1, rotation_ = 0;
};

// A sound at a moment of an effect.
struct EffectSound {
    float TriggerTime = 0;  // seconds
    std::string Clip;
};

}  // namespace game
