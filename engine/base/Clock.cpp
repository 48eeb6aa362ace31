/*
 * Keeps the game's time, which moves only when Advance is called, beside the device's time, which
 * is asked of a replaceable TimeSource. Both share one State, made at first use. A mutex guards
 * the source pointer; the frame values are read and written without it.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <mutex>

namespace engine {
namespace {

class DeviceTime : public TimeSource {
public:
    int64_t UtcMilliseconds() override {
        using namespace std::chrono;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }
    int UtcOffsetSeconds(int64_t utcMs) override {
        const std::time_t seconds = static_cast<std::time_t>(utcMs / 1000);
        std::tm local{};
        localtime_r(&seconds, &local);
        // Seconds east of UTC, with summer time included if it applies at that moment.
        return static_cast<int>(local.tm_gmtoff);
    }
    double Seconds() override {
        using namespace std::chrono;
        return duration<double>(steady_clock::now().time_since_epoch()).count();
    }
};

struct State {
    std::mutex sourceMutex;
    std::shared_ptr<TimeSource> source = std::make_shared<DeviceTime>();
    // Needs the source, so it must stay declared after it: members are initialized in that order.
    double start = source->Seconds();
    double time = 0, unscaledTime = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    uint64_t frame = 0;
};

State& Get() {
    static State state;
    return state;
}

// Servers read the time on threads of their own, perhaps while a test replaces the source.
std::shared_ptr<TimeSource> Source() {
    State& state = Get();
    const std::lock_guard lock(state.sourceMutex);
    return state.source;
}

}  // namespace

float Clock::Delta() { return Get().delta; }
double Clock::Time() { return Get().time; }
float Clock::UnscaledDelta() { return Get().unscaledDelta; }
double Clock::UnscaledTime() { return Get().unscaledTime; }
uint64_t Clock::Frame() { return Get().frame; }
float Clock::Scale() { return Get().scale; }
void Clock::SetScale(float scale) { Get().scale = std::max(0.f, scale); }

int64_t Clock::UtcMilliseconds() { return Source()->UtcMilliseconds(); }
int Clock::UtcOffsetSeconds() { return UtcOffsetSeconds(UtcMilliseconds()); }
int Clock::UtcOffsetSeconds(int64_t utcMs) { return Source()->UtcOffsetSeconds(utcMs); }
double Clock::RealSeconds() { return Source()->Seconds() - Get().start; }

void Clock::Use(std::shared_ptr<TimeSource> source) {
    if (!source) source = std::make_shared<DeviceTime>();
    State& state = Get();
    // Sources may count from different moments, so RealSeconds begins again at zero with the new
    // one.
    state.start = source->Seconds();
    const std::lock_guard lock(state.sourceMutex);
    // After the swap the parameter holds the old source, which is released once the lock is gone.
    state.source.swap(source);
}

void Clock::Restart() {
    State& state = Get();
    state.start = Source()->Seconds();
    state.time = state.unscaledTime = 0;
    state.delta = state.unscaledDelta = 0;
    state.scale = 1;
    state.frame = 0;
}

// With 0.5 seconds and a scale of 2, 1/3 is counted: the unscaled time grows by 1/3 and the game
// time by 2/3. Negative seconds count as 0, and the frame number rises even then.
void Clock::Advance(double seconds) {
    State& state = Get();
    const double counted = std::clamp(seconds, 0., double{LongestFrame});
    state.unscaledDelta = static_cast<float>(counted);
    state.delta = state.unscaledDelta * state.scale;
    state.time += counted * state.scale;
    state.unscaledTime += counted;
    ++state.frame;
}

}  // namespace engine
