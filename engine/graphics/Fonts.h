#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/render/Texture.h"
#include "engine/system/System.h"

namespace engine {

// The Noto fonts: how wide a piece of writing is, and its pixels, which are kept together on a few textures.
// A piece is written in one font, and short: a word, a digit, a Chinese character.
class Fonts {
public:
    // Chinese characters look different from language to language: this chooses the language whose forms are
    // drawn. For languages without such characters, the Japanese forms.
    static void SetLanguage(SystemLanguage language);

    using Face = int;
    // The font that has the character; the first one when none has, which then draws a box.
    static Face FaceOf(char32_t character, bool bold);
    static bool Has(char32_t character);

    // For a font of size 1: the width of a piece, and how far a line reaches above and below its base.
    static float WidthOf(Face face, std::string_view piece);
    static constexpr float Ascent = 1.02f, Descent = 0.3f;

    struct Drawn {
        std::shared_ptr<const Texture> texture;  // none: nothing to be seen
        Rect part;                               // of the texture, 0 … 1
        Rect place;                              // in pixels, y up, from where the pen stands on the base
    };
    static const Drawn& Draw(Face face, std::string_view piece, float pixels);
};

}  // namespace engine
