#pragma once

// Buying for real money. The offers are registered with the phone's store; what it delivers is booked once,
// made safe on the disk, and only then confirmed. So a purchase survives whatever happens between the two:
// the store brings it again.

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
    /// With its price and title; none while the store isn't open, and for what it doesn't sell. Read it at
    /// once.
    const StoreProduct* GetStoreProduct(const PremiumShopItemConfig& item) const;
    /// Listen to the two events below first: one of them comes, sooner or later.
    void Purchase(const PremiumShopItemConfig& item);
    /// For a store that never answers. What was paid comes by itself, as after every failure.
    void StopWaiting() { Fail(PurchaseFailureReason::ExistingPurchasePending); }
    bool IsPlayerAsked() const { return storeController && storeController->IsAskingPlayer(); }

    /// With all that the player gets for the money.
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
    /// True once it is safe, also when it was booked before: the store may not have heard of that.
    static bool Book(const PremiumShopItemConfig& item, const StorePurchase& purchase);
    void Fail(PurchaseFailureReason reason);

    engine::Ref<PurchaseService> storeController;
    std::string buying;  // the product that the player waits for
};

}  // namespace velmora
