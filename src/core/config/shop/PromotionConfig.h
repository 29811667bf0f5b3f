#pragma once

// A special offer: when it starts, how long it lasts, and what the store sells meanwhile.

#include "core/HasUUID.h"
#include "core/ShopTypes.h"
#include "core/conditions/GameConditionList.h"
#include "engine/Record.h"

namespace velmora {

class PremiumShopItemConfig;

class PromotionConfig : public engine::Record, public HasUUID, public IHasWeakReference {
public:
    struct PremiumItemExchangeConfig {
        std::shared_ptr<PremiumShopItemConfig> Original;
        std::shared_ptr<PremiumShopItemConfig> Replacement;  // sold in its place

        void Fields(engine::FieldList& f);
    };

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    /// What announces the promotion. The full-screen banner and the special notification are loaded when they
    /// are shown.
    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return {BannerReference, NotificationReference};
    }

    std::string Id;
    PromotionGroup Group = PromotionGroup::None;  // only one of a group runs at a time, except for None
    GameConditionList Condition;
    bool HasStopCondition = false;
    GameConditionList StopCondition;
    bool TrackPIL = false;  // not used
    float Duration = 0;     // seconds; 0 lasts until it is stopped
    int32_t Order = 0;
    WeakPrefetchableReference BannerReference;
    WeakPrefetchableReference NotificationReference;
    WeakPrefetchableReference SpecialNotificationReference;
    WeakPrefetchableReference FullscreenBannerReference;
    std::vector<PremiumItemExchangeConfig> ExchangedPremiumItems;
};

}  // namespace velmora
