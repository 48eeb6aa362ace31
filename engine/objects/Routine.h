#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/base/Signal.h"

// Routines: functions that wait. One is written like any other function, returns Routine, and waits with
// co_await; the engine takes it up again once per frame.
//
//     Routine DialogLoading::Spin() {
//         while (IsShown()) {
//             Turn();
//             co_await Seconds(0.1f);
//         }
//     }
//     StartRoutine(Spin());
//
// Starting one runs it at once up to its first wait. Every wait says whether it was completed (true) or cut
// short (false), and the routine goes on either way.
//
// A routine with a result returns RoutineOf<…>. The routine that waits for it gets the result:
//
//     RoutineOf<std::string> DialogName::Ask() { …; co_return name; }
//     const std::string name = co_await dialog.Ask();
//
// The waiting routine gets the other one's exceptions, too.
//
// A routine's parameters are copied into it; references are refused, since they would dangle after the first
// wait. A lambda with captures is handed over uncalled, so that its captures live as long as the routine:
// StartRoutine([this, id]() -> Routine { … }).
namespace engine {

class Component;
class Routine;
template <class Result>
class RoutineOf;

namespace detail {

struct Run;

// What a routine is waiting for. It lies in the routine's own frame.
class Wait {
public:
    virtual ~Wait() = default;
    // Called once per frame. True when the wait is over.
    virtual bool Poll() = 0;

    bool await_ready() { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        Enter(*handle.promise().run);
    }

protected:
    void Enter(Run& run);
};

// Counts the references to a started routine's state, which is deleted with the last one.
class RunPointer {
public:
    RunPointer() = default;
    explicit RunPointer(Run* run);
    RunPointer(const RunPointer& other);
    RunPointer(RunPointer&& other) noexcept : run_(std::exchange(other.run_, nullptr)) {}
    RunPointer& operator=(RunPointer other) noexcept {
        std::swap(run_, other.run_);
        return *this;
    }
    ~RunPointer();
    Run* operator->() const { return run_; }
    Run& operator*() const { return *run_; }
    Run* Get() const { return run_; }
    explicit operator bool() const { return run_ != nullptr; }

private:
    Run* run_ = nullptr;
};

}  // namespace detail

// A routine that was started. Wait for its end with co_await; for an empty reference that takes one frame.
class RoutineRef {
public:
    RoutineRef() = default;

    bool IsRunning() const;
    // Ends the routine where it waits, with those that it has called by co_await. Nothing after the wait
    // runs.
    void Stop();

private:
    friend class Routine;
    friend class Routines;
    friend class RoutineAwaiter;
    explicit RoutineRef(detail::RunPointer run) : run_(std::move(run)) {}
    detail::RunPointer run_;
};

// --- What a routine can wait for -------------------------------------------------------------------------

class Frames : public detail::Wait {
public:
    explicit Frames(int count) : left_(count) {}
    bool await_ready() const { return left_ <= 0; }
    bool await_resume() const { return true; }
    bool Poll() override { return --left_ <= 0; }

private:
    int left_;
};

inline Frames NextFrame() { return Frames(1); }

// Seconds of game time; at least one frame.
class Seconds : public detail::Wait {
public:
    explicit Seconds(float seconds);
    bool await_resume() const { return true; }
    bool Poll() override;

private:
    double until_;
};

// Waits until a test is true, which runs once per frame. If it is true at once, there is no wait.
class Until : public detail::Wait {
public:
    explicit Until(std::function<bool()> test) : test_(std::move(test)) {}
    bool await_ready() { return test_(); }
    bool await_resume() const { return true; }
    bool Poll() override { return test_(); }

private:
    std::function<bool()> test_;
};

class SignalAwaiter : public detail::Wait {
public:
    explicit SignalAwaiter(Signal signal) : signal_(std::move(signal)) {}
    bool await_ready() const { return signal_.IsEnded(); }
    bool await_resume() const { return signal_.IsRaised(); }
    bool Poll() override { return signal_.IsEnded(); }

private:
    Signal signal_;
};

class RoutineAwaiter : public detail::Wait {
public:
    explicit RoutineAwaiter(RoutineRef routine) : target_(std::move(routine.run_)) {}
    RoutineAwaiter(RoutineAwaiter&&) = default;
    ~RoutineAwaiter() override;
    bool await_resume() const;
    bool Poll() override;
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        Wait::await_suspend(handle);
        Listen(handle.promise().run);
    }

private:
    void Listen(detail::Run* waiter);
    detail::RunPointer target_;
    detail::Run* waiter_ = nullptr;
};

// Runs `job` on another thread, for work that would hold up the frame: decoding, hashing, look-ups. The job
// must own what it touches, since the routine may end before it does. The wait gives what the job returned,
// or none when it threw; a job that returns nothing gives whether it ended well.
template <class Result>
class WorkerAwaiter : public SignalAwaiter {
public:
    WorkerAwaiter(Signal signal, std::shared_ptr<std::optional<Result>> result)
        : SignalAwaiter(std::move(signal)), result_(std::move(result)) {}
    std::optional<Result> await_resume() { return std::move(*result_); }

private:
    std::shared_ptr<std::optional<Result>> result_;
};

// The signal is raised on the main thread; cut when the job threw.
Signal RunOnWorker(std::function<void()> job);

template <class Job>
auto Worker(Job job) {
    using Result = std::invoke_result_t<Job>;
    if constexpr (std::is_void_v<Result>) {
        return SignalAwaiter(RunOnWorker(std::move(job)));
    } else {
        auto result = std::make_shared<std::optional<Result>>();
        Signal signal = RunOnWorker([result, job = std::move(job)]() mutable { *result = job(); });
        return WorkerAwaiter<Result>(signal, result);
    }
}

// --- The coroutine types ----------------------------------------------------------------------------------

namespace detail {

class Call;

// What the frames of all routines have in common.
struct Promise {
    std::coroutine_handle<> frame;
    Run* run = nullptr;
    Promise* caller = nullptr;
    bool failed = false;

    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception();

    template <class Awaited>
    Awaited&& await_transform(Awaited&& wait) requires std::derived_from<std::remove_cvref_t<Awaited>, Wait> {
        return std::forward<Awaited>(wait);
    }
    Call await_transform(Routine routine);
    template <class Result>
    auto await_transform(RoutineOf<Result> routine);
    RoutineAwaiter await_transform(RoutineRef routine) { return RoutineAwaiter(std::move(routine)); }
    SignalAwaiter await_transform(Signal signal) { return SignalAwaiter(std::move(signal)); }
    // Anything that has an end: `Signal Ended() const`.
    template <class T>
    requires requires(const T& t) { Signal(t.Ended()); }
    SignalAwaiter await_transform(const T& operation) { return SignalAwaiter(operation.Ended()); }
};

// Owns the coroutine frame of a routine that hasn't started yet, or that another one has called by co_await.
class FramePointer {
public:
    FramePointer() = default;
    template <class PromiseType>
    explicit FramePointer(PromiseType& promise) : promise_(&promise) {
        promise.frame = std::coroutine_handle<PromiseType>::from_promise(promise);
    }
    FramePointer(FramePointer&& other) noexcept : promise_(std::exchange(other.promise_, nullptr)) {}
    FramePointer& operator=(FramePointer other) noexcept {
        std::swap(promise_, other.promise_);
        return *this;
    }
    ~FramePointer() {
        if (promise_) promise_->frame.destroy();
    }
    Promise* Get() const { return promise_; }
    Promise* operator->() const { return promise_; }
    explicit operator bool() const { return promise_ != nullptr; }

private:
    Promise* promise_ = nullptr;
};

// `co_await Inner()`: runs another routine as part of this one. False when it ended by an exception.
class Call {
public:
    Call(Run* run, FramePointer inner) : run_(run), inner_(std::move(inner)) {}
    bool await_ready();
    void await_suspend(std::coroutine_handle<>) {}
    bool await_resume() const { return !inner_ || !inner_->failed; }

private:
    Run* run_;  // of the caller
    FramePointer inner_;
};

}  // namespace detail

class [[nodiscard]] Routine {
public:
    struct promise_type : detail::Promise {
        Routine get_return_object() { return Routine(detail::FramePointer(*this)); }
        void return_void() {}
    };

    Routine() = default;
    Routine(Routine&&) noexcept = default;
    Routine& operator=(Routine&& other) noexcept {
        Routine old(std::move(*this));
        frame_ = std::move(other.frame_);
        run_ = std::move(other.run_);
        return *this;
    }
    ~Routine();

    // Whether it holds a routine that hasn't ended.
    explicit operator bool() const;

    // For a routine that wasn't started, but is run by hand: goes on to the next wait, if the present one is
    // over. False once it has ended. The routine may destroy this object during the call.
    bool Step();

private:
    friend class Routines;
    friend struct detail::Promise;
    explicit Routine(detail::FramePointer frame) : frame_(std::move(frame)) {}

    detail::FramePointer frame_;  // until it starts
    detail::RunPointer run_;      // from its first Step on
};

template <class Result>
class [[nodiscard]] RoutineOf {
public:
    struct promise_type : detail::Promise {
        std::optional<Result> result;
        std::exception_ptr error;
        RoutineOf get_return_object() { return RoutineOf(*this); }
        void return_value(Result value) { result = std::move(value); }
        void unhandled_exception() { error = std::current_exception(); }
    };

private:
    friend struct detail::Promise;
    class Call : public detail::Call {
    public:
        Call(detail::Run* run, RoutineOf routine)
            : detail::Call(run, std::move(routine.frame_)), promise_(routine.promise_) {}
        Result await_resume() {
            if (promise_.error) std::rethrow_exception(promise_.error);
            return *std::move(promise_.result);
        }

    private:
        promise_type& promise_;
    };

    explicit RoutineOf(promise_type& promise) : frame_(promise), promise_(promise) {}
    detail::FramePointer frame_;
    promise_type& promise_;  // in the frame
};

namespace detail {

inline Call Promise::await_transform(Routine routine) { return Call(run, std::move(routine.frame_)); }
template <class Result>
auto Promise::await_transform(RoutineOf<Result> routine) {
    return typename RoutineOf<Result>::Call(run, std::move(routine));
}

}  // namespace detail

// All started routines.
class Routines {
public:
    // Starts a routine without an owner: it ends only by itself or by Stop.
    static RoutineRef Start(Routine routine);
    // Starts a routine that ends with its owner, and when the owner's object is deactivated. None if the
    // object is inactive already.
    static RoutineRef Start(Component& owner, Routine routine);

    template <class Function>
    requires std::is_same_v<std::invoke_result_t<Function>, Routine>
    static RoutineRef Start(Function function) { return Start(Keep(std::move(function))); }
    template <class Function>
    requires std::is_same_v<std::invoke_result_t<Function>, Routine>
    static RoutineRef Start(Component& owner, Function function) {
        return Start(owner, Keep(std::move(function)));
    }

    static void StopAllOf(Component& owner);
    static int Count();

private:
    friend class Engine;
    static RoutineRef StartFor(Component* owner, Routine routine);
    static void Step();
    static void Clear();

    template <class Function>
    static Routine Keep(Function function) {
        co_await function();
    }
};

namespace detail {

template <class First, class... Rest>
constexpr bool TakesArgumentsByValue() {
    // The first may be the object whose member the routine is.
    return (!std::is_reference_v<First> ||
            std::is_class_v<std::remove_reference_t<First>>)&&(!std::is_reference_v<Rest> && ...);
}
template <class... None>
requires(sizeof...(None) == 0) constexpr bool TakesArgumentsByValue() { return true; }

}  // namespace detail
}  // namespace engine

template <class... Args>
struct std::coroutine_traits<engine::Routine, Args...> {
    static_assert(engine::detail::TakesArgumentsByValue<Args...>(),
                  "a routine's reference parameters would dangle after its first wait: pass by value");
    using promise_type = engine::Routine::promise_type;
};
template <class Result, class... Args>
struct std::coroutine_traits<engine::RoutineOf<Result>, Args...>
    : coroutine_traits<engine::Routine, Args...> {
    using promise_type = typename engine::RoutineOf<Result>::promise_type;
};
