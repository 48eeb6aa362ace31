#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/motion/MotionRun.h"
#include "engine/objects/Component.h"

namespace engine {

// Plays all states of a motion file side by side, each as a track that begins at a time of its own. Tracks
// are numbered in the order of the file; before it begins, a track leaves its objects as they are.
class Timeline : public Component {
public:
    // Once for each Play: at the end of the last track, or when it is stopped before that.
    Event<> stopped;

    void LoadMotion(std::string_view path);
    void SetMotion(std::shared_ptr<const Motion> motion);

    int TrackCount() const { return static_cast<int>(tracks_.size()); }
    int FindTrack(std::string_view name) const;  // -1: there is none
    void SetStart(int track, float seconds);
    float StartOf(int track) const;
    // A muted track moves nothing and calls nothing.
    void SetMuted(int track, bool muted);

    void Play();  // from where it stands; from the beginning when it has reached its end
    void Stop();
    bool IsPlaying() const { return playing_; }

    float Duration() const;  // seconds, to the end of the last track
    float Time() const { return static_cast<float>(time_); }
    // Goes there and shows everything as it is then, playing or not. Events on the way aren't called.
    void SetTime(float seconds);
    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = speed; }

    void SetPlaysByItself(bool plays) { playsByItself_ = plays; }  // whenever it is shown
    void OnEnable() override;
    void Animate() override;

private:
    struct Track {
        float start = 0;
        bool muted = false, begun = false;
        MotionRun run;
    };
    void End();

    std::shared_ptr<const Motion> motion_;
    std::vector<Track> tracks_;
    double time_ = 0;
    uint64_t playedIn_ = 0;  // frame
    uint32_t changes_ = 0;
    float speed_ = 1;
    bool playing_ = false, playsByItself_ = false;
};

}  // namespace engine
