#pragma once

#include <vector>

#include "engine/Math.h"

namespace engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

// A finger on the screen. The mouse with its main button down is finger 0.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position;  // in pixels, from the lower left
};

// What the player does, as it was sampled at the beginning of the frame. A finger that comes down and goes up
// between two frames is seen in both: nothing gets lost.
class Input {
public:
    static const std::vector<Touch>& Touches();  // in the order in which the fingers came down

    // Whether the game wants more than one finger at the moment. Touches has all of them in any case.
    static bool IsMultiTouch();
    static void SetMultiTouch(bool enabled);

    // The back key, Escape on a keyboard. Everybody can read it until one reader takes it; then it is up for
    // all others until it is pressed again.
    static bool IsBackHeld();
    static bool BackWentDown();  // in this frame
    static void TakeBack();

    // What happened since the last frame, from the window or from a test.
    static void Report(int finger, TouchPhase phase, Vec2 position);
    static void ReportBack(bool down);

private:
    friend class Engine;
    static void Sample();
    static void Clear();
};

}  // namespace engine
