#pragma once

#include <memory>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Voice.h"

namespace engine {

// Plays plain clips, one at a time. It falls silent when its object is deactivated.
class AudioSource : public Component {
public:
    // Stops the clip that plays.
    void SetClip(std::shared_ptr<const AudioClip> clip);
    const std::shared_ptr<const AudioClip>& Clip() const { return clip_; }

    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    void Stop();
    // True from the call of Play on, through the delay, up to the clip's end.
    bool IsPlaying() const;

    float Volume() const { return volume_; }
    void SetVolume(float volume);  // 0 … 1
    bool IsMuted() const { return muted_; }
    void SetMuted(bool muted);
    bool IsLooping() const { return loop_; }
    void SetLooping(bool loop) { loop_ = loop; }  // from the next Play on

    void Update() override;
    void OnDisable() override { Stop(); }

private:
    float HeardVolume() const { return muted_ ? 0 : volume_; }

    std::shared_ptr<const AudioClip> clip_;
    std::unique_ptr<Voice> voice_;
    float volume_ = 1;
    bool muted_ = false, loop_ = false, waiting_ = false;
    double start_ = 0, end_ = 0;  // by Sound::Time
};

}  // namespace engine
