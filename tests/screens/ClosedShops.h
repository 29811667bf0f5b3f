#pragma once

// Shops that never open; a test overrides the calls that it wants to see.

#include "ui/ShopOpener.h"

namespace velmora {

struct ClosedShops : engine::Living, ShopOpener {
    ClosedShops() { Current = this; }
    void OpenShop(ShopType, const std::string&) override {}
    void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>&, engine::Callback<>) override {}
    void OpenPromoShop(bool, bool, engine::Callback<>) override {}
    void ShowNotEnoughCrystalls(double) override {}
};

}  // namespace velmora
