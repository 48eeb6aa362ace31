/*
 * Turns values into text for patterns with numbered placeholders, always with a point as the
 * decimal mark. FormatList walks the pattern, copies plain characters and hands each placeholder's
 * value to AppendFormatted, which appends to the same string. A number with a spec becomes a
 * Decimal, its spec becomes a Pattern, and Write joins the two. Rounding is thus done on decimal
 * digits, not on binary fractions. What can't be read falls back to plain output instead of
 * failing.
 */
#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace engine {
namespace {

char ToUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

// A number as decimal digits: 0.digits × 10^exponent. Numbers are rounded in this form, halves away from
// zero.
struct Decimal {
    bool negative = false;
    std::string digits;  // without leading zeros; empty for zero
    int exponent = 0;

    static Decimal From(int64_t value) {
        Decimal decimal;
        decimal.negative = value < 0;
        // Negating in unsigned arithmetic also works for the lowest int64_t, whose magnitude
        // doesn't fit the signed type.
        const uint64_t size = value < 0 ? ~static_cast<uint64_t>(value) + 1 : static_cast<uint64_t>(value);
        if (size != 0) decimal.digits = std::to_string(size);
        // 1200 becomes the digits 1200 with exponent 4, that is 0.1200 × 10^4.
        decimal.exponent = static_cast<int>(decimal.digits.size());
        return decimal;
    }

    template <class Real>
    static Decimal From(Real value) {
        char text[64];
        // Without a precision, to_chars gives the shortest digits that read back as the same
        // value. So 1.005 is exactly the digits 1005 here, and rounds to 1.01 at two decimals,
        // although the binary value lies slightly below the half.
        const auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
        std::string_view written(text, end - text);
        Decimal decimal;
        if (written.front() == '-') {
            decimal.negative = true;
            written.remove_prefix(1);
        }
        const size_t e = written.find('e');
        for (char c : written.substr(0, e))
            if (c != '.') decimal.digits += c;
        int power = 0;
        // from_chars takes a minus but no plus, so a plus is stepped over.
        const size_t sign = written[e + 1] == '+' ? e + 2 : e + 1;
        std::from_chars(written.data() + sign, written.data() + written.size(), power);
        // Scientific form has one digit before the point and this form has none, hence the one
        // more: 12.5 is written 1.25e+01 and becomes the digits 125 with exponent 2.
        decimal.exponent = power + 1;
        decimal.Trim();
        return decimal;
    }

    void Round(int decimals) {
        // The count of leading digits that survive. Below 0, the number is less than a tenth of
        // the last place shown and becomes zero. At exactly 0 the first digit still decides: 0.5
        // without decimals becomes 1.
        const int keep = exponent + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        if (keep < 0) {
            digits.clear();
        } else {
            const bool up = digits[keep] >= '5';
            digits.resize(keep);
            if (up) {
                // Carries through the nines. 9.96 at one decimal keeps 99, which turns to 00, gets
                // a 1 in front and a higher exponent, and so reads as 10.
                int i = keep - 1;
                while (i >= 0 && digits[i] == '9') digits[i--] = '0';
                if (i >= 0) {
                    ++digits[i];
                } else {
                    digits.insert(digits.begin(), '1');
                    ++exponent;
                }
            }
        }
        Trim();
    }

    void Trim() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        // For an empty string the search gives npos, which the minimum turns into 0.
        const size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        exponent -= static_cast<int>(zeros);
        // Zero has just one form, without a sign, so -0.001 at two decimals is written 0.00 and
        // not -0.00.
        if (digits.empty()) exponent = 0, negative = false;
    }

    // Empty below 1, so that the pattern alone decides whether a 0 stands before the point. Digits
    // that run out are filled up: 12 with exponent 4 gives 1200.
    std::string Whole() const {
        if (exponent <= 0) return "";
        std::string whole = digits.substr(0, exponent);
        whole.resize(exponent, '0');
        return whole;
    }
    std::string Fraction() const {
        if (digits.empty()) return "";
        // A negative exponent stands for zeros right after the point: the digit 5 with exponent -2
        // is 0.005.
        if (exponent <= 0) return std::string(-exponent, '0') + digits;
        return digits.size() > static_cast<size_t>(exponent) ? digits.substr(exponent) : "";
    }
};

struct Pattern {
    int wholeDigits = 0;  // the minimum
    int minDecimals = 0, maxDecimals = 0;
    bool grouped = false;
    std::string before{}, after{};
    bool isPercent = false;
};

void Write(std::string& out, Decimal number, const Pattern& pattern) {
    // Rounding comes first, since a carry can add a whole digit: 999.5 under #,##0 has to become
    // 1000 before the comma is set.
    number.Round(pattern.maxDecimals);
    std::string whole = number.Whole();
    if (static_cast<int>(whole.size()) < pattern.wholeDigits)
        whole.insert(0, pattern.wholeDigits - whole.size(), '0');
    // Goes from right to left, so that a comma put in doesn't move the places still to come.
    // Padding zeros are grouped too: 7 under 0,000 gives 0,007.
    if (pattern.grouped)
        for (int i = static_cast<int>(whole.size()) - 3; i > 0; i -= 3) whole.insert(i, ",");
    std::string fraction = number.Fraction();
    if (static_cast<int>(fraction.size()) < pattern.minDecimals) fraction.resize(pattern.minDecimals, '0');

    // The sign goes before the pattern's own text, so -5 under $0 gives -$5.
    if (number.negative) out += '-';
    out += pattern.before;
    out += whole;
    if (!fraction.empty()) out += '.' + fraction;
    out += pattern.after;
}

// "00", "0.0#", "#,##0", with other characters before and after.
std::optional<Pattern> ReadPattern(std::string_view spec) {
    const size_t first = spec.find_first_of("0#");
    if (first == std::string_view::npos) return {};
    const size_t last = spec.find_last_of("0#");
    Pattern pattern;
    pattern.before = spec.substr(0, first);
    pattern.after = spec.substr(last + 1);
    // Only a percent sign directly after the last 0 or # scales the number; elsewhere it is plain
    // text.
    pattern.isPercent = pattern.after.starts_with('%');
    bool decimals = false;
    for (char c : spec.substr(first, last + 1 - first)) {
        if (c == '.') {
            decimals = true;
        } else if (c == ',') {
            pattern.grouped = true;
        } else if (decimals) {
            ++pattern.maxDecimals;
            // A 0 makes every decimal place up to its own obligatory: 0.0# asks for at least one
            // decimal and allows two.
            if (c == '0') pattern.minDecimals = pattern.maxDecimals;
        } else if (c == '0' || pattern.wholeDigits > 0) {
            ++pattern.wholeDigits;
        }
    }
    return pattern;
}

// What a letter with a count of digits stands for, such as D2 or N0; the count is below 0 when there is none.
std::optional<Pattern> PatternOf(char letter, int digits) {
    const int decimals = digits < 0 ? 2 : digits;
    Pattern pattern{.wholeDigits = 1, .minDecimals = decimals, .maxDecimals = decimals};
    switch (letter) {
        case 'D':
            // No decimals are allowed here, so a real number is rounded to a whole one.
            return Pattern{.wholeDigits = std::max(digits, 1)};
        case 'F':
            return pattern;
        case 'N':
            pattern.grouped = true;
            return pattern;
        case 'P':
            pattern.grouped = true;
            pattern.after = " %";
            pattern.isPercent = true;
            return pattern;
        default:
            return {};
    }
}

void WriteHex(std::string& out, int64_t number, int digits, bool isUpper) {
    char text[20];
    // Negative numbers appear as their 64-bit two's complement, so -1 gives sixteen f digits. A
    // count of -1 adds no padding.
    std::string hex(text, std::to_chars(text, text + sizeof text, static_cast<uint64_t>(number), 16).ptr);
    if (isUpper) std::ranges::transform(hex, hex.begin(), ToUpper);
    if (static_cast<int>(hex.size()) < digits) hex.insert(0, digits - hex.size(), '0');
    out += hex;
}

}  // namespace

void AppendFormatted(std::string& out, const FormatArg& arg, std::string_view spec) {
    using Kind = FormatArg::Kind;
    if (arg.kind_ == Kind::Text) {
        out += arg.text_;
        return;
    }
    // Infinities and NaN have no digits, so they must be gone before a Decimal is made.
    if (arg.kind_ == Kind::Real && !std::isfinite(arg.real_)) {
        out += std::isnan(arg.real_) ? "NaN" : arg.real_ < 0 ? "-Infinity" : "Infinity";
        return;
    }
    if (spec.empty()) {
        char text[32];
        const auto end =
            arg.kind_ == Kind::Integer ? std::to_chars(text, text + sizeof text, arg.integer_).ptr
            : arg.single_ ? std::to_chars(text, text + sizeof text, static_cast<float>(arg.real_)).ptr
                          : std::to_chars(text, text + sizeof text, arg.real_).ptr;
        out.append(text, end);
        return;
    }

    std::optional<Pattern> pattern;
    // Tells a letter with a count from a picture of digits. D2 leaves nothing after the count, and
    // a lone N leaves digits at -1. 00 also gets this far, but PatternOf knows no letter 0, so
    // ReadPattern takes it. In 0.00 the count stops at the point.
    const std::string_view count = spec.substr(1);
    int digits = -1;
    const auto counted = std::from_chars(count.data(), count.data() + count.size(), digits).ptr;
    if (counted == count.data() + count.size()) {
        // Keeps a count from a text from asking for huge padding.
        digits = std::min(digits, 99);
        if (ToUpper(spec[0]) == 'X') return WriteHex(out, arg.integer_, digits, spec[0] == 'X');
        pattern = PatternOf(ToUpper(spec[0]), digits);
    }
    if (!pattern) pattern = ReadPattern(spec);
    // The empty spec returns further up, so this calls itself only once.
    if (!pattern) return AppendFormatted(out, arg, {});

    Decimal number = arg.kind_ == Kind::Integer ? Decimal::From(arg.integer_)
                     : arg.single_              ? Decimal::From(static_cast<float>(arg.real_))
                                                : Decimal::From(arg.real_);
    // Moving the exponent multiplies by 100 without error: 0.256 becomes 25.6, and P0 gives 26 %.
    // Zero must keep exponent 0, or Whole would write it as 00.
    if (pattern->isPercent && !number.digits.empty()) number.exponent += 2;
    Write(out, number, *pattern);
}

std::string FormatList(std::string_view format, std::initializer_list<FormatArg> args) {
    std::string out;
    out.reserve(format.size() + 16 * args.size());
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if ((c == '{' || c == '}') && i + 1 < format.size() && format[i + 1] == c) {
            out += c;
            ++i;
            continue;
        }
        // A closing brace on its own, or an opening one without an end, counts as plain text.
        const size_t end = c == '{' ? format.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) {
            out += c;
            continue;
        }
        // {index[,width][:spec]}
        std::string_view inside = format.substr(i + 1, end - i - 1);
        const char* const stop = inside.data() + inside.size();
        size_t index = 0;
        auto [read, error] = std::from_chars(inside.data(), stop, index);
        int width = 0;
        if (error == std::errc() && read != stop && *read == ',') {
            const auto result = std::from_chars(read + 1, stop, width);
            read = result.ptr;
            error = result.ec;
        }
        // Only the brace is copied here. The loop goes on with the character after it, so the
        // whole placeholder shows up unchanged, as {name} does.
        if (error != std::errc() || index >= args.size() || (read != stop && *read != ':')) {
            out += c;
            continue;
        }
        const size_t before = out.size();
        AppendFormatted(out, args.begin()[index],
                        read == stop ? std::string_view() : std::string_view(read + 1, stop));
        // Width counts bytes and is held to 1000. A positive one pads in front, a negative one
        // behind: {0,6:F1} with 2.25 gives three spaces and 2.3.
        const int missing = std::min(std::abs(width), 1000) - static_cast<int>(out.size() - before);
        if (missing > 0) out.insert(width > 0 ? before : out.size(), missing, ' ');
        // Goes on behind the placeholder, so braces inside a value are not read again.
        i = end;
    }
    return out;
}

}  // namespace engine
