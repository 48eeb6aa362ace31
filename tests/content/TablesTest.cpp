#include "tests/content/ContentTest.h"
#include "tools/content/Repeat.h"

using content::Csv;

namespace {

class RepeatTest : public ContentTest {
protected:
    // The rows without their header, a line each.
    std::string Rows(const std::string& text) const {
        const Csv repeated = content::Repeated(Csv::Parse(text, Sources() / "a.csv"));
        std::string rows;
        for (const Csv::Record& record : repeated.Records()) {
            for (const std::string& cell : record.cells) rows += cell + " ";
            rows.back() = '\n';
        }
        return rows;
    }
    std::string Mistake(const std::string& row) const {
        return MistakeOf([&] { Rows("n_id,repeat,s_name\n" + row); });
    }
};

TEST_F(RepeatTest, ARowStandsForManyRows) {
    EXPECT_EQ(Rows("repeat,n_id,f_rate,s_name\n"
                   "a=1..2 n=a..3 x=10*a,{x+n},{n/4},area_{a}_{n % 2 == 0 ? 5 : 7/2}\n"
                   ",9,{1/8},plain\n"
                   "n=1..0,{n},0,none\n"),
              "11 0.25 area_1_4\n12 0.5 area_1_5\n13 0.75 area_1_4\n"
              "22 0.5 area_2_5\n23 0.75 area_2_4\n9 0.125 plain\n");
}

TEST_F(RepeatTest, ARowFillsWhatTheOnesBelowLeaveEmpty) {
    EXPECT_EQ(Rows("repeat,n_id,n_hp\nr=1,{r},7\n* h=r*10,,{h}\nr=2,{r},\nr=3,{h},5\n"), "1 7\n2 20\n30 5\n");
}

TEST_F(RepeatTest, AMistakeNamesItsRow) {
    EXPECT_EQ(Mistake("{m},n=1..2,x\n").substr(0, 9), "a.csv:2: ");
    EXPECT_EQ(Mistake("1,n=1..2,{n\n"), "a.csv:2: a formula has no end");
    EXPECT_EQ(Mistake("1,n,x\n"), "a.csv:2: n names no value");
    EXPECT_EQ(Mistake("{1/0},,x\n"), "a.csv:2: 1/0 is no number");
}

}  // namespace
