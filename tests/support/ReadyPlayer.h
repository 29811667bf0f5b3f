#pragma once

// Leaves a player who has come far in a data folder, for the real game to go on with.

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

/// The first abilities that are unlocked fly along, and what was achieved was announced long ago.
inline void SettleIn(transaction::TransactionDBManager& database) {
    int slot = 0;
    for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
        if (slot < AbilityManager::kSlots && ability->IsUnlocked(database.Statistics(), database.ShipData()))
            database.ApplyTransaction(transaction::AssignTechTransaction(slot++, ability->Id, false));
    for (const auto& award : AchievementConfigManager::Instance().Achievements())
        database.ApplyTransaction(transaction::MarkAchievementTransaction(
            award->Id, AchievementManager::Instance().GetRank(award->Type)));
}

/// No record tells how this player got so far. Without a log the game gives its backend the whole player.
inline bool SaveWithoutLog(transaction::TransactionDBManager& database) {
    return database.SaveNow() && transaction::TransactionManager::Instance().DeleteTransactions();
}

}  // namespace velmora
