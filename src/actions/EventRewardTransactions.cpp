/*
 * Books an event's rewards outside its boss fights, along with energy bought for crystals and the
 * return to the start. For both kinds of chest, the check compares the record with a stored
 * counter and Apply then moves that counter on, so a record that has been applied no longer
 * matches. The refill compares the price with the crystal balance, and the reset asks the event
 * progress whether the recorded day is allowed.
 */
#include "actions/EventRewardTransactions.h"

#include "core/config/ship/ShipPartConfig.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<TakeEventRewardTransaction> kTakeReward{TransactionV1Type::TakeEventReward};
const RegisterTransaction<TakeEventRewardTransaction_v2> kTakeReward2{TransactionV1Type::TakeEventReward_v2};
const RegisterTransaction<OpenEventMapChestTransaction> kOpenMapChest{
    TransactionV1Type::OpenEventMapChestTransaction};
const RegisterTransaction<RefillEnergyTransaction> kRefillEnergy{TransactionV1Type::RefillEnergy};
const RegisterTransaction<ResetEventProgressTransaction> kResetProgress{
    TransactionV1Type::ResetEventProgress};
}  // namespace

// Sorts the reward by its type. Items and ship parts are counted in whole numbers, while a
// currency keeps its exact amount. A ship part without a config is refused like an unknown type,
// and nothing is added.
bool EventReward::Add(const Reward& reward) {
    const int count = engine::ToInteger<int>(reward.Amount);
    if (const auto* currency = reward.If<Currency>())
        AddCurrency(*currency, reward.Amount);
    else if (const auto* item = reward.If<ConsumableItemType>())
        AddItem(*item, count);
    else if (const auto* part = reward.If<const ShipPartConfig*>(); part && *part)
        AddFragments((*part)->Id, count);
    else
        return false;
    return true;
}

// Rewards must be taken in order: once the counter stands at 3, only the record with index 3
// passes, neither a repeat of 2 nor a jump to 4.
bool EventReward::IsNextAndPaid(const TransactionDB& db) const {
    return db.Statistics.events.GetTakenReward(eventId) == rewardIdx &&
           db.Inventory.Consumables.GetItemCount(eventToken) >= tokenAmount;
}

void EventReward::Give(TransactionDB& db) const {
    GiveItems(db, items);
    GiveFragments(db, fragments);
    // A currency for which BalanceOf returns null is skipped, and the rest is still paid.
    for (const auto& [currency, amount] : currencies)
        if (double* balance = BalanceOf(db, currency)) *balance += amount;
    db.Statistics.events.IncTakenReward(eventId);
}

void TakeEventRewardTransaction_v2::Apply(TransactionDB& db, bool) {
    db.Inventory.Consumables.ReduceItemCount(eventToken, tokenAmount);
    Give(db);
}

bool OpenEventMapChestTransaction::Add(const Reward& reward) {
    // Null for anything but an item; the return below turns the pointer into the answer.
    const auto* item = reward.If<ConsumableItemType>();
    if (item) AddItem(*item, engine::ToInteger<int>(reward.Amount));
    return item;
}

bool OpenEventMapChestTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Statistics.eventProgress.getEventProgress(eventId) == eventProgress;
}

void OpenEventMapChestTransaction::Apply(TransactionDB& db, bool) {
    // Opening the chest counts as a step on the map, just as a destroyed boss does, and so leads
    // to the next one.
    db.Statistics.eventProgress.IncEventProgress(eventId);
    GiveItems(db, items);
}

bool RefillEnergyTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Inventory.Currencies.Crystals >= crystals;
}

void RefillEnergyTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Currencies.Crystals -= crystals;
    db.Inventory.energy.AddEnergy(type, static_cast<float>(amount), boughtAt);
}

bool ResetEventProgressTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Statistics.eventProgress.CanResetProgress(eventId, resetAt);
}

// Uses the recorded day, not the clock, so that it matches the day that was checked.
void ResetEventProgressTransaction::Apply(TransactionDB& db, bool) {
    db.Statistics.eventProgress.ResetProgress(eventId, resetAt);
}

}  // namespace velmora::transaction
