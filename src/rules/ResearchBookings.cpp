/*
 * Turns a tech tree entry into a transaction and hands it to TransactionDBManager, whose answer
 * becomes the return value. The timer is chosen by the entry's category, so entries of one
 * category use the same timer. Start sets that timer's start and duration, the speed-ups name it
 * again with a number of seconds, and Claim closes the cycle.
 */
#include "rules/ResearchBookings.h"

#include <cmath>

#include "actions/ResearchTransactions.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/TechtreeManager.h"

using velmora::transaction::SpeedupResearchTransaction;
using velmora::transaction::TransactionDBManager;

namespace velmora::ResearchBookings {

engine::TimeSpan TimeLeft(ResearchCategory category) {
    return TransactionDBManager::Instance().Statistics().timers.GetTimeLeft(
        TechtreeManager::TimerOf(category), engine::TheClock().UtcNow());
}

double SpeedUpCost(engine::TimeSpan left) {
    constexpr double freeSeconds = 600;
    constexpr float crystalsPerSecond = 0.00694f;
    return left.Seconds() <= freeSeconds ? 0 : std::ceil(left.Seconds() * crystalsPerSecond);
}

bool Start(const TechtreeEntryConfig& entry) {
    const int level = entry.GetLevel(TransactionDBManager::Instance().ShipData());
    // The maximum needs its own test here, because CanUpgrade also answers true for a maxed entry,
    // and the next level is dereferenced below.
    if (entry.IsMaxedLevel(level) || !entry.CanUpgrade(TransactionDBManager::Instance().ShipData(),
                                                       TransactionDBManager::Instance().Inventory()))
        return false;
    const TechtreeLevel& next = *entry.GetLevelData(level + 1);
    transaction::StartResearchTransaction start(TechtreeManager::TimerOf(entry.Category), entry.Id);
    start.SetTiming(engine::TheClock().UtcNow(), next.Duration);
    for (const auto& [item, amount] : next.Costs) start.AddCost(item, amount);
    return TransactionDBManager::Instance().ApplyTransaction(start);
}

bool Claim(const TechtreeEntryConfig& entry) {
    // No time is compared here; the transaction gets the current time along with the timer.
    return TransactionDBManager::Instance().ApplyTransaction(transaction::ClaimResearchTransaction(
        TechtreeManager::TimerOf(entry.Category), entry.Id, engine::TheClock().UtcNow()));
}

bool SpeedUpByAd(const TechtreeEntryConfig& entry, float seconds) {
    SpeedupResearchTransaction speedup(TechtreeManager::TimerOf(entry.Category), seconds);
    speedup.SetAdWatched();
    return TransactionDBManager::Instance().ApplyTransaction(speedup);
}

// The caller passes the price; it isn't checked against SpeedUpCost here.
bool SpeedUpForCrystals(const TechtreeEntryConfig& entry, float seconds, double crystals) {
    SpeedupResearchTransaction speedup(TechtreeManager::TimerOf(entry.Category), seconds);
    speedup.SetCurrencyCost(Currency::Crystals, crystals);
    return TransactionDBManager::Instance().ApplyTransaction(speedup);
}

}  // namespace velmora::ResearchBookings
