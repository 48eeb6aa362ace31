#pragma once

#include <memory>
#include <vector>

#include "engine/Motion.h"
#include "engine/Ref.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Object;

// One state of a motion on its way. Only the engine's own sources look in here.
class MotionRun {
public:
    // What playback passes: an event, or the end of the state (of each pass, when it loops).
    struct Moment {
        const MotionEvent* event;  // none: the end
    };

    // Finds what it moves below `root`, and puts it in its place. None as state is over at once.
    void Begin(std::shared_ptr<const Motion> motion, const MotionState* state, Object& root, double from);
    // Takes its objects along. What lies on the way is then asked for until there is none: an event may begin
    // something else.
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
        int key = -1;  // the last one that was shown, of what changes at once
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
    bool over_ = true;  // its end has been told, and it doesn't loop
};

}  // namespace engine
