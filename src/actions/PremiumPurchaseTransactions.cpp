/*
 * Gives the player what was bought for real money and remembers the purchase in the shop's
 * statistics. Book does this for all five versions of the record; the first and the newest add
 * steps of their own in Apply. A new purchase is filled through Add, then checked with IsBooked
 * against the transaction ids that Book has written, and then applied. The newest version also
 * queues the events that tell the game about it.
 */
#include "actions/PremiumPurchaseTransactions.h"

#include "actions/Notifications.h"
#include "core/config/ship/ShipPartConfig.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<PremiumPurchaseTransaction> kPurchase{TransactionV1Type::PremiumPurchase};
const RegisterTransaction<PremiumPurchaseTransaction_v2> kPurchase2{TransactionV1Type::PremiumPurchase_v2};
const RegisterTransaction<PremiumPurchaseTransaction_v3> kPurchase3{TransactionV1Type::PremiumPurchase_v3};
const RegisterTransaction<PremiumPurchaseTransaction_v4> kPurchase4{TransactionV1Type::PremiumPurchase_v4};
const RegisterTransaction<PremiumPurchaseTransaction_v5> kPurchase5{TransactionV1Type::PremiumPurchase_v5};
}  // namespace

// An empty id never counts as booked. Otherwise one purchase without an id could pass for another.
bool PremiumPurchase::IsBooked(const TransactionDB& db) const {
    return !transactionId.empty() && db.Statistics.shop.HasTransactionId(transactionId);
}

// Two times are in use: the shop's entry gets the time of the record, the energy is added as of
// purchaseTime. After Renew the two can differ.
void PremiumPurchase::Book(TransactionDB& db, engine::DateTime recordTime) const {
    db.Statistics.shop.AddPremiumPackage(recordTime, pid, transactionId);
    // Negative amounts are skipped here; the first version deals with them in its own Apply.
    if (crystals > 0) db.Inventory.Currencies.Crystals += crystals;
    GiveItems(db, items);
    for (const auto& [type, amount] : energy)
        db.Inventory.energy.AddEnergy(type, static_cast<float>(amount), purchaseTime);
    GiveFragments(db, fragments);
    if (darkMatter > 0) db.Inventory.Currencies.DarkMatter += darkMatter;
    // A purchase without a boost leaves the one the player already has untouched.
    if (premiumBoost != PermanentPremiumBoostType::None) db.ShipData.boosts.SetPremiumBoost(premiumBoost);
}

// Currencies keep the exact amount, everything else uses the whole number in count. When the
// result is false, nothing was added to the record.
bool PremiumPurchaseTransaction_v5::Add(const Reward& reward) {
    const int count = engine::ToInteger<int>(reward.Amount);
    return std::visit(ForEach{[&](Currency currency) {
                                  if (currency == Currency::Crystals) AddCrystals(reward.Amount);
                                  if (currency == Currency::DarkMatter) AddDarkMatter(reward.Amount);
                                  return currency != Currency::Credits;
                              },
                              [&](ConsumableItemType item) { return AddItenm(item, count), true; },
                              [&](EnergyTypes type) { return AddEnergy(type, count), true; },
                              [&](const ShipPartConfig* part) {
                                  if (part) AddFragments(part->Id, count);
                                  return part != nullptr;
                              },
                              [&](PermanentPremiumBoostType boost) { return SetPremiumBoost(boost), true; }},
                      reward.What);
}

void PremiumPurchaseTransaction_v5::Apply(TransactionDB& db, bool reApply) {
    PremiumPurchaseOf::Apply(db, reApply);
    // The price is converted before the division, so 499 becomes 4.99; dividing whole numbers
    // would give 4. The lambda holds copies, so it doesn't depend on the record still existing
    // when it runs.
    if (!isTold)
        return db.AfterApply([price = static_cast<float>(trackingPrice) / 100, currency = trackingCurrency] {
            Notify().PurchaseBooked(price, currency);
        });
    // Otherwise the reward cards raise these events, but a purchase that is booked again shows no cards.
    db.AfterApply([crystals = crystals, darkMatter = darkMatter, boost = premiumBoost] {
        if (crystals > 0) Notify().CrystalsIncreased(crystals);
        if (darkMatter > 0) Notify().DarkMatterIncreased(darkMatter);
        if (boost != PermanentPremiumBoostType::None) Notify().BoostsUpdated();
        // Raised without a condition, since items, energy and fragments have no event of their own
        // here.
        Notify().InventoryChanged();
    });
}

void PremiumPurchaseTransaction::Apply(TransactionDB& db, bool reApply) {
    PremiumPurchaseOf::Apply(db, reApply);
    // The first version also subtracted negative amounts.
    if (!(crystals > 0)) db.Inventory.Currencies.Crystals += crystals;
    // The condition is the reverse of the one in Book, so no amount is counted twice: 50 was added
    // there, while -50 was skipped there and lowers the balance here.
    if (!(darkMatter > 0)) db.Inventory.Currencies.DarkMatter += darkMatter;
}

}  // namespace velmora::transaction
