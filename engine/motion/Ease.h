#pragma once

#include <string_view>

namespace engine {

// How a value gets from one place to another: slow at the beginning (In), at the end (Out), or at both.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};

// How much of the way is done after a part of the time, both from 0 to 1. Back and Elastic go beyond the
// ends.
float EaseValue(Ease ease, float part);

bool FromText(std::string_view text, Ease& ease);  // by name: "OutBack"

}  // namespace engine
