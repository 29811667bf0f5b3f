// The first start, sessions, and what is earned in between.

#include "actions/Database.h"
#include "actions/InitGameTransactions.h"
#include "actions/SessionTransactions.h"

namespace velmora::transaction {
namespace {

using engine::TimeSpan;
using Item = ConsumableItemType;

// The first start is possible on an empty database only. Booking it fills the player with the
// starting values, and from then on the same check refuses it.
TEST(NewGame, StartsOnceWithShipAndRepairKits) {
    TestPlatform platform;
    TransactionDB db("NEW");
    InitGameTransaction_v4 start(1, "<none>", "Linux", "<unknown>", platform.clock.UtcNow());
    ASSERT_TRUE(start.CheckPreConditions(db));
    Book(db, start);
    EXPECT_FALSE(start.CheckPreConditions(db));
    EXPECT_EQ(db.Statistics.progress.CurrentSector(), 1);
    EXPECT_EQ(db.Statistics.progress.HighestSector(), 1);
    EXPECT_EQ(db.Statistics.progress.Dimension, 1);
    // The machine gun starts at level 0 while the hull starts at 1, so the levels don't share one
    // starting value.
    EXPECT_EQ(db.ShipData.upgrades.GetLevel(ShipPropertyType::MachineGun), 0);
    EXPECT_EQ(db.ShipData.upgrades.GetLevel(ShipPropertyType::Hull), 1);
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(Item::RepairKit), 3);
    // The version isn't among the arguments of the transaction, unlike the group and the time.
    EXPECT_EQ(db.Statistics.meta.InstallVersion, "1.6.0");
    EXPECT_EQ(db.Statistics.meta.ABGroup, "<none>");
    EXPECT_EQ(db.Statistics.meta.InstallTimestamp(), platform.clock.UtcNow());

    TransactionDB other("OTHER");
    // With 2 instead of 1 as the first argument the group is still stored, but the player gets
    // neither a sector nor an install time.
    Book(other, InitGameTransaction_v4(2, "b", "", "", platform.clock.UtcNow()));
    EXPECT_EQ(other.Statistics.meta.ABGroup, "b");
    EXPECT_EQ(other.Statistics.progress.CurrentSector(), 0);
    EXPECT_FALSE(other.Statistics.meta.HasInstallTimestamp());
}

// Play time is the span between the stored start of a session and its end. A start that is
// missing, already used or later than the end adds nothing.
TEST(Sessions, CountPlayTime) {
    using Type = SessionTransaction::Type;
    TestPlatform platform;
    TransactionDB db("TEST");
    Book(db, SessionTransaction(Type::SessionEnd));
    EXPECT_EQ(db.Statistics.progress.PlayTime, 0) << "a session that never began has no play time";

    Book(db, SessionTransaction(Type::SessionStart));
    platform.clock.Advance(TimeSpan::FromSeconds(330));
    Book(db, SessionTransaction(Type::SessionEnd));
    // The first end has added the 330 seconds and cleared the stored start. A second one finds no
    // session and must not add them again.
    Book(db, SessionTransaction(Type::SessionEnd));
    EXPECT_EQ(db.Statistics.progress.PlayTime, 330);
    EXPECT_EQ(db.Statistics.progress.LastSessionStart, engine::DateTime());

    Book(db, SessionTransaction(Type::SessionStart));
    // The session now ends almost five hours before it began. Taking the plain difference would
    // make the play time negative.
    platform.clock.SetUtc(platform.clock.UtcNow() - TimeSpan::FromHours(5));
    Book(db, SessionTransaction(Type::SessionEnd));
    EXPECT_EQ(db.Statistics.progress.PlayTime, 330) << "the clock was set back";
}

// The last idle reward marks the point from which offline time is paid. Moving it from day 20000
// back to 19990 would pay ten days twice.
TEST(Sessions, ASuspensionNeverMovesBack) {
    const TestPlatform platform;
    TransactionDB db = RichPlayer();
    Book(db, SuspendTransaction_v2(Day(19990)));
    EXPECT_EQ(db.Statistics.progress.LastIdleReward, Day(20000));
    Book(db, SuspendTransaction_v2(Day(20001)));
    EXPECT_EQ(db.Statistics.progress.LastIdleReward, Day(20001));
}

TEST(OfflineProgression, PaysNoMoreThanThePassedTime) {
    const TestPlatform platform;
    const TransactionDB db = RichPlayer();
    // Claims the given idle seconds at a moment that lies the given span after the last reward on
    // day 20000. Nothing is booked, so the cases don't influence each other.
    const auto earned = [&](double idle, TimeSpan passed) {
        OfflineProgressionTransaction_v2 reward;
        reward.SetIdleTime(idle, Day(20000) + passed);
        return reward.CheckPreConditions(db);
    };
    // A tick is 100 nanoseconds. The number was chosen with digits down to the last tick, so that
    // turning it into seconds and back may round.
    const TimeSpan odd{1'234'567'891};  // 123.4567891 seconds
    // The full span has to pass in spite of such rounding, while a millisecond more is refused.
    EXPECT_TRUE(earned(odd.Seconds(), odd));
    EXPECT_FALSE(earned(odd.Seconds() + 0.001, odd));
    // A twentieth of a second is accepted even when no time has passed, but no longer if the clock
    // stands a single tick before the last reward.
    EXPECT_TRUE(earned(0.05, {}));
    EXPECT_FALSE(earned(0.05, {-1}));
    // No count of ticks can hold this number. It has to be refused as too much and must not wrap
    // round to a small span.
    EXPECT_FALSE(earned(1e300, odd));

    OfflineProgressionTransaction_v2 warp;
    // Four hours are claimed although no time has passed. The time warp item pays for them, so a
    // player without the item is refused.
    warp.SetIdleTime(14400, Day(20000));
    warp.SetTimeWarpItem(Item::TimeWarp_4h);
    EXPECT_TRUE(warp.CheckPreConditions(db));
    EXPECT_FALSE(warp.CheckPreConditions(TransactionDB("POOR")));
}

// One reward carries the whole result of the simulated time, and booking it spreads the parts over
// inventory, ship and statistics. The check isn't asked here.
TEST(OfflineProgression, BooksTheSimulatedFights) {
    const TestPlatform platform;
    TransactionDB db = RichPlayer();
    OfflineProgressionTransaction_v2 reward;
    // The date lies ten days before the last reward, which the final check relies on.
    reward.SetIdleTime(50, Day(19990));
    reward.SetCredits(900, true);
    // Simulated kills come as fractions and are counted whole: 80.7 enemies count as 80 and 2.9
    // bosses as 2. Sector 15 with 4 kills replaces the old progress.
    reward.SetDarkMatter(5, 80.7, 2.9, 15, 4);
    reward.SetTimeWarpItem(Item::TimeWarp_4h);
    reward.SetScrap(3);
    reward.AddFragments("wing", 2);
    Book(db, reward);
    EXPECT_EQ(db.ShipData.boosts.GetTemporaryBoostTime(TemporaryBoostType::HyperDrive), 10);
    EXPECT_EQ(db.Inventory.Currencies.Credits, 5900);
    EXPECT_EQ(db.Statistics.currencies.Credits.Dimension, 1010);
    // Dark matter from fights counts as collected, so 100 becomes 105.
    EXPECT_EQ(db.Inventory.Currencies.CollectedDarkMatter, 105);
    EXPECT_EQ(db.Statistics.ads.offline, 1u);
    EXPECT_EQ(db.Statistics.kills.enemies, 80u);
    EXPECT_EQ(db.Statistics.kills.boss, 2u);
    EXPECT_EQ(db.Statistics.progress.CurrentSector(), 15);
    EXPECT_EQ(db.Statistics.progress.KilledEnemiesInSector, 4);
    EXPECT_EQ(db.Statistics.ship.Scrap, 3u);
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 6);
    // The booking also uses up one of the 20 time warps.
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(Item::TimeWarp_4h), 19);
    EXPECT_EQ(db.Statistics.progress.LastIdleReward, Day(20000))
        << "the time of the last reward never moves back";
}

}  // namespace
}  // namespace velmora::transaction
