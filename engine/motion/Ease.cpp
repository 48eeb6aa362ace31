/*
 * Computes easing curves and finds them by name. Each family has just its In curve written out;
 * Out and InOut are mirrored from it. Both functions rely on the enum's layout: Linear first, then
 * In, Out and InOut of one family after another, in the order of Families.
 */
#include "engine/motion/Ease.h"

#include <array>
#include <cmath>

#include "engine/base/Math.h"

namespace engine {
namespace {

float OutBounce(float t) {
    constexpr float n = 7.5625f, d = 2.75f;
    // A parabola with its lowest point at `middle`. Neighbouring arcs meet at 1, where the value
    // touches its goal and bounces off.
    const auto arc = [t](float middle, float lowest) { return n * (t - middle) * (t - middle) + lowest; };
    if (t < 1 / d) return arc(0, 0);
    if (t < 2 / d) return arc(1.5f / d, 0.75f);
    if (t < 2.5f / d) return arc(2.25f / d, 0.9375f);
    return arc(2.625f / d, 0.984375f);
}

// The families in the order of Ease. EaseIn has a family's In curve; EaseValue makes Out and InOut from it.
constexpr std::array<std::string_view, 10> Families{"Sine", "Quad", "Cubic", "Quart",   "Quint",
                                                    "Expo", "Circ", "Back",  "Elastic", "Bounce"};
float EaseIn(int family, float t) {
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            // The power would still be about 0.001 at 0, so the start is set by hand.
            return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
        case 6:
            return 1 - std::sqrt(1 - t * t);
        case 7:
            // Below 0 until t is about 0.63, which makes the pull backwards.
            return t * t * (2.70158f * t - 1.70158f);
        case 8:
            return t <= 0   ? 0
                   : t >= 1 ? 1
                            : -std::pow(2.f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * Pi / 3);
        default:
            return 1 - OutBounce(1 - t);
    }
}

}  // namespace

float EaseValue(Ease ease, float t) {
    t = Clamp01(t);
    if (ease == Ease::Linear) return t;
    // OutBack is 23, so the index is 22: family 7, remainder 1.
    const int index = static_cast<int>(ease) - 1;
    const int family = index / 3;
    if (index % 3 == 0) return EaseIn(family, t);
    if (index % 3 == 1) return 1 - EaseIn(family, 1 - t);
    // Two half-sized curves that meet at 0.5. InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
    return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
}

bool FromText(std::string_view text, Ease& ease) {
    if (text == "Linear") {
        ease = Ease::Linear;
        return true;
    }
    // "InOut" has to be tested first, since it also starts with "In".
    const int kind = text.starts_with("InOut") ? 2 : text.starts_with("Out") ? 1 : 0;
    if (kind == 0 && !text.starts_with("In")) return false;
    text.remove_prefix(kind == 2 ? 5 : kind == 1 ? 3 : 2);
    for (size_t family = 0; family < Families.size(); ++family) {
        if (Families[family] != text) continue;
        ease = static_cast<Ease>(1 + static_cast<int>(family) * 3 + kind);
        return true;
    }
    return false;
}

}  // namespace engine
