/*
 * Turns names from protobuf definitions into PascalCase. Both functions go through the name once
 * and decide on each letter by the character before it, where the start counts as an underscore.
 */
#include "data/protocol/ShortName.h"

#include <google/protobuf/descriptor.h>

namespace game {
namespace {

bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
char Upper(char c) { return IsLower(c) ? static_cast<char>(c - 'a' + 'A') : c; }
char Lower(char c) { return IsUpper(c) ? static_cast<char>(c - 'A' + 'a') : c; }

// The name of an enumeration's value, without the enumeration's own name if it begins with that. Underscores
// and case don't count.
std::string_view WithoutTypeName(std::string_view name, std::string_view type) {
    size_t at = 0;
    for (const char c : type) {
        if (c == '_') continue;
        while (at < name.size() && name[at] == '_') ++at;
        // At the first difference the whole name stays: only a complete type name is cut off.
        if (at == name.size() || Lower(name[at]) != Lower(c)) return name;
        ++at;
    }
    while (at < name.size() && name[at] == '_') ++at;
    // Nor is it cut when nothing or a digit would be left in front: "Level_1" of the type Level
    // stays whole and ends up as "Level1".
    return at == name.size() || IsDigit(name[at]) ? name : name.substr(at);
}

}  // namespace

std::string ShortName(const google::protobuf::EnumDescriptor& type, int value) {
    const auto* known = type.FindValueByNumber(value);
    if (!known) return std::to_string(value);
    std::string text;
    char previous = '_';
    for (const char c : WithoutTypeName(known->name(), type.name())) {
        if (c != '_') {
            const bool begins = previous == '_' || IsDigit(previous);
            // A letter after a capital is lowered, so "SOLD_OUT" becomes "SoldOut". `previous`
            // holds the original character, not the lowered one, or every second letter would stay
            // a capital.
            text += begins ? Upper(c) : IsUpper(previous) ? Lower(c) : c;
        }
        previous = c;
    }
    return text;
}

std::string PropertyName(std::string_view fieldName) {
    std::string text;
    char previous = '_';
    for (const char c : fieldName) {
        // Capitals inside a word stay as they are here: "userID" becomes "UserID".
        if (c != '_') text += previous == '_' || IsDigit(previous) ? Upper(c) : c;
        previous = c;
    }
    return text;
}

}  // namespace game
