#pragma once

#include <cstdint>
#include <vector>

namespace game {

// When a boost has run out, asks whether the player would like another one. A yes leads to another scene, so
// the question waits while a battle, a story or the tutorial would be lost by that.
class EndedBoosts {
public:
    void Add(int32_t boostType);  // asks at once where that does no harm
    void AskNext();               // asks the next question that had to wait, if it may be asked now

private:
    static void Ask(int32_t boostType);
    std::vector<int32_t> waiting_;
};

}  // namespace game
