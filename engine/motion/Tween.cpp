#include "engine/motion/Tween.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/TweenTrack.h"

namespace engine {
namespace detail {

// Shared, so that an action may replace itself, or end its tween, while it runs.
using Action = std::shared_ptr<const std::function<void()>>;

struct SequenceItem {
    double start = 0;
    std::shared_ptr<TweenState> tween;  // none for a callback
    Action callback;
    bool called = false;

    double End() const;
    bool IsDone() const;
};

struct TweenState {
    // What it does: a value, or a sequence's parts in the order of their starts.
    std::unique_ptr<Track> track;
    std::vector<SequenceItem> items;
    double lastStart = 0;  // where Join puts the next one

    Ref<Entity> target, owner;
    bool hasTarget = false, hasOwner = false;
    Ease ease = Ease::OutQuad;
    double duration = 0;  // of one loop
    float delay = 0;
    int loops = 1;  // -1: without end
    LoopType loopType = LoopType::Restart;

    enum { Active, Completed, Killed } state = Active;
    bool playing = true, nested = false, started = false;
    uint64_t madeIn = Clock::Frame();  // it begins on the next one
    double time = 0;                   // since it began, its delay included
    double position = 0;               // within the present loop
    int loop = 0;
    bool turning = false;  // the loop's end was shown; the next one begins when time goes on
    Action onStart, onUpdate, onStepComplete, onComplete;
    std::optional<Signal> ended;

    double Total() const { return delay + duration * std::max(loops, 1); }
    bool HasLostItsObject() const { return (hasTarget && !target) || (hasOwner && !owner); }

    void Reach(double newTime);
    void Kill();
    void Release();

private:
    bool IsBackward(int ofLoop) const { return loopType == LoopType::BackAndForth && ofLoop % 2 == 1; }
    bool GoesOn();
    void Begin();
    void Settle();
    template <class Do>
    void Change(Do change);
    void MoveTo(double newPosition);
    void MoveItems(double from, double to);
    void MoveItemsBack(double to);
    void Rewind();
};

double SequenceItem::End() const { return tween ? start + tween->Total() : start; }
bool SequenceItem::IsDone() const { return tween ? tween->state != TweenState::Active : called; }

namespace {

constexpr double Instant = 1e-6;  // seconds; smaller differences come from adding up frames

void Call(const Action& action) {
    if (!action) return;
    const Action kept = action;
    try {
        (*kept)();
    } catch (const std::exception& error) {
        Log::Error("A tween's callback failed: {0}", error.what());
    }
}

}  // namespace

// Goes on to a moment, through everything that lies on the way: loops, and in a sequence each part's start
// and end in their order, so that time left over in a frame goes to what comes next.
void TweenState::Reach(double newTime) {
    if (!GoesOn()) return;
    time = newTime;
    if (time < delay - Instant) return;
    if (!started) Begin();

    const double run = std::max(time - delay, 0.);
    const bool lasts = duration > Instant;  // else each loop is over at once
    if (turning && lasts && run <= (loop + 1) * duration + Instant) return;
    while (GoesOn()) {
        if (turning) {
            turning = false;
            position = 0;
            if (!IsBackward(++loop)) Rewind();
        }
        const double left = run - loop * duration, before = duration;
        const bool endsLoop = left >= duration - Instant;
        MoveTo(endsLoop ? duration : left);
        if (!GoesOn()) return;
        if (endsLoop && duration > before) continue;  // a callback added parts
        Call(onUpdate);
        if (!GoesOn() || !endsLoop) return;
        Call(onStepComplete);
        if (!GoesOn()) return;
        if (loops >= 0 && loop >= loops - 1) {
            state = Completed;
            Call(onComplete);
            if (ended) ended->Raise();
            return;
        }
        turning = true;
        if (lasts ? left <= duration + Instant : loops < 0) return;
    }
}

// False once the tween has ended. Checked after every callback, which may end it, or destroy its object.
bool TweenState::GoesOn() {
    if (state == Active && HasLostItsObject()) Kill();
    return state == Active;
}

void TweenState::Begin() {
    started = true;
    Settle();
    if (track) Change([](Track& value) { value.ReadStart(); });
    Call(onStart);
}

// When setting the value throws, the tween stops setting it, but still ends in time and calls its listeners.
template <class Do>
void TweenState::Change(Do change) {
    try {
        change(*track);
    } catch (const std::exception& error) {
        Log::Error("A tween can't change its value: {0}", error.what());
        track.reset();
    }
}

// A part may have grown since it was put in.
void TweenState::Settle() {
    for (const SequenceItem& item : items) {
        if (item.tween) item.tween->Settle();
        duration = std::max(duration, item.End());
    }
}

void TweenState::MoveTo(double newPosition) {
    const bool backward = IsBackward(loop);
    if (track) {
        const double part = duration > 0 ? newPosition / duration : 1;
        const float value = EaseValue(ease, static_cast<float>(backward ? 1 - part : part));
        Change([=](Track& changed) { changed.Apply(value); });
    } else if (backward) {
        MoveItemsBack(duration - newPosition);
    } else {
        MoveItems(position, newPosition);
    }
    position = newPosition;
}

// From one start or end of a part to the next. By index, since a callback may add parts.
void TweenState::MoveItems(double from, double to) {
    while (GoesOn()) {
        double next = to;
        for (const SequenceItem& item : items) {
            if (item.start >= next) break;
            if (item.IsDone()) continue;
            const double at = item.start > from + Instant ? item.start : item.End();
            if (at > from + Instant) next = std::min(next, at);
        }
        for (size_t i = 0; i < items.size() && items[i].start <= next + Instant && GoesOn(); ++i) {
            if (items[i].IsDone()) continue;
            if (items[i].tween) {
                items[i].tween->Reach(std::max(next - items[i].start, 0.));
            } else {
                items[i].called = true;
                Call(items[i].callback);
            }
        }
        if (next >= to) return;
        from = next;
    }
}

// The way back shows every value again, and calls the sequence's own callbacks. Its parts report their start
// and end only on the way forward.
void TweenState::MoveItemsBack(double to) {
    for (size_t i = items.size(); i-- > 0 && GoesOn();) {
        if (!items[i].tween) {
            if (!items[i].called || to > items[i].start + Instant) continue;
            items[i].called = false;
            Call(items[i].callback);
            continue;
        }
        TweenState& tween = *items[i].tween;
        const double inside = to - items[i].start - tween.delay;
        const double length = tween.duration * std::max(tween.loops, 1);
        if (!tween.started || tween.state == Killed || tween.HasLostItsObject() || inside >= length) continue;
        if (tween.track && inside <= 0) {
            tween.Change([](Track& value) { value.Apply(0); });
            continue;
        }
        const double at = std::max(inside, 0.);
        tween.loop = tween.duration > 0 ? static_cast<int>(at / tween.duration) : 0;
        const double part = at - tween.loop * tween.duration;
        if (tween.track) {
            tween.MoveTo(part);
        } else {
            tween.MoveItemsBack(tween.IsBackward(tween.loop) ? tween.duration - part : part);
        }
    }
}

// Before the next loop, all values go back to where they were before the first.
void TweenState::Rewind() {
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        item->called = false;
        if (!item->tween || item->tween->state == Killed) continue;
        TweenState& tween = *item->tween;
        tween.state = Active;
        tween.time = tween.position = 0;
        tween.loop = 0;
        tween.turning = false;
        tween.Rewind();
        if (tween.track && tween.started && !tween.HasLostItsObject())
            tween.Change([](Track& value) { value.Apply(0); });
    }
}

void TweenState::Kill() {
    if (state != Active) return;
    state = Killed;
    for (const SequenceItem& item : items)
        if (item.tween) item.tween->Kill();
    if (ended) ended->Cut();
}

// Drops everything after the tween's end: its actions may hold handles to the tween, which would keep it in
// memory.
void TweenState::Release() {
    for (const SequenceItem& item : std::exchange(items, {}))
        if (item.tween) item.tween->Release();
    for (Action* action : {&onStart, &onUpdate, &onStepComplete, &onComplete}) action->reset();
    track.reset();
}

}  // namespace detail

using detail::Action;
using detail::SequenceItem;
using detail::TweenState;

// --- Tween -----------------------------------------------------------------------------------------------

namespace {

Action Share(std::function<void()> action) {
    return action ? std::make_shared<const std::function<void()>>(std::move(action)) : nullptr;
}

}  // namespace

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
    state_->loops = count < 0 ? -1 : std::max(count, 1);
    state_->loopType = type;
    return *this;
}
Tween& Tween::OnStart(std::function<void()> action) {
    if (state_) state_->onStart = Share(std::move(action));
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> action) {
    if (state_) state_->onUpdate = Share(std::move(action));
    return *this;
}
Tween& Tween::OnStepComplete(std::function<void()> action) {
    if (state_) state_->onStepComplete = Share(std::move(action));
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> action) {
    if (state_) state_->onComplete = Share(std::move(action));
    return *this;
}
Tween& Tween::BindTo(Entity& owner) {
    if (!state_) return *this;
    state_->owner = owner;
    state_->hasOwner = true;
    return *this;
}

void Tween::Pause() {
    if (state_) state_->playing = false;
}
void Tween::Play() {
    if (state_) state_->playing = true;
}
void Tween::Kill() {
    if (state_) state_->Kill();
}
void Tween::Complete() {
    if (!state_ || state_->loops < 0) return;
    const auto state = state_;
    state->Reach(std::max(state->Total(), state->time));
}

bool Tween::IsActive() const {
    return state_ && state_->state == TweenState::Active && !state_->HasLostItsObject();
}
bool Tween::IsPlaying() const { return IsActive() && state_->playing; }
float Tween::Duration() const { return state_ ? static_cast<float>(state_->duration) : 0; }

Signal Tween::Ended() const {
    if (!state_) return Signal::Raised();
    if (!state_->ended) {
        state_->ended.emplace();
        // The tween may have ended before this call.
        if (state_->state == TweenState::Completed) state_->ended->Raise();
        if (state_->state == TweenState::Killed) state_->ended->Cut();
    }
    return *state_->ended;
}

// --- Sequence --------------------------------------------------------------------------------------------

Sequence::Sequence() : Tween(Tweens::Start(nullptr, nullptr, 0)) {}

namespace {

void Put(TweenState& sequence, double at, const std::shared_ptr<TweenState>& tween, Action callback) {
    if (sequence.state != TweenState::Active) {
        Log::Warning("A sequence that has ended takes nothing more; what was added runs by itself");
        return;
    }
    if (tween && (tween->nested || tween.get() == &sequence)) {
        Log::Warning("A tween can be a part of one sequence only");
        return;
    }
    if (tween) {
        if (tween->loops < 0) {
            Log::Warning("An endless tween can't be a part of a sequence; it runs once there");
            tween->loops = 1;
        }
        tween->nested = true;
    }
    SequenceItem item{std::max(at, 0.), tween, std::move(callback)};
    sequence.duration = std::max(sequence.duration, item.End());
    // Those that start together keep the order in which they were added.
    const auto later = std::find_if(sequence.items.begin(), sequence.items.end(),
                                    [&](const SequenceItem& other) { return other.start > item.start; });
    sequence.items.insert(later, std::move(item));
}

}  // namespace

Sequence& Sequence::Append(Tween tween) {
    if (!tween.state_) return *this;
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
    state_->lastStart = state_->duration;
    state_->duration += std::max(seconds, 0.f);
    return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> action) {
    Put(*state_, state_->duration, nullptr, Share(std::move(action)));
    return *this;
}
Sequence& Sequence::InsertCallback(float at, std::function<void()> action) {
    Put(*state_, at, nullptr, Share(std::move(action)));
    return *this;
}

// --- All tweens ------------------------------------------------------------------------------------------

namespace {

std::vector<std::shared_ptr<TweenState>> running;  // in the order of creation; parts of sequences aren't here
std::vector<std::shared_ptr<TweenState>> left;     // taken out of `running` in this frame

}  // namespace

Tween Tweens::Start(std::unique_ptr<detail::Track> track, Entity* target, float seconds) {
    auto state = std::make_shared<TweenState>();
    state->track = std::move(track);
    state->target = target;
    state->hasTarget = target != nullptr;
    state->duration = std::max(seconds, 0.f);
    running.push_back(state);
    return Tween(std::move(state));
}

void Tweens::KillOf(const Entity& target) {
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
        return state->state == TweenState::Active && !state->nested && !state->HasLostItsObject();
    }));
}

void Tweens::Step() {
    const float delta = Clock::Delta();
    // Tweens made by a callback are appended, and start on the next frame. None leaves the list meanwhile.
    const size_t count = running.size();
    for (size_t i = 0; i < count; ++i) {
        TweenState& state = *running[i];
        if (state.nested || !state.playing || state.madeIn == Clock::Frame()) continue;
        state.Reach(state.time + delta);
    }
    // Freeing an ended tween may end others. So nothing is freed before the list is complete again.
    for (size_t i = 0; i < running.size(); ++i)
        if (running[i]->HasLostItsObject()) running[i]->Kill();
    const auto stays = [](const auto& state) { return state->state == TweenState::Active && !state->nested; };
    size_t kept = 0;
    for (auto& state : running) {
        if (!stays(state)) {
            left.push_back(std::move(state));
        } else if (&state != &running[kept++]) {
            running[kept - 1] = std::move(state);
        }
    }
    running.resize(kept);
    for (size_t i = 0; i < left.size(); ++i)
        if (!left[i]->nested) left[i]->Release();
    left.clear();
}

void Tweens::Clear() {
    for (const auto& state : std::exchange(running, {})) {
        state->Kill();
        state->Release();
    }
}

}  // namespace engine
