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

}  // namespace engine
