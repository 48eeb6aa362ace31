/*
 * Plays the states of a motion on the component's object and raises events when they end. Play
 * begins a run, Animate moves it on and hands its moments to callbacks, and Leave reports that a
 * state is over. Since a callback may call back in, plays_ grows with each Play, Stop and
 * SetMotion, and Animate compares it with the value it started with.
 */
#include "engine/motion/Animator.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/Object.h"

namespace engine {

void Animator::LoadMotion(std::string_view path) { SetMotion(Assets::Load<Motion>(path)); }

void Animator::Leave() {
    // The flag falls before the event is raised, so a listener that leads back here doesn't report
    // the same state twice.
    if (std::exchange(inState_, false)) left(std::string(state_));
}

void Animator::SetMotion(std::shared_ptr<const Motion> motion) {
    Leave();
    motion_ = std::move(motion);
    playing_ = false;
    state_.clear();
    ++plays_;
}

void Animator::Play(std::string_view state, float from) {
    const std::string next(state);  // a copy, since a callback in Leave may destroy the original
    Leave();
    state_ = next;
    inState_ = true;
    const MotionState* found = motion_ ? motion_->Find(state_) : nullptr;
    if (!found)
        LogOnce(Log::Level::Warning,
                Format("The animator of {0} has no state \"{1}\"", GetObject().Name(), state_));
    ++plays_;
    playedIn_ = Clock::Frame();
    playing_ = true;
    // A state played before OnEnable thus isn't replaced by the first state.
    shownAnew_ = false;
    // A `from` of 0.5 in a state of 2 seconds begins at 1 second.
    run_.Begin(motion_, found, GetObject(), found ? static_cast<double>(from) * found->length : 0);
}

void Animator::Stop() {
    playing_ = false;
    ++plays_;
    Leave();
}

float Animator::Length() const { return state_.empty() || !run_.State() ? 0 : run_.State()->length; }

float Animator::Time() const {
    // Any value above 1 would do: it reads as "ended" to callers who wait for 1.
    constexpr float Over = 2;
    if (state_.empty() || !run_.State()) return Over;
    const float length = run_.State()->length;
    return length > 0 ? static_cast<float>(run_.Time() / length) : Over;
}

bool Animator::IsPlaying() const { return playing_ && !run_.IsOver(); }

void Animator::OnEnable() {
    if (shownAnew_ && !firstState_.empty()) Play(firstState_);
    shownAnew_ = false;
}

void Animator::OnDisable() {
    // The first state plays again after the object was hidden, but not after only this component was
    // disabled.
    shownAnew_ = IsEnabled();
    if (shownAnew_) Leave();
}

void Animator::Animate() {
    if (!playing_) return;
    // A callback may play something else, or destroy this.
    const Ref<Animator> self(this);
    const uint32_t plays = plays_;
    const auto motion = motion_;
    run_.Advance(playedIn_ == Clock::Frame() ? 0 : Clock::Delta() * speed_);
    for (MotionRun::Moment moment{}; run_.Next(moment);) {
        if (moment.event) {
            MotionRun::Call(*moment.event, GetObject());
        } else {
            finished(std::string(state_));
            if (self && plays_ == plays && run_.IsOver()) Leave();
        }
        if (!self || plays_ != plays) return;
    }
}

}  // namespace engine
