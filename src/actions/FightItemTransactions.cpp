/*
 * Books what a fight uses up or switches. Where something is spent, CheckPreConditions looks at
 * the stock, balance or counter, and Apply deducts without looking again. Timed boosts share the
 * steps of BoostItem: take the item, then correct and extend the running time. Notifications are
 * queued on the database instead of being sent from within the booking; those for bounty rushes
 * are queued without asking for a flag.
 */
#include "actions/FightItemTransactions.h"

#include "actions/Booking.h"
#include "actions/Notifications.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<UseRepairKitTransaction> kUseRepairKit{TransactionV1Type::UseRepairKit};
const RegisterTransaction<UseHyperDriveTransaction> kUseHyperDrive{TransactionV1Type::UseHyperDrive};
const RegisterTransaction<UseDoubleCreditsItemTransaction> kUseDoubleCredits{
    TransactionV1Type::UseDoubleCreditsItem};
const RegisterTransaction<UseDoubleMGDamageItemTransaction> kUseDoubleDamage{
    TransactionV1Type::UseDoubleMGDamageItem};
const RegisterTransaction<UseBountyRushTransaction> kUseBountyRush{TransactionV1Type::UseBountyRush};
const RegisterTransaction<ReduceBountyRushTransaction> kReduceBountyRush{TransactionV1Type::ReduceBountyRush};
const RegisterTransaction<UseTechTransaction> kUseTech{TransactionV1Type::UseTech};
const RegisterTransaction<AssignTechTransaction> kAssignTech{TransactionV1Type::AssignTech};
}  // namespace

// The constructor decided between kit and crystals, and only that one is checked here and charged
// in Apply. A player with kits but too few crystals therefore fails a record that pays with
// crystals.
bool UseRepairKitTransaction::CheckPreConditions(const TransactionDB& db) const {
    if (withItem) return db.Inventory.Consumables.GetItemCount(ConsumableItemType::RepairKit) > 0;
    return db.Inventory.Currencies.Crystals >= cost;
}

void UseRepairKitTransaction::Apply(TransactionDB& db, bool) {
    if (withItem) {
        db.Inventory.Consumables.ReduceItemCount(ConsumableItemType::RepairKit, 1);
        db.Statistics.consumables.addUsedItem(ConsumableItemType::RepairKit, 1);
        if (withEvents) db.AfterApply([] { Notify().InventoryChanged(); });
    } else {
        db.Inventory.Currencies.Crystals -= cost;
        // The statistic takes a whole number, while the balance above is reduced by the exact
        // cost.
        db.Statistics.shop.CrystalsSpent += engine::ToInteger<uint64_t>(cost);
        if (withEvents) db.AfterApply([] { Notify().CrystalsDecreased(); });
    }
}

bool BoostItem::HasItem(const TransactionDB& db) const {
    return db.Inventory.Consumables.GetItemCount(item) > 0;
}

void BoostItem::TakeItem(TransactionDB& db) const { db.Inventory.Consumables.ReduceItemCount(item, 1); }

// Does not take the item itself, so that a doubler paid for with an advert can use it too.
void BoostItem::StartBoost(TransactionDB& db, TemporaryBoostType boost) const {
    // The time already played has to go before the new time is added, or the new item would be
    // charged for seconds before its use. With 100 seconds left, 30 played and 60 added, 130
    // remain.
    db.ShipData.boosts.ReduceTemporaryBoostTime(elapsedTime);
    db.ShipData.boosts.AddTemporaryBoost(boost, timeToAdd);
    if (!withEvents) return;
    db.AfterApply([] {
        Notify().InventoryChanged();
        Notify().BoostsUpdated();
    });
}

void UseHyperDriveTransaction::Apply(TransactionDB& db, bool) {
    TakeItem(db);
    StartBoost(db, TemporaryBoostType::HyperDrive);
}

bool UseBountyRushTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Inventory.Consumables.GetItemCount(item) > 0;
}

void UseBountyRushTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Consumables.ReduceItemCount(item, 1);
    db.ShipData.boosts.BountyRushCount += rushCount;
    db.AfterEveryApply([] { Notify().BountyRushChanged(); });
}

bool ReduceBountyRushTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.ShipData.boosts.BountyRushCount > 0;
}

void ReduceBountyRushTransaction::Apply(TransactionDB& db, bool) {
    // The precondition keeps this from going below zero: a count of 1 passes and becomes 0, and
    // the next record is refused.
    --db.ShipData.boosts.BountyRushCount;
    db.AfterEveryApply([] { Notify().BountyRushChanged(); });
}

// Appends without removing repeats: an ability fired twice stays in the list twice, and Apply
// counts it twice.
void UseTechTransaction::Add(const UseTechTransaction& other) {
    usedTechs.insert(usedTechs.end(), other.usedTechs.begin(), other.usedTechs.end());
}

void UseTechTransaction::Apply(TransactionDB& db, bool) {
    for (const TechEntry& use : usedTechs) db.Statistics.techsUsed.IncUsedTech(use.id, 1);
    if (withEvents) db.AfterApply([] { Notify().TechUsed(); });
}

// Assignments merge by slot, unlike fired abilities, because the map holds one id for each slot.
void AssignTechTransaction::Add(const AssignTechTransaction& other) {
    ReplaceEntries(assignments, other.assignments);
}

void AssignTechTransaction::Apply(TransactionDB& db, bool) {
    // The id may be the marker that the constructor puts in for an empty one; it is passed on as
    // it is.
    for (const auto& [slot, id] : assignments) db.ShipData.techs.AssignTech(slot, id);
    if (!withEvents) return;
    // The lambda gets its own copy of the map, so it doesn't depend on this record still being
    // there when it runs.
    db.AfterApply([assignments = assignments] {
        for (const auto& [slot, id] : assignments) Notify().TechAssigned(slot, id);
    });
}

}  // namespace velmora::transaction
