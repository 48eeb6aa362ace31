#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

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
        return static_cast<int>(local.tm_gmtoff);
    }
    double Seconds() override {
        using namespace std::chrono;
        return duration<double>(steady_clock::now().time_since_epoch()).count();
    }
};

struct State {
    std::shared_ptr<TimeSource> source = std::make_shared<DeviceTime>();
    double start = source->Seconds();
    double time = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    uint64_t frame = 0;
};

State& Get() {
    static State state;
    return state;
}

}  // namespace

float Clock::Delta() { return Get().delta; }
double Clock::Time() { return Get().time; }
float Clock::UnscaledDelta() { return Get().unscaledDelta; }
uint64_t Clock::Frame() { return Get().frame; }
float Clock::Scale() { return Get().scale; }
void Clock::SetScale(float scale) { Get().scale = std::max(0.f, scale); }

int64_t Clock::UtcMilliseconds() { return Get().source->UtcMilliseconds(); }
int Clock::UtcOffsetSeconds() { return UtcOffsetSeconds(UtcMilliseconds()); }
int Clock::UtcOffsetSeconds(int64_t utcMs) { return Get().source->UtcOffsetSeconds(utcMs); }
double Clock::RealSeconds() { return Get().source->Seconds() - Get().start; }

void Clock::Use(std::shared_ptr<TimeSource> source) {
    Get().source = source ? std::move(source) : std::make_shared<DeviceTime>();
    Get().start = Get().source->Seconds();
}

void Clock::Restart() {
    State& state = Get();
    state.start = state.source->Seconds();
    state.time = 0;
    state.delta = state.unscaledDelta = 0;
    state.scale = 1;
    state.frame = 0;
}

void Clock::Advance(double seconds) {
    State& state = Get();
    state.unscaledDelta = static_cast<float>(std::clamp(seconds, 0., double{LongestFrame}));
    state.delta = state.unscaledDelta * state.scale;
    state.time += std::clamp(seconds, 0., double{LongestFrame}) * state.scale;
    ++state.frame;
}

}  // namespace engine
