/*
 * Plays all states of a motion side by side, each as a track with its own start, mute flag and
 * MotionRun. Animate moves the common time, begins the runs whose start is reached and passes on
 * their events. Changing the motion, playing, ending and seeking count up `changes_`, by which
 * Animate notices that a callback has interfered.
 */
#include "engine/motion/Timeline.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"

namespace engine {

void Timeline::LoadMotion(std::string_view path) { SetMotion(Assets::Load<Motion>(path)); }

void Timeline::SetMotion(std::shared_ptr<const Motion> motion) {
    motion_ = std::move(motion);
    // Starts and mute flags are reset as well, so they must be set after the motion.
    tracks_.assign(motion_ ? motion_->states.size() : 0, {});
    time_ = 0;
    ++changes_;
}

int Timeline::FindTrack(std::string_view name) const {
    for (int i = 0; i < TrackCount(); ++i)
        if (motion_->states[i].name == name) return i;
    return -1;
}

void Timeline::SetStart(int track, float seconds) {
    // Other indexes are ignored, so the -1 of FindTrack does no harm here.
    if (track >= 0 && track < TrackCount()) tracks_[track].start = std::max(seconds, 0.f);
}
float Timeline::StartOf(int track) const {
    return track >= 0 && track < TrackCount() ? tracks_[track].start : 0;
}
void Timeline::SetMuted(int track, bool muted) {
    if (track >= 0 && track < TrackCount()) tracks_[track].muted = muted;
}

// Muted tracks count too.
float Timeline::Duration() const {
    float end = 0;
    for (int i = 0; i < TrackCount(); ++i) end = std::max(end, tracks_[i].start + motion_->states[i].length);
    return end;
}

void Timeline::Play() {
    if (playing_) return;
    playing_ = true;
    playedIn_ = Clock::Frame();
    ++changes_;
    // Goes on from where it was stopped, unless that was the end.
    if (time_ >= Duration()) time_ = 0;
    for (Track& track : tracks_) track.begun = false;
}

void Timeline::Stop() {
    if (playing_) End();
}

void Timeline::End() {
    playing_ = false;
    ++changes_;
    stopped();
}

void Timeline::SetTime(float seconds) {
    time_ = std::max(seconds, 0.f);
    ++changes_;
    for (int i = 0; i < TrackCount(); ++i) {
        Track& track = tracks_[i];
        track.begun = !track.muted && time_ >= track.start;
        // Begin poses the objects at once, even while stopped, and skips the events before this
        // time.
        if (track.begun) track.run.Begin(motion_, &motion_->states[i], GetObject(), time_ - track.start);
    }
}

void Timeline::OnEnable() {
    if (playsByItself_) Play();
}

void Timeline::Animate() {
    if (!playing_) return;
    // A callback may change or destroy it.
    const Ref<Timeline> self(this);
    const uint32_t changes = changes_;
    // Keeps the states and the current event alive if a callback sets another motion.
    const auto motion = motion_;
    const double before = time_;
    if (playedIn_ != Clock::Frame()) time_ += Clock::Delta() * speed_;
    for (size_t i = 0; i < tracks_.size(); ++i) {
        if (tracks_[i].muted || time_ < tracks_[i].start) continue;
        // Begins where the last frame left off, not at the present, so that events in between are
        // reported. From 0.9 to 1.1 with a start at 1, the run begins at 0 and advances by 0.1.
        const double from = std::max(before - tracks_[i].start, 0.);
        if (!std::exchange(tracks_[i].begun, true))
            tracks_[i].run.Begin(motion, &motion->states[i], GetObject(), from);
        tracks_[i].run.Advance(time_ - tracks_[i].start - tracks_[i].run.Time());
        for (MotionRun::Moment moment{}; tracks_[i].run.Next(moment);) {
            if (moment.event) MotionRun::Call(*moment.event, GetObject());
            // The tracks may be replaced or gone by now, so nothing more is touched.
            if (!self || changes_ != changes) return;
        }
    }
    if (time_ >= Duration()) End();
}

}  // namespace engine
