#pragma once

#include <array>
#include <cmath>
#include <cstdint>

namespace game {

// The HP that the enemies have lost over a whole battle. Each change is cut to a whole number, and the rest
// is added to the next change.
class DamageTally {
public:
    void Add(int32_t slot, float change) {
        const float sum = rest_.at(slot) + change;
        const float whole = std::trunc(sum);
        whole_[slot] += static_cast<int32_t>(whole);
        rest_[slot] = sum - whole;
    }
    // The total, from which heals are subtracted.
    int32_t Damage() const {
        int32_t total = 0;
        for (size_t i = 0; i < whole_.size(); ++i) total += whole_[i] + RoundHalfToZero(rest_[i]);
        return -total;
    }

private:
    static int32_t RoundHalfToZero(float rest) { return rest > 0.5f ? 1 : rest < -0.5f ? -1 : 0; }

    std::array<int32_t, 5> whole_{};
    std::array<float, 5> rest_{};
};

}  // namespace game
