#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/motion/Motion.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Object;

// Plays one state of a motion. Only the engine's own sources look in here.
class MotionRun {
public:
    // What playback passes: an event, or the end of the state (of each pass, when it loops).
    struct Moment {
        const MotionEvent* event;  // none: the end
    };

    // Finds the objects below `root` that the state moves, and shows them as they are `from` seconds after
    // its beginning. Without a state it is over at once.
    void Begin(std::shared_ptr<const Motion> motion, const MotionState* state, Object& root, double from);
    // Moves the objects on. Then call Next until it is false, for the moments that were passed: one at a
    // time, since an event's method may begin another state.
    void Advance(double seconds);
    bool Next(Moment& moment);
    // Calls the method that an event names.
    static void Call(const MotionEvent& event, Object& root);

    const MotionState* State() const { return state_; }
    double Time() const { return time_; }  // seconds, growing beyond the end
    bool IsOver() const { return over_; }

private:
    struct Target {
        Ref<Object> object;
        Ref<Graphic> graphic;
        Ref<CanvasGroup> group;
        int key = -1;  // index of the key shown last; only for sprites and `active`
    };
    bool Repeats() const;
    void Pose();
    void Show(const MotionTrack& track, Target& target, float time);

    std::shared_ptr<const Motion> motion_;
    const MotionState* state_ = nullptr;
    std::vector<Target> targets_;  // one for each track
    double time_ = 0;
    int pass_ = 0;
    size_t nextEvent_ = 0;
    bool over_ = true;  // its end was reported, and it doesn't loop
};

}  // namespace engine
