/*
 * Checks text from its markup to its pixels: how tags become styled runs, how wide and high a text
 * is, where lines break, and how it is aligned, shrunk, coloured and outlined. Measurements are
 * asked of the Text itself, while looks are judged from the Driver's picture, mostly through the
 * bounds that Ink finds in it. Sizes in layouts and positions share one scale with the pixels,
 * with the origin in the middle and y pointing up.
 */
#include "engine/graphics/Text.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/Layout.h"
#include "engine/graphics/Fonts.h"
#include "engine/graphics/Markup.h"
#include "engine/graphics/MeshEffect.h"
#include "engine/objects/Object.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

class TextTest : public testing::Test {
protected:
    // The text is set by a call and not written into the layout, so that its own < and quotes
    // don't have to be escaped there. The canvas stays after the call: a test that shows several
    // texts and looks at the picture must destroy the earlier canvas, or Ink would measure them
    // together.
    Text& Show(std::string_view attributes, std::string_view text) {
        Object* canvas =
            Layout::Parse("<Canvas><Text name='text' " + std::string(attributes) + "/></Canvas>", "test")
                ->Instantiate();
        Text& shown = *canvas->Find("text")->Get<Text>();
        shown.SetText(std::string(text));
        driver.Step();
        return shown;
    }
    // Around everything that is lighter than the black ground, from the middle of the screen, y up.
    Rect Ink() const {
        const auto picture = driver.Picture();
        const auto& pixels = picture->Pixels();
        // The bounds start inside out, so the first light pixel sets all four. If none is found,
        // left stays greater than right and the result is an empty rectangle.
        int left = 1 << 20, right = -left, bottom = left, top = -left;
        for (int y = 0; y < picture->Height(); ++y) {
            for (int x = 0; x < picture->Width(); ++x) {
                // Only green is looked at, and faint edges below 100 don't count. Pure red or blue
                // letters would therefore have no ink.
                if (pixels[y * picture->Width() + x].g < 100) continue;
                left = std::min(left, x), right = std::max(right, x + 1);
                // Rows are counted from the top but the result from the bottom: in a picture 100
                // high, row 0 reaches from 99 to 100.
                bottom = std::min(bottom, picture->Height() - 1 - y),
                top = std::max(top, picture->Height() - y);
            }
        }
        if (left > right) return {};
        return {left - picture->Width() / 2.f, bottom - picture->Height() / 2.f,
                static_cast<float>(right - left), static_cast<float>(top - bottom)};
    }
    Driver driver;
};

// Opening a font takes longer than a frame.
TEST(FontsTest, ALineBreakOpensNoFonts) {
    // Counts the open file descriptors of this process. Listing the folder opens one itself, but
    // it does so both times, so the comparison holds.
    const auto openFiles = [] {
        return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
    };
    const auto before = openFiles();
    Fonts::FaceOf('\n', /*bold=*/true);
    EXPECT_EQ(openFiles(), before);
}

TEST_F(TextTest, ReadsMarkupAsFarAsItGoes) {
    // Closing tags may cross: in the second case </b> ends bold although <i> was opened after it.
    // Tags with a bad value, unknown ones and closing ones without a beginning stay as text, and
    // an empty run is left out. In the last case each broken UTF-8 sequence becomes one
    // replacement character, the tab a space, and the carriage return goes away.
    const struct {
        const char *text, *read;  // runs as "style:text|", where only what differs from the base is named
    } cases[] = {
        {"plain", ":plain|"},
        {"a<b>b<i>c</b>d</i>e", ":a|b:b|bi:c|i:d|:e|"},
        {"<color=red>1<size=30>2</size>3</color>", "#ff0000:1|30#ff0000:2|#ff0000:3|"},
        {"<color=\"#00ff0080\">x</color>", "#00ff00:x|"},
        {"<color=#12>x</color>", ":<color=#12>x</color>|"},
        {"<b>to the end", "b:to the end|"},
        {"1 < 2 > 0 <3", ":1 < 2 > 0 <3|"},
        {"</b><>< b><size=-1>", ":</b><>< b><size=-1>|"},
        {"<b></b>", ""},
        {"a\xff\xe3\x81z\tb\r\n", ":a\xEF\xBF\xBD\xEF\xBF\xBDz b\n|"},
    };
    for (const auto& test : cases) {
        std::string read;
        for (const MarkupRun& run : ReadMarkup(test.text, {20, false, false, {}})) {
            if (run.style.bold) read += 'b';
            if (run.style.italic) read += 'i';
            if (run.style.size != 20) read += std::to_string(static_cast<int>(run.style.size));
            if (run.style.color) {
                // Room for #, six digits and the final zero. Alpha is not written, so the 80 in
                // #00ff0080 is accepted here but its value isn't compared.
                char hex[8];
                const Color32 c = *run.style.color;
                std::snprintf(hex, sizeof hex, "#%02x%02x%02x", c.r, c.g, c.b);
                read += hex;
            }
            read += ":" + run.text + "|";
        }
        EXPECT_EQ(read, test.read) << test.text;
    }
}

TEST_F(TextTest, KnowsItsSizeWithoutBeingShown) {
    // No Step runs in this test and the object is inactive, so each number has to be worked out
    // when it is asked for.
    Object& object = Object::Make("hidden");
    object.SetActive(false);
    object.place.SetSize({100, 10});
    Text& text = object.Add<Text>();
    EXPECT_EQ(text.PreferredWidth(), 0);
    EXPECT_EQ(text.PreferredHeight(), 0);
    text.SetFontSize(20);
    text.SetText("王国王国王国王国");
    // Eight characters of 20 each, on one line: the preferred width ignores the 100 of the
    // rectangle. The line count does not: at most five fit into 100, hence two lines.
    EXPECT_NEAR(text.PreferredWidth(), 160, 0.5f);
    EXPECT_NEAR(text.WidthOf("王国"), 40, 0.2f);
    EXPECT_EQ(text.LineCount(), 2);
    EXPECT_NEAR(text.PreferredHeight(), 2 * text.LineHeight(), 0.01f);
    // Two characters fit into 45, so eight need four lines. The rectangle's own width plays no
    // part.
    EXPECT_NEAR(text.HeightAt(45), 4 * text.LineHeight(), 0.01f);
    text.SetWrapping(false);
    EXPECT_NEAR(text.PreferredHeight(), text.LineHeight(), 0.01f);
    const float width = text.WidthOf("Tower");
    EXPECT_NEAR(text.WidthOf("<size=40>Tower</size>"), 2 * width, 0.1f);
    EXPECT_GT(text.WidthOf("<b>Tower</b>"), width);
}

TEST_F(TextTest, BreaksLinesWhereEachScriptAllowsIt) {
    const struct {
        const char* text;
        float width;
        int lines;
    } cases[] = {
        {"one two three", 1000, 1},
        {"one\ntwo\n\nthree", 1000, 4},
        {"one two three", 60, 3},
        {"one two three", 5, 11},          // a word is broken only where it alone is too wide
        {"王国を守れ。", 100, 2},          // no line begins with a full stop: が takes it along
        {"一二三四五「六」", 120, 2},      // none ends with an opening bracket
        {"100 gems", 70, 2},               // the space stays, 100 stays whole
        {"trailing spaces     ", 140, 1},  // they need no room
    };
    for (const auto& test : cases) {
        Text& text = Show("font='20'", test.text);
        // The size changes after the text was laid out, and the count is read without another
        // step, so it must follow the new width at once. Only the number of lines is compared
        // here, not where they break.
        text.GetObject().place.SetSize({test.width, 30});
        EXPECT_EQ(text.LineCount(), test.lines) << test.text << " at " << test.width;
    }
}

TEST_F(TextTest, KeepsChineseAndJapaneseWordsWhole) {
    const struct {
        const char* text;
        float width;
        const char* lastLine;
    } cases[] = {
        {"可在商店购买宝石。", 140, "宝石。"},  // 宝 would still fit
        {"ここからダウンロードします。", 240, "ダウンロードします。"},
        {"しばらくお待ちください。", 210, "ください。"},
        {"攻击所有敌人，并使其燃烧3回合。", 300, "3回合。"},  // 合。 alone would look lost
    };
    for (const auto& test : cases) {
        // Left alignment matters: centred lines of different length would begin at different x,
        // and the comparison below would say nothing.
        Text& text = Show("font='20' align='top left'", test.text);
        text.GetObject().place.SetSize({test.width, 100});
        const std::string_view all = test.text;
        // The byte at which the last line should begin. In the first case 27 bytes minus 9 gives
        // 18, the place of 宝. If that byte stands at the same x as byte 0 and there are two lines,
        // the break lies exactly there.
        const size_t last = all.size() - std::string_view(test.lastLine).size();
        EXPECT_NEAR(text.PositionOf(last).x, text.PositionOf(0).x, 0.01f) << test.text;
        EXPECT_EQ(text.LineCount(), 2) << test.text;
    }
}

TEST_F(TextTest, StandsWhereItsAlignmentSays) {
    const struct {
        const char* align;
        int across, up;  // -1: at the left or the bottom
    } cases[] = {{"center", 0, 0}, {"top left", -1, 1}, {"bottom right", 1, -1}, {"left", -1, 0}};
    for (const auto& test : cases) {
        Text& text = Show("font='40' size='300 200' align='" + std::string(test.align) + "'", "HHHH");
        const Rect ink = Ink();
        // The ink is narrower than the measured width by the free space beside the outer letters,
        // about 4 on each side.
        EXPECT_NEAR(ink.width, text.PreferredWidth(), 9) << test.align;
        // Distance from the edge that the text is aligned to. The rectangle is 300 × 200 around
        // the middle of the screen, so its edges lie at ±150 and ±100. A centred text is compared
        // by its middle instead.
        const float x = test.across < 0 ? ink.x + 150 : test.across > 0 ? 150 - ink.Right() : ink.Center().x;
        EXPECT_NEAR(x, test.across ? 4 : 0, 2) << test.align;
        // Capital letters stand in the middle of their line.
        const float y = test.up < 0 ? ink.y + 100 : test.up > 0 ? 100 - ink.Top() : ink.Center().y;
        EXPECT_NEAR(y, test.up ? 12 : 0, 1.5f) << test.align;
        // Without this, the next case would find the letters of this one in the picture too.
        text.GetObject().Parent()->Destroy();
    }
}

TEST_F(TextTest, ShrinksIntoItsRectangleWhenItMay) {
    Text& text = Show("font='40' size='200 50' smallest='10'", "A name that is too long");
    Rect ink = Ink();
    EXPECT_LE(ink.width, 200);
    EXPECT_LE(ink.height, 50);
    EXPECT_GT(ink.width, 120) << "but no more than it must";
    text.SetText("Short");
    // A short text has its full size of 40 again: having shrunk for the text before must leave no
    // trace. No Step lies between, so the picture has to follow the new text by itself.
    EXPECT_NEAR(Ink().height, 30, 3);
    // At 30 the name is still wider than 200. With wrapping off it may neither shrink further nor
    // break, so it sticks out of its rectangle.
    text.SetSmallestSize(30);
    text.SetWrapping(false);
    text.SetText("A name that is too long");
    EXPECT_GT(Ink().width, 250);
}

TEST_F(TextTest, EveryLanguageHasItsLetters) {
    // The same character in the forms of three countries.
    std::vector<std::vector<Color32>> forms;
    Show("font='200' size='600 300'", "骨");
    for (const SystemLanguage language :
         {SystemLanguage::Japanese, SystemLanguage::ChineseSimplified, SystemLanguage::ChineseTraditional}) {
        // The text on the screen is never set again: a change of language alone must redraw it
        // with other glyphs.
        Fonts::SetLanguage(language);
        const Rect ink = Ink();
        EXPECT_GT(ink.width, 150);
        forms.push_back(driver.Picture()->Pixels());
    }
    // The language belongs to Fonts as a whole and not to this test's objects, so it is set to
    // English again for the tests that follow.
    Fonts::SetLanguage(SystemLanguage::English);
    EXPECT_FALSE(forms[0] == forms[1]);
    EXPECT_FALSE(forms[1] == forms[2]);
    // The loop also visits the zero at the end of the literal, which is why 0 is let through.
    for (const char32_t character : U"Aéßñあカ漢国國龙龍・：「」。，？！×★♪…→％")
        EXPECT_TRUE(character == 0 || Fonts::Has(character)) << static_cast<uint32_t>(character);
}

TEST_F(TextTest, KeepsTheColoursOfItsMarkup) {
    Text& text = Show("font='100' size='600 300' color='#0000ff'", "<color=#00ff00>H</color>");
    // The colour in the markup replaces the blue of the text entirely, but the alpha still
    // applies: 255 × 0.5 over black is about 128.
    text.SetAlpha(0.5f);
    const auto picture = driver.Picture();
    Color32 lightest(0, 0, 0);
    for (const Color32 pixel : picture->Pixels())
        if (pixel.g > lightest.g) lightest = pixel;
    EXPECT_NEAR(lightest.g, 128, 2);
    EXPECT_EQ(lightest.b, 0);
}

TEST_F(TextTest, TellsWhereACursorStands) {
    // With rich text off, < is an ordinary letter. The bytes are a 0, b 1, 王 2, 国 5, the line
    // break 8, d 9, < 10, e 11, and 12 is the end.
    Text& text = Show("font='20' size='300 100' align='top left' rich='false'", "ab王国\nd<e");
    const Vec2 begin = text.PositionOf(0);
    EXPECT_NEAR(begin.x, -150, 0.01f);
    EXPECT_NEAR(text.PositionOf(8).x - begin.x, text.WidthOf("ab王国"), 0.1f);
    EXPECT_NEAR(text.PositionOf(9).x, begin.x, 0.01f);
    EXPECT_NEAR(begin.y - text.PositionOf(9).y, text.LineHeight(), 0.01f);
    // These are offsets at which a character begins, and the end. A point slightly right of and
    // above a cursor's position must lead back to the same byte.
    for (const size_t byte : {0, 1, 2, 5, 8, 9, 10, 12})
        EXPECT_EQ(text.ByteAt(text.PositionOf(byte) + Vec2{1, 5}), byte) << byte;
    // Far to the right of the first line means its end, before the line break, so 8 and not 9. Far
    // below means the end of the last line.
    EXPECT_EQ(text.ByteAt({1000, 1000}), 8u);
    EXPECT_EQ(text.ByteAt({1000, -1000}), 12u);
    text.SetText("");
    EXPECT_EQ(text.ByteAt({0, 0}), 0u);
    // An empty text still has a cursor, at the left edge of its rectangle.
    EXPECT_NEAR(text.PositionOf(0).x, -150, 0.01f);
}

TEST_F(TextTest, AnOutlineLiesBehindItsLetters) {
    Text& text =
        Show("font='100' size='600 300' component='Outline' outline='4' outlineColor='#ffffff'", "I");
    const Rect outlined = Ink();
    text.GetObject().Get<Outline>()->SetEnabled(false);
    const Rect plain = Ink();
    // An outline of 4 adds 4 on each side, so 8 in both directions.
    EXPECT_NEAR(outlined.width, plain.width + 8, 1.5f);
    EXPECT_NEAR(outlined.height, plain.height + 8, 1.5f);
}

TEST_F(TextTest, AFadingTextKeepsItsOutline) {
    Text& text =
        Show("font='100' size='600 300' component='Outline' outline='4' outlineColor='#ffffff'", "|");
    // Three pixels inside the right edge lies within the outline of 4 and outside the bar. It is
    // measured before fading, because Ink leaves out what is darker than 100.
    const int beside = static_cast<int>(Ink().Right()) - 3;
    text.SetAlpha(0.5f);
    const auto picture = driver.Picture();
    const int middle = picture->Height() / 2 * picture->Width() + picture->Width() / 2;
    // White at half alpha over black gives about 128, and the tolerance allows 38 either way. An
    // outline that vanished with the fading, or stayed at full strength, would fall outside.
    EXPECT_NEAR(picture->Pixels()[middle + beside].g, 0.5 * 255, 0.15 * 255);
}

}  // namespace
