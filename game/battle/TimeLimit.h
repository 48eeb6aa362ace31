#pragma once

#include <cstdint>

namespace game {

class BattleScreen;

// The time limit of an arena or titan battle, and its display. Quests don't call Begin, so their time is
// never over.
class TimeLimit {
public:
    void Begin(bool isPvp, BattleScreen& screen);
    // `seconds`: since the last frame. Returns true once: when the time runs out.
    bool Advance(float seconds);
    void Stop();  // the battle has ended before the time is over
    bool IsOver() const { return isOver_; }

private:
    BattleScreen* screen_ = nullptr;  // none: the clock stands still
    float left_ = 0;                  // seconds
    int32_t noticeBelow_ = 0;         // seconds left at which a notice comes; 0: none, or it has come
    int32_t countBelow_ = 0;          // seconds left from which on they are shown large
    bool isOver_ = false;
};

}  // namespace game
