/*
 * Lays out a text in its object's rectangle, builds the quads that show it and maps between bytes
 * and places. Setters that affect the layout drop `paragraph_`; Parsed makes it again when needed,
 * and Arranged fits it to the object's size. Drawing and the queries for places go through
 * Arranged first, because HeightAt wraps the same paragraph for another width.
 */
#include "engine/graphics/Text.h"

#include <algorithm>

#include "engine/base/FromText.h"
#include "engine/base/Utf8.h"
#include "engine/graphics/Paragraph.h"
#include "engine/objects/LayoutSize.h"
#include "engine/objects/Object.h"

namespace engine {
namespace {

// Where something of this length begins in a room that begins at 0.
float Aligned(Alignment::Side side, float room, float length) {
    // Up and down, Start is the top. For 40 in a room of 100, Middle gives 30 and End 60; what is
    // too long gets a negative start there and sticks out.
    if (side == Alignment::Side::Start) return 0;
    return side == Alignment::Side::Middle ? (room - length) / 2 : room - length;
}

// Several words are drawn as one piece, since gaps of whole pixels between them would look uneven. They are
// joined up to this many pixels, so that the piece fits onto a texture with others.
constexpr float MostTogether = 700;

// The pieces that are drawn in one go with the first one: where they end, and their text without spaces
// around it.
size_t EndOfRun(const Paragraph& paragraph, size_t first, size_t end, float mostWidth,
                std::string& together) {
    const auto& pieces = paragraph.Pieces();
    const Paragraph::Piece& begin = pieces[first];
    // A space leaves `together` empty, so that Build moves the pen and draws nothing.
    if (begin.isSpace) return first + 1;
    together = begin.text;
    size_t next = first + 1;
    float width = begin.width;
    for (size_t i = next; begin.isLetters && i < end; ++i) {
        const Paragraph::Piece& piece = pieces[i];
        width += piece.width;
        if (!piece.isLetters || piece.face != begin.face || !(piece.style == begin.style) ||
            width > mostWidth)
            break;
        // Spaces are taken in only once a word follows: "ab", " ", "cd", " " becomes "ab cd" and
        // ends at 3, leaving the last space to the next run.
        if (piece.isSpace) continue;
        for (; next <= i; ++next) together += pieces[next].text;
    }
    return next;
}

}  // namespace

bool FromText(std::string_view text, Alignment& alignment) {
    using Side = Alignment::Side;
    Alignment read;
    for (std::string_view word = NextWord(text); !word.empty(); word = NextWord(text)) {
        if (word == "left" || word == "right") {
            read.across = word == "left" ? Side::Start : Side::End;
        } else if (word == "top" || word == "bottom") {
            read.up = word == "top" ? Side::Start : Side::End;
        } else if (word != "center") {
            return false;
        }
    }
    alignment = read;
    return true;
}

// Build rounds to pixels of the screen, so its quads hold for one scale only.
Text::Text() { SetScaleDependent(); }
// Defined here, where Paragraph is a complete type that `paragraph_` can delete.
Text::~Text() = default;

void Text::TextChanged() {
    paragraph_ = nullptr;
    Changed();
    LayoutChanged();
}

void Text::SetText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    TextChanged();
}

void Text::SetFontSize(float units) {
    // Arranged divides by this size, so it mustn't be 0.
    units = std::max(units, 1.f);
    if (units == fontSize_) return;
    fontSize_ = units;
    TextChanged();
}

void Text::SetBold(bool bold) {
    if (bold == bold_) return;
    bold_ = bold;
    TextChanged();
}

void Text::SetAlignment(Alignment alignment) {
    // No line break depends on it, so the paragraph and the layout stay.
    alignment_ = alignment;
    Changed();
}

void Text::SetWrapping(bool wrapping) {
    wrapping_ = wrapping;
    TextChanged();
}

void Text::SetRichText(bool rich) {
    rich_ = rich;
    TextChanged();
}

void Text::SetSmallestSize(float units) {
    smallestSize_ = units;
    TextChanged();
}

const Paragraph& Text::Parsed() const {
    if (!paragraph_ || parsedAfter_ != ChangesOfAll()) {
        parsedAfter_ = ChangesOfAll();
        WritingStyle style;
        style.size = fontSize_;
        style.bold = bold_;
        paragraph_ = std::make_unique<Paragraph>(ReadMarkup(text_, style, rich_), fontSize_);
    }
    return *paragraph_;
}

const Paragraph& Text::Arranged() const {
    Parsed();
    // A share of the font size: 12 of 24 lets Fit go down to 0.5, while 0 means no shrinking.
    const float smallest = smallestSize_ > 0 ? smallestSize_ / fontSize_ : 1;
    // Fitted at each call, as the object may have another size by now, or HeightAt may have
    // wrapped for another width.
    paragraph_->Fit(GetObject().place.Size(), wrapping_, smallest);
    return *paragraph_;
}

float Text::PreferredWidth() const { return Parsed().NaturalWidth(); }
float Text::PreferredHeight() const { return HeightAt(GetObject().place.Size().x); }

float Text::HeightAt(float width) const {
    if (text_.empty()) return 0;
    Parsed();
    paragraph_->Wrap(wrapping_ ? width : Paragraph::Endless);
    return paragraph_->Height();
}

float Text::WidthOf(std::string_view text) const {
    WritingStyle style;
    style.size = fontSize_;
    style.bold = bold_;
    return Paragraph(ReadMarkup(text, style, rich_), fontSize_).NaturalWidth();
}

int Text::LineCount() const { return text_.empty() ? 0 : static_cast<int>(Arranged().Lines().size()); }

Vec2 Text::DrawnSize() const {
    if (text_.empty()) return {};
    const Paragraph& paragraph = Arranged();
    return Vec2{paragraph.Width(), paragraph.Height()} * paragraph.Scale();
}

float Text::LineHeight() const { return fontSize_ * (Fonts::Ascent + Fonts::Descent); }

Vec2 Text::StartOf(const Paragraph& paragraph, int line) const {
    const Rect rect = GetObject().place.LocalRect();
    const float scale = paragraph.Scale();
    const Paragraph::Line& entry = paragraph.Lines()[line];
    // Heights in the paragraph count down from its top while y goes up, hence the subtraction. In
    // a height of 100, a text 40 high in the middle with its base at 20 stands 50 below the top.
    return {
        rect.x + Aligned(alignment_.across, rect.width, entry.width * scale),
        rect.Top() - Aligned(alignment_.up, rect.height, paragraph.Height() * scale) - entry.base * scale};
}

void Text::Build(Mesh& mesh) {
    const float pixels = ScreenScale();
    if (text_.empty() || pixels <= 0) return;
    const Paragraph& paragraph = Arranged();
    const float scale = paragraph.Scale();
    for (size_t line = 0; line < paragraph.Lines().size(); ++line) {
        const Paragraph::Line& entry = paragraph.Lines()[line];
        const Vec2 start = StartOf(paragraph, static_cast<int>(line));
        const float base = std::round(start.y * pixels);
        float pen = start.x;
        for (size_t i = entry.first; i < entry.end;) {
            const Paragraph::Piece& piece = paragraph.Pieces()[i];
            // Only the drawn place is rounded; `pen` keeps the exact sum, so rounding doesn't add
            // up along the line.
            const float x = std::round(pen * pixels);
            std::string together;
            // The limit is turned from pixels into the paragraph's unscaled widths: 350 at scale 1
            // with 2 pixels to the unit.
            const size_t next = EndOfRun(paragraph, i, entry.end, MostTogether / (scale * pixels), together);
            for (; i < next; ++i) pen += paragraph.Pieces()[i].width * scale;
            if (together.empty()) continue;
            const Fonts::Drawn& drawn = Fonts::Draw(piece.face, together, piece.style.size * scale * pixels);
            if (!drawn.texture) continue;
            const Rect place{(x + drawn.place.x) / pixels, (base + drawn.place.y) / pixels,
                             drawn.place.width / pixels, drawn.place.height / pixels};
            Color color = piece.style.color.value_or(GetColor());
            // A colour from the markup replaces GetColor, so Alpha has to be applied to it
            // separately.
            if (piece.style.color) color.a *= Alpha();
            mesh.Add(drawn.texture, place, drawn.part, color);
            if (!piece.style.italic) continue;
            Vertex* quad = &mesh.vertices[mesh.vertices.size() - 4];
            // Slants around the base line: a corner 10 above it moves 2 to the right, one below it
            // moves left.
            for (int corner = 0; corner < 4; ++corner)
                quad[corner].position.x += 0.2f * (quad[corner].position.y - base / pixels);
        }
    }
}

Vec2 Text::PositionOf(size_t byte) const {
    const Paragraph& paragraph = Arranged();
    const auto& pieces = paragraph.Pieces();
    const float scale = paragraph.Scale();
    int line = 0;
    const int last = static_cast<int>(paragraph.Lines().size()) - 1;
    // A line after a final newline has no piece and begins at the text's end.
    const auto beginOf = [&](int l) {
        const size_t first = paragraph.Lines()[l].first;
        return first < pieces.size() ? pieces[first].begin : text_.size();
    };
    while (line < last && beginOf(line + 1) <= byte) ++line;
    Vec2 place = StartOf(paragraph, line);
    for (size_t i = paragraph.Lines()[line].first; i < paragraph.Lines()[line].end; ++i) {
        const Paragraph::Piece& piece = pieces[i];
        if (piece.begin >= byte) break;
        const size_t part = byte - piece.begin;
        // A piece that ends at or before `byte` counts in full, the one around it up to there: for
        // byte 4 of "ab cd", that is "ab", the space and "c".
        place.x += part >= piece.text.size()
                       ? piece.width * scale
                       : Fonts::WidthOf(piece.face, piece.text.substr(0, part)) * piece.style.size * scale;
    }
    place.y -= fontSize_ * Fonts::Descent * scale;
    return place;
}

size_t Text::ByteAt(Vec2 point) const {
    const Paragraph& paragraph = Arranged();
    const auto& lines = paragraph.Lines();
    const auto& pieces = paragraph.Pieces();
    int line = 0;
    // Goes down until the point lies above a line's lower edge; points below all lines belong to
    // the last.
    while (line + 1 < static_cast<int>(lines.size()) &&
           point.y < StartOf(paragraph, line).y - fontSize_ * Fonts::Descent * paragraph.Scale())
        ++line;
    // Between which two characters is it? The nearer end counts.
    size_t nearest = lines[line].first < pieces.size() ? pieces[lines[line].first].begin : text_.size();
    float distance = std::abs(PositionOf(nearest).x - point.x);
    // The next line's first byte is left out, as PositionOf would place it down there. In "ab", a
    // newline and "cd", the first line ends with byte 2, right behind "b".
    const size_t end = line + 1 < static_cast<int>(lines.size()) && lines[line + 1].first < pieces.size()
                           ? pieces[lines[line + 1].first].begin - 1
                           : text_.size();
    for (size_t byte = nearest + 1; byte <= end; ++byte) {
        if (byte < text_.size() && IsContinuationByte(text_[byte])) continue;
        const float other = std::abs(PositionOf(byte).x - point.x);
        // On a tie the earlier byte stays. With characters 10 wide, a point at 14 is 14, 4 and 6
        // away from the first three places, so byte 1 wins.
        if (other >= distance) continue;
        nearest = byte;
        distance = other;
    }
    return nearest;
}

}  // namespace engine
