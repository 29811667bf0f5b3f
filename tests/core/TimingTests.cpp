/*
 * Checks the time windows, durations, authored dates and timestamps that are built on the
 * platform's clock. The fixture sets a manual clock to a known Monday with a local offset of two
 * hours, and tests move it by hand, so UTC and local time give different answers. Windows are
 * asked whether they are active, how long they last and when they start next; the smaller helpers
 * are fed values at their limits.
 */
#include <gtest/gtest.h>

#include "core/DateTimeUtil.h"
#include "core/time/CheatPreventingTimestamp.h"
#include "core/time/GameTiming.h"
#include "core/time/TimeAmounts.h"
#include "core/time/TimestampMarkerList.h"
#include "core/time/WeekBasedTiming.h"
#include "engine/Log.h"
#include "support/SpringClock.h"
#include "support/TestPlatform.h"

using engine::DateTime;
using engine::TimeSpan;
using engine::Weekday;

namespace velmora {
namespace {

// Fixes the year to 2026, the year of the fixture's clock, so a test states only what matters to
// it.
GameDateTime At(int month, int day, int hour = 0) {
    return {DateTime::FromDate(2026, month, day, hour).ticks};
}

// It is Monday, 2026-03-02 12:00 UTC, and 14:00 in the player's time zone.
struct Timing : testing::Test {
    Timing() { platform.clock.SetLocalOffset(TimeSpan::FromHours(2)); }
    TestPlatform platform;
};

TEST_F(Timing, AWindowIncludesBothEndsOnItsOwnClock) {
    // In UTC it is exactly the start of this window, in local time exactly its end. Both count as
    // active, and a second later the local one is over.
    DateTiming timing{TimingType::UTC, At(3, 2, 12), At(3, 2, 14)};
    EXPECT_TRUE(timing.IsActive());
    EXPECT_EQ(timing.TimeLeft(), TimeSpan::FromHours(2));
    timing.TimeZone = TimingType::Local;
    EXPECT_TRUE(timing.IsActive());
    platform.clock.Advance(TimeSpan::FromSeconds(1));
    EXPECT_FALSE(timing.IsActive());
    EXPECT_EQ(timing.TimeLeft(), TimeSpan());
}

TEST_F(Timing, AListFollowsItsFirstActiveWindow) {
    const ComplexTiming over{TimeZones::Local, ComplexTimingTypes::TimeRange, At(1, 1), At(2, 1)};
    const ComplexTiming later{TimeZones::Local, ComplexTimingTypes::TimeRange, At(4, 1), At(5, 1)};
    ComplexTiming mondays{TimeZones::Local, ComplexTimingTypes::WeekDay};
    mondays.DayOfWeekStart = Weekday::Monday;

    GameTiming timing{{over, mondays}};
    EXPECT_TRUE(timing.IsActive());
    // It is 14:00 in local time, and the Monday ends at midnight. The window that is over comes
    // first in the list but is passed by.
    EXPECT_EQ(timing.TimeLeft(), TimeSpan::FromHours(10));
    EXPECT_TRUE(timing.StartTimes().empty());
    EXPECT_TRUE(timing.CanBeActive());

    timing.timings = {over, later};
    EXPECT_FALSE(timing.IsActive());
    EXPECT_EQ(timing.TimeLeft(), TimeSpan());
    // Only a window that is still to come has a start time to report; the one from January is left
    // out.
    EXPECT_EQ(timing.StartTimes(), std::vector{later.Starttime()});
    timing.timings = {over};
    EXPECT_FALSE(timing.CanBeActive());
}

TEST_F(Timing, WindowsThatEndBeforeTheyStartAreReported) {
    engine::LogRecorder log;
    const ComplexTiming upsideDown{TimeZones::Local, ComplexTimingTypes::TimeRange, At(5, 1), At(4, 1, 9)};
    EXPECT_FALSE((GameTiming{{upsideDown, upsideDown}}.DoSanityCheck()));
    // Each window reports for itself, so the same faulty one listed twice gives two warnings.
    EXPECT_EQ(log.Count(engine::LogLevel::Warning), 2);
    EXPECT_TRUE(log.Has("Invalid TimeRange: 2026-05-01 00:00:00 -> 2026-04-01 09:00:00"));
    EXPECT_FALSE((WeekBasedTiming{0, 0}.DoSanityCheck()));
    EXPECT_TRUE(log.Has("Every X Weeks not allowed to be lower than 1"));
    EXPECT_TRUE(WeekBasedTiming().DoSanityCheck());
}

TEST_F(Timing, WeeksCountFromTheirFirstMonday) {
    const auto week = [](int day, int hour) {
        // Minute 59 makes hour 23 the last minute of a day, which puts the checks right at both
        // sides of midnight.
        return WeekBasedTiming::GetWeekOfYearSince2020(DateTime::FromDate(2020, 1, day, hour, 59));
    };
    EXPECT_EQ(WeekBasedTiming::BeginOfTime, DateTime::FromDate(2020, 1, 6));
    EXPECT_EQ(week(5, 23), 0);
    EXPECT_EQ(week(6, 0), 1);
    EXPECT_EQ(week(12, 23), 1);
    EXPECT_EQ(week(13, 0), 2);

    // Asks on the Thursday of eight weeks in a row. As the loop starts one week early, a digit's
    // position in the result is its week number: position 0 is week 0, position 1 the week of
    // BeginOfTime.
    const auto activeWeeks = [](WeekBasedTiming timing) {
        std::string weeks;
        for (int i = -1; i < 7; ++i)
            weeks +=
                timing.IsActive(WeekBasedTiming::BeginOfTime + TimeSpan::FromDays(7 * i + 3)) ? '1' : '0';
        return weeks;  // the first one lies before the beginning
    };
    // The values are the offset and the period. A week is active if its number plus the offset is
    // a multiple of the period: {0, 2} gives weeks 2, 4 and 6, {1, 2} gives 1, 3, 5 and 7. Week 0
    // stays inactive although 0 is a multiple too.
    EXPECT_EQ(activeWeeks({0, 2}), "00101010");
    EXPECT_EQ(activeWeeks({1, 2}), "01010101");
    EXPECT_EQ(activeWeeks({0, 3}), "00010010");
    EXPECT_EQ(activeWeeks({0, 1}), "01111111");
    EXPECT_EQ(activeWeeks({0, -1}), "01111111");
    EXPECT_EQ(activeWeeks({-4, 0}), "00001000") << "no period: only the week that is moved to zero";
}

TEST_F(Timing, TheNextWindowOfWeeksStartsOnAMonday) {
    const DateTime sunday = DateTime::FromDate(2026, 3, 1, 23);
    EXPECT_EQ(WeekBasedTiming::GetNextMonday(sunday), DateTime::FromDate(2026, 3, 2));
    // A Monday isn't its own next Monday: the result is always later than the argument, here by a
    // full week.
    EXPECT_EQ(WeekBasedTiming::GetNextMonday(DateTime::FromDate(2026, 3, 2)), DateTime::FromDate(2026, 3, 9));

    platform.clock.SetUtc(DateTime::FromDate(2026, 3, 3));  // a Tuesday
    WeekBasedTiming timing;
    // Picks the offset that leaves the week of March 9 inactive, so the test doesn't depend on the
    // default offset. The next start is then March 16.
    timing.weekOffset = timing.IsActive(DateTime::FromDate(2026, 3, 9)) ? 1 : 0;
    EXPECT_EQ(timing.StartTimes(), std::vector{DateTime::FromDate(2026, 3, 16)});
    // What is left of the window, not its full length: from Friday, March 20, to the Monday after
    // it. In the inactive week below nothing is left.
    EXPECT_EQ(timing.Duration(DateTime::FromDate(2026, 3, 20)), TimeSpan::FromDays(3));
    EXPECT_EQ(timing.Duration(DateTime::FromDate(2026, 3, 10)), TimeSpan());
}

TEST_F(Timing, AmountsOfTimeAddUp) {
    using util::Duration;
    EXPECT_EQ((Duration{Duration::Type::Hours, 1.5f}.GetDuration()), TimeSpan::FromMinutes(90));
    // 0.4 milliseconds come out as no time at all, and so does a type that the enum doesn't know.
    EXPECT_EQ((Duration{Duration::Type::Seconds, 0.0004f}.GetDuration()), TimeSpan());
    EXPECT_EQ((Duration{static_cast<Duration::Type>(9), 5}.GetDuration()), TimeSpan());
    // Parts may exceed their unit and are simply added: 25 hours, 61 minutes and 1 second are
    // 93661 seconds, on top of the 86400 of the day.
    EXPECT_EQ((datatypes::GameTimeSpan{1, 25, 61, 1}.Timespan()), TimeSpan::FromSeconds(86400 + 93661));
}

TEST_F(Timing, DatesAreAuthoredAsText) {
    engine::Faults faults;
    engine::FieldReader reader("events.json", faults);
    const auto read = [&](const char* text) {
        GameDateTime date;
        engine::FieldTraits<GameDateTime>::Read(date, text, reader);
        return date.GetDateTime();
    };
    EXPECT_EQ(read("2026-12-24"), DateTime::FromDate(2026, 12, 24));
    EXPECT_EQ(read("2026-12-24 18:30"), DateTime::FromDate(2026, 12, 24, 18, 30));
    EXPECT_EQ(read("2028-02-29 23:59:58"), DateTime::FromDate(2028, 2, 29, 23, 59, 58));
    EXPECT_TRUE(faults.empty());
    // Empty, no date, no leap year, an hour without minutes, an hour past 23, and text after the
    // end. Each yields the default DateTime and exactly one fault.
    const auto wrong = {"", "soon", "2026-02-29", "2026-12-24 18", "2026-12-24 24:00", "2026-12-24 18:00h"};
    for (const char* text : wrong) EXPECT_EQ(read(text), DateTime()) << text;
    EXPECT_EQ(faults.size(), wrong.size());
}

TEST_F(Timing, AClockSetBackWinsNoTime) {
    util::CheatPreventingTimestamp left(platform.clock.UtcNow());
    platform.clock.Advance(TimeSpan::FromMinutes(2));
    EXPECT_EQ(left.UpdateTimeStamp(), 120);
    const DateTime latest = left.GetTimestamp();
    platform.clock.SetUtc(latest - TimeSpan::FromHours(1));
    // A clock that runs backwards yields 0 and leaves the stored time where it was. Had the stamp
    // followed it back, the step below would win 3605 seconds instead of 5.
    EXPECT_EQ(left.UpdateTimeStamp(), 0);
    EXPECT_EQ(left.GetTimestamp(), latest);
    platform.clock.SetUtc(latest + TimeSpan::FromSeconds(5));
    EXPECT_EQ(left.GetSecondsTillNow(), 5);
}

TEST_F(Timing, ADayOfTwentyThreeHoursEndsInTime) {
    const DateTime midnight = DateTime::FromDate(2026, 3, 29);
    const SpringClock clock(midnight, midnight + TimeSpan::FromHours(2));
    EXPECT_EQ(util::DateTimeUtil::TimeToNextDay(clock.LocalNow()), TimeSpan::FromHours(23));
}

TEST_F(Timing, MarkersKeepTheLatest) {
    util::TimestampMarkerList markers;
    for (int ticks : {30, 10, 20, 5}) markers.MarkTimestamp(DateTime(ticks), 3);
    // With room for three, the 5 is older than all that are kept and drops out. The list is sorted
    // whatever the order of arrival, and GetCountAfter() leaves out the mark that equals its
    // argument.
    EXPECT_EQ(markers.timestamps, (std::vector{DateTime(10), DateTime(20), DateTime(30)}));
    EXPECT_EQ(markers.GetCountAfter(DateTime(10)), 2);
}

}  // namespace
}  // namespace velmora
