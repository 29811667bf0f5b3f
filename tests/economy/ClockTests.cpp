// A clock that was ahead, and is right again: what an honest player waits for, and what the others gain.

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
#include "rules/WheelOfFortuneManager.h"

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
        RunToEnd(raffle.InitCo());
        StartGame();
        db::InventoryEnergy::FindConfig = [](EnergyTypes) -> const EnergyConfig* {
            static const EnergyConfig config = [] {
                EnergyConfig made;
                made.IsRegenerating = true;
                made.RegenerationTime = 600;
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
    Clock().Advance(TimeSpan::FromHours(18));  // the same day is nearly over
    LookAtClock();
    for (const auto& each : times) EXPECT_GT(each.time(), Clock().LocalNow()) << each.name;
    Clock().Advance(TimeSpan::FromHours(2));
    LookAtClock();
    for (const auto& each : times)
        EXPECT_EQ(each.time(), each.isDay ? Clock().ToLocal(right).Date() : right) << each.name;
    EXPECT_EQ(sale().End - sale().Started, TimeSpan::FromHours(2));
    EXPECT_FALSE(inventory.friends.suggested.IsUpToDate(Clock().LocalNow()));
    EXPECT_EQ(inventory.energy.GetEnergyCount(EnergyTypes::EventEnergy, Clock().UtcNow()), 20);

    // Whatever else holds a time: no bytes of the saved game may name that one any more. (As a number, a text
    // with "al" in it would.)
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
    EXPECT_EQ(database.LatestLiveTransaction(), version) << "all is said";
}

/// Takes what there is, with the clock as it stands.
TEST_F(ClockWasAhead, TurningItForthAndBackEarnsNothing) {
    const auto takeAll = [&] {
        const DateTime utc = Clock().UtcNow();
        LookAtClock();
        std::map<std::string, double> taken;
        const double away = (utc - context.IdleSuspendtime()).Hours();
        taken["hours away"] = std::clamp(away, 0.0, 8.0);
        Book(SuspendTransaction_v2(utc));
        const float energy = Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, utc);
        taken["energy"] = energy;
        Inventory().energy.ReduceEnergy(EnergyTypes::EventEnergy, energy, utc);
        const DateTime today = Clock().LocalNow().Date();
        taken["new map"] = database.ApplyTransaction(ResetEventProgressTransaction("event", today));
        taken["gift"] = database.ApplyTransaction(SendFriendGiftTransaction("friend", 1, today, false));
        taken["raffle"] = raffle.MarkTodaysRewardTaken().has_value();
        taken["spin"] = wheel.IsFreeSpinavailable("w");
        WheelOfFortuneTransaction spin("w", today);
        spin.SetFreeDraw();
        if (taken["spin"] > 0) Book(spin);
        for (; wallet.GetFreeGiftAvailableCount() > 0; ++taken["crystals"])
            Book(FreeCrystalsAdViewedTransaction(utc, 10, false));
        return taken;
    };
    const auto sum = [](const std::map<std::string, double>& taken) {
        double all = 0;
        for (const auto& [what, amount] : taken) all += amount;
        return all;
    };
    takeAll();
    Clock().Advance(TimeSpan::FromDays(1));
    const auto ofADay = takeAll();
    for (const auto& [what, amount] : ofADay) EXPECT_GT(amount, 0) << what;

    for (const double days : {0.5, 1.0, 40.0, 400.0}) {
        SCOPED_TRACE(days);
        const DateTime right = Clock().UtcNow();
        const auto goForth = [&] { Clock().SetUtc(right + TimeSpan::FromDays(days)); };
        goForth();
        takeAll();
        for (int trips = 0; trips < 5; ++trips) {
            Clock().SetUtc(right + TimeSpan::FromMinutes(trips));
            EXPECT_EQ(sum(takeAll()), 0) << "back again";
            goForth();
            EXPECT_EQ(sum(takeAll()), 0) << "all of it was taken there";
        }
        Clock().SetUtc(right);
        takeAll();
        Clock().SetUtc(right + TimeSpan::FromDays(1));
        for (const auto& [what, amount] : takeAll()) EXPECT_LE(amount, ofADay.at(what)) << what;
        // Who waits a day has lost nothing more.
        Clock().Advance(TimeSpan::FromDays(1));
        EXPECT_EQ(takeAll(), ofADay);
    }
}

TEST_F(ClockWasAhead, TheRaffleKnowsTheDaysOfItsMonth) {
    const auto take = [&] {
        const auto taken = raffle.MarkTodaysRewardTaken();
        return taken ? taken->Reward.Amount : 0;
    };
    EXPECT_EQ(take(), 1);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(take(), 2);
    Clock().Advance(TimeSpan::FromDays(40));
    EXPECT_EQ(take(), 1) << "another month";
    Clock().Advance(-TimeSpan::FromDays(40));
    EXPECT_EQ(take(), 0);
    EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), 2);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(take(), 3);
    EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), 3);
}

}  // namespace
}  // namespace velmora::transaction
