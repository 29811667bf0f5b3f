/*
 * Forwards the game-wide notice of a changed rush to this context's own listeners, and reads the
 * count afresh on every call.
 */
#include "level/BountyRushContext.h"

#include "actions/Notifications.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"

namespace velmora {

BountyRushContext::BountyRushContext() {
    Notify().BountyRushChanged.Add<&BountyRushContext::NotifyChanged>(this);
}

int BountyRushContext::RushCount() const {
    return transaction::TransactionDBManager::Instance().ShipData().boosts.BountyRushCount;
}

}  // namespace velmora
