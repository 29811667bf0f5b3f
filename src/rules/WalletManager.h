#pragma once

// Read access to the player's money and items. They change through transactions only; displays listen to the
// events below. A gain that is shown as a reward is announced when its card plays, not when it was booked, so
// that the counters rise with the animation.

#include "core/Reward.h"
#include "engine/Callback.h"
#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class PremiumShopItemConfig;

class WalletManager : public Manager<WalletManager> {
public:
    using Currency = velmora::Currency;
    using ConsumableItemType = velmora::ConsumableItemType;

    WalletManager();

    double Credits() const;
    double Crystals() const;
    double DarkMatter() const;
    /// Gathered in this dimension; the next jump pays it out.
    double CollectedDrakMatter() const;
    double GetCurrency(Currency currency) const;
    int GetItemCount(ConsumableItemType item) const;

    // Purchases for real money
    int GetPremiumPurchaseCount() const;
    int GetPremiumPurchaseCount(const PremiumShopItemConfig& item) const;
    /// In UTC; 1970-01-01 when there was none.
    engine::DateTime GetLastPurchaseTime() const;
    engine::DateTime GetLastPurchaseTime(const PremiumShopItemConfig& item) const;

    /// The crystals for a watched advertisement.
    static Reward FreeGift() { return {Currency::Crystals, 10}; }
    /// How many more free gifts the player can take now.
    int GetFreeGiftAvailableCount() const;
    /// False when it can't be booked.
    bool TakeFreeGift() const;

    engine::Event<double> CreditsIncreased, DiamondsIncreased, DarkMatterIncreased;  // with the amount
    engine::Event<> CreditsDecreased, DiamondsDecreased, DarkMatterDecreased;
    engine::Event<> InventoryChanged;

    engine::Event<double>& IncreasedEvent(Currency currency);
    engine::Event<>& DecreasedEvent(Currency currency);

    /// Raises the events for a reward that was booked with kTellLater, so that the counters rise.
    void Announce(const Reward& reward);

    void NotifyCreditsIncreased(double amount) { CreditsIncreased(amount); }
    void NotifyCrystalsIncreased(double amount) { DiamondsIncreased(amount); }
    void NotifyDarkMatterIncreased(double amount) { DarkMatterIncreased(amount); }
    void NotifyCreditsDecreased() { CreditsDecreased(); }
    void NotifyCrystalsDecreased() { DiamondsDecreased(); }
    void NotifyDarkMatterDecreased() { DarkMatterDecreased(); }
    void NotifyInventoryChanged() { InventoryChanged(); }
};

}  // namespace velmora
