/*
 * Decides whether a replacement in the store applies now, asking the event, the date window or the
 * player's world according to Type. A missing event or promotion counts as inactive.
 */
#include "core/config/events/EventReplacement.h"

#include "core/conditions/ConditionWorld.h"
#include "core/config/events/EventConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"

namespace velmora {

void EventReplacement::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Type, ShopItem));
    f(FIELDS(Event, Promotion, TimeZone, From, To));
}

bool EventReplacement::IsActive() const {
    switch (Type) {
        case ReplacementType::Event:
            return Event && Event->IsActive();
        case ReplacementType::Timing:
            return DateTiming{TimeZone, From, To}.IsActive();
        case ReplacementType::Promotion: {
            // Promotions are known to the player's world, so none is running while there is no
            // current world.
            const PlayerWorld* world = PlayerWorld::Current.Get();
            return world && Promotion && world->IsPromotionRunning(*Promotion);
        }
    }
    // Reached only when Type holds a value outside of the enum.
    return false;
}

}  // namespace velmora
