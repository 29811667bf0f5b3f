/*
 * Registers the promotion record, lists its fields and checks two things: that there is a banner
 * to open, and that a promotion with a time limit has a condition that can keep it from starting
 * over.
 */
#include "core/config/shop/PromotionConfig.h"

#include "core/conditions/ApplicationConditions.h"
#include "core/conditions/PlayerConditions.h"
#include "core/config/shop/PremiumShopItemConfig.h"

namespace velmora {

REGISTER_RECORD(PromotionConfig);

void PromotionConfig::PremiumItemExchangeConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Original, Replacement));
}

void PromotionConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f(FIELDS(Group, Condition, HasStopCondition, StopCondition, TrackPIL, Duration, Order, BannerReference,
             NotificationReference, SpecialNotificationReference, FullscreenBannerReference,
             ExchangedPremiumItems));
}

void PromotionConfig::Check(std::vector<std::string>& complaints) const {
    if (!BannerReference.IsAssigned())
        complaints.push_back("without a \"BannerReference\" it would open an empty list");
    // Compares pointers, so a condition that asks about another promotion doesn't count.
    const bool remembersItself = AnyCondition<PromoCondition>(
        Condition, [this](const PromoCondition& asked) { return asked.Promotion.get() == this; });
    // The presence of a time condition is enough; its dates aren't examined.
    const bool hasDate = AnyCondition<TimeCondition>(Condition, [](const TimeCondition&) { return true; });
    // A Duration of 0 is exempt, as such a promotion doesn't run out by itself. One of 3600
    // seconds whose condition asks neither about itself nor about the time is reported.
    if (Duration > 0 && !remembersItself && !hasDate)
        complaints.push_back(
            "its \"Condition\" must ask when or how often it ran, or it would begin again as soon as it "
            "ends");
}

}  // namespace velmora
