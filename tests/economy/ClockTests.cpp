// A device's clock was wrong, and is right again: what players lose by it, and that cheaters gain nothing.

#include <algorithm>
#include <map>

#include "actions/EventRewardTransactions.h"
#include "actions/FreeRewardTransactions.h"
#include "actions/FriendTransactions.h"
#include "actions/ResearchTransactions.h"
#include "actions/SessionTransactions.h"
#include "core/config/items/EnergyConfig.h"
#include "economy/Economy.h"
#include "rules/DailyRaffleManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/FlyingChestManager.h"
#include "rules/WheelOfFortuneManager.h"

namespace velmora::transaction {
namespace {

using engine::DateTime;
using engine::TimeSpan;

/// A player who visits the game at given real times, while the clock may show others, and takes what there
/// is.
struct Visitor : Economy {
    using Taken = std::map<std::string, double>;

    // Configs are authored before the InitCo() calls that load them, and the clock is set before
    // the session is booked, so that the session begins at the start time.
    Visitor() {
        AddSectors();
        Author("DailyRaffleConfig", R"("Rewards": [ { "Type": "Crystals", "Amount": 1 },
            { "Type": "Crystals", "Amount": 2 }, { "Type": "Crystals", "Amount": 3 } ])");
        Author("FlyingChestConfig", R"("Rarity": "Gold", "Type": "Item", "Id": "gold", "Chance": 1,
            "Cooldown": { "DurationType": "Hours", "DurationAmount": 7 })");
        RunToEnd(raffle.InitCo());
        RunToEnd(chestConfigs.InitCo());
        StartGame();
        // A hook shared by the whole program, which is why the destructor takes it back. One
        // energy an hour with a maximum of 20 means that visits eight hours apart never hit the
        // limit.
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
        Clock().SetUtc(start);
        Clock().SetLocalOffset(TimeSpan::FromHours(9));  // where the next day has begun
        Book(SessionTransaction());
    }
    ~Visitor() override { db::InventoryEnergy::FindConfig = nullptr; }
    // A test fixture is abstract without it, and here players are created as plain objects.
    void TestBody() override {}

    engine::ManualClock& Clock() { return test.platform.clock; }
    // For transactions that must succeed. Those that may be refused go to ApplyTransaction()
    // directly, and their result is counted as 0 or 1.
    void Book(TransactionV1&& transaction) { EXPECT_TRUE(database.ApplyTransaction(transaction)); }

    /// With a backend on another machine, no research begins while the clock is wrong.
    void VisitAt(double realHours, double hoursAhead, bool hasResearch = true) {
        Clock().SetUtc(start + TimeSpan::FromHours(realHours + hoursAhead));
        const DateTime utc = Clock().UtcNow(), local = Clock().LocalNow();
        // Measured before the suspend below is booked, and so from the visit before. A clock that
        // was set back would give negative hours, which count as 0, and more than eight count as
        // eight.
        taken["hours away"] += std::clamp((utc - context.IdleSuspendtime()).Hours(), 0.0, 8.0);
        Book(SuspendTransaction_v2(utc));
        const float energy = Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, utc);
        taken["energy"] += energy;
        // Spends all there is, so that the next visit finds only what has regenerated since and
        // the sum counts nothing twice.
        Inventory().energy.ReduceEnergy(EnergyTypes::EventEnergy, energy, utc);
        taken["new map"] += database.ApplyTransaction(ResetEventProgressTransaction("event", local.Date()));
        taken["gift"] += database.ApplyTransaction(SendFriendGiftTransaction("friend", 1, local, false));
        taken["raffle"] += raffle.MarkTodaysRewardTaken().has_value();
        // Asked before Spin(), which uses up the free spin.
        taken["spin"] += wheel.IsFreeSpinavailable("w");
        wheel.Spin("w", {Currency::Crystals, 1}, ConsumableItemType::Scrap, 1);
        // Ends because each booking uses up one of the gifts, of which the config allows three.
        for (; wallet.GetFreeGiftAvailableCount() > 0; ++taken["crystals"])
            Book(FreeCrystalsAdViewedTransaction(utc, 10, false));
        taken["chest"] += chests.CurrentChest() && chests.Open({Currency::Crystals, 1}, true);
        if (hasResearch) DoResearch(utc);
    }
    void DoResearch(DateTime utc) {
        // Claims what is running before it starts the next, as both use the same slot. A claim or
        // start that comes too early is simply refused. Five hours fit between visits eight hours
        // apart, which makes three a day.
        if (Statistics().timers.HasEntry("offense"))
            taken["research"] += database.ApplyTransaction(ClaimResearchTransaction("offense", "MG", utc));
        StartResearchTransaction next("offense", "MG");
        next.SetTiming(utc, 5 * 3600);
        database.ApplyTransaction(next);
    }
    // Visits every eight hours, starting at fromHour and without toHour itself. If toHour isn't
    // later than fromHour, nobody comes.
    void ComeDaily(double fromHour, double toHour, double hoursAhead = 0, bool hasResearch = true) {
        for (double hour = fromHour; hour < toHour; hour += 8) VisitAt(hour, hoursAhead, hasResearch);
    }

    DailyRaffleManager raffle;
    WheelOfFortuneManager wheel;
    FlyingChestConfigManager chestConfigs;
    FlyingChestManager chests;
    const DateTime start = DateTime::FromDate(2026, 7, 10, 20);
    Taken taken;
};

/// By how many hours the clock is ahead at each visit. The visits are a minute apart.
using Readings = std::vector<double>;

// Ends on a right clock: ForthAndBack(1, 2) is {1, 0, 1, 0}. Negative hours put the clock behind.
Readings ForthAndBack(double hours, int times) {
    Readings all;
    for (int i = 0; i < times; ++i) all.push_back(hours), all.push_back(0);
    return all;
}

// Never returns to 0: the clock is right again only when the visits after the readings begin.
Readings DayByDay(int days) {
    Readings all;
    for (int day = 1; day <= days; ++day) all.push_back(24 * day);
    return all;
}

/// A player who changes the clock gets no more than a twin whose clock is always right. After a clock that
/// was ahead nothing comes until that time is reached, and then everything comes as before.
TEST(ClockThatIsWrong, EarnsNothingAndCostsTheTimeItWasAhead) {
    constexpr double day = 24, week = 7 * day, year = 365 * day;
    const struct {
        const char* name;
        Readings readings;
        double wrongFor = 0;  // hours for which the last reading stays
    } cases[] = {
        {"an hour ahead", ForthAndBack(1, 1)},
        {"a year ahead", ForthAndBack(year, 1)},
        {"a year ahead, for ten days", {year}, 10 * day},
        {"three days ahead, for a day", {3 * day}, day},
        {"forth and back by an hour", ForthAndBack(1, 10)},
        {"by a day", ForthAndBack(day, 10)},
        {"by a week", ForthAndBack(week, 10)},
        {"a little further each time", {1, 0, day, 0, 2 * day, 0, week, 0}},
        {"day by day, and back at last", DayByDay(20)},
        {"every other day", {2 * day, 4 * day, 6 * day, 8 * day}},
        {"to the end of the calendar", {7900 * year, 0}},
        {"behind by a day", ForthAndBack(-day, 10)},
        {"behind by a day, for a day", {-day}, day},
        {"behind by a week", ForthAndBack(-week, 10)},
        {"behind by a week, for a day", {-week}, day},
    };
    // Once with a new player and once with one who has ten days of regular visits behind them.
    for (const int daysBefore : {0, 10}) {
        for (const auto& each : cases) {
            SCOPED_TRACE(std::string(each.name) + ", after " + std::to_string(daysBefore) + " days");
            // The twin is the same player with every reading multiplied by 0. Both come at the
            // same real times, so any difference in what they take is due to the clock.
            const auto play = [&](double isWrong) {
                Visitor player;
                // The readings get the hour after `then`. At a minute each, the longest list takes
                // 20 minutes and fits well.
                const double then = daysBefore * day, right = then + 1 + each.wrongFor;
                player.ComeDaily(0, then + 1);
                double minutes = 0;
                for (const double ahead : each.readings)
                    player.VisitAt(then + ++minutes / 60, isWrong * ahead, ahead == 0);
                // Only for cases with wrongFor. Otherwise `right` is one hour after `then`, so the
                // range that starts eight hours after it is empty. Research is left out for the
                // twin as well, to keep the two comparable.
                player.ComeDaily(then + 8, right, isWrong * each.readings.back(), false);
                player.ComeDaily(right, right + 25 * day);
                return player.taken;
            };
            const Visitor::Taken twins = play(0), players = play(1);
            const Visitor::Taken ofADay{{"hours away", 24}, {"energy", 24},  {"new map", 1},
                                        {"gift", 1},        {"raffle", 1},   {"spin", 1},
                                        {"crystals", 3},    {"research", 3}, {"chest", 3}};
            // The time the clock was ahead, plus a day for the one that was broken off. With a
            // week ahead that is 8 days, so up to 192 energy may be missing. A clock that was
            // behind may cost one day only, and after a year ahead just the upper limit still says
            // something.
            const double lostDays = 1 + std::max(0.0, std::ranges::max(each.readings) / day);
            // Whatever a visit counts needs an entry in ofADay too, as at() throws on a key it
            // doesn't find.
            for (const auto& [what, amount] : twins) {
                EXPECT_LE(players.at(what), amount + 0.1) << what;
                EXPECT_GE(players.at(what), amount - lostDays * ofADay.at(what) - 0.1) << what;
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
                // Only the local offset changes, and UTC stays right. From -11 to 14 are 25 hours,
                // so the local date jumps at each of these visits, half an hour apart. The one at
                // home keeps the first offset.
                player.Clock().SetLocalOffset(TimeSpan::FromHours(travels ? offset : offsets.front()));
                player.VisitAt(hour += 0.5, 0);
            }
            player.ComeDaily(hour + 8, hour + 96);
            return player.taken;
        };
        const Visitor::Taken atHome = play(false), travelling = play(true);
        for (const auto& [what, amount] : atHome) {
            EXPECT_LE(travelling.at(what), amount + 0.1) << what;
            // Travelling may cost one of each at most, however often the date went back and forth.
            EXPECT_GE(travelling.at(what), amount - 1) << what;
        }
    }
}

}  // namespace
}  // namespace velmora::transaction
