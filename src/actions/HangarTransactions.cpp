/*
 * Hangar records are merged, checked and booked here. Add folds a second record into the first,
 * CheckPreConditions compares the price with the balance, and Apply takes the price and changes
 * db.ShipData or the inventory. Notifications are handed to the database as callbacks instead of
 * being sent from within Apply. Most of those wait for withEvents; the one that marks the DPS as
 * dirty doesn't.
 */
#include "actions/HangarTransactions.h"

#include <algorithm>

#include "actions/Notifications.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<UpgradeShipPropertyTransaction> kUpgradeShipProperty{
    TransactionV1Type::UpgradeShipProperty};
const RegisterTransaction<SelectShipPartTransaction> kSelectShipPart{TransactionV1Type::SelectShipPart};
const RegisterTransaction<MarkShipPartTransaction> kMarkShipPart{TransactionV1Type::MarkShipPart};
const RegisterTransaction<MarkTechTransaction> kMarkTech{TransactionV1Type::MarkTech};
const RegisterTransaction<UseBoosterTransaction> kUseBooster{TransactionV1Type::UseBooster};
const RegisterTransaction<BuyDarkMatterUpgradeTransaction> kBuyDarkMatterUpgrade{
    TransactionV1Type::BuyDarkMatterUpgrade};
}  // namespace

// Price and steps must grow together, since Apply charges one sum for all upgrades: 100 credits
// for 2 steps and 150 for 3 steps of the same property become 250 for 5.
void UpgradeShipPropertyTransaction::Add(const UpgradeShipPropertyTransaction& other) {
    cost += other.cost;
    AddEntries(upgrades, other.upgrades);
}

bool UpgradeShipPropertyTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Inventory.Currencies.Credits >= cost;
}

void UpgradeShipPropertyTransaction::Apply(TransactionDB& db, bool isReplay) {
    // A replay checks the price, too, but with a tolerance: the sums of merged records may differ in the last
    // digits, and the player may have paid with exactly what was left.
    constexpr double kRounding = 1e-9;
    double& credits = db.Inventory.Currencies.Credits;
    // For a cost of 1000, a replay accepts a balance down to 999.999999, a first run nothing below
    // 1000. A refusal returns before anything is changed, so no levels are given and no callbacks
    // are added.
    if (credits < (isReplay ? cost * (1 - kRounding) : cost)) return;
    // The tolerance can leave a tiny negative rest, which is raised to 0.
    credits = std::max(credits - cost, 0.0);
    for (const auto& [type, steps] : upgrades) db.ShipData.upgrades.IncLevel(type, steps);
    db.AfterEveryApply([] { Notify().DpsDirty(); });
    if (!withEvents) return;
    // The map is captured by copy, so the callback doesn't depend on this record still existing.
    // Each property is reported once, however many steps it gained.
    db.AfterApply([upgrades = upgrades] {
        for (const auto& [type, steps] : upgrades) Notify().ShipPropertyUpgraded(type);
        Notify().CreditsDecreased();
    });
}

// A choice replaces and doesn't add up: for a part type in both records the other's entry wins,
// and types it doesn't mention keep theirs.
void SelectShipPartTransaction::Add(const SelectShipPartTransaction& other) {
    ReplaceEntries(selectedParts, other.selectedParts);
    ReplaceEntries(selectedColors, other.selectedColors);
}

void SelectShipPartTransaction::Apply(TransactionDB& db, bool) {
    for (const auto& [type, id] : selectedParts) db.ShipData.config.AssignPart(type, id);
    for (const auto& [type, style] : selectedColors) db.ShipData.config.AssignStyle(type, style);
}

void MarkShipPartTransaction::Apply(TransactionDB& db, bool) {
    db.ShipData.markers.MarkShipPartSeen(id, tier);
}

void MarkTechTransaction::Apply(TransactionDB& db, bool) { db.ShipData.markers.MarkTechSeen(id); }

void UseBoosterTransaction::Add(const UseBoosterTransaction& other) {
    AddEntries(costs, other.costs);
    AddEntries(shipParts, other.shipParts);
}

void UseBoosterTransaction::Apply(TransactionDB& db, bool) {
    // The tokens' presence is tested in CheckPreConditions, not here.
    TakeItems(db, costs);
    CollectFragments(db, shipParts);
}

void BuyDarkMatterUpgradeTransaction::Add(const BuyDarkMatterUpgradeTransaction& other) {
    darkMatter += other.darkMatter;
    AddEntries(upgrades, other.upgrades);
}

bool BuyDarkMatterUpgradeTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Inventory.Currencies.DarkMatter >= darkMatter;
}

void BuyDarkMatterUpgradeTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Currencies.DarkMatter -= darkMatter;
    // Spending is also kept as a running total, which must grow by the same amount as the balance
    // falls.
    db.Statistics.currencies.SpentDarkMatter += darkMatter;
    for (const auto& [type, levels] : upgrades) db.ShipData.boosts.AddPermanentBoost(type, levels);
    if (!withEvents) return;
    db.AfterApply([] {
        Notify().BoostsUpdated();
        Notify().DarkMatterDecreased();
    });
}

}  // namespace velmora::transaction
