#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace engine {

// How a picture is coloured beyond its own tint. Each drawn thing has its own copy, so changing one changes
// no other.
struct Material {
    enum class Look {
        Normal,
        Grey,
        Inverted,
        Additive,    // lightens what lies behind it
        Silhouette,  // its shape filled with the colour; `phase` 0 is the picture itself, 1 all colour
        Overlay,     // the picture tinted towards the colour, by the colour's alpha, keeping light and shade
    };

    Look look = Look::Normal;
    Color color;  // multiplied into the picture by all looks but Silhouette and Overlay
    float phase = 1;

    bool operator==(const Material&) const = default;
};

// "normal", "grey", "inverted", "additive", "silhouette" or "overlay".
bool FromText(std::string_view text, Material& material);

}  // namespace engine
