#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct WritingStyle {
    float size = 0;
    bool bold = false, italic = false;
    std::optional<Color> color;  // none: that of the whole text
    bool operator==(const WritingStyle&) const = default;
};

// Text in one style, as clean UTF-8.
struct MarkupRun {
    std::string text;
    WritingStyle style;
};

// Reads <color=…>, <size=…>, <b> and <i>, which nest. An opened one that is never closed holds to the end;
// all else that looks like markup is text. Bytes that aren't UTF-8 become U+FFFD.
std::vector<MarkupRun> ReadMarkup(std::string_view text, const WritingStyle& style, bool rich = true);

}  // namespace engine
