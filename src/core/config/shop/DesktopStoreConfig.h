#pragma once

// What the store of a desktop asks for the game's offers. Phones have stores that know it themselves.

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
    /// In the player's language.
    std::vector<StoreProduct> Shelf() const;

    std::string CurrencyCode;
    std::string CurrencySign;
    std::vector<Product> Products;
};

}  // namespace velmora
