#pragma once

#include <cstdint>
#include <vector>

namespace game {

// A boost has run out: would the player like another one? The question leads away from the present scene, so
// it waits while a battle, a story or the tutorial would be lost by that.
class EndedBoosts {
public:
    void Add(int32_t boostType);  // asks at once where that does no harm
    void AskNext();               // one that has waited, when it may be asked now

private:
    static void Ask(int32_t boostType);
    std::vector<int32_t> waiting_;
};

}  // namespace game
