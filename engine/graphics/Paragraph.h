#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/graphics/Fonts.h"
#include "engine/graphics/Markup.h"

namespace engine {

// Writing that was measured, and broken into lines.
class Paragraph {
public:
    static constexpr float Endless = std::numeric_limits<float>::infinity();

    // What is written in one go: a word, a space, a digit, a Chinese character.
    struct Piece {
        enum class End { None, MayBreak, NewLine };
        std::string text;
        size_t begin = 0;  // its first byte in the whole text
        Fonts::Face face = 0;
        WritingStyle style;
        float width = 0;
        bool isSpace = false;
        bool isLetters = false;  // a word, or the space between two: drawn best together with its neighbours
        End end = End::None;
    };
    struct Line {
        size_t first = 0, end = 0;  // its pieces
        float width = 0;            // without the spaces at its end
        float base = 0;             // from the top of the whole down to the line that letters stand on
        float size = 0;             // of its largest letters
    };

    explicit Paragraph(const std::vector<MarkupRun>& runs, float size);

    // Breaks lines where they would become wider.
    void Wrap(float width);
    // The same, and shrinks it down to `smallest` of its size until it fits.
    void Fit(Vec2 room, bool wraps, float smallest);

    const std::vector<Piece>& Pieces() const { return pieces_; }
    const std::vector<Line>& Lines() const { return lines_; }
    float NaturalWidth() const { return naturalWidth_; }  // of lines that never wrap
    float Width() const { return width_; }
    float Height() const { return height_; }
    float Scale() const { return scale_; }  // all the above is to be multiplied by it

private:
    void Add(const MarkupRun& run, size_t runBegin, size_t begin, size_t end, Piece::End after);
    void SplitWord(size_t piece);
    float WidthOf(size_t first, size_t end) const;  // of pieces, without the spaces at their end
    // Avoids a last line of only a character or two: the phrase before them moves there, too.
    void AvoidShortLastLines(float width);
    void Arrange();  // measures the lines

    std::vector<Piece> pieces_;
    std::vector<Line> lines_;
    float size_;  // of an empty line
    float naturalWidth_ = 0, width_ = 0, height_ = 0, scale_ = 1;
    bool splitWord_ = false;
    float wrappedWidth_ = -1;  // what it was last wrapped for
};

}  // namespace engine
