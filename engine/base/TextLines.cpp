/*
 * Cuts a text into lines and words without copying it: rest_ is what follows the current line,
 * words_ what is left of that line. The text must therefore outlive the reader. Next has to be
 * called before the first line can be read.
 */
#include "engine/base/TextLines.h"

namespace engine {
namespace {

constexpr std::string_view Space = " \t\r";

std::string_view WithoutComment(std::string_view line) {
    for (size_t at = line.find('#'); at != line.npos; at = line.find('#', at + 1)) {
        // A '#' counts only as a word of its own: "color #ff0000 # red" is cut before the second
        // one.
        const bool begins = at == 0 || Space.find(line[at - 1]) != Space.npos;
        const bool ends = at + 1 == line.size() || Space.find(line[at + 1]) != Space.npos;
        if (begins && ends) return line.substr(0, at);
    }
    return line;
}

}  // namespace

bool TextLines::Next() {
    while (!rest_.empty()) {
        const size_t end = rest_.find('\n');
        words_ = WithoutComment(rest_.substr(0, end));
        rest_.remove_prefix(end == rest_.npos ? rest_.size() : end + 1);
        ++line_;
        if (!IsAtEnd()) return true;
    }
    words_ = {};
    return false;
}

bool TextLines::IsAtEnd() const { return words_.find_first_not_of(Space) == words_.npos; }

std::string_view TextLines::Word() {
    // On a blank rest the search gives npos, which min turns into the whole length.
    words_.remove_prefix(std::min(words_.find_first_not_of(Space), words_.size()));
    const std::string_view word = words_.substr(0, words_.find_first_of(Space));
    words_.remove_prefix(word.size());
    return word;
}

std::string_view TextLines::RestOfLine() {
    words_.remove_prefix(std::min(words_.find_first_not_of(Space), words_.size()));
    const std::string_view rest = words_.substr(0, words_.find_last_not_of(Space) + 1);
    words_ = {};
    return rest;
}

}  // namespace engine
