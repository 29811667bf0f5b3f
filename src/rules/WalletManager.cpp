/*
 * Answers questions about the player's balances, items and purchases straight from the transaction
 * database, and passes on news of changes. It keeps no balance of its own, so a getter shows a
 * booked gain even while its event is still held back. Events come by two ways: the constructor
 * forwards the notifications of booked transactions, and Announce raises them for rewards that are
 * told later.
 */
#include "rules/WalletManager.h"

#include <algorithm>

#include "actions/FreeRewardTransactions.h"
#include "actions/Notifications.h"
#include "core/config/GlobalConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/ShipManager.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

const transaction::db::Currencies& Balances() {
    return TransactionDBManager::Instance().Inventory().Currencies;
}

const transaction::db::Statistics::ShopStats& Purchases() {
    return TransactionDBManager::Instance().Statistics().shop;
}

}  // namespace

WalletManager::WalletManager() {
    Notifications& booked = Notify();
    // Booked changes come in through these handlers, which raise the manager's own public events.
    // What the notifications call crystals goes out through the events named Diamonds.
    booked.CreditsIncreased.Add<&WalletManager::NotifyCreditsIncreased>(this);
    booked.CrystalsIncreased.Add<&WalletManager::NotifyCrystalsIncreased>(this);
    booked.DarkMatterIncreased.Add<&WalletManager::NotifyDarkMatterIncreased>(this);
    booked.CreditsDecreased.Add<&WalletManager::NotifyCreditsDecreased>(this);
    booked.CrystalsDecreased.Add<&WalletManager::NotifyCrystalsDecreased>(this);
    booked.DarkMatterDecreased.Add<&WalletManager::NotifyDarkMatterDecreased>(this);
    booked.InventoryChanged.Add<&WalletManager::NotifyInventoryChanged>(this);
}

double WalletManager::Credits() const { return Balances().Credits; }
double WalletManager::Crystals() const { return Balances().Crystals; }
double WalletManager::DarkMatter() const { return Balances().DarkMatter; }
double WalletManager::CollectedDrakMatter() const { return Balances().CollectedDarkMatter; }

double WalletManager::GetCurrency(Currency currency) const {
    switch (currency) {
        case Currency::Credits:
            return Credits();
        case Currency::Crystals:
            return Crystals();
        case Currency::DarkMatter:
            return DarkMatter();
    }
    // Reached only with a value outside the cases above.
    return 0;
}

void WalletManager::Announce(const Reward& reward) {
    // Picks the branch by the type held in What. A currency raises its event with the amount,
    // while items, ship parts and boosts send a notice without one, so their listeners must read
    // the new state themselves. A new kind of reward needs a branch here.
    std::visit(ForEach{[&](Currency currency) { IncreasedEvent(currency)(reward.Amount); },
                       [&](ConsumableItemType) { NotifyInventoryChanged(); },
                       [](EnergyTypes) {},  // its displays poll the amount
                       [](const ShipPartConfig*) { ShipManager::Instance().NotifyShipFragmentsChanged(); },
                       [](PermanentPremiumBoostType) { BoostManager::Instance().NotifyUpdatedBoosts(); }},
               reward.What);
}

engine::Event<double>& WalletManager::IncreasedEvent(Currency currency) {
    // Whatever is neither credits nor crystals falls through to dark matter, so a new currency has
    // to be added here and in DecreasedEvent.
    return currency == Currency::Credits    ? CreditsIncreased
           : currency == Currency::Crystals ? DiamondsIncreased
                                            : DarkMatterIncreased;
}

engine::Event<>& WalletManager::DecreasedEvent(Currency currency) {
    return currency == Currency::Credits    ? CreditsDecreased
           : currency == Currency::Crystals ? DiamondsDecreased
                                            : DarkMatterDecreased;
}

int WalletManager::GetItemCount(ConsumableItemType item) const {
    return TransactionDBManager::Instance().Inventory().Consumables.GetItemCount(item);
}

int WalletManager::GetPremiumPurchaseCount() const { return Purchases().GetPremiumPurchaseCount(); }

int WalletManager::GetPremiumPurchaseCount(const PremiumShopItemConfig& item) const {
    return Purchases().GetPremiumPurchaseCount(item.Id);
}

engine::DateTime WalletManager::GetLastPurchaseTime() const { return Purchases().GetLastPurchaseTime(); }

engine::DateTime WalletManager::GetLastPurchaseTime(const PremiumShopItemConfig& item) const {
    return Purchases().GetLastPurchaseTime(item.Id);
}

int WalletManager::GetFreeGiftAvailableCount() const {
    const AdPackageConfig& config = GlobalConfig::Instance().AdPackageConfig;
    const engine::DateTime now = engine::TheClock().UtcNow();
    // The period slides along with the clock instead of starting at a fixed hour. Each view frees
    // its place again once it is TimeoutHours old.
    const engine::DateTime periodStart = now - engine::TimeSpan::FromHours(config.TimeoutHours);
    const auto& views = TransactionDBManager::Instance().Statistics().ads.FreeCrystalViews();
    // With a limit of 3 views in 4 hours, and views at 9:00, 11:00 and 12:30, the period at 13:30
    // starts at 9:30. Two views count, so one gift is left.
    const auto used = std::ranges::count_if(views, [&](engine::DateTime view) { return view > periodStart; });
    // The configured limit may be smaller than the number of views already in the period; the
    // result then stays at 0.
    return std::max(0, config.CrystalViewCount - static_cast<int>(used));
}

bool WalletManager::TakeFreeGift() const {
    // Books the time in UTC, as GetFreeGiftAvailableCount compares it. Because of kTellLater, the
    // counters rise when the gift is passed to Announce. The number of gifts left isn't checked
    // here.
    return TransactionDBManager::Instance().ApplyTransaction(transaction::FreeCrystalsAdViewedTransaction(
        engine::TheClock().UtcNow(), FreeGift().Amount, kTellLater));
}

}  // namespace velmora
