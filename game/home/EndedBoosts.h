#pragma once

#include <cstdint>
#include <vector>

namespace game {

// When a boost has run out, asks whether the player wants to use another one. "Yes" leads to another scene,
// so the question isn't asked during a battle, a story or the tutorial, but after it.
class EndedBoosts {
public:
    void Add(int32_t boostType);  // asks at once if possible
    void AskNext();               // asks the next question that had to wait, if it may be asked now

private:
    static void Ask(int32_t boostType);
    std::vector<int32_t> waiting_;
};

}  // namespace game
