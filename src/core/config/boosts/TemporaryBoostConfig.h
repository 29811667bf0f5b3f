#pragma once

// A boost of some minutes that watching an advert gives.

#include "core/BoostTypes.h"
#include "engine/Record.h"

namespace velmora {

class TemporaryBoostConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Type", Type);
        f("PremiumCost", PremiumCost);
        f("PremiumDurationHours", PremiumDurationHours);
        f("PlacementId", PlacementId);
        f("WatchDurationMinutes", WatchDurationMinutes);
    }
    void Check(std::vector<std::string>& complaints) const override;

    TemporaryBoostType Type{};
    double PremiumCost = 0;
    double PremiumDurationHours = 0;
    std::string PlacementId;  // of the advert
    double WatchDurationMinutes = 0;
};

}  // namespace velmora
