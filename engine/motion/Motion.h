#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Ease.h"

namespace engine {

class TextLines;

// How things move, written down in text files (motion/NAME.motion). A file holds states, each with its tracks
// and events; an Animator plays one of them at a time, a Timeline all of them side by side:
//
//     # A dialog comes up, and waits.
//     state Open
//         .             scale   0:0.7  0.25:1:OutBack
//         .             alpha   0:0    0.1:1
//         Panel/_title  y       0.1:-20  0.3:0
//         event 0.25 OnOpened
//     state Wait loop
//         _arrow        y       0:0  0.5:8  1:0
//
// A track names an object below the animated one (by name or path, "." for itself), what moves of it, and its
// keys: the time in seconds, the value there and, if it isn't InOutSine, the ease of the way to it. What can
// move:
//
//     pos x y    the position, relative to its anchors: two numbers with a comma ("0:10,-5"), or one of them
//     rotation   in degrees
//     scale      one number, or two with a comma
//     alpha      of it and all below it, multiplied into their own
//     color      "#ffcc00"; the alpha stays as it is
//     sprite     its path
//     active     true or false
//
// An event calls a method by its name, "event 0.5 OnSound:Play_hit": that of the animated object, or of the
// nearest above it that has one. A state is as long as its last key or event, unless it says "state Wait
// length 2". "#" with a space after it begins a comment.
struct MotionTrack {
    enum class Property { Position, X, Y, Rotation, Scale, Alpha, Color, Sprite, Active };
    using Value = std::array<float, 4>;  // as many numbers as the property has
    struct Key {
        float time = 0;
        Value value{};
        std::string sprite;
        Ease ease = Ease::InOutSine;  // of the way to here
    };

    std::string target;
    Property property = Property::Position;
    std::vector<Key> keys;  // by time, at least one

    // One line of a file, after its first two words.
    static MotionTrack Read(std::string_view target, std::string_view property, TextLines& lines);

    // Before the first key and after the last one it stands still.
    Value At(float time) const;
    // The last key up to `time`, or the first one. Sprites and `active` keep its value until the next key.
    const Key& KeyAt(float time) const;
};

struct MotionEvent {
    float time = 0;
    std::string method, argument;
};

struct MotionState {
    std::string name;
    float length = 0;  // seconds
    bool loop = false;
    std::vector<MotionTrack> tracks;
    std::vector<MotionEvent> events;  // by time

    // From what follows the word "state": its name, "loop" and "length".
    explicit MotionState(TextLines& lines);
    // One line of it, a track or an event, that begins with this word.
    void Read(std::string_view first, TextLines& lines);
};

struct Motion {
    std::vector<MotionState> states;

    const MotionState* Find(std::string_view state) const;
    // Throws a TextError when the text has a mistake.
    static std::shared_ptr<Motion> Parse(std::string_view text);
};

}  // namespace engine
