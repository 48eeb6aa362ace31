/*
 * Reads single values out of text: switches, numbers, strings, points and colours. The readers of
 * numbers, switches and colours trim white space first and then want all the rest to fit. They
 * work on a local copy and assign at the end, which is what leaves the caller's value alone on
 * failure. Points go through the list reader of the header, which cuts the text with NextWord and
 * reads each word with the overload for its type.
 */
#include "engine/base/FromText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <utility>

namespace engine {
namespace {

template <class Number>
bool ReadNumber(std::string_view text, Number& value) {
    text = Trimmed(text);
    // from_chars accepts neither white space nor a leading plus, so both are taken off before it.
    if (text.starts_with('+')) text.remove_prefix(1);
    Number read{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    // The end must be reached, so 12px fails, as does 1.5 for a whole number. A number too large
    // for the type gives an error as well.
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return false;
    value = read;
    return true;
}

// Packed as red, green, blue, alpha from the highest byte down: orange is 255, 165, 0 and opaque.
// The search is exact, so names match in lower case only.
constexpr std::array<std::pair<std::string_view, uint32_t>, 20> ColorNames{{
    {"white", 0xffffffff},  {"black", 0x000000ff},  {"red", 0xff0000ff},    {"green", 0x008000ff},
    {"blue", 0x0000ffff},   {"yellow", 0xffff00ff}, {"cyan", 0x00ffffff},   {"magenta", 0xff00ffff},
    {"orange", 0xffa500ff}, {"grey", 0x808080ff},   {"gray", 0x808080ff},   {"purple", 0x800080ff},
    {"brown", 0xa52a2aff},  {"olive", 0x808000ff},  {"lime", 0x00ff00ff},   {"navy", 0x000080ff},
    {"teal", 0x008080ff},   {"silver", 0xc0c0c0ff}, {"maroon", 0x800000ff}, {"clear", 0xffffff00},
}};

}  // namespace

bool FromText(std::string_view text, bool& value) {
    text = Trimmed(text);
    const bool on = text == "true" || text == "1";
    if (!on && text != "false" && text != "0") return false;
    value = on;
    return true;
}

bool FromText(std::string_view text, int& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, int64_t& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, uint32_t& value) { return ReadNumber(text, value); }
bool FromText(std::string_view text, float& value) { return ReadNumber(text, value); }

bool FromText(std::string_view text, std::string& value) {
    // Taken as it is, with the white space at its ends.
    value = text;
    return true;
}

bool FromText(std::string_view text, Vec2& value) {
    std::vector<float> numbers;
    if (!FromText(text, numbers) || numbers.empty() || numbers.size() > 2) return false;
    // With a single number, the last is also the first, so 3 gives (3, 3).
    value = {numbers[0], numbers.back()};
    return true;
}

bool FromText(std::string_view text, Color& value) {
    text = Trimmed(text);
    uint32_t rgba = 0;
    if (text.starts_with('#')) {
        text.remove_prefix(1);
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), rgba, 16);
        if (error != std::errc() || end != text.data() + text.size()) return false;
        if (text.size() == 3 || text.size() == 4) {  // one digit stands for two
            // The three-digit form gets an opaque alpha digit, so #f80 is f80f. Each digit times
            // 0x11 is then doubled, which makes ff8800ff.
            const uint32_t digits = text.size() == 3 ? rgba << 4 | 0xf : rgba;
            rgba = 0;
            for (int i = 3; i >= 0; --i) rgba = rgba << 8 | (digits >> 4 * i & 0xf) * 0x11;
        } else if (text.size() == 6) {
            rgba = rgba << 8 | 0xff;
        } else if (text.size() != 8) {
            // The length has to be checked apart from the value, since leading zeros leave no
            // trace in the number.
            return false;
        }
    } else {
        const auto* found = std::find_if(ColorNames.begin(), ColorNames.end(),
                                         [&](const auto& entry) { return entry.first == text; });
        if (found == ColorNames.end()) return false;
        rgba = found->second;
    }
    value = Color::Bytes(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255);
    return true;
}

// The result is a view into the caller's characters and is valid only as long as they are.
std::string_view Trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

std::string_view NextWord(std::string_view& text) {
    // Separators before the word are skipped as one run, so "1,,2" holds two words and no empty
    // one between them. That lets an empty result mean the end.
    const size_t first = text.find_first_not_of(" \t\r\n,");
    if (first == std::string_view::npos) return text = {};
    text.remove_prefix(first);
    const std::string_view word = text.substr(0, text.find_first_of(" \t\r\n,"));
    text.remove_prefix(word.size());
    return word;
}

}  // namespace engine
