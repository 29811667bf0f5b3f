/*
 * Works out what the ship earned during an absence or a time warp, and books it on request. The
 * constructor fixes the paid time, runs the simulator for that long and boosts the credits and
 * dark matter; Book turns these stored results into one transaction and adds the boss drops, which
 * are drawn there and so are known after booking.
 */
#include "rules/OfflineEarnings.h"

#include <algorithm>

#include "actions/SessionTransactions.h"
#include "core/config/GlobalConfig.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/BoostHelper.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipPartBoosterSimulator.h"

namespace velmora {

using balancing::SectorBalancing;
using transaction::OfflineProgressionTransaction_v2;
using transaction::TransactionDBManager;

namespace {

constexpr double kPaidHour = 60 * 60;
constexpr double kPaidSeconds = 8 * kPaidHour;  // boosts make it longer

/// 0 for any other item.
double SecondsOf(ConsumableItemType timeWarp) {
    if (timeWarp == ConsumableItemType::TimeWarp_4h) return 4 * kPaidHour;
    if (timeWarp == ConsumableItemType::TimeWarp_12h) return 12 * kPaidHour;
    return 0;
}

}  // namespace

bool OfflineEarnings::AreUnlocked() {
    return GameProgressManager::Instance().HighestSector() >=
           GlobalConfig::Instance().OfflineProgression.UnlockSector;
}

// An item that isn't a time warp counts as None and gives the ordinary earnings. The order of the
// members matters: away is set up with IsTimeWarp(), which reads timeWarp, so timeWarp has to be
// declared first.
OfflineEarnings::OfflineEarnings(ConsumableItemType wanted)
    : timeWarp(SecondsOf(wanted) > 0 ? wanted : ConsumableItemType::None),
      workedOutAt(engine::TheClock().UtcNow()),
      away(OfflineSimulator::OfPlayer(IsTimeWarp())) {
    if (IsTimeWarp()) {
        secondsAway = paidSeconds = SecondsOf(timeWarp);
        paidPart = 1;
    } else {
        const engine::TimeSpan sinceLast = workedOutAt - GameContext::Instance().IdleSuspendtime();
        const double most = MostPaidSeconds();
        // A clock that was set back would give a negative time, which counts as 0.
        secondsAway = std::max(0.0, sinceLast.Seconds());
        paidSeconds = std::min(secondsAway, most);
        // Without boosts the most is 28,800 seconds: 2 hours away give 0.25, while 10 hours are
        // cut to 8 and give 1.
        paidPart = static_cast<float>(paidSeconds / most);
    }
    away.Simulate(paidSeconds);
    const auto boosted = BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts;
    credits = boosted(away.CollectedCredits(), BoostQueryType::CreditsDrop);
    darkMatter = boosted(away.CollectedDarkMatter(), BoostQueryType::DarkMatter);
}

double OfflineEarnings::MostPaidSeconds() {
    return BoostHelper::CalculateBoostedValue(kPaidSeconds, BoostQueryType::OfflineProgressionTime);
}

int OfflineEarnings::TravelledSectors() const {
    // Compares with the player's sector at the time of the call, so unlike the credits this isn't
    // fixed by the constructor.
    return std::max(0, away.CurrentSector() - GameProgressManager::Instance().CurrentSector());
}

std::optional<Rewards> OfflineEarnings::Book(bool adWatched) const {
    const int reached = away.CurrentSector();
    const int enemies = SectorBalancing::Instance().GetEnemyCountForSector(reached);
    // The clock may have been set back since the earnings were calculated, but their time has still passed.
    const engine::DateTime now = std::max(engine::TheClock().UtcNow(), workedOutAt);
    OfflineProgressionTransaction_v2 reward;
    reward.SetIdleTime(paidSeconds, now);
    reward.SetCredits(adWatched ? kAdFactor * credits : credits, adWatched);
    // The last argument is the number of enemies already beaten in the reached sector: of 20 with
    // 5 left, 15.
    reward.SetDarkMatter(darkMatter, away.EnemiesKilled(), away.BossesKilled(), reached,
                         enemies - away.EnemiesLeft());
    reward.SetDiscardHyperDrive(away.GetTempBoostTime(TemporaryBoostType::HyperDrive) <= 0);
    if (IsTimeWarp()) {
        engine::LogInfo("####set timewarp");
        reward.SetTimeWarpItem(timeWarp);
    }
    ShipPartBoosterSimulator drops;
    // One draw per beaten boss, by its sector.
    for (const int won : BossWins()) drops.DrawOfflineProgression(won);
    reward.SetScrap(engine::ToInteger<int>(drops.Scrap()));
    for (const auto& [part, count] : drops.DrawnShipParts()) reward.AddFragments(part, count);
    // The drops are returned after the booking succeeded, so the player isn't shown something they
    // didn't get.
    if (!TransactionDBManager::Instance().ApplyTransaction(reward)) return std::nullopt;
    return drops.Drawn();
}

}  // namespace velmora
