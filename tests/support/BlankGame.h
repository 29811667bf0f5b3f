#pragma once

// A player who has begun the game, but owns nothing yet: what a test adds is all there is.

#include "engine/Routine.h"
#include "gamedb/TransactionDBManager.h"

inline void StartBlankGame(velmora::transaction::TransactionDBManager& database) {
    engine::RunToEnd(database.Initialize());
    if (database.LatestLiveTransaction() > 0) return;
    database.BeginServerRecovery();
    database.OverwriteDBId(1);
    database.EndServerRecovery();
    engine::RunToEnd(database.Initialize());
}
