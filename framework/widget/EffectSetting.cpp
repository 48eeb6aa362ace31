/*
 * Plays a particle effect, times its callbacks and hides it at the end. Awake records the
 * particles and their original values, which Reset restores after SetTimeScale or Play has changed
 * them. Play starts the first of the particles and sets timers from _duration, and the last of
 * these calls Stop.
 */
#include "framework/widget/EffectSetting.h"

#include "engine/assets/Scenes.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"

namespace game {

void EffectSetting::Awake() {
    _particleSystem = GetObject().GetAllBelow<engine::Particles>();
    engine::Particles* first =
        GetObject().ChildCount() > 0 ? GetObject().Child(0).Get<engine::Particles>() : nullptr;
    if (first) {
        first->Stop();
        _duration = first->Duration();
    }
    // _ignoreEvent counts as looping, so Play then sets no timers.
    _isLoop = _ignoreEvent || (first && first->IsLooping());

    // Kept in the order of _particleSystem, because Reset pairs the two by index.
    for (const engine::Particles* particles : _particleSystem) durations_.push_back(particles->Duration());
    templateDuration_ = _duration;
    templateCompleteTime_ = CompleteTime;
    rotation_ = GetObject().place.Rotation();
}

void EffectSetting::Reset() {
    for (size_t i = 0; i < durations_.size(); ++i) _particleSystem[i]->SetDuration(durations_[i]);
    _duration = templateDuration_;
    CompleteTime = templateCompleteTime_;
    GetObject().place.SetRotation(rotation_);
    GetObject().place.SetScale(1);
}

void EffectSetting::Play(engine::Vec2 pos, Callback onComplete, Callback onFinished) {
    // Numbers the plays, so a timer of play 1 that ends during play 2 still makes its callbacks
    // but doesn't stop the effect.
    const int play = ++plays_;
    GetObject().SetActive(true);
    if (_checkSafeArea) FitToBackground();
    GetObject().place.SetWorldPosition(pos);
    if (!_particleSystem.empty()) _particleSystem.front()->Play();
    if (_isLoop) return;

    // In an effect of 2 seconds, a CompleteTime of 1 calls onComplete at 1 and onFinished at 2. A
    // CompleteTime of 3 becomes -1, and both come at 2, onComplete first.
    if (CompleteTime >= _duration) CompleteTime = -1;
    const bool isEarly = CompleteTime >= 0;
    if (isEarly && onComplete) After(CompleteTime, onComplete);
    After(_duration, [=, this] {
        // A callback may destroy this effect, so the reference is tested before plays_ is read.
        const auto self = engine::Ref<EffectSetting>(this);
        if (!isEarly && onComplete) onComplete();
        if (onFinished) onFinished();
        if (self && play == plays_) Stop();
    });
}

// Makes the effect as much smaller as the background's canvas is higher than the reference size.
void EffectSetting::FitToBackground() {
    const engine::Object* background = engine::Scenes::Find("BackgroundCanvas");
    // A background twice as high as the reference gives scale 0.5.
    if (background) GetObject().place.SetScale(engine::Canvas::ReferenceSize.y / background->place.Size().y);
}

void EffectSetting::Stop() {
    for (engine::Particles* particles : _particleSystem)
        particles->StopAlone(engine::Particles::StopMode::Clear);
    GetObject().SetActive(false);
}

void EffectSetting::SetTimeScale(float scale) {
    // Works on the present durations, so calls multiply: 2 and again 2 makes it four times as
    // long, until Reset.
    for (engine::Particles* particles : _particleSystem)
        particles->SetDuration(particles->Duration() * scale);
    _duration *= scale;
}

}  // namespace game
