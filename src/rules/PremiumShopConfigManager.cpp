/*
 * Loads the items sold for real money and finds them by the game's own id or by a store's product
 * id. The three lookups share one linear search and return null when nothing matches.
 */
#include "rules/PremiumShopConfigManager.h"

#include <algorithm>
#include <string>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/shop/PremiumShopItemConfig.h"

namespace velmora {

namespace {

// The member pointer picks which id is compared; the first match in loading order wins.
PremiumShopConfigManager::Item FindItem(std::span<const PremiumShopConfigManager::Item> items,
                                        std::string PremiumShopItemConfig::*id, std::string_view wanted) {
    const auto found = std::ranges::find_if(items, [&](const auto& item) { return (*item).*id == wanted; });
    return found == items.end() ? nullptr : *found;
}

}  // namespace

engine::Routine PremiumShopConfigManager::InitCo() {
    AsyncConfigLoader<PremiumShopItemConfig> loader;
    co_await loader.LoadCo();
    // Replaces the whole list, so a span taken from ShopItems() before must not be used
    // afterwards.
    shopItems = loader.Found();
    co_await engine::EndOfFrame{};
}

PremiumShopConfigManager::Item PremiumShopConfigManager::GetPremiumShopItemById(std::string_view pid) const {
    return FindItem(shopItems, &PremiumShopItemConfig::Id, pid);
}
PremiumShopConfigManager::Item PremiumShopConfigManager::GetByGoogleProductId(std::string_view id) const {
    return FindItem(shopItems, &PremiumShopItemConfig::GooleId, id);
}
PremiumShopConfigManager::Item PremiumShopConfigManager::GetByAppleProductId(std::string_view id) const {
    return FindItem(shopItems, &PremiumShopItemConfig::AppleId, id);
}

}  // namespace velmora
