#pragma once

// Special offers: which of them run now, and what the store sells instead meanwhile. Each starts when its
// conditions hold, and ends when its time is over or its conditions to stop hold. Which ones run is kept in
// the player's data, so they go on while the game is closed. Of a group, only one runs at a time.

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

    /// Starts and ends whatever has to. Call it where the player has come further or bought something.
    void CheckActivePromotion();
    /// Some promotion started or ended.
    engine::Event<> PromotionsUpdated;

    std::vector<PromotionState> ActivePromotions() const;
    /// None when it doesn't run. Read it at once: it moves when another promotion starts or ends.
    const PromotionState* GetPromotionState(const std::string& id) const;
    /// None for an unknown id.
    std::shared_ptr<PromotionConfig> GetById(std::string_view id) const;

    /// How often promotions were started: all of them, or one.
    int GetPromotionCount() const;
    int GetPromotionCount(const PromotionConfig& promotion) const;
    /// When it last ended or will end, in UTC; 1970-01-01 when it never ran.
    engine::DateTime GetPromotionTime(const PromotionConfig& promotion) const;

    /// What is sold in the place of that item now: itself, when no promotion has anything better.
    std::shared_ptr<PremiumShopItemConfig> IsExchanged(
        const std::shared_ptr<PremiumShopItemConfig>& item) const;

    /// The popup greets who comes back, until the player has had enough of it for today.
    bool CanShowPopupToday() const;
    void SetDontShowPopupToday(bool dontShow);

private:
    /// Also of one whose time is over, until that is booked. None for a promotion that doesn't exist any
    /// more.
    const PromotionState* RecordOf(const std::string& id) const;
    bool HasExpired() const;
    bool HasExpired(const PromotionConfig& promotion) const;
    bool MustEnd(const PromotionConfig& promotion) const;
    bool IsGroupBusy(const PromotionConfig& promotion) const;
    bool EndPromotions();
    bool StartPromotions();
    void WatchTheTime(float);

    std::vector<std::shared_ptr<PromotionConfig>> promotionConfigs;
    double nextTry = 0;  // to book an end, when the disk was full
};

}  // namespace velmora
