/*
 * Checks that Format writes numbers by their patterns, with padding, grouping, percent and
 * hexadecimal, and leaves alone what it has no argument for.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

#include <limits>

using engine::Format;
using engine::FormatArg;

TEST(Format, WritesNumbersAsTheTablesAskForThem) {
    // Halves round away from zero by the decimal digits as written: 0.285 is stored slightly below
    // that value and still gives 29 %. What rounds to zero loses its minus sign, so -0.04 becomes
    // 0.0.
    const struct {
        const char* format;
        FormatArg arg;
        const char* written;
    } cases[] = {
        {"{0}", 7, "7"},
        {"{0}", 0.1f, "0.1"},
        {"{0}", 2.0, "2"},
        {"{0}", std::numeric_limits<int64_t>::min(), "-9223372036854775808"},
        {"{0:00}", 5, "05"},
        {"{0:00000}", 12001, "12001"},
        {"{0:D4}", -7, "-0007"},
        {"{0:D2}", 123, "123"},
        {"{0:0.00}", 1.5, "1.50"},
        {"{0:0.00}", 0.125, "0.13"},
        {"{0:0.##}", 1.5, "1.5"},
        {"{0:0.##}", 3.0, "3"},
        {"{0:0.0}", 9.96, "10.0"},
        {"{0:#,##0}", 1234567, "1,234,567"},
        {"{0:#,##0}", 0, "0"},
        {"{0:N0}", 999999.5, "1,000,000"},
        {"{0:F1}", 0.05f, "0.1"},
        {"{0:P0}", 0.25, "25 %"},
        {"{0:P0}", 0.285, "29 %"},
        {"{0:0%}", 0.25, "25%"},
        {"{0:X2}", 10, "0A"},
        {"{0:0.0}", -0.04, "0.0"},
        {"{0,5}|", 42, "   42|"},
        {"{0,-5:00}|", 4, "04   |"},
        {"{0:whatever}", "text", "text"},
    };
    for (const auto& test : cases) EXPECT_EQ(Format(test.format, test.arg), test.written) << test.format;
}

TEST(Format, LeavesWhatItCannotFill) {
    EXPECT_EQ(Format("{0} of {1}", 1), "1 of {1}");
    // Doubled braces turn into single ones and aren't filled, while lone braces and names stay as
    // they are.
    EXPECT_EQ(Format("{{0}} {x} { } }", 1), "{0} {x} { } }");
    EXPECT_EQ(Format("{0"), "{0");
    EXPECT_EQ(Format("{99999999999999999999}", 1), "{99999999999999999999}");
    EXPECT_EQ(Format("{1}{0}{1}", "a", "b"), "bab");
}
