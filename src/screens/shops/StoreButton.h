#pragma once

// Buys something for real money. It bears the store's own price, and the old one while there is a better
// offer. Until the store is open it turns a spinner, and what the store doesn't sell can't be tapped. Who has
// already got what is sold once finds a word of thanks in its place.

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

    void Fields(engine::FieldList& f) {
        f.Required("Price", Price), f.Required("OldPrice", OldPrice);
        f.Required("LoadingSpinner", LoadingSpinner), f.Required("SoldOut", SoldOut);
    }
    /// None once the player has got it.
    void Offer(std::shared_ptr<const PremiumShopItemConfig> item);
    /// The player has bought it, and taken what it gives.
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
