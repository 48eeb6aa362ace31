/*
 * Splits a text with tags into runs of one style each. ReadMarkup goes from one '<' to the next,
 * writes what lies between in the current style, and tries what follows as a tag. The open tags
 * are kept in a list, from which the style is worked out again whenever one is closed.
 */
#include "engine/graphics/Markup.h"

#include <unicode/utf8.h>

#include <algorithm>

#include "engine/base/FromText.h"

namespace engine {
namespace {

struct Tag {
    std::string_view name, value;
};

// "color=#ff0000", "b". The value may stand in quotation marks.
Tag ReadTag(std::string_view inside) {
    const size_t equals = inside.find('=');
    if (equals == inside.npos) return {inside, {}};
    std::string_view value = inside.substr(equals + 1);
    // A single quotation mark is both front and back, hence the check of the size.
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    return {inside.substr(0, equals), value};
}

// False when there is no such tag, or its value can't be read.
bool Apply(const Tag& tag, WritingStyle& style) {
    if (tag.name == "color") {
        Color color;
        if (!FromText(tag.value, color)) return false;
        style.color = color;
        return true;
    }
    // The size is written even when it is then refused, as for size=0. So ReadMarkup tries a new
    // tag on a copy of the style.
    if (tag.name == "size") return FromText(tag.value, style.size) && style.size > 0;
    if (!tag.value.empty()) return false;
    if (tag.name == "b") return style.bold = true;
    if (tag.name == "i") return style.italic = true;
    return false;
}

void AppendClean(std::string_view from, std::string& to) {
    const char* bytes = from.data();
    const auto length = static_cast<int32_t>(from.size());
    for (int32_t at = 0; at < length;) {
        const int32_t begin = at;
        UChar32 character;
        // Moves `at` behind the character, and gives a negative one for bytes that aren't UTF-8.
        // Control characters other than line feed and tab are dropped: "a\tb\r\n" becomes "a b\n".
        U8_NEXT(bytes, at, length, character);
        if (character < 0) {
            to += "\xEF\xBF\xBD";
        } else if (character >= ' ' || character == '\n') {
            to.append(bytes + begin, at - begin);
        } else if (character == '\t') {
            to += ' ';
        }
    }
}

}  // namespace

std::vector<MarkupRun> ReadMarkup(std::string_view text, const WritingStyle& base, bool rich) {
    std::vector<MarkupRun> runs;
    std::vector<Tag> open;
    WritingStyle style = base;
    const auto write = [&](std::string_view part) {
        if (part.empty()) return;
        if (runs.empty() || !(runs.back().style == style)) runs.push_back({{}, style});
        AppendClean(part, runs.back().text);
    };
    while (!text.empty()) {
        const size_t begin = rich ? text.find('<') : text.npos;
        write(text.substr(0, begin));
        if (begin == text.npos) break;
        text.remove_prefix(begin);
        const size_t end = text.find('>');
        // In "a < b <b>c" the first '<' finds the '>' of <b>. As " b <b" is no tag, only the '<'
        // is written, and the search goes on right behind it.
        const std::string_view inside = end == text.npos ? std::string_view() : text.substr(1, end - 1);
        bool known = false;
        if (inside.starts_with('/')) {
            const auto opened = std::find_if(open.rbegin(), open.rend(),
                                             [&](const Tag& tag) { return tag.name == inside.substr(1); });
            known = opened != open.rend();
            // Removes the innermost open tag of that name, even if others were opened after it.
            // The style is then built up from the base, so that after <size=20><size=30></size>
            // the size is 20 again.
            if (known) open.erase(std::next(opened).base());
            style = base;
            for (const Tag& tag : open) Apply(tag, style);
        } else if (WritingStyle next = style; Apply(ReadTag(inside), next)) {
            known = true;
            open.push_back(ReadTag(inside));
            style = next;
        }
        if (!known) write("<");
        // A known tag has had its '>', so `end` is a real position here.
        text.remove_prefix(known ? end + 1 : 1);
    }
    return runs;
}

}  // namespace engine
