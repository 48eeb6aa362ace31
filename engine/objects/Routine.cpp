#include "engine/objects/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/system/MainThread.h"
#include "engine/system/Workers.h"

namespace engine {
namespace detail {

// A started routine, with the routines that it has called by co_await.
struct Run {
    int pointers = 0;
    FramePointer root;             // none once it has ended
    Promise* innermost = nullptr;  // the one that goes on next
    Wait* wait = nullptr;
    Component* owner = nullptr;
    uint64_t lastFrame = 0;  // in which it was advanced
    bool running = false, stopped = false, completed = false;
    bool byHand = false;
    std::vector<Run*> waiters;

    void Take(FramePointer frame) {
        root = std::move(frame);
        innermost = root.Get();
        innermost->run = this;
    }
    // Whether its wait is over. False, too, when the wait throws, which ends the routine.
    bool CanGoOn();
    // Goes on to the next wait. False when it has ended.
    bool Advance();
    void Stop();
    void End();
};

namespace {

std::vector<RunPointer> scheduled;  // in the order of starting
std::vector<RunPointer> woken;      // waited for a routine that has just ended
bool stepping = false;

}  // namespace

RunPointer::RunPointer(Run* run) : run_(run) {
    if (run_) ++run_->pointers;
}
RunPointer::RunPointer(const RunPointer& other) : RunPointer(other.run_) {}
RunPointer::~RunPointer() {
    if (run_ && --run_->pointers == 0) delete run_;
}

void Wait::Enter(Run& run) { run.wait = this; }

static void LogEarlyEnd() {
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Error("A routine ended early: {0}", error.what());
    } catch (...) {
        Log::Error("A routine ended early");
    }
}

bool Run::CanGoOn() {
    try {
        return !wait || wait->Poll();
    } catch (...) {
        LogEarlyEnd();
    }
    Stop();
    return false;
}

bool Run::Advance() {
    const RunPointer keep(this);
    running = true;
    while (true) {
        wait = nullptr;
        innermost->frame.resume();
        if (stopped || !innermost->frame.done()) break;
        if (!innermost->caller) {
            completed = !innermost->failed;
            stopped = true;
            break;
        }
        innermost = innermost->caller;  // what it called is done: it goes on in the same frame
    }
    running = false;
    if (stopped) End();
    return !stopped;
}

void Run::Stop() {
    if (stopped) return;
    stopped = true;
    // A routine that stops itself still runs to its next co_await.
    if (!running) End();
}

void Run::End() {
    const RunPointer keep(this);
    if (owner) --owner->routines_;
    owner = nullptr;
    wait = nullptr;
    root = {};
    for (Run* waiter : std::exchange(waiters, {})) woken.emplace_back(waiter);
    if (!stepping) woken.clear();  // outside of a step, the waiting routines go on in the next one
}

}  // namespace detail

using detail::Run;
using detail::RunPointer;

bool RoutineRef::IsRunning() const { return run_ && !run_->stopped; }

void RoutineRef::Stop() {
    if (run_) run_->Stop();
}

// --- Waits -----------------------------------------------------------------------------------------------

Seconds::Seconds(float seconds) : until_(Clock::Time() + seconds) {}
bool Seconds::Poll() { return Clock::Time() >= until_; }

RoutineAwaiter::~RoutineAwaiter() {
    if (waiter_) std::erase(target_->waiters, waiter_);
}
bool RoutineAwaiter::await_resume() const { return !target_ || target_->completed; }
bool RoutineAwaiter::Poll() { return !target_ || target_->stopped; }

void RoutineAwaiter::Listen(Run* waiter) {
    if (!target_ || target_->stopped) return;
    waiter_ = waiter;
    target_->waiters.push_back(waiter);
}

Signal RunOnWorker(std::function<void()> job) {
    Signal done;
    Workers::Run([job = std::move(job), done, pending = std::make_shared<MainThread::Pending>()]() mutable {
        bool well = true;
        try {
            job();
        } catch (const std::exception& error) {
            Log::Error("Work on another thread failed: {0}", error.what());
            well = false;
        }
        job = nullptr;
        MainThread::Post([done = std::move(done), pending = std::move(pending), well] {
            if (well) {
                done.Raise();
            } else {
                done.Cut();
            }
        });
    });
    return done;
}

// --- Routine ---------------------------------------------------------------------------------------------

Routine::~Routine() {
    if (run_) run_->Stop();
}

Routine::operator bool() const { return run_ ? !run_->stopped : static_cast<bool>(frame_); }

bool Routine::Step() {
    if (frame_) {
        run_ = RunPointer(new Run);
        run_->byHand = true;
        run_->Take(std::move(frame_));
    } else if (!run_ || run_->stopped || run_->running) {
        return run_ && run_->running;
    } else if (!run_->CanGoOn()) {
        return !run_->stopped;
    }
    const RunPointer run = run_;  // the routine may destroy this object
    return run->Advance();
}

void detail::Promise::unhandled_exception() {
    failed = true;
    LogEarlyEnd();
}

// Starting the inner routine here, not in await_suspend, keeps the stack flat: one that ends without a wait
// never suspends its caller.
bool detail::Call::await_ready() {
    if (run_->stopped) return false;  // a stopped routine ends at its next co_await: here
    if (!inner_) return true;
    inner_->run = run_;
    inner_->caller = run_->innermost;
    run_->innermost = inner_.Get();
    inner_->frame.resume();
    if (!inner_->frame.done()) return false;
    run_->innermost = inner_->caller;
    return true;
}

// --- Routines --------------------------------------------------------------------------------------------

RoutineRef Routines::Start(Routine routine) { return StartFor(nullptr, std::move(routine)); }

RoutineRef Routines::Start(Component& owner, Routine routine) {
    if (!routine.frame_) return {};
    if (owner.IsForgotten() || !owner.GetObject().IsActive()) {
        Log::Warning("{0} is inactive: no routine can start on it", owner.GetObject().Name());
        return {};
    }
    return StartFor(&owner, std::move(routine));
}

RoutineRef Routines::StartFor(Component* owner, Routine routine) {
    if (!routine.frame_) return {};
    const RunPointer run(new Run);
    run->Take(std::move(routine.frame_));
    run->lastFrame = Clock::Frame();
    run->owner = owner;
    if (owner) ++owner->routines_;
    detail::scheduled.push_back(run);
    run->Advance();
    return RoutineRef(run);
}

void Routines::StopAllOf(Component& owner) {
    for (size_t i = 0; owner.routines_ > 0 && i < detail::scheduled.size(); ++i) {
        const RunPointer run = detail::scheduled[i];
        if (run->owner != &owner || run->stopped) continue;
        run->Stop();
    }
}

int Routines::Count() {
    return static_cast<int>(std::count_if(detail::scheduled.begin(), detail::scheduled.end(),
                                          [](const RunPointer& run) { return !run->stopped; }));
}

void Routines::Step() {
    const uint64_t frame = Clock::Frame();
    const auto advance = [&](const RunPointer& run) {
        if (run->byHand || run->stopped || run->running || run->lastFrame == frame) return;
        if (!run->CanGoOn()) return;
        run->lastFrame = frame;
        run->Advance();
    };
    detail::stepping = true;
    // By index: routines started meanwhile are appended, and wait for the next frame.
    const size_t count = detail::scheduled.size();
    for (size_t i = 0; i < count; ++i) {
        Run* run = detail::scheduled[i].Get();
        if (run->stopped || run->lastFrame == frame) continue;
        if (run->CanGoOn()) {
            run->lastFrame = frame;
            RunPointer(run)->Advance();
        }
        // Routines that waited for one that has just ended go on in this frame, even if they had their turn
        // already.
        while (!detail::woken.empty()) {
            const auto woken = std::exchange(detail::woken, {});
            for (const RunPointer& waiter : woken) advance(waiter);
        }
    }
    detail::stepping = false;
    std::erase_if(detail::scheduled, [](const RunPointer& run) { return run->stopped && !run->running; });
}

void Routines::Clear() {
    for (size_t i = 0; i < detail::scheduled.size(); ++i) RunPointer(detail::scheduled[i])->Stop();
    detail::scheduled.clear();
    detail::woken.clear();
}

}  // namespace engine
