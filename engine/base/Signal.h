#pragma once

#include <functional>
#include <memory>

namespace engine {

// The end of something that takes time: a load, a tween, a dialog's fade. The code that starts the work keeps
// a copy and ends it exactly once; routines wait for it (`co_await signal`), other code adds a callback. It
// may already have ended by then.
class Signal {
public:
    Signal();
    static Signal Raised();

    // The work is complete: callbacks run, waiters go on.
    void Raise() const;
    // The work was broken off: callbacks are dropped, waiters go on and read false.
    void Cut() const;

    bool IsEnded() const;
    bool IsRaised() const;

    // Calls `callback` when the work is complete; at once if it is already.
    void Then(std::function<void()> callback) const;

private:
    struct State;
    std::shared_ptr<State> state_;
};

}  // namespace engine
