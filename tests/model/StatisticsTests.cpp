/*
 * Covers the player's counters, purchases, adverts, chests, timers, event progress and the lists
 * of known messages. Most tests hand in fixed times, so their results don't depend on the clock;
 * the play time test advances the clock of its TestPlatform instead. Much of the checking concerns
 * repeated calls and calls whose times come out of order. One test compares saved states to show
 * that reading through a const reference adds nothing, while the same getters on a mutable object
 * may create entries.
 */
#include "gamedb/model/Statistics.h"

#include <gtest/gtest.h>

#include "Bytes.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/Messages.h"
#include "support/TestPlatform.h"

using engine::DateTime;
using engine::TimeSpan;
using velmora::transaction::db::Messages;
using velmora::transaction::db::MQMessages;
using velmora::transaction::db::Statistics;
using velmora::transaction::db::StatisticsEventProgress;
using velmora::transaction::db::StatisticsTimers;

namespace {

// Noon leaves 12 hours to the next midnight, so the reset test can step to either side of the
// change of day.
const DateTime kThatNoon = DateTime::FromDate(2026, 3, 2, 12);
// The answer of GetLastPurchaseTime when there is no purchase, and also the earliest time it
// gives.
const DateTime kUnixStart = DateTime::FromDate(1970, 1, 1);

TEST(Statistics, TheHighestSectorStays) {
    Statistics::Progress progress;
    progress.SetSector(9);
    progress.SetSector(5);
    EXPECT_EQ(progress.CurrentSector(), 5);
    EXPECT_EQ(progress.HighestSector(), 9);
    // Going back to 9 only equals the record; the step to 10 then has to raise the current and the
    // highest sector together.
    progress.SetSector(9);
    progress.IncSector();
    EXPECT_EQ(progress.HighestSector(), 10);
}

TEST(Statistics, PlayTimeCountsTheRunningSession) {
    TestPlatform platform;
    Statistics::Progress progress;
    progress.PlayTime = 100;
    progress.LastSessionStart = DateTime::FromDate(2017, 1, 1);
    EXPECT_EQ(progress.RealPlayTime(), 100);
    progress.LastSessionStart = platform.clock.UtcNow();
    // The running session adds its 30 seconds to the stored 100 without PlayTime itself being
    // written.
    platform.clock.Advance(TimeSpan::FromSeconds(30));
    EXPECT_EQ(progress.RealPlayTime(), 130);
}

TEST(Statistics, EarnedCreditsMoveFromSectorToDimensionToTotal) {
    Statistics::Currencies::CurrencyStats credits;
    credits.AddSectorValue(5);
    // Merging has to empty the sector value. If the 5 stayed there, it would be counted twice and
    // Amount would be 13 instead of 8 after the next 3.
    credits.MergeSectorToDimension();
    credits.AddSectorValue(3);
    EXPECT_EQ(credits.Dimension, 5);
    EXPECT_EQ(credits.Amount(), 8);
    // This takes in the sector's 3 as well as the dimension's 5. The amount stays 8 because
    // merging only moves credits.
    credits.MergeDimensionToAccumulated();
    EXPECT_EQ(credits.Accumulated, 8);
    EXPECT_EQ(credits.Amount(), 8);
}

TEST(Statistics, PurchasesAreFoundAgain) {
    Statistics::ShopStats shop;
    EXPECT_EQ(shop.GetLastPurchaseTime(), kUnixStart);
    // A purchase dated before 1970 is counted but can't pull the last purchase time below the Unix
    // start.
    shop.AddPremiumPackage(DateTime::FromDate(1969, 1, 1), "old", "1");
    EXPECT_EQ(shop.GetLastPurchaseTime(), kUnixStart);
    shop.AddPremiumPackage(kThatNoon, "gems", "2");
    // Added last but dated a day earlier, which shows that the last purchase goes by its date and
    // not by the order of the calls.
    shop.AddPremiumPackage(kThatNoon - TimeSpan::FromDays(1), "gems", "3");
    EXPECT_EQ(shop.GetLastPurchaseTime("gems"), kThatNoon);
    EXPECT_EQ(shop.GetLastPurchaseTime("old"), kUnixStart);
    EXPECT_EQ(shop.GetPremiumPurchaseCount(), 3);
    EXPECT_EQ(shop.GetPremiumPurchaseCount("gems"), 2);
    EXPECT_TRUE(shop.HasTransactionId("3"));
    // "gems" is the id of a package; only the third argument of AddPremiumPackage is searched
    // here.
    EXPECT_FALSE(shop.HasTransactionId("gems"));
}

TEST(Statistics, TheLatestTenAdvertsCount) {
    Statistics::Ads ads;
    // Eleven days in mixed order, one more than are kept. The views end up sorted and the earliest
    // day, 1, is dropped, not the 5 that was added first.
    for (int day : {5, 11, 1, 2, 3, 4, 6, 7, 8, 9, 10}) ads.AddFreeCrystalView(Day(day));
    ASSERT_EQ(ads.FreeCrystalViews().size(), 10u);
    EXPECT_EQ(ads.FreeCrystalViews().front(), Day(2));
    EXPECT_EQ(ads.FreeCrystalViews().back(), Day(11));
    ads.offline = 2;
    // The 10 views still kept and the 2 offline ones; the dropped view no longer counts.
    EXPECT_EQ(ads.GetWatchedAdsCount(), 12);
}

TEST(Statistics, OnlyAChestOnOfferIsMarkedAsTaken) {
    Statistics::Chests chests;
    chests.MarkChestTaken(kThatNoon);
    EXPECT_EQ(chests.CurrentChestId, "<EMPTY>");
    // The second call finds the placeholder as the current id and must not record a time under it.
    chests.MarkChestTaken(kThatNoon);
    EXPECT_EQ(chests.GetChestTimestamp("<EMPTY>"), DateTime());
    chests.CurrentChestId = "gold";
    chests.MarkChestTaken(kThatNoon);
    EXPECT_EQ(chests.GetChestTimestamp("gold"), kThatNoon);
    EXPECT_EQ(chests.LastChest, kThatNoon);
}

TEST(Statistics, EventRewardsAddUp) {
    Statistics::Events events;
    // The same event and number add up to 2 + 3 = 5, while 20 is kept apart. Without a number the
    // getter sums over the event: 5 + 1 = 6.
    events.SetEventBossDrop("moon", 10, 2);
    events.SetEventBossDrop("moon", 10, 3);
    events.SetEventBossDrop("moon", 20, 1);
    EXPECT_EQ(events.GetEventBossDrop("moon", 10), 5);
    EXPECT_EQ(events.GetEventBossDrop("moon"), 6);
    EXPECT_EQ(events.GetEventBossDrop("sun"), 0);
    events.IncTakenReward("sun");
    EXPECT_EQ(events.GetTakenReward("sun"), 1);
    EXPECT_EQ(events.GetTakenReward("moon"), 0);
}

TEST(Statistics, OnlyNonConstGettersCreateEntries) {
    Statistics statistics;
    // The saved state before any access, to compare with after the reads.
    const auto untouched = Saved(statistics);
    const Statistics& reader = statistics;
    // An unknown event answers with progress 1 and may be reset, an unknown timer has no time
    // left, and none of this is stored.
    EXPECT_EQ(reader.eventProgress.getEventProgress("moon"), 1);
    EXPECT_TRUE(reader.eventProgress.CanResetProgress("moon", kThatNoon));
    EXPECT_EQ(reader.timers.GetTimeLeft("research", kThatNoon), TimeSpan());
    EXPECT_EQ(reader.wheelOfFortune.Get("wheel").draws, 0);
    EXPECT_EQ(Saved(statistics), untouched);

    // From here on the getters are called on the mutable object, and asking for "moon" stores the
    // progress 1 that the partition shows below.
    EXPECT_EQ(statistics.eventProgress.getEventProgress("moon"), 1);
    EXPECT_TRUE(statistics.eventProgress.HasEventProgress());
    // The answer is false although the call itself leaves an entry for "research", which the
    // timers' size of 1 shows below.
    EXPECT_FALSE(statistics.timers.HasEntry("research"));
    statistics.wheelOfFortune.Get("wheel");
    const auto partition = statistics.WritePartition();
    EXPECT_EQ(partition["eventProgress"]["data"].Items()[0]["v"]["currentProgress"].Int(), 1);
    EXPECT_EQ(partition["timers"]["data"].Items().size(), 1u);
    EXPECT_EQ(partition["wheelOfFortune"].Items().size(), 1u);
}

TEST(StatisticsEventProgress, ResetsOnceADay) {
    StatisticsEventProgress events;
    // An event without an entry starts at 1, so one step makes it 2.
    events.IncEventProgress("moon");
    events.SetBossDamage("moon", 50);
    events.IncTakenBossReward("moon", 2);
    EXPECT_EQ(events.getEventProgress("moon"), 2);
    // A reset puts the progress back to 1 and the boss damage to 0 but keeps the index of the
    // taken boss reward.
    events.ResetProgress("moon", kThatNoon);
    EXPECT_EQ(events.getEventProgress("moon"), 1);
    EXPECT_EQ(events.GetBossDamage("moon"), 0);
    EXPECT_EQ(events.GetTakenBossRewardIdx("moon"), 2);
    // Resets go by the calendar day and not by 24 hours: 23:00 is still the day of the last reset,
    // and 0:00 is already the next one.
    EXPECT_FALSE(events.CanResetProgress("moon", kThatNoon + TimeSpan::FromHours(11)));
    EXPECT_TRUE(events.CanResetProgress("moon", kThatNoon + TimeSpan::FromHours(12)));
    // This time is not cut at midnight: asked at the moment of the reset, it is a full day.
    EXPECT_EQ(events.TimeToNextProgressReset("moon", kThatNoon), TimeSpan::FromDays(1));
    events.ResetProgress("moon", kThatNoon - TimeSpan::FromDays(1));
    EXPECT_EQ(events.GetLastReset("moon"), kThatNoon)
        << "a reset with an earlier time doesn't move the last reset back";
    events.SetLastFight("moon", kThatNoon);
    EXPECT_EQ(events.GetLastFight("moon"), kThatNoon);
}

TEST(StatisticsTimers, RunUntilTheyAreCleared) {
    StatisticsTimers timers;
    timers.SetTime("research", "hull", kThatNoon, 60);
    timers.AddExtra("research", 20);
    // The extra 20 seconds shorten the timer from 60 to 40, so 30 are left after 10.
    EXPECT_EQ(timers.GetTimeLeft("research", kThatNoon + TimeSpan::FromSeconds(10)),
              TimeSpan::FromSeconds(30));
    // The end was at 40 seconds. Past it the time left stays at zero and doesn't turn negative.
    EXPECT_EQ(timers.GetTimeLeft("research", kThatNoon + TimeSpan::FromSeconds(50)), TimeSpan());
    EXPECT_EQ(timers.GetTimeLeft("research", kThatNoon - TimeSpan::FromSeconds(10)),
              TimeSpan::FromSeconds(50))
        << "the end stays where it is when the clock is set back";
    EXPECT_TRUE(timers.HasEntry("research"));
    EXPECT_EQ(timers.GetId("research"), "hull");
    // The extra time is kept apart, so the duration is still the 60 seconds that were set.
    EXPECT_EQ(timers.GetDuration("research"), TimeSpan::FromSeconds(60));
    timers.ClearEntry("research");
    EXPECT_FALSE(timers.HasEntry("research"));
    EXPECT_EQ(timers.GetStartTime("research"), kThatNoon)
        << "the start time is kept, since mineral chests compare with it";
}

TEST(Messages, AreKnownOnce) {
    Messages messages;
    messages.devMessages.AddMsgId("gift");
    messages.devMessages.AddMsgId("gift");
    messages.broadcast.AddViewed("news");
    EXPECT_TRUE(messages.devMessages.hasAckedMsgId("gift"));
    EXPECT_FALSE(messages.broadcast.HasViewed("gift"));
    // "gift" was added twice but is listed once.
    EXPECT_EQ(messages.WritePartition().Write(), R"({"broadcast":["news"],"devMsg":["gift"]})");
}

TEST(MQMessages, OldOnesAreForgotten) {
    MQMessages messages;
    EXPECT_FALSE(messages.HasBefore(2000000000));
    // The first ten digits of an id are read as its time in seconds. "short" and "abcdefghijk"
    // have no such time, so they never count as old.
    for (const char* id :
         {"short", "abcdefghijk", "1700000000x", "1500000000x", "1600000000x", "9999999999x"})
        messages.AddMsgId(id);
    // Already known, so the count stays at six.
    messages.AddMsgId("short");
    EXPECT_EQ(messages.Count(), 6);
    // The limit is exclusive: the oldest id has just this time and is not before it.
    EXPECT_FALSE(messages.HasBefore(1500000000));
    EXPECT_TRUE(messages.HasBefore(1650000000));
    EXPECT_TRUE(messages.RemoveAllBefore(1650000000));
    // The result tells whether something was removed; the first call has already dropped the ids
    // of 1500000000 and 1600000000.
    EXPECT_FALSE(messages.RemoveAllBefore(1650000000));
    EXPECT_FALSE(messages.HasBefore(1650000000));
    EXPECT_FALSE(messages.Contains("1500000000x"));
    // The ids come back sorted and not in the order in which they were added.
    EXPECT_EQ(messages.Messages(),
              (std::vector<std::string>{"1700000000x", "9999999999x", "abcdefghijk", "short"}));
}

}  // namespace
