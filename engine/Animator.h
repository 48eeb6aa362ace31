#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/Component.h"
#include "engine/MotionRun.h"

namespace engine {

// Plays the states of a motion file on its object and what lies below it:
//
//     <Object name="Dialog" component="Animator" motion="Dialog" play="Open"/>
//
// `play` names the state that begins by itself whenever the object is shown. Time runs while the animator is
// active and enabled; switched off, it holds its pose.
//
// A state that the file lacks (or any, when there is no file) becomes the current one all the same, is over
// at once and reports its end, so that whoever waits for it goes on.
class Animator : public Component {
public:
    // At the end of the state, by its name; of one that loops, at the end of each pass.
    Event<const std::string&> finished;

    // When the state is over for good, however that comes: at its end if it doesn't loop, when another one
    // takes its place, or when the animator is stopped or hidden.
    Event<const std::string&> left;

    // By path. What is missing or damaged is reported.
    void LoadMotion(std::string_view path);
    void SetMotion(std::shared_ptr<const Motion> motion);
    const std::shared_ptr<const Motion>& GetMotion() const { return motion_; }
    void SetFirstState(std::string state) { firstState_ = std::move(state); }

    // From its beginning, or from a part of its length on; events before that are left out. Playing the same
    // state again starts it anew. The pose is taken at once, and time runs from the next frame on.
    void Play(std::string_view state, float from = 0);
    // By name: onClick="Play:Press" in a layout, "event 0.3 Play:Wait" in a motion.
    void PlayFromStart(const std::string& state) { Play(state); }
    void Stop();  // holds still; the state stays the current one

    const std::string& State() const { return state_; }  // empty before the first
    // How much of the current state has been played: 1 is its end, and it goes on growing. Above 1, too, when
    // there is none, or the file lacks it.
    float Time() const;
    float Length() const;  // of the current state, in seconds; 0 when the file lacks it
    bool IsPlaying() const;
    bool Has(std::string_view state) const { return motion_ && motion_->Find(state); }

    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = speed; }

    // For those who tell by it whether an animation has ended. It changes nothing else: all animators run
    // while they are active.
    enum class Culling { Always, Completely };
    Culling GetCulling() const { return culling_; }
    void SetCulling(Culling culling) { culling_ = culling; }

    void OnEnable() override;
    void OnDisable() override;
    void Animate() override;

private:
    void Leave();

    std::shared_ptr<const Motion> motion_;
    std::string state_, firstState_;
    MotionRun run_;
    uint64_t playedIn_ = 0;  // frame
    uint32_t plays_ = 0;
    float speed_ = 1;
    bool playing_ = false, shownAnew_ = true, inState_ = false;
    Culling culling_ = Culling::Always;
};

}  // namespace engine
