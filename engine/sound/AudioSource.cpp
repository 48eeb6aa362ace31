/*
 * Plays one clip through a Voice and tells by Sound::Time when it starts and ends. PlayDelayed
 * sets both times, and Update makes the Voice once the start is reached. IsPlaying looks at the
 * end time alone, so it needs no Voice.
 */
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <limits>

#include "engine/objects/Object.h"
#include "engine/sound/Sound.h"

namespace engine {

void AudioSource::SetClip(std::shared_ptr<const AudioClip> clip) {
    Stop();
    clip_ = std::move(clip);
}

void AudioSource::PlayDelayed(float seconds) {
    Stop();
    if (!clip_ || !GetObject().IsActive()) return;
    start_ = Sound::Time() + std::max(seconds, 0.f);
    end_ = loop_ ? std::numeric_limits<double>::infinity() : start_ + clip_->length;
    waiting_ = true;
    // A start without delay doesn't wait for the next Update.
    if (seconds <= 0) Update();
}

void AudioSource::Stop() {
    Voice::Release(std::move(voice_), true);
    waiting_ = false;
    end_ = 0;
}

bool AudioSource::IsPlaying() const { return Sound::Time() < end_; }

void AudioSource::SetVolume(float volume) {
    volume_ = volume;
    if (voice_) voice_->SetVolume(HeardVolume());
}

void AudioSource::SetMuted(bool muted) {
    muted_ = muted;
    if (voice_) voice_->SetVolume(HeardVolume());
}

void AudioSource::Update() {
    if (!waiting_ || Sound::Time() < start_) return;
    waiting_ = false;
    voice_ = std::make_unique<Voice>(clip_, loop_, HeardVolume());
}

}  // namespace engine
