#pragma once

// The phone's store, which sells the game's offers for real money. The game registers its products, asks for
// one to be bought, and is told the result. A paid purchase is delivered again until the game confirms it:
// perhaps much later, after a restart, or twice.

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

/// Players see these numbers in the error message of a failed purchase.
enum class PurchaseFailureReason : int32_t {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
};

enum class InitializationFailureReason : int32_t { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };

/// What the game tells the store about an offer. Each offer can be bought again and again.
struct RegisteredProduct {
    std::string Id;
    std::vector<std::pair<std::string, std::string>> StoreIds;  // name of a store, and the id there
};

/// What the store tells the game about an offer, in the player's language and currency.
struct StoreProduct {
    std::string Id;
    std::string StoreSpecificId;
    std::string LocalizedTitle;
    std::string LocalizedPriceString;
    double LocalizedPrice = 0;
    std::string IsoCurrencyCode;

    void Fields(auto& f) {
        f("Id", Id), f("StoreSpecificId", StoreSpecificId), f("LocalizedTitle", LocalizedTitle);
        f("LocalizedPriceString", LocalizedPriceString), f("LocalizedPrice", LocalizedPrice);
        f("IsoCurrencyCode", IsoCurrencyCode);
    }
};

struct StorePurchase {
    StoreProduct Product;
    std::string TransactionId;  // never the same for two purchases
    std::string Receipt;

    void Fields(auto& f) { f("Product", Product), f("TransactionId", TransactionId), f("Receipt", Receipt); }
};

enum class PurchaseProcessingResult : int32_t { Complete, Pending };

class PurchaseService;

class PurchaseListener {
public:
    virtual ~PurchaseListener() = default;
    virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
    /// After "Complete" the store forgets the purchase, so it must be safe on the disk by then.
    virtual PurchaseProcessingResult ProcessPurchase(const StorePurchase& purchase) = 0;
    virtual void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) = 0;
    virtual void OnInitialized(PurchaseService& service) = 0;
};

class PurchaseService {
public:
    virtual ~PurchaseService() = default;
    /// None on a device without a store.
    static inline engine::Ref<PurchaseService> Current;

    /// From now on the listener receives all events, and the purchases that the game hasn't confirmed yet.
    virtual void Initialize(std::vector<RegisteredProduct> products,
                            engine::Ref<PurchaseListener> listener) = 0;
    /// None for what the store doesn't sell.
    virtual const StoreProduct* FindProduct(const std::string& id) const = 0;
    virtual void InitiatePurchase(const std::string& productId, const std::string& payload) = 0;
    /// The store's own window is open, and waits for the player's decision.
    virtual bool IsAskingPlayer() const = 0;
};

}  // namespace velmora
