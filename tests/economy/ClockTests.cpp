// A device's clock was ahead, and is right again: how long honest players wait, and what cheaters gain.

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>
#include <map>

#include "actions/EventFightTransactions.h"
#include "actions/EventRewardTransactions.h"
#include "actions/FreeRewardTransactions.h"
#include "actions/FriendTransactions.h"
#include "actions/MessageTransactions.h"
#include "actions/ProfileTransactions.h"
#include "actions/ResearchTransactions.h"
#include "actions/SessionTransactions.h"
#include "core/DateTimeUtil.h"
#include "core/config/items/EnergyConfig.h"
#include "economy/Economy.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"
#include "rules/ClockAhead.h"
#include "rules/DailyRaffleManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/FlyingChestManager.h"
#include "rules/WheelOfFortuneManager.h"
#include "support/SpringClock.h"

namespace velmora::transaction {
namespace {

using engine::DateTime;
using engine::TimeSpan;
using util::DateTimeUtil::FromUnixtime;

struct ClockWasAhead : Economy {
    ClockWasAhead() {
        AddSectors();
        Author("DailyRaffleConfig", R"("Rewards": [ { "Type": "Crystals", "Amount": 1 },
            { "Type": "Crystals", "Amount": 2 }, { "Type": "Crystals", "Amount": 3 } ])");
        Author("FlyingChestConfig", R"("Rarity": "Gold", "Type": "Item", "Id": "gold", "Chance": 1,
            "Cooldown": { "DurationType": "Hours", "DurationAmount": 7 })");
        RunToEnd(raffle.InitCo());
        RunToEnd(chestConfigs.InitCo());
        StartGame();
        db::InventoryEnergy::FindConfig = [](EnergyTypes) -> const EnergyConfig* {
            static const EnergyConfig config = [] {
                EnergyConfig made;
                made.IsRegenerating = true;
                made.RegenerationTime = 3600;
                made.Maximum = 20;
                return made;
            }();
            return &config;
        };
        Clock().SetUtc(DateTime::FromDate(2026, 7, 10, 20));
        Clock().SetLocalOffset(TimeSpan::FromHours(9));  // where the next day has begun
    }
    ~ClockWasAhead() override { db::InventoryEnergy::FindConfig = nullptr; }

    engine::ManualClock& Clock() { return test.platform.clock; }
    template <class Transaction>
    void Book(Transaction transaction) {
        EXPECT_TRUE(database.ApplyTransaction(transaction)) << ClassNameOf(transaction);
    }

    DailyRaffleManager raffle;
    WheelOfFortuneManager wheel;
    FlyingChestConfigManager chestConfigs;
    FlyingChestManager chests;
};

TEST_F(ClockWasAhead, EveryStoredTimeIsRightAfterADay) {
    const db::Statistics& statistics = Statistics();
    const db::Inventory& inventory = Inventory();
    const auto sale = [&] { return inventory.promo.Active().at(0); };
    const auto sinceMidnight = [](int32_t seconds) { return FromUnixtime(seconds); };
    const struct {
        const char* name;
        bool isDay;
        std::function<DateTime()> time;
    } times[] = {
        {"away until", false, [&] { return statistics.progress.LastIdleReward; }},
        {"session", false, [&] { return statistics.progress.LastSessionStart; }},
        {"raffle", true, [&] { return statistics.dailyRaffle.LastDay; }},
        {"purchase", false, [&] { return statistics.shop.GetLastPurchaseTime(); }},
        {"free crystals", false, [&] { return statistics.ads.FreeCrystalViews().back(); }},
        {"last chest", false, [&] { return statistics.chests.LastChest; }},
        {"that chest", false, [&] { return statistics.chests.GetChestTimestamp("gold"); }},
        {"rating", false, [&] { return statistics.rating.Timestamp; }},
        {"installed", false, [&] { return statistics.meta.InstallTimestamp(); }},
        {"wheel", true, [&] { return statistics.wheelOfFortune.Get("w").lastUsed; }},
        {"event's map", true, [&] { return statistics.eventProgress.GetLastReset("event"); }},
        {"event's fight", false, [&] { return statistics.eventProgress.GetLastFight("event"); }},
        {"research", false, [&] { return statistics.timers.GetStartTime("offense"); }},
        {"no more offers", true, [&] { return inventory.promo.DontShowPopupToday; }},
        {"sale", false, [&] { return sale().Started; }},
        {"earlier sale", false, [&] { return inventory.promo.GetPromotionTime("over"); }},
        {"invites", true, [&] { return sinceMidnight(inventory.friends.inviteCount.Timestamp()); }},
        {"friends left", true, [&] { return sinceMidnight(inventory.friends.deleteCount.Timestamp()); }},
        {"gifts to friends", true,
         [&] { return sinceMidnight(inventory.friends.friendsCounter.Timestamp()); }},
        {"a lesson", false, [&] { return tutorial.GetTutorialKey("lesson", DateTime()); }},
    };

    const DateTime right = Clock().UtcNow();
    Clock().Advance(TimeSpan::FromDays(400));
    const DateTime utc = Clock().UtcNow(), local = Clock().LocalNow();
    Book(SuspendTransaction_v2(utc));
    Book(SessionTransaction());
    ASSERT_TRUE(raffle.MarkTodaysRewardTaken());
    Statistics().shop.AddPremiumPackage(utc, "pack", "order");
    Book(FreeCrystalsAdViewedTransaction(utc, 10, false));
    Book(SetCurrentChestTransaction("gold"));
    Book(OpenChestTransaction_v2());
    Book(RatingTransaction(utc));
    Statistics().meta.SetInstallTimestamp(util::DateTimeUtil::ToUnixtime(utc));
    WheelOfFortuneTransaction spin("w", local);
    spin.SetFreeDraw();
    Book(spin);
    Book(ResetEventProgressTransaction("event", local.Date()));
    EventBossDamageTransaction fight("event");
    fight.SetEnergyUsage(EnergyTypes::EventEnergy, 5, utc);
    fight.SetFriendId("friend", local);
    Book(fight);
    StartResearchTransaction research("offense", "MG_Damage");
    research.SetTiming(utc, 300);
    Book(research);
    Book(MarkPromoPopupTransaction(local));
    Book(ActivatePromoTransaction("over", utc, utc + TimeSpan::FromHours(2)));
    Book(DeactivatePromoTransaction("over", utc));
    Book(ActivatePromoTransaction("rush", utc, utc + TimeSpan::FromHours(2)));
    Book(InviteFriendTransaction("somebody", right, local));
    Book(CancelFriendshipTransaction("somebody", local));
    Book(CacheSuggestedFriendsTransaction(local, {"somebody"}));
    Book(SetTutorialTransaction("lesson", utc));

    Clock().SetUtc(right);
    LookAtClock();
    EXPECT_EQ(sale().TimeLeft(right), TimeSpan::FromHours(2));
    EXPECT_EQ(statistics.timers.GetTimeLeft("offense", right), TimeSpan::FromMinutes(5));
    EXPECT_EQ(TimeToNextDay(statistics.dailyRaffle.LastDay), TimeSpan::FromHours(24 + 19));
    Clock().Advance(TimeSpan::FromHours(23));
    LookAtClock();
    for (const auto& each : times) EXPECT_GT(each.time(), Clock().LocalNow()) << each.name;
    EXPECT_EQ(TimeToNextDay(statistics.dailyRaffle.LastDay), TimeSpan::FromHours(20));
    Clock().Advance(TimeSpan::FromHours(1));
    LookAtClock();
    const DateTime over = Clock().UtcNow();
    for (const auto& each : times)
        EXPECT_EQ(each.time(), each.isDay ? Clock().ToLocal(over).Date() : over) << each.name;
    EXPECT_EQ(sale().End - sale().Started, TimeSpan::FromHours(2));
    EXPECT_FALSE(inventory.friends.suggested.IsUpToDate(Clock().LocalNow() + TimeSpan::FromDays(1)));
    EXPECT_EQ(inventory.energy.GetEnergyCount(EnergyTypes::EventEnergy, over + TimeSpan::FromHours(2)), 17);

    // No other field may still hold the wrong time, so this looks for it at every byte of the saved game. (A
    // text with "al" in it would be mistaken for that time in seconds.)
    const engine::Bytes bytes = database.CopyOfLive().Payload();
    const auto isThatTime = [&](double ticks) {
        return std::abs(ticks - static_cast<double>(utc.ticks)) < 2.0 * engine::kTicksPerDay;
    };
    for (size_t at = 0; at + sizeof(int64_t) <= bytes.size(); ++at) {
        int64_t ticks;
        int32_t seconds;
        std::memcpy(&ticks, bytes.data() + at, sizeof ticks);
        std::memcpy(&seconds, bytes.data() + at, sizeof seconds);
        EXPECT_FALSE(isThatTime(static_cast<double>(ticks))) << "at byte " << at;
        EXPECT_FALSE(isThatTime(static_cast<double>(FromUnixtime(seconds).ticks))) << "at byte " << at;
    }
    const uint64_t version = database.LatestLiveTransaction();
    LookAtClock();
    EXPECT_EQ(database.LatestLiveTransaction(), version)
        << "times that are already corrected cause no further transaction";
}

/// A player who visits the game at given real times, while the clock may show others, and takes what there
/// is.
struct Visitor : ClockWasAhead {
    using Taken = std::map<std::string, double>;

    Visitor() { Book(SessionTransaction()); }
    void TestBody() override {}

    /// Research begins only after the backend has told the right time, so there is none while the clock is
    /// wrong.
    void VisitAt(double realHours, double hoursAhead, bool hasResearch = true) {
        Clock().SetUtc(start + TimeSpan::FromHours(realHours + hoursAhead));
        LookAtClock();
        const DateTime utc = Clock().UtcNow(), local = Clock().LocalNow();
        taken["hours away"] += std::clamp((utc - context.IdleSuspendtime()).Hours(), 0.0, 8.0);
        Book(SuspendTransaction_v2(utc));
        const float energy = Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, utc);
        taken["energy"] += energy;
        Inventory().energy.ReduceEnergy(EnergyTypes::EventEnergy, energy, utc);
        taken["new map"] += database.ApplyTransaction(ResetEventProgressTransaction("event", local.Date()));
        taken["gift"] += database.ApplyTransaction(SendFriendGiftTransaction("friend", 1, local, false));
        taken["raffle"] += raffle.MarkTodaysRewardTaken().has_value();
        taken["spin"] += wheel.IsFreeSpinavailable("w");
        wheel.Spin("w", {Currency::Crystals, 1}, ConsumableItemType::Scrap, 1);
        for (; wallet.GetFreeGiftAvailableCount() > 0; ++taken["crystals"])
            Book(FreeCrystalsAdViewedTransaction(utc, 10, false));
        taken["chest"] += chests.CurrentChest() && chests.Open({Currency::Crystals, 1}, true);
        if (hasResearch) DoResearch(utc);
    }
    void DoResearch(DateTime utc) {
        if (Statistics().timers.HasEntry("offense"))
            taken["research"] += database.ApplyTransaction(ClaimResearchTransaction("offense", "MG", utc));
        StartResearchTransaction next("offense", "MG");
        next.SetTiming(utc, 5 * 3600);
        database.ApplyTransaction(next);
    }
    void ComeDaily(double fromHour, double toHour, double hoursAhead = 0, bool hasResearch = true) {
        for (double hour = fromHour; hour < toHour; hour += 8) VisitAt(hour, hoursAhead, hasResearch);
    }

    const DateTime start = Clock().UtcNow();
    Taken taken;
};

/// By how many hours the clock is ahead at each visit. The visits are a minute apart.
using Readings = std::vector<double>;

Readings ForthAndBack(double hours, int times) {
    Readings all;
    for (int i = 0; i < times; ++i) all.push_back(hours), all.push_back(0);
    return all;
}

Readings DayByDay(int days) {
    Readings all;
    for (int day = 1; day <= days; ++day) all.push_back(24 * day);
    return all;
}

/// A player who changes the clock gets no more than a twin whose clock is always right, and at most a day's
/// worth less for each time that the clock was wrong.
TEST(ClockThatIsWrong, EarnsNothingAndCostsADay) {
    constexpr double day = 24, week = 7 * day, year = 365 * day;
    const struct {
        const char* name;
        Readings readings;
        int lostDays = 1;
        double wrongFor = 0;  // hours for which the last reading stays
    } cases[] = {
        {"an hour ahead", ForthAndBack(1, 1)},
        {"a year ahead", ForthAndBack(year, 1)},
        {"a year ahead, for ten days", {year}, 1, 10 * day},
        {"three days ahead, for a day", {3 * day}, 1, day},
        {"forth and back by an hour", ForthAndBack(1, 10)},
        {"by a day", ForthAndBack(day, 10)},
        {"by a week", ForthAndBack(week, 10)},
        {"a little further each time", {1, 0, day, 0, 2 * day, 0, week, 0, year, 0}, 4},
        {"day by day, and back at last", DayByDay(20), 20},
        {"every other day", {2 * day, 4 * day, 6 * day, 8 * day}, 4},
        {"to the end of the calendar", {7900 * year, 0}},
        {"behind by a day", ForthAndBack(-day, 10)},
        {"behind by a day, for a day", {-day}, 1, day},
        {"behind by a week", ForthAndBack(-week, 10)},
        {"behind by a week, for a day", {-week}, 1, day},
    };
    for (const int daysBefore : {0, 10}) {
        for (const auto& each : cases) {
            SCOPED_TRACE(std::string(each.name) + ", after " + std::to_string(daysBefore) + " days");
            const auto play = [&](double isWrong) {
                Visitor player;
                const double then = daysBefore * day, right = then + 1 + each.wrongFor;
                player.ComeDaily(0, then + 1);
                double minutes = 0;
                for (const double ahead : each.readings)
                    player.VisitAt(then + ++minutes / 60, isWrong * ahead, ahead == 0);
                player.ComeDaily(then + 8, right, isWrong * each.readings.back(), false);
                player.ComeDaily(right, right + 25 * day);
                return player.taken;
            };
            const Visitor::Taken twins = play(0), players = play(1);
            const Visitor::Taken ofADay{{"hours away", 24}, {"energy", 24},  {"new map", 1},
                                        {"gift", 1},        {"raffle", 1},   {"spin", 1},
                                        {"crystals", 3},    {"research", 3}, {"chest", 3}};
            for (const auto& [what, amount] : twins) {
                EXPECT_LE(players.at(what), amount + 0.1) << what;
                EXPECT_GE(players.at(what), amount - each.lostDays * ofADay.at(what) - 0.1) << what;
            }
        }
    }
}

/// A journey around the world, or the change to summer time.
TEST(ClockThatIsWrong, DaysMayBeShorterOrLonger) {
    for (const std::vector<double>& offsets :
         {std::vector<double>{9, -8, 9}, {1, 2, 1}, {-11, 14, -11, 14, -11, 14, -11, 14, -11}}) {
        const auto play = [&](bool travels) {
            Visitor player;
            double hour = 0;
            for (const double offset : offsets) {
                player.Clock().SetLocalOffset(TimeSpan::FromHours(travels ? offset : offsets.front()));
                player.VisitAt(hour += 0.5, 0);
            }
            player.ComeDaily(hour + 8, hour + 96);
            return player.taken;
        };
        const Visitor::Taken atHome = play(false), travelling = play(true);
        for (const auto& [what, amount] : atHome) {
            EXPECT_LE(travelling.at(what), amount + 0.1) << what;
            EXPECT_GE(travelling.at(what), amount - 1) << what;
        }
    }
}

TEST_F(ClockWasAhead, ADayOfTwentyThreeHoursEndsInTime) {
    const DateTime midnight = DateTime::FromDate(2026, 3, 29);
    const SpringClock clock(midnight, midnight + TimeSpan::FromHours(2));
    EXPECT_EQ(TimeToNextDay(clock.LocalNow()), TimeSpan::FromHours(23));
}

TEST_F(ClockWasAhead, TheRaffleKnowsTheDaysOfItsMonth) {
    const auto take = [&] {
        LookAtClock();
        const auto taken = raffle.MarkTodaysRewardTaken();
        return taken ? taken->Amount : 0;
    };
    EXPECT_EQ(take(), 1);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(take(), 2);
    Clock().Advance(TimeSpan::FromDays(40));
    EXPECT_EQ(take(), 1) << "each month begins with the first reward";
    Clock().Advance(-TimeSpan::FromDays(40));
    EXPECT_EQ(take(), 0);
    EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), 2);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(take(), 0) << "the day on which the wait after a wrong clock ends brings no reward";
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(take(), 3);
    EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), 3);
}

}  // namespace
}  // namespace velmora::transaction
