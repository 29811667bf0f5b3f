#pragma once

// Opens the shops and plays reward sequences. Buttons all over the interface and the level call it, so that
// they needn't include the screens themselves. ShopHelper implements it.

#include <cstdint>
#include <string>

#include "engine/Callback.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {

/// Asset files refer to these values.
enum class ShopType : int32_t { Booster, Premium, DarkMatter, None, Mineral };

class ShopOpener {
public:
    virtual ~ShopOpener() = default;
    static inline engine::Ref<ShopOpener> Current;

    /// `context` says where the player came from, for the statistics.
    virtual void OpenShop(ShopType type, const std::string& context) = 0;
    virtual bool HasShop(ShopType) const { return true; }
    /// Shows one card after the other, above everything else, and then calls back.
    virtual void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                        engine::Callback<> callback) = 0;
    virtual void OpenPromoShop(bool closeOnToggle, bool withoutFading, engine::Callback<> callback) = 0;
    virtual void ShowNotEnoughCrystalls(double missing) = 0;

    /// False when there is no such shop; buttons that lead to it are then locked.
    static bool CanOpen(ShopType type) { return Current && Current->HasShop(type); }
    /// Does nothing when there is no such shop.
    static void Open(ShopType type, const std::string& context) {
        if (Current) Current->OpenShop(type, context);
    }
    /// True when the player has too few crystals for that price. The missing ones are then offered.
    static bool OfferMissingCrystals(double price);
    /// When no screen can show the cards, all their actions run at once.
    static void ShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards, engine::Callback<> callback);
    /// For rewards in the middle of a fight, which is paused meanwhile, as for a menu.
    static void StopToShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards);
};

}  // namespace velmora
