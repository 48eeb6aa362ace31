#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/motion/Motion.h"

namespace engine {

// A jointed figure is a text file (motion/NAME.figure) of parts and of how they move. Places are pixels, seen
// from the ground below its middle, or from the joint of the part that it hangs on:
//
//     part  cape   0,150              # what comes first lies behind
//     part  torso  0,100
//     part  head   0,60   on torso
//     part  glove  40,90  on torso  turned -30  shows hand
//     point hit    0,120 on torso     # becomes a child object of the figure, and goes along
//     mix   0.1                       # seconds in which one animation gives way to the next
//     animation idle
//         torso  y         0:0  0.8:4   1.6:0
//         head   rotation  0:0  0.8:-2  1.6:0
//
// Each part shows the picture of its name, or of another one, in an atlas, so that many figures share one
// file, and turns around the pivot of that picture. Tracks are written as in motion files (Motion.h); they
// add to the part's own place, and multiply its size, alpha and colour. "." moves all of it, and `sprite`
// names another picture of the atlas.
struct FigureData {
    struct Part {
        std::string name, picture;
        int parent = -1;
        Vec2 joint;
        float rotation = 0;
    };
    struct Animation : MotionState {
        using MotionState::MotionState;
        std::vector<int> parts;  // by track: the part that it moves; -1: the whole figure
    };
    std::vector<Part> parts;  // in the order in which they are drawn
    std::vector<Part> points;
    std::vector<int> order;  // indices of the parts, each after its parent's
    std::vector<Animation> animations;
    float mix = 0;

    const Animation* Find(std::string_view animation) const;
    // Throws a TextError when the text has a mistake.
    static std::shared_ptr<FigureData> Parse(std::string_view text);
};

}  // namespace engine
