#pragma once

// The game's products and prices in the desktop store. On phones, the platform's store provides them.

#include "core/texts/LocalizableTextProperty.h"
#include "device/PurchaseService.h"
#include "engine/Record.h"

namespace velmora {

class PremiumShopItemConfig;

class DesktopStoreConfig : public engine::Record {
public:
    struct Product {
        std::shared_ptr<PremiumShopItemConfig> Item;
        double Price = 0;
        LocalizableTextProperty Title;

        void Fields(engine::FieldList& f);
    };

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    /// All products, in the player's language.
    std::vector<StoreProduct> Shelf() const;

    std::string CurrencyCode;
    std::string CurrencySign;
    std::vector<Product> Products;
};

}  // namespace velmora
