#pragma once

// A boost of some minutes that watching an advert gives.

#include "core/BoostTypes.h"
#include "engine/Record.h"

namespace velmora {

class TemporaryBoostConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Type", Type);
        f("WatchDurationMinutes", WatchDurationMinutes);
    }
    void Check(std::vector<std::string>& complaints) const override;

    TemporaryBoostType Type{};
    double WatchDurationMinutes = 0;
};

}  // namespace velmora
