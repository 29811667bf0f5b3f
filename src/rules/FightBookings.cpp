/*
 * Turns fight results into database transactions. Kills and lost boss fights take the seconds
 * collected in FightTime with them, while completing a sector leaves those seconds for a later
 * booking.
 */
#include "rules/FightBookings.h"

#include "gamedb/TransactionDBManager.h"
#include "rules/BoostHelper.h"
#include "rules/FightTime.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::FightBookings {

std::optional<double> Kill(int enemies, KillContext context, double worth) {
    const int sector = GameProgressManager::Instance().CurrentSector();
    // With 10 credits per enemy, 3 enemies of worth 2 drop 60; boosts are applied to that sum
    // afterwards.
    const double drop = balancing::SectorBalancing::Instance().GetEnemyCredits(sector) * worth * enemies;
    const double credits = BoostHelper::CalculateBoostedValue(drop, BoostQueryType::CreditsDropLevel);
    transaction::KillLevelEnemyTransaction kill(enemies, credits, context, kTellNow);
    // Taking the seconds also resets the counter, so the same time isn't booked twice.
    kill.SetTimeElapsed(FightTime::SwapTimePassed());
    const bool isBooked = TransactionDBManager::Instance().ApplyTransaction(kill);
    return isBooked ? std::optional(credits) : std::nullopt;
}

bool CompleteSector() {
    return TransactionDBManager::Instance().ApplyTransaction(transaction::CompleteSectorTransaction_v2());
}

void BossFailed() {
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::BossFailedTransaction(FightTime::SwapTimePassed(), kTellNow));
}

}  // namespace velmora::FightBookings
