#pragma once

// Fills a data folder with the game of a player who has come far. The real game can go on from there.

#include "actions/FightItemTransactions.h"
#include "actions/RewardTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/TransactionManager.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "rules/PlayerShipConfigManager.h"

namespace velmora {

/// Puts the first unlocked abilities into the slots, and marks the achievements so far as announced.
inline void SettleIn(transaction::TransactionDBManager& database) {
    int slot = 0;
    for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
        if (slot < AbilityManager::kSlots && ability->IsUnlocked(database.Statistics(), database.ShipData()))
            database.ApplyTransaction(transaction::AssignTechTransaction(slot++, ability->Id, false));
    for (const auto& award : AchievementConfigManager::Instance().Achievements())
        database.ApplyTransaction(transaction::MarkAchievementTransaction(
            award->Id, AchievementManager::Instance().GetRank(award->Type)));
}

/// Saves, and deletes the log, which has no records of how this player got so far. Without a log, the game
/// uploads its whole database.
inline bool SaveWithoutLog(transaction::TransactionDBManager& database) {
    return database.SaveNow() && transaction::TransactionManager::Instance().DeleteTransactions();
}

}  // namespace velmora
