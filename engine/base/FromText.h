#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Math.h"

// How the values of layout files are read. Each gives false and leaves the value when the text doesn't fit.
// A type of the game's own gets its function beside the type: bool FromText(std::string_view, MyEnum&).
namespace engine {

bool FromText(std::string_view text, bool& value);  // true, false, 1, 0
bool FromText(std::string_view text, int& value);
bool FromText(std::string_view text, int64_t& value);
bool FromText(std::string_view text, uint32_t& value);
bool FromText(std::string_view text, float& value);
bool FromText(std::string_view text, std::string& value);
bool FromText(std::string_view text, Vec2& value);  // "3 4", or "3" for both
// "#rrggbb", "#rrggbbaa", "#rgb", "#rgba", a name such as "red".
bool FromText(std::string_view text, Color& value);

// Enumerations without names of their own are written as numbers.
template <class T>
requires std::is_enum_v<T>
bool FromText(std::string_view text, T& value) {
    int number = 0;
    if (!FromText(text, number)) return false;
    value = static_cast<T>(number);
    return true;
}

std::string_view Trimmed(std::string_view text);  // without white space at its ends

// Takes the next word, up to white space or a comma; empty at the end.
std::string_view NextWord(std::string_view& text);

template <class T>
bool FromText(std::string_view text, std::vector<T>& values) {
    std::vector<T> read;
    for (std::string_view word = NextWord(text); !word.empty(); word = NextWord(text)) {
        T value{};
        if (!FromText(word, value)) return false;
        read.push_back(std::move(value));
    }
    values = std::move(read);
    return true;
}

}  // namespace engine
