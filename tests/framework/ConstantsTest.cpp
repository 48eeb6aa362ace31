/*
 * Checks small helpers with tables of input and expected output: colours of attributes and from
 * text, short forms of amounts and times, pairs of integers, and the addresses read from the
 * deployment's settings. The tests of settings need a driver, since the settings come from its
 * resources. The others call plain functions.
 */
#include "framework/shared/Constants.h"

#include <gtest/gtest.h>

#include "framework/shared/CommonFunc.h"
#include "framework/shared/Deployment.h"
#include "framework/util/ColorExtensions.h"
#include "framework/util/Int2.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Color;

TEST(ConstantsTest, AttributesHaveAColourAndOneThatStandsOut) {
    EXPECT_EQ(Constants::ATTR_COLORS.at(ZibuAttribute::Dark), Color::Bytes(239, 28, 255));
    // Empty has no entry, so a lookup with at() would throw for it. Callers have to check first.
    EXPECT_EQ(Constants::ATTR_COLORS.count(ZibuAttribute::Empty), 0u);
    EXPECT_EQ(Constants::GetInverseColor(ZibuAttribute::Wood), Color::Bytes(0xf6, 0x0d, 0x39));
    EXPECT_EQ(Constants::GetInverseColor(ZibuAttribute::NoAttribute), Color::White());
}

TEST(ColorExtensionsTest, ReadsColoursAsPagesWriteThem) {
    // In the short form each digit is doubled: #0f8 gives 00, ff, 88, and a fourth digit is the
    // alpha. What can't be read, such as five digits or a missing #, gives white.
    const std::pair<const char*, Color> cases[] = {{"#33F5C1", Color::Bytes(0x33, 0xf5, 0xc1)},
                                                   {"#33F5C180", Color::Bytes(0x33, 0xf5, 0xc1, 0x80)},
                                                   {"#0f8", Color::Bytes(0, 255, 0x88)},
                                                   {"#0f83", Color::Bytes(0, 255, 0x88, 0x33)},
                                                   {"red", Color::Bytes(255, 0, 0)},
                                                   {"#33F5C", Color::White()},
                                                   {"33F5C1", Color::White()},
                                                   {"", Color::White()}};
    for (const auto& [text, color] : cases)
        EXPECT_EQ(ColorExtensions::ToColorFromHtmlString(text), color) << text;
}

TEST(CommonFuncTest, ShortensLargeAmounts) {
    // From 100000 on, thousands are written with a K, so 123456 gives 123K. A negative amount lies
    // below that limit and stays whole, however large.
    const std::pair<int, const char*> cases[] = {
        {0, "0"}, {99999, "99999"}, {100000, "100K"}, {123456, "123K"}, {-200000, "-200000"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(CommonFunc::GetResourceNumFormat(number), text);
}

TEST(CommonFuncTest, WritesTimesAndStamina) {
    // SecondToString writes seconds and hundredths, SecondToMinute minutes and seconds with the
    // fraction cut off: 125.9 is 2 * 60 + 5, so 02:05. Stamina times name the hours once there are
    // any: 3725 = 3600 + 2 * 60 + 5 gives 1h02m05s. Full stamina is coloured.
    const std::pair<std::string, const char*> cases[] = {
        {CommonFunc::SecondToString(12.345f), "12:34"},
        {CommonFunc::SecondToString(-3), "00:00"},
        {CommonFunc::SecondToMinute(125.9f), "02:05"},
        {CommonFunc::SecondToMinute(0.5f), "00:00"},
        {CommonFunc::FormatStaminaTimeStr(0), ""},
        {CommonFunc::FormatStaminaTimeStr(59), "00m59s"},
        {CommonFunc::FormatStaminaTimeStr(3725), "1h02m05s"},
        {CommonFunc::FormatStamina(9, 10), "9/10"},
        {CommonFunc::FormatStamina(10, 10), "<color=#33F5C1FF>10</color>/10"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Int2Test, WrapsAtTheEndsOfItsRange) {
    constexpr int32_t Max = 2147483647;
    // Overflow of signed integers is undefined in C++, so the operators can't simply add. The
    // smallest value is written as -Max - 1 because 2147483648 doesn't fit an int32_t.
    EXPECT_EQ((Int2{Max, 3} + Int2{1, 1}), (Int2{-Max - 1, 4}));
    // Empty holds the smallest value in X, and one less wraps round to the largest.
    EXPECT_EQ((Int2::Empty - Int2{1, 0}).X, Max);
    // The hash is 31 * X + Y, here 62 + 3. For Max below it wraps to 2^31 - 31.
    EXPECT_EQ((Int2{2, 3}).GetHashCode(), 65);
    EXPECT_EQ((Int2{Max, 0}).GetHashCode(), 2147483617);
    EXPECT_EQ((Int2{-1, 5}).ToString(), "(-1, 5)");
}

TEST(DeploymentTest, ReadsSettingsByGroupAndName) {
    Driver driver;
    driver.AddResource("deployment.json",
                       R"({"pages": {"agreement": "https://a.example/?lang=", "count": 3}})");
    EXPECT_EQ(Constants::AgreementUrl(), "https://a.example/?lang=");
    // The value is a number, not a text, and so counts as not set.
    EXPECT_EQ(Deployment::Get("pages.count"), "");
    // The settings are kept once they have been read. The new resource is seen only after the
    // singletons are made again.
    DestroySingletons();
    driver.AddResource("deployment.json", R"({"pages": )");
    EXPECT_EQ(Constants::AgreementUrl(), "");
    EXPECT_TRUE(driver.HasLogged("The deployment's settings can't be read"));
}

TEST(DeploymentTest, ThePagesTakeALanguageCode) {
    Driver driver;
    // A language code is appended to these addresses, so nothing may follow the equals sign.
    EXPECT_TRUE(Constants::AgreementUrl().ends_with("?lang="));
    EXPECT_TRUE(Constants::PrivacyPolicyUrl().ends_with("?lang="));
    EXPECT_NE(Constants::InformationUrl(), "");
}
