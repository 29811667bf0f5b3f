#pragma once

// Puts another item in the place of one in the store, as long as an event, a promotion or a date window
// lasts.

#include <memory>

#include "core/time/GameTiming.h"

namespace velmora {

class EventConfig;
class PremiumShopItemConfig;
class PromotionConfig;

struct EventReplacement {
    enum class ReplacementType : int32_t { Event, Timing, Promotion };

    void Fields(engine::FieldList& f);
    bool IsActive() const;

    ReplacementType Type = ReplacementType::Event;
    std::shared_ptr<EventConfig> Event;
    std::shared_ptr<PromotionConfig> Promotion;
    TimingType TimeZone = TimingType::Local;
    GameDateTime From;  // both ends included
    GameDateTime To;
    std::shared_ptr<PremiumShopItemConfig> ShopItem;
};

}  // namespace velmora
