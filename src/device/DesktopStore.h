#pragma once

// The store of a desktop. It works like a phone's, except that nothing costs real money: it asks the player,
// takes its time, and keeps paid purchases in a file until the game has confirmed them. The player pays with
// one of three test cards: one works, one is declined, and one takes some minutes.

#include <functional>
#include <optional>

#include "device/PurchaseService.h"
#include "engine/World.h"

namespace velmora {

enum class StoreAnswer : int32_t { Cancelled, Paid, Declined, PaidSlowly };

/// The store's own window, above everything that the game shows.
class StoreWindow {
public:
    virtual ~StoreWindow() = default;
    static inline engine::Ref<StoreWindow> Current;

    /// Answers once, whatever happens to the window.
    virtual void Ask(const StoreProduct& product, engine::Callback<StoreAnswer> answer) = 0;
};

class DesktopStore : public engine::Living, public PurchaseService, public engine::FrameSystem {
public:
    static constexpr const char* kOrdersFile = "store-orders.json";
    static constexpr double kSecondsToOpen = 0.5, kSecondsToPay = 1.5, kSecondsOfSlowPayment = 180,
                            kSecondsBetweenDeliveries = 60;

    /// The shelf returns the products for sale. It is called each time the store opens.
    explicit DesktopStore(std::function<std::vector<StoreProduct>()> shelf) : shelf(std::move(shelf)) {}

    void Initialize(std::vector<RegisteredProduct> registered,
                    engine::Ref<PurchaseListener> listener) override;
    const StoreProduct* FindProduct(const std::string& id) const override;
    void InitiatePurchase(const std::string& productId, const std::string& payload) override;
    bool IsAskingPlayer() const override { return isAsking; }

    void Poll() override;

private:
    /// A purchase from the player's answer to the end of the payment.
    struct Payment {
        std::string product;
        std::string payload;
        StoreAnswer answer{};
        double endsAt = 0;
    };
    /// Paid, and not confirmed by the game yet.
    struct Order {
        StorePurchase purchase;
        double arrivesAt = 0;
    };

    void Open();
    void Refuse(const std::string& productId, PurchaseFailureReason reason) {
        refused.emplace_back(productId, reason);
    }
    void ReportRefused();
    void OnAnswer(const std::string& productId, const std::string& payload, StoreAnswer answer);
    void FinishPayment();
    bool AddOrder(const Payment& paid);
    void DeliverOrders();
    bool IsOrdered(const std::string& productId) const;
    bool LoadOrders();
    bool SaveOrders() const;

    std::function<std::vector<StoreProduct>()> shelf;
    std::vector<RegisteredProduct> registered;
    std::vector<StoreProduct> products;
    engine::Ref<PurchaseListener> listener;
    std::optional<double> opensAt;
    bool isAsking = false;
    std::optional<Payment> payment;
    std::vector<std::pair<std::string, PurchaseFailureReason>> refused;  // to be reported in the next Poll
    std::vector<Order> orders;
};

}  // namespace velmora
