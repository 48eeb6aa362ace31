/*
 * Keeps one end state and a list of callbacks, shared by all copies of a signal. It leaves Open
 * once, through Raise or Cut, and later calls of either do nothing.
 */
#include "engine/base/Signal.h"

#include <utility>
#include <vector>

namespace engine {

struct Signal::State {
    enum { Open, Raised, Cut } end = Open;
    std::vector<std::function<void()>> callbacks;
};

Signal::Signal() : state_(std::make_shared<State>()) {}

Signal Signal::Raised() {
    static const Signal raised = [] {
        Signal signal;
        signal.Raise();
        return signal;
    }();
    return raised;
}

void Signal::Raise() const {
    if (state_->end != State::Open) return;
    const auto state = state_;  // a callback may drop this signal
    // Set before the callbacks run, so a Then from inside one is called at once.
    state->end = State::Raised;
    for (auto& callback : std::exchange(state->callbacks, {})) callback();
}

void Signal::Cut() const {
    if (state_->end != State::Open) return;
    state_->end = State::Cut;
    // The callbacks are destroyed on return, when the state has already settled.
    const auto dropped = std::exchange(state_->callbacks, {});
}

bool Signal::IsEnded() const { return state_->end != State::Open; }
bool Signal::IsRaised() const { return state_->end == State::Raised; }

void Signal::Then(std::function<void()> callback) const {
    if (IsRaised()) {
        callback();
    } else if (!IsEnded()) {
        state_->callbacks.push_back(std::move(callback));
    }
}

}  // namespace engine
