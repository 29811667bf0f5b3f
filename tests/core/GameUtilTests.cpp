/*
 * Pins the exact results of the text helpers for numbers, durations and versions, and of the
 * rounding, field-copying and volume helpers used beside them. The larger tests hold a table of
 * inputs with expected results and walk it in a loop, naming the failing input in the message. The
 * tests sit inside the namespace of the helpers and so call them unqualified. Expected strings
 * count to the last character, trailing spaces included, so a change in a helper's spacing or
 * rounding shows up here.
 */
#include "core/texts/GameUtil.h"

#include <gtest/gtest.h>

#include <limits>

#include "core/CopyData.h"
#include "support/TestPlatform.h"

using engine::TimeSpan;

namespace velmora::util::GameUtil {
namespace {

constexpr double kInfinity = std::numeric_limits<double>::infinity();
constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();
constexpr double kHour = 3600, kDay = 24 * kHour;

TEST(NumberText, RoundsAsPeopleDo) {
    // Two rounding rules meet in this table. Below a thousand, halves go to the even neighbour
    // (2.5 gives 2, 3.5 gives 4), except that values under 1 show 0. With a suffix, decimal halves
    // go up: 1005 becomes 1.01K although the double nearest to 1.005 lies slightly below it. The
    // suffix is chosen before rounding, so 999999 stays in thousands as 1000.00K. Infinity shows
    // the digits of the largest finite double, and NaN shows 0.
    const std::pair<double, const char*> cases[] = {{-5, "0"},
                                                    {0.99, "0"},
                                                    {1, "1"},
                                                    {2.5, "2"},
                                                    {3.5, "4"},
                                                    {998.5, "998"},
                                                    {999.5, "1000"},
                                                    {1000, "1.00K"},
                                                    {1005, "1.01K"},
                                                    {1015, "1.02K"},
                                                    {1234, "1.23K"},
                                                    {999999, "1000.00K"},
                                                    {1e6, "1.00M"},
                                                    {1.005e9, "1.01B"},
                                                    {1e12, "1.00T"},
                                                    {2.5e15, "2.50aa"},
                                                    {1.005e15, "1.01aa"},
                                                    {1e93, "1.00ba"},
                                                    {kInfinity, "179.77dt"},
                                                    {kNaN, "0"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(DoubleToFormatedString(value), text) << value;
    // The second argument rounds up instead of to the nearest: 1.231 becomes 1.24, while 1.23 has
    // nothing left over to raise.
    EXPECT_EQ(DoubleToFormatedString(1231, true), "1.24K");
    EXPECT_EQ(DoubleToFormatedString(1230, true), "1.23K") << "exact values aren't raised";
}

TEST(NumberText, EveryPowerOfAThousandStartsItsOwnSuffix) {
    std::string before;
    // 1e306 is the last power of a thousand that a double can hold. A scale that came out slightly
    // too small would give 1000.00 with the previous suffix, which the check of the first four
    // characters catches.
    for (int power = 3; power <= 306; power += 3) {
        // Parsing the literal gives the double nearest to the power, without the error that
        // repeated multiplication could add.
        const std::string text = DoubleToFormatedString(std::stod("1e" + std::to_string(power)));
        EXPECT_EQ(text.substr(0, 4), "1.00") << power;
        EXPECT_NE(text, before);
        before = text;
    }
}

TEST(NumberText, FactorsHaveOneDecimalBelowTen) {
    // The number of decimals is chosen before rounding, so 9.96 keeps its decimal and becomes
    // 10.0, while 12.4 becomes 12. Halves move away from zero here (2.25 gives 2.3), and a
    // negative value that rounds to zero loses its minus sign.
    const std::pair<double, const char*> cases[] = {{0, "0.0"},      {0.04, "0.0"},  {1.15, "1.2"},
                                                    {2.25, "2.3"},   {9.96, "10.0"}, {12.4, "12"},
                                                    {1e-300, "0.0"}, {-0.04, "0.0"}, {-1.5, "-1.5"}};
    for (const auto& [value, text] : cases) EXPECT_EQ(DoubleFactorToFormatedstring(value), text) << value;
    EXPECT_EQ(DoubleToOneDecimal(25), "25.0");
    EXPECT_EQ(format2digit(7), "07");
    EXPECT_EQ(format2digit(12), "12");
}

TEST(NumberText, DecimalsFollowTheLanguage) {
    TestPlatform platform;
    // The language is looked up at formatting time: the same 1234 changes its separator as soon as
    // the platform's language changes.
    engine::Platform::Current().language = "de";
    EXPECT_EQ(DoubleToFormatedString(1234), "1,23K");
    EXPECT_EQ(DoubleToFormatedShortTimeString(75.25), "75,3 s");
    engine::Platform::Current().language = "ko";
    EXPECT_EQ(DoubleToFormatedString(1234), "1.23K");
}

TEST(TimeText, EachFormShowsWhatItPromises) {
    struct Case {
        double seconds;
        const char *countdown, *hours, *pieces, *shortCountdown, *time, *shortTime, *shortSeconds;
    };
    // The rows sit at the points where a form changes. A span of 0.4 s has no whole unit, so the
    // pieces are empty, whereas exactly zero gives "0 sec". Pieces drop zero units at the end but
    // keep those in between: 3600 gives "1h " and 3605 gives "1h 0m 5s ". From 24 hours on, the
    // countdown shows whole days alone, while the hour forms keep counting, so 123 hours is "5
    // days" in one and "123:00:00" in the other.
    const Case cases[] = {
        {-90, "00:00:00", "00:00:00", "0 sec", "0s", "0h 0m ", "0m 00s", "0.0 s"},
        {0, "00:00:00", "00:00:00", "0 sec", "0s", "0h 0m ", "0m 00s", "0.0 s"},
        {0.4, "00:00:00", "00:00:00", "", "0s", "0h 0m ", "0m 00s", "0.4 s"},
        {59, "00:00:59", "00:00:59", "59s ", "59s", "0h 0m ", "0m 59s", "59.0 s"},
        {75.25, "00:01:15", "00:01:15", "1m 15s ", "1m 15s", "0h 1m ", "1m 15s", "75.3 s"},
        {130, "00:02:10", "00:02:10", "2m 10s ", "2m 10s", "0h 2m ", "2m 10s", "2m 10s "},
        {kHour, "01:00:00", "01:00:00", "1h ", "1h 00m", "1h 0m ", "1h 00m", "1h 0m 0s "},
        {3605, "01:00:05", "01:00:05", "1h 0m 5s ", "1h 00m", "1h 0m ", "1h 00m", "1h 0m 5s "},
        {3725, "01:02:05", "01:02:05", "1h 2m 5s ", "1h 02m", "1h 2m ", "1h 02m", "1h 2m 5s "},
        {kDay, "1 days", "24:00:00", "1d ", "1d 00h", "1d 0h 0m ", "24h 00m", "1d 0h 0m 0s "},
        {kDay + 300, "1 days", "24:05:00", "1d 0h 5m ", "1d 00h", "1d 0h 5m ", "24h 05m", "1d 0h 5m 0s "},
        {123 * kHour, "5 days", "123:00:00", "5d 3h ", "5d 03h", "5d 3h 0m ", "123h 00m", "5d 3h 0m 0s "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.seconds);
        const TimeSpan span = TimeSpan::FromSeconds(c.seconds);
        EXPECT_EQ(TimeSpanToCountdownString(span), c.countdown);
        EXPECT_EQ(DoubleToCountdownString(c.seconds), c.countdown);
        EXPECT_EQ(TimeSpanToHourCountdownString(span), c.hours);
        EXPECT_EQ(TimeSpanToString(span), c.pieces);
        EXPECT_EQ(TimeSpanToShortCountdown(span), c.shortCountdown);
        EXPECT_EQ(DoubleToFormatedTimeString(c.seconds), c.time);
        EXPECT_EQ(DoubleToShortCountdownString(c.seconds), c.shortTime);
        EXPECT_EQ(DoubleToFormatedShortTimeString(c.seconds), c.shortSeconds);
    }
    // The caller can replace the word for days, and a started day is cut off: 2.5 days count as 2.
    EXPECT_EQ(TimeSpanToCountdownString(TimeSpan::FromDays(2.5), "Tage"), "2 Tage");
    EXPECT_EQ(DoubleToCountdownString(kInfinity), "10675199 days");
    EXPECT_EQ(DoubleToCountdownString(kNaN), "00:00:00");
}

TEST(Version, ReadsTwoToFourNumbers) {
    // Characters other than digits and dots are dropped before the numbers are read, so "3-beta4"
    // turns into 34. A fifth number is ignored, but an empty part, a lone number or one too large
    // to store makes the whole text invalid.
    const std::pair<const char*, std::optional<Version>> cases[] = {{"1.5", Version{1, 5}},
                                                                    {"v1.2.3", Version{1, 2, 3}},
                                                                    {"1.2.3-beta4", Version{1, 2, 34}},
                                                                    {"1.2.3.4.5", Version{1, 2, 3, 4}},
                                                                    {"1", std::nullopt},
                                                                    {"", std::nullopt},
                                                                    {"1..2", std::nullopt},
                                                                    {"1.2.", std::nullopt},
                                                                    {"1.99999999999", std::nullopt}};
    for (const auto& [text, version] : cases) EXPECT_EQ(ParseVersion(text), version) << text;
    EXPECT_EQ(ParseVersion(std::nullopt), std::nullopt);
    // A missing third number sorts below an explicit zero, so 1.5 and 1.5.0 are different
    // versions. Parts compare as numbers; as text, 1.10.0 would come before 1.9.9.
    EXPECT_LT(ParseVersion("1.5"), ParseVersion("1.5.0"));
    EXPECT_LT(ParseVersion("1.9.9"), ParseVersion("1.10.0"));
}

TEST(GoodNumber, IsTheNextThatReadsEasily) {
    // Rounding goes towards positive infinity, which is why -7 becomes -5, and values that already
    // read easily, such as 5 and 1000, stay as they are.
    const std::pair<double, double> cases[] = {{0, 0},       {3, 5},       {5, 5},         {996, 1000},
                                               {1000, 1000}, {1234, 1250}, {98765, 99000}, {-7, -5}};
    for (const auto& [value, good] : cases) EXPECT_EQ(DoubleRoundToGoodNumber(value), good) << value;
    EXPECT_EQ(DoubleRoundToGoodNumber(kInfinity), kInfinity);
}

// The two records list their common fields in a different order and with different defaults, so a
// copy made by position, or one not made at all, would be noticed.
struct OldRecord {
    int32_t level = 7;
    std::string name = "Falcon";
    float speed = 2;
    void Fields(auto& f) { f(FIELDS(level, name, speed)); }
};
struct NewRecord {
    std::string name;
    bool added = true;
    int32_t level = 0;
    double speed = 1;
    void Fields(auto& f) { f(FIELDS(name, added, level, speed)); }
};

TEST(CopyData, TakesOverWhatBothRecordsHave) {
    NewRecord record;
    CopyData(OldRecord(), record);
    EXPECT_EQ(record.name, "Falcon");
    EXPECT_EQ(record.level, 7);
    // The old record has no such field, so the target keeps the value it had before the copy.
    EXPECT_TRUE(record.added);
    EXPECT_EQ(record.speed, 1) << "a field of another type isn't copied";
}

TEST(Volume, IsHeardInDecibels) {
    // Silence has no finite logarithm, so it maps to a fixed floor. Other values follow 20 *
    // log10: 0.1 gives -20.
    EXPECT_EQ(LinearToDb(0), -144);
    EXPECT_EQ(LinearToDb(1), 0);
    EXPECT_FLOAT_EQ(LinearToDb(0.1f), -20);
}

}  // namespace
}  // namespace velmora::util::GameUtil
