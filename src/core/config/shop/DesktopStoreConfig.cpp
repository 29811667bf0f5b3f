/*
 * Provides the desktop store's products from a record instead of a platform service. Check
 * compares the products with the premium items, so that each item has exactly one price, and Shelf
 * turns the products into StoreProduct entries with their title and price as text.
 */
#include "core/config/shop/DesktopStoreConfig.h"

#include <algorithm>

#include "core/config/ConfigIndexManager.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/texts/GameUtil.h"

namespace velmora {

REGISTER_RECORD(DesktopStoreConfig);

namespace {

/// "€4.99", or "4,99 €" where numbers have a comma.
std::string PriceText(double price, const std::string& sign) {
    // The formatted number itself shows which style applies: a comma puts the sign behind it. The
    // no-break space keeps number and sign on one line.
    const std::string number = util::GameUtil::DoubleToTwoDecimals(price);
    return number.find(',') == std::string::npos ? sign + number : number + "\u00a0" + sign;
}

}  // namespace

// Defined here, where PremiumShopItemConfig is a complete type; the header only declares it.
void DesktopStoreConfig::Product::Fields(engine::FieldList& f) { f.Required(FIELDS(Item, Price, Title)); }

void DesktopStoreConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(CurrencyCode, CurrencySign, Products));
}

void DesktopStoreConfig::Check(std::vector<std::string>& complaints) const {
    for (const auto& item : ConfigIndexManager::LoadAll<PremiumShopItemConfig>()) {
        // Compares pointers, so a product counts when it refers to the very same loaded item. A
        // count of 0 is reported as no price, 2 or more as several.
        const auto count = std::ranges::count(Products, item, &Product::Item);
        if (count != 1)
            complaints.push_back("\"" + item->Id + "\" has " + (count ? "several prices" : "no price"));
    }
}

std::vector<StoreProduct> DesktopStoreConfig::Shelf() const {
    std::vector<StoreProduct> shelf;
    // Item is used without a null test, so each product needs one; Fields lists it as required.
    // The price goes along twice, as text and as a number.
    for (const Product& product : Products)
        shelf.push_back({product.Item->Id, product.Item->GooleId, product.Title.LocalizedText(),
                         PriceText(product.Price, CurrencySign), product.Price, CurrencyCode});
    return shelf;
}

}  // namespace velmora
