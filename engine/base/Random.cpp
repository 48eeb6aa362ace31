#include "engine/base/Random.h"

#include <algorithm>
#include <random>

namespace engine {
namespace {

// Each thread has its own generator, so other threads, such as the local server's, don't change the game's
// numbers.
thread_local std::mt19937 generator;

}  // namespace

void Random::Seed(uint32_t seed) { generator.seed(seed); }

// The standard distributions differ between libraries, so the numbers are scaled here.
int Random::Range(int min, int max) {
    if (max <= min) return min;
    const uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    return static_cast<int>(min + static_cast<int64_t>(generator() * span >> 32));
}

float Random::Range(float min, float max) {
    const float part = static_cast<float>(generator() / 4294967295.0);
    return std::clamp(min + (max - min) * part, std::min(min, max), std::max(min, max));
}

}  // namespace engine
