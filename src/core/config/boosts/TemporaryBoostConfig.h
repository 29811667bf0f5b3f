#pragma once

// A boost of some minutes that watching an advert gives.

#include "core/BoostTypes.h"
#include "engine/Record.h"

namespace velmora {

class TemporaryBoostConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Type));
        f(FIELDS(PremiumCost, PremiumDurationHours, PlacementId, WatchDurationMinutes));
    }
    void Check(std::vector<std::string>& complaints) const override;

    TemporaryBoostType Type{};
    double PremiumCost = 0;
    double PremiumDurationHours = 0;
    std::string PlacementId;  // of the advert
    double WatchDurationMinutes = 0;
};

}  // namespace velmora
