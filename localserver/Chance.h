#pragma once

#include <cstdint>
#include <random>
#include <vector>

// What is left to chance.
namespace game::localserver {

inline std::mt19937& Random() {
    static thread_local std::mt19937 random(std::random_device{}());
    return random;
}

// Any number from the least to the most.
inline int32_t RandomFromTo(int32_t least, int32_t most) {
    return std::uniform_int_distribution(least, most)(Random());
}

inline bool Happens(int32_t percent) { return RandomFromTo(1, 100) <= percent; }

// The id of any row that passes the test; 0 when none does.
template <class Rows, class Test>
int32_t RandomId(const Rows& rows, Test test) {
    std::vector<int32_t> ids;
    for (const auto& row : rows)
        if (test(row)) ids.push_back(row.Id);
    return ids.empty() ? 0 : ids[static_cast<size_t>(RandomFromTo(0, static_cast<int32_t>(ids.size()) - 1))];
}

}  // namespace game::localserver
