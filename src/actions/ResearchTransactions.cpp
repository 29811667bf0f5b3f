/*
 * Checks and books the steps of a research. The category's entry in Statistics.timers links them:
 * a start needs it absent and creates it, a speedup adds to it, and a claim needs it run down,
 * then clears it and raises the level. The old upgrade record pays and raises the level in one
 * step, without a timer.
 */
#include "actions/ResearchTransactions.h"

#include "actions/Notifications.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
// Nothing refers to these constants by name; constructing them links each class with its type
// number.
const RegisterTransaction<StartResearchTransaction> kStartResearch{TransactionV1Type::StartResearch};
const RegisterTransaction<SpeedupResearchTransaction> kSpeedupResearch{TransactionV1Type::SpeedupResearch};
const RegisterTransaction<ClaimResearchTransaction> kClaimResearch{TransactionV1Type::ClaimResearch};
const RegisterTransaction<TechtreeUpgradeTransaction> kTechtreeUpgrade{TransactionV1Type::TechtreeUpgrade};
}  // namespace

bool StartResearchTransaction::CheckPreConditions(const TransactionDB& db) const {
    // A finished research still blocks its category until it is claimed, since the claim is what
    // clears the entry.
    return !db.Statistics.timers.HasEntry(category) && HasItems(db, cost);
}

void StartResearchTransaction::Apply(TransactionDB& db, bool) {
    TakeItems(db, cost);
    db.Statistics.timers.SetTime(category, id, start, duration);
}

void SpeedupResearchTransaction::SetCurrencyCost(Currency currency, double amount) {
    costType = CostType::Currency;
    this->currency = currency;
    costAmount = amount;
}

void SpeedupResearchTransaction::SetItemCost(ConsumableItemType item, int amount) {
    costType = CostType::Item;
    itemType = item;
    // The double holds every int exactly, so the conversion back in Apply loses nothing.
    costAmount = amount;
}

bool SpeedupResearchTransaction::CheckPreConditions(const TransactionDB& db) const {
    switch (costType) {
        case CostType::Ad:
            // An advert takes nothing from the inventory, so there is nothing to compare.
            return true;
        case CostType::Currency:
            // Any currency but crystals is refused, however much of it the player has.
            return currency == Currency::Crystals && db.Inventory.Currencies.Crystals >= costAmount;
        case CostType::Item:
            return costAmount <= db.Inventory.Consumables.GetItemCount(itemType);
    }
    return false;
}

void SpeedupResearchTransaction::Apply(TransactionDB& db, bool) {
    if (costType == CostType::Item) {
        db.Inventory.Consumables.ReduceItemCount(itemType, engine::ToInteger<int32_t>(costAmount));
        db.AfterApply([] { Notify().InventoryChanged(); });
    } else if (costType == CostType::Currency && currency == Currency::Crystals) {
        db.Inventory.Currencies.Crystals -= costAmount;
        db.AfterApply([] { Notify().CrystalsDecreased(); });
    }
    // Runs for all three kinds of payment; for an advert it is the whole booking.
    db.Statistics.timers.AddExtra(category, extra);
}

bool ClaimResearchTransaction::CheckPreConditions(const TransactionDB& db) const {
    const db::StatisticsTimers& timers = db.Statistics.timers;
    // HasEntry comes first, so the other two ask only about an entry that exists. The time left is
    // measured at the record's own time, not at the current clock, and exactly 0 ticks left is
    // enough.
    return timers.HasEntry(category) && timers.GetId(category) == id &&
           timers.GetTimeLeft(category, claimedAt).ticks <= 0;
}

void ClaimResearchTransaction::Apply(TransactionDB& db, bool) {
    db.Statistics.timers.ClearEntry(category);
    db.ShipData.techtree.AddLevel(id, 1);
    db.AfterApply([] { Notify().TechtreeUpdated(); });
}

void TechtreeUpgradeTransaction::Apply(TransactionDB& db, bool) {
    TakeItems(db, cost);
    db.ShipData.techtree.AddLevel(techtreeId, 1);
    db.AfterApply([] { Notify().TechtreeUpdated(); });
}

}  // namespace velmora::transaction
