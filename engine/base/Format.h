#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// One value for Format: a whole number, a real number or a text.
class FormatArg {
public:
    template <std::integral T>
    FormatArg(T value) : kind_(Kind::Integer), integer_(static_cast<int64_t>(value)) {
        if constexpr (std::is_same_v<T, bool>) *this = FormatArg(std::string_view(value ? "True" : "False"));
        if constexpr (std::is_same_v<T, char>) *this = FormatArg(std::string_view(&value, 1));
    }
    template <class T>
    requires std::is_enum_v<T> FormatArg(T value) : FormatArg(static_cast<int64_t>(value)) {}
    FormatArg(float value) : kind_(Kind::Real), single_(true), real_(value) {}
    FormatArg(double value) : kind_(Kind::Real), real_(value) {}
    FormatArg(std::string_view text) : kind_(Kind::Text), text_(text) {}
    FormatArg(const std::string& text) : FormatArg(std::string_view(text)) {}
    FormatArg(const char* text) : FormatArg(text ? std::string_view(text) : std::string_view()) {}

private:
    friend void AppendFormatted(std::string& out, const FormatArg& arg, std::string_view spec);

    enum class Kind { Integer, Real, Text };
    Kind kind_;
    bool single_ = false;  // a real of single precision shows fewer digits
    int64_t integer_ = 0;
    double real_ = 0;
    std::string text_;
};

// Fills {0}, {1} … with the values. After a colon stands how a number is written: 00 or D2 (at least two
// digits), 0.00, 0.##, #,##0, N0, F2, P0, X8. Braces are doubled to stand for themselves. A placeholder that
// fits no value stays as it is: the texts come from tables, and none of them may break the game. The decimal
// mark is always a point.
std::string FormatList(std::string_view format, std::initializer_list<FormatArg> args);

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    return FormatList(format, {FormatArg(args)...});
}

}  // namespace engine
