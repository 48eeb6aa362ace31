#pragma once

#include <algorithm>
#include <cstddef>
#include <string_view>

// All texts are UTF-8, where a character can have several bytes.
namespace engine {

// Whether the byte belongs to a character that an earlier byte has begun.
constexpr bool IsContinuationByte(char byte) { return (byte & 0xC0) == 0x80; }

// The index at which the character after the one at `at` begins. At the end of the text it stays there.
constexpr size_t NextCharacter(std::string_view text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && IsContinuationByte(text[at])) ++at;
    return at;
}

constexpr int CountCharacters(std::string_view text) {
    return static_cast<int>(text.size() - std::ranges::count_if(text, IsContinuationByte));
}

}  // namespace engine
