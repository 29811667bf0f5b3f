/*
 * Covers the case that Current is empty as well: prices are still compared and rewards still
 * taken, only without a display.
 */
#include "ui/ShopOpener.h"

#include <utility>

#include "core/time/TimeManager.h"
#include "rules/WalletManager.h"

namespace velmora {

bool ShopOpener::OfferMissingCrystals(double price) {
    const double missing = price - WalletManager::Instance().Crystals();
    // With 30 crystals and a price of 50, 20 are missing; at exactly 30 none are.
    if (missing > 0 && Current) Current->ShowNotEnoughCrystalls(missing);
    return missing > 0;
}

void ShopOpener::ShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards,
                             engine::Callback<> callback) {
    if (Current) return Current->ShowPremiumPurchasedFX(rewards, std::move(callback));
    rewards->TakeAll();
    callback();
}

void ShopOpener::StopToShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards) {
    // Comes first, because without Current the callback runs before ShowRewards returns.
    TimeManager::Instance().StopForMenu();
    ShowRewards(rewards, engine::Callback<>::Do([] { TimeManager::Instance().HandleMenuScreenPopEvent(); }));
}

}  // namespace velmora
