#pragma once

// From where the player opened a shop, and what they bought there. Shops that are opened from within another
// one belong to the same visit.

#include <string>
#include <vector>

#include "rules/Manager.h"

namespace velmora::statistics {

class ShopStatistics : public Manager<ShopStatistics> {
public:
    void OpenContext(const std::string& context) {
        if (contextCount++ > 0) return;
        openingContext = context;
        wasPremiumPurchase = false;
        purchases.clear();
    }
    void CloseContext() { --contextCount; }
    /// All menus were closed at once, and the shops with them.
    void EndVisit() { contextCount = 0; }
    void AddPurchase(const std::string& product) { purchases.push_back(product); }
    /// For real money.
    void MarkPremiumPurchase(const std::string& product) {
        wasPremiumPurchase = true;
        AddPurchase(product);
    }

    std::string OpeningContext() const { return openingContext.empty() ? "unknown" : openingContext; }
    int ContextCount() const { return contextCount; }
    bool WasPremiumPurchase() const { return wasPremiumPurchase; }
    const std::vector<std::string>& Purchases() const { return purchases; }

private:
    std::string openingContext;
    int contextCount = 0;
    bool wasPremiumPurchase = false;
    std::vector<std::string> purchases;
};

}  // namespace velmora::statistics
