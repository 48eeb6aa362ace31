#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Material.h"

namespace engine {

// What flies out of an emitter, and how: a text file (motion/NAME.particles). Lengths are pixels, of which
// 100 make a unit; where two numbers stand, each particle gets one between them.
//
//     picture   ui/spark                 # or several: each particle shows one of them
//     duration  0.6                      # seconds; "duration 2 loop" begins again
//     burst     0 24                     # at this time, so many
//     rate      40                       # and so many a second
//     life      0.3 0.6                  # seconds
//     from      circle 20                # or "ring 20", "box 100 40" (width, height); without it, a point
//     direction 90 30                    # degrees and how far off; without it, away from the middle
//     speed     100 300                  # pixels a second
//     pull      0 -500                   # pixels a second, more each second
//     drag      2                        # deceleration = drag × speed
//     size      20 40                    # width; the height follows from the picture
//     angle     0 360                    # degrees
//     turn      -90 90                   # degrees a second
//     ahead                              # the picture's right side points where it flies
//     stays                              # in the world, when the emitter moves on
//     look      additive                 # a material (Material.h)
//     scale     0:1 1:0                  # over its life, from 0 to 1, as in motion files (Motion.h)
//     alpha     0:1 0.6:1 1:0
//     color     0:#ffffff 0.4:#ffc040
struct Emitter {
    static constexpr int Most = 4000;  // particles at a time

    struct Range {
        float min = 0, max = 0;
    };
    struct Burst {
        float time = 0;
        int count = 0;
    };
    enum class Shape { Point, Circle, Ring, Box };

    std::vector<std::string> pictures;
    std::vector<Burst> bursts;  // by time
    float duration = 1, rate = 0, drag = 0;
    bool loop = false, outward = true, ahead = false, stays = false;
    Range life{1, 1}, speed, size{20, 20}, angle, turn;
    Shape shape = Shape::Point;
    Vec2 area, pull;
    float direction = 0, spread = 180;
    Material material;
    // Over a life, in even steps.
    static constexpr int Steps = 64;
    std::array<float, Steps + 1> scales;
    std::array<Color, Steps + 1> colors;

    Emitter();
    // Throws a TextError when the text has a mistake.
    static std::shared_ptr<Emitter> Parse(std::string_view text);
};

}  // namespace engine
