/*
 * Cuts a text into pieces of a few thousand UTF-16 units and fills a scroll view with one copy of
 * a template per piece. Cut works on UTF-16, so that lengths and positions count the same units,
 * and gives back UTF-8; Show clears the view's content before adding the copies in order.
 */
#include "framework/dialog/LongText.h"

#include <unicode/unistr.h>

#include "engine/assets/Layout.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Text.h"

namespace game {

std::vector<std::string> LongText::Cut(std::string_view text) {
    const auto all =
        icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())));
    const int32_t length = all.length(), size = MAX_SIZE, furthest = MAX_SIZE + HALF_MAX_SIZE;
    std::vector<std::string> pieces;
    for (int32_t start = 0; start < length;) {
        int32_t end = length;
        // With 5000 units or fewer left, the rest is the last piece. Otherwise a line break 5000
        // to 7499 units on wins, even over a nearer blank: with a blank at 5100 and a line break
        // at 6000, the first piece has 6001 units.
        if (length - start > size) {
            const int32_t line = all.indexOf(u'\n', start + size);
            int32_t blank = start + size;
            while (blank < length && all[blank] != u' ' && all[blank] != u'\t') ++blank;
            if (line >= 0 && line < start + furthest) {
                end = line + 1;
            } else if (blank < length && blank <= start + furthest) {
                end = blank + 1;
            } else {
                // Steps back one unit if the cut would split a surrogate pair, so such a piece has
                // 4999.
                end = all.getChar32Start(start + size);
            }
        }
        all.tempSubStringBetween(start, end).toUTF8String(pieces.emplace_back());
        start = end;
    }
    return pieces;
}

void LongText::Show(std::string_view text, engine::ScrollView& view, engine::Object& textTemplate) {
    engine::Object* content = view.Content();
    if (!content) return;
    content->DestroyChildren();
    for (const std::string& piece : Cut(text)) {
        engine::Object* copy = engine::Layout::Clone(textTemplate, content);
        if (!copy) return;
        copy->SetActive(true);
        if (auto* element = copy->Get<engine::Text>()) element->SetText(piece);
    }
}

}  // namespace game
