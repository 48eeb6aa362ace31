/*
 * Checks calendar arithmetic, patterns, clocks and durations against fixed values. The plain tests
 * need no clock. The fixture sets a Driver to a known moment and a local offset of two hours
 * before DateTimeUtil::Init, so the tests of now, of server time and of local time can expect
 * exact milliseconds.
 */
#include <gtest/gtest.h>

#include "framework/shared/DateTimeUtil.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

constexpr int64_t Hour = 3'600'000;

TEST(DateTimeTest, CountsDaysAsTheCalendarDoes) {
    const DateTime leap(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(leap.MillisecondsSince1970(), 1'709'251'198'000);
    // 58 seconds plus 2.5 carries through minute, hour, day and month, and in a leap year 29
    // February lies between 28 February and 1 March.
    EXPECT_EQ((leap + TimeSpan{2500}).Format("yyyy/MM/dd HH:mm:ss.fff"), "2024/03/01 00:00:00.500");
    // Days count from Sunday as 0, so this Thursday is 4 and the Wednesday below is 3.
    EXPECT_EQ(leap.DayOfWeek(), 4);
    const DateTime early = DateTime::Since1970(-1);
    EXPECT_EQ(early.Format("yyyy-MM-dd HH:mm:ss.fff"), "1969-12-31 23:59:59.999");
    EXPECT_EQ(early.DayOfWeek(), 3);
    EXPECT_EQ(DateTime().Format("yyyy-MM-dd"), "0001-01-01");
    EXPECT_EQ(DateTime(2020, 1, 2, 0, 5, 0).Format("MM/dd/yyyy hh:mm tt"), "01/02/2020 12:05 AM");
    EXPECT_EQ(DateTime(2020, 1, 2, 13, 5, 0).Format("hh tt"), "01 PM");
}

TEST(DateTimeTest, ReadsOnlyWhatFitsThePatternAndTheCalendar) {
    EXPECT_EQ(DateTime::Parse("2024-02-29 07:08", "yyyy-MM-dd HH:mm"), DateTime(2024, 2, 29, 7, 8));
    // In turn: no leap year, month 13, hour 24, minute 60, a one-digit hour where HH wants two, a
    // space left over, no time at all, empty text, and year 0, which lies before the first date.
    for (const char* text : {"2023-02-29 07:08", "2024-13-01 07:08", "2024-02-29 24:00", "2024-02-29 07:60",
                             "2024-02-29 7:08", "2024-02-29 07:08 ", "2024-02-29", "", "0000-01-01 00:00"})
        EXPECT_FALSE(DateTime::Parse(text, "yyyy-MM-dd HH:mm")) << text;
}

class DateTimeUtilTest : public testing::Test {
protected:
    DateTimeUtilTest() {
        driver.SetUtc(Now);
        driver.SetUtcOffset(7200);
        DateTimeUtil::Init();
    }
    static constexpr int64_t Now = 1'700'000'000'000;  // 2023-11-14 22:13:20 UTC
    Driver driver;
};

TEST_F(DateTimeUtilTest, FollowsTheServersClockOnceItIsKnown) {
    EXPECT_EQ(DateTimeUtil::GetNowTimestamp(), Now);
    DateTimeUtil::SetServerTimestamp(Now + 5000);
    driver.Step(1, 0.25);
    // The server was 5000 ms ahead when its time was set, and the step added 250 to both clocks.
    // The client's own timestamp shows just the 250.
    EXPECT_EQ(DateTimeUtil::GetNowTimestamp(), Now + 5250);
    EXPECT_EQ(DateTimeUtil::GetClientTimestamp(), Now + 250);
    EXPECT_EQ(DateTimeUtil::GetLeftTimeSpan(Now + 6250), TimeSpan{1000});
    // Spans stop at zero: a moment already past has nothing left, and one still to come has
    // nothing elapsed.
    EXPECT_EQ(DateTimeUtil::GetLeftTimeSpan(Now), TimeSpan{0});
    EXPECT_EQ(DateTimeUtil::GetElapsedTimeSpan(Now), TimeSpan{5250});
    EXPECT_EQ(DateTimeUtil::GetElapsedTimeSpan(Now + 6000), TimeSpan{0});
    // Zero means that no server time is known, so now falls back to the client's clock.
    DateTimeUtil::SetServerTimestamp(0);
    EXPECT_EQ(DateTimeUtil::GetNowTimestamp(), Now + 250);
}

TEST_F(DateTimeUtilTest, SummerTimeDoesNotMoveNow) {
    DateTimeUtil::SetServerTimestamp(Now);
    driver.SetUtcOffset(3600);
    EXPECT_EQ(DateTimeUtil::GetNowTimestamp(), Now);
}

TEST_F(DateTimeUtilTest, ConvertsBetweenMomentsAndClocksOnTheWall) {
    EXPECT_EQ(DateTimeUtil::GetNowDateTime(), DateTime(2023, 11, 15, 0, 13, 20));
    EXPECT_EQ(DateTimeUtil::ConvertUnixTimeToDateTime(Now, -3600), DateTime(2023, 11, 14, 21, 13, 20));
    // Marked universal, the local reading is taken as it stands.
    EXPECT_EQ(DateTimeUtil::ConvertDateTimeToUnixTime(DateTimeUtil::GetNowDateTime()), Now + 2 * Hour);
    // A DateTime built from its parts counts as local, so the two hours are taken off again.
    EXPECT_EQ(DateTimeUtil::ConvertDateTimeToUnixTime(DateTime(2023, 11, 15, 0, 13, 20)), Now);
    EXPECT_EQ(DateTimeUtil::ConvertDateTimeToUnixTime(DateTime::Now()), Now);
}

TEST_F(DateTimeUtilTest, TheServersDayBeginsAtItsOwnMidnight) {
    DateTimeUtil::SetServerUtcOffset(9 * 3600);
    // At nine hours ahead it is 07:13:20 on the 15th, and 26,000 seconds back lies that day's
    // midnight.
    EXPECT_EQ(DateTimeUtil::GetServerLastChangeDayTime(), 1'699'974'000'000);  // 2023-11-14 15:00 UTC
    DateTimeUtil::SetServerUtcOffset(0);
    EXPECT_EQ(DateTimeUtil::GetServerLastChangeDayTime(), 1'699'920'000'000);
}

// Words go down to seconds below a day and to minutes from there on, but leave out seconds that
// are zero after a larger unit. The short form keeps the two largest units: 3661 gives 1H1M1S and
// 1h1m.
TEST(DurationTest, AreWrittenInWordsAndInShort) {
    const struct {
        int64_t seconds;
        const char* words;
        const char* brief;
    } cases[] = {
        {0, "0S", "0s"},           {59, "59S", "59s"},        {60, "1M", "1m0s"},
        {61, "1M1S", "1m1s"},      {3600, "1H0M", "1h0m"},    {3661, "1H1M1S", "1h1m"},
        {86400, "1D0H0M", "1d0h"}, {90061, "1D1H1M", "1d1h"}, {-5, "-5S", "-5s"},
    };
    for (const auto& test : cases) {
        std::string words = DateTimeUtil::SecondToLocalizeTime(test.seconds);
        // The words hold text ids for the units. Replacing them with letters keeps the expected
        // values short.
        for (const auto& [id, unit] :
             {std::pair("Time_day", "D"), {"Time_hour", "H"}, {"Time_minute", "M"}, {"Time_second", "S"}})
            if (const size_t at = words.find(id); at != words.npos)
                words.replace(at, std::string_view(id).size(), unit);
        EXPECT_EQ(words, test.words);
        EXPECT_EQ(DateTimeUtil::TimeToText(TimeSpan::FromSeconds(test.seconds)), test.brief);
    }
}

}  // namespace
