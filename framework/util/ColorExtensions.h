#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace game {

struct ColorExtensions {
    // "#" with 3, 4, 6 or 8 hexadecimal digits, or a name such as "red"; white when it is neither.
    static engine::Color ToColorFromHtmlString(std::string_view text);
};

}  // namespace game
