/*
 * Changes values over time. Begin puts a state on the running list, Step moves it on by the
 * frame's delta, and Reach turns its time into loops and positions, which a Track writes to the
 * target or a sequence hands on to its parts. Tween and Sequence are handles to that shared state.
 * A tween put into a sequence leaves the running list and is then driven by the sequence.
 * Callbacks may kill or change tweens, so active is checked again after they were called.
 */
#include "engine/Tween.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Object.h"

namespace engine {
namespace detail {

// The value that a tween changes.
class Track {
public:
    virtual ~Track() = default;
    // Called once, when the delay is over, so the tween starts from the value of that moment.
    virtual void ReadStart() = 0;
    virtual void Apply(float part) = 0;
};

struct SequenceItem {
    double start = 0;
    std::shared_ptr<TweenState> tween;  // none for a callback
    std::function<void()> callback;
    bool done = false;

    double End() const;
};

struct TweenState {
    // What it does: a value, or a sequence's parts in the order of their starts.
    std::unique_ptr<Track> track;
    std::vector<SequenceItem> items;
    double lastStart = 0;  // where Join puts the next one

    Ref<Entity> target, owner;
    // An empty Ref alone doesn't tell an object that is gone from one that was never given.
    bool hasTarget = false, hasOwner = false;
    Ease ease = Ease::OutQuad;
    double duration = 0;  // of one loop
    float delay = 0;
    int loops = 1;  // -1: without end
    LoopType loopType = LoopType::Restart;

    uint64_t madeIn = Clock::Frame();  // it begins on the next one
    double time = 0;                   // since it began, its delay included
    double position = 0;               // within the present loop
    int loop = 0;
    bool active = true, playing = true, nested = false, started = false;
    std::function<void()> onStart, onUpdate, onStepComplete, onComplete;
    std::optional<Signal> ended;

    // An endless tween counts as one loop. Delay 0.5, duration 2 and 3 loops make 6.5.
    double Total() const { return delay + duration * std::max(loops, 1); }
    bool HasLostItsObject() const { return (hasTarget && !target) || (hasOwner && !owner); }

    void Reach(double newTime);
    void Kill();

private:
    bool IsBackward(int ofLoop) const { return loopType == LoopType::BackAndForth && ofLoop % 2 == 1; }
    void MoveTo(double newPosition);
    void MoveItems(double from, double to);
    void MoveItemsBack(double to);
    void Rewind();
};

double SequenceItem::End() const { return tween ? start + tween->Total() : start; }

namespace {

constexpr double Instant = 1e-6;  // seconds; sums of frames are that close to a round time

void Call(const std::function<void()>& callback) {
    if (!callback) return;
    const auto kept = callback;  // it may replace or end itself
    kept();
}

}  // namespace

// Goes on to a moment, through everything that lies on the way: loops, and in a sequence each part's start
// and end in their order, so that time left over in a frame goes to what comes next.
void TweenState::Reach(double newTime) {
    if (!active) return;
    if (HasLostItsObject()) return Kill();
    const double total = Total();
    time = loops < 0 ? newTime : std::min(newTime, total);
    if (time < delay) return;
    if (!started) {
        // Rewind leaves this set, so a part that a looping sequence runs again keeps its first
        // start value and doesn't call onStart twice.
        started = true;
        if (track) track->ReadStart();
        Call(onStart);
        if (!active) return;
    }
    const double run = time - delay;
    const bool ends = loops >= 0 && time >= total - Instant;
    // The loop in which this moment lies: duration 2 and run 4.5 give loop 2. At the end it stays
    // the last one, so 3 loops end in loop 2, not 3. An endless tween without a duration goes on
    // by one loop per step, as there is nothing to divide by.
    const int reached = ends           ? std::max(loops, 1) - 1
                        : duration > 0 ? static_cast<int>((run + Instant) / duration)
                                       : loop + 1;
    // Every loop passed in this frame is played to its end, so a long frame leaves none of them
    // out.
    while (loop < reached) {
        MoveTo(duration);
        if (!active) return;
        ++loop;
        Call(onStepComplete);
        if (!active) return;
        // A backward loop needs the parts as the forward one left them: their done flags tell
        // which callbacks to call on the way back.
        if (!IsBackward(loop)) Rewind();
        position = 0;
    }
    MoveTo(ends ? duration : std::clamp(run - loop * duration, 0., duration));
    if (!active) return;
    Call(onUpdate);
    if (!active || !ends) return;
    // The last loop is reported here, as the loop above stops before it: 3 loops give 2 calls
    // there and 1 here.
    Call(onStepComplete);
    if (!active) return;
    // Cleared first, so that a Kill from within onComplete does nothing and the signal is raised,
    // not cut.
    active = false;
    Call(onComplete);
    if (ended) ended->Raise();
}

void TweenState::MoveTo(double newPosition) {
    const bool backward = IsBackward(loop);
    if (track) {
        const double part = duration > 0 ? newPosition / duration : 1;
        track->Apply(EaseValue(ease, static_cast<float>(backward ? 1 - part : part)));
    } else if (backward) {
        // Positions count up in both directions; with duration 2, position 0.5 of a backward loop
        // is the moment 1.5.
        MoveItemsBack(duration - newPosition);
    } else {
        MoveItems(position, newPosition);
    }
    position = newPosition;
}

// Goes in steps from one start or end to the next. With A from 0 to 1 and B from 1 to 2, a move
// from 0.9 to 1.2 stops at 1, where A ends and B then reads its start value; the next step takes B
// to 0.2.
void TweenState::MoveItems(double from, double to) {
    while (active) {
        double next = to;
        for (const SequenceItem& item : items) {
            if (item.done) continue;
            if (item.start > from) next = std::min(next, item.start);
            if (item.End() > from) next = std::min(next, item.End());
        }
        // By index, and below with a copy of the pointer: a callback may add parts to this
        // sequence, which can move the items in memory.
        for (size_t i = 0; i < items.size() && active; ++i) {
            if (items[i].done || items[i].start > next) continue;
            if (items[i].tween) {
                const auto tween = items[i].tween;
                tween->Reach(next - items[i].start);
                if (i < items.size()) items[i].done = !tween->active;
            } else {
                // Set before the call, so that a callback that completes the sequence isn't called
                // again.
                items[i].done = true;
                Call(items[i].callback);
            }
        }
        if (next >= to) return;
        from = next;
    }
}

// The way back shows every value again. Parts report their end only on the way forward.
void TweenState::MoveItemsBack(double to) {
    // From the last to the first: where A and then B change the same value, B writes its start
    // value and A writes over it, so a moment inside A shows A's value.
    for (auto item = items.rbegin(); item != items.rend() && active; ++item) {
        if (item->tween) {
            TweenState& tween = *item->tween;
            const double inside = to - item->start - tween.delay;
            // A part that ends before this moment is still to come on the way back and keeps its
            // end value.
            if (tween.HasLostItsObject() || inside >= tween.duration * std::max(tween.loops, 1)) continue;
            const double at = std::max(inside, 0.);
            tween.loop = tween.duration > 0 ? static_cast<int>(at / tween.duration) : 0;
            const double part = at - tween.loop * tween.duration;
            if (tween.track) {
                tween.MoveTo(part);
            } else {
                tween.MoveItemsBack(part);
            }
        } else if (item->done && to <= item->start) {
            // Called once on the way back, as clearing done also keeps later steps from calling it
            // again.
            item->done = false;
            Call(item->callback);
        }
    }
}

// Before the next loop. Start values stay those of the first.
void TweenState::Rewind() {
    for (SequenceItem& item : items) {
        item.done = false;
        if (!item.tween) continue;
        // Parts that ended are switched on again, or Reach would return at once.
        item.tween->active = !item.tween->HasLostItsObject();
        item.tween->time = item.tween->position = 0;
        item.tween->loop = 0;
        item.tween->Rewind();
    }
}

// Ends where it is: no end value is written and onComplete isn't called. Parts are killed as well,
// and a signal that somebody asked for is cut instead of raised.
void TweenState::Kill() {
    if (!active) return;
    active = false;
    for (const SequenceItem& item : items)
        if (item.tween) item.tween->Kill();
    if (ended) ended->Cut();
}

}  // namespace detail

using detail::SequenceItem;
using detail::TweenState;

namespace {

std::vector<std::shared_ptr<TweenState>> running;  // in the order of creation; parts of sequences aren't here

// The list shares ownership, so a tween runs on even when the caller drops the handle. A sequence
// comes without a target and has no object to lose until BindTo gives it one.
std::shared_ptr<TweenState> Begin(std::unique_ptr<detail::Track> track, Entity* target, float seconds) {
    auto state = std::make_shared<TweenState>();
    state->track = std::move(track);
    state->target = target;
    state->hasTarget = target != nullptr;
    state->duration = std::max(seconds, 0.f);
    running.push_back(state);
    return state;
}

template <class T>
class ValueTrack : public detail::Track {
public:
    ValueTrack(std::function<T()> get, std::function<void(T)> set, T to)
        : get_(std::move(get)), set_(std::move(set)), to_(to) {}
    void ReadStart() override { from_ = get_(); }
    // At 1 the end value is set as it was given, without rounding from Lerp.
    void Apply(float part) override { set_(part == 1 ? to_ : Lerp(from_, to_, part)); }

private:
    std::function<T()> get_;
    std::function<void(T)> set_;
    T from_{}, to_;
};

}  // namespace

// --- Tween -----------------------------------------------------------------------------------------------

Tween& Tween::SetEase(Ease ease) {
    if (state_) state_->ease = ease;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    if (state_) state_->delay = std::max(seconds, 0.f);
    return *this;
}
Tween& Tween::SetLoops(int count, LoopType type) {
    if (!state_) return *this;
    // A negative count means endless, and 0 becomes 1.
    state_->loops = count < 0 ? -1 : std::max(count, 1);
    state_->loopType = type;
    return *this;
}
Tween& Tween::OnStart(std::function<void()> action) {
    if (state_) state_->onStart = std::move(action);
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> action) {
    if (state_) state_->onUpdate = std::move(action);
    return *this;
}
Tween& Tween::OnStepComplete(std::function<void()> action) {
    if (state_) state_->onStepComplete = std::move(action);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> action) {
    if (state_) state_->onComplete = std::move(action);
    return *this;
}
Tween& Tween::BindTo(Entity& owner) {
    if (!state_) return *this;
    state_->owner = owner;
    state_->hasOwner = true;
    return *this;
}

void Tween::Pause() {
    // Only holds back Step; Complete still works on a paused tween.
    if (state_) state_->playing = false;
}
void Tween::Play() {
    if (state_) state_->playing = true;
}
void Tween::Kill() {
    if (state_) state_->Kill();
}
void Tween::Complete() {
    if (!state_ || !state_->active || state_->loops < 0) return;
    // The copy keeps the state alive if a callback drops this handle.
    const auto state = state_;
    state->Reach(state->Total());
}

bool Tween::IsActive() const { return state_ && state_->active && !state_->HasLostItsObject(); }
bool Tween::IsPlaying() const { return IsActive() && state_->playing; }
float Tween::Duration() const { return state_ ? static_cast<float>(state_->duration) : 0; }

Signal Tween::Ended() const {
    if (!state_) return Signal::Raised();
    if (!state_->ended) {
        state_->ended.emplace();
        // It may have ended before anybody asked.
        if (!state_->active) state_->time >= state_->Total() ? state_->ended->Raise() : state_->ended->Cut();
    }
    return *state_->ended;
}

// --- Sequence --------------------------------------------------------------------------------------------

Sequence::Sequence() : Tween(Begin(nullptr, nullptr, 0)) { state_->ease = Ease::Linear; }

namespace {

// The sequence grows by the part's length as it is now, so delay and loops have to be set before
// the part is added.
void Put(TweenState& sequence, double at, const std::shared_ptr<TweenState>& tween,
         std::function<void()> callback) {
    SequenceItem item{std::max(at, 0.), tween, std::move(callback)};
    if (tween) {
        if (tween->loops < 0) {
            Log::Warning("An endless tween can't be a part of a sequence; it runs once there");
            tween->loops = 1;
        }
        // From now on the sequence moves it; Step passes over it and takes it off the running
        // list.
        tween->nested = true;
    }
    sequence.duration = std::max(sequence.duration, item.End());
    // Those that start together keep the order in which they were added.
    const auto later = std::find_if(sequence.items.begin(), sequence.items.end(),
                                    [&](const SequenceItem& other) { return other.start > item.start; });
    sequence.items.insert(later, std::move(item));
}

}  // namespace

Sequence& Sequence::Append(Tween tween) {
    if (!tween.state_) return *this;
    // Append A for 1 second and B for 2, then Join C: B and C both start at 1, and the sequence
    // lasts 3 if C is no longer than B.
    state_->lastStart = state_->duration;
    Put(*state_, state_->lastStart, tween.state_, {});
    return *this;
}
Sequence& Sequence::Join(Tween tween) {
    if (tween.state_) Put(*state_, state_->lastStart, tween.state_, {});
    return *this;
}
Sequence& Sequence::Insert(float at, Tween tween) {
    if (tween.state_) Put(*state_, at, tween.state_, {});
    return *this;
}
Sequence& Sequence::AppendInterval(float seconds) {
    // A Join after the interval starts together with it, not after it.
    state_->lastStart = state_->duration;
    state_->duration += std::max(seconds, 0.f);
    return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> action) {
    Put(*state_, state_->duration, nullptr, std::move(action));
    return *this;
}
Sequence& Sequence::InsertCallback(float at, std::function<void()> action) {
    Put(*state_, at, nullptr, std::move(action));
    return *this;
}

// --- Tweens ----------------------------------------------------------------------------------------------

Tween Tweens::To(Entity& target, std::function<float()> get, std::function<void(float)> set, float to,
                 float seconds) {
    return Tween(
        Begin(std::make_unique<ValueTrack<float>>(std::move(get), std::move(set), to), &target, seconds));
}
Tween Tweens::To(Entity& target, std::function<Vec2()> get, std::function<void(Vec2)> set, Vec2 to,
                 float seconds) {
    return Tween(
        Begin(std::make_unique<ValueTrack<Vec2>>(std::move(get), std::move(set), to), &target, seconds));
}
Tween Tweens::To(Entity& target, std::function<Color()> get, std::function<void(Color)> set, Color to,
                 float seconds) {
    return Tween(
        Begin(std::make_unique<ValueTrack<Color>>(std::move(get), std::move(set), to), &target, seconds));
}

// An object is alive whenever its tween runs, so the places below may be kept by reference.
Tween Tweens::Move(Object& object, Vec2 position, float seconds) {
    return To(
        object, [&p = object.place] { return p.Position(); },
        [&p = object.place](Vec2 v) { p.SetPosition(v); }, position, seconds);
}
Tween Tweens::MoveX(Object& object, float x, float seconds) {
    return To(
        object, [&p = object.place] { return p.Position().x; }, [&p = object.place](float v) { p.SetX(v); },
        x, seconds);
}
Tween Tweens::MoveY(Object& object, float y, float seconds) {
    return To(
        object, [&p = object.place] { return p.Position().y; }, [&p = object.place](float v) { p.SetY(v); },
        y, seconds);
}
Tween Tweens::MoveLocal(Object& object, Vec2 position, float seconds) {
    return To(
        object, [&p = object.place] { return p.LocalPosition(); },
        [&p = object.place](Vec2 v) { p.SetLocalPosition(v); }, position, seconds);
}
Tween Tweens::MoveWorld(Object& object, Vec2 position, float seconds) {
    return To(
        object, [&p = object.place] { return p.WorldPosition(); },
        [&p = object.place](Vec2 v) { p.SetWorldPosition(v); }, position, seconds);
}
Tween Tweens::Rotate(Object& object, float degrees, float seconds) {
    return To(
        object, [&p = object.place] { return p.Rotation(); },
        [&p = object.place](float v) { p.SetRotation(v); }, degrees, seconds);
}
Tween Tweens::Scale(Object& object, Vec2 scale, float seconds) {
    return To(
        object, [&p = object.place] { return p.Scale(); }, [&p = object.place](Vec2 v) { p.SetScale(v); },
        scale, seconds);
}
Tween Tweens::Resize(Object& object, Vec2 size, float seconds) {
    return To(
        object, [&p = object.place] { return p.Size(); }, [&p = object.place](Vec2 v) { p.SetSize(v); }, size,
        seconds);
}

void Tweens::KillOf(const Entity& target) {
    // Goes down into sequences, so a part is killed even if its sequence belongs to something
    // else; the sequence then runs on without it.
    const auto kill = [&](auto& self, TweenState& state) -> void {
        if (state.target == &target || state.owner == &target) state.Kill();
        for (const SequenceItem& item : state.items)
            if (item.tween) self(self, *item.tween);
    };
    for (size_t i = 0; i < running.size(); ++i) kill(kill, *running[i]);
}

void Tweens::KillAll() {
    for (size_t i = 0; i < running.size(); ++i) running[i]->Kill();
}

int Tweens::Count() {
    return static_cast<int>(std::count_if(running.begin(), running.end(), [](const auto& state) {
        return state->active && !state->nested && !state->HasLostItsObject();
    }));
}

void Tweens::Step() {
    const float delta = Clock::Delta();
    // By index: tweens made by a callback are appended, and start on the next frame.
    const size_t count = running.size();
    for (size_t i = 0; i < count; ++i) {
        if (running[i]->nested || !running[i]->playing || running[i]->madeIn == Clock::Frame()) continue;
        // The copy holds the state while callbacks append to running, which can move its elements.
        const auto state = running[i];
        state->Reach(state->time + delta);
    }
    std::erase_if(running, [](const auto& state) {
        // A paused tween isn't reached above, so the loss of its object has to be seen here.
        if (state->active && state->HasLostItsObject()) state->Kill();
        return !state->active || state->nested;
    });
}

void Tweens::Clear() { running.clear(); }

// --- Eases -----------------------------------------------------------------------------------------------

namespace {

constexpr float Pi = 3.14159265f;

float Bounce(float t) {  // out
    constexpr float n = 7.5625f, d = 2.75f;
    if (t < 1 / d) return n * t * t;
    if (t < 2 / d) return t -= 1.5f / d, n * t * t + 0.75f;
    if (t < 2.5f / d) return t -= 2.25f / d, n * t * t + 0.9375f;
    return t -= 2.625f / d, n * t * t + 0.984375f;
}

// How each family begins; the other two kinds follow from it.
float EaseIn(int family, float t) {
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            // 2 to the power of -10 is about 0.001, so 0 needs its own case to begin exactly at 0.
            return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
        case 6:
            return 1 - std::sqrt(1 - t * t);
        case 7:
            return t * t * (2.70158f * t - 1.70158f);
        case 8:
            return t <= 0   ? 0
                   : t >= 1 ? 1
                            : -std::pow(2.f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * Pi / 3);
        default:
            return 1 - Bounce(1 - t);
    }
}

}  // namespace

float EaseValue(Ease ease, float t) {
    t = Clamp01(t);
    if (ease == Ease::Linear) return t;
    // After Linear the enumerators have to come in threes, in, out and both, in the order of
    // EaseIn's families. Index 4 is family 1, kind 1: 1 - (1 - t) * (1 - t), which is 0.75 at t =
    // 0.5.
    const int index = static_cast<int>(ease) - 1;
    const int family = index / 3;
    if (index % 3 == 0) return EaseIn(family, t);
    if (index % 3 == 1) return 1 - EaseIn(family, 1 - t);
    // Each half takes half the time and half the height: for family 1, 0.25 gives 0.125 and 0.75
    // gives 0.875.
    return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
}

}  // namespace engine
