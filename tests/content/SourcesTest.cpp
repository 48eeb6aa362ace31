/*
 * Checks how the content tools read tables, texts and motions, and above all what they say about
 * mistakes. Most tests write a small source file, run the reader on it and compare the whole
 * message, which begins with the file's path within the sources and usually a row. Rows are
 * counted as an editor shows them, with remarks and empty lines included, so that a message leads
 * to the right place.
 */
#include "tests/content/ContentTest.h"
#include "tools/content/Csv.h"
#include "tools/content/Motions.h"
#include "tools/content/Sources.h"
#include "tools/content/Texts.h"

using content::Csv;

namespace {

class CsvTest : public ContentTest {
protected:
    std::string Mistake(std::string_view text) const {
        return MistakeOf([&] { Csv::Read(Write("a.csv", text)); });
    }
};

TEST_F(CsvTest, CellsInQuotesHoldWhatOthersCant) {
    // The remark is row 1 and the header row 2. The first record fills rows 4 and 5 because its
    // quoted cell has a line break, so the next one is in row 6. The last line has no line end and
    // must count all the same.
    const Csv csv = Csv::Read(Write("a.csv",
                                    "# a remark\nid,text\r\n\n1,\"a, \"\"b\"\"\nand c\"\n2,\n\n"
                                    "3,\xE6\xB0\xB4"));
    EXPECT_EQ(csv.Header(), (std::vector<std::string>{"id", "text"}));
    ASSERT_EQ(csv.Records().size(), 3u);
    EXPECT_EQ(csv.Records()[0].cells[1], "a, \"b\"\nand c");
    EXPECT_EQ(csv.Records()[1].cells[1], "");
    EXPECT_EQ(csv.Records()[1].row, 6);
    EXPECT_EQ(csv.Records()[2].cells[1], "\xE6\xB0\xB4");
}

TEST_F(CsvTest, AMistakeNamesFileAndRow) {
    EXPECT_EQ(Mistake("a,b\n1,2\n1\n"), "a.csv:3: 1 cells, but the header has 2");
    // The row is the one where the quote begins, not the end of the file where its lack is
    // noticed.
    EXPECT_EQ(Mistake("a\n\"x\ny\n"), "a.csv:2: a quote has no end");
    EXPECT_EQ(Mistake("a\nx\"y\"\n"), "a.csv:2: a quote begins in the middle of a cell");
    EXPECT_EQ(Mistake("# only this\n"), "a.csv: the header line is missing");
    // A header of one column has no comma either and is allowed; it is the semicolon or tab that
    // gives the wrong separator away.
    EXPECT_EQ(Mistake("a;b\n1;2\n"), "a.csv:1: the cells must be separated by commas");
    EXPECT_EQ(Mistake("a\tb\n1\t2\n"), "a.csv:1: the cells must be separated by commas");
    // The byte E9 is an é in Latin-1, but can't stand alone in UTF-8.
    EXPECT_EQ(Mistake("a\nok\nCaf\xE9\n"), "a.csv:3: this isn't UTF-8; save the file as UTF-8");
    EXPECT_EQ(MistakeOf([&] { Csv::Read(Sources() / "b.csv"); }), "b.csv: there is no such file");
}

// They put comments in quotes, split them at their commas, and make all rows as long as the longest; some
// begin the file with a byte order mark.
TEST_F(CsvTest, SpreadsheetsMaySaveIt) {
    // Row 3 has only commas and counts as empty. The stray quote in row 5 does no harm, as that
    // row is a remark.
    const Csv csv = Csv::Read(Write("a.csv",
                                    "\xEF\xBB\xBF\"# say \"\"id\"\"\",\" or, so\",,\r\n\"id\",\"text\",,\r\n"
                                    ",,,\r\n1,x,,\r\n# don\"t,,,\r\n2,,,"));
    EXPECT_EQ(csv.Header(), (std::vector<std::string>{"id", "text"}));
    ASSERT_EQ(csv.Records().size(), 2u);
    EXPECT_EQ(csv.Records()[0].cells, (std::vector<std::string>{"1", "x"}));
    // Empty cells beyond the header are dropped, but the empty text within it stays.
    EXPECT_EQ(csv.Records()[1].cells, (std::vector<std::string>{"2", ""}));
    EXPECT_EQ(csv.Records()[1].row, 6);
    // The header ends after b, and the 3 beyond it isn't empty, so it can't be dropped silently.
    EXPECT_EQ(Mistake("a,b,\n1,2,3\n"), "a.csv:2: 3 cells, but the header has 2");
}

// A file with .XML is reported rather than passed over.
TEST_F(CsvTest, AnEndingInOtherLettersIsAMistake) {
    Write("layouts/Card.XML", "<Object/>");
    EXPECT_EQ(MistakeOf([&] { content::FindSources(Sources() / "layouts", ".xml"); }),
              "layouts/Card.XML: the ending must be .xml");
}

class TextsTest : public ContentTest {
protected:
    void SetUp() override {
        // The last column says which column of the text tables holds the language.
        Write("texts/languages.csv",
              "id,name,locale,story,column\n0,English,en,en,english\n1,Deutsch,de,de,german\n");
    }
    // Puts the header before the rows, so the first of them is row 2. The checks run while Texts
    // is constructed.
    std::string Mistake(const std::string& rows) const {
        Write("texts/a.csv", "id,english,german\n" + rows);
        return MistakeOf([&] { content::Texts texts(Sources() / "texts"); });
    }
};

TEST_F(TextsTest, EveryLanguageHasEveryTextWithTheSameValues) {
    // Only the numbers of the values count; their order and a format such as :00 may differ
    // between languages.
    EXPECT_EQ(Mistake("left,{0:00} of {1},{1} und {0}\n"), "no mistake");
    EXPECT_EQ(Mistake("ok,OK,\n"), "texts/a.csv:2: ok has no text in german");
    EXPECT_EQ(Mistake("ok,OK,OK\nwon,{0} won,Gewonnen\n"),
              "texts/a.csv:3: won takes other values in german than in english");
}

TEST_F(TextsTest, ARowStandsForManyTexts) {
    Write(
        "texts/a.csv",
        "repeat,id,english,german\n"
        "n=1..3 l=2*n,mine_{l},{0} mines of level {l},{0} Minen der Stufe {l}\n,won,{0} won,{0} gewonnen\n");
    const content::Texts texts(Sources() / "texts");
    const auto& made = texts.Tables().at(0).texts;
    // The first row gives a text for each n from 1 to 3, and the second, which repeats nothing,
    // gives one.
    ASSERT_EQ(made.size(), 4u);
    EXPECT_EQ(made[2].id, "mine_6");
    // For n = 3, l is 6. Only names of the repeat are replaced, while {0} stays for the game to
    // fill.
    EXPECT_EQ(made[2].texts, (std::vector<std::string>{"{0} mines of level 6", "{0} Minen der Stufe 6"}));
    EXPECT_EQ(made[3].texts[0], "{0} won");
}

TEST_F(TextsTest, AnIdIsThereOnceInAllFiles) {
    Write("texts/ui/b.csv", "id,english,german\nok,Okay,Okay\n");
    // Files in subfolders share the same ids. The mistake is reported in the file read later, here
    // ui/b.csv.
    EXPECT_EQ(Mistake("ok,OK,OK\n"), "texts/ui/b.csv:2: there is another text ok");
}

TEST_F(TextsTest, LanguagesShareNoColumn) {
    const std::string two = "id,name,locale,story,column\n0,English,en,en,english\n";
    // Replaces the languages of SetUp(), so that both point to the column english.
    Write("texts/languages.csv", two + "1,Deutsch,de,de,english\n");
    EXPECT_EQ(Mistake(""),
              "texts/languages.csv:3: the id or the column is that of English; each language needs its own");
}

class MotionsTest : public ContentTest {};

TEST_F(MotionsTest, AMistakeNamesItsRow) {
    Write("bundles.csv", "folder,bundle\n");
    Write("motion/Open.motion", "state Open\n    .  alpha  0:0  0.1:1\n    .  beta  0:0\n");
    content::BuildContext context(Sources(), driver.DataFolder() / "made",
                                  content::Cache(driver.DataFolder()));
    // The alpha in row 2 is accepted, and beta in row 3 is not. The 22 letters compared end after
    // the row; the wording behind them is left open.
    EXPECT_EQ(MistakeOf([&] { content::MakeMotions(context); }).substr(0, 22), "motion/Open.motion:3: ");
}

}  // namespace
