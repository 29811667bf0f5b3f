#pragma once

// Buys something for real money. It shows the store's own price and, during a sale, also the regular one. A
// spinner turns until the store is ready, and a product that the store doesn't have can't be bought. A
// one-time purchase that the player owns already is replaced by a thank-you text.

#include <memory>

#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class PremiumShopItemConfig;
}

namespace velmora::ui {

class StoreButton : public engine::Component {
public:
    using Needs = TutorialAwareButton;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(Price, OldPrice, LoadingSpinner, SoldOut)); }
    /// None: sold out, since the player owns it already.
    void Offer(std::shared_ptr<const PremiumShopItemConfig> item);
    /// Raised when the player has bought the item and taken its rewards.
    engine::Event<> Bought;

    void OnActivate() override;

private:
    void ShowProduct();
    void OnClicked();
    void OnTaken() { Bought(); }

    engine::Ref<engine::Text> Price, OldPrice;
    engine::Ref<engine::Object> LoadingSpinner, SoldOut;
    std::shared_ptr<const PremiumShopItemConfig> offered;
};

}  // namespace velmora::ui
