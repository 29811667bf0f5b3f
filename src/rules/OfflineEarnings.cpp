#include "rules/OfflineEarnings.h"

#include <algorithm>

#include "actions/SessionTransactions.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/BoostHelper.h"
#include "rules/GameContext.h"
#include "rules/OfflineSimulator.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipPartBoosterSimulator.h"

namespace velmora {

using balancing::SectorBalancing;
using transaction::OfflineProgressionTransaction_v2;

namespace {

constexpr double kPaidSeconds = 8 * 60 * 60;  // boosts make it longer

double PaidSecondsUntil(engine::DateTime now) {
    const double away = (now - GameContext::Instance().IdleSuspendtime()).Seconds();
    const double most =
        BoostHelper::CalculateBoostedValue(kPaidSeconds, BoostQueryType::OfflineProgressionTime);
    return std::clamp(away, 0.0, most);
}

void AddBossDrops(const OfflineSimulator& away, OfflineProgressionTransaction_v2& reward) {
    ShipPartBoosterSimulator drops;
    for (const int sector : away.BossFights()) drops.DrawOfflineProgression(sector);
    reward.SetScrap(engine::ToInteger<int>(drops.Scrap()));
    for (const auto& [part, count] : drops.DrawnShipParts()) reward.AddFragments(part, count);
}

}  // namespace

bool OfflineEarnings::Take() {
    const engine::DateTime now = engine::TheClock().UtcNow();
    const double seconds = PaidSecondsUntil(now);
    OfflineSimulator away = OfflineSimulator::OfPlayer(false);
    away.Simulate(seconds);

    const auto boosted = BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts;
    const int sector = away.CurrentSector();
    const int enemies = SectorBalancing::Instance().GetEnemyCountForSector(sector);
    OfflineProgressionTransaction_v2 reward;
    reward.SetIdleTime(seconds, now);
    reward.SetCredits(boosted(away.CollectedCredits(), BoostQueryType::CreditsDrop), false);
    reward.SetDarkMatter(boosted(away.CollectedDarkMatter(), BoostQueryType::DarkMatter),
                         away.EnemiesKilled(), away.BossesKilled(), sector, enemies - away.EnemiesLeft());
    reward.SetDiscardHyperDrive(away.GetTempBoostTime(TemporaryBoostType::HyperDrive) <= 0);
    AddBossDrops(away, reward);
    return transaction::TransactionDBManager::Instance().ApplyTransaction(reward);
}

}  // namespace velmora
