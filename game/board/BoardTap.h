#pragma once

#include <cstdint>
#include <utility>

#include "engine/base/Clock.h"
#include "framework/util/Int2.h"

namespace game {

// Distinguishes a tap on the board from a traced path: a tap is short, and ends on the cell where it began.
// Touch has to be called in every frame while the finger is down. After a frame without a call, the next call
// begins a new touch.
class BoardTap {
public:
    static constexpr float Longest = 0.3f;  // seconds

    // The finger is on that cell. Returns false once it has been down too long for a tap.
    bool Touch(Int2 cell) {
        const uint64_t frame = engine::Clock::Frame();
        if (since_ < 0 || frame > frame_ + 1) {
            since_ = engine::Clock::RealSeconds();
            cell_ = cell;
        }
        frame_ = frame;
        return IsShort();
    }
    // The finger was lifted from that cell. Returns whether the touch was a tap.
    bool Release(Int2 cell) {
        const BoardTap touch = std::exchange(*this, {});
        return touch.since_ >= 0 && touch.IsShort() && cell == touch.cell_;
    }

private:
    bool IsShort() const { return engine::Clock::RealSeconds() - since_ <= Longest; }

    double since_ = -1;   // in real seconds; -1: the finger is up
    uint64_t frame_ = 0;  // of the last call of Touch
    Int2 cell_ = Int2::Empty;
};

}  // namespace game
