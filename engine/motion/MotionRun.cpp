/*
 * Plays one state of a motion on the objects below a root. Begin looks up the targets and poses
 * them, Advance moves the time on and poses them again, and Next then catches up with that time,
 * handing out the events and ends it has passed. Posing depends on the time alone, while reporting
 * keeps its own place in `pass_` and `nextEvent_`.
 */
#include "engine/motion/MotionRun.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/objects/Object.h"

namespace engine {
namespace {

constexpr double Instant = 1e-5;  // seconds; smaller differences come from rounding

}  // namespace

// A loop without length counts as none: Begin and Pose would divide by zero, and Next would report
// ends forever.
bool MotionRun::Repeats() const { return state_->loop && state_->length > Instant; }

void MotionRun::Begin(std::shared_ptr<const Motion> motion, const MotionState* state, Object& root,
                      double from) {
    // Keeps the motion alive, since `state_` and the events handed out by Next point into it.
    motion_ = std::move(motion);
    state_ = state;
    time_ = std::max(from, 0.);
    pass_ = 0;
    nextEvent_ = 0;
    over_ = false;
    targets_.clear();
    if (!state) return;
    // With a length of 2 and a start at 5, this is pass 2, and 1 second into it.
    if (Repeats()) pass_ = static_cast<int>((time_ + Instant) / state->length);
    const double inPass = time_ - pass_ * state->length;
    // Events before the start are skipped, but one right at it stays, so a state begun at 0 still
    // reports its event at 0.
    while (nextEvent_ < state->events.size() && state->events[nextEvent_].time < inPass - Instant)
        ++nextEvent_;
    for (const MotionTrack& track : state->tracks) {
        Target target;
        if (Object* object = track.target == "." ? &root : root.Find(track.target)) {
            target.object = object;
            target.graphic = object->Get<Graphic>();
            // Fades with a CanvasGroup, even a single picture: the picture's own colour may be translucent
            // already.
            if (track.property == MotionTrack::Property::Alpha)
                target.group = object->GetOrAdd<CanvasGroup>();
        } else {
            LogOnce(Log::Level::Warning, Format("{0} has nothing named \"{1}\" for its state \"{2}\" to move",
                                                root.Name(), track.target, state->name));
        }
        // Added even if nothing was found, because Pose pairs targets and tracks by index.
        targets_.push_back(target);
    }
    Pose();
}

void MotionRun::Advance(double seconds) {
    time_ += seconds;
    // The time goes on after the end, but the objects are left alone then, free for others to
    // move.
    if (state_ && !over_ && seconds > 0) Pose();
}

void MotionRun::Pose() {
    const double length = state_->length;
    // In a loop of length 1, the time 2.25 shows 0.25. Just before a boundary, 1.999995 already
    // counts as the next pass and gives -0.000005, which is raised to 0 below.
    const double at =
        Repeats() ? time_ - std::floor((time_ + Instant) / length) * length : std::min(time_, length);
    for (size_t i = 0; i < targets_.size(); ++i)
        if (targets_[i].object) Show(state_->tracks[i], targets_[i], static_cast<float>(std::max(at, 0.)));
}

void MotionRun::Show(const MotionTrack& track, Target& target, float time) {
    using Property = MotionTrack::Property;
    Place& place = target.object->place;
    if (track.property == Property::Sprite || track.property == Property::Active) {
        const MotionTrack::Key& key = track.KeyAt(time);
        const int index = static_cast<int>(&key - track.keys.data());
        // Acts only when the key changes, so a sprite isn't loaded anew in each frame. The initial
        // -1 matches no index, so the first key is always shown.
        if (index == std::exchange(target.key, index)) return;
        if (track.property == Property::Active) return target.object->SetActive(key.value[0] != 0);
        if (auto* image = dynamic_cast<Image*>(target.graphic.Get())) image->LoadSprite(key.sprite);
        if (auto* sprite = dynamic_cast<SpriteRenderer*>(target.graphic.Get()))
            sprite->LoadSprite(key.sprite);
        return;
    }
    const MotionTrack::Value value = track.At(time);
    switch (track.property) {
        case Property::Position:
            place.SetPosition({value[0], value[1]});
            break;
        case Property::X:
            place.SetX(value[0]);
            break;
        case Property::Y:
            place.SetY(value[0]);
            break;
        case Property::Rotation:
            place.SetRotation(value[0]);
            break;
        case Property::Scale:
            place.SetScale({value[0], value[1]});
            break;
        case Property::Alpha:
            if (target.group) target.group->SetAlpha(value[0]);
            break;
        case Property::Color:
            if (target.graphic)
                target.graphic->SetColor({value[0], value[1], value[2], target.graphic->Alpha()});
            break;
        default:
            break;
    }
}

void MotionRun::Call(const MotionEvent& event, Object& root) {
    for (Object* object = &root; object; object = object->Parent())
        if (object->Call(event.method, event.argument)) return;
    LogOnce(Log::Level::Warning,
            Format("Nothing from {0} upwards has a method \"{1}\" for an event of its motion", root.Name(),
                   event.method));
}

bool MotionRun::Next(Moment& moment) {
    if (over_) return false;
    const double length = state_ ? state_->length : 0;
    const double inPass = time_ - pass_ * length;
    if (state_ && nextEvent_ < state_->events.size() && state_->events[nextEvent_].time <= inPass + Instant) {
        // The index moves on before the event is handed out, since the method called for it may
        // Begin another state here.
        moment.event = &state_->events[nextEvent_++];
        return true;
    }
    // Events are tested first, so those at the very end come before it. A step from 0 to 2.5 in a
    // loop of length 1 gives the events and the end of two passes, then the events up to 0.5.
    // Without a state the length is 0, and the end comes at once.
    if (inPass < length - Instant) return false;
    moment.event = nullptr;
    if (state_ && Repeats()) {
        ++pass_;
        nextEvent_ = 0;
    } else {
        over_ = true;
    }
    return true;
}

}  // namespace engine
