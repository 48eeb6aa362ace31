/*
 * Tests the checks of tutorial scripts, which are JSON files with a board, links to trace and
 * names of texts and other scripts. Mistake() writes a script as First.json, checks the whole
 * folder and returns the message. Layout() supplies the start of a script, and the test adds the
 * rest.
 */
#include <fmt/format.h>

#include "tests/content/ContentTest.h"
#include "tools/content/Texts.h"
#include "tools/content/Tutorials.h"

namespace {

// What the content tool says of a script for the tutorial's battles.
class TutorialsTest : public ContentTest {
protected:
    void SetUp() override {
        Write("texts/languages.csv", "id,name,locale,story,column\n0,English,en,en,english\n");
        Write("texts/a.csv", "id,english\nhello,Hello\n");
    }
    std::string Mistake(const std::string& script) const {
        Write("First.json", script);
        return MistakeOf([&] { content::CheckTutorials(Sources(), content::Texts(Sources() / "texts")); });
    }
    // All pieces have the colour 2, but three in the middle of the lowest row have the colour 1.
    static std::string Layout(int cells = 35) {
        std::string layout;
        // The board has five rows of seven, so 30 to 32 are the cells 2 to 4 when counted from the
        // bottom row.
        for (int i = 0; i < cells; ++i) layout += i >= 30 && i < 33 ? "1," : "2,";
        layout.pop_back();
        return "{\"Layout\": [" + layout + "],\n";
    }
};

// Each link breaks one rule, except for the first. The cells 1, 2, 3 start on index 29 of Layout,
// which has the colour 2, and go on to 30 with the colour 1.
TEST_F(TutorialsTest, ALinkCanBeTraced) {
    const std::pair<const char*, const char*> cases[] = {
        {"2, 3, 4", nullptr},
        {"1, 2, 3",
         "it leads over two colours of Layout, 2 and 1; its cells are counted from the bottom row on, "
         "those of Layout from the top row"},
        {"2, 4, 3", "the cells 2 and 4 don't touch"},
        {"2, 3, 2", "the cell 2 comes twice"},
        {"2, 3", "it needs 3 cells, or a single one with a special piece"},
        {"2, 3, 35", "there is no cell 35; they are 0 to 34"},
    };
    for (const auto& [link, mistake] : cases)
        EXPECT_EQ(Mistake(Layout() + "\"Turns\": [{\"LinkTarget\": [" + link + "]}]}"),
                  mistake ? std::string("First.json:2: LinkTarget: ") + mistake : "no mistake")
            << link;
    EXPECT_EQ(Mistake(Layout(34) + "\"Turns\": []}"),
              "First.json:1: Layout has 34 numbers, and the board 35 cells");
}

// JsonName is given without its extension, and a script may name itself.
TEST_F(TutorialsTest, TextsAndScriptsThatAreNamedAreThere) {
    EXPECT_EQ(Mistake("{\"Content\": \"hello\",\n\"JsonName\": \"First\"}"), "no mistake");
    EXPECT_EQ(Mistake("{\"Content\": \"helo\"}"), "First.json:1: there is no text helo");
    EXPECT_EQ(Mistake("{\"Content\": \"hello\",\n\"JsonName\": \"Frist\"}"),
              "First.json:2: there is no file Frist.json beside this one");
}

}  // namespace
