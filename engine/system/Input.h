#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

// A finger on the screen. The mouse with its main button down is finger 0.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position;  // in pixels, from the lower left
};

enum class Key {
    None,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Enter,
    SelectAll,
    Copy,
    Cut,
    Paste,
};

// One step of writing: a key, or text from the keyboard or from an input method. While such a method composes
// a word, it sends the unfinished word, and each new state of it replaces the last one.
struct Typing {
    Key key = Key::None;
    bool selects = false;  // the key was pressed together with Shift
    std::string text{};
    bool composing = false;
    int cursor = 0;  // in what is being composed, in bytes
};

// What the player does, as it was sampled at the beginning of the frame. A finger that comes down and goes up
// between two frames is down in the next one, and up in the one after: nothing gets lost.
class Input {
public:
    static const std::vector<Touch>& Touches();  // in the order in which the fingers came down

    // Whether the game wants more than one finger at the moment. Touches has all of them in any case.
    static bool IsMultiTouch();
    static void SetMultiTouch(bool enabled);

    // The back key, Escape on a keyboard. All code can read it until something calls TakeBack. From then on
    // it counts as released, until it is pressed again.
    static bool IsBackHeld();
    static bool BackWentDown();  // in this frame
    static void TakeBack();

    // Turns of the mouse wheel in this frame, away from the player above 0, and where the mouse stood.
    static float Wheel();
    static Vec2 WheelPosition();
    // Two fingers that move apart or together around a point, for use with a mouse. They press no controls.
    static void Pinch(Vec2 center, float steps);
    static bool IsPinchFinger(int finger) { return finger >= 1000; }

    // What was written in this frame.
    static const std::vector<Typing>& Typed();
    // Where text is being written at the moment, in pixels from the lower left: the window opens the touch
    // keyboard or the input method there. None when no text is being written.
    static const std::optional<Rect>& TextArea();
    static void SetTextArea(std::optional<Rect> area);

    // What happened since the last frame, from the window or from a test.
    static void Report(int finger, TouchPhase phase, Vec2 position);
    static void ReportBack(bool down);
    static void ReportWheel(float steps, Vec2 position);
    static void ReportTyping(Typing typing);

private:
    friend class Engine;
    static void Sample();
    static void Clear();
};

}  // namespace engine
