#pragma once

// All that is for sale for real money.

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class PremiumShopItemConfig;

class PremiumShopConfigManager : public Manager<PremiumShopConfigManager> {
public:
    using Item = std::shared_ptr<PremiumShopItemConfig>;

    engine::Routine InitCo();

    std::span<const Item> ShopItems() const { return shopItems; }
    /// None for a product that the game doesn't know.
    Item GetPremiumShopItemById(std::string_view pid) const;
    Item GetByGoogleProductId(std::string_view id) const;
    Item GetByAppleProductId(std::string_view id) const;

private:
    std::vector<Item> shopItems;
};

}  // namespace velmora
