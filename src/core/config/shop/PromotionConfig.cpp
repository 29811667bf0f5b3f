#include "core/config/shop/PromotionConfig.h"

#include "core/config/shop/PremiumShopItemConfig.h"

namespace velmora {

REGISTER_RECORD(PromotionConfig);

void PromotionConfig::PremiumItemExchangeConfig::Fields(engine::FieldList& f) {
    f.Required("Original", Original);
    f.Required("Replacement", Replacement);
}

void PromotionConfig::Fields(engine::FieldList& f) {
    f.Own("Id", Id);
    f("Group", Group);
    f("Condition", Condition);
    f("HasStopCondition", HasStopCondition);
    f("StopCondition", StopCondition);
    f("TrackPIL", TrackPIL);
    f("Duration", Duration);
    f("Order", Order);
    f("BannerReference", BannerReference);
    f("NotificationReference", NotificationReference);
    f("SpecialNotificationReference", SpecialNotificationReference);
    f("FullscreenBannerReference", FullscreenBannerReference);
    f("ExchangedPremiumItems", ExchangedPremiumItems);
}

}  // namespace velmora
