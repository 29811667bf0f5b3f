#pragma once

// A bundle of items in the booster shop, paid with the game's own money.

#include <utility>

#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "core/config/events/EventConfig.h"
#include "core/time/GameTiming.h"
#include "engine/Record.h"

namespace velmora {

class ShopBundleConfig : public engine::Record {
public:
    using TimingType = ShopBundleTiming;
    using ShopItemType = ShopBundleItemType;
    using ShopItemCategories = ShopBundleItemCategory;
    struct Entry {
        ShopItemType Type{};
        double Amount = 0;

        void Fields(auto& f) { f.Required(FIELDS(Type, Amount)); }
    };
    struct CategoryItems {
        std::vector<std::pair<ConsumableItemType, double>> items;
        int32_t count = 0;  // sum of the amounts, as whole numbers
    };

    /// The bundle as JSON for other programs, with its enums as numbers.
    struct json {
        struct Entry {
            int32_t type = 0;
            double amount = 0;

            void Fields(auto& f) { f(FIELDS(type, amount)); }
        };
        std::string velmora_content_id;
        std::string trackingId;
        int32_t currency = 0;
        double amount = 0;
        std::vector<Entry> Items;

        void Fields(auto& f) { f(FIELDS(velmora_content_id, trackingId, currency, amount, Items)); }
    };

    void Fields(engine::FieldList& f);

    /// Is it on sale now?
    bool IsActive() const;
    bool IsTimed() const { return Timing == TimingType::Event || Timing == TimingType::Specific; }
    engine::TimeSpan TimeLeft() const;
    CategoryItems GetItems(ShopItemCategories category) const;
    /// The item that the player gets; `None` for a type that doesn't exist.
    static ConsumableItemType GetConsumable(ShopItemType type);
    json GetJson() const;

    std::string TrackingId;
    TimingType Timing = TimingType::None;
    std::shared_ptr<EventConfig> Event;
    std::optional<DateTiming> SpecificTiming;
    velmora::Currency Currency{};
    double Amount = 0;  // the price
    std::vector<Entry> Items;
};

}  // namespace velmora
