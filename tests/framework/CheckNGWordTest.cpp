/*
 * Runs names and messages through the word check, with a small word list that the fixture puts in
 * place of the game's. Names are held to stricter rules than messages, which may contain spaces
 * and punctuation.
 */
#include <gtest/gtest.h>

#include "framework/shared/CheckNGWord.h"
#include "framework/shared/CommonFunc.h"
#include "tests/support/Driver.h"

using namespace game;
using State = CommonFunc::TextInputState;

namespace {

class CheckNGWordTest : public testing::Test {
protected:
    CheckNGWordTest() {
        driver.AddResource("Common/NGWord.json", R"({"NGWordDataList": [
            {"Language": "CN&EN", "WordList": ["darn", "傻瓜"]}, {"Language": "RU", "WordList": ["дурак"]}]})");
    }
    Driver driver;
};

TEST_F(CheckNGWordTest, NamesHoldLettersAndDigitsOnly) {
    // The limit of 24 fits eight Chinese characters of three UTF-8 bytes, 8 * 3 = 24, but not
    // nine, 27. A listed word counts in any case and inside a longer one, as in "DARNed".
    const std::pair<const char*, State> cases[] = {
        {"Ada9", State::Ok},
        {"", State::InvalidLength},
        {"一二三四五六七八", State::Ok},
        {"一二三四五六七八九", State::InvalidLength},
        {"two words", State::NgWord},
        {"under_score", State::NgWord},
        {"Smile😀", State::NgWord},
        {" Ada", State::NgWord},
        {"DARNed", State::NgWord},
        {"Adaдурак", State::NgWord},
        {"9дурак", State::NgWord},
    };
    for (const auto& [name, state] : cases)
        EXPECT_EQ(CommonFunc::CheckInputTextState(name, true, 1, 24), state) << name;
}

TEST_F(CheckNGWordTest, MessagesMayHoldSpacesAndSigns) {
    const auto check = [](const char* text) {
        return CommonFunc::CheckInputMessageTextState(text, false, 1, 30);
    };
    EXPECT_EQ(check("Hello, all of you!"), State::Ok);
    EXPECT_EQ(check(" \u3000 "), State::Ok);
    // Spaces between the letters don't hide a word.
    EXPECT_EQ(check("oh d a r n"), State::NgWord);
}

TEST_F(CheckNGWordTest, TellsTheWordAndItsPlace) {
    const auto found = CheckNGWord::Instance()->IsValid("Aд傻瓜", true);
    EXPECT_EQ(found.HitNgWord, "傻瓜");
    // Counted in characters: A is 0, д is 1, 傻 is 2. In bytes it would be 3.
    EXPECT_EQ(found.HitTextIndex, 2);
    EXPECT_EQ(found.HitNgWordLang, CheckNGWord::Language::EN);
    // The space makes this name invalid, but no listed word was found, so there is no place to
    // tell.
    EXPECT_EQ(CheckNGWord::Instance()->IsValid("two words", true).HitTextIndex, -1);
}

}  // namespace
