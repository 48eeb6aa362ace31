#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace engine {

// Reads an enumeration that is written in words: `names` has one for each value, from 0 on. False, and no
// change, for any other word.
template <class Enum>
bool FromNames(std::string_view text, std::initializer_list<std::string_view> names, Enum& value) {
    const auto found = std::find(names.begin(), names.end(), text);
    if (found == names.end()) return false;
    value = static_cast<Enum>(found - names.begin());
    return true;
}

}  // namespace engine
