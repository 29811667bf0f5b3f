#pragma once

// Special offers: which of them run now, and which items the store exchanges for better ones meanwhile. Each
// starts when its conditions hold. It ends when its time is over, or when its stop conditions hold and those
// for its start don't. Which ones run is kept in the player's data, so they go on while the game is closed.
// Of a group, only one runs at a time.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/Routine.h"
#include "gamedb/model/Inventory.h"
#include "rules/Manager.h"

namespace velmora {

class PremiumShopItemConfig;
class PromotionConfig;

class PromotionManager : public Manager<PromotionManager> {
public:
    using PromotionState = transaction::db::PromotionState;

    engine::Routine InitCo();
    /// From now on promotions end as soon as their time is over.
    void Initialize();

    /// Starts and ends promotions whose conditions or times require it. Call it when the player has
    /// progressed or bought something.
    void CheckActivePromotion();
    /// Some promotion started or ended.
    engine::Event<> PromotionsUpdated;

    std::vector<PromotionState> ActivePromotions() const;
    /// Null when it doesn't run, or was removed from the game. The pointer is valid only until a promotion
    /// starts or ends.
    const PromotionState* GetPromotionState(const std::string& id) const;
    /// None for an unknown id.
    std::shared_ptr<PromotionConfig> GetById(std::string_view id) const;

    /// How often promotions were started: all of them, or one.
    int GetPromotionCount() const;
    int GetPromotionCount(const PromotionConfig& promotion) const;
    /// When it last ended or will end, in UTC; 1970-01-01 when neither is known.
    engine::DateTime GetPromotionTime(const PromotionConfig& promotion) const;

    /// The item that is sold instead of that one now; the item itself when no promotion replaces it.
    std::shared_ptr<PremiumShopItemConfig> IsExchanged(
        const std::shared_ptr<PremiumShopItemConfig>& item) const;

    /// Whether the popup may appear when the player returns to the game: not if they turned it off for today.
    bool CanShowPopupToday() const;
    void SetDontShowPopupToday(bool dontShow);

private:
    bool HasExpired() const;
    bool HasExpired(const PromotionConfig& promotion) const;
    bool MustEnd(const PromotionConfig& promotion) const;
    bool IsGroupBusy(const PromotionConfig& promotion) const;
    bool EndPromotions();
    bool StartPromotions();
    void WatchTheTime(float);

    std::vector<std::shared_ptr<PromotionConfig>> promotionConfigs;
};

}  // namespace velmora
