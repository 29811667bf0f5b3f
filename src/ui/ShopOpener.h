#pragma once

// Opens the shops and plays the rewards. Buttons all over the interface and the level ask for them; the
// screens themselves lie above this room.

#include <cstdint>
#include <string>

#include "engine/Callback.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {

/// `ShopHelper::ShopType` is this one. Authored data refers to these numbers.
enum class ShopType : int32_t { Booster, Premium, DarkMatter, None, Mineral };

class ShopOpener {
public:
    virtual ~ShopOpener() = default;
    static inline engine::Ref<ShopOpener> Current;

    /// The context says where the player came from.
    virtual void OpenShop(ShopType type, const std::string& context) = 0;
    virtual bool HasShop(ShopType) const { return true; }
    /// Shows one card after the other, above everything else, and then calls back.
    virtual void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                        engine::Callback<> callback) = 0;
    virtual void OpenPromoShop(bool closeOnToggle, bool withoutFading, engine::Callback<> callback) = 0;
    virtual void ShowNotEnoughCrystalls(double missing) = 0;

    /// What leads to a shop that isn't there stays locked.
    static bool CanOpen(ShopType type) { return Current && Current->HasShop(type); }
    /// Nothing happens where there is no shop.
    static void Open(ShopType type, const std::string& context) {
        if (Current) Current->OpenShop(type, context);
    }
    /// Where nobody can show them, all are taken at once.
    static void ShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards, engine::Callback<> callback);
    /// For those that come in the middle of a fight: it waits, as for a menu.
    static void StopToShowRewards(const std::shared_ptr<PremiumRewardConfig>& rewards);
};

}  // namespace velmora
