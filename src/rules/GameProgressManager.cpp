/*
 * Reads the progress from the database on each call and passes changes on as events. It keeps only
 * two facts itself: whether a boss fight is running, and whether the last one was lost when the
 * game started.
 */
#include "rules/GameProgressManager.h"

#include <algorithm>

#include "actions/Notifications.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/SectorBalancing.h"

namespace velmora {

namespace {

const transaction::db::Statistics::Progress& Progress() {
    return transaction::TransactionDBManager::Instance().Statistics().progress;
}

}  // namespace

GameProgressManager::GameProgressManager() {
    Notify().SectorProgressChanged.Add<&GameProgressManager::NotifySectorProgressChanged>(this);
    // Asks early so that the answer is remembered before play changes the progress.
    if (transaction::TransactionDBManager::Instance().IsReady()) LastBossFailed();
}

int GameProgressManager::CurrentSector() const { return Progress().CurrentSector(); }
int GameProgressManager::HighestSector() const { return Progress().HighestSector(); }
int GameProgressManager::Dimension() const { return Progress().Dimension; }
int GameProgressManager::KilledEnemiesInSector() const { return Progress().KilledEnemiesInSector; }

int GameProgressManager::EnemiesInSector() const {
    return balancing::SectorBalancing::Instance().GetEnemyCountForSector(CurrentSector());
}

int GameProgressManager::LeftEnemiesInSector() const {
    // Kills may exceed the sector's count, and the rest must not become negative.
    return std::max(0, EnemiesInSector() - KilledEnemiesInSector());
}

float GameProgressManager::KilledEnemiesInSectorPerCent() const {
    const int enemies = EnemiesInSector();
    // Avoids a division by zero; a sector without enemies counts as fully cleared.
    if (enemies <= 0) return 1;
    return std::min(1.0f, static_cast<float>(KilledEnemiesInSector()) / static_cast<float>(enemies));
}

// The first answer found with loaded sectors is kept for the whole run. Until then it returns
// false and tries again at the next call.
bool GameProgressManager::LastBossFailed() const {
    // Before the sectors are loaded, every one of them would seem completed.
    if (!lastBossFailed && EnemiesInSector() > 0) lastBossFailed = SectorCompleted();
    return lastBossFailed.value_or(false);
}

void GameProgressManager::OnBossFightStarted() {
    bossFightInProgress = true;
    BossStateChanged();
}

void GameProgressManager::OnBossFightEnded() {
    // Cleared before the events, so that listeners already see the fight as over.
    bossFightInProgress = false;
    SectorProgressChanged();
    BossStateChanged();
}

}  // namespace velmora
