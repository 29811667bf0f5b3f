#pragma once

// Buying for real money. The offers are registered with the phone's store. A purchase that it delivers is
// booked once, synced to the disk, and only then confirmed to the store. So no purchase is lost in a crash:
// the store delivers it again until it is confirmed.

#include <memory>
#include <string>
#include <utility>

#include "device/PurchaseService.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class PremiumShopItemConfig;
namespace transaction {
class PremiumPurchaseTransaction_v5;
}

class PremiumShopManager : public Manager<PremiumShopManager>, public PurchaseListener {
public:
    /// Doesn't wait for the store's answer.
    engine::Routine InitCo();

    bool IsInitialized() const { return static_cast<bool>(storeController); }
    /// The store's price and title of the item. Null while the store isn't open, and for items that it
    /// doesn't sell. Don't keep the pointer.
    const StoreProduct* GetStoreProduct(const PremiumShopItemConfig& item) const;
    /// Listen to the two events below first: one of them comes, sooner or later.
    void Purchase(const PremiumShopItemConfig& item);
    /// Gives up waiting for a store that doesn't answer. If the player has paid, the store delivers the
    /// purchase later, as after every failure.
    void StopWaiting() { Fail(PurchaseFailureReason::ExistingPurchasePending); }
    bool IsPlayerAsked() const { return storeController && storeController->IsAskingPlayer(); }

    /// The transaction that books the purchase, with everything that the player gets for the money.
    static transaction::PremiumPurchaseTransaction_v5 MakeTransaction(const PremiumShopItemConfig& item,
                                                                      const StorePurchase& purchase);

    engine::Event<const PremiumShopItemConfig&> PurchaseSucceeded;
    engine::Event<PurchaseFailureReason> PurchaseFailed;
    engine::Event<> StoreInitialized;

    // From the store

    void OnInitializeFailed(InitializationFailureReason reason) override;
    PurchaseProcessingResult ProcessPurchase(const StorePurchase& purchase) override;
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) override;
    void OnInitialized(PurchaseService& service) override;

private:
    /// True once the purchase is synced to the disk. Also true when it was booked before: the store may have
    /// missed the confirmation.
    static bool Book(const PremiumShopItemConfig& item, const StorePurchase& purchase);
    void Fail(PurchaseFailureReason reason);

    engine::Ref<PurchaseService> storeController;
    std::string buying;  // the product that the player waits for
};

}  // namespace velmora
