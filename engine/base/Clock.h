#pragma once

#include <cstdint>
#include <memory>

namespace engine {

// Where the time comes from. Tests put their own in its place and move it by hand.
class TimeSource {
public:
    virtual ~TimeSource() = default;
    virtual int64_t UtcMilliseconds() = 0;            // since 1970-01-01
    virtual int UtcOffsetSeconds(int64_t utcMs) = 0;  // of the device's time zone at that moment
    virtual double Seconds() = 0;                     // since some moment, never going back
};

// The one clock of the game.
class Clock {
public:
    // Game time: it runs with the frames, times the time scale. A frame counts at most 1/3 s.
    static float Delta();          // of this frame
    static double Time();          // since the start
    static float UnscaledDelta();  // of this frame, whatever the scale
    static double UnscaledTime();  // since the start, whatever the scale
    static uint64_t Frame();       // frames since the start
    static float Scale();
    static void SetScale(float scale);

    // The device's clocks.
    static int64_t UtcMilliseconds();
    static int UtcOffsetSeconds();               // of the device's time zone now
    static int UtcOffsetSeconds(int64_t utcMs);  // at that moment
    static double RealSeconds();                 // since the start, running on whatever the frames do

    // Null brings the device's own clock back.
    static void Use(std::shared_ptr<TimeSource> source);

    static constexpr float LongestFrame = 1.f / 3;

private:
    friend class Engine;
    static void Restart();
    static void Advance(double seconds);
};

}  // namespace engine
