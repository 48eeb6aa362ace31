/*
 * Cuts styled text into pieces, measures them and lays them out in lines. The constructor asks ICU
 * where lines may end and notes behind each piece whether one may. Wrap gathers the pieces into
 * lines for a width, mends short last lines and lets Arrange work out sizes and heights; Fit
 * repeats this at smaller scales. They share `pieces_` and `lines_`, so each new wrapping replaces
 * the lines of the one before.
 */
#include "engine/graphics/Paragraph.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <memory>

namespace engine {
namespace {

std::unique_ptr<icu::BreakIterator> LineBreaker(const char* language) {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> made(
        icu::BreakIterator::createLineInstance(icu::Locale::forLanguageTag(language, error), error));
    return U_SUCCESS(error) ? std::move(made) : nullptr;
}

// Japanese and Chinese lines end between phrases, not within a word. Finding these takes a dictionary, which
// isn't loaded for other texts.
icu::BreakIterator* LineBreakerFor(const std::string& text) {
    constexpr unsigned char FirstByte = 0xE3;  // of U+3000 in UTF-8; later characters have no smaller one
    if (std::ranges::any_of(text, [](char byte) { return static_cast<unsigned char>(byte) >= FirstByte; })) {
        static const auto phrases = LineBreaker("ja-u-lw-phrase");
        return phrases.get();
    }
    static const auto words = LineBreaker("und");
    return words.get();
}

// The bytes after which a line may end, ascending.
std::vector<size_t> FindBreaks(const std::string& text) {
    icu::BreakIterator* breaker = LineBreakerFor(text);
    std::vector<size_t> breaks;
    UErrorCode error = U_ZERO_ERROR;
    // Opened as UText, the text is walked in its own UTF-8 bytes, so the positions serve as byte
    // offsets without conversion.
    UText* opened = utext_openUTF8(nullptr, text.data(), static_cast<int64_t>(text.size()), &error);
    if (breaker && U_SUCCESS(error)) {
        breaker->setText(opened, error);
        for (int32_t at = breaker->next(); at != icu::BreakIterator::DONE; at = breaker->next())
            breaks.push_back(static_cast<size_t>(at));
    }
    utext_close(opened);
    return breaks;
}

bool StandsAlone(UChar32 character) {
    return (character >= '0' && character <= '9') || character == ' ' || character >= 0x2E80;
}

}  // namespace

Paragraph::Paragraph(const std::vector<MarkupRun>& runs, float size) : size_(size) {
    std::string all;
    for (const MarkupRun& run : runs) all += run.text;
    // Searched in the joined text, since a change of style may fall within a word, where no line
    // may end. `runBegin` turns offsets in a run into offsets in the whole.
    const std::vector<size_t> breaks = FindBreaks(all);
    auto nextBreak = breaks.begin();
    size_t runBegin = 0;
    for (const MarkupRun& run : runs) {
        const auto length = static_cast<int32_t>(run.text.size());
        const char* bytes = run.text.data();
        size_t begin = 0;
        Fonts::Face face = -1;
        for (int32_t at = 0; at < length;) {
            const auto here = static_cast<size_t>(at);
            UChar32 character;
            U8_NEXT(bytes, at, length, character);
            // Combining characters stay with the letter before them.
            const bool joins = u_getCombiningClass(character) != 0 || character == 0x200D;
            const Fonts::Face own = joins && face >= 0 ? face : Fonts::FaceOf(character, run.style.bold);
            // Closes the piece before this character if another face or a lone character begins.
            // From "ab 12" come "ab", " ", "1" and "2"; the space may end a line, as the break at
            // byte 3 lies right behind it.
            if (here > begin && !joins && (own != face || StandsAlone(character))) {
                Add(run, runBegin, begin, here, Piece::End::None);
                begin = here;
            }
            face = own;
            const size_t next = static_cast<size_t>(at);
            while (nextBreak != breaks.end() && *nextBreak < runBegin + next) ++nextBreak;
            const bool mayBreak = nextBreak != breaks.end() && *nextBreak == runBegin + next;
            if (character == '\n') {
                // The newline itself is left out of the text. If the piece before was already
                // closed, this adds an empty one, which still carries the line's end.
                Add(run, runBegin, begin, here, Piece::End::NewLine);
                begin = next;
            } else if (mayBreak || StandsAlone(character)) {
                Add(run, runBegin, begin, next, mayBreak ? Piece::End::MayBreak : Piece::End::None);
                begin = next;
            }
        }
        if (begin < run.text.size()) Add(run, runBegin, begin, run.text.size(), Piece::End::None);
        runBegin += run.text.size();
    }
    Wrap(Endless);
    naturalWidth_ = width_;
}

void Paragraph::Add(const MarkupRun& run, size_t runBegin, size_t begin, size_t end, Piece::End after) {
    Piece piece;
    piece.text = run.text.substr(begin, end - begin);
    piece.begin = runBegin + begin;
    piece.style = run.style;
    piece.end = after;
    if (!piece.text.empty()) {
        UChar32 first;
        U8_GET_UNSAFE(piece.text.data(), 0, first);
        piece.face = Fonts::FaceOf(first, run.style.bold);
        piece.width = Fonts::WidthOf(piece.face, piece.text) * run.style.size;
        piece.isSpace = first == ' ' || first == 0x3000;
        // The ordinary space counts as letters although it stands alone, so that words can be
        // drawn together across it; digits and U+3000 don't.
        piece.isLetters = first == ' ' || !StandsAlone(first);
    }
    pieces_.push_back(std::move(piece));
}

void Paragraph::SplitWord(size_t index) {
    const Piece whole = pieces_[index];
    std::vector<Piece> letters;
    const auto length = static_cast<int32_t>(whole.text.size());
    for (int32_t at = 0; at < length;) {
        const int32_t begin = at;
        UChar32 character;
        U8_NEXT(whole.text.data(), at, length, character);
        Piece letter = whole;
        letter.text = whole.text.substr(begin, at - begin);
        letter.begin = whole.begin + begin;
        letter.width = Fonts::WidthOf(whole.face, letter.text) * whole.style.size;
        // Only the last letter takes over the word's end, so no new places to break appear between
        // the letters.
        letter.end = at < length ? Piece::End::None : whole.end;
        letters.push_back(std::move(letter));
    }
    pieces_.erase(pieces_.begin() + index);
    pieces_.insert(pieces_.begin() + index, letters.begin(), letters.end());
}

float Paragraph::WidthOf(size_t first, size_t end) const {
    while (end > first && (pieces_[end - 1].isSpace || pieces_[end - 1].text.empty())) --end;
    float width = 0;
    for (size_t i = first; i < end; ++i) width += pieces_[i].width;
    return width;
}

void Paragraph::AvoidShortLastLines(float width) {
    constexpr float Short = 3.2f;  // characters: two, and a full stop
    for (size_t i = 1; i < lines_.size(); ++i) {
        Line &line = lines_[i], &before = lines_[i - 1];
        const bool isLast = i + 1 == lines_.size() || pieces_[line.end - 1].end == Piece::End::NewLine;
        // Left alone are lines that begin with letters, follow a newline or a cut word, or are
        // wide enough: at size 20, above 64.
        if (!isLast || line.first == line.end || pieces_[line.first].isLetters ||
            pieces_[before.end - 1].end != Piece::End::MayBreak ||
            WidthOf(line.first, line.end) > Short * pieces_[line.first].style.size)
            continue;
        size_t phrase = before.end - 1;
        while (phrase > before.first && pieces_[phrase - 1].end == Piece::End::None) --phrase;
        // The phrase moves only if something stays on the line before and both together fill at
        // most half the width, say 200 of 400.
        if (phrase > before.first && WidthOf(phrase, line.end) <= width / 2) before.end = line.first = phrase;
    }
}

void Paragraph::Arrange() {
    width_ = height_ = 0;
    float size = size_;
    for (Line& line : lines_) {
        line.width = WidthOf(line.first, line.end);
        line.size = 0;
        for (size_t i = line.first; i < line.end; ++i) line.size = std::max(line.size, pieces_[i].style.size);
        // A line without pieces, as after a final newline, is as high as the one before it; the
        // first takes `size_`.
        if (line.size == 0) line.size = size;
        size = line.size;
        line.base = height_ + size * Fonts::Ascent;
        height_ += size * (Fonts::Ascent + Fonts::Descent);
        width_ = std::max(width_, line.width);
    }
}

void Paragraph::Wrap(float width) {
    if (width == wrappedWidth_) return;
    wrappedWidth_ = width;
    lines_.clear();
    splitWord_ = false;
    // Room for what rounding adds, so that a text fits into the width that it asked for.
    width += 0.01f;
    size_t lineBegin = 0, wordBegin = 0;
    float used = 0, word = 0;  // of the line before this word; of the word so far, without a space at its end
    for (size_t i = 0; i < pieces_.size(); ++i) {
        // Spaces may hang over the edge, as WidthOf leaves them out. With width 100 and a word of
        // 40, a space of 10 and a word of 60, the sum is 110: the line ends after the space and
        // the second word begins the next.
        if (!pieces_[i].isSpace && used + word + pieces_[i].width > width) {
            if (wordBegin > lineBegin) {
                lines_.push_back({lineBegin, wordBegin});
                lineBegin = wordBegin;
                used = 0;
            }
            if (word + pieces_[i].width > width) {
                // A word wider than the whole line is broken where it must be.
                splitWord_ = true;
                // The start of the word stays on the old line: of three digits, each 40 wide, in a
                // width of 100, the third moves down.
                if (i > lineBegin) {
                    lines_.push_back({lineBegin, i});
                    lineBegin = wordBegin = i;
                    word = 0;
                }
                // Afterwards `i` is the first letter, and the loop goes on through the others. A
                // single character that is too wide comes back unchanged.
                if (pieces_[i].width > width) SplitWord(i);
            }
        }
        word += pieces_[i].width;
        if (pieces_[i].end == Piece::End::None) continue;
        used += word;
        word = 0;
        wordBegin = i + 1;
        if (pieces_[i].end == Piece::End::NewLine) {
            lines_.push_back({lineBegin, i + 1});
            lineBegin = i + 1;
            used = 0;
        }
    }
    // Added even when no piece is left, so there is at least one line, which Text::StartOf needs.
    lines_.push_back({lineBegin, pieces_.size()});
    AvoidShortLastLines(width);
    Arrange();
}

void Paragraph::Fit(Vec2 room, bool wraps, float smallest) {
    const auto fits = [&](float scale) {
        scale_ = scale;
        // Pieces are measured unscaled, so the room is enlarged instead: 200 at scale 0.5 wraps at
        // 400.
        Wrap(wraps ? room.x / scale : Endless);
        return width_ * scale <= room.x + 0.01f && height_ * scale <= room.y + 0.01f && !splitWord_;
    };
    if (smallest >= 1) {
        fits(1);
        return;
    }
    if (fits(1)) return;
    float small = std::max(smallest, 0.01f), large = 1;
    // Halves the range seven times: 0.5 … 1 shrinks to a width of about 0.004. `large` never fits;
    // `small` does, or is still the lower limit.
    for (int step = 0; step < 7; ++step) {
        const float middle = (small + large) / 2;
        (fits(middle) ? small : large) = middle;
    }
    // The last try may have been a scale that failed, so lines and scale are set again for the
    // chosen one, even if that doesn't fit either.
    fits(small);
}

}  // namespace engine
