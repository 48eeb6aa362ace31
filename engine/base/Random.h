#pragma once

#include <cstdint>

namespace engine {

// The one random generator of the game. The same seed gives the same numbers on every machine.
class Random {
public:
    static void Seed(uint32_t seed);
    static int Range(int min, int max);        // min up to, not including, max; min when max isn't above it
    static float Range(float min, float max);  // both ends included
    static float Value() { return Range(0.f, 1.f); }
};

// Random numbers for visual effects such as sparks and shakes. They don't advance the game's own generator,
// so the rules come out the same whatever is shown.
class EffectRandom {
public:
    explicit EffectRandom(uint32_t seed = 0x9e3779b9) : state_(seed | 1) {}
    float Value() { return static_cast<float>(Next() >> 8) / 16777216; }  // 0 up to, not including, 1
    float Range(float min, float max) { return min + (max - min) * Value(); }

private:
    uint32_t Next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        return state_ ^= state_ << 5;
    }
    uint32_t state_;
};

}  // namespace engine
