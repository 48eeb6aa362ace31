#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/motion/MotionRun.h"
#include "engine/objects/Component.h"

namespace engine {

// Plays the states of a motion file on its object and what lies below it:
//
//     <Object name="Dialog" component="Animator" motion="Dialog" play="Open"/>
//
// `play` names the state that begins by itself whenever the object is shown. Time runs while the animator is
// active and enabled; a disabled one holds its pose.
//
// A state that the file lacks (or any, when there is no file) becomes the current one all the same, ends at
// once and reports that, so that callers who wait for its end go on.
class Animator : public Component {
public:
    // Called at the end of a state, with its name. A state that loops ends with each pass.
    Event<const std::string&> finished;

    // Called when a state is over for good: at its end if it doesn't loop, when another one takes its place,
    // or when the animator is stopped or hidden.
    Event<const std::string&> left;

    // By path. What is missing or damaged is reported.
    void LoadMotion(std::string_view path);
    void SetMotion(std::shared_ptr<const Motion> motion);
    const std::shared_ptr<const Motion>& GetMotion() const { return motion_; }
    void SetFirstState(std::string state) { firstState_ = std::move(state); }

    // From its beginning, or from a part of its length on; earlier events aren't called. Playing the same
    // state again starts it anew. The pose is taken at once, and time runs from the next frame on.
    void Play(std::string_view state, float from = 0);
    // By name: onClick="Play:Press" in a layout, "event 0.3 Play:Wait" in a motion.
    void PlayFromStart(const std::string& state) { Play(state); }
    void Stop();  // holds still; the state stays the current one

    const std::string& State() const { return state_; }  // empty before the first
    // How much of the current state has been played: 1 is its end, after which the value goes on growing. It
    // is also above 1 when no state was played, or the file lacks it.
    float Time() const;
    float Length() const;  // of the current state, in seconds; 0 when the file lacks it
    bool IsPlaying() const;
    bool Has(std::string_view state) const { return motion_ && motion_->Find(state); }

    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = speed; }

    // A mark that the game's code sets and reads, to tell whether an animation has ended. It has no effect
    // here: all animators run while they are active.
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
