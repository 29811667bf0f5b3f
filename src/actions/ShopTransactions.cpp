/*
 * Books purchases paid with the game's own currencies or items. For each kind, CheckPreConditions
 * only reads the database and decides whether the cost can be met; Apply then takes the cost and
 * gives the items without checking again, so the check has to come first. Both chest transactions
 * share CanPay and Open from MineralChest and differ in how they treat timed chests.
 */
#include "actions/ShopTransactions.h"

#include "actions/Notifications.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

using engine::ToInteger;

namespace {
const RegisterTransaction<BuyShopBundleTransaction> kBuyShopBundle{TransactionV1Type::BuyShopBundle};
const RegisterTransaction<BuyMineralChestTransaction> kBuyMineralChest{TransactionV1Type::BuyMineralChest};
const RegisterTransaction<BuyMineralChestTransaction_v2> kBuyMineralChest2{
    TransactionV1Type::BuyMineralChest_v2};

void TellDecrease(Currency currency) {
    if (currency == Currency::Credits) Notify().CreditsDecreased();
    if (currency == Currency::Crystals) Notify().CrystalsDecreased();
    if (currency == Currency::DarkMatter) Notify().DarkMatterDecreased();
}
}  // namespace

BuyShopBundleTransaction::BuyShopBundleTransaction(const ShopBundleConfig& bundle, bool withEvent)
    : shopBundleId(bundle.TrackingId),
      costCurrency(bundle.Currency),
      costAmount(bundle.Amount),
      withEvent(withEvent) {
    // Entries without a matching consumable are dropped. Entries of the same item add up: 5 and 10
    // become 15.
    for (const auto& entry : bundle.Items) {
        const ConsumableItemType item = ShopBundleConfig::GetConsumable(entry.Type);
        if (item != ConsumableItemType::None) items[item] += ToInteger<int32_t>(entry.Amount);
    }
}

bool BuyShopBundleTransaction::CheckPreConditions(const TransactionDB& db) const {
    // A null balance, for a currency that can't be paid with here, refuses the purchase. A balance
    // equal to the cost is enough.
    const double* balance = BalanceOf(db, costCurrency);
    return balance && costAmount <= *balance;
}

void BuyShopBundleTransaction::Apply(TransactionDB& db, bool) {
    if (double* balance = BalanceOf(db, costCurrency)) *balance -= costAmount;
    if (costCurrency == Currency::Crystals)
        db.Statistics.shop.CrystalsSpent += ToInteger<uint64_t>(costAmount);
    GiveItems(db, items);
    db.Statistics.shop.AddBuyedPackage(shopBundleId);
    // withEvent isn't among the recorded fields, so a purchase read back from a record keeps false
    // and notifies nobody.
    if (!withEvent) return;
    // Copies the currency, so that the callback doesn't need this transaction to exist still.
    db.AfterApply([currency = costCurrency] {
        TellDecrease(currency);
        Notify().InventoryChanged();
    });
}

bool MineralChest::CanPay(const TransactionDB& db) const {
    if (PaymentType == PaymentTypes::Crystals) return db.Inventory.Currencies.Crystals >= CostAmount;
    // Timed matches neither case and gives false, so timed chests need their own check.
    return PaymentType == PaymentTypes::Item &&
           CostAmount <= db.Inventory.Consumables.GetItemCount(CostItemType);
}

void MineralChest::Open(TransactionDB& db) const {
    if (PaymentType == PaymentTypes::Crystals) db.Inventory.Currencies.Crystals -= CostAmount;
    if (PaymentType == PaymentTypes::Item)
        db.Inventory.Consumables.ReduceItemCount(CostItemType, ToInteger<int32_t>(CostAmount));
    GiveItems(db, Rewards);
}

bool BuyMineralChestTransaction::CheckPreConditions(const TransactionDB& db) const {
    if (PaymentType != PaymentTypes::Timed) return CanPay(db);
    // Opening at exactly the timer's start time is accepted, any earlier moment is refused.
    return openedAt >= db.Statistics.timers.GetStartTime(TrackingId);
}

}  // namespace velmora::transaction
