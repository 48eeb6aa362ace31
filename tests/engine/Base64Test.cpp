/*
 * Checks Base64 both ways, with two, one and no padding signs and with zero bytes inside, and that
 * malformed text is refused rather than partly decoded.
 */
#include "engine/base/Base64.h"

#include <gtest/gtest.h>

namespace {

TEST(Base64Test, EveryLengthComesBackAndWhatIsNoneIsRefused) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{"\0\xff\0\0", 4}, "AP8AAA=="}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(engine::ToBase64(bytes), text);
        EXPECT_EQ(engine::FromBase64(text), bytes);
    }
    for (const char* damaged : {"Zg=", "Zm9vZ", "Zm9*", "===="})
        EXPECT_FALSE(engine::FromBase64(damaged)) << damaged;
}

}  // namespace
