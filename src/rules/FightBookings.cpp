#include "rules/FightBookings.h"

#include "gamedb/TransactionDBManager.h"
#include "rules/BoostHelper.h"
#include "rules/FightTime.h"
#include "rules/SectorBalancing.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::FightBookings {

namespace {

bool ApplyOrKeepTime(transaction::TransactionV1& booking, float seconds) {
    if (TransactionDBManager::Instance().ApplyTransaction(booking)) return true;
    FightTime::AddTimePassed(seconds);
    return false;
}

}  // namespace

std::optional<double> Kill(int sector, int enemies, KillContext context, double worth) {
    const double drop = balancing::SectorBalancing::Instance().GetEnemyCredits(sector) * worth * enemies;
    const double credits = BoostHelper::CalculateBoostedValue(drop, BoostQueryType::CreditsDropLevel);
    const float seconds = FightTime::SwapTimePassed();
    transaction::KillLevelEnemyTransaction kill(enemies, credits, context, kTellNow);
    kill.SetTimeElapsed(seconds);
    return ApplyOrKeepTime(kill, seconds) ? std::optional(credits) : std::nullopt;
}

bool CompleteSector() {
    return TransactionDBManager::Instance().ApplyTransaction(transaction::CompleteSectorTransaction_v2());
}

bool BossFailed() {
    const float seconds = FightTime::SwapTimePassed();
    transaction::BossFailedTransaction failure(seconds, kTellNow);
    return ApplyOrKeepTime(failure, seconds);
}

}  // namespace velmora::FightBookings
