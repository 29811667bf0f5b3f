/*
 * Books kills, completed sectors and lost boss fights as transactions. Kill and BossFailed take
 * the seconds fought out of FightTime and send them along; a refusal puts them back, so the next
 * booking carries them.
 */
#include "level/SectorBookings.h"

#include "gamedb/TransactionDBManager.h"
#include "rules/BoostHelper.h"
#include "rules/FightTime.h"
#include "rules/SectorBalancing.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::SectorBookings {

namespace {

bool ApplyOrKeepTime(transaction::TransactionV1& booking, float seconds) {
    if (TransactionDBManager::Instance().ApplyTransaction(booking)) return true;
    // Adds instead of setting: after a refusal with 12 seconds, the next booking carries those 12
    // and whatever was fought since.
    FightTime::AddTimePassed(seconds);
    return false;
}

}  // namespace

bool Kill(int sector, int enemies, transaction::KillLevelEnemyTransaction::Context context) {
    // The boost applies to the whole sum: 5 enemies at 20 credits go in as 100.
    const double worth = balancing::SectorBalancing::Instance().GetEnemyCredits(sector) * enemies;
    const double credits = BoostHelper::CalculateBoostedValue(worth, BoostQueryType::CreditsDropLevel);
    const float seconds = FightTime::SwapTimePassed();
    transaction::KillLevelEnemyTransaction kill(enemies, credits, context, true);
    kill.SetTimeElapsed(seconds);
    return ApplyOrKeepTime(kill, seconds);
}

// Takes no seconds along, so they stay in FightTime for the next Kill or BossFailed.
bool CompleteSector() {
    return TransactionDBManager::Instance().ApplyTransaction(transaction::CompleteSectorTransaction_v2());
}

bool BossFailed() {
    const float seconds = FightTime::SwapTimePassed();
    transaction::BossFailedTransaction failure(seconds, true);
    return ApplyOrKeepTime(failure, seconds);
}

}  // namespace velmora::SectorBookings
