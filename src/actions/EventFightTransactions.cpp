/*
 * Books the outcome of a fight against an event boss. A fight that leaves the boss standing stores
 * the damage total; a win clears it, moves the event on, and settles points, price and rewards.
 * Both use up energy and count a borrowed ship. All versions of the win share Book, which asks for
 * the version number only where older records are booked differently.
 */
#include "actions/EventFightTransactions.h"

#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<EventBossDamageTransaction> kDamage{TransactionV1Type::EventBossDamage};
const RegisterTransaction<EventBossDestroyedTransaction> kDestroyed{TransactionV1Type::EventBossDestroyed};
const RegisterTransaction<EventBossDestroyedTransaction_v2> kDestroyed2{
    TransactionV1Type::EventBossDestroyed_v2};
const RegisterTransaction<EventBossDestroyedTransaction_v3> kDestroyed3{
    TransactionV1Type::EventBossDestroyed_v3};
const RegisterTransaction<EventBossDestroyedTransaction_v4> kDestroyed4{
    TransactionV1Type::EventBossDestroyed_v4};
const RegisterTransaction<EventBossDestroyedTransaction_v5> kDestroyed5{
    TransactionV1Type::EventBossDestroyed_v5};
}  // namespace

void EventFight::CountBorrowedShip(TransactionDB& db) const {
    // An empty id and the default marker both mean that no friend's ship was flown.
    if (friendId.empty() || friendId == "<empty>") return;
    db.Inventory.friends.friendsCounter.IncCount(db::BorrowedShipKey(friendId), friendTime);
}

void EventBossDamageTransaction::Apply(TransactionDB& db, bool) {
    db.Statistics.eventProgress.SetLastFight(eventId, energyTimestamp);
    db.Inventory.energy.ReduceEnergy(energyType, energyAmount, energyTimestamp);
    db.Statistics.eventProgress.SetBossDamage(eventId, damage);
    CountBorrowedShip(db);
}

bool EventBossWin::CanPay(const TransactionDB& db) const {
    const db::ConsumableInventory& items = db.Inventory.Consumables;
    if (epDoublerType != ConsumableItemType::None && items.GetItemCount(epDoublerType) < 1) return false;
    // Points of this win count before they are booked: with 80 in stock, 30 won and a cost of 100,
    // the sum of 110 is enough. It is formed in 64 bits so that it can't overflow.
    return int64_t{items.GetItemCount(epItemType)} + experiencePoints >= epCost;
}

void EventBossWin::Book(TransactionDB& db, int version) const {
    db::StatisticsEventProgress& progress = db.Statistics.eventProgress;
    db::ConsumableInventory& items = db.Inventory.Consumables;
    progress.IncEventProgress(eventId);
    // The damage belonged to the boss just destroyed and must not carry over to the next one.
    progress.SetBossDamage(eventId, 0);
    if (version >= 5) progress.SetLastFight(eventId, energyTimestamp);

    // The points of this win count toward the price of the reward.
    items.AddItemToInventory(epItemType, experiencePoints);
    // Has to follow the addition above, since the old stock alone may not cover the cost.
    if (epCost > 0) items.ReduceItemCount(epItemType, epCost);
    if (epDoublerType != ConsumableItemType::None) items.ReduceItemCount(epDoublerType, 1);
    if (energyAmount > 0) db.Inventory.energy.ReduceEnergy(energyType, energyAmount, energyTimestamp);
    GiveItems(db, itemRewards);
    if (version < 4)
        progress.IncTakenBossReward(eventId, bossRewardInc);
    else if (bossRewardInc > 0)
        progress.IncTakenBossReward(bossRewardId, bossRewardInc);
    CountBorrowedShip(db);
}

}  // namespace velmora::transaction
